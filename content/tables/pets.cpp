#include "client/data/PetTable.h"
#include "content/Workshop.h"
#include "content/tables/pictureIds.h"
#include "content/tables/prices.h"

namespace content {
namespace {

// In this table 0 is not for sale.
int8_t moneyOf(const Price& price) {
  return price.money == Price::Free ? 0 : price.money == Price::Coins ? 1 : 2;
}

// Alone, with another pet, or with a person.
const Row::Choices<int8_t> kTypes{{"alone", 0}, {"withPet", 5}, {"withPerson", 2}};

void readAction(Workshop& shop, const Row& row, PetTable::File& file) {
  ActionInfo& action = file.actions.emplace_back();
  action.ID = row.get<int16_t>("id");
  action.IDIcon = int16_t(kPetActions + action.ID);
  action.type = row.choice<int8_t>("type", kTypes, 0);
  const Price price = priceOf(row);
  action.typeMoney = moneyOf(price);
  action.Price = int16_t(price.amount);
  action.isLoop = row.get<int>("loop", 0);
  action.name = row.get<std::string>("name");
  action.IDAnim = row.get<std::string>("clip");
  shop.define("pet action", action.ID, row);
  shop.need(AssetKind::Clip, action.IDAnim, row);
  shop.addPicture(AssetKind::Picture, action.IDIcon, row);
}

void readPet(Workshop& shop, const Row& row, PetTable::File& file) {
  PetInfo& pet = file.pets.emplace_back();
  pet.IDInfo = row.get<int16_t>("id");
  pet.IDIcon = int16_t(kPets + pet.IDInfo);
  pet.IDmodel = row.get<int16_t>("scene");
  const Price price = priceOf(row);
  pet.typeMoney = moneyOf(price);
  pet.Price = int16_t(price.amount);
  pet.nameHigh = row.get<int8_t>("nameHigh", 15);
  pet.sizeShadow = row.get("shadow", 0.5f);
  pet.name = row.get<std::string>("name");
  pet.info = row.get<std::string>("info");
  for (int16_t action : row.list<int16_t>("does")) {
    shop.need("pet action", action, row);
    pet.sizeAction.push_back(int16_t(action + 1000));  // as it is called among all actions
  }
  shop.define("pet", pet.IDInfo, row);
  shop.addPicture(AssetKind::Picture, pet.IDIcon, row, AssetKind::Scene, pet.IDmodel);
}

void readItem(Workshop& shop, const Row& row, PetTable::File& file) {
  PetItemInfo& item = file.items.emplace_back();
  item.IDinfo = row.get<int16_t>("id");
  item.type = row.get<int8_t>("type", 0);
  item.IDIcon = int16_t(kPetItems + item.IDinfo);
  item.name = row.get<std::string>("name");
  item.info = row.get<std::string>("info");
  item.useMulti = row.get<int>("many", 0) ? 2 : 0;
  const Price price = priceOf(row);
  item.typeMoney = moneyOf(price);
  item.Price = int16_t(price.amount);
  shop.define("pet item", item.IDinfo, row);
  shop.addPicture(AssetKind::Picture, item.IDIcon, row);
}

const Adds pets([](Workshop& shop) {
  PetTable::File file;
  for (const Row& row : shop.rows("tables/pets.xml"))
    row.kind() == "action" ? readAction(shop, row, file)
    : row.kind() == "item" ? readItem(shop, row, file)
                           : readPet(shop, row, file);
  shop.addTable(TableId::Pets, [file](auto&) { return writeTable(file); });
});

}  // namespace
}  // namespace content
