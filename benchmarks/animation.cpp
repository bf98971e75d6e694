/*
 * Measures what a frame costs for a crowd of 100 animated bodies, once for the poses alone and
 * once with skinned clothing bent to them. Both benchmarks build the same crowd, whose bodies
 * share two clips, and run the loop without drawing. Clips, objects and the clothing's skeleton
 * are made apart from each other, so they must agree on the bones' names and on the split into
 * chains of five.
 */
#include "engine/animation/Animation.h"

#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/modelling/Sculptor.h"
#include "engine/render/SkinnedRenderer.h"

using namespace engine;

namespace {

constexpr int kCharacters = 100, kBones = 40;

// Chains of five bones, as legs, arms and hair are.
std::string bonePath(int bone) {
  // Puts each parent in front until a number divides by five: 7 gives "bone7", then "bone6/bone7",
  // then "bone5/bone6/bone7".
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
    // 61 keys at 30 a second fill the two seconds exactly. The swing goes through two whole sine
    // waves in that time, so the last key nearly equals the first and the loop has no jump.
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

struct Crowd {
  // kBones in a row for each body, in the same order as dancers. The clothing finds its bones by
  // this order.
  std::vector<Object*> bones;
  std::vector<Animation*> dancers;
};

Crowd makeCrowd() {
  Crowd crowd;
  ClipPtr first = dance("first"), second = dance("second");
  for (int i = 0; i < kCharacters; ++i) {
    Object& body = Object::make("body");
    // A number that divides by five hangs on the body and begins a chain. The others hang on the
    // bone pushed just before, so the bones have to be made in rising order.
    for (int bone = 0; bone < kBones; ++bone)
      crowd.bones.push_back(
          &Object::make("bone" + std::to_string(bone), bone % 5 ? crowd.bones.back() : &body));
    auto& animation = body.add<Animation>();
    animation.add(first);
    animation.add(second);
    animation.play("first");
    crowd.dancers.push_back(&animation);
  }
  return crowd;
}

// About 500 corners along two of the chains; a limb's corners mostly follow one bone or two.
MeshPtr clothing() {
  std::vector<Sculptor::Bone> skeleton;
  // The same chains, with parents given by index: bone 7 has parent 6 and sits 8 up, bone 5 has no
  // parent and sits at 0.
  for (int bone = 0; bone < kBones; ++bone)
    skeleton.push_back(
        {"bone" + std::to_string(bone), bone % 5 ? bone - 1 : -1, kUp * (float(bone % 5) * 4)});
  Sculptor it(skeleton);
  for (int chain = 0; chain < 2; ++chain)
    it.follow({"bone" + std::to_string(chain * 5 + 1), "bone" + std::to_string(chain * 5 + 2),
               "bone" + std::to_string(chain * 5 + 3), "bone" + std::to_string(chain * 5 + 4)})
        .surface(15, 15, [](float u, float v) {
          // A tube of radius 2: u goes once round it, v runs from 20 at the top down to 0.
          return Vec3(std::cos(u * 6.2832f) * 2, 20 * (1 - v), std::sin(u * 6.2832f) * 2);
        });
  return it.finish();
}

}  // namespace

// From the clips to the bones' places in the world.
static void poses100Characters(benchmark::State& state) {
  Crowd crowd = makeCrowd();
  int count = 0;
  for (auto _ : state) {
    // Everybody fades into the other clip over all frames, or nobody does.
    if (state.range(0) && count++ % 60 == 0)
      for (Animation* each : crowd.dancers) each->crossFade(each->isPlaying("first") ? "second" : "first", 1);
    loop().runFrame(false);
    for (Object* bone : crowd.bones) benchmark::DoNotOptimize(bone->world());
  }
  endSingles();
}
BENCHMARK(poses100Characters)->ArgName("fading")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// All that a picture of a crowd costs without drawing it: clips, poses and six pieces of clothing each.
static void dresses100Characters(benchmark::State& state) {
  Crowd crowd = makeCrowd();
  std::vector<SkinnedRenderer*> clothes;
  for (int i = 0; i < 6; ++i) {
    MeshPtr mesh = clothing();
    for (int person = 0; person < kCharacters; ++person) {
      // The slice that makeCrowd() pushed for this body: person 3 has bones 120 to 159.
      auto first = crowd.bones.begin() + person * kBones;
      auto& renderer = crowd.dancers[size_t(person)]->object().add<SkinnedRenderer>();
      renderer.setMesh(mesh);
      renderer.setBones({first, first + kBones});
      clothes.push_back(&renderer);
    }
  }
  for (auto _ : state) {
    loop().runFrame(false);
    for (SkinnedRenderer* each : clothes) each->bend();
  }
  endSingles();
}
BENCHMARK(dresses100Characters)->Unit(benchmark::kMicrosecond)->UseRealTime();
