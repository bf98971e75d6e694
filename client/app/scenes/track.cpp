#include "client/app/scenes/DeveloperScene.h"
#include "client/app/scenes/builtAssets.h"
#include "client/racing/WayPoint.h"
#include "engine/driver/Driver.h"
#include "engine/render/Camera.h"
#include "engine/resources/Pack.h"
#include "engine/templates/Template.h"

using namespace engine;

// A track as a driver sees it: "track 811", and then "drive 3.5", half-way between two points of its line.
// "eye X Y Z PITCH YAW" looks from anywhere.
namespace {

class Track : public Behaviour {
 public:
  void go(const std::string& id) {
    const PackPtr pack = openPack(BuiltAsset{3, id}.bytes());
    const TemplatePtr made = pack ? pack->load<Template>(id) : nullptr;
    if (!made || !made->object().find("Waypoints")) throw std::invalid_argument(id + " is no track");
    if (track_) track_->destroy();
    track_ = instantiate(*made);
    drive(0);
  }

  void drive(float way) {
    constexpr Vec3 kBehind{0, 60, -90};
    constexpr float kDown = 15;
    const Object& from = track_->find("Waypoints")->child(size_t(way));
    const Object& to = *from.need<WayPoint>().next;
    const float part = way - float(int(way));
    const Quat turn = slerp(from.rotation(), to.rotation(), part);
    look(lerp(from.position(), to.position(), part) + turn * kBehind, toEuler(turn) + Vec3(kDown, 0, 0), 60);
  }

  static void look(Vec3 from, Vec3 angles, float fieldOfView, float far = 4000) {
    Camera& camera = *allCameras().front();
    camera.fieldOfView = fieldOfView;
    camera.far = far;
    camera.object().setPosition(from);
    camera.object().setEuler(angles);
  }

 private:
  Ref<Object> track_;
};

void open() {
  instantiate("scenes/Place");
  Ref<Track> track = Object::make("track").add<Track>();
  driver().add("track", [track](Arguments& in) { return track->go(in.word()), ""; });
  driver().add("drive", [track](Arguments& in) { return track->drive(float(in.number())), ""; });
  driver().add("eye", [](Arguments& in) {
    float numbers[5];
    for (float& each : numbers) each = float(in.number());
    const auto [x, y, z, pitch, yaw] = numbers;
    return Track::look({x, y, z}, {pitch, yaw, 0}, 60, 20000), "";
  });
  track->go("811");
}

const DeveloperScene scene("track", open);

}  // namespace
