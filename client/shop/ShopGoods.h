#pragma once
#include <memory>
#include <vector>

#include "client/shop/CastStore.h"

struct ItemPart;

// What the shops with a room of their own sell. It is collected once a run.
class ShopGoods {
 public:
  enum Shop { Clothes = 1, Pets = 7, Babies = 9, Cars = 10, Races = 15 };

  ShopGoods();
  static CastStore::Tab tabOf(int8_t slot, CastStore::Tab cars = CastStore::ITEM_PHU);
  CastStore::Lists of(int shop, bool forBoy) const;           // when it opens
  CastStore::Lists afterSwitch(int shop, bool forBoy) const;  // when it shows the other gender's

 private:
  using Parts = std::vector<std::shared_ptr<ItemPart>>;
  CastStore::Lists partsOf(int shop, bool forBoy, CastStore::Tab cars) const;
  Parts listItemBoy_, listItemGirl_;
  CastStore::List listPet_, listBaby_;
};
