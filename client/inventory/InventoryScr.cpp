/*
 * Shows the player's things in a tabbed store over the profile and acts on each tap. openInventory
 * asks the server, and the Inventory calls onNewList when the list is there, which either opens
 * the screen or refreshes it. Changed clothes are gathered on the profile's character and sent as
 * one list when the screen ends. update compares pet items and the baby's clothes with what was
 * last shown, so changes that come from elsewhere appear too.
 */
#include "client/inventory/InventoryScr.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/characters/otherPiece.h"
#include "client/characters/whenBack.h"
#include "client/dance/WaitingRoom.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/family/Family.h"
#include "client/inventory/giftBoxes.h"
#include "client/inventory/ownedThings.h"
#include "client/net/Answer.h"
#include "client/net/ParkService.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/shop/StoreScreen.h"
#include "client/social/ProfileScr.h"
#include "client/texts/captions.h"
#include "client/texts/inventory.h"
#include "client/texts/pets.h"
#include "client/texts/shop.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/Figure.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

static const ProfileScr::Actions tab{
    {ProfileScr::INVENTORY, [] { InventoryScr::gI().openInventory(); }, ProfileScr::isOwn}};

static Figure* figure() { return ProfileScr::gI().figure.get(); }

InventoryScr::InventoryScr() {
  IDscreen = 5;
  isOver = true;
}

// --- Coming and going

void InventoryScr::openInventory() {
  WaitingRoom::tellThatHeIsBusy();
  isOpen_ = true;
  Inventory::gI().ask();
}

// It may come late, when the profile has been left.
void InventoryScr::onNewList(const std::vector<Inventory::Piece>& before) {
  if (IsCurrent()) {
    takeOffWhatIsGone(before);
    return refesh();
  }
  if (Answer::isRecalled()) isOpen_ = false;
  // Opens only if it was asked for and the player's own profile is still in front; otherwise the
  // list just stays in the Inventory.
  if (isOpen_ && ProfileScr::gI().IsCurrent() && ProfileScr::isOwn()) show();
}

void InventoryScr::show() {
  ProfileScr& profile = ProfileScr::gI();
  // Shown again over itself, the screen keeps its tab; coming from elsewhere it starts with all
  // things.
  const int tab = IsCurrent() ? typeTab() : ALL;
  isOpen_ = isChangeClothes_ = false;
  // The choice starts from the pet that the character has now, so tellMainPet sends something only
  // after a real change.
  IDmainPet_ = Mirel::own() ? Mirel::own()->IDmainPet : int16_t(0);
  interruptLast();
  showNoResetMirel();
  borrowed.onReturn([this] { end(); });
  profile.playActionMirel(Base::STAND);
  // This wish of the profile, like the one for pet food below, is taken and cleared at once, so
  // that it counts for one opening only. Food goes before baby clothes if both are set.
  const bool isForBaby = std::exchange(profile.isChangeClothesBaby, false);
  showInventory(std::exchange(profile.isFoodPet, false) ? PET : isForBaby ? BABY_TOC : tab);
  // A tab below BABY_TOC means that the store has not opened the tab that was asked for, which the
  // message explains.
  if (isForBaby && typeTab() < BABY_TOC) addQuickMsgNow(MyTT::noBabyClothes);
}

// However it is left. The character of the profile still wears what was put on.
void InventoryScr::end() {
  StoreScreen::closeOf(*this);
  const Mirel* const shown = ProfileScr::gI().mirelTarget();
  // The flag is exchanged before the character is checked, so it is cleared even when no character
  // is there.
  if (std::exchange(isChangeClothes_, false) && shown) {
    std::vector<int16_t> parts;
    // The whole outfit is sent, not the difference, so putting a piece on and off again ends in
    // the same list as before.
    for (const auto& each : shown->clothes.listPart) parts.push_back(each->idPart);
    tellUntilHeard([parts] { ParkService::gI().requestUpdateCurPartItemMirel(parts); });
  }
  tellMainPet();
  Family::gI().ShowHideBabyMainChar(false);
}

void InventoryScr::closeStore() {
  ProfileScr::gI().show();
  ProfileScr::gI().playActionMirel(Base::STAND);
  // Every tab but that of the pets has cleared the pet, so it is put beside the character again
  // for the profile.
  showMainPet();
  ProfileScr::gI().sendChangeScreen();
}

