#include "client/world/MapLoader.h"

#include "client/base/MyTT.h"
#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/home/HouseInfo.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/ui/MsgPopup.h"
#include "client/ui/UIQuickMsgPopup.h"
#include "client/world/Arrival.h"
#include "client/world/Bus.h"
#include "client/world/CameraPlayer.h"
#include "client/world/ChairObj.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/MiniMapScr.h"
#include "client/world/Weather.h"
#include "engine/render/mergeMeshes.h"

using namespace engine;

static constexpr int8_t kServerModel = 3, kBuiltIn = 29;
static constexpr int kOverview = 15, kShops = 16, kDanceLobby = 18, kFirstRoom = 100, kFirstOfServer = 500;

static const At restart(Moment::RestartMap, [] { MapLoader::gI().clearData(); });

// It depends on where one comes from, not on the hour.
bool MapLoader::checkNightMap() const { return Load::gI().mapCurrent == kOverview; }

// --- What every map begins with

void MapLoader::begin() {
  Bus::gI().end();
  Load::gI().isLoadAllDynamicObj = true;
  Load::gI().ClearPlayerLeaveDance();
  if (Mirel* const own = Canvas::gI().mirel.get()) own->isDone = false;
}

void MapLoader::clearPeople() {
  Load::gI().removePlayer();
  if (Mirel* const own = Canvas::gI().mirel.get()) own->body.createBody(false);
}

void MapLoader::destroyMap() {
  Load& load = Load::gI();
  if (load.mapObject) load.mapObject->destroy();
  load.listChairs.clear();
  isChangeTexMap = isLoadDataMap_ = waitLoadMap_ = waitLoadOutView_ = false;
  asset_ = nullptr;
  floor_ = 0;
}

void MapLoader::setUp(int id) {
  Load& load = Load::gI();
  load.mapCurrent = id;
  if (load.mapObject) Arrival::gI().setColisionMap(id);
  load.hideArrowTarget();
  if (!isLoadDataMap_) MapPath::gI().Init(id);
}

// --- Parks, and maps of the server

void MapLoader::loadMap(int id) {
  begin();
  if (id == Load::gI().mapCurrent && id < kFirstRoom) return changeArea();
  clearPeople();
  loadMapData(id);
  setUp(id);
  if (id != kOverview) Bus::gI().loadBus(Bus::Arriving);
}

void MapLoader::loadMapSV(int id, Kind kind) {
  MsgPopup::gI().startWaiting();
  begin();
  if (id == Load::gI().mapCurrent) return changeArea();
  Load::gI().isBeachMap = kind.isBeach;
  clearPeople();
  loadMapData(kind.IDnightMap != 0 && checkNightMap() ? kind.IDnightMap : id);
  setUp(id);
  if (CameraPlayer* const camera = CameraPlayer::gI()) {
    camera->lockCamera = false;
    camera->canRotateCamera = kind.isRotate;
  }
}

void MapLoader::loadMapNight(int16_t IDnightMap) {
  if (IDnightMap != 0 && checkNightMap()) loadMapData(IDnightMap);
}

int MapLoader::serverModel(int id, bool isNight) const {
  if (id >= kFirstOfServer) return id;
  if (id == 2 || id == 3) return id + (isNight ? 600 : 500);
  return id < kFirstRoom ? HouseInfo::getMapInfo(id) : 0;
}

void MapLoader::loadMapData(int id) {
  const int model = serverModel(id, checkNightMap());
  destroyMap();
  if (model > 0) {
    placeOrWait(AssetManager::gI().GetAsset(kServerModel, model, true), "MapDynamic " + std::to_string(id));
    Load::gI().isChangeZone = false;
  }
  if (id < kFirstOfServer && !Load::gI().mapObject) loadBuiltIn(id);
  showSky(id == kOverview);
  if (id < kFirstOfServer && Load::gI().mapObject) Arrival::setPosMap(id);
}

