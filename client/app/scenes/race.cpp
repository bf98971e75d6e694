/*
 * Runs a race between cars whose drivers are random people, ranks them at each step and lets the
 * camera trail the followed one. start replaces the whole grid but keeps the drivers and the
 * number of the followed car. Keys reach a car only while it is both followed and marked as one's
 * own; frame passes them on, and step moves the camera.
 */
#include <map>
#include <memory>

#include "client/app/scenes/DeveloperScene.h"
#include "client/app/scenes/builtAssets.h"
#include "client/app/scenes/people.h"
#include "client/app/scenes/raceGrid.h"
#include "client/racing/RacingController.h"
#include "client/racing/ranking.h"
#include "engine/core/EvenMotion.h"
#include "engine/driver/Driver.h"
#include "engine/render/Camera.h"
#include "engine/templates/Template.h"
#include "engine/ui/Input.h"

using namespace engine;

// Six cars race on a track: "track 811". The camera follows one of them, "follow 3", and "look YAW PITCH
// DISTANCE" turns around that. "own 1" hands its wheel to the keys of a race.
namespace {

class Race : public Behaviour {
 public:
  void start(int track) {
    // The new grid is complete before the old one is destroyed, so if making it throws, the old
    // race stays.
    grid_ = std::make_unique<RaceGrid>(track);
    for (size_t i = 0; i < grid_->cars.size(); ++i) grid_->cars[i]->setPlayer(driver(i));
    // The controller still refers to a car of the former grid, so it has to be pointed at the new
    // one.
    follow(followed_);
  }

  RaceCarObj& followed() const { return *grid_->cars.at(followed_); }
  void follow(size_t car) {
    // Wraps round, so any number is allowed: with six cars, 8 follows car 2.
    followed_ = car % grid_->cars.size();
    RacingController::gI().car = followed();
  }
  void look(Vec3 from) { from_ = from; }
  // Acts on the car followed at this moment; the flags stay with that car when follow moves on.
  void own(bool isOwn) {
    followed().isMe = isOwn;
    followed().autoDrive = !isOwn;
    followed().canBoost = isOwn;
  }

  void frame() override {
    if (!followed().isMe) return;
    const auto hold = [this](Key key, void (RaceCarObj::*press)(), void (RaceCarObj::*release)()) {
      const bool isHeld = input().held(key);
      // Stores the new state and compares it with the old, so press or release is called once at
      // the change and not at every frame. An unknown key starts as false, and thus as released.
      if (std::exchange(held_[key], isHeld) != isHeld) (followed().*(isHeld ? press : release))();
    };
    hold(Key::Left, &RaceCarObj::InputLeft, &RaceCarObj::StopInputLeft);
    hold(Key::Right, &RaceCarObj::InputRight, &RaceCarObj::StopInputRight);
    hold(Key::Space, &RaceCarObj::InputDrift, &RaceCarObj::StopInputDrift);
    // The same test for a change, written out because the brake takes a bool in place of two
    // methods.
    if (const bool brakes = input().held(Key::Down); std::exchange(held_[Key::Down], brakes) != brakes)
      followed().InputBrake(brakes);
    if (input().pressed(Key::Up)) followed().InputNitro();
    if (input().pressed(Key::Enter)) followed().InputBoost();
  }

  void step() override {
    for (const auto& each : drivers_) each->update();
    UpdateRank(grid_->cars);
    const Object& car = followed().object();
    const Vec3 middle = car.position() + kUp * 14.f;
    // Takes the car's yaw but not its pitch or roll, so the view stays level when the car tilts.
    const Quat behind = fromEuler({from_.y, car.euler().y + from_.x, 0});
    Object& eye = allCameras().front()->object();
    // Covers a fifth of the remaining turn at each step: 90 degrees off becomes 72, then 57.6.
    eye.setRotation(slerp(eye.rotation(), behind, 0.2f));
    // Set after the turn and from the turned view, so the car stays in the middle although the
    // camera lags behind.
    eye.setPosition(middle - eye.forward() * from_.z);
  }

 private:
  Mirel& driver(size_t number) {
    constexpr int kChanges = 5;
    // Adds at most one driver, which suffices because start asks for 0, 1, 2 and so on in order.
    // On the next track the same people are used again.
    if (drivers_.size() <= number) {
      Mirel& made = *drivers_.emplace_back(std::make_unique<Mirel>(int32_t(number) + 1, "Lan"));
      makeBody(made, number % 2 ? Mirel::BOY : Mirel::GIRL);
      for (int i = 0; i < kChanges; ++i) tryOn(made);
    }
    return *drivers_[number];
  }

  std::map<Key, bool> held_;
  std::vector<std::unique_ptr<Mirel>> drivers_;
  // Declared after drivers_ and so destroyed before them: the cars go while the people who were
  // given to them still exist.
  std::unique_ptr<RaceGrid> grid_;
  size_t followed_ = 0;
  Vec3 from_{0, 18, 130};  // yaw, pitch and distance
};

void open() {
  useBuiltContent({1, 11});
  if (!instantiate("scenes/Race")) throw std::runtime_error("the scene's template is missing");
  allCameras().front()->object().add<EvenMotion>();
  const Ref<Race> race = Object::make("race").add<Race>();
  driver().add("track", [race](Arguments& in) { return race->start(int(in.number())), ""; });
  driver().add("follow", [race](Arguments& in) { return race->follow(size_t(in.number())), ""; });
  driver().add("look", [race](Arguments& in) {
    const auto yaw = float(in.number()), pitch = float(in.number());
    return race->look({yaw, pitch, float(in.number())}), "";
  });
  driver().add("own", [race](Arguments& in) { return race->own(in.number() != 0), ""; });
  // A grid has to exist before the first frame or step, since both use it unasked.
  race->start(811);
}

const DeveloperScene scene("race", open);

}  // namespace
