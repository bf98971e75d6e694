#include <cmath>
#include <stdexcept>

#include "client/app/scenes/DeveloperScene.h"
#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/modelling/kTurn.h"
#include "engine/templates/Reader.h"
#include "engine/templates/Template.h"

using namespace engine;

// A small park, to see that drawing, templates and behaviours work.
namespace {

// Turns about its own vertical axis.
struct Turntable : Behaviour {
  float speed = 30;  // degrees a second
  void frame() override { object().turn(kUp, speed * loop().frameSeconds()); }
};

// Floats up and down around the place where it began.
struct Bobbing : Behaviour {
  float height = 3, seconds = 2, delay = 0;
  void started() override { from_ = object().localPosition(); }
  void frame() override {
    time_ += loop().frameSeconds();
    float part = std::sin((time_ - delay) / seconds * kTurn);
    object().setLocalPosition(from_ + kUp * (part * height));
  }

 private:
  Vec3 from_{0};
  float time_ = 0;
};

const Registered<Turntable> turntable("Turntable", {field("speed", &Turntable::speed)});
const Registered<Bobbing> bobbing("Bobbing",
                                  {field("height", &Bobbing::height), field("seconds", &Bobbing::seconds),
                                   field("delay", &Bobbing::delay)});

const DeveloperScene first("first", [] {
  if (!instantiate("scenes/First")) throw std::runtime_error("the scene's template is missing");
});

}  // namespace
