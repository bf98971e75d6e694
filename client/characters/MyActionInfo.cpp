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
  constexpr int8_t kActionIcon = 12;
  if (!myAsset_) myAsset_ = AssetManager::gI().GetAsset(kActionIcon, IDIcon, true);
  return myAsset_->GetImage();
}
