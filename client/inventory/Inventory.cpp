/*
 * Keeps the last known list of the player's clothes and things and answers lookups in it. ask
 * requests a list, openContain stores it, raises the change counter and then tells InventoryScr,
 * which compares it with the clothes from before. Uses under way are counted per ID, and the last
 * expected answer asks for a new list.
 */
#include "client/inventory/Inventory.h"

#include <algorithm>
#include <utility>

#include "client/characters/WornPart.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/inventory/InventoryScr.h"
#include "client/net/ParkService.h"
#include "client/shell/Moment.h"

static const At restart(Moment::RestartShop, [] {
  // An Inventory that was never made is not created just to be emptied. The fresh value also drops
  // the awaited answers and sets changes back to 0.
  if (auto* const known = engine::singleIfMade<Inventory>()) *known = {};
});

void Inventory::ask() { ParkService::gI().openContain(0); }

void Inventory::openContain(std::vector<Piece> clothes, MyVector<ItemInventory> things) {
  // The old clothes are handed on so that the screen can take off what is gone. Both lists must be
  // in place first, since the screen reads them back from here.
  const std::vector<Piece> before = std::exchange(listAllItem, std::move(clothes));
  listItemInventory = std::move(things);
  ++changes;
  InventoryScr::gI().onNewList(before);
}

std::optional<Inventory::Piece> Inventory::Piece::of(const WornPart& part) {
  const SeriPartPtr worn = part.make();
  if (!worn || worn->zOrder == ItemPart::DAU) return {};
  return Piece{worn->idPart,
               worn->zOrder,
               GameData::gI().parts->getPart(worn->idPart)->name,
               "",
               std::move(worn->particalUpgrade),
               std::move(worn->listRock)};
}

const Inventory::Piece* Inventory::getPiece(int16_t id) const {
  const auto found = std::ranges::find(listAllItem, id, &Piece::id);
  return found == listAllItem.end() ? nullptr : &*found;
}

static ItemInventory* find(MyVector<ItemInventory>& list, int16_t ItemInventory::*field, int id,
                           int8_t typeItem) {
  const auto found = std::ranges::find_if(
      list, [=](const ItemInventory& each) { return each.*field == id && each.typeItem == typeItem; });
  return found == list.end() ? nullptr : &*found;
}

ItemInventory* Inventory::getItemInventoryByIDINfo(int IDInfo, int8_t typeItem) {
  return find(listItemInventory, &ItemInventory::IDInfo, IDInfo, typeItem);
}

ItemInventory* Inventory::getItemInventoryFix(int ID, int8_t typeItem) {
  return find(listItemInventory, &ItemInventory::ID, ID, typeItem);
}

int Inventory::numItemInventoryByIdInfo(int IDInfo, int8_t typeItem) const {
  int count = 0;
  for (const ItemInventory& each : listItemInventory)
    if (each.IDInfo == IDInfo && each.typeItem == typeItem) count += each.count;
  // Adds up all matching entries, so stacks of 3 and 4 give 7, while the lookups above stop at the
  // first match.
  return count;
}

bool Inventory::addRocks(int IDInfo, int count) {
  ItemInventory* const rocks = getItemInventoryByIDINfo(IDInfo, ItemInventory::ROCK);
  if (!rocks) return false;
  // The sum is made as int and then limited to what int16_t holds: 32000 + 1000 becomes 32767, and
  // 5 - 8 becomes 0.
  rocks->count = int16_t(std::clamp(rocks->count + count, 0, 32767));
  ++changes;
  return true;
}

// --- Uses

// What was refused before is never answered.
void Inventory::numRefesh(int16_t ID, int32_t count) { listRefesh_.insert_or_assign(ID, count); }

void Inventory::checkRefesh(int16_t ID) {
  const auto expected = listRefesh_.find(ID);
  // With 3 expected, the first two answers leave 2 and 1, and the third reaches 0 and asks for the
  // list. An ID that is not awaited changes nothing.
  if (expected == listRefesh_.end() || --expected->second >= 1) return;
  listRefesh_.erase(expected);
  ask();
}
