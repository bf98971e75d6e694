/*
 * Times two ways in which stored content becomes usable: making objects from a parsed template,
 * and opening a pack that holds a large mesh. Cell is a component registered with six fields of
 * different types, and OneFile serves a text from memory as though it were a file, so no disk is
 * involved. Parsing the template and writing the pack happen once, before the timed loops.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/resources/Model.h"
#include "engine/resources/Pack.h"
#include "engine/templates/Reader.h"
#include "engine/templates/Template.h"

using namespace engine;

namespace {

struct Cell : Behaviour {
  std::string caption;
  Color color{1};
  Vec2 size{0};
  float speed = 1;
  bool wide = false;
  Ref<Object> icon;
};
// A constant at file level, so the tag and its fields are registered before any benchmark loads a
// template.
const Registered<Cell> cell("BenchmarkCell", {
                                                 field("caption", &Cell::caption),
                                                 field("color", &Cell::color),
                                                 field("size", &Cell::size),
                                                 field("speed", &Cell::speed),
                                                 field("wide", &Cell::wide),
                                                 field("icon", &Cell::icon),
                                             });

struct OneFile : Library {
  std::string text;
  // The name is ignored: whatever is asked for, the answer is a copy of the text.
  std::optional<Bytes> file(const std::string&) const override {
    auto bytes = bytesOf(text);
    return Bytes(bytes.begin(), bytes.end());
  }
};

}  // namespace

// About 20 objects, each with a component of six fields.
static void instantiate1000Templates(benchmark::State& state) {
  OneFile files;
  // One top, six rows and two icons in each row make 19 objects. The paths in the icon fields name
  // other objects, so references have to be resolved as well.
  files.text = "<BenchmarkCell name='top' caption='a list cell' icon='row0/icon0'>";
  for (int i = 0; i < 6; ++i) {
    std::string row = std::to_string(i);
    files.text += "<BenchmarkCell name='row" + row + "' size='10 20'>";
    files.text += "<BenchmarkCell name='icon0' color='#ff0000'/><BenchmarkCell name='icon1' icon='row0'/>";
    files.text += "</BenchmarkCell>";
  }
  files.text += "</BenchmarkCell>";
  auto cell = files.load<Template>("cell");
  for (auto _ : state) {
    for (int i = 0; i < 1000; ++i) instantiate(*cell);
    // The 19,000 objects of a pass are removed without being timed, and the next pass starts with
    // an empty scene.
    state.PauseTiming();
    scene().clear();
    state.ResumeTiming();
  }
  // Lets go of the template before the singletons end, instead of at the end of the function.
  cell.reset();
  endSingles();
}
BENCHMARK(instantiate1000Templates)->Unit(benchmark::kMillisecond);

// A map of 200,000 triangles from its pack, as a worker reads it.
static void openPackOf200000Triangles(benchmark::State& state) {
  auto ground = std::make_shared<Mesh>();
  constexpr uint32_t kSide = 317;
  for (uint32_t i = 0; i < kSide * kSide; ++i) {
    ground->positions.emplace_back(i % kSide, i % 7, i / kSide);
    ground->uvs.emplace_back(float(i % kSide) / kSide, float(i / kSide) / kSide);
    // Corners in the last column or row begin no cell. 317 corners a side leave 316 cells, so
    // there are 2 * 316 * 316 = 199,712 triangles; corner 316, the last of its row, is skipped.
    if (i % kSide + 1 < kSide && i / kSide + 1 < kSide)
      for (uint32_t corner : {i, i + kSide, i + 1, i + 1, i + kSide, i + kSide + 1})
        ground->indices.push_back(corner);
  }
  // One part spans all the indices, so it can be set only when they are complete.
  ground->parts = {{0, uint32_t(ground->indices.size())}};
  ground->findNormals();
  Model model;
  model.nodes.push_back({.name = "ground", .mesh = ground});
  PackWriter writer;
  writer.add("map.glb", writeGlb(model));
  Bytes pack = writer.write();
  for (auto _ : state) benchmark::DoNotOptimize(openPack(pack));
  endSingles();
}
BENCHMARK(openPackOf200000Triangles)->Unit(benchmark::kMillisecond);
