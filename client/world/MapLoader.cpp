/*
 * Replaces the current map, or only its people when the same one is asked for again. A load runs
 * in a fixed order: begin(), clearPeople(), loadMapData() and then setUp(), which alone of these
 * sets mapCurrent, so until then it names the place one comes from. If the server's model isn't
 * there yet, isChangeTexMap stays set, a built-in map may stand in, and Load::update() calls
 * retry() at each step until arrived() or giveUp() ends it. The walk grid comes with the asset if
 * it has one, otherwise from MapPath by id.
 */
#include "client/world/MapLoader.h"

#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/home/HouseInfo.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/texts/refusals.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/Arrival.h"
#include "client/world/CameraPlayer.h"
#include "client/world/ChairObj.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/MiniMapScr.h"
#include "engine/render/mergeMeshes.h"

using namespace engine;

static const At restart(Moment::RestartMap, [] { MapLoader::gI().clearData(); });

// It depends on where one comes from, not on the hour.
bool MapLoader::checkNightMap() const { return Load::gI().mapCurrent == maps::kOverview; }

// --- What every map begins with

void MapLoader::begin() {
  reach(Moment::PlaceLeft);
  Load::gI().isLoadAllDynamicObj = true;
  Load::gI().isWaitDance = false;
  if (Mirel* const own = Mirel::own()) own->isDone = false;
}

// Runs before destroyMap(), because the own character may hang on a seat of the old map and has to
// be taken off it first.
void MapLoader::clearPeople() {
  reach(Moment::MapLeft);
  Load::gI().removePlayer();
  if (Mirel* const own = Mirel::own()) own->body.createBody(false);
}

void MapLoader::destroyMap() {
  Load& load = Load::gI();
  if (load.mapObject) load.mapObject->destroy();
  if (load.skyFog) load.skyFog->destroy();
  load.listChairs.clear();
  // Whatever was still awaited is dropped with the map, so retry() can't bring a model for a place
  // already left. mapCurrent stays as it was.
  isChangeTexMap = isLoadDataMap_ = waitLoadMap_ = waitLoadOutView_ = false;
  asset_ = nullptr;
  floor_ = 0;
}

void MapLoader::setUp(int id) {
  Load& load = Load::gI();
  // Set only after loadMapData(), because checkNightMap() reads the old value to see whether one
  // comes from the overview.
  load.mapCurrent = id;
  // Without a model there is nothing to set up yet; arrived() does it when the model comes.
  if (load.mapObject) Arrival::gI().setColisionMap(id);
  load.hideArrowTarget();
  if (!isLoadDataMap_) MapPath::gI().Init(id);
}

// --- Parks, and maps of the server

void MapLoader::loadMap(int id) {
  begin();
  // From kFirstWaitingRoom on, the same id is loaded anew instead.
  if (id == Load::gI().mapCurrent && id < maps::kFirstWaitingRoom) return changeArea();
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
  // Only the model is the night one. setUp() gets the plain id, so mapCurrent is the same by day
  // and by night.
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
  if (id >= maps::kFirstOfServer) return id;
  // Map 2 has model 502 by day and 602 by night, map 3 has 503 and 603. A result of 0 means that
  // the server has no model for the id.
  if (id == 2 || id == 3) return id + (isNight ? 600 : 500);
  return id < maps::kFirstWaitingRoom ? HouseInfo::getMapInfo(id) : 0;
}

void MapLoader::loadMapData(int id) {
  const int model = serverModel(id, checkNightMap());
  destroyMap();
  if (model > 0) {
    placeOrWait(AssetManager::gI().GetAsset(AssetKind::Scene, model, true),
                "MapDynamic " + std::to_string(id));
    Load::gI().isChangeZone = false;
  }
  // If the server's model isn't there yet, the built-in one stands in. This leaves isChangeTexMap
  // alone, so retry() keeps asking.
  if (id < maps::kFirstOfServer && !Load::gI().mapObject) loadBuiltIn(id);
  if (id == maps::kOverview) showSky();
  // The start place is set only on a model that stands; for one that comes later arrived() does
  // it.
  if (id < maps::kFirstOfServer && Load::gI().mapObject) Arrival::setPosMap(id);
}

void MapLoader::showSky() {
  constexpr float kScale = 4;
  auto& sky = Load::gI().skyFog;
  sky = instantiate("map/skyFog");
  if (sky) sky->setLocalScale(kScale);
}

