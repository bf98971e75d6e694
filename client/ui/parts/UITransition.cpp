#include <algorithm>
#include <optional>

#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Rect.h"

using namespace engine;

// Lets a part of the interface slide to its place whenever it is shown: <UIFade delta="0 -200"/> in its
// template, for one that comes from below.
class UIFade : public Behaviour {
 public:
  Vec2 delta{0};  // where it comes from, beside its place

  void becameEnabled() override { time_ = 0; }
  void frame() override {
    constexpr float kLength = 0.16f;
    if (time_ > kLength) return;
    if (!posIn_) posIn_ = object().rect()->anchored();
    time_ += loop().frameSeconds();
    const float left = 1 - std::min(time_ / kLength, 1.f);
    place(1 - left * left);
  }

 protected:
  virtual void place(float part) { object().rect()->setAnchored(*posIn_ + delta * (1 - part)); }

 private:
  std::optional<Vec2> posIn_;  // its place, from before the first move
  float time_ = 0;
};

// The same, and with `zoom` it also grows to its size.
class UITransition : public UIFade {
 public:
  bool zoom = false;

 protected:
  void place(float part) override {
    UIFade::place(part);
    if (zoom) object().setLocalScale({part, part, 1});
  }
};

static const Registered<UIFade> fade("UIFade", {field("delta", &UIFade::delta)}, {"Rect"});
static const Registered<UITransition> transition(
    "UITransition", {field("delta", &UITransition::delta), field("zoom", &UITransition::zoom)}, {"Rect"});
