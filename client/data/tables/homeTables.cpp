// The tables of the home: trees, products, furniture and stables.
#include "client/data/GameData.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/data/tables/ProductTable.h"
#include "client/data/tables/TreeTable.h"

// Takes the rows out of the file, so a file is good for one publish().
void TreeTable::File::publish() {
  GameData::gI().trees->treeList = Records<&TreeIFarmnfo::IDTree>(std::move(trees));
}

void ProductTable::File::publish() {
  static constexpr int16_t kFirstOfAnimals = 500;
  // This must come before the rows are moved away. An IDProduct of 499 gives 0, one of 500 gives
  // 1.
  for (ProductInfo& product : products) product.Tab = product.IDProduct >= kFirstOfAnimals;
  GameData::gI().products->productList = Records<&ProductInfo::IDProduct>(std::move(products));
}

namespace {

using Items = Records<&HouseItemInfo::IDInfo>;

// The kind comes from the list in which a row stood, and is set before the rows move into their
// records.
Items toItems(std::vector<HouseItemInfo>& rows, int8_t kindInOut) {
  for (HouseItemInfo& row : rows) row.KindInOut = kindInOut;
  return Items(std::move(rows));
}

// find() hands out the shared item itself, so the change reaches the catalogue although the list
// is const. A sale whose ID the list lacks is passed over.
void putOnSale(const Items& items, const std::vector<HouseItemTable::File::Sale>& sales) {
  for (const auto& sale : sales)
    if (const auto item = items.find(sale.IDInfo)) {
      item->typeInfo = sale.typeInfo;
      item->priceSale = sale.priceSale;
    }
}

}  // namespace

void HouseItemTable::File::publish() {
  HouseItemTable& table = *GameData::gI().houseItems;
  table.houseItemListOutSide = toItems(outside, HouseItemInfo::KIND_OUTSIDE);
  table.houseItemList = toItems(inside, HouseItemInfo::KIND_INSIDE);
  // Sales are looked up in the two lists, so those must be filled first.
  if (sales) {
    putOnSale(table.houseItemListOutSide, sales->outside);
    putOnSale(table.houseItemList, sales->inside);
  }
  // Without this section, or the owner's below, the catalogue keeps what it had of it.
  if (stables) {
    table.listStableInfo = Records<&StableInfo::IDinfo>(std::move(stables->animals));
    table.listStableFoodInfo = toItems(stables->foods, HouseItemInfo::KIND_INSIDE);
    for (const auto& food : table.listStableFoodInfo) {
      food->tab = HouseItemInfo::STABLE_FOOD;
      // For a moneyType above 0 the two prices change places: 5 and 0 become 0 and 5.
      if (food->moneyType > 0) std::swap(food->price, food->price2);
    }
  }
  if (owner) {
    table.ownerCanHeal = owner->canHeal;
    table.ownerCanBuff = owner->canBuff;
  }
}

std::shared_ptr<HouseItemInfo> HouseItemTable::getHouseItemInfo(int32_t IDInfo, int32_t kindInOut) const {
  // An ID is looked up only in the list of its kind. Any other kind gives null.
  switch (int8_t(kindInOut)) {
    case HouseItemInfo::KIND_INSIDE:
      return houseItemList.find(int16_t(IDInfo));
    case HouseItemInfo::KIND_OUTSIDE:
      return houseItemListOutSide.find(int16_t(IDInfo));
    default:
      return nullptr;
  }
}
