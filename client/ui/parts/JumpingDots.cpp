#include <algorithm>
#include <cmath>

#include "engine/core/Loop.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Rect.h"

using namespace engine;

// Its children jump one after the other, as long as something is on its way: see JumpingDots.xml.
class JumpingDots : public Behaviour {
 public:
  void becameEnabled() override { time_ = 0; }
  void frame() override {
    constexpr float kSpeed = 6, kApart = 0.7f;
    time_ += loop().frameSeconds();
    const float high = object().rect()->height() * 0.46f;
    float late = 0;
    for (auto& dot : object().children()) {
      dot->rect()->setAnchoredY(high * std::max(std::sin(kSpeed * time_ - late), 0.f));
      late += kApart;
    }
  }

 private:
  float time_ = 0;
};

static const Registered<JumpingDots> registered("JumpingDots", {}, {"Rect"});
