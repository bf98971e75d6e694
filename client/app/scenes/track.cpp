/*
 * Shows a race track through the first camera, moving along the line of its way points. Driver
 * commands act on one Track component: go() swaps the track, stop() holds the view at one point,
 * crown() puts three people on a podium and "eye" sets the view freely. While driving, step()
 * advances way_ and drive() turns it into a view; each of these views ends in look().
 */
#include "client/app/scenes/DeveloperScene.h"
#include "client/app/scenes/builtAssets.h"
#include "client/app/scenes/people.h"
#include "client/racing/WayPoint.h"
#include "engine/core/Loop.h"
#include "engine/driver/Driver.h"
#include "engine/render/Camera.h"
#include "engine/resources/Pack.h"
#include "engine/templates/Template.h"

using namespace engine;

// A track as a driver sees it, who drives on steadily: "track 811". "drive 3.5" stops half-way between two
// points of its line.
// "eye X Y Z PITCH YAW" looks from anywhere.
namespace {

class Track : public Behaviour {
 public:
  void go(const std::string& id) {
    const PackPtr pack = openPack(BuiltAsset{3, id}.bytes());
    const TemplatePtr made = pack ? pack->load<Template>(id) : nullptr;
    // Thrown before the old track is destroyed, so after an unknown id the present one stays as it
    // was.
    if (!made) throw std::invalid_argument("there is no track " + id);
    if (track_) track_->destroy();
    track_ = instantiate(*made);
    way_ = 0;
    isDriving_ = track_->find("Waypoints") != nullptr;
  }

  void stop(float way) {
    isDriving_ = false;
    drive(way);
  }

  void drive(float way) {
    constexpr Vec3 kBehind{0, 60, -90};
    constexpr float kDown = 15;
    const Object& points = *track_->find("Waypoints");
    // The whole part of way picks a point and the rest is the share of the stretch to its next:
    // 3.5 is half-way from child 3. The remainder leads back to the start, so way_ may grow beyond
    // the number of points. way must not be negative.
    const Object& from = points.child(size_t(way) % points.children().size());
    const Object& to = *from.need<WayPoint>().next;
    const float part = way - float(int(way));
    const Quat turn = slerp(from.rotation(), to.rotation(), part);
    // The offset is turned along with the track, so the camera stays 90 behind and 60 above in
    // every bend, and looks down by 15 degrees more.
    look(lerp(from.position(), to.position(), part) + turn * kBehind, toEuler(turn) + Vec3(kDown, 0, 0), 60);
  }

  // Three people on the podium of a place for races, as its camera sees them.
  void crown() {
    track_->find("buc_item")->setActive(true);
    for (int i = 0; i < 3; ++i) {
      auto& who = winners_.emplace_back(std::make_unique<Mirel>(i + 1, "Lan"));
      makeBody(*who, i % 2 ? Mirel::BOY : Mirel::GIRL);
    }
    look({-1552, 487, 870}, {9.5f, 123, 0}, 30);
  }
  void step() override {
    constexpr float kPoints = 1.4f;  // a second
    if (isDriving_) drive(way_ += kPoints * kStepSeconds);
    for (size_t i = 0; i < winners_.size(); ++i) {
      winners_[i]->update();
      Object& who = *winners_[i]->gameObj;
      // Done after update() in every step, so the stand on the podium has the last word over where
      // update() leaves the body.
      who.setParent(track_->find("buc_item/PosTop/Top_" + std::to_string(i + 1)));
      who.setLocalPosition(Vec3(0));
      who.setLocalEuler(Vec3(90));
    }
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
  float way_ = 0;
  bool isDriving_ = false;
  std::vector<std::unique_ptr<Mirel>> winners_;
};

void open() {
  useBuiltContent({1, 11});
  instantiate("scenes/Place");
  Ref<Track> track = Object::make("track").add<Track>();
  // The comma discards the void result and gives the driver an empty answer.
  driver().add("track", [track](Arguments& in) { return track->go(in.word()), ""; });
  driver().add("drive", [track](Arguments& in) { return track->stop(float(in.number())), ""; });
  driver().add("crown", [track](Arguments&) { return track->crown(), ""; });
  driver().add("eye", [](Arguments& in) {
    float numbers[5];
    // Reads the numbers one by one before the call, which fixes their order. A sixth one, if
    // given, is the field of view; otherwise it is 60.
    for (float& each : numbers) each = float(in.number());
    const auto [x, y, z, pitch, yaw] = numbers;
    return Track::look({x, y, z}, {pitch, yaw, 0}, in.empty() ? 60 : float(in.number()), 20000), "";
  });
  track->go("811");
}

const DeveloperScene scene("track", open);

}  // namespace
