/*
 * Keeps the pets and babies on the map in one owning list, ties it to moments of the game such as
 * a player leaving, and updates those in use on each physics step. Owner and pet id together find
 * an entry, which may be listed without being out; pointers handed out last only until it is
 * erased. One more pet, built for a screen, lives outside the list and is updated in the same
 * step.
 */
#include "client/pets/PetManager.h"

#include <algorithm>

#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/characters/PetOnShow.h"
#include "client/match/DanceScr.h"
#include "client/pets/Pet.h"
#include "client/shell/Moment.h"
#include "client/world/Load.h"

using namespace engine;

static const At step(Moment::WorldPets, [] { PetManager::gI().updatePet(); });
static const At mapLeft(Moment::MapLeft, [] { PetManager::gI().deleteAllPet(false); });
static const At boardChanges(Moment::BoardChanges, [] { PetManager::gI().deleteAllPet(false); });
// By then their owner has his place, too.
static const At viewEnds(Moment::ViewEnds, [] { PetManager::gI().isToReturn = true; });
static const At viewEndsNow(Moment::ViewEndsNow, [] { PetManager::gI().isToReturn = true; });
// The form that takes a pet id erases them from the list, while the one without would only put the
// own player's away.
static const At gone(Moment::PlayerGone, [](int32_t id) {
  PetManager::gI().deletePet(id, PetManager::kAll, PetManager::Kind::Every);
});
static const At restart(Moment::RestartPets, [] {
  PetManager::gI().deleteAllPet(true);
  PetManager::gI().stopUpdatePet = false;
});

// Defined here because the header only declares Pet, and destroying the unique_ptr members needs
// the whole type.
PetManager::PetManager() = default;
PetManager::~PetManager() = default;

// --- Who is there

static bool fits(const Pet& pet, PetManager::Kind kind) {
  return kind == PetManager::Kind::Every || pet.isBaby() == (kind == PetManager::Kind::Babies);
}

Pet* PetManager::getPet(int32_t IDPlayer, int16_t IDPet) const {
  for (const auto& each : listPet)
    if (each->IDPlayer == IDPlayer && each->IDpet == IDPet) return each.get();
  return nullptr;
}

std::vector<Pet*> PetManager::petsOf(int32_t IDPlayer, Kind kind, int16_t IDPet) const {
  std::vector<Pet*> found;
  for (const auto& each : listPet)
    if (each->IDPlayer == IDPlayer && fits(*each, kind) && (IDPet == kAll || each->IDpet == IDPet))
      found.push_back(each.get());
  return found;
}

Pet* PetManager::mainPet(const Mirel& owner, Kind kind) const {
  return getPet(owner.ID, kind == Kind::Babies ? owner.IDmainBaby : owner.IDmainPet);
}

Pet* PetManager::add(int32_t IDPlayer, int16_t IDPet) {
  if (Pet* const known = getPet(IDPlayer, IDPet)) return known;
  if (!Load::gI().getMirel(IDPlayer)) return nullptr;
  // Growing the list moves the unique_ptrs but not the pets, so pointers given out earlier stay
  // good.
  return listPet.emplace_back(std::make_unique<Pet>(IDPlayer, IDPet)).get();
}

void PetManager::showHidePet(int32_t IDPlayer, int16_t IDPet, bool isShow, Kind kind) {
  for (Pet* each : petsOf(IDPlayer, kind, IDPet)) {
    if (!isShow) each->deleteData();
    each->isUse = isShow;
  }
}

void PetManager::deletePet(int32_t IDPlayer, Kind kind) {
  if (Mirel::own() && Mirel::own()->ID == IDPlayer)
    showHidePet(IDPlayer, kAll, false, kind);
  else
    deletePet(IDPlayer, kAll, kind);
}

void PetManager::deletePet(int32_t IDPlayer, int16_t IDPet, Kind kind) {
  const auto gone = petsOf(IDPlayer, kind, IDPet);
  std::erase_if(listPet, [&](const auto& each) { return std::ranges::count(gone, each.get()) > 0; });
}

void PetManager::deleteOldPet(int32_t IDPlayer, const std::vector<int16_t>& but) {
  // Only the ids in `but` stay; an empty list erases all pets of this owner.
  std::erase_if(listPet, [&](const auto& each) {
    return each->IDPlayer == IDPlayer && std::ranges::count(but, each->IDpet) == 0;
  });
}

void PetManager::deleteAllPet(bool deleteMainCharPet) {
  clearPetShowInfo();
  std::erase_if(listPet, [&](const auto& each) { return deleteMainCharPet || !each->isMine(); });
}

void PetManager::setMainPet(int32_t IDplayer, int16_t IDmainPet, Kind kind) {
  // Zero stands for no main pet. The id is stored with the owner even if no such pet is listed
  // yet, so mainPet finds it once it is added.
  if (Pet* const pet = IDmainPet != 0 ? getPet(IDplayer, IDmainPet) : nullptr) pet->isUse = true;
  Mirel* const owner = Load::gI().getMirel(IDplayer);
  if (owner) (kind == Kind::Babies ? owner->IDmainBaby : owner->IDmainPet) = IDmainPet;
}

// --- Their models

