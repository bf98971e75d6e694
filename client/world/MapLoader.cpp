#include "client/world/MapLoader.h"

#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/ui/MsgPopup.h"
#include "client/world/Arrival.h"
#include "client/world/CameraPlayer.h"
#include "client/world/ChairObj.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/Weather.h"

using namespace engine;

static constexpr int8_t kServerModel = 3, kBuiltIn = 29;
static constexpr int kOverview = 15, kFirstOfServer = 500;

static const At restart(Moment::RestartMap, [] { MapLoader::gI().clearData(); });

bool MapLoader::checkNightMap() const { return Load::gI().mapCurrent == kOverview; }

void MapLoader::begin() {
  Load::gI().isLoadAllDynamicObj = true;
  Load::gI().ClearPlayerLeaveDance();
  isLoadDataMap_ = false;
  if (Mirel* const own = Canvas::gI().mirel.get()) own->isDone = false;
}

static void clearPeople() {
  Load::gI().removePlayer();
  Weather::gI().reloadWeather();
  if (Mirel* const own = Canvas::gI().mirel.get()) own->body.createBody(false);
}

void MapLoader::loadMap(int id) {
  begin();
  if (id == Load::gI().mapCurrent && id < 100) return changeArea();
  clearPeople();
  loadMapData(id);
  setUp(id);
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

void MapLoader::setUp(int id) {
  Load& load = Load::gI();
  load.listChairs.clear();
  load.mapCurrent = id;
  if (load.mapObject) Arrival::gI().setColisionMap(id);
  load.hideArrowTarget();
  if (!isLoadDataMap_) MapPath::gI().Init(id);
}

// --- The model

void MapLoader::destroyMap() {
  if (Load::gI().mapObject) Load::gI().mapObject->destroy();
  Load::gI().mapObject = nullptr;
  isChangeTexMap = false;
}

void MapLoader::loadMapData(int id) {
  destroyMap();
  int model = id >= kFirstOfServer ? id : 0;
  if (id == 2 || id == 3) model = id + (checkNightMap() ? 600 : 500);
  if (model > 0) {
    place(AssetManager::gI().GetAsset(kServerModel, model, true), "MapDynamic " + std::to_string(id));
    isChangeTexMap = !Load::gI().mapObject;
    Load::gI().isChangeZone = false;
  }
  if (!Load::gI().mapObject && id < kFirstOfServer) {
    std::string name = std::to_string(id);
    if (id == 18 && Load::gI().isBeachMap) name += "B";
    place(AssetManager::gI().GetAsset(kBuiltIn, name, false), "Map " + std::to_string(id));
    Load::gI().isWaitDance = false;
  }
  if (Load::gI().mapObject && id < kFirstOfServer) Arrival::setPosMap(id);
}

void MapLoader::place(const AssetPtr& asset, const std::string& name) {
  const TemplatePtr model = asset->HasData() ? asset->GetAssetNow() : nullptr;
  if (!model) return;
  Object& map = instantiate(*model);
  const std::string id = name.substr(name.rfind(' ') + 1);
  map.name = name;
  Load::gI().mapObject = map;
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->map = map;
  if (const auto grid = asset->GetBytes("map" + id)) isLoadDataMap_ = MapPath::gI().Init(grid);
}

void MapLoader::retry() {}

void MapLoader::changeArea() {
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
