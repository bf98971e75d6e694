#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Object.h"

namespace engine {
class Label;
class Picture;
}  // namespace engine

// An amount of money or experience that flies up from a character's head.
class UIAddMoney : public engine::Behaviour {
 public:
  enum Kind : int8_t { Coins = 1, Gems, LockedGems, Experience };

  void setInfo(int32_t addMoney, int8_t typeMoney, engine::Vec2 pixel);  // where it starts
  void setText(const std::string& text, engine::Vec2 pixel);             // without a picture
  void frame() override;

  engine::Ref<engine::Label> txtMoney;
  engine::Ref<engine::Picture> rimgMoney;

 private:
  void arrange(float scale);
  void begin(engine::Vec2 pixel);
  float desPos_ = 0;
};
