/*
 * Turns emoticon tags into single private-use characters and back. toInput swaps the tag of each
 * listed emotion for such a character; changed reads typed text character by character and lets
 * its caller choose what an emoticon becomes, a tag or a sprite.
 */
#include "client/chat/ChatInput.h"

#include "client/chat/ChatTextField.h"
#include "client/chat/KeyReplacer.h"
#include "client/data/GameData.h"
#include "client/data/tables/EmotionTable.h"
#include "engine/core/utf8.h"
#include "engine/text/richText.h"

using namespace engine;

static constexpr char32_t kFirst = 0xF0000, kLast = 0xFFFFD;  // for private use

std::string toInput(std::string_view text) {
  KeyReplacer line(text);
  for (auto& each : GameData::gI().emotions->listEmotionInfo) {
    std::string character;
    // ID 5 becomes 0xF0005, and changed takes kFirst off again to get 5.
    appendCharacter(character, kFirst + char32_t(each->ID));
    line.replace(ChatTextField::convert_ID_ICON(each->ID), character);
  }
  return line.text();
}

template <class Change>
static std::string changed(std::string_view typed, Change emotion) {
  std::string text;
  while (!typed.empty()) {
    const char32_t next = takeCharacter(typed);
    if (next >= kFirst && next <= kLast)
      text += emotion(int32_t(next - kFirst));
    else
      appendCharacter(text, next);
  }
  return text;
}

std::string fromInput(std::string_view typed) { return changed(typed, ChatTextField::convert_ID_ICON); }

std::string shownInput(const std::string& typed) {
  // harmless runs first, so that it never meets the sprite tags added here.
  return changed(harmless(typed), [](int32_t id) { return "<sprite index=" + std::to_string(id) + ">"; });
}
