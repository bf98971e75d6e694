#pragma once
#include "client/data/IconPartInfo.h"
#include "client/data/tables/ParticleTable.h"
#include "client/data/tables/Records.h"

class MyAsset;
class MyImage;

// The tables that say no more than which pictures and models there are, and in which version; and the
// pictures that others name by their number.
class IconTables {
 public:
  using Ptr = std::shared_ptr<IconPartInfo>;

  // These two make a record for an id that they do not know: its picture may be there all the same.
  Ptr getIconPartInfo(int16_t id) const;
  Ptr getTextureParInfo(int16_t id) const;
  Ptr getTextureFaceInfo(int16_t id) const { return listTextureFace.find(id); }
  Ptr getIconClanInfo(int32_t id) const { return listIconCLanInfo.find(int16_t(id)); }

  // None until it has been loaded: ask again whenever it is to show.
  static std::shared_ptr<MyImage> getTexturePar(int32_t id);
  static std::shared_ptr<MyImage> getTextureIconHouse(int32_t id);
  static std::shared_ptr<MyAsset> getTextureParAsset(int32_t id);

  using List = Records<&IconPartInfo::ID>;
  List listIconPartInfo, listIconHouseInfo, listModelHouseInfo, listTextureFace, listTextureParticle,
      listIconCLanInfo;

  template <List IconTables::*list, int8_t kind>
  struct File : VersionFile {
    void publish() { IconTables::publish(*this, list, kind); }
  };
  using PartIcons = File<&IconTables::listIconPartInfo, IconPartInfo::TYPE_ICON_PART>;
  using HouseIcons = File<&IconTables::listIconHouseInfo, IconPartInfo::TYPE_ICON_HOUSE_ITEM>;
  using HouseModels = File<&IconTables::listModelHouseInfo, IconPartInfo::TYPE_MODEL_HOUSE_ITEM>;
  using FaceTextures = File<&IconTables::listTextureFace, IconPartInfo::TYPE_TEXTURE_FACE>;
  using ParticleTextures = File<&IconTables::listTextureParticle, IconPartInfo::TYPE_TEXTURE_PARTICLE>;
  using ClanIcons = File<&IconTables::listIconCLanInfo, IconPartInfo::TYPE_ICON_CLAN>;

 private:
  static void publish(const VersionFile& file, List IconTables::*list, int8_t kind);
};
