/*
 * Runs the waiting room of a race, from joining it to handing over to RaceScr. join notes the
 * expected room and asks the server; the row in rooms then enters it, loads its map and shows the
 * screen. InfoCurRoom and indexStage_ hold the room and the chosen route, and the track view, the
 * chooser and the start all draw on them. Messages about the track and the start are read
 * completely into Track and Begins before their apply acts on this screen.
 */
#include "client/racing/RaceWaitingRoomScr.h"

#include "client/base/maps.h"
#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/chat/ChatPopups.h"
#include "client/dance/InviteFriendScr.h"
#include "client/data/GameData.h"
#include "client/data/LatePicture.h"
#include "client/data/tables/RaceCarTable.h"
#include "client/net/Answer.h"
#include "client/net/Cmd_Message.h"
#include "client/net/ParkMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/net/ReconnectInfo.h"
#include "client/net/TouchCheck.h"
#include "client/racing/RaceScr.h"
#include "client/racing/RaceService.h"
#include "client/shell/Main.h"
#include "client/texts/buttons.h"
#include "client/texts/racing.h"
#include "client/texts/refusals.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "engine/core/Loop.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Window<RaceWaitingRoomScr> window(
    "/Vok/RaceWaitRoomScr",
    {part("Top/BGRoomTitle/TypeRoom", &RaceWaitingRoomScr::typeRoomRace),
     part("Top/BtnInfo", &RaceWaitingRoomScr::btnProfile),
     part("Bottom/BGMusicBox/Stage", &RaceWaitingRoomScr::Stage),
     part("Bottom/BGMusicBox/Stage/Track", &RaceWaitingRoomScr::track),
     part("Bottom/BGMusicBox/Names/Map", &RaceWaitingRoomScr::txtMap),
     part("Bottom/BGMusicBox/Names/Track", &RaceWaitingRoomScr::txtTrack),
     part("Right/BtnRecord", &RaceWaitingRoomScr::btnRecord),
     part("Right/Btnchat", &RaceWaitingRoomScr::btnChat),
     part("SettingStage", &RaceWaitingRoomScr::SettingStage),
     part("SettingStage/Bg/Title", &RaceWaitingRoomScr::txtChoose),
     part("SettingStage/Bg/ScrollViewStage", &RaceWaitingRoomScr::listStage),
     part("SettingStage/Bg/Bot/BtnAcceptStage", &RaceWaitingRoomScr::btnAcceptStage)});

// --- Coming in

// From the lobby, which another screen may cover by now; its map tells. Or over from another such room.
static bool isFromLobby() {
  return Load::gI().mapCurrent == maps::kShops || RaceWaitingRoomScr::gI().isThere();
}

static const GameScr::Rooms rooms{{maps::kFirstWaitingRoom,
                                   [](GameScr::Join& join) {
                                     constexpr int kPaddock = 22;
                                     RaceWaitingRoomScr::gI().enter(join.room, join.board);
                                     Load::gI().isBeachMap = false;  // there is one for all
                                     MapLoader::gI().loadMapWait(kPaddock);
                                   },
                                   [](const GameScr::Join&) {
                                     RaceWaitingRoomScr::gI().show();
                                     RaceWaitingRoomScr::gI().standApart();
                                   },
                                   0, isFromLobby}};

void RaceWaitingRoomScr::join(const RaceRoomInfo& room, const std::string& pass) {
  if (Answer::isLate()) return;  // he has gone back
  // Noted before the request goes out, since takeRoom builds InfoCurRoom from it.
  expected = room;
  ReconnectInfo::gI().JoinParkPass = pass;
  const TouchCheck touch;
  ParkService::gI().doJoinRaceRoom(room.IDRoom, room.IDBoard, pass, Vec3(0));
}

// Whoever is moved into another room learns its map with the track, or races on that of before.
void RaceWaitingRoomScr::takeRoom(int32_t number, int32_t board) {
  const int32_t before = InfoCurRoom.Type;
  // Without the leading :: the name would find this method instead of the free function, and the
  // call would not compile.
  InfoCurRoom = ::takeRoom(expected, number, board);
  // Type 0 means that the map is not known. Coming from a room with map 2, the new one then keeps
  // 2 for now, and the false flag lets onSelectedTrack replace it.
  isMapKnown_ = InfoCurRoom.Type != 0;
  if (!isMapKnown_) InfoCurRoom.Type = before;
  indexStage_ = 1;  // until the host chooses
}

void RaceWaitingRoomScr::clearData() {
  WaitingRoom::clearData();
  // Otherwise a time noted in the last room could hold back a player's first popup in the next
  // one.
  racingUntil_.clear();
}

