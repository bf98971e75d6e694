#include <benchmark/benchmark.h>

#include "engine/core/Loop.h"
#include "engine/core/Object.h"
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
  std::optional<Bytes> file(const std::string&) const override {
    auto bytes = bytesOf(text);
    return Bytes(bytes.begin(), bytes.end());
  }
};

}  // namespace

// About 20 objects, each with a component of six fields.
static void instantiate1000Templates(benchmark::State& state) {
  OneFile files;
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
    state.PauseTiming();
    scene().clear();
    state.ResumeTiming();
  }
  cell.reset();
  endSingles();
}
BENCHMARK(instantiate1000Templates)->Unit(benchmark::kMillisecond);
