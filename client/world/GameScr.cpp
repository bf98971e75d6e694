/*
 * Brings the player into a room and runs the screen there. onJoin takes the server's answer, picks
 * the row for the room, loads and shows its map, then hands the other players to a task that
 * builds them one per frame. On the way out, doJoin leads through a portal; rememberDoor keeps a
 * spot, to which comeBack returns the player once. A zero posJoin means that no door is
 * remembered.
 */
#include "client/world/GameScr.h"

#include <algorithm>

#include "client/base/maps.h"
#include "client/characters/DelayedActions.h"
#include "client/characters/Mirel.h"
#include "client/net/Answer.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/net/ReconnectInfo.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/shell/ScreenManager.h"
#include "client/texts/connection.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/FadeScreen.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/Arrival.h"
#include "client/world/Bus.h"
#include "client/world/Load.h"
#include "client/world/MiniMapScr.h"
#include "client/world/Portals.h"
#include "client/world/Show.h"
#include "client/world/Taps.h"
#include "engine/core/Clock.h"
#include "engine/core/log.h"

using namespace engine;

static const At restart(Moment::RestartWorldScreen, [] { ScreenManager::gI().SetCurrent(&GameScr::gI()); });
static const At mapGone(Moment::RestartMap, [] { GameScr::gI().posJoin = Vec3(0); });
static const At left(Moment::RestartExit, [] { GameScr::gI().isExit = false; });

GameScr::GameScr() {
  objScreen = Hud::gI().objMainScr;
  IDscreen = 2;
  isEnableMenuLeft = isEnableMenuRight = isPaintMoney = isEnableMenuCar = isEnableChatTab = true;
  showsBubbles = isMeeting = true;
}

// --- What a room is

static RowTable<std::pair<int, int8_t>, GameScr::Row>& table() {
  // Made on first use, so statics of any file can add rows, whatever order they are initialised
  // in.
  static RowTable<std::pair<int, int8_t>, GameScr::Row> rows;
  return rows;
}

GameScr::Rooms::Rooms(std::initializer_list<Row> rows) {
  for (const Row& row : rows)
    table().add({row.room, row.typeMap}, "the room " + std::to_string(row.room), row, row.when);
}

// That of the very room, else of its kind.
static const GameScr::Row* rowOf(const GameScr::Join& join) {
  if (const auto* own = table().find({join.room, join.typeMap})) return own;
  // The last bound that fits wins, so the list has to rise; a room below all three takes row 0.
  // typeMap must match in either search.
  int first = 0;
  for (const int each : {maps::kFirstWaitingRoom, maps::kFirstWedding, maps::kFirstOfServer})
    if (join.room >= each) first = each;
  return table().find({first, join.typeMap});
}

static void showWorld(const GameScr::Join&) { GameScr::gI().showWorld(); }

static const GameScr::Rooms rooms{
    {0, [](GameScr::Join& join) { MapLoader::gI().loadMap(join.room); }, showWorld},
    {maps::kFirstOfServer, [](GameScr::Join& join) { MapLoader::gI().loadMapSV(join.room, join.kind); },
     showWorld},
    // Nobody is to be seen on the map of all places, which loads itself.
    {maps::kOverview, [](GameScr::Join& join) { join.players.clear(); },
     [](const GameScr::Join&) { MiniMapScr::gI().show(); }}};

// --- Coming in

void GameScr::onJoin(Join join) {
  const Orders::Asked* const asked = Answer::request();
  // The answer to a request that was called back is dropped here, before anything has changed.
  if (asked && asked->isRecalled && asked->where && asked->where->givesUpRooms) return;
  const MyScreen* const current = ScreenManager::gI().GetCurrent();
  const Row* const row = rowOf(join);
  // Checked ahead of the changes below, so after a refusal roomID and the objects are still those
  // of the old room.
  if (!row) return onRefused(MyTT::yeucauthatbai);
  if (current && current->isOnOwnMap) MsgPopup::gI().startWaiting();
  DynamicObjects& things = DynamicObjects::gI();
  // Has to compare before roomID is overwritten below; another board of the same room clears
  // nothing here.
  if (roomID != join.room) things.clearListDynamicObj();
  things.setListDynamicObj(join.objects);
  things.beginLoadDynamicObj = true;
  ReconnectInfo& last = ReconnectInfo::gI();
  last.JoinHandler = Canvas::PARK_TYPE;
  roomID = last.JoinParkRoom = join.room;
  boardID = last.JoinParkBoard = join.board;
  posJoinQuickPl = last.JoinParkPos = join.position;
  // Needs the list at this point, since load may clear it for the overview map and loadPlayerJoin
  // takes it away.
  Arrival::gI().begin(join.players, join.position);

  row->load(join);
  row->show(join);
  loadPlayerJoin(std::move(join.players));
  if (Mirel::own()) {
    Mirel::own()->resetAction();
    Mirel::own()->tag.destroyCircleDance();
    Mirel::own()->tag.destroyCircleWaitRoom();
  }
  Arrival::gI().settle();
  MsgPopup& view = MsgPopup::gI();
  // A map may go on loading after show, and the waiting view then has to stay.
  MapLoader::gI().isWaiting() ? view.startWaiting() : view.end();
  isChangeArea = false;
  DelayedActions::gI().startActionDelay();
}

