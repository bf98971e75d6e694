#include "client/data/GameData.h"

#include "client/data/AchievementTable.h"
#include "client/data/ActionTable.h"
#include "client/data/AnimTable.h"
#include "client/data/AssetVersions.h"
#include "client/data/CapchaImages.h"
#include "client/data/CarStyleTable.h"
#include "client/data/EmotionTable.h"
#include "client/data/GiftTable.h"
#include "client/data/HashtagTable.h"
#include "client/data/HouseItemTable.h"
#include "client/data/IconTables.h"
#include "client/data/ItemTable.h"
#include "client/data/JobTable.h"
#include "client/data/LoginDownloads.h"
#include "client/data/NickNameTable.h"
#include "client/data/PartTable.h"
#include "client/data/ParticleTable.h"
#include "client/data/PetTable.h"
#include "client/data/ProductTable.h"
#include "client/data/RaceCarTable.h"
#include "client/data/ShopTable.h"
#include "client/data/SongDownloads.h"
#include "client/data/SongTable.h"
#include "client/data/SuportShopTable.h"
#include "client/data/TableStore.h"
#include "client/data/TreeTable.h"
#include "client/data/UpgradeTable.h"
#include "engine/resources/Library.h"
#include "engine/templates/Template.h"

using std::make_unique;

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

GameData::~GameData() = default;

std::shared_ptr<engine::Template> GameData::objGender(int8_t gender) {
  auto& model = objGender_[gender == BOY ? BOY : GIRL];
  if (!model) model = engine::resources().load<engine::Template>(gender == BOY ? "Data/bbone" : "Data/gbone");
  return model;
}
