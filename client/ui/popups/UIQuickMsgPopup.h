#pragma once
#include <deque>
#include <string>

#include "client/ui/parts/FreeSpot.h"
#include "engine/core/Object.h"

namespace engine {
class Label;
}

// The toast: short messages that pass by themselves, one after the other.
class UIQuickMsgPopup : public engine::Behaviour {
 public:
  static engine::Ref<UIQuickMsgPopup>& toast();  // none before the start

  void addQuickMsg(const std::string& text);     // when those before it have passed
  void addQuickMsgNow(const std::string& text);  // in place of the one that shows
  void clearAllQuickMsg();                       // ends the one that shows; the next one follows

  void created() override;
  void frame() override;

 private:
  void place();

  float time_ = 0;  // seconds that it has been shown
  std::deque<std::string> list_;
  FreeSpot spot_;

 public:  // bound from the template
  engine::Ref<engine::Object> Bg;
  engine::Ref<engine::Label> content;
};

void addQuickMsg(const std::string& text);
void addQuickMsgNow(const std::string& text);
