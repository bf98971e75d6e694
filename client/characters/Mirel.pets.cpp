// What a person does with a pet: the pet leads.
#include "client/characters/Mirel.h"

#include "client/characters/rest.h"
#include "client/data/GameData.h"
#include "client/data/tables/PetTable.h"
#include "client/net/GlobalService.h"
#include "client/pets/Pet.h"

void Mirel::setActionWithPet(int16_t act, Pet& pet) {
  clearActionPet();
  const auto info = GameData::gI().pets->listPetActionInfo.find(act);
  if (!info || info->IDAnim2.empty()) return;  // the pet does it alone
  petOfAction_ = pet;
  actionWithPet_ = act;
  isWaitForAction = true;
  tellsPlace = isOwn() && IDChair == -1;
}

bool Mirel::isWith(const Pet& pet) const { return actionWithPet_ != 0 && petOfAction_.get() == &pet; }

bool Mirel::beginWith(const Pet& pet) {
  if (!isWith(pet) || !isWaitForAction) return true;
  const auto info = GameData::gI().pets->listPetActionInfo.find(actionWithPet_);
  if (!info || !clips.ReadyAnim(info->IDAnim2)) return false;
  isWaitForAction = false;
  isPlayer2 = isWaitAnim = true;
  action = actionWithPet_;
  nextAction = restAction(*this);
  return true;
}

void Mirel::clearActionPet() {
  if (actionWithPet_ == 0) return;
  if (isOwn() && petOfAction_)
    GlobalService::gI().clearInteractPet(petOfAction_->IDPlayer, petOfAction_->IDpet, IDmainPet);
  if (action == std::exchange(actionWithPet_, 0)) {
    nextAction = restAction(*this);  // who stands has forgotten his seat
    Stand();
    isWaitAnim = false;
  }
  petOfAction_ = nullptr;
  isWaitForAction = isPlayer2 = false;
}

// It ends with the clip, with the pet, and when it walks away. Others may join in.
void Mirel::playWithPet() {
  if (actionWithPet_ == 0) return;
  const bool isStill = isWaitForAction ? petOfAction_ && petOfAction_->isOnAction : action == actionWithPet_;
  if (!petOfAction_ || isWaitMove || !isStill) clearActionPet();
}
