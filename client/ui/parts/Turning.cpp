#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/templates/Reader.h"

using namespace engine;

// Turns a sign while one waits: <Turning/> in its template.
class Turning : public Behaviour {
 public:
  void frame() override {
    constexpr float kDegreesASecond = 240;
    object().turn(kForward, -kDegreesASecond * loop().frameSeconds());
  }
};

static const Registered<Turning> registered("Turning", {});
