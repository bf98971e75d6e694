/*
 * Opens a ring of choices around a tapped pet or baby and turns the choice into a request to the
 * server. A tap reaches startAt through onPet; startAt builds the entries, with listOf picking
 * from the table of pet actions for each group. A choice then goes through choose, which opens the
 * food, sends a lone action or shows a grid. No action is played here. The entries work on
 * focusPet_, which may be gone by the time one is tapped, so it is tested again before sending.
 */
#include "client/pets/MenuPet.h"

#include <algorithm>

#include "client/base/MyMath.h"
#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/MyImage.h"
#include "client/data/tables/ActionTable.h"
#include "client/data/tables/PetTable.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/shell/StoredSettings.h"
#include "client/social/ProfileScr.h"
#include "client/texts/pets.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Load.h"
#include "client/world/Taps.h"

using namespace engine;

using Kind = PetManager::Kind;

// --- Taps in the world

template <Kind kind>
static void onPet(const Taps::Tapped& tapped) {
  constexpr size_t kWithPets = 7;
  // Pet::build names a body like "Pet_12_3_Rex", with the owner's id second. The pet's own id is
  // not read: the owner's main pet of that kind is taken.
  const Mirel* const owner = Load::gI().getMirel(tapped.number(1));
  // The setting silences the pets of others only; the player's own still answer.
  if (!owner || (!owner->isOwn() && StoredSettings::gI().indexPriv[kWithPets])) return;
  Pet* const pet = PetManager::gI().mainPet(*owner, kind);
  if (pet && pet->gameObj && !pet->isIncar) MenuPet::gI().startAt(*pet);
}

static const Taps::ByName pets{{"Pet", onPet<Kind::Pets>}, {"Baby", onPet<Kind::Babies>}};

// --- The ring

static std::function<TexturePtr()> pictureOf(int number) {
  // A 0 is put after the number: 4 gives "icPet_40". The texture is asked for at each call, so one
  // that comes late is still shown.
  const ImagePtr picture = MyImage::createImagePNG("hd/menuIcon/icPet_" + std::to_string(number) + "0");
  return [picture] { return picture ? picture->texture : nullptr; };
}

// The pet must have a body, since the ring is opened on it; onPet has tested that.
void MenuPet::startAt(Pet& pet) {
  constexpr int kStatus = 0, kCall = 4, kClothes = 8;
  focusPet_ = pet;
  if (pet.isMine()) pet.stop();  // and stays as long as it is open
  std::vector<Entry> entries{{pictureOf(kStatus),
                              [this] {
                                close();
                                if (focusPet_)
                                  GlobalService::gI().getStatusPet(focusPet_->IDPlayer, focusPet_->IDpet);
                              },
                              ""}};
  for (const int group : {1, 2, 3}) addGroup(entries, group);
  if (pet.isMine() && pet.type >= Pet::kFirstDressed)
    entries.push_back(
        {pictureOf(kClothes), [this] { openInventory(ProfileScr::gI().isChangeClothesBaby); }, ""});
  entries.push_back({pictureOf(kCall), [this] { call(); }, ""});
  const auto info = pet.info();
  // The ring sits at half the height of the name, or at 0 when the kind of pet is unknown.
  open(*pet.gameObj, std::move(entries), info ? float(info->nameHigh) / 2 : 0);
}

void MenuPet::addGroup(std::vector<Entry>& entries, int group) {
  constexpr int kOfBabies = 4;  // further on
  const Actions actions = listOf(group);
  if (actions.empty()) return;
  // Group 3 has picture 3 for a pet and 7 for a baby, which keeps clear of kCall (4) and kClothes
  // (8). The list is copied into the entry, as it must outlive this call.
  entries.push_back(
      {pictureOf(group + (focusPet_->isBaby() ? kOfBabies : 0)), [this, actions] { choose(actions); }, ""});
}

static constexpr int kFeeding = 2, kFeedingOwn = 12;

