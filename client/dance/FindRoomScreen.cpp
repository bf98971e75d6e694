/*
 * Brings the player to the list of dance rooms, shows it, and leads on into a room or back to the
 * map. Passing a portal only sends the request and starts waiting; the screen is entered when the
 * answer reaches onListRoom, which filters the rooms and has a card filled for each. From a card
 * the way goes to the room, through a password if it has one. Load's isBeachMap, set on the way
 * in, decides where the back button leads.
 */
#include "client/dance/FindRoomScreen.h"

#include <array>

#include "client/base/maps.h"
#include "client/dance/CreateRoomPopUp.h"
#include "client/dance/DanceService.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/dance/danceNames.h"
#include "client/dance/stages.h"
#include "client/match/ReplayDanceScr.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Main.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/Portals.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Window<FindRoomScreen> window("/Vok/FindRoomScr",
                                           {part("RecordBtn", &FindRoomScreen::btnRecord)});

// --- The ways to it

static void enterList(bool isBeachMap) {
  // Stored now because BtnBack_Click reads it later to choose between beach and square.
  Load::gI().isBeachMap = isBeachMap;
  GameScr::gI().rememberDoor();
  DanceService::gI().getListRoom();
  MsgPopup::gI().startWaiting();
}

// "dance" looks at the current map to tell whether it is by the sea, while "danceSea" takes it as
// given. "arena" asks for no list but for a quick match, and leaves isBeachMap as it was.
static const Portals portals{{"dance", [] { enterList(maps::isAtSea(Load::gI().mapCurrent)); }},
                             {"danceSea", [] { enterList(true); }},
                             {"arena", [] {
                                GameScr::gI().rememberDoor();
                                DanceService::gI().doQuickPlayArena();
                                MsgPopup::gI().startWaiting();
                              }}};

// --- The list

FindRoomScreen::FindRoomScreen() : RoomListScreen(maps::kDanceLobby, CameraPlayer::Type_FindRom) {}

Object* FindRoomScreen::make() {
  Object* const made = window.make(*this, Main::gI().panelGeneral.get());
  btnRecord.SetActionOnClick([] { ReplayDanceScr::gI().show(); });
  return made;
}

std::vector<std::string> FindRoomScreen::modes() const {
  const auto names = danceModes();
  return {names.begin(), names.end()};
}

// Only asks again; the answer comes through onListRoom, where the filter in force by then is
// applied.
void FindRoomScreen::reload() { DanceService::gI().getListRoom(); }

void FindRoomScreen::onListRoom(std::vector<RoomInfo> rooms) {
  // A filter of -1 lets everything through, and a room must pass both: danceMode 1 with typeMode
  // -1 keeps the rooms of mode 1 in either style. The number removed tells showRooms whether the
  // filter held anything back.
  const size_t hidden = std::erase_if(rooms, [this](const RoomInfo& room) {
    return (danceMode != -1 && room.DanceMode != danceMode) || (typeMode != -1 && room.typeMode != typeMode);
  });
  enterScene();
  showRooms(std::move(rooms), hidden > 0, [this](Object& card, const RoomInfo& room) { fill(card, room); });
}

void FindRoomScreen::fill(Object& card, const RoomInfo& room) {
  // The ending is used for the style picture alone, as in Room_BB_vip; the places look the same in
  // all rooms.
  const std::string pictures = "NewUI/VX2/image/RoomDance/", vip = room.idImgVip != 0 ? "_vip" : "";
  const auto picture = [&](Object& object, const std::string& name) {
    object.need<Picture>().setSprite(loadSprite(pictures + name));
  };
  showWaitingRoom(card.find("Place")->need<Picture>(), room.Type);
  card.find("IdRoomUI")->need<Label>().setText(std::to_string(room.IDBoard));
  card.find("NameRoomUI")->need<Label>().setText(oneLine(room.name));
  card.find("lock")->setActive(room.isPass);
  card.find("vipIcon")->setActive(room.idImgVip != 0);
  // For other styles there is no picture to load, and the card keeps the one it has.
  const bool isKnown = room.typeMode == 0 || room.typeMode == 1;
  if (isKnown) picture(*card.find("Style"), (room.typeMode == 1 ? "Room_BB" : "Room_4K") + vip);
  Object& places = *card.find("Places");
  // Goes by the places on the card, not by the players: those beyond arrPlayer are hidden, and
  // entries beyond the places are not shown. A value of 0 gets Room_icx_BG, 1 gets Room_icx_B and
  // the rest Room_icx_G.
  for (size_t i = 0; i < places.children().size(); ++i) {
    Object& place = places.child(i);
    place.setActive(i < room.arrPlayer.size());
    if (!place.activeSelf()) continue;
    const int8_t who = room.arrPlayer[i];
    picture(place, who == 0 ? "Room_icx_BG" : who == 1 ? "Room_icx_B" : "Room_icx_G");
  }
  // The room is copied into the handler, as the reference may be gone by the time of the click.
  card.need<Button>().setOnClick([this, room] { Click(room); });
}

void FindRoomScreen::Click(const RoomInfo& room) {
  // Holds a copy of the room too, since the password is entered long after this returns.
  if (room.isPass)
    return askPassword(room.name, [room](const std::string& pass) { WaitingRoomScr::gI().join(room, pass); });
  // Stays alive to the end of the method, so the join is sent while it exists.
  const TouchCheck touch;
  joinByID(room.IDBoard);
}

void FindRoomScreen::joinByID(int number) { DanceService::gI().joinByID(number); }
void FindRoomScreen::quickPlay() { DanceService::gI().doQuickPlay(); }
void FindRoomScreen::openRoom() { CreateRoomPopUp::gI().start(); }

void FindRoomScreen::BtnBack_Click() {
  const TouchCheck touch;
  ParkService::gI().doJoin(Load::gI().isBeachMap ? maps::kBeach : maps::kSquare, -1, Vec3(0));
  MsgPopup::gI().startWaiting();
}

static const Showcase showcase("FindRoomScreen", [] {
  constexpr std::array kNames{"Everybody who likes the rain", "Dance fever", "Beginners", "Friday night",
                              "Slow songs only"};
  // Twenty invented rooms take the same way as the server's, filter included. Every fourth, from
  // the second on, has a password, so both ways of joining can be tried; the names, styles and
  // waiting rooms go round by remainder.
  std::vector<RoomInfo> rooms(20);
  for (size_t i = 0; i < rooms.size(); ++i) {
    RoomInfo& room = rooms[i];
    room.IDBoard = int32_t(i * 7 + 1);
    room.name = kNames[i % kNames.size()];
    room.isPass = i % 4 == 1;
    room.typeMode = i % 2, room.Type = int8_t(i % 5);
    room.arrPlayer = {1, 2, int8_t(i % 3), 0, 0, 0};
  }
  FindRoomScreen::gI().onListRoom(std::move(rooms));
});
