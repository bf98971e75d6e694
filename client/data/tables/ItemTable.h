#pragma once
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

// A kind of thing in the inventory, or one that the player owns.
struct ItemInventory {
  static constexpr int8_t ITEM = 0, ROCK = 1, GIFT_OPEN = 2, MAT_JOB = 3, SUB_JOB = 4;
  static constexpr int8_t NOT_OPEN = 0, OPENING = 1, OPENED = 2;  // states of a gift box

  int16_t IDInfo = 0;
  int8_t type = 0;
  int16_t IDIcon = 0, IDModel = 0;
  std::string name, info, askQuestion;

  // Of what the player owns.
  int16_t ID = 0, count = 0;
  int8_t typeItem = 0, status = 0;
  int32_t timeLeftOpen = 0;  // minutes, when that was told
  int64_t toldAt = 0;        // milliseconds, with sleep
  int16_t priceGemOpenQuick = 0;
  std::string leftTime;

  static void columns(auto& file, auto& item) {
    file(item.IDInfo, item.type, item.IDIcon, item.IDModel, item.name, item.info, item.askQuestion);
  }
};

class ItemTable {
 public:
  std::shared_ptr<ItemInventory> getItemInventoryInfo(int32_t IDInfo) const {
    return listItemInventory.find(int16_t(IDInfo));
  }

  Records<&ItemInventory::IDInfo> listItemInventory;

  struct File {
    std::vector<ItemInventory> items;
    static void columns(auto& file, auto& table) { file(table.items); }
    void publish();
  };
};
