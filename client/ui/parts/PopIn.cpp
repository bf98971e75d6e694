#include <algorithm>

#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/templates/Reader.h"

using namespace engine;

// Lets a window spring open whenever it is shown: <PopIn/> in its template. Only its picture is smaller for
// that: its buttons can be tapped where they will be.
class PopIn : public Behaviour {
 public:
  void becameEnabled() override { time_ = 0; }
  void late() override {
    if (time_ > kLength) return;
    time_ += loop().frameSeconds();
    const float left = 1 - std::min(time_ / kLength, 1.f);
    // A little too large on the way, then right.
    object().setLocalScale(1 + left * (kBeyond - left * (kBeyond + kSmaller)));
  }
  void afterRender() override {
    if (object().localScale() != Vec3(1)) object().setLocalScale(1);
  }

 private:
  static constexpr float kLength = 0.16f, kSmaller = 0.16f, kBeyond = 0.14f;
  float time_ = 0;
};

static const Registered<PopIn> registered("PopIn", {});
