/*
 * Turns version files into lists of icon records and fetches pictures by number. Each publish
 * builds a new list, reports its versions to AssetVersions and then replaces the old list whole.
 * The picture getters do not consult these lists; they go straight to AssetManager.
 */
#include "client/data/tables/IconTables.h"

#include "client/data/AssetManager.h"
#include "client/data/AssetVersions.h"
#include "client/data/GameData.h"

static IconTables::Ptr findOrMake(const IconTables::List& list, int16_t id, int8_t kind) {
  const auto found = list.find(id);
  // A made record is not entered in the list, so each call for an unknown id gives a new one, and
  // changes to it are not seen by the next caller.
  return found ? found : std::make_shared<IconPartInfo>(id, kind);
}

IconTables::Ptr IconTables::getIconPartInfo(int16_t id) const {
  return findOrMake(listIconPartInfo, id, IconPartInfo::TYPE_ICON_PART);
}
IconTables::Ptr IconTables::getTextureParInfo(int16_t id) const {
  return findOrMake(listTextureParticle, id, IconPartInfo::TYPE_TEXTURE_PARTICLE);
}

void IconTables::publish(const VersionFile& file, List IconTables::*list, int8_t kind) {
  GameData& data = GameData::gI();
  List fresh;
  for (const VersionFile::Asset& asset : file.assets) {
    fresh.add(IconPartInfo(asset.ID, kind))->version = asset.version;
    data.versions->SetNewVersion(kind, asset.ID, asset.version);
  }
  (*data.icons).*list = std::move(fresh);
}

AssetPtr IconTables::getTextureParAsset(int32_t id) {
  return AssetManager::gI().GetAsset(AssetKind::Picture, id, true);
}
ImagePtr IconTables::getTexturePar(int32_t id) { return getTextureParAsset(id)->GetImage(); }
ImagePtr IconTables::getTextureIconHouse(int32_t id) {
  return AssetManager::gI().GetAsset(AssetKind::HouseIcon, id, true)->GetImage();
}
