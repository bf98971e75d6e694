/*
 * Shows the overview map and turns a tap on it into a journey. show() resets the state of the last
 * journey and loads the map; updateKey tells a tap from a drag, and click finds the object under
 * it by a ray. Its name sets the selection, and doJoin asks the server for the matching handler.
 * The answer comes back through the table of ways, which calls onJoin while isAsked is set, and
 * only then is the room or the house requested.
 */
#include "client/world/MiniMapScr.h"

#include <algorithm>
#include <cstdlib>

#include "client/base/layers.h"
#include "client/base/maps.h"
#include "client/home/FarmService.h"
#include "client/home/HouseScr.h"
#include "client/media/GGAnalyticsManager.h"
#include "client/net/GlobalLogicHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/shell/endTap.h"
#include "client/texts/overview.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/Arrival.h"
#include "client/world/CameraPlayer.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "client/world/Portals.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/WorldText.h"

using namespace engine;

// By the name of what is tapped; a room of -1 is the own home.
struct Destination {
  const char* name;
  int room;
};
// The selection holds a position in this list or else a room number: 0 to 5 are read as positions,
// so "mainStreet" is 3 and leads to room 11. A room number from the portals must not fall into
// that range.
static constexpr Destination kDestinations[]{{"cafe", 17},       {"fark", 13},    {"house", -1},
                                             {"mainStreet", 11}, {"airPort", 20}, {"prison", 4}};
static const At restart(Moment::RestartMap, [] {
  MiniMapScr& overview = MiniMapScr::gI();
  overview.forgetJoin();
});

// The player was refused and stays: no bus comes for the next way.
static const At refused(Moment::ViewEndsNow, [] {
  MiniMapScr& overview = MiniMapScr::gI();
  overview.isJoin = false;
  overview.isFromMiniMap = overview.IsCurrent();
});

// Looks without creating the screen: if it was never made, nothing can have been asked.
static bool isAsked() {
  const auto* const overview = singleIfMade<MiniMapScr>();
  return overview && overview->isAsked;
}
static bool isLeaving() {
  const auto* const world = singleIfMade<GameScr>();
  return world && world->isExit;
}
static void goOn() { MiniMapScr::gI().onJoin(); }

// Each handler type comes with what to do on its answer and the condition under which that answer
// is meant for this screen.
static const GlobalLogicHandler::GoesOn ways{
    {Canvas::PARK_TYPE, goOn, isAsked},
    {Canvas::HOUSE_TYPE, goOn, isAsked},
    {Canvas::GLOBAL_TYPE, [] { MiniMapScr::gI().show(); }, isLeaving}};

static void showNames() {
  // A missing map or sign is skipped, so a model needn't have all of these places.
  const auto& map = Load::gI().mapObject;
  const std::pair<const char*, std::string> names[]{
      {"fark", MyTT::congvien},    {"mainStreet", MyTT::phomuasam}, {"cafe", MyTT::quangtruong},
      {"mapsv21", MyTT::baibien},  {"house", MyTT::nhacuaban},      {"mapsv505", MyTT::nhapho},
      {"mapsv506", MyTT::daobupbe}};
  for (const auto& [place, name] : names)
    if (Object* const sign = map ? map->find("small/" + std::string(place) + "/marker/name") : nullptr)
      sign->need<WorldText>().setText(name);
}

MiniMapScr::MiniMapScr() { IDscreen = 16; }

void MiniMapScr::show() {
  GGAnalyticsManager::LogScreen("MINIMAP SCREEN");
  isFromMiniMap = true;
  // Clearing isExit also ends the leaving that the table of ways tests for.
  isJoin = isAsked = GameScr::gI().isExit = false;
  GameScr::gI().posJoin = Vec3(0);
  Arrival::gI().nameMap.clear();
  Canvas::gI().currentDialog = nullptr;
  IDmap = 0;
  BackgroundMusic::gI().isEnableMusic = true;
  MyScreen::show();
  MapLoader::gI().loadMap(maps::kOverview);
  // The signs are parts of the map object, so they can be named only after the map is loaded.
  showNames();
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->setCamera(CameraPlayer::Type_MiniMap_VX1);
  MsgPopup::gI().end();
  BackgroundMusic::gI().randomMusic();
}

// A press that moves the map chooses nothing, nor does one on what covers it, as the loading view does.
void MiniMapScr::updateKey() {
  constexpr int kStill = 9;
  Canvas& canvas = Canvas::gI();
  MyScreen::updateKey();
  // A press counts only if no popup is open when it begins. The release uses it up, so a release
  // without such a press does nothing.
  if (canvas.isPointerDown) isTran_ = !canvas.currentPopup;
  if (!canvas.isPointerClick || !std::exchange(isTran_, false)) return;
  endTap();
  // Each axis is tested alone: a shift of 9 is still a tap, 10 is a drag.
  if (std::abs(canvas.dx()) > kStill || std::abs(canvas.dy()) > kStill) return;
  click(canvas.mousePosition);
}

void MiniMapScr::click(Vec2 pixel) {
  constexpr float kFar = 10'000;
  const auto& camera = Main::gI().camera;
  // Only the ground layer is hit, so what is to be chosen must have its collider there.
  const auto hit = camera ? rayCast(camera->ray(pixel), kFar, layerMask(layers::Ground)) : std::nullopt;
  if (!hit) return;
  const TouchCheck touch;
  choose(hit->object->name);
}

// Portals are asked before the list. An unknown name returns early and leaves the earlier
// selection as it was.
void MiniMapScr::choose(const std::string& name) {
  if (const auto room = Portals::roomOf(name)) {
    selected = *room;
  } else {
    const auto found = std::ranges::find(kDestinations, name, &Destination::name);
    if (found == std::end(kDestinations)) return;
    selected = int32_t(found - std::begin(kDestinations));
  }
  doJoin();
}

// The initial selection of -1 is not the home: -1 marks the home as a room in the list, not as a
// position.
static bool isHome(int selected) {
  return selected >= 0 && size_t(selected) < std::size(kDestinations) && kDestinations[selected].room == -1;
}

void MiniMapScr::doJoin() {
  isJoin = isAsked = true;
  GlobalService::gI().doGetHandler(isHome(selected) ? Canvas::HOUSE_TYPE : Canvas::PARK_TYPE);
  MsgPopup::gI().startWaiting();
}

void MiniMapScr::forgetJoin() {
  isJoin = isAsked = false;
  isFromMiniMap = IsCurrent();
}

void MiniMapScr::onJoin() {
  // Cleared first, so that a second answer doesn't set off another journey.
  isAsked = false;
  if (isHome(selected)) {
    Load::gI().isChangeZone = false;
    FarmService::gI().getInfoHouse(0, -1);
    return;
  }
  // "prison" is position 5 and gives room 4, while a portal's 21 is passed on as room 21.
  const bool isListed = selected >= 0 && size_t(selected) < std::size(kDestinations);
  ParkService::gI().doJoin(isListed ? kDestinations[selected].room : selected, -1, Vec3(0));
}
