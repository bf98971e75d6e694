// The conversations behind the screen.
#include "client/chat/ChatScreen.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/chat/ChatTextField.h"
#include "client/chat/OwnLines.h"
#include "client/chat/isBlank.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/social/ClanScr.h"
#include "client/social/FriendList.h"
#include "client/social/kinds.h"
#include "client/texts/chat.h"
#include "client/texts/clans.h"
#include "client/texts/social.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/SystemDiaLog.h"
#include "engine/text/richText.h"

using engine::harmless;

// Afterwards listPlayer is empty and no index fits it, so start has to build the tabs before it
// selects one. OnShow takes the empty list as the sign that the screen has not been opened.
void ChatScreen::clearData() {
  listChildPlayer.clear();
  listPlayer.clear();
  chatPlayer = nullptr;
  indexTab = 0;
  nextIDBuzz_ = priorityIDBuzz_ = idSoundProcess_ = kNoSound;
  currentIdChatPlayer_ = 0;
  lastScr = nullptr;
}

// Null where nothing has been said yet, even if a tab with this ID is open: tabs are in
// listPlayer, conversations in listChildPlayer.
ChatScreen::Conversation ChatScreen::getPlayerChild(int32_t id) const {
  const auto found = std::ranges::find(listChildPlayer, id, &ElementPlayer::IDPlayer);
  return found == listChildPlayer.end() ? nullptr : *found;
}

int32_t ChatScreen::kindOf(int32_t id) const {
  return id == ID_CHUNG ? CHUNG : id == ID_ADMIN ? ADMIN : id == ID_CLAN ? CLAN : PLAYER;
}

// --- New lines

void ChatScreen::addPlayer(int32_t ID, const std::string& name, const std::string& text, bool isOwner,
                           int typeMess, int32_t speaker) {
  constexpr int kBuzz = 2;
  const int32_t kind = kindOf(ID);
  // Blank text begins no shared conversation. A private one it begins or moves to the top, without
  // a line; openChatScreenWithPlayer and addOwnLine rely on that.
  if (kind != PLAYER && isBlank(text)) return;
  const bool isNew = !getPlayerChild(ID);
  const Conversation conversation = isNew ? begin(ID, name) : toTop(ID);
  if (isBlank(text)) return;
  if (!isOwner) countUnread(*conversation);
  const bool isOwn = isOwner && kind != ADMIN && !(isNew && kind == PLAYER);
  // The lines of a clan come from many speakers in one conversation, so the name goes in front. It
  // passes through harmless, since the line is rich text.
  conversation->addText(kind == CLAN && !isOwner ? harmless(name) + ": " + text : text, isOwn, speaker);
  // A buzz is first added as a line like any other, then announced; one with blank text has
  // already returned above.
  if (typeMess != kBuzz) return;
  SystemDiaLog::gI().start(harmless(conversation->name) + " " + MyTT::guibuzzdenban, 3);
  if (chatPlayer && chatPlayer->IDPlayer == ID) currentIdChatPlayer_ = ID;
}

void ChatScreen::addVoiceChat(int32_t ID, const std::string& name, int32_t IDvoice, int16_t length,
                              int32_t size, bool isOwner, int typeMess) {
  const Mirel* const speaker = isOwner ? Mirel::own() : nullptr;
  // Taken before ID is replaced by that of a shared conversation, as it would otherwise name the
  // conversation and not the speaker.
  const int32_t speakerId = speaker ? speaker->ID : ID;
  constexpr int32_t kShared[] = {0, ID_CHUNG, ID_CLAN, ID_CHUNG, ID_ADMIN};  // by their kinds
  // Kinds 1 and 3 lead to ID_CHUNG, 2 to ID_CLAN and 4 to ID_ADMIN. With other kinds the ID stays
  // as it came.
  if (typeMess >= 1 && typeMess <= 4) ID = kShared[typeMess];
  const int32_t kind = kindOf(ID);
  const bool isNew = !getPlayerChild(ID);
  const Conversation conversation = isNew ? begin(ID, name) : toTop(ID);
  if (!isOwner) countUnread(*conversation);
  const bool isOwn = isOwner && kind != CHUNG && !(isNew && kind != CLAN);
  conversation->addVoiceChat(speakerId, speaker ? speaker->name : name, IDvoice, length, size, isOwn);
}

ChatScreen::Conversation ChatScreen::begin(int32_t ID, const std::string& name) {
  const int32_t kind = kindOf(ID);
  const std::string& title = kind == CHUNG   ? MyTT::chung
                             : kind == ADMIN ? MyTT::admin
                             : kind == CLAN  ? MyTT::fam
                                             : name;
  const auto made = std::make_shared<ElementPlayer>(ID, title, kind);
  // The list is ordered by kind. Stopping at the first that is equal or higher puts the new one at
  // the head of its own kind, so the latest private one leads the private ones.
  const auto next = std::ranges::find_if(listChildPlayer, [&](auto& each) { return each->focusTab >= kind; });
  listChildPlayer.insert(next, made);
  return made;
}

