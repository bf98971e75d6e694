/*
 * Makes the bubbles once, all inactive, and lends them out. Being active is the only sign that a
 * small one is taken: SetInfo sets it, and the bubble's own end or CloseChatPopup takes it back. A
 * line that finds no free small one is dropped, while the large one simply takes the next line.
 */
#include "client/chat/ChatPopups.h"

#include <algorithm>

#include "client/chat/ChatPopup2.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "engine/templates/Template.h"

using namespace engine;

static const At start(Moment::StartBubbles, [] { ChatPopups::gI().create(); });
// What the player said in the last place was heard only there.
static const At placeLeft(Moment::PlaceLeft, [] { ChatPopups::gI().CloseChatPopup(); });

void ChatPopups::create() {
  Object* const parent = Main::gI().chatpopupParent.get();
  for (int i = 0; i < kCount; ++i) {
    Object* const made = instantiate("chatPopup", parent);
    if (!made) return;
    made->name = "chatPopup" + std::to_string(i);
    made->setActive(false);
    chatPopups.push_back(made->get<ChatPopup2>());
  }
  if (Object* const made = instantiate("chatPopupFull", parent)) {
    made->setActive(false);
    chatPopups3D = made->get<ChatPopup3D>();
  }
}

void ChatPopups::ShowChatPopup(const Line& line, bool isFullChat) {
  if (isFullChat) {
    if (chatPopups3D) chatPopups3D->SetInfo(line);
    return;
  }
  if (ChatPopup2* const free = findFree()) free->SetInfo(line);
}

ChatPopup2* ChatPopups::findFree() const {
  const auto isFree = [](auto& each) { return each && !each->object().activeSelf(); };
  const auto free = std::ranges::find_if(chatPopups, isFree);
  return free == chatPopups.end() ? nullptr : free->get();
}

bool ChatPopups::wouldCover(const Line& line) const {
  ChatPopup2* const free = findFree();
  // This tries the line on the same bubble that ShowChatPopup would take now. With none free the
  // line can't show, and so covers nothing.
  return free && free->wouldCover(line);
}

void ChatPopups::CloseChatPopup() {
  for (auto& each : chatPopups)
    if (each) each->object().setActive(false);
}
