/*
 * Describes gifts and finds them by ID.
 */
#pragma once
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

struct DataGiftInfo {
  int16_t ID = 0;
  std::string name;
  int16_t idIcon = 0, idAnim_1 = 0, idAnim_2 = 0, idAnim_3 = 0, timeOpen = 0;
  static void columns(auto& file, auto& gift) {
    file(gift.ID, gift.name, gift.idIcon, gift.idAnim_1, gift.idAnim_2, gift.idAnim_3, gift.timeOpen);
  }
};

class GiftTable {
 public:
  std::shared_ptr<DataGiftInfo> getDataGiftInfo(int32_t id) const {
    /* The list's keys have 16 bits. Without the comparison, 65537 would be cut to 1 and return the
       wrong gift; now it gives null, like an unknown ID. */
    return id == int16_t(id) ? listDataGift.find(int16_t(id)) : nullptr;
  }

  Records<&DataGiftInfo::ID> listDataGift;

  struct File {
    std::vector<DataGiftInfo> gifts;
    static void columns(auto& file, auto& table) { file(table.gifts); }
    void publish();
  };
};
