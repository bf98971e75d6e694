/*
 * Shows one flying thing at a time over a park and lets a command swap it. open places the park if
 * its pack can be read, adds a Pilot to the scene's root and starts with "Hover". The Pilot looks
 * names up below that root and moves the camera after whatever is active.
 */
#include "client/app/scenes/DeveloperScene.h"
#include "client/app/scenes/builtAssets.h"
#include "engine/driver/Driver.h"
#include "engine/files/files.h"
#include "engine/render/Camera.h"
#include "engine/resources/Folder.h"
#include "engine/resources/Pack.h"
#include "engine/templates/Template.h"

using namespace engine;

// What can be flown, over the park: "fly Plane". The joysticks steer it, and the camera follows.
namespace {

class Pilot : public Behaviour {
 public:
  void fly(const std::string& name) {
    Object* const next = object().find(name);
    // Thrown before anything is switched, so a wrong name leaves the present flyer in place.
    if (!next) throw std::invalid_argument("Hover, Plane or Copter");
    if (flyer_) flyer_->setActive(false);
    flyer_ = next;
    flyer_->setActive(true);
  }
  void late() override {
    constexpr float kBehind = 110, kAbove = 46;
    if (!flyer_) return;
    Object& eye = *object().find("Camera");
    // Only the yaw is used, so the camera does not swing up or down when the flyer tilts.
    const Vec3 ahead = fromEuler({0, flyer_->euler().y, 0}) * kForward;
    // Each call covers a tenth of the way left: from 100 away to 90, then 81.
    eye.setPosition(lerp(eye.position(), flyer_->position() - ahead * kBehind + kUp * kAbove, 0.1f));
    eye.lookAt(flyer_->position() + kUp * 10.f);
  }

 private:
  Ref<Object> flyer_;
};

void open() {
  const auto park = readFile(builtInFolder() / "Data/Android/ImgMap13.bytes");
  if (const PackPtr pack = park ? openPack(*park) : nullptr)
    if (const TemplatePtr place = pack->load<Template>("13")) instantiate(*place).setPosition({0, 0, -170});
  Object* const all = instantiate("scenes/Flying");
  if (!all) throw std::runtime_error("the scene's template is missing");
  Ref<Pilot> pilot = all->add<Pilot>();
  driver().add("fly", [pilot](Arguments& in) { return pilot->fly(in.word()), ""; });
  pilot->fly("Hover");
}

const DeveloperScene scene("flying", open);

}  // namespace
