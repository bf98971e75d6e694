/*
 * Sets up a show on the place from makePlace: 24 dancers on the podium, 36 visitors around it, a
 * car on the road and a circling camera. One "song" object carries the sound, the crowd and the
 * text, and the time of the sound drives both the change of dances and the text. Crowd works in
 * step(), while the camera and the text do so in late(). open() loads the content first and then
 * builds everything in turn.
 */
#include <cmath>
#include <cstdio>

#include "client/app/scenes/DeveloperScene.h"
#include "client/app/scenes/builtAssets.h"
#include "client/app/scenes/people.h"
#include "client/app/scenes/stage/StageCar.h"
#include "client/app/scenes/stage/place.h"
#include "client/app/scenes/stage/song.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/driver/Driver.h"
#include "engine/modelling/kTurn.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/render/Trail.h"
#include "engine/render/WorldText.h"

using namespace engine;

// People, a car and effects, for whoever works on animation, bodies or drawing. The camera goes round; the
// driver's command `look ANGLE DISTANCE HEIGHT` holds it at one place.
namespace stage {
namespace {

// Those on the podium dance, a row the same, and change together with the song; the others stroll about.
class Crowd : public Behaviour {
 public:
  // The visitors' height can be 0 because kNear to kFar, 90 to 155, lies outside the podium's
  // radius of 78 and inside the plaza's 165, where the ground is flat. decorate() comes last, as
  // it picks from the filled rows.
  explicit Crowd(SoundSource& song) : song_(song) {
    constexpr std::pair<int, float> rows[] = {{1, 0}, {8, 30}, {15, 60}};
    for (auto [count, far] : rows) {
      auto& row = dancers_.emplace_back();
      for (int i = 0; i < count; ++i) row.push_back(add(float(i) / float(count), far, kPodiumHeight));
    }
    constexpr int kVisitors = 36;
    for (int i = 0; i < kVisitors; ++i)
      visitors_.push_back(add(float(i) / kVisitors, gameClock().random(kNear, kFar), 0));
    decorate();
  }

  void step() override {
    for (auto& each : people_) each->update();
    constexpr int kBeats = 8;
    const int turn = int(song_->seconds() / (kBeats * kBeat));
    // A turn lasts 8 beats of half a second, so 4 seconds. exchange stores the new turn before
    // dance() reads it, and as turn_ starts at -1 the first step already sets everybody dancing.
    if (turn != std::exchange(turn_, turn)) dance();
    for (const auto& each : visitors_)
      if (!each->isWaitMove && gameClock().random(0, 200) == 0) stroll(*each);
  }

 private:
  static constexpr float kNear = 90, kFar = 155;

  // part is a share of a whole turn, counted from the z axis towards x; stroll() reverses this
  // with atan2(x, z).
  static Vec3 placeAt(float part, float far, float height) {
    const float a = part * kTurn;
    return {far * std::sin(a), height, far * std::cos(a)};
  }

  Mirel& add(float part, float far, float height) {
    constexpr int kChanges = 6;
    people_.push_back(std::make_unique<Mirel>(int32_t(people_.size()) + 1));
    Mirel& person = *people_.back();
    makeBody(person, people_.size() % 2 ? Mirel::GIRL : Mirel::BOY);
    for (int i = 0; i < kChanges; ++i) tryOn(person);
    person.setPosition(placeAt(part, far, height));
    person.setAngle(int(part * 360));
    return person;
  }

  void dance() {
    constexpr int kFirst = 111, kDances = 6;
    for (size_t row = 0; row < dancers_.size(); ++row)
      for (const auto& each : dancers_[row])
        each->SetNextAction(int16_t(kFirst + (turn_ + int(row) * 2) % kDances), -1);
  }

  static void stroll(Mirel& person) {
    const Vec3 from = person.GetPosition();
    // The goal is at most 0.06 of a turn, 21.6 degrees, away. Even between two places at 90 the
    // straight line stays 88 from the middle, so nobody walks into the podium.
    const float part = std::atan2(from.x, from.z) / kTurn;
    person.SetMoveTo(placeAt(part + gameClock().random(-0.06f, 0.06f), gameClock().random(kNear, kFar), 0),
                     -1, false);
  }

  void decorate() {
    for (size_t i = 0; i < dancers_[1].size(); i += 2) addTrails(*dancers_[1][i]);
    for (size_t i = 0; i < dancers_[2].size(); i += 5) addSparks(*dancers_[2][i]);
  }
  static void addSparks(Mirel& person);
  static void addTrails(Mirel& person);

