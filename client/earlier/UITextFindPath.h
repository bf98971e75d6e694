#pragma once
#include <functional>
#include <string>

#include "engine/core/Object.h"

namespace engine {
class WorldText;
}

// A text that floats in the world while something is looked for, such as a way: a dot more each second.
//
//   UITextFindPath::show("Looking for a way", place, [] { return !own->isWaitMove; });
class UITextFindPath : public engine::Behaviour {
 public:
  static void show(const std::string& text, engine::Vec3 position, std::function<bool()> isOver);

  void frame() override;
  void late() override;  // faces the viewer

 private:
  std::string txtFind_;
  std::function<bool()> isOver_;
  engine::Ref<engine::WorldText> text_;
  int numDot_ = 0;
  int64_t timeWait_ = 0;
};
