/*
 * Installs the pet table and adds the pets' actions to the general action table. Publishing shifts
 * the action ids into the pets' range before they are indexed, and calls enterActions last,
 * because that reads the new lists.
 */
#include "client/data/tables/PetTable.h"

#include <algorithm>

#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"

static constexpr int16_t kFirstAction = ActionInfo::FIRST_OF_PETS;

bool PetInfo::checkAction(int16_t action) const {
  return std::ranges::find(sizeAction, action) != sizeAction.end();
}

void PetTable::File::publish() {
  PetTable& table = *GameData::gI().pets;
  for (ActionInfo& action : actions) {
    action.ID = int16_t(action.ID + kFirstAction);
    // A second animation, if there is one, becomes the first.
    if (!action.IDAnim2.empty()) std::swap(action.IDAnim, action.IDAnim2);
  }
  table.listPetActionInfo = Records<&ActionInfo::ID>(std::move(actions));
  table.listPetInfo = Records<&PetInfo::IDInfo>(std::move(pets));
  table.listItemInfo = Records<&PetItemInfo::IDinfo>(std::move(items));
  table.babies_ = std::move(babies);
  table.enterActions();
}

void PetTable::enterActions() const {
  ActionTable& all = *GameData::gI().actions;
  for (const auto& action : listPetActionInfo)
    if (!all.getActionInfo(action->ID)) all.listActionInfo.add(action);
  for (const File::Babies& babies : babies_) {
    if (babies.canPlay.empty()) continue;
    // Babies' rows count from 0 too, so action 3 is looked up as kFirstAction + 3.
    if (const auto action = all.getActionInfo(int16_t(babies.action + kFirstAction)))
      action->listBabyCanPlay = babies.canPlay;
  }
}
