// Rooms for dances and weddings, and houses.
#include "client/world/MapLoader.h"

#include "client/base/Res.h"
#include "client/base/maps.h"
#include "client/data/AssetManager.h"
#include "client/media/ARManager.h"
#include "client/shell/Canvas.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/Arrival.h"
#include "client/world/CameraPlayer.h"
#include "client/world/ChairObj.h"
#include "client/world/DarkScreen.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/Weather.h"
#include "engine/animation/Animation.h"
#include "engine/core/Clock.h"

using namespace engine;

static constexpr int kFloorWithSeats = 7;

// --- Waiting rooms

void MapLoader::loadMapWait(int id, bool isBack) {
  constexpr int kBeach = 100, kWithNight = 103;
  Load& load = Load::gI();
  const bool isNight = checkNightMap();
  begin();
  // The shift comes before the name is built, so the night model is chosen by the shifted id: room
  // 3 on the beach becomes 103 and takes "WD103", or "WD103N" at night.
  if (load.isBeachMap) id += kBeach;
  if (!isBack) clearPeople();
  destroyMap();
  const std::string name = "WD" + std::to_string(id) + (id == kWithNight && isNight ? "N" : "");
  place(AssetManager::gI().GetAsset(AssetKind::Place, name, true), "Map wait " + std::to_string(id));
  load.mapCurrent = id;
  // The result of place() is not looked at, so the map object is tested instead. The id and the
  // grid are set either way.
  if (load.mapObject) {
    const Vec2 at = maps::waitingRoomAt(id);
    load.mapObject->setPosition({at.x, Load::offsetY, at.y});
    Arrival::gI().setColisionMap(id);
  }
  MapPath::gI().Init(Res::ReadFile("/map" + name));
  load.isWaitDance = true;
}

// Places no model of its own: the seats are looked for in the map object that already stands, and
// the id serves for the grid alone.
void MapLoader::loadMapWaitWedding(int id) {
  Load& load = Load::gI();
  begin();
  load.listChairs.clear();
  if (load.mapObject) Arrival::gI().findSeats(kFloorWithSeats);
  DynamicObjects::gI().forgetSeats();
  Weather::gI().reloadWeather();
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->canRotateCamera = true;
  MapPath::gI().Init(id);
  load.isWaitDance = true;
}

// --- Floors

static void playAtTempo(Animation& clips, int bpm) {
  // The division drops the rest before the cast: 100 to 199 give speed 1, 200 gives 2, 0 to 99
  // give 0. A clip the model lacks is passed over.
  for (const char* name : {"thuong", "showtime"})
    if (ClipState* const clip = clips.clip(name)) clip->setSpeed(float(bpm / 100));  // whole numbers
}

// Ids below 300 are shifted to the floor's own range, ids from 300 on are taken as they are: 5
// becomes 105, or 205 on the beach, and in the evening 155 or 255.
bool MapLoader::updateLoadMapDance(int map, bool isBeachMap) {
  constexpr int kFirstFloor = 300, kEvening = 50, kEveningBegins = 19;
  if (ARManager::gI().isLoadAR) return true;  // no floor is seen
  if (map < kFirstFloor) map += isBeachMap ? 200 : 100;
  // Holds from 19:00 to midnight, and only if there is data for the evening floor; otherwise the
  // id of the day floor stays.
  if (gameClock().localTime().tm_hour >= kEveningBegins &&
      Res::CheckData(std::to_string(map + kEvening), int8_t(AssetKind::Scene)))
    map += kEvening;

  Load& load = Load::gI();
  destroyMap();
  const AssetPtr asset = AssetManager::gI().GetAsset(AssetKind::Scene, map, true);
  if (!place(asset, "Map wedding " + std::to_string(map))) {
    // The old map is gone by now, so the asset is kept to be waited for and the caller has to mark
    // the wait.
    asset_ = asset;
    return false;
  }
  if (map >= kFirstFloor) load.mapObject->setPosition(Vec3(0));
  if (auto* const clips = load.mapObject->get<Animation>()) playAtTempo(*clips, bpmMusic);
  load.mapObject->add<DarkScreen>().TimeChangeColor = 0.5f;
  load.isLoadAllDynamicObj = true;
  Arrival::gI().setColisionMap(kFloorWithSeats);
  return true;
}

void MapLoader::loadMapWedding(int id) {
  begin();
  clearPeople();
  bringFloor(id);
  Load::gI().mapCurrent = id;
}

// The floor is remembered by the id as given, without the evening's shift, and only while it is
// missing. The grid doesn't wait for the model.
void MapLoader::bringFloor(int id) {
  isChangeTexMap = !updateLoadMapDance(id, false);
  floor_ = isChangeTexMap ? id : 0;
  MapPath::gI().Init(id);
}

// --- Houses

void MapLoader::loadMapHouse(int index, int indexOut) {
  begin();
  clearPeople();
  destroyMap();
  AssetManager& assets = AssetManager::gI();
  mapAsset_ = assets.GetAsset(AssetKind::HouseModel, index, true);
  // Set even if the model is there at once: placing it is left to UpdateLoadMap.
  waitLoadMap_ = true;
  MapPath::gI().Init(index);  // unless the model brings its own
  Load::gI().mapCurrent = index;
  waitLoadOutView_ = indexOut > 0;
  if (waitLoadOutView_) outViewAsset_ = assets.GetAsset(AssetKind::HouseModel, indexOut, true);
}

void MapLoader::UpdateLoadMap() {
  Load& load = Load::gI();
  // A failed model, or a player who is back on the overview map, ends the wait before anything is
  // placed.
  if (waitLoadMap_ && (mapAsset_->error || load.mapCurrent == maps::kOverview)) {
    waitLoadMap_ = false;
    return giveUp();
  }
  if (waitLoadMap_) {
    if (!place(mapAsset_, "Map house " + std::to_string(load.mapCurrent))) return;
    waitLoadMap_ = false;
    load.mapObject->setPosition({maps::kHomeAt.x, Load::offsetY, maps::kHomeAt.y});
    load.hideArrowTarget();
    Arrival::gI().setColisionMap(load.mapCurrent);
    MsgPopup::gI().end();
  }
  // The view becomes a child of the house, so it can't be made before the house stands.
  if (!waitLoadOutView_ || !load.mapObject) return;
  // A view that fails is dropped quietly and the house stays, whereas a failed house model gives
  // up the whole map.
  waitLoadOutView_ = !outViewAsset_->error && load.mapCurrent != maps::kOverview;
  const TemplatePtr view =
      waitLoadOutView_ && outViewAsset_->HasData() ? outViewAsset_->GetAssetNow() : nullptr;
  if (!view) return;
  waitLoadOutView_ = false;
  load.outView = instantiate(*view, load.mapObject.get());
  load.outView->setLocalPosition(Vec3(0));
}
