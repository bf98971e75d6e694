// Players look for a room to race in, and open one.
#include "client/earlier/raceLobby.h"

#include <list>

#include "client/base/maps.h"
#include "client/dance/DanceService.h"
#include "client/net/Cmd_Message.h"
#include "client/net/ParkMessageHandler.h"
#include "client/racing/RaceCreateRoomPopUp.h"
#include "client/racing/RaceFindRoomScreen.h"
#include "client/racing/RaceScr.h"
#include "client/racing/RaceService.h"
#include "client/racing/RaceWaitingRoomScr.h"
#include "client/shop/ShopScr.h"
#include "client/world/GameScr.h"
#include "client/world/loadingView.h"
#include "engine/core/log.h"
#include "engine/templates/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/RecycledList.h"
#include "server/racing/races.h"
#include "tests/engine/Files.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;
using Cmd = Cmd_Message;

namespace {

// Each path ends with a slash, so tests append only the name of the control.
const std::string kLobby = "/Canvas/PanelGeneral/RaceFindRoomScr/", kPopups = "/Canvas/PanelPopup/",
                  kInfo = kPopups + "InfoPopup/Bg/", kNew = kPopups + "RaceCreateRoomScr/";

struct RaceLobby : Play {
  RaceFindRoomScreen& lobby = RaceFindRoomScreen::gI();

