/*
 * Keeps the list of parts a baby wears and puts their models on its body. Changes to the list
 * clear the pet's isLoadAllPart; updateLoadClothes then fills in defaults, loads what is lacking
 * and raises the flag again, and with it the baby can be seen. The bones of the body are learnt
 * when the first model is put on and forgotten together with the models.
 */
#include "client/pets/BabyClothes.h"

#include <algorithm>

#include "client/base/genders.h"
#include "client/base/layers.h"
#include "client/characters/ActionManager.h"
#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/PetTable.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/shell/StoredSettings.h"

using namespace engine;

static constexpr int8_t kWorn = 1, kFirstSlot = 50;

// Ids below 1 mean no item and do not reach the table. Callers must expect null.
static std::shared_ptr<ItemPart> itemOf(int16_t id) {
  return id >= 1 ? GameData::gI().parts->getPart(id) : nullptr;
}

void BabyClothes::setParts(std::vector<SeriPartPtr> parts) {
  // The old models go first: once the list is replaced, nothing here leads to them.
  deleteAllPartModel();
  listPart = std::move(parts);
}

// --- What it wears without being told

void BabyClothes::addDefault(int16_t id) {
  if (const auto part = itemOf(id))
    listPart.push_back(std::make_shared<SeriPart>(part->ID, part->zOrder, kWorn));
}

void BabyClothes::addDefaults() {
  const auto info = who_.info();
  // Two parts or more count as a full outfit. An empty list gets both defaults, a lone BABY_TOC
  // gets only IDParticle, and a lone part of another slot gets only IDtexture.
  if (!info || listPart.size() > 1) return;
  const auto only = listPart.empty() ? nullptr : itemOf(listPart[0]->idPart);
  // Without its item the slot of the lone part is unknown, so nothing is added; updateLoadClothes
  // asks again while the outfit is incomplete.
  if (!listPart.empty() && !only) return;
  if (!only || only->zOrder != ItemPart::BABY_TOC) addDefault(info->IDtexture);
  if (!only || only->zOrder == ItemPart::BABY_TOC) addDefault(info->IDParticle);
}

std::shared_ptr<ItemPart> BabyClothes::defaultFor(int8_t slot) const {
  const auto info = who_.info();
  if (!info) return nullptr;
  // For a baby these two fields hold item ids, while Pet::paint reads them as a texture and an
  // effect for other pets.
  for (const int16_t id : {info->IDtexture, info->IDParticle})
    if (const auto part = itemOf(id); part && part->zOrder == slot) return part;
  return nullptr;
}

// --- On and off

void BabyClothes::addItemPart(const ItemPart& part, int32_t idOwner) {
  const auto& added = listPart.emplace_back(std::make_shared<SeriPart>(part.ID, part.zOrder, kWorn));
  added->idOwner = idOwner;
  who_.isLoadAllPart = false;
  isChangeClothesBaby = true;
}

void BabyClothes::deletePart(size_t index) {
  listPart[index]->destroyModel();
  listPart.erase(listPart.begin() + long(index));
  who_.isLoadAllPart = false;
}

void BabyClothes::deleteAllPart() {
  while (!listPart.empty()) deletePart(0);
}

void BabyClothes::deleteAllPartModel() {
  who_.isLoadAllPart = false;
  for (const auto& part : listPart) part->destroyModel();
  // Pet::deleteData destroys the body right after this, so the next put must learn the bones of
  // the new one.
  bones_.forget();
}

// Refuses only a boy's part on kind 53 and a girl's part on kind 52; a part of another gender
// value fits both.
static bool fits(const ItemPart& part, int8_t kind) {
  constexpr int8_t kBoy = 52, kGirl = 53;
  return !(part.gender == genders::Boy && kind == kGirl) && !(part.gender == genders::Girl && kind == kBoy);
}

// Works as a switch. A part that is worn comes off and the default of its slot takes its place;
// one that is not worn replaces whatever fills its slot.
void BabyClothes::addPart(int16_t id, int32_t idOwner) {
  const auto part = itemOf(id);
  if (who_.type < Pet::kFirstDressed || !part || part->zOrder < kFirstSlot || !fits(*part, who_.type)) return;
  const auto worn = std::ranges::find(listPart, id, &SeriPart::idPart);
  if (worn != listPart.end()) {
    const auto usual = defaultFor(part->zOrder);
    const auto info = who_.info();
    // A default has nothing to fall back on, so it stays on.
    if (info && (id == info->IDtexture || id == info->IDParticle)) return;
    deletePart(size_t(worn - listPart.begin()));
    if (usual) addItemPart(*usual, Mirel::own() ? Mirel::own()->ID : 0);
    return;
  }
  const auto same = std::ranges::find_if(listPart, [&](const SeriPartPtr& each) {
    const auto item = itemOf(each->idPart);
    return item && item->zOrder == part->zOrder;
  });
  // Removal comes before adding: addItemPart may move the storage of the vector, and the iterator
  // would no longer hold.
  if (same != listPart.end()) deletePart(size_t(same - listPart.begin()));
  addItemPart(*part, idOwner);
}

// --- Their models

void BabyClothes::updateLoadClothes() {
  if (who_.type < Pet::kFirstDressed || !who_.gameObj || who_.isLoadAllPart) return;
  addDefaults();
  bool all = !listPart.empty();
  // load stands before && so that each part advances in each step; the other way round, one
  // pending part would hold up those after it.
  for (const auto& part : listPart) all = load(*part) && all;
  who_.isLoadAllPart = all;
  who_.refreshShown();
}

// A hidden or broken part counts as done, else it would keep the whole baby invisible.
bool BabyClothes::load(SeriPart& part) {
  constexpr int16_t kUndecided = -2, kHidden = -1;
  if (part.isGet || part.error) return true;
  // Decided once and stored: the player's own baby shows what it wears, for others
  // checkHideClothes has the say.
  if (part.idPartLoad == kUndecided)
    part.idPartLoad = who_.isMine() ? part.idPart : ActionManager::gI().checkHideClothes(part.idPart);
  if (part.idPartLoad == kHidden) return true;
  const auto item = itemOf(part.idPartLoad);
  part.error = !item || item->idData == 0;
  if (part.error) return true;
  if (!part.asset) {
    // The finer model needs both an idPart2 and a graphics level above 3; at level 3 idData is
    // taken.
    const bool isFine = item->idPart2 > 0 && StoredSettings::gI().realLevelGraphics > 3;
    part.asset =
        AssetManager::gI().GetAssetAsync(AssetKind::Part, isFine ? item->idPart2 : item->idData, true);
  }
  part.error = part.asset->error;
  if (!part.error && part.asset->GetAsset()) put(part);
  part.LoadPartical();
  return part.error;  // what was put on is seen one step later
}

void BabyClothes::put(SeriPart& part) {
  if (!bones_.isKnown()) bones_.learn(*who_.gameObj);
  part.isGet = true;
  part.obj = instantiate(*part.asset->GetAsset(), who_.gameObj.get());
  part.obj->name = std::to_string(part.zOrder) + "_" + std::to_string(part.idPart);
  part.obj->visit([](Object& each) {
    each.tag = "Player";
    each.layer = layers::Worn;
  });
  part.moved = bones_.wear(*part.obj);
  if (who_.isMine()) PetManager::gI().addPartBabyMainChar(part.idPart);
}
