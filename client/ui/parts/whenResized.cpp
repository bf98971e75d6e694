/*
 * Hangs a small widget on the object, which runs the given work each time it is resized.
 */
#include "client/ui/parts/whenResized.h"

#include "engine/ui/Widget.h"

using namespace engine;

namespace {

struct Measure : Widget {
  std::function<void()> work;
  void resized() override {
    if (work) work();
  }
};

}  // namespace

void whenResized(Object& object, std::function<void()> work) { object.add<Measure>().work = std::move(work); }
