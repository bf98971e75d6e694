#include "client/world/GameScr.h"

#include <algorithm>

#include "client/characters/DelayedActions.h"
#include "client/characters/Mirel.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/net/ReconnectInfo.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/shell/ScreenManager.h"
#include "client/ui/BackgroundMusic.h"
#include "client/ui/FadeScreen.h"
#include "client/ui/Hud.h"
#include "client/ui/InfoPopup.h"
#include "client/ui/MsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "client/world/Load.h"
#include "client/world/MiniMapScr.h"
#include "client/world/Portals.h"
#include "client/world/Taps.h"
#include "client/world/loadingView.h"
#include "engine/core/Clock.h"
#include "engine/core/log.h"

using namespace engine;

static constexpr int kFirstRoom = 100, kFirstOfServer = 500;

static const At restart(Moment::RestartWorldScreen, [] { ScreenManager::gI().SetCurrent(&GameScr::gI()); });
static const At mapGone(Moment::RestartMap, [] { GameScr::gI().posJoin = Vec3(0); });
static const At left(Moment::RestartExit, [] { GameScr::gI().isExit = false; });

static Mirel* own() { return Canvas::gI().mirel.get(); }

GameScr::GameScr() {
  objScreen = Hud::gI().objMainScr;
  IDscreen = 2;
  isEnableMenuLeft = isEnableMenuRight = isPaintMoney = isEnableMenuCar = isEnableChatTab = true;
  showsBubbles = true;
}

// --- Coming in

void GameScr::onJoin(Join join) {
  ReconnectInfo& last = ReconnectInfo::gI();
  last.JoinHandler = Canvas::PARK_TYPE;
  roomID = last.JoinParkRoom = join.room;
  boardID = last.JoinParkBoard = join.board;
  posJoinQuickPl = last.JoinParkPos = join.position;

  if (roomID < kFirstOfServer)
    MapLoader::gI().loadMap(roomID);
  else
    MapLoader::gI().loadMapSV(roomID, join.kind);
  isChangeArea ? showChangeArea() : show();
  loadPlayerJoin(std::move(join.players));
  if (own()) {
    own()->resetAction();
    own()->tag.destroyCircleDance();
    own()->tag.destroyCircleWaitRoom();
  }
  MsgPopup& view = MsgPopup::gI();
  MapLoader::gI().isWaiting() ? view.startWaiting() : view.end();
  isChangeArea = false;
  DelayedActions::gI().startActionDelay();
}

// The player stays, whatever has been shown on the way out.
void GameScr::onRefused(const std::string& why) {
  if (MsgPopup::gI().isCurrent())
    MsgPopup::gI().endNoWait();
  else
    FadeScreen::gI().startFadeOut();
  isChangeArea = Load::gI().isChangeZone = MiniMapScr::gI().isJoin = false;
  InfoPopup::gI().startOK(why);
}

void GameScr::begin() {
  IDmap = int16_t(roomID);
  BackgroundMusic::gI().isEnableMusic = true;
  BackgroundMusic::gI().randomMusic();
  MyScreen::show();
}

void GameScr::show() {
  begin();
  if (own() && !own()->gameObj) own()->body.createBody(false);
  if (!Load::gI().isBeachMap) comeBack(true);
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->setCamera(CameraPlayer::Type_Map);
  setTopButton();
}

void GameScr::showChangeArea() {
  constexpr int kSecondWedding = 7;
  begin();
  if (posJoin != Vec3(0))
    comeBack(false);
  else if (roomID == kSecondWedding && own())
    placeOwn({-285, 0, 458});
}

// From a shop or a room, to about where it left.
void GameScr::comeBack(bool isTold) {
  constexpr float kAround = 10;
  if (roomID >= kFirstRoom || posJoin == Vec3(0) || !own()) return;
  const Vec3 left = std::exchange(posJoin, Vec3(0));
  const Vec3 at{gameClock().random(left.x - kAround, left.x + kAround), isTold ? 0 : left.y,
                gameClock().random(left.z - kAround, left.z + kAround)};
  placeOwn(at);
  if (isTold) ParkService::gI().doMove(at, float(own()->GetLookAngle()));
}

void GameScr::OnShow() {
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->lockCamera = false;
}

void GameScr::loadPlayerJoin(std::vector<PlayerJoin> players) {
  listPlayerJoin_ = std::move(players);
  std::reverse(listPlayerJoin_.begin(), listPlayerJoin_.end());
  run(buildPlayers());
  if (own() && roomID >= kFirstOfServer) placeOwn(posJoinQuickPl);
}

void GameScr::forgetComing() { listPlayerJoin_.clear(); }

Task GameScr::buildPlayers() {
  const int task = ++buildTask_;  // that of a newer room takes over
  while (task == buildTask_ && !listPlayerJoin_.empty()) {
    const PlayerJoin next = std::move(listPlayerJoin_.back());
    listPlayerJoin_.pop_back();
    guarded("a player of the room", [&] { onAnyJoin(next); });
    co_await endOfFrame();
  }
}

// --- Going on

void GameScr::doJoin(const std::string& portal) {
  if (portal == "bus") return doJoinFadeOut(portal);
  FadeScreen::gI().startFadeIn([portal] { gI().doJoinFadeOut(portal); });
}

void GameScr::doJoinFadeOut(const std::string& portal) {
  const TouchCheck touch;
  if (!Portals::take(portal)) FadeScreen::gI().startFadeOut();
}

void GameScr::exit() {
  isExit = true;
  const TouchCheck touch;
  GlobalService::gI().doGetHandler(Canvas::GLOBAL_TYPE);
}

// --- While it is current

void GameScr::updateKey() {
  MyScreen::updateKey();
  updateKeyListButton();
  updateKeyChatButton();
  Taps::updateKey();
}

void GameScr::update() {
  MyScreen::update();
  if (Load::gI().isLoadAllDynamicObj) DelayedActions::gI().updateActionDelay();
}

void GameScr::commandAction(int index) {
  const auto& focus = Load::gI().focusPlayer;
  if (focus && (index == 0 || index == 1)) ParkService::gI().doHitTo(focus->ID, index, Vec3(0), -1);
}