  Ref<SoundSource> song_;
  // Owns the people. dancers_ and visitors_ refer to them, which works while this vector grows
  // because each person lies in an allocation of its own.
  std::vector<std::unique_ptr<Mirel>> people_;
  std::vector<std::vector<Ref<Mirel>>> dancers_;  // by row
  std::vector<Ref<Mirel>> visitors_;
  int turn_ = -1;
};

// Hangs over the podium, tells where the song is, and turns to whoever looks.
struct SongText : Behaviour {
  Ref<SoundSource> song;
  Ref<Object> viewer;
  void late() override {
    char text[32];
    std::snprintf(text, sizeof text, "♪ %.1f s", song->seconds());
    object().need<WorldText>().setText(text);
    // Takes over the camera's rotation instead of aiming at its position, so the text stays
    // parallel to the picture.
    object().setRotation(viewer->rotation());
  }
};

struct RoundCamera : Behaviour {
  float angle = 205, distance = 250, height = 95;
  bool moves = true;
  void late() override {
    // 6 degrees a second, so a round takes a minute whatever the frame rate.
    if (moves) angle += 6 * loop().frameSeconds();
    float a = glm::radians(angle);
    object().setPosition({distance * std::sin(a), height, distance * std::cos(a)});
    object().lookAt({0, 14, 0});
  }
};

void Crowd::addSparks(Mirel& person) {
  Object& source = Object::make("sparks", person.gameObj.get());
  source.setLocalPosition({0, 28, 0});
  auto& sparks = source.add<Particles>();
  sparks.rate = 16;
  sparks.shape = Particles::Shape::Cone;
  sparks.angle = 40;
  sparks.speed = {14, 26};
  sparks.lifetime = {0.8f, 1.5f};
  sparks.size = {0.8f, 2};
  sparks.gravity = 2.5f;
  sparks.color = {1, 0.85f, 0.3f, 1};
  sparks.otherColor = {1, 0.45f, 0.75f, 1};
  // The last colour has an alpha of 0, so sparks fade out instead of vanishing at once.
  sparks.colors = {Color(1), Color(1), Color(1, 1, 1, 0)};
}

void Crowd::addTrails(Mirel& person) {
  for (const std::string side : {"Left", "Right"}) {
    const std::string hand = "spine1/spine2/spine3/" + side + "_Arm/" + side + "_ForeArm/" + side + "_Hand";
    auto& trail = Object::make("trail", person.hipObj->find(hand)).add<Trail>();
    trail.time = 0.5f;
    trail.startWidth = 2.4f;
    trail.endWidth = 0.4f;
    trail.startColor = {0.3f, 0.85f, 1, 1};
    trail.endColor = {0.75f, 0.45f, 1, 0};
  }
}

void open() {
  useBuiltContent({1, 3, 11, 14});
  // These values go with the scale of the scene, where the road alone is 44 wide; with 9.81, as
  // for metres, things would seem to fall in slow motion.
  physics().gravity = {0, -180, 0};
  physics().sleepThreshold = 0.1f;
  physics().contactOffset = 0.2f;
  makePlace();
  Object& speaker = Object::make("song");
  speaker.setPosition({0, 62, 0});
  auto& song = speaker.add<SoundSource>();
  song.setSound(makeSong());
  song.setLoop(true);
  song.play();
  driver().addState("song", [where = Ref(song)] { return std::to_string(where->seconds()); });
  speaker.add<Crowd>(song);
  // The road follows the hills, so the start is measured from heightAt: about 2.4 at this point,
  // and 12 above that.
  StageCar::make({0, heightAt(0, kRoad) + 12, kRoad}, kRoad);

  Object& eye = Object::make("camera");
  auto& camera = eye.add<Camera>();
  camera.depth = -1;
  camera.fieldOfView = 42;
  camera.near = 2;
  camera.far = 1500;
  Ref<RoundCamera> way = eye.add<RoundCamera>();
  // Must sit on the same object as SongText, which looks for it there every time it runs.
  auto& text = speaker.add<WorldText>();
  text.setSize(12);
  text.setBold(true);
  text.setOutline(1, {0.35f, 0.3f, 0.6f, 1});
  auto& clock = speaker.add<SongText>();
  clock.song = song;
  clock.viewer = eye;
  driver().add("look", [way](Arguments& arguments) {
    way->moves = false;
    way->angle = float(arguments.number());
    way->distance = float(arguments.number());
    way->height = float(arguments.number());
    // Applies the new place at once rather than at the next frame. moves is already false, so the
    // angle stays as given.
    way->late();
    return "";
  });
}

const DeveloperScene scene("stage", open);

}  // namespace
}  // namespace stage
