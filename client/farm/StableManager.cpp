/*
 * Owns the animals, finds them by stable and ID, lets them live at each step and removes those
 * that have died. The pointers it hands out stay valid while others are added, since each animal
 * has its own allocation, but end with the removal of their animal.
 */
#include "client/farm/StableManager.h"

#include <algorithm>

#include "client/data/tables/HouseItemTable.h"
#include "client/home/HouseScr.h"
#include "client/shell/Moment.h"
#include "client/texts/home.h"
#include "client/ui/popups/InfoPopup.h"

static const At steps(Moment::StepStables, [] {
  // Asks for the manager without making one just to step nothing.
  if (auto* const stables = engine::singleIfMade<StableManager>()) stables->update();
});
static const At restart(Moment::RestartStables, [] { StableManager::gI().deleteAll(); });

std::vector<StablePet*> StableManager::getListPet(int IDparent) const {
  std::vector<StablePet*> all;
  for (const auto& each : listStablePet)
    if (each->IDparent == int16_t(IDparent)) all.push_back(each.get());
  return all;
}

StablePet* StableManager::getPet(int IDparent, int ID) const {
  const auto found = std::ranges::find_if(listStablePet, [&](const auto& each) {
    // Both numbers are cut to 16 bits, the width in which the animals keep them.
    return each->IDparent == int16_t(IDparent) && each->ID == int16_t(ID);
  });
  return found == listStablePet.end() ? nullptr : found->get();
}

std::vector<StablePet*> StableManager::meant(int IDparent, int ID,
                                             std::optional<PetLife::State> state) const {
  std::vector<StablePet*> all = getListPet(IDparent);
  std::erase_if(all, [&](const StablePet* each) {
    // The state matters only for `kAll`, and without one the whole stable is meant. A single
    // animal is found whatever its state.
    return ID == kAll ? state && each->life.state != *state : each->ID != int16_t(ID);
  });
  return all;
}

void StableManager::update() {
  // The dead are noted first and deleted afterwards, since deletePet() erases from the list that
  // this loop goes through.
  std::vector<std::pair<int16_t, int16_t>> dead;
  for (const auto& each : listStablePet) {
    each->update();
    if (each->isDead()) dead.emplace_back(each->IDparent, each->ID);
  }
  for (const auto& [stable, pet] : dead) deletePet(stable, pet);
}

void StableManager::set(int IDparent, int ID, const PetLife& life) {
  // A known animal only gets new values and keeps its model and its place.
  if (StablePet* const known = getPet(IDparent, ID))
    known->life = life;
  else
    listStablePet.push_back(std::make_unique<StablePet>(int16_t(IDparent), int16_t(ID), life));
}

void StableManager::deletePet(int IDparent, int ID) {
  const auto dead = meant(IDparent, ID);
  if (dead.empty()) return;
  // Name and text are taken before the animals are erased. With `kAll` there is one message for
  // the lot, named after the first; without table entry they go without a message.
  const StableInfo* const info = dead.front()->info();
  const HouseItem* const stable = HouseScr::gI().getHouseItem(IDparent);
  if (info)
    InfoPopup::gI().startOK(info->namePet + (stable ? MyTT::trong + stable->name : "") +
                            MyTT::DaChetViQuaGia);
  std::erase_if(listStablePet, [&](const auto& each) { return std::ranges::count(dead, each.get()) > 0; });
}

// Unlike deletePet() this tells the player nothing.
void StableManager::removeStable(int ID) {
  std::erase_if(listStablePet, [ID](const auto& each) { return each->IDparent == int16_t(ID); });
}
