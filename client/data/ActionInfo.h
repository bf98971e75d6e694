#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/base/genders.h"

class MyImage;

// What a character or a pet can do: a pose, a gesture, a face, the use of a seat, something two do together.
// Those of pets have ids from 1000.
struct ActionInfo {
  // Types.
  static constexpr int8_t Type_Other = 0, Type_Move_Stand = 1, Type_TT_Item = 2, Type_Face = 3, Type_Anim = 4,
                          Type_TT_Stand = 5, Type_TT_Ghe1 = 6, Type_TT_Ghe2 = 7, Type_TT_Giuong1 = 8,
                          Type_TT_Giuong2 = 9, Type_Quest = 10, Type_TT_NPC = 11, Type_TT_NEW = 12,
                          Type_Face_SV = 13, Type_Anim_SV = 14, Type_TT_SV = 15, Type_Action_Gift = 16,
                          Type_Follow = 21, Type_Follow_Normal = 22, Type_SIT_INCAR = 23, Type_Anim_Swim = 31,
                          Type_TT_Swim = 32, Type_Follow_Swim = 33, Type_Anim_Fly = 41, Type_TT_Fly = 42,
                          Type_Follow_Fly = 43, Type_Wedding = 50, Type_BG_Wedding = 51,
                          Type_BG_Wedding2 = 52, Type_TT_Wedding = 53;
  // Ids.
  static constexpr int16_t FIRST_OF_PETS = 1000;
  static constexpr int16_t ACTION_SEFTFIE = 6, ACTION_SOFA_CAFE = 85, ACTION_SENDFOOD = 86;

  std::string name;
  int16_t ID = 0;
  int8_t type = 0;
  std::string IDAnim, IDAnim2;  // the clips of the active and of the passive side
  int16_t IDIcon = 0;
  int8_t loop = 0;          // 1: it does
  std::string checkGender;  // "1" or "2": only they are offered it
  int16_t IDParticle = 0, IDParticleNew = -1;
  int8_t IDAnimParticle = 0;                          // the effect's own clip; -1 stops it, 0 leaves it
  int16_t IDTextureBefore = 0, IDTextureAfter = 0;    // faces with and after it
  int32_t IDTextureBefore2 = 0, IDTextureAfter2 = 0;  // the same, when the first is not above 0
  int8_t moneyType = 0;
  int32_t price = 0;
  int16_t IDActionMove = 0;  // while walking; -1: none
  float actionSpeed = 0;
  int16_t imgVersion = -1;

  int16_t numAnimLoop = 0;  // how many numbered variants its clip has
  bool isSetNumAnimLoop = false;

  // Of pets.
  int8_t typeMoney = 0;
  int16_t Price = 0;
  bool isLoop = false;
  std::vector<int16_t> listBabyCanPlay;  // kinds of babies; 0: every one

  // Of two, one carries the other: the first one, but a girl no boy.
  bool isRide() const {
    return type == Type_Follow || type == Type_Follow_Normal || type == Type_Follow_Swim ||
           type == Type_Follow_Fly;
  }
  bool isLedBySecond(int firstGender, int secondGender) const {
    return type == Type_Follow && firstGender == genders::Girl && secondGender != genders::Girl;
  }

  const std::string& GetAnimName(bool anim2) const { return anim2 && !IDAnim2.empty() ? IDAnim2 : IDAnim; }
  bool canPlayAction(int16_t idBabyInfo) const;
  std::shared_ptr<MyImage> image() const;  // its icon; none until it has been loaded
};
