/*
 * Fetches a table's picture on first use and holds on to its asset for later calls.
 */
#include "client/data/IconPartInfo.h"

#include "client/data/AssetManager.h"

std::shared_ptr<MyImage> IconPartInfo::image() {
  if (!myAsset) myAsset = AssetManager::gI().GetAsset(AssetKind(Type), ID, true);
  return myAsset->GetImage();
}
