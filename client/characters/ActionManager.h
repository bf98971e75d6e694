#pragma once
#include <cstdint>
#include <vector>

#include "engine/core/Singles.h"
#include "engine/core/math.h"

class myReader;

// How one stands and moves on land, in water or in the air.
struct ActionDefault {
  int16_t actionMove_type = -1, actionIdle = -1;
  float v = 0.7f;  // world units a physics step
};

// What the server says about how characters behave by themselves.
class ActionManager {
 public:
  static ActionManager& gI() { return engine::single<ActionManager>(); }

  std::vector<ActionDefault> listActionDefault;  // by Base::TYPE_WALK, TYPE_SWIM, TYPE_FLY
  std::vector<int16_t> listActionSelfie;
  std::vector<int16_t> listClothesHide;  // shown as plain ones where clothes are hidden

  void read(myReader& in);  // what the server sends of all this

  void setStateDefault(int32_t useID, int16_t state);
  void setStateDefault(int32_t useID, int16_t stand, int16_t move, uint8_t speed);
  void setSizePlayer(int32_t useID, engine::Vec3 size);
  void setFaceDefault(int32_t useID, int16_t state, int16_t idTexture);

  bool checkActionSelfie(int16_t action) const;
  int16_t checkHideClothes(int16_t ID) const;  // -1: nothing in its place
  static int16_t plainPart(int8_t slot, bool isGirl);

 private:
  struct Change;
};
