/*
 * Keeps the list of worn parts consistent: one part to a slot, no outfit together with its halves,
 * and a substitute where a basic slot falls empty. What is taken off goes through takeOff(), which
 * has the body drop the model before the entry leaves the list. New parts are just appended, and a
 * flag on the body tells it that there is something to load. Slots come from zOrder, and the
 * catalogue supplies the record for an id.
 */
#include "client/characters/Clothes.h"

#include <algorithm>
#include <array>

#include "client/characters/Mirel.h"
#include "client/characters/otherPiece.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/inventory/Inventory.h"

static constexpr int8_t kWorn = 1;

static std::shared_ptr<ItemPart> catalogue(int16_t id) { return GameData::gI().parts->getPart(id); }

static SeriPartPtr worn(const ItemPart& part) {
  return std::make_shared<SeriPart>(part.ID, part.zOrder, kWorn);
}

// From the last to the first, since what is taken off may be in any place.
void Clothes::takeOff(const std::function<bool(const SeriPart&)>& fits) {
  for (size_t k = listPart.size(); k-- > 0;) {
    // A pointer of its own keeps the part alive while it is removed from the list.
    const SeriPartPtr part = listPart[k];
    if (!fits(*part)) continue;
    who_.body.letGo(*part);
    listPart.removeElement(part);
  }
}

// --- Putting on

bool Clothes::AddPart(SeriPartPtr part) {
  // Has to be asked before takeOff(), which removes the very entry it looks for.
  const bool wasWorn = getSeriByID(part->idPart) != nullptr;
  takeOff([&](const SeriPart& each) {
    // A zOrder of 0 is no slot: such parts displace nothing but their own id.
    return each.idPart == part->idPart || (each.zOrder != 0 && each.zOrder == part->zOrder);
  });
  if (wasWorn) {
    // The id just taken off is passed along, so that another piece is preferred to it.
    addDefaultPart(part->zOrder, part->idPart);
  } else {
    // Added before the others are deleted, so a half that DeleteOthers() fills in comes after it
    // in the list. DeleteOthers() spares the part itself by its address.
    listPart.addElement(part);
    DeleteOthers(*part);
  }
  return wasWorn;
}

void Clothes::addSeri(SeriPartPtr part) {
  AddPart(std::move(part));
  who_.body.isloadParticle = true;
}

void Clothes::addNewSeriPart(const ItemPart& part) { addSeri(worn(part)); }

void Clothes::addSeriPartFromSv(int16_t idPart, CastType::Effects listParticalUpgrade) {
  const auto part = catalogue(idPart);
  if (!part) return;
  const SeriPartPtr seri = worn(*part);
  seri->particalUpgrade = std::move(listParticalUpgrade);
  addSeri(seri);
}

void Clothes::addNewSeriPartInventory(const CastType& cast) {
  addSeriPartFromSv(cast.idItem, cast.particleUpgrade);
}

void Clothes::addParticalUpgrade(const ItemPart& part, CastType::Effects listParticalUpgrade) {
  if (!getSeriByID(part.ID)) addNewSeriPart(part);
  // Looked up again, since putting the part on has made a new entry.
  if (const auto seri = getSeriByID(part.ID)) {
    seri->particalUpgrade = std::move(listParticalUpgrade);
    seri->isAddParticle = false;
    who_.body.isloadParticle = true;
  }
}

void Clothes::addSeriPlus(SeriPartPtr part) {
  // Goes past the slot rules: neither a duplicate nor a part in the same slot is taken off.
  if (part) listPart.addElement(std::move(part));
}

// --- Taking off

void Clothes::deletePart(int8_t sub_Cmd, int16_t idPart) {
  // Takes off all matches, unlike the overload with a slot, which stops at one.
  takeOff([=](const SeriPart& each) { return each.sub_Cmd == sub_Cmd && each.idPart == idPart; });
}

// Heads and faces lie in each other's place.
bool Clothes::isSameSlot(int8_t a, int8_t b) {
  const auto slot = [](int8_t z) { return z == ItemPart::MAT ? ItemPart::DAU : z; };
  return slot(a) == slot(b);
}

void Clothes::deletePart(int8_t sub_Cmd, int16_t idPart, int8_t zOrder) {
  bool isFirst = true;
  takeOff([&](const SeriPart& each) {
    const bool fits = each.sub_Cmd == sub_Cmd && each.idPart == idPart && isSameSlot(each.zOrder, zOrder);
    // The exchange runs only for a match, so the first match uses up the flag. As takeOff() goes
    // backwards, that is the one put on last.
    return fits && std::exchange(isFirst, false);
  });
}

void Clothes::removePartAll(bool saveCar) {
  takeOff([saveCar](const SeriPart& each) {
    // Without saveCar the record stays null and everything goes. With it, a part whose id the
    // catalogue does not know goes too.
    const auto part = saveCar ? catalogue(each.idPart) : nullptr;
    return !part || part->zOrder != ItemPart::XE_HOI;
  });
}

// --- Looking up

SeriPartPtr Clothes::getSeriByID(int16_t ID) const {
  // The earliest entry wins if an id is there twice.
  const auto found = std::ranges::find(listPart, ID, &SeriPart::idPart);
  return found == listPart.end() ? nullptr : *found;
}