// 1 feeding the player's own, 2 tricks, 3 with the player's own pet or baby. Those of babies are 50 more.
static std::vector<int> typesOf(int group, bool isMine, bool isBaby) {
  if (group == 1) return isMine ? std::vector{kFeeding, kFeedingOwn} : std::vector<int>();
  if (group == 2) return {3, isMine ? 13 : 23};
  const Kind kind = isBaby ? Kind::Babies : Kind::Pets;
  // Needs somebody else's pet and one of the same kind that the player has. Mirel::own() is not
  // tested here; listOf has done so.
  return !isMine && PetManager::gI().mainPet(*Mirel::own(), kind) ? std::vector{5} : std::vector<int>();
}

MenuPet::Actions MenuPet::listOf(int group) const {
  const Pet& pet = *focusPet_;
  const auto info = pet.info();
  Actions list;
  if (!info || !Mirel::own()) return list;
  const auto types = typesOf(group, pet.isMine(), pet.isBaby());
  for (const auto& action : GameData::gI().pets->listPetActionInfo) {
    // Brings the types of babies down to those of pets: 53 becomes 3 and falls into group 2. For a
    // pet 53 stays as it is and matches no group.
    const int type = action->type - (pet.isBaby() ? Pet::kFirstBaby : 0);
    // An action with typeMoney 0 must also be allowed by checkAction; the others are listed
    // without asking it.
    if (std::ranges::count(types, type) > 0 && (!pet.isBaby() || action->canPlayAction(pet.IDinfo)) &&
        (action->typeMoney != 0 || info->checkAction(action->ID)))
      list.push_back(action);
  }
  return list;
}

// --- What it is to do

void MenuPet::openInventory(bool& purpose) {
  close();
  purpose = true;
  ParkService::gI().requestProfileMirel(Mirel::own()->ID);
}

void MenuPet::feed() {
  if (!PetManager::gI().listItemMainChar.empty()) return openInventory(ProfileScr::gI().isFoodPet);
  close();
  InfoPopup::gI().startOK(MyTT::BanKoCoThucAnChoPet);
}

void MenuPet::choose(const Actions& actions) {
  // 0 stands for a choice among several, which goes to the grid.
  const int type = actions.size() == 1 ? actions[0]->type : 0;
  if (type == kFeeding || type == kFeedingOwn) return feed();
  if (actions.size() == 1) return request(*actions[0]);
  std::vector<Entry> cells;
  for (const auto& action : actions)
    cells.push_back({[action] {
                       const ImagePtr picture = action->image();
                       return picture ? picture->texture : nullptr;
                     },
                     [this, action] { request(*action); }, ""});
  showGrid(cells);
}

void MenuPet::request(const ActionInfo& action) {
  Mirel& own = *Mirel::own();
  const auto now = GameData::gI().actions->getActionInfo(own.action);
  // These refusals return before close, so the ring stays open and the tap can be repeated. An
  // action that is not in the table holds nothing up.
  if (!focusPet_ || (now && now->loop != 1)) return;  // first it finishes what it does
  if (own.isControlByAction || own.isWaitForAction || focusPet_->isControlByAction) return;
  // The walk is dropped first, because the side is measured from where the player stands.
  if (own.isWaitMove) {
    own.resetMove();
    own.removeAction();
  }
  const Vec3 place = focusPet_->GetPosition();
  std::vector<const Mirel*> others;  // its owner mostly stands right beside it
  for (const Mirel* const each : Load::gI().everybody())
    if (!each->isOwn()) others.push_back(each);
  // The angle points from the pet to the player; the others are passed along so that a side can be
  // found that they leave free.
  const int side = PetManager::gI().freeSide(*focusPet_, MyMath::Angle(own.GetPosition() - place), others);
  // A pet is named by its owner's id and its own together. Action ids travel counted from
  // FIRST_OF_PETS, so the third after it goes out as 3.
  GlobalService::gI().sendActionPet(focusPet_->IDPlayer, focusPet_->IDpet,
                                    action.ID - ActionInfo::FIRST_OF_PETS, side, place);
  note(Closed);
  close();
}

void MenuPet::call() {
  constexpr float kBefore = 20;
  close();
  const Mirel& own = *Mirel::own();
  // The place is 20 units in front of the player, and half a turn is added to his angle so that
  // the pet faces him: 90 gives 270.
  if (focusPet_ && own.gameObj)
    GlobalService::gI().callPet(focusPet_->IDPlayer, focusPet_->IDpet, float(own.GetLookAngle() + 180),
                                own.GetPosition() + own.gameObj->forward() * kBefore);
}
