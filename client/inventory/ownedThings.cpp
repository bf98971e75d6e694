// Things, rocks and gift boxes: how they look in the grid, and what is told of those that one owns.
#include "client/inventory/ownedThings.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/MyImage.h"
#include "client/data/pictures.h"
#include "client/data/tables/GiftTable.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/PetTable.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/family/Family.h"
#include "client/inventory/Inventory.h"
#include "client/inventory/giftBoxes.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/pets/PetManager.h"
#include "client/shop/StoreKinds.h"
#include "client/texts/gifts.h"
#include "client/texts/times.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/InfoPopup.h"

// --- As the catalogue knows them

static InfoItemPopup::Icon pictureOf(int16_t id) {
  // The id is kept and the picture is looked up at each call, so nothing needs to be loaded when
  // the popup or the grid is set up.
  return [id] { return IconTables::getTexturePar(id); };
}

static InfoItemPopup::Icon pictureOf(const ItemInventory& item) {
  // Keeps the id alone, so the icon still works when the item is gone. An id of 0 or less has no
  // picture.
  return [id = item.IDIcon]() -> ImagePtr { return id > 0 ? IconTables::getTextureIconHouse(id) : nullptr; };
}

static StoreLook lookOf(InfoItemPopup::Icon picture) {
  StoreLook look;
  look.picture = std::move(picture);
  look.hasDetails = true;
  return look;
}

static StoreLook lookOfItem(const CastType& entry) {
  const auto item = GameData::gI().items->getItemInventoryInfo(entry.idInfo);
  // What the catalogue doesn't know gets a plain `StoreLook`, without a picture.
  return item ? lookOf(pictureOf(*item)) : StoreLook();
}

static void showItem(const CastType& entry) {
  const auto item = GameData::gI().items->getItemInventoryInfo(entry.idInfo);
  // The count is -1 because this is about the catalogue's item; `showOwned` passes the real count
  // and the time left.
  if (item) InfoItemPopup::gI().startBoxItemInfo(item->name, "", pictureOf(*item), -1, item->info);
}

static StoreLook lookOfMaterial(const CastType& entry) {
  const auto material = GameData::gI().upgrades->getMaterialUpdateInfo(entry.idInfo);
  return material ? lookOf(pictureOf(material->idImg)) : StoreLook();
}

static void showMaterial(const CastType& entry) {
  InfoItemPopup::gI().startUpdateItemInfo(entry.idInfo, "", "");
}

static StoreLook lookOfBox(const CastType& entry) {
  const auto gift = GameData::gI().gifts->getDataGiftInfo(entry.idInfo);
  return gift ? lookOf(pictureOf(gift->idIcon)) : StoreLook();
}

static void showBox(const CastType& entry) { InfoItemPopup::gI().startGiftItemInfo(entry.idInfo, "", ""); }

// Each row ties a type of entry to the function for its look and the one for its details. They use
// `idInfo`, the id in the catalogue, and so work for things that the player doesn't own. The four
// types of materials share one pair.
static const StoreKinds kinds{{CastType::ITEMKIT, lookOfItem, showItem},
                              {CastType::SUB_JOB, lookOfItem, showItem},
                              {CastType::UPDATE_ROCK, lookOfMaterial, showMaterial},
                              {CastType::BUY_ROCK, lookOfMaterial, showMaterial},
                              {CastType::UPDATE_MAT, lookOfMaterial, showMaterial},
                              {CastType::KHAM_DA, lookOfMaterial, showMaterial},
                              {CastType::GIFTOPEN, lookOfBox, showBox}};

// --- As the player owns them

static const ItemInventory* ownedThing(const CastType& entry) {
  // The inventory is asked by id and kind together. Any type besides rocks and gift boxes is
  // sought among the ordinary items, so clothes and things for pets must be sorted out before.
  const int8_t kind = entry.type == CastType::UPDATE_ROCK ? ItemInventory::ROCK
                      : entry.type == CastType::GIFTOPEN  ? ItemInventory::GIFT_OPEN
                                                          : ItemInventory::ITEM;
  return Inventory::gI().getItemInventoryFix(entry.idItem, kind);
}

static const PetItem* ownedForPets(const CastType& entry) {
  const auto& items = PetManager::gI().listItemMainChar;
  const auto found = std::ranges::find(items, entry.idItem, &PetItem::ID);
  // Points into the list of `PetManager`, so use it at once and don't keep it.
  return found == items.end() ? nullptr : &*found;
}

static bool isForPets(const CastType& entry) {
  return entry.type == CastType::PET_ITEM || entry.type == CastType::BABY_ITEM;
}

