/*
 * Reads pets, what they do and what is bought for them from the one file tables/pets.xml into a
 * single table. The kind of a row picks its reader, and a row that is neither an action nor an
 * item counts as a pet. Pets refer to actions by number, and actions refer to animation clips.
 * Pictures of the three share one range of numbers, each with a base of its own.
 */
#include "client/data/tables/PetTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "content/Workshop.h"
#include "content/photo.h"
#include "content/tables/pictureIds.h"
#include "content/tables/prices.h"

namespace content {
namespace {

// In this table 0 is not for sale.
int8_t moneyOf(const Price& price) {
  // Written out case by case because the numbers are this table's own; the shops cast Money
  // directly.
  return price.money == Money::None ? 0 : price.money == Money::Coins ? 1 : 2;
}

// In which group of a pet's menu it stands.
const Row::Choices<int8_t> kTypes{
    {"trick", 3}, {"withPet", 5}, {"feeding", 12}, {"babyTrick", 53}, {"withBaby", 55}};
const Row::Choices<int8_t> kKinds{{"pet", 0}, {"boy", 52}, {"girl", 53}};
const Row::Choices<int8_t> kItems{{"lure", 1}, {"food", 3}, {"forBabies", 50}};

// In the file, who does it together with a pet comes first.
void readClips(Workshop& shop, const Row& row, ActionInfo& action) {
  action.IDAnim = row.get<std::string>("clip");
  shop.need(AssetKind::Clip, action.IDAnim, row);
  // With clip="sit" alone, IDAnim is sit and IDAnim2 is left as it was. With person="hug" added,
  // IDAnim becomes hug and IDAnim2 sit. If a row has both other and person, person wins.
  std::string with = row.get<std::string>("other", "");
  if (!with.empty()) shop.need(AssetKind::Clip, with, row);
  if (row.has("person")) {
    with = row.get<std::string>("person");
    // A person's clip exists once for boys and once for girls, so hug asks for b@hug and g@hug.
    // The table gets the name without the prefix.
    for (const char* gender : {"b@", "g@"}) shop.need(AssetKind::Clip, gender + with, row);
  }
  if (with.empty()) return;
  // The pet's clip has to move over before IDAnim is overwritten.
  action.IDAnim2 = action.IDAnim;
  action.IDAnim = with;
}

void readAction(Workshop& shop, const Row& row, PetTable::File& file) {
  ActionInfo& action = file.actions.emplace_back();
  action.ID = row.get<int16_t>("id");
  // Action 12 has picture 6212. Pet items begin at 6500, so action numbers stay below 300.
  action.IDIcon = int16_t(kPetActions + action.ID);
  action.type = row.choice<int8_t>("type", kTypes, 3);
  const Price price = priceOf(row);
  action.typeMoney = moneyOf(price);
  // Prices are cut to 16 bits in this table, so a row can ask for 32767 at most.
  action.Price = int16_t(price.amount);
  action.isLoop = row.get<int>("loop", 0);
  action.name = row.say("name");
  readClips(shop, row, action);
  if (row.has("babies")) file.babies.push_back({action.ID, row.list<int16_t>("babies")});
  shop.define("pet action", action.ID, row);
  shop.addPicture(AssetKind::Picture, action.IDIcon, row);
}

void readPet(Workshop& shop, const Row& row, PetTable::File& file) {
  PetInfo& pet = file.pets.emplace_back();
  pet.IDInfo = row.get<int16_t>("id");
  pet.IDIcon = int16_t(kPets + pet.IDInfo);
  pet.IDmodel = row.get<int16_t>("scene");
  pet.type = row.choice<int8_t>("type", kKinds, 0);
  // Despite their names, these two fields hold numbers of parts: the hair and the outfit. 0 stands
  // for none and is not looked up.
  pet.IDtexture = row.get<int16_t>("hair", 0);
  pet.IDParticle = row.get<int16_t>("outfit", 0);
  for (const int16_t part : {pet.IDtexture, pet.IDParticle})
    if (part) shop.need("part", part, row);
  const Price price = priceOf(row);
  pet.typeMoney = moneyOf(price);
  pet.Price = int16_t(price.amount);
  pet.nameHigh = row.get<int8_t>("nameHigh", 15);
  pet.sizeShadow = row.get("shadow", 1.5f);
  pet.name = row.say("name");
  pet.info = row.say("info");
  // An action is looked up by its number in this file but stored 1000 higher: does="12" asks for
  // pet action 12 and stores 1012. The field sizeAction is this list, not a size.
  for (int16_t action : row.list<int16_t>("does")) {
    shop.need("pet action", action, row);
    pet.sizeAction.push_back(int16_t(action + 1000));  // as it is called among all actions
  }
  shop.define("pet", pet.IDInfo, row);
  shop.addPicture(AssetKind::Picture, pet.IDIcon, row, AssetKind::Scene, pet.IDmodel, {.looksBack = 0.6f});
}

void readItem(Workshop& shop, const Row& row, PetTable::File& file) {
  PetItemInfo& item = file.items.emplace_back();
  item.IDinfo = row.get<int16_t>("id");
  item.type = row.choice<int8_t>("type", kItems, 0);
  item.IDIcon = int16_t(kPetItems + item.IDinfo);
  item.name = row.say("name");
  item.info = row.say("info");
  item.IDmodel = row.get<int16_t>("scene", 0);
  // An item without a scene keeps 0, and then no asset is asked for.
  if (item.IDmodel) shop.need(AssetKind::Scene, item.IDmodel, row);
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