bool InventoryScr::goBack() {
  closeStore();
  return true;
}

void InventoryScr::update() {
  MyScreen::update();
  if (figure()) figure()->update();
  // showInventory stores the new sum, so one change causes one refresh and not one in each frame.
  if (countForPets_ != countForPets()) refesh();  // one was used
  // Only the marks of worn clothes change here, so the entries need not be built again.
  if (hasBabyChanged()) StoreScreen::gI().refresh();
}

void InventoryScr::updateKey() {
  if (figure()) figure()->updateKey();
}

// --- What it shows

const std::string& InventoryScr::title() const { return MyTT::RuongDo; }

void InventoryScr::refesh() {
  auto& list = StoreScreen::gI().tabContent->object().need<ScrollView>();
  // The position has to be read before the list is filled anew, and set again afterwards.
  const Vec2 before = list.scrolled();
  showInventory(typeTab());
  list.scrollTo(before);
  StoreScreen::gI().refresh();  // with what is in sight there
}

void InventoryScr::showInventory(int typeTab, bool withPets) {
  const Inventory& own = Inventory::gI();
  countForPets_ = countForPets();
  isSearch_ = false;
  // A search that still runs in the background sees another number when it ends and drops its
  // result.
  ++search_;
  showTabs(tabsOf(own.listAllItem, own.listItemInventory), typeTab, withPets);
}

void InventoryScr::showTabs(InventoryTabs tabs, int typeTab, bool withPets) {
  // Pets are not part of tabsOf, so they are added here, and left out for search results.
  if (withPets) addPets(tabs.lists);
  start(std::move(tabs.lists), std::move(tabs.all), typeTab);
  StoreScreen& store = StoreScreen::gI();
  store.btnSearch.SetActive(true);
  store.btnSearch.SetActionOnClick([this] { openSearch(); });
  // The button back to the full list is there only while search results are shown, so isSearch_
  // must be set before this call.
  store.btnReset.SetActive(isSearch_);
  store.btnReset.SetActionOnClick([this] { resetSearchItem(); });
}

int InventoryScr::openTab(size_t tab) {
  const int count = CastStore::openTab(tab);
  const bool isOfPets = typeTab() == PET;
  Family::gI().ShowHideBabyMainChar(!isOfPets);
  // The main pet is seen only on the pets' tab. The baby gets the opposite flag, so the two take
  // turns beside the character.
  isOfPets ? showMainPet() : PetManager::gI().clearPetShowInfo();
  return count;
}

// By the player's character or, of babies' clothes, by the main baby.
bool InventoryScr::isWorn(int16_t part) const {
  const Mirel* const shown = ProfileScr::gI().mirelTarget();
  return (shown && shown->clothes.getSeriByID(part)) || std::ranges::count(wornByBaby_, part) > 0;
}

// Its clothes may come later than the list.
bool InventoryScr::hasBabyChanged() {
  std::vector<int16_t> worn;
  const Pet* const baby = Mirel::own() ? Family::gI().getBaby(Mirel::own()->IDmainBaby) : nullptr;
  if (baby)
    for (const auto& part : baby->clothes.listPart) worn.push_back(part->idPart);
  // Stores the new list while comparing it with the old one, so a second call without a change
  // returns false.
  return std::exchange(wornByBaby_, worn) != worn;
}

// Nothing leaves the head, the body, the legs or the feet bare.
static bool canComeOff(int16_t id) {
  const auto part = GameData::gI().parts->getPart(id);
  const Mirel* const shown = ProfileScr::gI().mirelTarget();
  const bool isNeeded = part && part->zOrder >= ItemPart::DAU && part->zOrder <= ItemPart::GIAY;
  // A needed piece may come off only if otherPiece finds something else for its slot. Without a
  // shown character nothing is held back.
  return !isNeeded || !shown || otherPiece(*shown, part->zOrder, id) != 0;
}

