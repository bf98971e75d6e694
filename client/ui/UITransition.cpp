#include <algorithm>

#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Rect.h"

using namespace engine;

// Lets a part of the interface slide to its place whenever it is shown: <UITransition delta="0 -200"/> in its
// template, for one that comes from below.
class UITransition : public Behaviour {
 public:
  Vec2 delta{0};  // where it comes from, beside its place

  void started() override { posIn_ = object().rect()->anchored(); }
  void becameEnabled() override { time_ = 0; }
  void frame() override {
    constexpr float kLength = 0.16f;
    if (time_ > kLength) return;
    time_ += loop().frameSeconds();
    const float left = 1 - std::min(time_ / kLength, 1.f);
    object().rect()->setAnchored(posIn_ + delta * left * left);
  }

 private:
  Vec2 posIn_{0};
  float time_ = 0;
};

static const Registered<UITransition> registered("UITransition", {field("delta", &UITransition::delta)},
                                                 {"Rect"});
