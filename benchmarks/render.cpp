/*
 * Measures drawing at three depths: bending skinned meshes on the processor, putting names into a
 * draw list, and whole pictures of developer scenes. The first two need no window and call the
 * renderers directly. The last runs the loop, draws into a target of 1920 x 1080 and waits for the
 * graphics card. Setting up meshes, bones, texts and scenes stays outside the timing in all of
 * them.
 */
#include <benchmark/benchmark.h>

#include "client/app/scenes/DeveloperScene.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/files/files.h"
#include "engine/render/DrawList.h"
#include "engine/render/Drawing.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/Window.h"
#include "engine/render/WorldText.h"
#include "engine/render/gl.h"

using namespace engine;

namespace {

constexpr int kBones = 40;

// A tube of about 500 corners along a row of bones; a third of them follow one bone, the others two or four.
MeshPtr tube() {
  auto mesh = std::make_shared<Mesh>();
  // 41 rings of 13 corners make 533. The last corner of a ring lies on the first, which closes the
  // tube.
  constexpr int kRings = 40, kSides = 12;
  for (int ring = 0; ring <= kRings; ++ring) {
    for (int side = 0; side <= kSides; ++side) {
      float turn = 2 * glm::pi<float>() * float(side) / kSides;
      Vec3 out(std::cos(turn), 0, std::sin(turn));
      mesh->positions.push_back(out * 2.f + kUp * (30 * float(ring) / kRings));
      mesh->normals.push_back(out);
      // Bones past the end become the last one: ring 38 gets 38, 39, 39, 39.
      auto bone = [&](int next) { return uint16_t(std::min(ring + next, kBones - 1)); };
      mesh->joints.push_back({bone(0), bone(1), bone(2), bone(3)});
      // Each set of weights adds up to 1, so a corner keeps its size and place when its bones move
      // together.
      mesh->weights.push_back(side % 3 == 0   ? Vec4(1, 0, 0, 0)
                              : side % 3 == 1 ? Vec4(0.6f, 0.4f, 0, 0)
                                              : Vec4(0.4f, 0.3f, 0.2f, 0.1f));
      // The last ring and the last side only close the cells before them and begin none.
      if (ring == kRings || side == kSides) continue;
      // Ring 0, side 0 gives first = 0 and above = 13, so the triangles are 0, 13, 1 and 1, 13,
      // 14.
      auto first = uint32_t(ring * (kSides + 1) + side), above = first + kSides + 1;
      mesh->indices.insert(mesh->indices.end(), {first, above, first + 1, first + 1, above, above + 1});
    }
  }
  mesh->bindPoses.assign(kBones, Mat4(1));
  mesh->findBounds();
  return mesh;
}

struct Crowd {
  std::vector<Object*> bones;
  std::vector<SkinnedRenderer*> clothes;
};

Crowd makeCrowd(int people) {
  Crowd crowd;
  std::vector<MeshPtr> meshes;
  // All people share these six meshes, but each has renderers and bones of their own: 100 people
  // make 600 renderers and 4,000 bones.
  for (int i = 0; i < 6; ++i) meshes.push_back(tube());
  for (int person = 0; person < people; ++person) {
    Object& top = Object::make("person");
    std::vector<Ref<Object>> bones;
    for (int i = 0; i < kBones; ++i) {
      // Each eighth bone hangs from the person and the others from the bone before, which makes
      // five chains of eight.
      bones.emplace_back(Object::make("bone", i % 8 ? bones.back().get() : &top));
      crowd.bones.push_back(bones.back().get());
    }
    for (auto& mesh : meshes) {
      auto& renderer = Object::make("part", &top).add<SkinnedRenderer>();
      renderer.setMesh(mesh);
      renderer.setBones(bones);
      crowd.clothes.push_back(&renderer);
    }
  }
  return crowd;
}

}  // namespace

// What the processor does for each picture of a crowd that stands close: no distance makes it coarser.
static void bending100PeopleOf6Meshes(benchmark::State& state) {
  Crowd crowd = makeCrowd(100);
  float turn = 0;
  for (auto _ : state) {
    state.PauseTiming();
    turn += 1;
    for (Object* bone : crowd.bones) bone->setLocalEuler({turn, 0, 0});
    // Asking for the world matrices here keeps their computation out of the timed bending, which
    // needs them after the turn.
    for (Object* bone : crowd.bones) bone->world();
    state.ResumeTiming();
    for (SkinnedRenderer* each : crowd.clothes) each->bend();
  }
  endSingles();
}
BENCHMARK(bending100PeopleOf6Meshes)->Unit(benchmark::kMillisecond);

// What 100 names over moving heads add to a picture, without the driver's part.
static void namesOver100Heads(benchmark::State& state) {
  std::vector<WorldText*> names;
  for (int i = 0; i < 100; ++i) {
    auto& name = Object::make("name").add<WorldText>();
    name.setText("Nguyễn Văn " + std::to_string(i));
    name.setSize(3);
    names.push_back(&name);
  }
  float time = 0;
  for (auto _ : state) {
    time += 1;
    // A new list for each picture, so that the names of earlier passes don't pile up in it.
    DrawList list;
    list.view.pixelsPerUnit = 1500;
    for (size_t i = 0; i < names.size(); ++i) {
      // The height changes with time, so no pass can reuse the places of the one before.
      names[i]->object().setPosition({float(i), std::sin(time + float(i)), 200});
      names[i]->draw(list);
    }
  }
  endSingles();
}
BENCHMARK(namesOver100Heads)->Unit(benchmark::kMillisecond);

// A whole frame with its picture, as a window shows it.
static void pictureOf(benchmark::State& state, const char* scene) {
  keepAllIn(std::filesystem::temp_directory_path() / "pictures");
  gameClock().useVirtualTime();
  window().resize(1920, 1080);
  DeveloperScene::start(scene);
  // The context must be current before the target is made, and the block destroys the target
  // before endSingles().
  window().useContext();
  {
    RenderTarget target(1920, 1080);
    auto draw = [&] {
      loop().runFrame(false);
      target.use();
      drawing().draw(false);
      // Waits until the commands are carried out; without it the time would cover little more than
      // handing them over.
      glFinish();
    };
    draw();  // the driver compiles its programs with the first picture
    for (auto _ : state) draw();
  }
  endSingles();
}
BENCHMARK_CAPTURE(pictureOf, first, "first")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(pictureOf, stage, "stage")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(pictureOf, race, "race")->Unit(benchmark::kMillisecond)->UseRealTime();
