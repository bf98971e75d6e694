#pragma once
#include <memory>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

struct EmotionInfo;
struct TextChat;

// A line of a conversation, as a bubble beside its speaker.
class ChatItemCs : public engine::Behaviour {
 public:
  void created() override;
  void SetInfo(const TextChat& line);
  float GetHeight() const;
  void frame() override;

  engine::Ref<engine::Object> BgText, BgSticker, BgVoice;
  engine::Ref<engine::Label> txt;
  engine::Ref<engine::Picture> rimgEmotion;
  engine::Ref<engine::Button> BtnVoice;

 private:
  std::shared_ptr<EmotionInfo> emo_;
  int32_t IDvoice_ = 0;  // 0: none
  std::string speaker_;  // before a voice message, where several speak
};
