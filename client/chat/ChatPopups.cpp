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
  const auto isFree = [](auto& each) { return each && !each->object().activeSelf(); };
  const auto free = std::ranges::find_if(chatPopups, isFree);
  if (free != chatPopups.end()) (*free)->SetInfo(line);
}

bool ChatPopups::isAnySeen() const {
  return std::ranges::any_of(chatPopups, [](auto& each) { return each && each->object().activeSelf(); });
}

void ChatPopups::CloseChatPopup() {
  for (auto& each : chatPopups)
    if (each) each->object().setActive(false);
}