// Items and rocks are counted; clothes and pets are put on and off.
void InventoryScr::adjust(const CastType& entry, StoreLook& look) const {
  look.buy = "";
  look.label = 0;
  look.money = Money::None;
  look.hasDetails = true;
  if (entry.type != CastType::CLOTH && entry.type != CastType::PET) {
    look.text = countOf(entry);
    look.use = isUseful(entry) ? MyTT::sudung : "";
    return;
  }
  const bool isClothing = entry.type == CastType::CLOTH;
  const bool comesOff = isClothing ? isWorn(entry.idItem) : entry.idItem == IDmainPet_;
  // Clothes that some baby wears count as in use even when isWorn does not know them. Such an
  // entry is marked, but its button still offers to use it and not to take it off.
  const bool isInUse = comesOff || (isClothing && !Family::gI().infoBaby(entry.idItem).empty());
  const auto* const piece = isClothing ? Inventory::gI().getPiece(entry.idItem) : nullptr;
  look.text = "";
  look.count = piece ? piece->leftTime : "";
  look.inUse = isInUse ? StoreLook::InUse::Yes : StoreLook::InUse::No;
  look.use = comesOff ? MyTT::thaoRa : MyTT::sudung;
  look.isSelected = isInUse;
  // An empty caption takes the button's offer away for a piece that has to stay on.
  if (comesOff && isClothing && !canComeOff(entry.idItem)) look.use = "";
}

// --- What is done with it. Nothing stays chosen: each tap does something.

bool InventoryScr::tryOn(const CastType& entry) {
  switch (entry.type) {
    case CastType::CLOTH:
      changeClothes(entry);
      break;
    case CastType::ITEMKIT:
      useThing(entry);
      break;
    case CastType::GIFTOPEN:
      // The box is looked up by its own ID at the time of the tap, as the list may have changed
      // since the entry was made.
      if (const auto* box = Inventory::gI().getItemInventoryFix(entry.idItem, ItemInventory::GIFT_OPEN))
        doClickTypeGift(*box);
      break;
    case CastType::PET:
      doSelectPet(entry.idItem);
      break;
    case CastType::PET_ITEM:
    case CastType::BABY_ITEM:
      doSelectPetItem(entry);
      break;
  }
  return false;
}

void InventoryScr::changeClothes(const CastType& entry) {
  const auto part = GameData::gI().parts->getPart(entry.idItem);
  if (!part || !figure() || !figure()->isShown()) return;
  // The baby's clothes go through Family and leave isChangeClothes_ alone, because that flag sends
  // the outfit of the profile's character.
  if (ItemPart::isForBabies(part->zOrder))
    return Family::gI().changeClothesBabyMainChar(entry.idItem, Mirel::own()->ID);
  isChangeClothes_ = true;
  // The same call puts a piece on or takes a worn one off, so what is worn has to be read from the
  // character afterwards.
  figure()->mirel().clothes.addNewSeriPartInventory(entry);
  figure()->admire(*part);
  StoreScreen::gI().refresh();
}

// Its time is over. What is seen in its place is worn then.
void InventoryScr::takeOffWhatIsGone(const std::vector<Inventory::Piece>& before) {
  if (!figure() || !figure()->isShown()) return;
  Clothes& clothes = figure()->mirel().clothes;
  for (const auto& each : before)
    if (!Inventory::gI().getPiece(each.id) && clothes.getSeriByID(each.id)) {
      clothes.addNewSeriPartInventory(CastType(each.id, CastType::CLOTH));
      isChangeClothes_ = true;
    }
}

void InventoryScr::useThing(const CastType& entry) {
  const ItemInventory* const item = Inventory::gI().getItemInventoryFix(entry.idItem, ItemInventory::ITEM);
  // Things without a question cannot be used from here, so a tap on them does nothing.
  if (item && !item->askQuestion.empty()) startOpenMultiBoxItem(*item);
}

void InventoryScr::showDetails(int row) { showOwned(entry(row)); }

static const Showcase showcase("InventoryScr", [] {
  Profile profile;
  if (const Mirel* const own = Mirel::own()) {
    profile.id = own->ID, profile.name = own->name, profile.gender = own->gender;
    for (const auto& each : own->clothes.listPart) profile.parts.push_back({each->idPart, {}});
  }
  ProfileScr::gI().GetProfileMirel(std::move(profile));
  // What is known shows at once; the answer to ask then finds the screen in front and refreshes
  // it.
  InventoryScr::gI().show();
  Inventory::gI().ask();
});
