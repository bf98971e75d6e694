/*
 * Copies some fields of an action beside its count, where kUnlimited means free, and asks for the
 * icon only when it is first wanted.
 */
#include "client/characters/MyActionInfo.h"

#include "client/data/ActionInfo.h"
#include "client/data/AssetManager.h"

MyActionInfo::MyActionInfo(const ActionInfo& info, int16_t count)
    : name(info.name),
      IDAction(info.ID),
      type(info.type),
      IDIcon(info.IDIcon),
      count(count),
      isFree(count == kUnlimited) {}

ImagePtr MyActionInfo::image() {
  if (!myAsset_) myAsset_ = AssetManager::gI().GetAsset(AssetKind::ActionIcon, IDIcon, true);
  return myAsset_->GetImage();
}
