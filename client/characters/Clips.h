#pragma once
#include <string>
#include <vector>

#include "engine/core/Object.h"

namespace engine {
class Animation;
}
class Base;

// The clips of a character's model, fetched when they are first needed, and the props that move along.
class Clips {
 public:
  explicit Clips(Base& who) : who_(who) {}

  engine::Animation* GetAnimation() const;  // none without a model

  // Whether the clip and its variants "name_1" to "name_<nAnim>" are there. Ask again until they are.
  bool ReadyAnim(const std::string& aname, int nAnim = 0);
  void PlayAnim(const std::string& aname, int nAnim = 0);  // it or one of its variants
  void PlayAnimPart(const std::string& aname);             // the props that lack the clip are hidden

  std::string animPlaying;  // what the current action plays
  float timeFadeAnim = 0.3f;
  std::vector<engine::Ref<engine::Object>> animParts;  // the props

 private:
  Base& who_;
};