std::string countOf(const CastType& entry) {
  // Things for pets lie in a list of their own, so at most one of the two pointers is set. If
  // neither is, the count is 0 and the text stays empty; a count of 3 gives "x3".
  const PetItem* const forPets = isForPets(entry) ? ownedForPets(entry) : nullptr;
  const ItemInventory* const thing = isForPets(entry) ? nullptr : ownedThing(entry);
  const int count = forPets ? forPets->count : thing ? thing->count : 0;
  return count > 0 ? "x" + std::to_string(count) : "";
}

bool isUseful(const CastType& entry) {
  // Rocks are of no use by a tap, and other types are, apart from item kits, which depend on the
  // line below.
  if (entry.type != CastType::ITEMKIT) return entry.type != CastType::UPDATE_ROCK;
  const ItemInventory* const thing = ownedThing(entry);
  // The question is what `startOpenMultiBoxItem` asks, so a kit without one has nothing to offer.
  return thing && !thing->askQuestion.empty();
}

static void showPiece(const CastType& entry) {
  const auto part = GameData::gI().parts->getPart(entry.idItem);
  const Inventory::Piece* const piece = Inventory::gI().getPiece(entry.idItem);
  // The name comes from the table and the time left from the owned piece, so both must be there.
  if (!part || !piece) return;
  const PictureOf picture = pictureOfPart(part->ID);
  const std::string baby = Family::gI().infoBaby(part->ID);
  // The popup for a piece with more text has no place for the line about the baby.
  if (part->infoMore.empty())
    InfoItemPopup::gI().startClothInfo(part->name, piece->leftTime, baby.empty() ? "" : "👶 " + baby, picture);
  else
    InfoItemPopup::gI().startBoxItemInfoPet(part->name, piece->leftTime, picture, 0, part->infoMore);
}

static void showForPets(const CastType& entry) {
  const PetItem* const item = ownedForPets(entry);
  // Found by `idInfo` in the table for name and picture, while the owned item above is found by
  // `idItem` for its time and count.
  const auto info = GameData::gI().pets->getItemInfo(entry.idInfo);
  if (item && info)
    InfoItemPopup::gI().startBoxItemInfoPet(info->name, item->timeExp, pictureOf(info->IDIcon), item->count,
                                            info->info);
}

static std::string stateOf(const ItemInventory& box) {
  // `timeLeft` doesn't count down for a box that isn't open yet, so this is the whole wait. For
  // one that is opening it is what remains, and any other status reads as opened.
  if (box.status == ItemInventory::NOT_OPEN) return MyTT::waitTime + timeLeft(box);
  return box.status == ItemInventory::OPENING ? MyTT::time + timeLeft(box) : MyTT::opened;
}

static void showOwnedBox(const ItemInventory& box) {
  const bool isClosed = box.status == ItemInventory::NOT_OPEN;
  InfoItemPopup::gI().startGiftItemInfo(box.IDInfo, stateOf(box), isClosed ? box.leftTime : "");
  // The popup gets a function that gives the present text. It looks the box up by its id each
  // time, because a new inventory would leave a pointer behind; a box that is gone reads as
  // opened.
  InfoItemPopup::gI().follow([id = box.ID] {
    const ItemInventory* const now = Inventory::gI().getItemInventoryFix(id, ItemInventory::GIFT_OPEN);
    return now ? stateOf(*now) : MyTT::opened;
  });
}

void showOwned(const CastType& entry) {
  // Clothes, things for pets and pets leave before `ownedThing`, which would look for them among
  // the items.
  if (entry.type == CastType::CLOTH) return showPiece(entry);
  if (isForPets(entry)) return showForPets(entry);
  // The details of a pet are asked from the server, and nothing is shown here.
  if (entry.type == CastType::PET) return GlobalService::gI().getStatusPet(Mirel::own()->ID, entry.idItem);
  const ItemInventory* const thing = ownedThing(entry);
  if (!thing) return;
  if (entry.type == CastType::GIFTOPEN) return showOwnedBox(*thing);
  // For a rock the catalogue's details do, with no time or count.
  if (entry.type == CastType::UPDATE_ROCK) return showMaterial(entry);
  InfoItemPopup::gI().startBoxItemInfo(thing->name, thing->leftTime, pictureOf(*thing), thing->count,
                                       thing->info);
}

// Each of them is answered.
void startOpenMultiBoxItem(const ItemInventory& item) {
  // Takes the id by value, since the item may be gone from the inventory when the player answers.
  const auto use = [id = item.ID](int32_t count) {
    ParkService::gI().useItemInventory(id, count);
    // Tells the inventory how many answers to expect; `Used` calls `checkRefesh` with the same id
    // for each that arrives.
    Inventory::gI().numRefesh(id, count);
  };
  // A single one needs no number, so it is asked with a plain question and used once.
  if (item.count > 1)
    InfoPopup::gI().askHowMany(item.askQuestion, item.count, use);
  else
    InfoPopup::gI().ask(item.askQuestion, [use] { use(1); });
}
