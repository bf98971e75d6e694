#include "client/ui/popups/whenFree.h"

#include <algorithm>
#include <deque>

#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/ui/display/Hud.h"
#include "client/world/Show.h"
#include "engine/core/Loop.h"
#include "engine/core/Singles.h"
#include "engine/ui/Input.h"

using engine::kStepSeconds;

namespace {

struct Later {
  std::string text;
  std::function<void()> show;
  float patience;
};

// A second tap on what has just closed must not answer what comes next. And between two that want something
// there is time to do something else.
constexpr float kPause = 0.5f, kBetween = 5;
constexpr size_t kMost = 10;

struct Queue {
  std::deque<Later> all;
  float free = 0, pause = kPause;  // seconds
};

bool isBusy() {
  const auto* const hud = engine::singleIfMade<Hud>();
  return Canvas::gI().currentPopup || Show::isOn() || engine::input().editor() || (hud && hud->isMenuOpen());
}

void showNext() {
  auto& [all, free, pause] = engine::single<Queue>();
  free = isBusy() ? 0 : free + kStepSeconds;
  for (Later& each : all) each.patience -= kStepSeconds;
  std::erase_if(all, [](const Later& each) { return each.patience <= 0; });
  if (free >= kBetween) pause = kPause;
  if (all.empty() || free < pause) return;
  pause = kBetween;
  const auto show = std::move(all.front().show);
  all.pop_front();
  show();
}

const At step(Moment::ScreenStep, showNext);
const At restart(Moment::RestartInfo, [] { engine::single<Queue>() = {}; });

}  // namespace

void whenFree(const std::string& text, std::function<void()> show, float patience) {
  auto& all = engine::single<Queue>().all;
  if (all.size() < kMost && std::ranges::count(all, text, &Later::text) == 0)
    all.push_back({text, std::move(show), patience});
}