void PetManager::showModelPet(int32_t IDPlayer, bool show, int16_t IDPet) {
  // While the pets are stopped only hiding gets through, so stopUpdatePet has to be cleared before
  // they are shown again.
  if (stopUpdatePet && show) return;
  for (Pet* each : petsOf(IDPlayer, Kind::Every, IDPet)) each->showModel(show);
}

void PetManager::showHideAllModelPet(bool show) {
  if (stopUpdatePet && show) return;
  for (const auto& each : listPet) each->showModel(show);
}

void PetManager::resetPosAllPet() {
  for (const auto& each : listPet)
    if (each->isUse && each->isMine()) each->resetPos();
}

void PetManager::goWith(const Mirel& owner, Vec3 place) {
  if (Pet* const baby = mainPet(owner, Kind::Babies)) baby->setPosition(place);
  Pet* const pet = mainPet(owner, Kind::Pets);
  if (!pet || !pet->gameObj) return;
  // The baby is put there regardless, but the pet only where the floor is free; otherwise it walks
  // to its owner.
  Pet::checkCanMovePet(place) ? pet->setPosition(place) : pet->doMove(owner.GetPosition());
}

// Also while the pets of the world are hidden.
static void updateShown(Pet& pet) {
  pet.update();
  // Checked on each step, as the model may come later than the pet. Out of petHold it no longer
  // disappears with the others.
  if (pet.gameObj && pet.gameObj->parent()) pet.gameObj->setParent(nullptr);
  pet.clothes.updateLoadClothes();
  pet.updateAction();
}

void PetManager::updatePet() {
  // Returning before the flag is read keeps a wish to return waiting until the pets move again.
  if (stopUpdatePet || DanceScr::running()) return;
  if (std::exchange(isToReturn, false)) resetPosAllPet();
  if (petInfo) updateShown(*petInfo);
  // An index with the size read anew survives an update that adds to the list, where iterators
  // could become invalid.
  for (size_t i = 0; i < listPet.size(); ++i)
    if (listPet[i]->isUse) listPet[i]->update();
}

// --- The one that a screen shows

void PetManager::clearPetShowInfo() { petInfo.reset(); }

Pet* PetManager::showKind(int16_t IDinfo, Vec3 pos) {
  return loadPetShowInfo({.IDpet = IDinfo, .IDinfo = IDinfo}, pos);
}

static bool isSame(const Pet& pet, const PetOnShow& shown) {
  return pet.IDpet == shown.IDpet && pet.IDinfo == shown.IDinfo && pet.IDtexture == shown.IDtexture &&
         pet.IDParticle == shown.IDParticle && pet.size == shown.size;
}

// One that stands there already goes on with what it does.
Pet* PetManager::loadPetShowInfo(const PetOnShow& shown, Vec3 pos, int angle) {
  // Set before the early return, since a pet that looks the same may now stand for another
  // owner's, and onActionPet compares this id.
  ownerOfShown = shown.owner;
  if (petInfo && petInfo->gameObj && isSame(*petInfo, shown)) {
    petInfo->setPosition(pos);
    petInfo->setAngle(angle);
    return petInfo.get();
  }
  clearPetShowInfo();
  petInfo = std::make_unique<Pet>(0, shown.IDpet);
  Pet& pet = *petInfo;
  pet.IDinfo = shown.IDinfo;
  pet.name = shown.name;
  pet.IDtexture = shown.IDtexture;
  pet.IDParticle = shown.IDParticle;
  pet.size = shown.size;
  pet.position = pos;
  pet.lookAngle = angle;
  pet.isUse = true;
  pet.loadModel();
  pet.playAction(shown.standAction);
  return petInfo.get();
}

std::optional<PetOnShow> PetOnShow::read(myReader& in) {
  constexpr float kSizes = 20;  // are told in twentieths
  PetOnShow pet;
  pet.IDpet = in.ReadShort();
  // An id of zero or less means there is no pet, and none of the fields below are read then.
  if (pet.IDpet <= 0) return std::nullopt;
  pet.IDinfo = in.ReadShort();
  pet.name = in.ReadUTF();
  pet.IDtexture = in.ReadShort();
  pet.IDParticle = in.ReadShort();
  // 30 gives 1.5, and 0 stays 0, which leaves the size as it was made.
  pet.size = float(in.ReadSByte()) / kSizes;
  pet.standAction = in.ReadShort();
  return pet;
}

// --- What the player owns for them

void PetManager::updateItemMainChar(const PetItem& item) {
  const auto known = std::ranges::find(listItemMainChar, item.ID, &PetItem::ID);
  if (known == listItemMainChar.end()) {
    if (item.count >= 1) listItemMainChar.push_back(item);
  } else if (item.count < 1) {
    listItemMainChar.erase(known);
  } else {
    *known = item;
  }
}

void PetManager::addRemoveItemMainChar(int16_t ID, int countAdd) {
  const auto known = std::ranges::find(listItemMainChar, ID, &PetItem::ID);
  if (known == listItemMainChar.end()) return;
  // A changed copy goes through updateItemMainChar, which erases below one: a count of 3 with -3
  // added gives 0, and the item goes.
  PetItem changed = *known;
  changed.count = int16_t(changed.count + countAdd);
  updateItemMainChar(changed);
}

void PetManager::addPartBabyMainChar(int16_t idpart) {
  if (std::ranges::count(listPartBabyMainChar, idpart) == 0) listPartBabyMainChar.push_back(idpart);
}
