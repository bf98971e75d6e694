// Small behaviours of things that turn.
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "engine/core/Object.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/templates/Reader.h"

using namespace engine;

namespace {

struct tessss : Behaviour {  // a spinning icon
  void frame() override { object().turn(kForward, -5); }
};

struct TextScript : Behaviour {
  void frame() override { object().turn(kUp, 1); }
};

// Lies on whatever the pointer is at, and turns there.
struct Test : Behaviour {
  float angle = 0;
  void frame() override {
    const auto hit = rayCast(Main::gI().camera->ray(Canvas::gI().mousePosition));
    if (!hit) return;
    object().setRotation(fromTo(kUp, hit->normal));
    object().turn(kUp, ++angle);
  }
};

const Registered<tessss> icon("tessss", {});
const Registered<TextScript> text("TextScript", {});
const Registered<Test> marker("Test", {});

}  // namespace
