/*
 * Keeps the lines of one conversation and turns typed emoticon keys into message codes. Text goes
 * through importText, which looks for a sticker or buzz, while voice messages are put together
 * directly; both end in add(), which limits the list, renews the preview in subText and tells the
 * chat screen. takeOut removes a line again and sets the preview back. exportText works on its
 * argument and the emotion table alone.
 */
#include "client/chat/ElementPlayer.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/chat/ChatScreen.h"
#include "client/chat/ChatTextField.h"
#include "client/chat/isBlank.h"
#include "client/data/GameData.h"
#include "client/data/tables/EmotionTable.h"
#include "client/texts/chat.h"
#include "engine/core/utf8.h"
#include "engine/text/letters.h"
#include "engine/text/richText.h"

using namespace engine;

static std::string tagged(const std::string& name) { return "[" + harmless(name) + "]"; }

static bool isInText(const EmotionInfo& emotion) { return emotion.type == EmotionTab::SMILE; }

// --- Lines

void ElementPlayer::addText(const std::string& text, bool isOwner, int32_t speaker) {
  if (isBlank(text)) return;
  TextChat line = importText(ChatTextField::convertIconString(text));
  line.isOwner = isOwner;
  line.speaker = speaker;
  if (line.sticker) ChatScreen::gI().queueSound(*line.sticker, IDPlayer);
  add(std::move(line));
}

bool ElementPlayer::takeBack(const std::string& text) {
  // Converted in the same way as in addText, or it wouldn't equal the stored content.
  return takeOut([content = ChatTextField::convertIconString(text)](const TextChat& each) {
    return each.isOwner && each.content == content;
  });
}

bool ElementPlayer::takeBackVoice(int32_t IDvoice) {
  return takeOut([=](const TextChat& each) { return each.IDvoice == IDvoice; });
}

bool ElementPlayer::takeOut(const std::function<bool(const TextChat&)>& isMeant) {
  const auto line = std::find_if(listTextContent.rbegin(), listTextContent.rend(), isMeant);
  if (line == listTextContent.rend()) return false;
  // base() of a reverse iterator points one element further on. For a match at index 1,
  // line.base() is at 2 and std::next(line).base() at 1, the one to erase.
  listTextContent.erase(std::next(line).base());
  subText = listTextContent.empty() ? "" : listTextContent.back().subText;
  return true;
}

void ElementPlayer::addVoiceChat(int32_t speaker, const std::string& speakerName, int32_t IDvoice,
                                 int16_t length, int32_t size, bool isOwner) {
  const bool isShared = focusTab != ChatScreen::PLAYER;  // several speak there
  add({.content = isShared ? oneLine(speakerName) + ": " : "",
       .subText = tagged(isShared ? speakerName : name) + " " + MyTT::Chatvoice,
       .isOwner = isOwner,
       .speaker = speaker,
       .IDvoice = IDvoice,
       .lenghtVoice = length,
       .sizeVoice = size});
}

TextChat ElementPlayer::importText(const std::string& content) const {
  TextChat line{.content = content, .subText = tagged(name) + " " + content};
  for (auto& each : GameData::gI().emotions->listEmotionInfo) {
    if (isInText(*each) || each->keyPass.empty()) continue;
    // The search begins behind the name, so a code inside a name is left alone. "[abc] hi" has 8
    // bytes and its content 2, so it starts at 6.
    const size_t at = line.subText.find(each->keyPass, line.subText.size() - content.size());
    if (at == std::string::npos) continue;
    const bool isBuzz = each->type == EmotionTab::BUZZ;
    // Only the preview gets the readable word; content keeps the code. The first match in table
    // order decides, and a line has at most one sticker.
    line.subText.replace(at, each->keyPass.size(), isBuzz ? "BUZZ!!!" : harmless(each->name));
    line.sticker = each;
    break;
  }
  return line;
}

void ElementPlayer::add(TextChat line) {
  if (line.isOwner && Mirel::own()) line.speaker = Mirel::own()->ID;
  // A speaker of 0 means that none was given. In a private conversation it is then the partner.
  if (line.speaker == 0 && focusTab == ChatScreen::PLAYER) line.speaker = IDPlayer;
  subText = line.subText;
  listTextContent.push_back(std::move(line));
  // Done before lineAdded, so the screen finds at most kMostLines: the 51st line pushes out the
  // oldest.
  if (listTextContent.size() > kMostLines) listTextContent.pop_front();
  ChatScreen::gI().lineAdded(*this);
}

// --- Typed keys

// Characters, not bytes: a letter can have another length in small.
static std::u32string folded(std::u32string text) {
  for (char32_t& each : text) each = toLower(each);
  return text;
}

std::string ElementPlayer::exportText(const std::string& content) {
  // Keys are looked up in low, but both strings get the same replacement at the same place. They
  // stay equally long, so a position in one holds for the other.
  std::u32string text = toCharacters(content), low = folded(text);
  const auto replace = [&](size_t from, const std::u32string& key, const std::u32string& with) {
    const size_t at = low.find(key, from);
    if (key.empty() || at == std::u32string::npos) return std::u32string::npos;
    text.replace(at, key.size(), with);
    low.replace(at, key.size(), with);
    return at + with.size();
  };
  const auto& emotions = GameData::gI().emotions->listEmotionInfo;
  // Codes that were typed literally are taken out first. The search restarts at 0 because a
  // removal can join a new one: with the code "ab", "aabb" becomes "ab" and then nothing.
  for (auto& each : emotions) {
    const std::u32string code = toCharacters(each->keyPass);
    while (replace(0, code, {}) != std::u32string::npos) continue;
  }
  // A key for texts is replaced wherever it stands, going on behind the inserted code. The others
  // must equal the whole text, and then their code alone is the result.
  for (auto& each : emotions) {
    const std::u32string key = toCharacters(each->DeviceKey);
    if (isInText(*each))
      for (size_t at = 0; at != std::u32string::npos;)
        at = replace(at, key, toCharacters(each->keyPass + " "));
    else if (!key.empty() && low == key)
      return each->keyPass;
  }
  return fromCharacters(text);
}
