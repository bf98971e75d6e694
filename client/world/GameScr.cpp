#include "client/world/GameScr.h"

#include <algorithm>

#include "client/characters/DelayedActions.h"
#include "client/characters/Mirel.h"
#include "client/data/ActionTable.h"
#include "client/data/GameData.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/ui/BackgroundMusic.h"
#include "client/ui/Hud.h"
#include "client/ui/MsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "client/world/Load.h"

using namespace engine;

static constexpr int kFirstWithFlags = 500;

GameScr::GameScr() {
  objScreen = Hud::gI().objMainScr;
  IDscreen = 2;
  isEnableMenuLeft = isEnableMenuRight = isPaintMoney = isEnableMenuCar = isEnableChatTab = true;
  showsBubbles = true;
}

// --- Coming in

void GameScr::onJoin(Join join) {
  roomID = join.room;
  boardID = join.board;
  posJoinQuickPl = join.position;
  if (roomID < kFirstWithFlags)
    MapLoader::gI().loadMap(roomID);
  else
    MapLoader::gI().loadMapSV(roomID, join.kind);
  show();
  listPlayerJoin_ = std::move(join.players);
  loadPlayerJoin();
  Mirel* const own = Canvas::gI().mirel.get();
  if (own) own->resetAction();
  if (!MapLoader::gI().isChangeTexMap) MsgPopup::gI().end();
  DelayedActions::gI().startActionDelay();
}

void GameScr::show() {
  IDmap = int16_t(roomID);
  BackgroundMusic::gI().isEnableMusic = true;
  BackgroundMusic::gI().randomMusic();
  MyScreen::show();
  Mirel* const own = Canvas::gI().mirel.get();
  if (own && !own->gameObj) own->body.createBody(false);
  if (CameraPlayer* const camera = CameraPlayer::gI()) {
    camera->setCamera(CameraPlayer::Type_Map);
    camera->lockCamera = false;
  }
}

void GameScr::loadPlayerJoin() {
  std::reverse(listPlayerJoin_.begin(), listPlayerJoin_.end());
  run(buildPlayers());
  Mirel* const own = Canvas::gI().mirel.get();
  if (own && roomID >= kFirstWithFlags) own->setPosition(posJoinQuickPl);
}

Task GameScr::buildPlayers() {
  const int task = ++buildTask_;  // a newer one takes over
  while (task == buildTask_ && !listPlayerJoin_.empty()) {
    const PlayerJoin next = std::move(listPlayerJoin_.back());
    listPlayerJoin_.pop_back();
    onAnyJoin(next);
    co_await endOfFrame();
  }
}

void GameScr::update() {
  MyScreen::update();
  if (Load::gI().isLoadAllDynamicObj) DelayedActions::gI().updateActionDelay();
}
