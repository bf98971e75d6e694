/*
 * Queues callbacks and settles them from the front, as come or as lost. Ping numbers only grow, so
 * the front is always due first.
 */
#include "server/Receipts.h"

#include <utility>

#include "client/net/Cmd_Message.h"
#include "engine/core/log.h"

namespace server {

void Receipts::expect(Player& player, Then then) {
  constexpr size_t kMost = 300;  // a hundred guests may write to somebody between two pings
  // With 5 pings heard, this waits for number 7: number 6 may have been sent before the message
  // arrived.
  open_.push_back({pings_ + 2, std::move(then)});
  if (open_.size() <= kMost) return;
  const Then oldest = std::move(open_.front().then);
  open_.erase(open_.begin());
  oldest(player, false);
}

void Receipts::hear(int8_t command, Player* player) {
  if (command != Cmd_Message::SEND_PING) return;
  ++pings_;
  while (player && !open_.empty() && open_.front().ping <= pings_) {
    // Taken out before it runs, since a callback may call expect and change open_.
    const Then then = std::move(open_.front().then);
    open_.erase(open_.begin());
    then(*player, true);
  }
}

void Receipts::end(Player& player) {
  for (const Open& each : std::exchange(open_, {}))
    engine::guarded("what has not come", [&] { each.then(player, false); });
}

}  // namespace server
