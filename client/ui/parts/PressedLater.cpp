#include <cmath>
#include <string>

#include "engine/core/Loop.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

using namespace engine;

// Presses the button beside it when it has shown for a while, and counts down to that in a text.
class PressedLater : public Behaviour {
 public:
  float seconds = 10;
  Ref<Label> text;

  void becameEnabled() override { left_ = seconds; }
  void step() override {
    left_ -= kStepSeconds;
    text->setText("(" + std::to_string(std::lround(left_)) + ")");
    if (left_ <= 0) object().need<Button>().press();
  }

 private:
  float left_ = 0;
};

static const Registered<PressedLater> registered("PressedLater",
                                                 {field("seconds", &PressedLater::seconds),
                                                  field("text", &PressedLater::text)},
                                                 {"Button"});
