#pragma once
#include <cstdint>
#include <list>

#include "engine/core/Object.h"
#include "engine/resources/Texture.h"

namespace engine {
class Picture;
}

// What stands over the dancers for a moment: how well they danced a measure, their run of perfect ones, a
// bonus; and notices in the middle of the screen.
class UIEffectDance {
 public:
  enum Type { PERFECT, GOOD, BAD, MISS, COMBO, SHOWTIME, KEYFINISH, BONUS, BONUS_MAINCHAR };

  // Two teams have their totals above, and notices stand below them.
  UIEffectDance(engine::Object& layer, bool hasTotals)
      : parent_(layer), noticeHigh_(hasTotals ? 280.f : 352.f) {}
  void frame();  // each frame

  void AddEffectMesseage(int index, engine::Object& obj, int countPerfect, float offsetScale);
  struct Bonus {
    int16_t idBonusImg = 0, numberBonus = 0;
    int8_t typeBonus = 0;  // 1 plus, 2 times
  };
  void AddEffectBonus(int index, engine::Object& obj, Bonus bonus);
  void AddEffectNotice(int index, float timeBegin, float timeEnd);  // seconds from now

 private:
  struct Effect {
    int type = 0;
    engine::Ref<engine::Object> objTarget, objEff;
    float time = 1;       // seconds left
    float timeBegin = 0;  // before a notice shows
    int countPerfect = 0;
    float offsetScale = 1;
    Bonus bonus;
    bool isLow = false;
    int line = 0;  // above those of the dancers beside
    bool isNotice() const { return type == SHOWTIME || type == KEYFINISH; }
    bool isBonus() const { return type >= BONUS; }
  };
  Effect& add(int type, engine::Object* target);
  void make(Effect& effect);
  static void addBonus(Effect& effect);
  bool advance(Effect& effect);  // false when it is over
  void place(Effect& effect) const;
  void makeRoom(Effect& effect) const;

  engine::Ref<engine::Object> parent_;
  std::list<Effect> listEff_;
  const float noticeHigh_;  // above the middle
  bool isNoticeShown_ = false;
};
