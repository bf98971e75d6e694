#pragma once
#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "client/base/MyVector.h"

struct ParticalInfo;

// One entry of an item list in the store and inventory grids.
struct CastType {
  enum : int8_t {
    CLOTH = 0,
    ITEMKIT = 1,
    UPDATE_ROCK = 2,
    UPDATE_ITEM = 3,
    GIFTOPEN = 4,
    PET = 5,
    PET_ITEM = 6,
    BUY_ROCK = 7,
    BUY_MAT = 8,
    KHAM_DA = 9,
    KHAM_ITEM = 10,
    UPDATE_MAT = 11,
    BABY_ITEM = 12,
    XE_HOI_DECAL = 16,
    XE_HOI_COLOR = 17,
    MAT_JOB = 18,
    SUB_JOB = 19
  };
  // Upgrade effects by slot; an empty slot holds none.
  using Effects = std::vector<std::shared_ptr<const ParticalInfo>>;

  CastType(int16_t idItem, int8_t type, Effects particleUpgrade = {}, MyVector<int16_t> listRock = {})
      : type(type),
        idItem(idItem),
        particleUpgrade(std::move(particleUpgrade)),
        listRock(std::move(listRock)) {}
  static CastType of(int8_t type, int16_t idItem, int16_t idInfo) {
    CastType entry(idItem, type);
    entry.idInfo = idInfo;
    return entry;
  }

  int8_t type;
  int16_t idItem;
  int16_t idInfo = 0;  // of the item's kind, where the list needs it
  int16_t index = 0;   // in its list, where the list needs it
  Effects particleUpgrade;
  MyVector<int16_t> listRock;  // the rocks inlaid in it
};
