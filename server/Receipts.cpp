#include "server/Receipts.h"

#include <algorithm>
#include <array>
#include <utility>

#include "client/net/Cmd_Message.h"
#include "engine/core/log.h"

namespace server {

using Cmd = Cmd_Message;

void Receipts::hear(int8_t command, Player* player) {
  // Who drives or dances says something all the time, and no ping follows that at once.
  constexpr std::array kWithoutPing{Cmd::SEND_PING, Cmd::CAR_MOVE, Cmd::STATE_DANCE, Cmd::KEY_DANCE,
                                    Cmd::RECORD_KEY_DANCE};
  const int8_t before = std::exchange(before_, command);
  if (command != Cmd::SEND_PING || std::ranges::count(kWithoutPing, before) == 0) return;
  ++pings_;
  while (player && !open_.empty() && open_.front().ping <= pings_) {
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
