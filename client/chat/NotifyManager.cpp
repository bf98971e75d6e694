/*
 * Passes queued notices to the administrator's conversation in the chat, one a frame and the
 * oldest first, and holds them back while none of the screens that isReadHere accepts is current.
 */
#include "client/chat/NotifyManager.h"

#include "client/chat/ChatScreen.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/home/HouseScr.h"
#include "client/world/GameScr.h"
#include "engine/templates/Reader.h"

static const engine::Registered<NotifyManager> registered("NotifyManager", {});

namespace {
struct Notices {
  std::deque<std::string> all;
};
}  // namespace

std::deque<std::string>& NotifyManager::listInfoSV() { return engine::single<Notices>().all; }

static bool isReadHere() {
  // singleIfMade keeps this question from creating a waiting room.
  const auto* const room = engine::singleIfMade<WaitingRoomScr>();
  return GameScr::gI().IsCurrent() || HouseScr::gI().IsCurrent() || (room && room->IsCurrent());
}

void NotifyManager::frame() {
  auto& all = listInfoSV();
  if (all.empty() || !isReadHere()) return;
  ChatScreen::gI().addPlayer(ChatScreen::ID_ADMIN, "admin", all.front(), false, 0);
  all.pop_front();
}