void MapLoader::loadBuiltIn(int id) {
  Load& load = Load::gI();
  std::string name = std::to_string(id);
  if (id > maps::kFirstWaitingRoom) {
    const std::string house = std::to_string(id - maps::kFirstWaitingRoom);
    // The path joins the house number and the full id with nothing between them.
    load.mapObject = instantiate("map/house/" + house + name);
    if (load.mapObject) load.mapObject->name = "Map house " + house;
    return;
  }
  // Shop types 10 and 15 share one asset, with "10" after the id; type 9 has its own, and the
  // others use the plain id.
  if (id == maps::kShops && shopType == 15) name += "10";
  if (id == maps::kShops && (shopType == 9 || shopType == 10)) name += std::to_string(shopType);
  if (id == maps::kDanceLobby && load.isBeachMap) name += "B";
  place(AssetManager::gI().GetAsset(AssetKind::Place, name, false), "Map " + std::to_string(id));
}

bool MapLoader::place(const AssetPtr& asset, const std::string& name) {
  const TemplatePtr model = asset->HasData() ? asset->GetAssetNow() : nullptr;
  // Nothing has been touched so far, so a model that isn't there leaves the map that stands as it
  // is.
  if (!model) return false;
  auto& map = Load::gI().mapObject;
  if (map) map->destroy();  // what stood in for it
  map = instantiate(*model);
  map->name = name;
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->map = map;
  // The last word of the name is the key to the grid: "MapDynamic 7" looks for "map7".
  if (const auto grid = asset->GetBytes("map" + name.substr(name.rfind(' ') + 1)))
    isLoadDataMap_ = MapPath::gI().Init(grid);
  return true;
}

void MapLoader::placeOrWait(const AssetPtr& asset, const std::string& name) {
  isChangeTexMap = !place(asset, name);
  // Kept only while it is awaited, so that retry() can see whether loading it failed.
  asset_ = isChangeTexMap ? asset : nullptr;
}

// --- A model that was not there

void MapLoader::retry() {
  const int id = Load::gI().mapCurrent;
  // Nothing to wait for, or a failed load, ends the waiting; otherwise a floor is tried if one is
  // set, and if not the model itself.
  if (!asset_ || asset_->error) {
    giveUp();
  } else if (floor_ != 0) {
    bringFloor(floor_);
    if (!isChangeTexMap) MsgPopup::gI().end();
  } else {
    // By now the overview is left: whoever would have come by night finds the place as it is by day.
    const int model = serverModel(id, checkNightMap());
    placeOrWait(AssetManager::gI().GetAsset(AssetKind::Scene, model, true),
                "MapDynamic " + std::to_string(id));
    if (!isChangeTexMap) arrived();
  }
}

void MapLoader::arrived() {
  Load& load = Load::gI();
  const int id = load.mapCurrent;
  if (!isLoadDataMap_) MapPath::gI().Init(id);
  if (id < maps::kFirstOfServer) Arrival::setPosMap(id);
  load.listChairs.clear();
  Arrival::gI().setColisionMap(id);
  if (id >= maps::kFirstOfServer) GameScr::gI().standWhereTold();
  for (const char* part : {"duong", "nha"})
    if (Object* const found = load.mapObject->find(part)) mergeMeshes(*found);
  MsgPopup::gI().end();
}

// The player stays with what stood in for it, or stands on an empty place, and can leave it.
void MapLoader::giveUp() {
  // With the flag off, Load::update() gets past retry() again and people move on.
  isChangeTexMap = MiniMapScr::gI().isJoin = false;
  MsgPopup::gI().end();
  if (!Load::gI().mapObject) addQuickMsg(MyTT::CoLoiXayRa);
}

// --- The same map, and none

void MapLoader::changeArea() {
  MiniMapScr::gI().isFromMiniMap = false;
  Load& load = Load::gI();
  load.removeAllPlayer();
  load.hideArrowTarget();
  // The model stays, so its seats are emptied and not removed.
  load.resetAllChair();
  if (Mirel* const own = Mirel::own()) own->CancelAction();
  reach(Moment::BoardChanges);
}

void MapLoader::clearData() {
  destroyMap();
  // No map has this id, so the next load isn't taken for a change of area.
  Load::gI().mapCurrent = -1;
}
