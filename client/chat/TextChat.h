#pragma once
#include <cstdint>
#include <memory>
#include <string>

struct EmotionInfo;

// One line of a conversation. Texts are rich.
struct TextChat {
  std::string content;
  std::string subText;  // for the list of conversations
  bool isOwner = false;
  int32_t speaker = 0;  // whose picture stands beside it; 0: it isn't known

  std::shared_ptr<EmotionInfo> sticker = nullptr;  // in place of the text

  int32_t IDvoice = 0;  // 0: none
  int16_t lenghtVoice = 0;
  int32_t sizeVoice = 0;
};