SeriPartPtr Clothes::getSeriByZorder(int8_t zOrder) const {
  const auto found = std::ranges::find(listPart, zOrder, &SeriPart::zOrder);
  return found == listPart.end() ? nullptr : *found;
}

void Clothes::show(int8_t zOrder, bool isShown) {
  for (const auto& each : listPart) {
    const auto part = catalogue(each->idPart);
    // The slot is taken from the catalogue and not from the entry, whose zOrder may differ. Parts
    // without a model have nothing to show.
    if (!part || part->zOrder != zOrder || !each->obj) continue;
    each->obj->setActive(isShown);
    each->showParticle(isShown);
  }
}

// --- What goes together

static bool excludes(int8_t part, int8_t other) {
  // Without a slot there is nothing to collide with.
  if (part == 0) return false;
  const auto isHalf = [](int8_t z) { return z == ItemPart::AO || z == ItemPart::QUAN; };
  return Clothes::isSameSlot(part, other) || (part == ItemPart::DOBO && isHalf(other)) ||
         (isHalf(part) && other == ItemPart::DOBO);
}

void Clothes::DeleteOthers(const SeriPart& part) {
  bool hadOutfit = false;
  takeOff([&](const SeriPart& each) {
    if (&each == &part || !excludes(part.zOrder, each.zOrder)) return false;
    hadOutfit |= each.zOrder == ItemPart::DOBO;
    // The mark is on the catalogue's record, not on the entry that is being removed.
    if (const auto record = catalogue(each.idPart)) record->isUsed = false;
    return true;
  });
  // Half of the outfit is still missing.
  if (hadOutfit && part.zOrder == ItemPart::QUAN) addDefaultPart(ItemPart::AO);
  // Trousers put on over an outfit take it off whole, which would leave the upper body bare, and
  // the other way round. An outfit that replaces two halves needs nothing added.
  if (hadOutfit && part.zOrder == ItemPart::AO) addDefaultPart(ItemPart::QUAN);
}

// Candidates are tried in order: the own character's inventory, the usual pieces for the gender,
// then the shop's list. The first that belongs in the slot and is not `but` is the answer; 0 means
// none.
int16_t otherPiece(const Mirel& who, int8_t slot, int16_t but) {
  constexpr int8_t kEverybody = 99;
  static constexpr std::array<int16_t, 5> boys{1, 341, 342, 343, 344}, girls{10, 260, 213, 218, 219};
  if (who.gender != Mirel::BOY && who.gender != Mirel::GIRL) return 0;
  std::vector<int16_t> ids;
  if (Mirel::own() && Mirel::own()->ID == who.ID)
    for (const auto& each : Inventory::gI().listAllItem) ids.push_back(each.id);
  const auto& usual = who.gender == Mirel::BOY ? boys : girls;
  ids.insert(ids.end(), usual.begin(), usual.end());
  for (const auto& each : GameData::gI().parts->getPartList(slot, who.gender))
    if (each->shop == kEverybody) ids.push_back(each->ID);
  const auto fits = [&](int16_t id) {
    const auto part = id == but ? nullptr : catalogue(id);
    return part && part->zOrder == slot;
  };
  const auto found = std::ranges::find_if(ids, fits);
  return found == ids.end() ? 0 : *found;
}

void Clothes::addDefaultPart(int8_t zOther, int16_t but) {
  if (zOther == ItemPart::DOBO) {
    addDefaultPart(ItemPart::AO);
    // `but` is not passed on: it was the outfit, which neither half could pick anyway.
    return addDefaultPart(ItemPart::QUAN);
  }
  // Slots outside this range have no substitute and stay empty.
  if (zOther < ItemPart::DAU || zOther > ItemPart::GIAY) return;
  const int16_t other = otherPiece(who_, zOther, but);
  // If nothing else fits, the piece just taken off goes back on rather than leaving the slot
  // empty.
  if (const auto part = catalogue(other ? other : but)) listPart.addElement(worn(*part));
  who_.body.isloadParticle = true;
}

// --- A whole outfit

void Clothes::SetListPart(std::span<const int16_t> newListparts) {
  // Wearing 1, 5, 9 and asked for 5, 7: 9 and 1 come off, 5 keeps its entry and model and is
  // struck from this list, and 7 is left to be added. An id asked for twice can keep two entries.
  std::vector<int16_t> missing(newListparts.begin(), newListparts.end());
  takeOff([&](const SeriPart& each) {
    const auto kept = std::ranges::find(missing, each.idPart);
    // An FL_DAU part comes off even if it is wanted. Its id stays in the list, so it is made anew
    // below.
    if (kept == missing.end() || each.zOrder == ItemPart::FL_DAU) return true;
    missing.erase(kept);
    return false;
  });
  for (const int16_t id : missing)
    if (const auto part = catalogue(id)) listPart.addElement(worn(*part));
  who_.body.isloadParticle = true;
}

void Clothes::RemovePart_Temp() {
  if (listPartBackUp.empty()) return;
  std::vector<int16_t> ids;
  // The backup is emptied as it is read, so a second call changes nothing instead of dressing the
  // character again.
  for (const auto& part : std::exchange(listPartBackUp, {})) ids.push_back(part->idPart);
  SetListPart(ids);
}
