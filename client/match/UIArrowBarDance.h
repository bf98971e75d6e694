#pragma once
#include <array>
#include <vector>

#include "engine/core/Object.h"
#include "engine/resources/Texture.h"

namespace engine {
class Picture;
}
class DanceMatch;

// The row of keys of the current measure, and below it the beat: the pin reaches the mark when the measure
// ends, and that is the moment for the key that closes it.
class UIArrowBarDance {
 public:
  explicit UIArrowBarDance(engine::Object& panel);
  void step(const DanceMatch& match);  // each physics step

  engine::Ref<engine::Object> Arrow;  // what holds the keys
  engine::Ref<engine::Object> panel;
  engine::Ref<engine::Picture> Bg, Beat, PowerPin, Lvl;
  engine::Ref<engine::Picture> bar;

 private:
  struct Key {
    engine::Ref<engine::Picture> image, focus, check;
  };
  void setKeyDance(const DanceMatch& match);
  void updateKeyDance(const DanceMatch& match);
  void showKey(size_t place, const DanceMatch& match);
  void showBeat(const DanceMatch& match);
  void showLevel(int keys);
  engine::Sprite look(int set, int frame) const;

  std::vector<Key> keys_;
  int measure_ = -1;
  bool isCouple_ = false, isGrowing_ = false;
  float beatScale_ = 1;
};
