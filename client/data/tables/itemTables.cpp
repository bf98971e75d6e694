// The tables of small things: inventory, hashtags, gifts, how cars are painted.
#include "client/data/GameData.h"
#include "client/data/tables/CarStyleTable.h"
#include "client/data/tables/GiftTable.h"
#include "client/data/tables/HashtagTable.h"
#include "client/data/tables/ItemTable.h"

void ItemTable::File::publish() {
  GameData::gI().items->listItemInventory = Records<&ItemInventory::IDInfo>(std::move(items));
}

void GiftTable::File::publish() {
  GameData::gI().gifts->listDataGift = Records<&DataGiftInfo::ID>(std::move(gifts));
}

void HashtagTable::File::publish() {
  auto& list = GameData::gI().hashtags->listHashtag;
  // Merges instead of replacing: a known tag only gets its new IDitem, an unknown one is added,
  // and tags that the file doesn't name stay.
  for (HashtagInventory& tag : tags)
    if (const auto known = list.find(tag.Hashtag))
      known->IDitem = std::move(tag.IDitem);
    else
      list.add(std::move(tag));
}

// The reference stays valid after the local pointer is gone, because the list shares the item.
static ItemPart& findOrAdd(Records<&ItemPart::ID>& list, int16_t id) {
  const auto known = list.find(id);
  return known ? *known : *list.add(ItemPart(id));
}

void CarStyleTable::File::publish() {
  static constexpr int8_t kShop = 11;
  CarStyleTable& table = *GameData::gI().carStyles;
  // Known parts are changed in place, so whoever holds one sees the new values. Only the fields
  // named here are copied; the others, such as the prices after the first, stay as they are.
  for (ItemPart& row : decals) {
    ItemPart& decal = findOrAdd(table.listItemDecalCar, row.ID);
    decal.name = std::move(row.name);
    decal.idIcon = row.idIcon;
    decal.idImgDecalCar = row.idImgDecalCar;
    decal.moneytype = row.moneytype;
    decal.price[0] = row.price[0];
    decal.zOrder = ItemPart::XE_HOI_DECAL;
    decal.shop = kShop;
  }
  // Colors are numbered by their place in the file: the first row is 0, the second 1. Another
  // order of rows would give them other IDs.
  int16_t id = 0;
  for (const ItemPart& row : colors) {
    ItemPart& color = findOrAdd(table.listItemColorCar, id++);
    color.idColorCar = row.idColorCar;
    color.moneytype = row.moneytype;
    color.price[0] = row.price[0];
    color.idIcon = row.idIcon;
    color.zOrder = ItemPart::XE_HOI_COLOR;
    color.shop = kShop;
  }
}

// The type picks the list, as decals and colors may share an ID. Other types give null.
std::shared_ptr<ItemPart> CarStyleTable::getPart_Car(int16_t id, int16_t type) const {
  switch (type) {
    case ItemPart::XE_HOI_DECAL:
      return listItemDecalCar.find(id);
    case ItemPart::XE_HOI_COLOR:
      return listItemColorCar.find(id);
    default:
      return nullptr;
  }
}