bool RaceWaitingRoomScr::make() {
  if (!build(window.make(*this, Main::gI().panelGeneral.get()))) return false;
  addPanel(SettingStage);
  btnAcceptStage.SetActionOnClick([this] { acceptStage(); });
  return true;
}

void RaceWaitingRoomScr::show() {
  // The window is made at the first show and kept. If it can't be built, the base class is not
  // asked to show anything.
  if (objScreen || make()) WaitingRoom::show();
}

void RaceWaitingRoomScr::InitUI() {
  txtRoomID->setText("P. " + std::to_string(InfoCurRoom.IDBoard));
  txtRoomName->setText(oneLine(InfoCurRoom.name));
  SettingStage->setActive(false);
  showTrack();
  showButtons();
}

// --- The track

void RaceWaitingRoomScr::showTrack() {
  const RacingRoute map = InfoCurRoom.map();
  const RacingRoute::Route route = map.getRoute(indexStage_);
  txtMap->setText(oneLine(map.nameMap));
  txtTrack->setText(oneLine(route.nameRoute));
  // With index 0 there is no icon to ask for. The texts change all the same, but the picture stays
  // as it was.
  if (map.indexMap != 0) Stage->SetImage(map.getIconMap());
  if (route.indexRoute != 0) track->SetImage(route.getIconRoute());
}

void RaceWaitingRoomScr::onSelectedTrack(int16_t route, int8_t map) {
  const RacingRoute told = GameData::gI().raceCars->getRacingMap(map);
  // The map of the message counts only while the room's own is unknown, and only if it has the
  // named route. The flag stays false, so a later message may still change the map.
  if (!isMapKnown_ && told.getRoute(route).indexRoute != 0) InfoCurRoom.Type = map;
  indexStage_ = route;
  // The message can come before the window is made. The route is kept then, and InitUI shows it.
  if (objScreen) showTrack();
}

void RaceWaitingRoomScr::doSetting_click() {
  txtChoose->setText(MyTT::chonmapdua);
  btnAcceptStage.SetText(MyTT::chapnhan);
  SettingStage->setActive(true);
  // Forgets the tap of an earlier opening, so that accepting without a new one sends nothing.
  tapped_.reset();
  listStage->show(InfoCurRoom.map().listRoute, &RacingRoute::Route::indexRoute,
                  [this](Object& card, const RacingRoute::Route& route) { fill(card, route); });
}

void RaceWaitingRoomScr::fill(Object& card, const RacingRoute::Route& route) {
  card.find("TxtName")->need<Label>().setText(oneLine(route.nameRoute));
  card.find("Track")->need<LatePicture>().SetImage(route.getIconRoute());
  // Until a card is tapped, the current route is marked. With route 1 chosen and a tap on 3, the
  // mark is on 3 alone, though indexStage_ stays 1 until it is accepted.
  card.find("Focus")->setActive(route.indexRoute == tapped_.value_or(indexStage_));
  // The click comes long after this call, so the lambda takes a copy of the id and not the
  // reference to the route.
  card.need<Button>().setOnClick([this, id = route.indexRoute] {
    tapped_ = id;
    listStage->refresh();
  });
}

void RaceWaitingRoomScr::acceptStage() {
  SettingStage->setActive(false);
  if (!tapped_) return;
  RaceService::gI().doSelectRouteRace(*tapped_);  // also the one that shows: the server may know of none yet
  indexStage_ = *tapped_;                         // only the others may be told
  showTrack();
}

// --- Who is there

// An invitation doesn't tell whether teams race. Single drivers may have empty ones.
void RaceWaitingRoomScr::onChangeStatus(const Status& status) {
  // When no teams are named the mode stays as it is; nothing here turns a team race back into a
  // solo one.
  if (status.namesTeams()) InfoCurRoom.RaceMode = RaceRoomInfo::TEAM_RACE;
  WaitingRoom::onChangeStatus(status);
}

// Whoever still drives is not really here.
void RaceWaitingRoomScr::showRacing(int32_t player) {
  constexpr int kSeconds = 3;
  const Mirel* const who = Load::gI().getMirel(player);
  // A player seen for the first time gets an entry of 0, which holds nothing back. As a reference,
  // it also takes the new time below.
  double& until = racingUntil_[player];
  if (!who || !who->hipObj || !IsCurrent() || loop().seconds() < until) return;
  // The pause is as long as the popup: shown at second 10, it can come again for the same player
  // from second 13 on. Calls in between are dropped, so they don't pile up.
  until = loop().seconds() + kSeconds;
  ChatPopups::gI().ShowChatPopup(
      {.content = "🏁 " + std::string(MyTT::racing), .follow = who->hipObj, .time = float(kSeconds)}, false);
}