  // Every test begins with the player Lan standing in the square, from where the lobby can be
  // entered.
  RaceLobby() {
    create("Lan");
    goTo(maps::kSquare);
  }
  void openRooms(int count) { server->command("raceRooms 1 " + std::to_string(count)); }
  void enterLobby(int rooms) {
    GameScr::gI().doJoin("racing");
    seeLobby(rooms);
  }
  // Waits until the lobby can be used, whichever way led there. The number of rooms must match
  // exactly, so after a room has closed a longer list from before isn't taken for the new one.
  void seeLobby(int rooms) {
    expect("wait 10 screen=RaceFindRoomScreen");
    expect("wait 10 popup=none");
    expect("step 15");  // it is bright again
    waitFor("the rooms", [&] { return lobby.Content->count() == rooms; });
  }
  // Rows count from 0 and rooms from 1, so row 1 is room 2 in a list that shows every room.
  void tapRoom(int row) { lobby.Content->cellOf(row)->need<Button>().press(); }
  // The tap gives the field the focus, and what is typed then goes there.
  void write(const std::string& field, const std::string& text) {
    expect("tap " + field);
    expect("type " + text);
  }
  // Reads the message, closes it and makes sure that the player is still in the lobby. A refused
  // request must not lead anywhere, and the next step can start from here.
  void isTold(const std::string& text) {
    expect("wait 5 popup=InfoPopup");
    EXPECT_EQ(expect("text " + kInfo + "Info"), text);
    expect("tap " + kInfo + "Bot/BtnRight");
    expect("wait 5 popup=none");
    EXPECT_TRUE(lobby.IsCurrent());
  }
  // Checks the board as well as the place, since all race rooms share one place and differ only by
  // their board.
  void isInRoom(int board) {
    arrive(server::kRaceRoom);
    EXPECT_EQ(GameScr::gI().boardID, board);
    EXPECT_TRUE(RaceWaitingRoomScr::gI().isThere());
  }
  // Hands the bytes straight to the handler, without a server, so that a test can choose contents
  // that its own server wouldn't send.
  static void deliver(int8_t command, Bytes bytes) {
    Message message(command, std::move(bytes));
    guarded("a message", [&] { ParkMessageHandler::gI().onMessage(message); });
  }
};

TEST_F(RaceLobby, leadsFromTheGateToTheMapOfAllPlaces) {
  const std::string gate = "/Map 17/racing";
  // Stands the player a little way off the gate, so that it can be tapped in the scene.
  placeOwn(scene().find(gate)->position() + Vec3(0, 0, 100));
  expect("step 60");
  expect("tap3d " + gate);
  // No rooms have been opened, so the list must show its note for an empty lobby.
  seeLobby(0);
  EXPECT_EQ(expect("active " + kLobby + "Bg/Empty"), "true");
  expect("tap " + kLobby + "BtnMess");
  expect("wait 5 screen=ChatScreen");
  // The chat was opened from the lobby, so going back must lead there again and not to the map.
  Canvas::gI().currentScreen()->goBack();
  expect("wait 5 screen=RaceFindRoomScreen");
  expect("step 2");

  expect("tap " + kLobby + "BackBtn");
  expect("wait 10 screen=MiniMapScr");
  expect("wait 10 popup=none");
  expect("tap3d /Map 15/small/fark");
  arrive(maps::kPark);
}

TEST_F(RaceLobby, isReachedFromTheStoreOfTheRaces) {
  openRooms(1);
  Bot minh("Minh");
  minh.enter(server->gamePort());
  minh.park.doJoinRaceRoom(server::kRaceRoom, 1, "", Vec3(0));
  minh.wait(Cmd::ME_JOIN_PARK);
  // "race" leads to the store, while the "racing" of enterLobby() leads to the lobby itself.
  GameScr::gI().doJoin("race");
  expect("wait 10 screen=ShopScr");
  expect("wait 10 popup=none");
  expect("step 5");
  expect("tap /Canvas/PanelDialog/RaceStoreScr/HideMirel/BtnHideMirel");
  seeLobby(1);
  // The store changes a few things while it is open. On the way to the lobby they must be undone:
  // the flag is cleared, the store is hidden and the player's figure is visible again.
  EXPECT_FALSE(ShopScr::gI().isNewCarShop);
  EXPECT_EQ(expect("active /Canvas/PanelDialog/RaceStoreScr"), "false");
  EXPECT_TRUE(Mirel::own()->gameObj->active());

  tapRoom(0);
  isInRoom(1);
  minh.wait(Cmd::MOVE_PARK);  // until then, others don't see who has come
}

TEST_F(RaceLobby, lockedRoomsAskForTheirPassword) {
  constexpr int kLocked = 5;
  openRooms(20);
  enterLobby(20);
  // Room 5 stands in row 4. Tapping a locked room opens a window for the password instead of
  // joining.
  tapRoom(kLocked - 1);
  write(kLobby + "LoginRoomScr/Bg/PassUI", "sun");
  expect("tap " + kLobby + "LoginRoomScr/Bg/BgBot/AcceptLoginRoomBtn");
  isTold("The password is wrong.");

  // With 20 rooms there is no 777, so the first search fails and leaves the player in the lobby.
  // The second finds room 5, and the right password lets him in.
  for (const char* number : {"777", "5"}) {
    expect("tap " + kLobby + "Bg/BGbottom/SearchBtn");
    write(kLobby + "SearchRoomScr/Bg/MaphongUI", number);
    write(kLobby + "SearchRoomScr/Bg/PassUI", "secret");
    expect("tap " + kLobby + "SearchRoomScr/Bg/BgBot/AcceptBtn");
    // Compared as a std::string, because == between two char pointers would compare addresses and
    // not the text.
    if (number == std::string("777")) isTold("There is no room with this number.");
  }
  isInRoom(kLocked);
}

TEST_F(RaceLobby, openRoomsAreJoinedByATapOrByChance) {
  openRooms(3);
  enterLobby(3);
  tapRoom(1);
  isInRoom(2);
  // Asking for the list also takes the player out of the room and back to the lobby.
  RaceService::gI().getListRoomRace();
  seeLobby(2);  // the room has closed behind its only guest
  // Rooms 1 and 3 are left, and quick play leads into room 1.
  expect("tap " + kLobby + "Bg/BGbottom/QuickPlay");
  isInRoom(1);
}

TEST_F(RaceLobby, whoPractisesNoLongerWantsTheRoomThatHeHasTapped) {
  openRooms(1);
  enterLobby(1);
  // The slow line keeps the answer to the first tap under way while the second tap already starts
  // the practice.
  delayLine(150);
  expect("tap " + kLobby + "Bg/ScrollView/Content/Row 0");
  expect("tap " + kLobby + "Bg/BGbottom/Practice");
  // Only when nothing is under way any more can the late answer no longer change the screen. If
  // the practice still shows then, the answer has been ignored.
  waitFor("all answers", [] { return !Session::Game().orders.areUnderWay(Orders::Kind::Opens); });
  EXPECT_TRUE(RaceScr::gI().IsCurrent());
  // The line is made fast again so that the rest doesn't depend on the delay.
  delayLine(0);
  RaceScr::gI().leave();
  RaceService::gI().getListRoomRace();
  seeLobby(0);  // he was there alone, and it has closed
}

TEST_F(RaceLobby, nobodyComesIntoAFullRoom) {
  constexpr int kMost = 6;
  openRooms(1);
  // In a list the bots keep their addresses while more are added, and they never have to be moved.
  std::list<Bot> guests;
  for (int i = 0; i < kMost; ++i) {
    Bot& guest = guests.emplace_back("Guest " + std::to_string(i));
    // Each guest waits for its own entry before the next one comes, so the room is surely full
    // when the player taps it.
    guest.enter(server->gamePort());
    guest.park.doJoinRaceRoom(server::kRaceRoom, 1, "", Vec3(0));
    guest.wait(Cmd::ME_JOIN_PARK);
  }
  enterLobby(1);
  tapRoom(0);
  isTold("This room is full.");
  // Destroying the last bot ends its visit and frees one place. The steps after it give the server
  // time to notice, and the same row can then be joined.
  guests.pop_back();
  expect("step 20");
  tapRoom(0);
  isInRoom(1);
}

TEST_F(RaceLobby, theFilterShowsOneModeOnly) {
  openRooms(20);
  enterLobby(20);
  const std::string filter = kPopups + "FilterRoomPopup/Bg/";
  expect("tap " + kLobby + "Bg/BGbottom/SortBtn");
  // Each tap goes on to the next mode, and two of them arrive at the one for teams. That leaves 10
  // of the 20 rooms.
  expect("tap " + filter + "ChedoBtn");
  expect("tap " + filter + "ChedoBtn");
  expect("tap " + filter + "BgBot/AcceptBtn");
  waitFor("the rooms for teams", [this] { return lobby.Content->count() == 10; });
  EXPECT_EQ(lobby.RaceMode, RaceRoomInfo::TEAM_RACE);

  // With -1 no mode is filtered out, so what remains is the filter by type. Of the three entries
  // only the one of type 1 is a room to race in.
  lobby.RaceMode = -1;
  RaceRoomInfo toRace, toDance;
  toRace.Type = 1;
  lobby.sortFilterListRoom({toDance, toRace, toDance});
  EXPECT_EQ(lobby.Content->count(), 1);
}

// Another server gives each a room of its own, and looks for it by that.
TEST_F(RaceLobby, cardsShowTheNumberThatOneSearchesBy) {
  // Each pair is a room and a board. The helper fills the list with them directly and returns the
  // numbers on the cards, joined by spaces.
  const auto numbersOf = [this](std::vector<std::pair<int, int>> places) {
    std::vector<RaceRoomInfo> rooms;
    for (const auto& [room, board] : places) {
      // Rooms of another type would be left out of the list, and their cells could not be read
      // below.
      rooms.emplace_back().Type = 1;
      rooms.back().IDRoom = room;
      rooms.back().IDBoard = board;
    }
    lobby.sortFilterListRoom(rooms);
    // The cells get their texts while the frames run, so the labels are read only after that.
    expect("step 2");
    std::string numbers;
    for (size_t i = 0; i < rooms.size(); ++i)
      numbers += lobby.Content->cellOf(int(i))->find("IdRoomUI")->need<Label>().text() + " ";
    return numbers;
  };
  // Both entries share room 120, so only the board can tell them apart and the card shows 1 and 2.
  EXPECT_EQ(numbersOf({{120, 1}, {120, 2}}), "1 2 ");
  // Here both have board 1, so the room's own number is shown instead.
  EXPECT_EQ(numbersOf({{121, 1}, {122, 1}}), "121 122 ");
  // A single entry has no other to be compared with. Its card must still show 122 and not the
  // board.
  EXPECT_EQ(numbersOf({{122, 1}}), "122 ") << "also when it is the last one";
}

TEST_F(RaceLobby, aNewRoomHasItsMapAndItsMode) {
  enterLobby(0);
  RaceCreateRoomPopUp& popup = RaceCreateRoomPopUp::gI();
  // The mark on a row shows which map is chosen at present.
  const auto isMarked = [&](int row) {
    return popup.contentSelectPU->cellOf(row)->find("Focus")->activeSelf();
  };
  expect("tap " + kLobby + "Bg/BGbottom/OderRoom");
  EXPECT_TRUE(isMarked(0)) << "one can go on at once";
  // Row 1 is chosen and the window closed without creating anything. When it opens again the
  // choice must still be there.
  popup.contentSelectPU->cellOf(1)->need<Button>().press();
  popup.close();
  expect("tap " + kLobby + "Bg/BGbottom/OderRoom");
  EXPECT_TRUE(isMarked(1)) << "it is still chosen";
  // Back to the first row, so the room is created with map 1: rows count from 0, maps from 1.
  popup.contentSelectPU->cellOf(0)->need<Button>().press();
  expect("tap " + kNew + "PickMap/BgBot/AcceptBtn");
  write(kNew + "SetRoomInfo/ThongtinphongUI/PassUI", "moon");
  // One tap changes the mode from the first one to teams, which the room must report below.
  expect("tap " + kNew + "SetRoomInfo/BgBot/Chedo/BtnMode");
  expect("tap " + kNew + "SetRoomInfo/BgBot/AcceptBtn");
  isInRoom(1);
  // The waiting room must know what the window has sent: the name comes from the map, and the
  // typed password makes the room a locked one.
  const RaceRoomInfo& room = RaceWaitingRoomScr::gI().InfoCurRoom;
  EXPECT_EQ(room.name, GameData::gI().raceCars->getRacingMap(1).nameMap);
  EXPECT_EQ(room.RaceMode, RaceRoomInfo::TEAM_RACE);
  EXPECT_TRUE(room.isPass);
}

TEST_F(RaceLobby, invitationsDoNotInterrupt) {
  Bot minh("Minh");
  // A service on the bot's own session, so these requests come from Minh and not from the player.
  RaceService races(minh.session);
  minh.enter(server->gamePort());
  minh.join(maps::kSquare);
  races.getListRoomRace();
  races.doCreateRoomRace("Lights", 1, "moon", 0);
  enterLobby(1);
  minh.park.doJoinRaceRoom(server::kRaceRoom, 1, "moon", Vec3(0));
  minh.wait(Cmd::ME_JOIN_PARK);

  const auto invite = [&] {
    DanceService(minh.session).requestPlayerToBoard(std::vector<int32_t>{Mirel::own()->ID});
  };
  // While the search window is open, an invitation must not put a popup over it.
  expect("tap " + kLobby + "Bg/BGbottom/SearchBtn");
  invite();
  expect("step 50");
  EXPECT_EQ(driver().state("popup"), "none");
  // Going back closes the search window. Minh then invites again, and this time the popup may
  // come.
  lobby.goBack();
  invite();
  expect("wait 5 popup=InfoPopup");
  EXPECT_EQ(expect("text " + kInfo + "Info"), "Minh invites you to a race. Do you want to join?");
  expect("tap " + kInfo + "Bot/BtnRight");
  // The room has the password "moon", yet the player is never asked for it: the invitation is
  // enough.
  isInRoom(1);
}

// Whoever says no to one, or comes too late for it, still has the other.
TEST_F(RaceLobby, ofTwoInvitationsNoneIsLost) {
  Bot minh("Minh"), nam("Nam");
  int board = 0;
  for (Bot* const host : {&minh, &nam}) {
    host->enter(server->gamePort());
    host->join(maps::kSquare);
    RaceService(host->session).getListRoomRace();
    RaceService(host->session).doCreateRoomRace("Lights", 1, "moon", 0);
    host->finish();
    // The rooms are numbered in the order in which they are created, so Minh is in 1 and Nam in 2.
    // After the loop board holds Nam's number.
    host->park.doJoinRaceRoom(server::kRaceRoom, ++board, "moon", Vec3(0));
    host->wait(Cmd::ME_JOIN_PARK);
  }
  enterLobby(2);
  // Both invitations are sent one after the other, and each host finishes before the next begins.
  // Minh's must therefore arrive first.
  for (Bot* const host : {&minh, &nam})
    DanceService(host->session).requestPlayerToBoard(std::vector<int32_t>{Mirel::own()->ID}), host->finish();
  expect("wait 5 popup=InfoPopup");
  // The second invitation has time to arrive here and must not replace the first on the screen.
  expect("step 50");
  EXPECT_EQ(expect("text " + kInfo + "Info"), "Minh invites you to a race. Do you want to join?");
  // Without Minh his room has nobody in it and closes. Saying yes to his invitation now comes too
  // late.
  server->command("drop Minh");
  expect("tap " + kInfo + "Bot/BtnRight");
  isTold("There is no such room.");
  // The second invitation appears once the first is settled and the message about the lost room is
  // closed.
  expect("wait 20 popup=InfoPopup");
  EXPECT_EQ(expect("text " + kInfo + "Info"), "Nam invites you to a race. Do you want to join?");
  expect("tap " + kInfo + "Bot/BtnRight");
  isInRoom(board);
}

TEST_F(RaceLobby, whatIsCutOffChangesNothing) {
  openRooms(3);
  enterLobby(3);
  // None of these messages can be read to the end as a valid one. They must leave no half-read
  // list and no half-filled room behind, so the three rooms and the untouched room info stay as
  // they were.
  deliver(Cmd::GET_LIST_ROOM_RACE, {0, 0, 2, 0, 120});
  deliver(Cmd::GET_LIST_ROOM_RACE, {1, 0, 120, 0, 1, 0});
  deliver(Cmd::GET_LIST_ROOM_RACE, {9});
  EXPECT_EQ(lobby.Content->count(), 3);
  EXPECT_EQ(RaceWaitingRoomScr::gI().InfoCurRoom, RaceRoomInfo());

  Bytes points{4, 0, 3};
  // Three points lie on a line at x 0, 3 and 10. Each takes 12 bytes, with x as the last byte of
  // the first four.
  for (const uint8_t x : {0, 3, 10}) points.insert(points.end(), {0, 0, 0, x, 0, 0, 0, 0, 0, 0, 0, 0});
  deliver(Cmd::GET_LIST_ROOM_RACE, std::move(points));
  // Holds the way that is left from each point to the last: 10 - 0, 10 - 3 and 10 - 10.
  EXPECT_EQ(RaceScr::gI().checkPointDis, (std::vector<float>{10, 7, 0}));
}

// Scenes of the earlier layout bring their own objects.
TEST_F(RaceLobby, theEarlierLayoutStillLeadsThere) {
  openRooms(1);
  enterLobby(1);
  Files files;
  // The controller finds its parts by name: the label through its attribute, the search button and
  // window by their paths. A button calls it through the class and method in onClick, so these
  // names must stay as the scenes have them.
  files.all["list.xml"] = R"(<Rect name="list"><RaceFindRoomController practice="Practice"/>
    <Label name="Practice"/><Button name="Play" onClick="RaceFindRoomController.QUICKPLAY"/>
    <Rect name="Bg"><Rect name="BGbottom"><Button name="SearchBtn"/></Rect></Rect>
    <Button name="SearchRoomScr" active="false"><InputField name="PassUI" text="old"/></Button></Rect>)";
  files.all["new.xml"] = R"(<Button name="new"><RaceCreateRoomSrc/><Rect name="Bg">
    <Label name="ThongtinphongUI"/></Rect></Button>)";
  Object* const layer = scene().find("/Canvas/PanelGeneral");
  Object& list = instantiate(*files.load<Template>("list"), layer);
  Object& window = instantiate(*files.load<Template>("new"), layer);
  // The template gives these labels no text, so it has to come from the controllers.
  EXPECT_EQ(list.find("Practice")->need<Label>().text(), "Practice");
  EXPECT_EQ(window.find("Bg/ThongtinphongUI")->need<Label>().text(), "Room info");
  // The window's root is itself a button, and pressing it closes the window.
  window.need<Button>().press();
  EXPECT_FALSE(window.activeSelf());

  list.find("Bg/BGbottom/SearchBtn")->need<Button>().press();
  EXPECT_TRUE(list.find("SearchRoomScr")->activeSelf());
  // The template starts with "old" in this field. Opening the search must clear what was typed
  // before.
  EXPECT_EQ(list.find("SearchRoomScr/PassUI")->need<InputField>().text(), "");
  list.find("SearchRoomScr")->need<Button>().press();
  EXPECT_FALSE(list.find("SearchRoomScr")->activeSelf());
  list.find("Play")->need<Button>().press();
  isInRoom(1);
}

}  // namespace