// The conversation has to exist already, as its pointer is used unchecked. Shared ones keep their
// place.
ChatScreen::Conversation ChatScreen::toTop(int32_t ID) {
  const Conversation conversation = getPlayerChild(ID);
  if (conversation->focusTab != PLAYER) return conversation;
  // The local pointer keeps the conversation alive while it is in neither place. The search comes
  // after the erasing, which would make an iterator found earlier invalid.
  std::erase(listChildPlayer, conversation);
  const auto next = std::ranges::find(listChildPlayer, PLAYER, &ElementPlayer::focusTab);
  listChildPlayer.insert(next, conversation);
  return conversation;
}

// --- Unread ones. What everybody says does not count.

void ChatScreen::countUnread(ElementPlayer& conversation) {
  // By the id: a tab may have been open before there was a conversation.
  const bool isInSight = IsCurrent() && chatPlayer && chatPlayer->IDPlayer == conversation.IDPlayer;
  if (conversation.focusTab == CHUNG || isInSight) return;
  // The conversation counts its own and Hud the sum, so both rise together here and fall together
  // in read.
  ++conversation.numMess;
  ++Hud::gI().numMess;
  Hud::gI().SetNumMess();
}

void ChatScreen::read(ElementPlayer& conversation) {
  // With 5 in all and 2 in this conversation, 3 remain. The total stops at 0 if the conversation
  // has counted more than it holds.
  Hud::gI().numMess = std::max(Hud::gI().numMess - conversation.numMess, 0);
  conversation.numMess = 0;
  Hud::gI().SetNumMess();
}

// --- Deleting

void ChatScreen::delMess(int32_t id) {
  const Conversation conversation = getPlayerChild(id);
  if (!conversation || conversation->focusTab != PLAYER) return;
  // Read before it goes, or its unread lines would stay in the total with nothing left to open.
  read(*conversation);
  if (chatPlayer == conversation) chatPlayer = nullptr;
  std::erase(listPlayer, conversation);
  std::erase(listChildPlayer, conversation);
  InitTabMenu();
  // Gives chatPlayer a value again, which may have been set to null above.
  SetTabSelect(0);
}

// --- From the server

namespace {

struct PrivateLine {
  // Members are initialised in the order of their declaration, so that order has to be the order
  // of the values in the message. The same holds for the other two structs here.
  explicit PrivateLine(myReader& in)
      : player(in.ReadInt()),
        name(in.ReadUTF()),
        text(in.ReadUTF()),
        converted(in.ReadUTF()),
        kind(in.ReadByte()) {}
  void apply() const {
    const Mirel* const own = Mirel::own();
    // A line under the own ID is one that was written here and comes back; OwnLines deals with it,
    // so it is not added as somebody else's.
    if (own && player == own->ID) return OwnLines::gI().cameBack(text, converted);
    // The converted text is preferred, and the plain one serves where it is empty.
    const std::string& line = converted.empty() ? text : converted;
    ChatScreen::gI().addPlayer(player, name, ChatTextField::convertForeign(line), false, kind);
  }
  int32_t player;
  std::string name, text, converted;
  int8_t kind;
};

struct ClanLine {
  explicit ClanLine(myReader& in) : name(in.ReadUTF()), text(in.ReadUTF()), kind(in.ReadByte()) {}
  void apply() const {
    const auto& own = Canvas::gI().mirel;
    // The message names its speaker but has no ID. So the own line is known by its name, and the
    // ID is looked up in the clan.
    if (!text.empty())
      ChatScreen::gI().addPlayer(ChatScreen::ID_CLAN, name, ChatTextField::convertForeign(text),
                                 own && own->name == name, kind, ClanScr::gI().idOf(name));
  }
  std::string name, text;
  int8_t kind;
};

struct FoundFriend {
  explicit FoundFriend(myReader& in) : player(in.ReadInt()), name(in.ReadUTF()) {}
  void apply() const {
    // Captures copies, because the question below may be answered when this message no longer
    // exists.
    const auto chat = [player = player, name = name] {
      ChatScreen::gI().start();
      ChatScreen::gI().openChatScreenWithPlayer(player, name);
    };
    // With a friend the conversation opens at once. For anybody else the request goes out first,
    // whatever the answer to the question will be.
    if (FriendList::gI().checkFriend(player)) return chat();
    ParkService::gI().requestAddFriend(player);
    InfoPopup::gI().ask(MyTT::ketbanvachat + name + "?", chat);
  }
  int32_t player;
  std::string name;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::CHAT_TO_PLAYER, reads<PrivateLine>},
                                      {Cmd_Message::REQUEST_CLAN, clanKinds::Line, reads<ClanLine>},
                                      {Cmd_Message::SEARCH_FRIEND, reads<FoundFriend>}};

}  // namespace