void RaceWaitingRoomScr::showButtons() {
  WaitingRoom::showButtons();
  typeRoomRace->setSprite(RaceRoomInfo::iconOf(InfoCurRoom.RaceMode));
  // Pictures count one higher than teams: team 0 loads Btn_Team_1, and -1, no team, loads
  // Btn_Team_0.
  btnChangeTeam.SetSprite(loadSprite("NewUI/VX2/image/RaceScr/Btn_Team_" + std::to_string(own().team + 1)));
}

// --- Buttons

void RaceWaitingRoomScr::doplay_click() {
  // One button for two purposes: the host starts the race, everybody else switches between ready
  // and not ready.
  if (isHost()) return RaceService::gI().doStartRace();
  switchReady();
}

void RaceWaitingRoomScr::doguest_click() { InfoPopup::gI().startOK(MyTT::chucnangdangduocxaydung); }

void RaceWaitingRoomScr::doInviteFriend() {
  if (isHost()) InviteFriendScr::gI().show();
  // Sent for guests too; only the list of friends is for the host.
  RaceService::gI().addPlayerToBoardRace();
}

void RaceWaitingRoomScr::sendReady(bool isReady) { RaceService::gI().doReadyRace(isReady); }

void RaceWaitingRoomScr::changeStatus(bool plays, int team) {
  RaceService::gI().changeStatusRace(plays, team);
}

void RaceWaitingRoomScr::donextroom_click() {
  RaceService::gI().doQuickPlayArenaRace();
  MsgPopup::gI().startWaiting();
}

// --- Out

void RaceWaitingRoomScr::Start(int16_t route, std::vector<int32_t> racers, bool isTeam) {
  if (isStarting_ || RaceScr::running()) return;  // told again
  // The lambda owns its start data, as begin may call it only after this method has returned. The
  // map is read now, so a later change to InfoCurRoom doesn't reach this start.
  begin([start = RaceStart{
             .idMap = InfoCurRoom.Type, .idRoute = route, .racers = std::move(racers), .isTeam = isTeam}] {
    RaceScr::gI().Start(start);
  });
}

bool RaceWaitingRoomScr::isPlaying() const { return RaceScr::running() != nullptr; }

// Without a race, leave has nothing to give back, so this needs no check.
void RaceWaitingRoomScr::endPlay() { RaceScr::gI().leave(); }

void RaceWaitingRoomScr::leave() { RaceService::gI().getListRoomRace(); }

// --- What the server tells

namespace {

bool isInRoom() { return RaceWaitingRoomScr::gI().isThere(); }

struct Begins {
  // Members are initialized in the order of their declaration, so route must stay before racers:
  // the short is read first, then the byte that sizes the list. A byte of 3 makes three entries,
  // which the loop fills with three ids, and the mode follows them.
  explicit Begins(myReader& in) : route(in.ReadShort()), racers(in.ReadByte()) {
    for (int32_t& id : racers) id = in.ReadInt();
    isTeam = in.ReadByte() == RaceRoomInfo::TEAM_RACE;
  }
  // The list is moved out, so apply can be used only once for each message.
  void apply() { RaceWaitingRoomScr::gI().Start(route, std::move(racers), isTeam); }
  int16_t route;
  std::vector<int32_t> racers;
  bool isTeam;
};

struct Track {
  // The order of the members is the order of reading here as well.
  explicit Track(myReader& in) : route(in.ReadShort()), map(in.ReadSByte()) {}
  void apply() const {
    // The lambda takes a copy, so it doesn't depend on this object if it is called later. The
    // address is compared because hear may hand over another kind of waiting room.
    WaitingRoom::hear([told = *this](WaitingRoom& room) {
      if (&room == &RaceWaitingRoomScr::gI()) RaceWaitingRoomScr::gI().onSelectedTrack(told.route, told.map);
    });
  }
  int16_t route;
  int8_t map;
};

// A start counts only for whoever is in the room. The track is also taken while still in the
// lobby, since it may arrive before the room has been entered.
const ParkMessageHandler::Rows rows{{Cmd_Message::START_DANCE, reads<Begins>, isInRoom},
                                    {Cmd_Message::SELECTED_MUSIC_DANCE, reads<Track>, isFromLobby}};

}  // namespace

static const Showcase showcase("RaceWaitingRoomScr", [] {
  RaceWaitingRoomScr& screen = RaceWaitingRoomScr::gI();
  if (screen.isThere()) return;  // in a real one
  screen.InfoCurRoom.IDBoard = 12;
  screen.InfoCurRoom.name = "Sunday drivers";
  screen.InfoCurRoom.Type = 1;
  screen.InfoCurRoom.RaceMode = RaceRoomInfo::TEAM_RACE;
  screen.show();
});
