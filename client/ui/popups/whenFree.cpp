/*
 * Holds popups back until the player has been free for a while, then shows them one by one.
 * whenFree() queues an entry under its text, and showNext() looks in each ScreenStep for the first
 * one that may come. Showing does not remove it: it stays until isOver() says so or isAnswered()
 * is called with its text, and otherwise comes again.
 */
#include "client/ui/popups/whenFree.h"

#include <algorithm>
#include <deque>

#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/AutoHidePopup.h"
#include "client/world/Show.h"
#include "engine/core/Loop.h"
#include "engine/core/Singles.h"
#include "engine/ui/Input.h"

using engine::kStepSeconds;

namespace {

struct Later {
  std::string text;
  std::function<void()> show;
  std::function<bool()> isOver;  // none for news
  std::function<bool()> mayCome;
};

// A second tap on what has just closed must not answer what comes next. And between two that want something
// there is time to do something else.
constexpr float kPause = 0.5f, kBetween = 5;
constexpr size_t kMostQuestions = 10;

struct Queue {
  std::deque<Later> all;
  float free = 0, pause = kPause;  // seconds
};

bool isBusy() {
  // Only asks for a Hud that exists already, without making one.
  const auto* const hud = engine::singleIfMade<Hud>();
  const bool isAsked = Canvas::gI().currentPopup || AutoHidePopup::gI().isShown();
  return isAsked || Show::isOn() || engine::input().typing.editor() || (hud && hud->isMenuOpen());
}

void showNext() {
  auto& [all, free, pause] = engine::single<Queue>();
  // Counts unbroken quiet only; one busy step sets it back to zero.
  free = isBusy() ? 0 : free + kStepSeconds;
  std::erase_if(all, [](const Later& each) { return each.isOver && each.isOver(); });
  // Five quiet seconds end the long pause that isAnswered() has set, and half a second is enough
  // again.
  if (free >= kBetween) pause = kPause;
  const auto next = std::ranges::find_if(all, [](const Later& each) { return each.mayCome(); });
  if (next == all.end() || free < pause) return;
  free = 0;
  // A copy, because show() may change the queue and so destroy the entry it came from.
  const auto show = next->show;
  show();
}

const At step(Moment::ScreenStep, showNext);
const At restart(Moment::RestartInfo, [] { engine::single<Queue>() = {}; });

}  // namespace

void whenFree(const std::string& text, std::function<void()> show, std::function<bool()> isOver,
              std::function<bool()> mayCome) {
  auto& all = engine::single<Queue>().all;
  const auto isQuestion = [](const Later& each) { return bool(each.isOver); };
  // Only entries with isOver count towards the ten and are refused beyond them. News still gets
  // in.
  if (isOver && std::ranges::count_if(all, isQuestion) >= int(kMostQuestions)) return;
  if (std::ranges::count(all, text, &Later::text) == 0)
    all.push_back({text, std::move(show), std::move(isOver), std::move(mayCome)});
}

void isAnswered(const std::string& text) {
  auto& [all, free, pause] = engine::single<Queue>();
  std::erase_if(all, [&](const Later& each) { return each.text == text; });
  // The next entry now waits for five quiet seconds instead of half a second.
  pause = kBetween;
}

std::function<bool()> overIn(float seconds) {
  // The end is fixed when overIn() is called, not when the result is first asked.
  return [until = engine::loop().seconds() + seconds] { return engine::loop().seconds() >= until; };
}
