#pragma once
#include <vector>

#include "client/data/tables/columns.h"

struct MatItemCreateJob {
  int16_t IDMat = 0;
  int32_t numAdd = 0;
  bool operator==(const MatItemCreateJob&) const = default;
};

// What can be made in a job, and of what. The empty record means that there is none.
struct ItemCreateJob {
  int16_t ID = 0;
  uint8_t typeItem = 0;
  uint8_t typeJob = 0;
  uint8_t stateRequire = 0, lvlJobRequire = 0;
  int32_t priceXu = 0, priceGem = 0;
  std::string nameItem, infoItem;
  std::vector<MatItemCreateJob> listMat, listSub;  // needed; allowed besides

  bool operator==(const ItemCreateJob&) const = default;
  static void columns(auto& file, auto& item) {
    file(item.ID, item.typeItem, item.typeJob, item.lvlJobRequire, item.stateRequire, item.priceXu,
         item.priceGem, item.nameItem, item.infoItem,
         counted<uint8_t>(
             item.listMat,
             [](auto& file, auto& material) { file(material.IDMat, as<uint8_t>(material.numAdd)); }),
         counted<uint8_t>(item.listSub, [](auto& file, auto& material) { file(material.IDMat); }));
  }
};

class JobTable {
 public:
  ItemCreateJob getItemJob(int32_t ID, int32_t typeJob, int32_t typeItem) const;

  std::vector<ItemCreateJob> listItemCreateJob;

  // Here the jobs are counted from 1.
  struct File {
    std::vector<ItemCreateJob> items;
    static void columns(auto& file, auto& table) { file(table.items); }
    void publish();
  };
};
