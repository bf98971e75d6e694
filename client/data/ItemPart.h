#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/base/MyVector.h"
#include "client/data/ParticalInfo.h"

// What a character can wear or show: body parts, clothes, held items, cars and how those are painted. There
// is one record for each id; it stays the same object when the table is read again.
struct ItemPart {
  // The slots.
  static constexpr int8_t DAU = 1, TOC = 2, AO = 3, QUAN = 4, GIAY = 5, TAY = 6, CANH = 7, DAYCHUYEN = 8,
                          NHAN = 9, GAY = 10, MAT = 11, XE = 12, XE_HOI = 15, XE_HOI_DECAL = 16,
                          XE_HOI_COLOR = 17, NPC_PLAYER = 18, DOBO = 20, DITHEO = 27, BABY_TOC = 51,
                          BABY_DOBO = 52, FL_DAU = 100, FL_CANH = 101, FL_DUOI = 102, FL_TAY = 103,
                          FL_CHAN = 104, FL_END = 109;
  static constexpr bool isForBabies(int8_t slot) { return slot >= BABY_TOC && slot < FL_DAU; }
  // Labels in the shops.
  static constexpr int8_t NEW = 1, HOT = 2, SALE_OFF = 3;

  explicit ItemPart(int16_t id = 0, int8_t z = 0) : ID(id), zOrder(z) {}

  int16_t ID;
  int16_t idData = 0, idPart2 = 0;  // numbers of its model, and of a finer one (-1: none)
  // Some models stand in for the one that the number says. The finer ones are for graphics above level 3.
  static int16_t modelOf(int16_t ID, int16_t idData);
  int16_t model(int levelGraphics) const {
    return modelOf(ID, idPart2 > 0 && levelGraphics > 3 ? idPart2 : idData);
  }
  std::string name;
  int8_t zOrder;  // its slot
  int8_t gender = 0;
  std::vector<ParticalInfo> partical;  // its own effects
  int8_t shop = 0;                     // 99: everybody owns it
  int8_t moneytype = 0, typeInfo = 0;
  std::array<int32_t, 8> price{};
  int16_t actionPart = 0;  // played where the part is shown; 0: none
  std::string infoMore;

  // Of cars' decals and colours.
  int16_t idImgDecalCar = 0, idIcon = 0;
  int32_t idColorCar = 0;

  // Of the player's own piece, as the inventory shows it.
  std::string leftTime;
  std::vector<std::shared_ptr<const ParticalInfo>> particalUpgrade;
  MyVector<int16_t> listRock;
  bool isUsed = false, isChecked = false;
};

// What a part does to the character besides its model.
struct ClothesPart {
  int16_t IDpart = 0;
  std::vector<int8_t> listType;
  int16_t IDface = 0, IDtextureFace = 0;  // the face while it is worn
};
