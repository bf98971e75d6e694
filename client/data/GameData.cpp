/*
 * Builds the owner of the server's tables and of the parts that fetch them, and loads the two base
 * models of the characters on demand. The sub-objects are made together with GameData and live as
 * long as it does; other code reaches them through gI(). Their headers are included here so that
 * GameData.h can do with forward declarations.
 */
#include "client/data/GameData.h"

#include "client/data/AssetVersions.h"
#include "client/data/CapchaImages.h"
#include "client/data/LoginDownloads.h"
#include "client/data/SongDownloads.h"
#include "client/data/TableStore.h"
#include "client/data/tables/AchievementTable.h"
#include "client/data/tables/ActionTable.h"
#include "client/data/tables/AnimTable.h"
#include "client/data/tables/CarStyleTable.h"
#include "client/data/tables/EmotionTable.h"
#include "client/data/tables/GiftTable.h"
#include "client/data/tables/HashtagTable.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/JobTable.h"
#include "client/data/tables/NickNameTable.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/ParticleTable.h"
#include "client/data/tables/PetTable.h"
#include "client/data/tables/ProductTable.h"
#include "client/data/tables/RaceCarTable.h"
#include "client/data/tables/ShopTable.h"
#include "client/data/tables/SongTable.h"
#include "client/data/tables/SuportShopTable.h"
#include "client/data/tables/TreeTable.h"
#include "client/data/tables/UpgradeTable.h"
#include "engine/resources/Library.h"
#include "engine/templates/Template.h"

using std::make_unique;

// Members are made in the order in which the class declares them, whatever the order here. One
// left out of this list would stay null for good, as the pointers are const.
GameData::GameData()
    : tables(make_unique<TableStore>()),
      versions(make_unique<AssetVersions>()),
      loginDownloads(make_unique<LoginDownloads>()),
      songDownloads(make_unique<SongDownloads>()),
      parts(make_unique<PartTable>()),
      carStyles(make_unique<CarStyleTable>()),
      anims(make_unique<AnimTable>()),
      actions(make_unique<ActionTable>()),
      pets(make_unique<PetTable>()),
      particles(make_unique<ParticleTable>()),
      nickNames(make_unique<NickNameTable>()),
      emotions(make_unique<EmotionTable>()),
      icons(make_unique<IconTables>()),
      items(make_unique<ItemTable>()),
      hashtags(make_unique<HashtagTable>()),
      upgrades(make_unique<UpgradeTable>()),
      gifts(make_unique<GiftTable>()),
      shops(make_unique<ShopTable>()),
      suportShops(make_unique<SuportShopTable>()),
      trees(make_unique<TreeTable>()),
      products(make_unique<ProductTable>()),
      houseItems(make_unique<HouseItemTable>()),
      songs(make_unique<SongTable>()),
      raceCars(make_unique<RaceCarTable>()),
      jobs(make_unique<JobTable>()),
      achievements(make_unique<AchievementTable>()),
      capchaImages(make_unique<CapchaImages>()) {}

// Stands here because unique_ptr needs the complete types to delete them, and the header merely
// forward-declares them.
GameData::~GameData() = default;

std::shared_ptr<engine::Template> GameData::objGender(int8_t gender) {
  // Whatever is not BOY counts as a girl, so the index stays 0 or 1: a gender of 2 gives model 0.
  auto& model = objGender_[gender == BOY ? BOY : GIRL];
  // A load that gave nothing is tried again at the next call.
  if (!model) model = engine::resources().load<engine::Template>(gender == BOY ? "Data/bbone" : "Data/gbone");
  return model;
}