void MapLoader::showSky(bool isShown) {
  constexpr float kScale = 4;
  auto& sky = Load::gI().skyFog;
  if (!isShown && sky) sky->destroy();
  if (!isShown || sky) return;
  sky = instantiate("map/skyFog");
  if (sky) sky->setLocalScale(kScale);
}

void MapLoader::loadBuiltIn(int id) {
  Load& load = Load::gI();
  std::string name = std::to_string(id);
  if (id > kFirstRoom) {
    const std::string house = std::to_string(id - kFirstRoom);
    load.mapObject = instantiate("map/house/" + house + name);
    if (load.mapObject) load.mapObject->name = "Map house " + house;
    return;
  }
  if (id == kShops && shopType == 15) name += "10";
  if (id == kShops && (shopType == 9 || shopType == 10)) name += std::to_string(shopType);
  if (id == kDanceLobby && load.isBeachMap) name += "B";
  if (id == kOverview && !Canvas::gI().isVX1) {
    constexpr int kCity = 1001;
    placeOrWait(AssetManager::gI().GetAsset(kServerModel, kCity, true), "Map 15");
  } else {
    place(AssetManager::gI().GetAsset(kBuiltIn, name, false), "Map " + std::to_string(id));
  }
  if (load.mapObject) load.isWaitDance = false;
}

bool MapLoader::place(const AssetPtr& asset, const std::string& name) {
  const TemplatePtr model = asset->HasData() ? asset->GetAssetNow() : nullptr;
  if (!model) return false;
  auto& map = Load::gI().mapObject;
  if (map) map->destroy();  // what stood in for it
  map = instantiate(*model);
  map->name = name;
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->map = map;
  if (const auto grid = asset->GetBytes("map" + name.substr(name.rfind(' ') + 1)))
    isLoadDataMap_ = MapPath::gI().Init(grid);
  return true;
}

void MapLoader::placeOrWait(const AssetPtr& asset, const std::string& name) {
  isChangeTexMap = !place(asset, name);
  asset_ = isChangeTexMap ? asset : nullptr;
}

// --- A model that was not there

void MapLoader::retry() {
  const int id = Load::gI().mapCurrent;
  if (!asset_ || asset_->error) {
    giveUp();
  } else if (floor_ != 0) {
    bringFloor(floor_);
    if (!isChangeTexMap) MsgPopup::gI().end();
  } else {
    placeOrWait(asset_, (id == kOverview ? "Map " : "MapDynamic ") + std::to_string(id));
    if (!isChangeTexMap) arrived();
  }
}

void MapLoader::arrived() {
  Load& load = Load::gI();
  const int id = load.mapCurrent;
  if (!isLoadDataMap_) MapPath::gI().Init(id);
  if (id < kFirstOfServer) Arrival::setPosMap(id);
  load.listChairs.clear();
  Arrival::gI().setColisionMap(id);
  for (const char* part : {"duong", "nha"})
    if (Object* const found = load.mapObject->find(part)) mergeMeshes(*found);
  if (CameraPlayer* const camera = CameraPlayer::gI(); camera && id == kOverview)
    camera->resetPosCamMiniMap();
  MsgPopup::gI().end();
}

// The player stays with what stood in for it, or stands on an empty place, and can leave it.
void MapLoader::giveUp() {
  isChangeTexMap = false;
  MsgPopup::gI().end();
  if (!Load::gI().mapObject) addQuickMsg(MyTT::CoLoiXayRa);
}

// --- The same map, and none

void MapLoader::changeArea() {
  MiniMapScr::gI().isFromMiniMap = false;
  Load& load = Load::gI();
  load.removeAllPlayer();
  load.hideArrowTarget();
  load.resetAllChair();
  if (Mirel* const own = Canvas::gI().mirel.get()) own->CancelAction();
  Weather::gI().clearWeatherTime();
}

void MapLoader::clearData() {
  destroyMap();
  Load::gI().mapCurrent = -1;
}
