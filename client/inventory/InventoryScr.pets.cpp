/*
 * Covers the part of the inventory that deals with pets and with the items for pets and babies.
 * addPets sorts both from PetManager into the tabs, and taps come back through doSelectPet or
 * doSelectPetItem. The chosen pet is held in IDmainPet_, from which it is both shown and told to
 * the server.
 */
#include "client/inventory/InventoryScr.h"

#include <algorithm>
#include <numeric>

#include "client/characters/Mirel.h"
#include "client/characters/PetOnShow.h"
#include "client/characters/whenBack.h"
#include "client/data/GameData.h"
#include "client/data/tables/PetTable.h"
#include "client/net/GlobalService.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/shop/StoreScreen.h"
#include "client/social/ProfileScr.h"
#include "client/social/onSite.h"
#include "client/texts/inventory.h"
#include "client/texts/pets.h"
#include "client/ui/popups/InfoPopup.h"

void InventoryScr::addPets(Lists& lists) {
  const PetManager& pets = PetManager::gI();
  if (!Mirel::own()) return;
  for (const Pet* each : pets.petsOf(Mirel::own()->ID, PetManager::Kind::Pets))
    lists[PET].push_back(CastType::of(CastType::PET, each->IDpet, each->IDinfo));
  for (const PetItem& each : pets.listItemMainChar) {
    // An item that the catalogue lacks is treated as one for pets.
    const auto info = GameData::gI().pets->getItemInfo(each.IDinfo);
    const bool isForBabies = info && info->isForBabies();
    lists[isForBabies ? BABY_CHUNG : PET].push_back(
        CastType::of(isForBabies ? CastType::BABY_ITEM : CastType::PET_ITEM, each.ID, each.IDinfo));
  }
}

void InventoryScr::showMainPet() const {
  const Mirel* const shown = ProfileScr::gI().mirelTarget();
  const Pet* const pet = Mirel::own() ? PetManager::gI().getPet(Mirel::own()->ID, IDmainPet_) : nullptr;
  if (!shown) return;
  // With no pet chosen an empty one is passed on, rather than leaving what stood there before.
  if (!pet) return showPetBeside(shown->GetPosition(), {});
  showPetBeside(shown->GetPosition(),
                PetOnShow{pet->IDpet, pet->IDinfo, pet->name, pet->IDtexture, pet->IDParticle, pet->size,
                          pet->standAction, Mirel::own()->ID});
}

void InventoryScr::tellMainPet() const {
  // Compared with the character's own value, so leaving the screen sends nothing if the choice has
  // already arrived there.
  if (Mirel::own() && IDmainPet_ != Mirel::own()->IDmainPet)
    tellUntilHeard([pet = IDmainPet_] { GlobalService::gI().changePet(pet); });
}

// The chosen one stays at home when it is tapped again.
void InventoryScr::doSelectPet(int16_t idPet) {
  // With 7 chosen, a tap on 9 gives 9, and a second tap on 9 gives 0, which means none.
  IDmainPet_ = IDmainPet_ == idPet ? int16_t(0) : idPet;
  tellMainPet();
  showMainPet();
  StoreScreen::gI().refresh();
}

int InventoryScr::countForPets() {
  // Adds up the counts and not the entries, so using one of a stack of 5 is noticed as well.
  const auto& items = PetManager::gI().listItemMainChar;
  return std::accumulate(items.begin(), items.end(), 0,
                         [](int count, const PetItem& each) { return count + each.count; });
}

void InventoryScr::doSelectPetItem(const CastType& entry) {
  const auto& items = PetManager::gI().listItemMainChar;
  const auto item = std::ranges::find(items, entry.idItem, &PetItem::ID);
  const auto info = GameData::gI().pets->getItemInfo(entry.idInfo);
  // The item may have been used up since the entry was made; then no question comes.
  if (item != items.end() && info) startRequestUseItemPet(*item, *info);
}

void InventoryScr::startRequestUseItemPet(const PetItem& item, const PetItemInfo& info) {
  constexpr int kSeveral = 2;
  const std::string question =
      (info.isFood() ? MyTT::BanMuonChoThuAn : MyTT::BanMuonSuDung) + info.name + "?";
  // Only the ID is captured, because the reference to the item may not outlive the next change of
  // the list.
  const auto use = [id = item.ID](int32_t number) { GlobalService::gI().useIemPet(id, number); };
  // A number is asked for only if the kind allows several and more than one is there; a single one
  // is used after a plain yes.
  if (info.useMulti == kSeveral && item.count > 1)
    InfoPopup::gI().askHowMany(question, item.count, use);
  else
    InfoPopup::gI().ask(question, [use] { use(1); });
}