// The player stays, whatever has been shown on the way out.
void GameScr::onRefused(const std::string& why) {
  if (MsgPopup::gI().isCurrent()) MsgPopup::gI().endNoWait();
  isChangeArea = Load::gI().isChangeZone = false;
  MiniMapScr::gI().forgetJoin();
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
  if (Mirel::own() && !Mirel::own()->gameObj) Mirel::own()->body.createBody(false);
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->setCamera(CameraPlayer::Type_Map);
  // Comes after setCamera, so that the view restored from the door has the last word.
  comeBack();
  setTopButton();
}

void GameScr::showChangeArea() {
  constexpr int kSecondWedding = 7;
  begin();
  if (posJoin != Vec3(0))
    comeBack();
  else if (roomID == kSecondWedding && Mirel::own())
    Arrival::gI().stand({-285, 0, 458});
}

void GameScr::rememberDoor() {
  if (!Mirel::own()) return;
  posJoin = Mirel::own()->GetPosition();
  roomOfDoor_ = roomID;
  // An old view must not go with a new door; without the map camera none is kept, and comeBack
  // restores just the spot.
  viewAtDoor_.reset();
  if (const CameraPlayer* const camera = CameraPlayer::gI();
      camera && camera->currentType == CameraPlayer::Type_Map)
    viewAtDoor_ = camera->view();
}

// From a shop or a room, to where it left, and as it was seen there. In any other place that means nothing.
void GameScr::comeBack() {
  // From the waiting rooms on, posJoin is kept, so the door outlasts a stay there.
  if (roomID >= maps::kFirstWaitingRoom || posJoin == Vec3(0) || !Mirel::own()) return;
  // Used up even if the room is another one: back in the room of the door, the player stands there
  // again, while arriving in a different one forgets it.
  const Vec3 left = std::exchange(posJoin, Vec3(0));
  if (roomID != roomOfDoor_) return;
  if (!Load::gI().isBeachMap) Arrival::gI().stand(left);  // there the way back leads to the gate
  if (CameraPlayer* const camera = CameraPlayer::gI(); camera && viewAtDoor_) camera->returnTo(*viewAtDoor_);
}

void GameScr::OnShow() {
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->lockCamera = false;
}

void GameScr::loadPlayerJoin(std::vector<PlayerJoin> players) {
  listPlayerJoin_ = std::move(players);
  // A, B, C becomes C, B, A, so that pop_back hands them out in the order received.
  std::reverse(listPlayerJoin_.begin(), listPlayerJoin_.end());
  run(buildPlayers());
  if (roomID >= maps::kFirstOfServer) standWhereTold();
}

// The map has sent it to its own place of arrival.
void GameScr::standWhereTold() { Arrival::gI().stand(posJoinQuickPl); }

void GameScr::forgetComing() {
  // Emptied before anybody is told, so the building task finds nothing left; those already taken
  // from the list aren't reported.
  for (const PlayerJoin& each : std::exchange(listPlayerJoin_, {})) reach(Moment::PlayerGone, each.ID);
}

Task GameScr::buildPlayers() {
  // With two joins in quick succession the first task holds 1 and the counter goes to 2, so the
  // first ends when it next wakes instead of taking from the new list.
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
  if (!Answer::mayOpen()) return;
  if (portal == "bus") return doJoinFadeOut(portal);
  // The portal is copied into the callback, which may run after doJoin has returned.
  FadeScreen::gI().startFadeIn([portal] { gI().doJoinFadeOut(portal); });
}

void GameScr::doJoinFadeOut(const std::string& portal) {
  const TouchCheck touch;
  Portals::take(portal);
}

bool GameScr::turnBack() { return (Mirel::own() && Mirel::own()->turnBack()) || FadeScreen::gI().giveUp(); }

bool GameScr::goBack() {
  const auto& leaveShow = Show::now().goBack;
  // Each is asked only if those before it declined, so a show is left last; its goBack may be
  // empty and is tested first.
  return MyScreen::goBack() || turnBack() || (leaveShow && leaveShow());
}

// To the map of all places.
static void leavePlace() {
  // Somebody still on an object is asked about leaving that first, and this press doesn't leave
  // the place.
  if (Mirel::own() && Mirel::own()->isOnDynamicObj) return Taps::askStopInteract();
  Bus::gI().end();
  if (Load::gI().mapCurrent != maps::kOverview) MsgPopup::gI().startWaiting();
  GameScr::gI().exit();
}

static const Hud::Buttons leave{{MyScreen::BT_EXIT, leavePlace}};

void GameScr::exit() {
  // Stays set until Moment::RestartExit.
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
  // Other indexes, or no player in focus, do nothing.
  if (focus && (index == 0 || index == 1)) ParkService::gI().doHitTo(focus->ID, index, Vec3(0), -1);
}
