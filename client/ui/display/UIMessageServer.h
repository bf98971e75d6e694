#pragma once
#include <array>
#include <deque>
#include <string>

#include "engine/core/Object.h"

namespace engine {
class Label;
}

// The strip at the top edge through which the server's announcements run, one after the other. It slides down
// for them, and what lies below makes room meanwhile.
class UIMessageServer : public engine::Behaviour {
 public:
  static engine::Ref<UIMessageServer>& ticker();  // none before the start

  void setMessServer(const std::string& mess);
  void clearMess();

  void created() override;
  void started() override;
  void frame() override;

 private:
  void slide(float part);
  void lowerWindows(const engine::Object& layer) const;
  void scroll();
  float top() const;  // of the screen, from its middle

  std::deque<std::string> messSv_;
  bool isStart_ = false;  // down, or on its way there
  struct Part {
    engine::Ref<engine::Object> object;
    engine::Vec2 base{0};
  };
  std::array<Part, 7> moveObj_;
  float lowered_ = 0;  // so far are full windows

 public:  // bound from the template
  engine::Ref<engine::Object> Bg;
  engine::Ref<engine::Label> mess;
};
