#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Singles.h"

class ChatPopup2;
class ChatPopup3D;

// The speech bubbles. They are made once, and lent to whoever speaks.
class ChatPopups {
 public:
  static ChatPopups& gI() { return engine::single<ChatPopups>(); }
  void create();

  struct Line {
    std::string content;  // rich text
    int32_t color = 0;    // 0: as usual
    int32_t IDvoice = -1;
    bool isVip = false;
    engine::Ref<engine::Object> follow;  // the speaker's hip
    float time = 0;                      // seconds
  };
  // A small one over the speaker, or nothing while all are taken; a full one low on the screen.
  void ShowChatPopup(const Line& line, bool isFullChat);
  void CloseChatPopup();                    // the small ones
  bool wouldCover(const Line& line) const;  // another small one

  static constexpr int kCount = 10;
  int said = 0;  // so far
  std::vector<engine::Ref<ChatPopup2>> chatPopups;
  engine::Ref<ChatPopup3D> chatPopups3D;

 private:
  ChatPopup2* findFree() const;
};
