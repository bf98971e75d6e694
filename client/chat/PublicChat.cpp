/*
 * Carries public chat both ways. A typed line goes to the server as a plain and a converted text
 * and isn't shown yet. A line from the server gets a bubble over its speaker, is remembered in the
 * common conversation and joins the lines over the world; an NPC gets the bubble alone, and a
 * speaker who isn't on the map gets none. Voice messages are shown in the same way but aren't
 * remembered in the conversation.
 */
#include "client/chat/PublicChat.h"

#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/chat/ChatScreen.h"
#include "client/chat/ChatTextField.h"
#include "client/chat/TabChat.h"
#include "client/chat/isBlank.h"
#include "client/data/GameData.h"
#include "client/data/ResGame.h"
#include "client/data/tables/EmotionTable.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/TouchCheck.h"
#include "client/texts/chat.h"
#include "client/world/Show.h"
#include "engine/text/letters.h"
#include "engine/text/richText.h"

using engine::harmless;

// --- From the player

// In small letters and without the codes of emoticons.
static std::string plainText(const std::string& text) {
  std::string plain = engine::toLower(text);
  for (auto& each : GameData::gI().emotions->listEmotionInfo) {
    const std::string& code = each->keyPass;
    // An empty code would be found at 0 forever, and the loop below would not end.
    if (code.empty()) continue;
    // The search starts from the front each time, because erasing can join the rest into a new
    // code: with the code ":a", "::aa" becomes ":a" and then empty.
    for (size_t at = plain.find(code); at != std::string::npos; at = plain.find(code))
      plain.erase(at, code.size());
  }
  return plain;
}

void PublicChat::onChatFromMe(const std::string& text) {
  if (text.empty() || checkcommandAdmin(text) || isBlank(text)) return;
  const TouchCheck touched;
  GlobalService::gI().doChatPublic(plainText(text),
                                   ChatTextField::revertIconString(ChatTextField::convertIconString(text)));
}

// --- To the player

// Room for the badge that stands before the name.
static std::string nameBeside(const ImagePtr& badge, const std::string& name) {
  // A badge 40 wide gets 40 / 4 + 1 = 11 spaces.
  return std::string(badge ? size_t(badge->w / 4 + 1) : 0, ' ') + name;
}

// A character's colour 0 means none of its own, for which ChatInfo has -1.
static int32_t colorOr(int32_t color) { return color == 0 ? -1 : color; }

void PublicChat::onChatPublic(int32_t idUser, const std::string& text, const std::string& name,
                              int16_t IDimgVip) {
  if (isBlank(text)) return;
  const auto remember = [&](const std::string& speaker, const std::string& line, bool isOwn) {
    ChatScreen::gI().addPlayer(ChatScreen::ID_CHUNG, MyTT::chung, harmless(speaker) + ": " + line, isOwn, 0,
                               idUser);
  };
  Mirel* const speaker = Place::gI().getMirel(idUser);
  if (!speaker) {
    remember(name, text, false);
    const ImagePtr badge = IDimgVip > 0 ? ResGame::getImgOnNameChar(IDimgVip) : nullptr;
    // Without a name the line is still remembered, but not shown over the world.
    if (!name.empty()) TabChat::DoChat({idUser, nameBeside(badge, name), text, badge});
    return;
  }
  const std::string line = ChatTextField::convertIconString(text);
  speaker->tag.ChatPopup(speaker->tag.timeChat(), line);
  if (speaker->isNPC()) return;
  remember(speaker->name, line, speaker->isOwn());
  const ImagePtr badge = speaker->tag.GetVipImg();
  TabChat::DoChat({idUser, nameBeside(badge, speaker->name), line, badge, -1, colorOr(speaker->nameColor),
                   colorOr(speaker->chatColor)});
}

void PublicChat::onChatVoicePublic(int32_t idUser, int32_t IDvoice) {
  constexpr int kSeconds = 5;
  Mirel* const speaker = Place::gI().getMirel(idUser);
  if (!speaker) return;
  speaker->tag.ShowChatPopup(0, "", 0, IDvoice, kSeconds, false);
  if (speaker->isNPC() || speaker->name.empty()) return;
  const ImagePtr badge = speaker->tag.GetVipImg();
  TabChat::DoChat({idUser, nameBeside(badge, speaker->name), "", badge, IDvoice, colorOr(speaker->nameColor),
                   colorOr(speaker->chatColor)});
}

// --- From the server

namespace {

// The fields are read in the order of their declaration below, whatever the order in this list, so
// that order has to stay the one of the message.
struct PublicLine {
  explicit PublicLine(myReader& in) : player(in.ReadInt()), text(in.ReadUTF()), converted(in.ReadUTF()) {}
  void apply() const {
    // The speaker of a running show is left out here, as is anyone who isn't on the map. The typed
    // text serves only when the converted one is empty.
    if (Place::gI().getMirel(player) && player != Show::now().speaker)
      PublicChat::onChatPublic(player, ChatTextField::convertForeign(converted.empty() ? text : converted));
  }
  int32_t player;
  std::string text, converted;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::CHAT_PARK, reads<PublicLine>}};

}  // namespace
