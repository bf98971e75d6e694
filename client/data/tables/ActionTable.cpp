/*
 * Answers who can play an action and which icon it has, and puts a newly read action table in
 * place. Publishing fills a fresh list first and then swaps it in whole, after which pets add
 * their own actions again.
 */
#include "client/data/tables/ActionTable.h"

#include <algorithm>

#include "client/data/AssetManager.h"
#include "client/data/AssetVersions.h"
#include "client/data/GameData.h"
#include "client/data/tables/AnimTable.h"
#include "client/data/tables/PetTable.h"

bool ActionInfo::canPlayAction(int16_t idBabyInfo) const {
  // A 0 in the list admits everyone: {0} fits any number, {3, 5} only those two, and an empty list
  // nobody.
  return std::ranges::any_of(listBabyCanPlay, [=](int16_t each) { return each == 0 || each == idBabyInfo; });
}

ImagePtr ActionInfo::image() const {
  const bool isPets = ID >= 1000;
  return AssetManager::gI()
      .GetAsset(isPets ? AssetKind::Picture : AssetKind::ActionIcon, IDIcon, true)
      ->GetImage();
}

void ActionTable::File::publish() {
  GameData& data = GameData::gI();
  Records<&ActionInfo::ID> fresh;
  for (ActionInfo& action : actions) {
    // An empty text, 0 and -1 all mean that there is no second animation, so the first one serves
    // for both.
    if (action.IDAnim2.empty() || action.IDAnim2 == "0" || action.IDAnim2 == "-1")
      action.IDAnim2 = action.IDAnim;
    data.versions->SetNewVersion(int8_t(AssetKind::ActionIcon), action.ID, action.imgVersion);
    if (action.IDIcon)
      data.versions->SetNewVersion(int8_t(AssetKind::ActionIcon), action.IDIcon, action.imgVersion);
    // Of several actions with the same ID the first one stays, though the versions above are noted
    // for each.
    if (!fresh.find(action.ID)) fresh.add(std::move(action));
  }
  // Runs after all actions are in, since it looks them up by ID; an effect for an unknown action
  // is skipped.
  for (const Effect& effect : effects)
    if (const auto action = fresh.find(effect.ID)) action->IDParticleNew = effect.IDParticleNew;
  data.actions->listActionInfo = std::move(fresh);

  // What others have added to the old list.
  data.pets->enterActions();
  if (data.anims->isStartLoadFullAnim) data.anims->AddAnim(false, true);
}
