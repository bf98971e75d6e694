// Emoticons in lines. The table has longer keys before those that they begin with.
#include "client/chat/ChatTextField.h"

#include "client/chat/KeyReplacer.h"
#include "client/data/GameData.h"
#include "client/data/tables/EmotionTable.h"
#include "engine/core/utf8.h"
#include "engine/text/letters.h"
#include "engine/text/richText.h"

static constexpr const char* kBehindTag = "\u200b";

static std::string tagOf(const EmotionInfo& emotion) {
  return "<sprite index=" + std::to_string(emotion.ID) + ">" + kBehindTag;
}

static const auto& allEmotions() { return GameData::gI().emotions->listEmotionInfo; }

static void replaceKeys(KeyReplacer& line) {
  for (auto& each : allEmotions()) {
    if (each->type != EmotionTab::SMILE) continue;
    line.replace(each->DeviceKey, tagOf(*each));
    line.replace(each->keyPass, tagOf(*each));
  }
}

std::string ChatTextField::convertIconString(std::string_view str) {
  KeyReplacer line(str);
  // A key could match inside a tag that is already there.
  if (str.find("<sprite") != str.npos)
    for (auto& each : allEmotions())
      if (each->type == EmotionTab::SMILE) line.replace(tagOf(*each), tagOf(*each));
  replaceKeys(line);
  return line.text();
}

// More than the input takes was not typed there, and nobody wants to scroll past it.
static std::string shortened(std::string_view str) {
  constexpr size_t kLongest = 500;
  if (str.size() <= kLongest) return std::string(str);
  const std::u32string characters = engine::toCharacters(str);
  if (characters.size() <= kLongest) return std::string(str);
  return engine::fromCharacters(characters.substr(0, kLongest)) + "…";
}

std::string ChatTextField::convertForeign(std::string_view str) {
  KeyReplacer line(engine::oneLine(shortened(str)));
  replaceKeys(line);
  return line.text(engine::harmless);
}

std::string ChatTextField::revertIconString(std::string_view str) {
  KeyReplacer line(str);
  for (auto& each : allEmotions())
    if (each->type == EmotionTab::SMILE) line.replace(tagOf(*each), each->keyPass);
  return line.text();
}

std::string ChatTextField::convert_ID_ICON(int32_t id) {
  std::string tag;
  for (auto& each : allEmotions())
    if (each->type == EmotionTab::SMILE && each->ID == id) tag = tagOf(*each);
  return tag;
}
