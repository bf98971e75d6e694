#pragma once
#include <array>
#include <vector>

#include "client/match/Bubbles.h"
#include "engine/core/Object.h"
#include "engine/resources/Texture.h"

namespace engine {
class Picture;
}
class DanceMatch;

// The bubbles of the current measure, the one that ends it, and the player's run above them.
class BubbleView {
 public:
  explicit BubbleView(engine::Object& layer) : goBubble_(layer) {}
  void frame(DanceMatch& match);
  void showResult(int result);  // of a measure, at the bubble that ends it
  // Below it, the bubble that ends the measure can be pressed.
  static float perScale(const DanceMatch& match);
  static engine::Vec2 finishPlace();  // its middle, in pixels

  struct Parts {
    engine::Ref<engine::Picture> face, centre, ring, label;
  };

 private:
  struct Bubble : Parts {
    engine::Ref<engine::Object> go;
  };
  Bubble make(const std::string& name) const;
  void makeMeasure(const DanceMatch& match);
  static void draw(const Bubble& bubble, const BubbleInfo& info, const Bubbles::State& state,
                   engine::Vec2 screen);  // on which it was placed
  static void showCheck(const Bubble& bubble, const AnimateClip& measure);
  void ShowBubblePerKey(const DanceMatch& match);
  void ShowCombo(DanceMatch& match);
  void showDigits(int combo);
  void showStars(int combo);

  engine::Ref<engine::Object> goBubble_;
  std::vector<Bubble> listBubble_;
  Bubble finish_;
  int measure_ = -1;
  int resultPer_ = -1;
  float curScalePer_ = 0, paintCombo_ = 0;
  int lastCurPaintCombo_ = -1, lastNumStar_ = -1, soundCombo_ = 0;
};
