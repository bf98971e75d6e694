/*
 * Keeps a queue of things to show and starts at most one per ScreenStep, while no popup is open.
 * RestartInfo empties the queue.
 */
#include "client/ui/popups/inTurn.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "engine/core/Singles.h"

namespace {

struct Next {
  std::function<void()> show;
  std::string text;
};
struct Unread {
  std::deque<Next> all;
};

const At step(Moment::ScreenStep, [] {
  auto& all = engine::single<Unread>().all;
  if (all.empty() || Canvas::gI().currentPopup) return;
  // Taken out of the queue before the call, so show() may add entries itself.
  const auto show = std::move(all.front().show);
  all.pop_front();
  show();
});
const At restart(Moment::RestartInfo, [] { engine::single<Unread>().all.clear(); });

}  // namespace

void showInTurn(std::function<void()> show, const std::string& text) {
  auto& all = engine::single<Unread>().all;
  // Entries without a text are not compared, so several of them can wait.
  if (text.empty() || std::ranges::count(all, text, &Next::text) == 0) all.push_back({std::move(show), text});
}
