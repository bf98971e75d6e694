#include "engine/animation/Animation.h"

#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Object.h"

using namespace engine;

namespace {

constexpr int kCharacters = 100, kBones = 40;

// Chains of five bones, as legs, arms and hair are.
std::string bonePath(int bone) {
  std::string path = "bone" + std::to_string(bone);
  for (int up = bone; up % 5; --up) path = "bone" + std::to_string(up - 1) + "/" + path;
  return path;
}

ClipPtr dance(std::string name) {
  auto clip = std::make_shared<Clip>();
  clip->name = std::move(name);
  clip->length = 2;
  clip->wrap = Wrap::Loop;
  for (int bone = 0; bone < kBones; ++bone) {
    Clip::Track turn{bonePath(bone), Clip::Target::Rotation, false, {}, {}, 0};
    float pitch = gameClock().random(-40.f, 40.f), yaw = gameClock().random(-40.f, 40.f);
    for (int key = 0; key <= 60; ++key) {
      float swing = std::sin(float(key) / 60 * 12.566f);
      Quat q = fromEuler({pitch * swing, yaw * swing, 0});
      turn.times.push_back(float(key) / 30);
      turn.values.emplace_back(q.x, q.y, q.z, q.w);
    }
    clip->tracks.push_back(std::move(turn));
  }
  return clip;
}

}  // namespace

// From the clips to the bones' places in the world.
static void poses100Characters(benchmark::State& state) {
  std::vector<Object*> bones;
  std::vector<Animation*> dancers;
  ClipPtr first = dance("first"), second = dance("second");
  for (int i = 0; i < kCharacters; ++i) {
    Object& body = Object::make("body");
    for (int bone = 0; bone < kBones; ++bone)
      bones.push_back(&Object::make("bone" + std::to_string(bone), bone % 5 ? bones.back() : &body));
    auto& animation = body.add<Animation>();
    animation.add(first);
    animation.add(second);
    animation.play("first");
    dancers.push_back(&animation);
  }
  int count = 0;
  for (auto _ : state) {
    // Everybody fades into the other clip over all frames, or nobody does.
    if (state.range(0) && count++ % 60 == 0)
      for (Animation* each : dancers) each->crossFade(each->isPlaying("first") ? "second" : "first", 1);
    loop().runFrame(false);
    for (Object* bone : bones) benchmark::DoNotOptimize(bone->world());
  }
  endSingles();
}
BENCHMARK(poses100Characters)->ArgName("fading")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
