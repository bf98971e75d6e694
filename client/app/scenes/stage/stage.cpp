#include <array>
#include <cmath>
#include <cstdio>

#include "client/app/scenes/DeveloperScene.h"
#include "client/app/scenes/stage/StageCar.h"
#include "client/app/scenes/stage/moves.h"
#include "client/app/scenes/stage/people.h"
#include "client/app/scenes/stage/place.h"
#include "client/app/scenes/stage/song.h"
#include "engine/animation/Animation.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/driver/Driver.h"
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

float groundAt(Vec3 place) {
  auto hit = rayCast({place + kUp * 500.f, -kUp}, 1000, layerMask(11));
  return hit ? hit->point.y : 0;
}

// Goes round the podium, on whatever ground there is.
struct Walker : Behaviour {
  float angle = 0, far = 120, speed = kWalkSpeed;

  void started() override {
    auto& moves = object().need<Animation>();
    moves.clip("walk")->setSpeed(std::abs(speed) / kWalkSpeed);
    moves.play("walk");
    moves.clip("walk")->setTime(gameClock().random(0.f, 1.f));
  }
  void step() override {
    angle += speed * kStepSeconds / far;
    Vec3 place{far * std::sin(angle), 0, far * std::cos(angle)};
    place.y = groundAt(place);
    object().setPosition(place);
    object().setEuler({0, glm::degrees(angle) + (speed > 0 ? 90.f : -90.f), 0});
  }
};

// All in a row dance the same, to the beat, and change together.
struct Dancer : Behaviour {
  int row = 0;
  Ref<SoundSource> song;
  void frame() override {
    static constexpr std::array dances = {"sway", "wave", "twist", "jump", "step"};
    constexpr int kBeats = 8;
    double now = song->seconds();
    auto turn = size_t(now / (kBeats * kBeat)) + size_t(row) * 2;
    auto& moves = object().need<Animation>();
    const char* dance = dances[turn % dances.size()];
    if (moves.isPlaying(dance)) return;
    moves.crossFade(dance, kBeat);
    moves.clip(dance)->setTime(float(now));
  }
};

// Hangs over the podium, tells where the song is, and turns to whoever looks.
struct SongText : Behaviour {
  Ref<SoundSource> song;
  Ref<Object> viewer;
  void late() override {
    char text[32];
    std::snprintf(text, sizeof text, "♪ %.1f s", song->seconds());
    object().need<WorldText>().setText(text);
    object().setRotation(viewer->rotation());
  }
};

struct RoundCamera : Behaviour {
  float angle = 205, distance = 250, height = 95;
  bool moves = true;
  void late() override {
    if (moves) angle += 6 * loop().frameSeconds();
    float a = glm::radians(angle);
    object().setPosition({distance * std::sin(a), height, distance * std::cos(a)});
    object().lookAt({0, 14, 0});
  }
};

void addSparks(Object& person) {
  Object& source = Object::make("sparks", &person);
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
  sparks.colors = {Color(1), Color(1), Color(1, 1, 1, 0)};
}

void addTrails(Object& person) {
  for (const char* hand : {"handL", "handR"}) {
    auto& trail = Object::make("trail", person.find(pathOf(hand))).add<Trail>();
    trail.time = 0.5f;
    trail.startWidth = 2.4f;
    trail.endWidth = 0.4f;
    trail.startColor = {0.3f, 0.85f, 1, 1};
    trail.endColor = {0.75f, 0.45f, 1, 0};
  }
}

void addDancers(Object& people, int& number, SoundSource& song) {
  constexpr std::pair<int, float> rows[] = {{1, 0}, {8, 30}, {15, 60}};
  for (int row = 0; row < int(std::size(rows)); ++row) {
    auto [count, far] = rows[size_t(row)];
    for (int i = 0; i < count; ++i) {
      float a = float(i) / float(count) * 2 * glm::pi<float>();
      Object& person = makePerson(number++, people);
      person.setPosition({far * std::sin(a), kPodiumHeight, far * std::cos(a)});
      person.setEuler({0, glm::degrees(a), 0});
      auto& dancer = person.add<Dancer>();
      dancer.row = row;
      dancer.song = song;
      if (row == 0 || (row == 1 && i % 2 == 0)) addTrails(person);
      if (row == 2 && i % 5 == 0) addSparks(person);
    }
  }
}

void addVisitors(Object& people, int& number) {
  // Five lanes, each in step, so that nobody runs into another.
  constexpr int kWalkers = 28, kLanes = 5;
  for (int i = 0; i < kWalkers; ++i) {
    int lane = i % kLanes, inLane = (kWalkers - lane + kLanes - 1) / kLanes;
    auto& walker = makePerson(number++, people).add<Walker>();
    walker.angle = (float(i / kLanes) + 0.37f * float(lane)) / float(inLane) * 2 * glm::pi<float>();
    walker.far = 107 + 12 * float(lane);
    walker.speed = (15 + 1.5f * float(lane)) * (lane % 2 ? 1.f : -1.f);
  }
  for (int i = 0; i < 8; ++i) {
    float a = (float(i) + 0.3f) / 8 * 2 * glm::pi<float>();
    Object& person = makePerson(number++, people);
    person.setPosition({91 * std::sin(a), 0, 91 * std::cos(a)});
    person.setEuler({0, glm::degrees(a) + 180, 0});
    auto& moves = person.need<Animation>();
    moves.play(i % 3 ? "idle" : "wave");
  }
}

void open() {
  physics().gravity = {0, -180, 0};
  physics().sleepThreshold = 0.1f;
  physics().contactOffset = 0.2f;
  makePlace();
  Object& people = Object::make("people");
  int number = 0;
  Object& speaker = Object::make("song");
  speaker.setPosition({0, 62, 0});
  auto& song = speaker.add<SoundSource>();
  song.setSound(makeSong());
  song.setLoop(true);
  song.play();
  driver().addState("song", [where = Ref(song)] { return std::to_string(where->seconds()); });
  addDancers(people, number, song);
  addVisitors(people, number);
  StageCar::make({0, heightAt(0, kRoad) + 12, kRoad}, kRoad);

  Object& eye = Object::make("camera");
  auto& camera = eye.add<Camera>();
  camera.depth = -1;
  camera.fieldOfView = 42;
  camera.near = 2;
  camera.far = 1500;
  Ref<RoundCamera> way = eye.add<RoundCamera>();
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
    way->late();
    return "";
  });
}

const DeveloperScene scene("stage", open);

}  // namespace
}  // namespace stage
