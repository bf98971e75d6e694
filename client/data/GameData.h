#pragma once
#include <array>
#include <cstdint>
#include <memory>

#include "engine/core/Singles.h"

namespace engine {
class Template;
}

class AssetVersions;
class LoginDownloads;
class SongDownloads;
class TableStore;

class AchievementTable;
class ActionTable;
class AnimTable;
class CapchaImages;
class CarStyleTable;
class EmotionTable;
class GiftTable;
class HashtagTable;
class HouseItemTable;
class IconTables;
class ItemTable;
class JobTable;
class NickNameTable;
class PartTable;
class ParticleTable;
class PetTable;
class ProductTable;
class RaceCarTable;
class ShopTable;
class SongTable;
class SuportShopTable;
class TreeTable;
class UpgradeTable;

// What the server defines, and how far the client has come with fetching it. Each table has a header of its
// own, under the name of its class:
//
//   #include "client/data/tables/PartTable.h"
//   if (const auto part = GameData::gI().parts->getPart(id)) label.setText(part->name);
class GameData {
 public:
  static GameData& gI() { return engine::single<GameData>(); }
  GameData();
  ~GameData();

  static constexpr int32_t STEP_GETIP = 1, STEP_CONNECT = 2, STEP_CHECK_DATA = 3, STEP_DOWN_DATA = 4,
                           STEP_LOAD_DATA = 5, STEP_SELECT_SV = 6, STEP_LOGIN = 7, STEP_RECONNECT = 8;
  static constexpr const char* SK = "0";      // goes along with device and installation
  static constexpr int8_t GIRL = 0, BOY = 1;  // of animations and bones

  int32_t currentStepLogin = 0;
  bool isStart = true;  // the next answer "global reader" starts the check of the tables

  // The skeleton and placeholder body of girls and boys.
  std::shared_ptr<engine::Template> objGender(int8_t gender);

  const std::unique_ptr<TableStore> tables;
  const std::unique_ptr<AssetVersions> versions;
  const std::unique_ptr<LoginDownloads> loginDownloads;
  const std::unique_ptr<SongDownloads> songDownloads;

  // --- Characters
  const std::unique_ptr<PartTable> parts;
  const std::unique_ptr<CarStyleTable> carStyles;
  const std::unique_ptr<AnimTable> anims;
  const std::unique_ptr<ActionTable> actions;
  const std::unique_ptr<PetTable> pets;
  const std::unique_ptr<ParticleTable> particles;
  const std::unique_ptr<NickNameTable> nickNames;
  const std::unique_ptr<EmotionTable> emotions;

  // --- Things
  const std::unique_ptr<IconTables> icons;
  const std::unique_ptr<ItemTable> items;
  const std::unique_ptr<HashtagTable> hashtags;
  const std::unique_ptr<UpgradeTable> upgrades;
  const std::unique_ptr<GiftTable> gifts;
  const std::unique_ptr<ShopTable> shops;
  const std::unique_ptr<SuportShopTable> suportShops;

  // --- The home
  const std::unique_ptr<TreeTable> trees;
  const std::unique_ptr<ProductTable> products;
  const std::unique_ptr<HouseItemTable> houseItems;

  // --- What one can do
  const std::unique_ptr<SongTable> songs;
  const std::unique_ptr<RaceCarTable> raceCars;
  const std::unique_ptr<JobTable> jobs;
  const std::unique_ptr<AchievementTable> achievements;
  const std::unique_ptr<CapchaImages> capchaImages;

 private:
  std::array<std::shared_ptr<engine::Template>, 2> objGender_;
};
