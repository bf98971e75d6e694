// Players meet in a room to dance, agree and start.
#include <list>

#include "client/dance/FilterRoomPopup.h"
#include "client/dance/FindRoomScreen.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/data/AssetVersions.h"
#include "client/earlier/danceLobby.h"
#include "client/net/Cmd_Message.h"
#include "client/net/ParkMessageHandler.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/Portals.h"
#include "engine/core/log.h"
#include "engine/templates/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/RecycledList.h"
#include "server/Reply.h"
#include "tests/engine/Files.h"
#include "tests/plays/Dancing.h"
#include "tests/plays/Relay.h"

using namespace engine;
using Cmd = Cmd_Message;

namespace {

// The prefixes end in a slash, so names are simply appended. kBox is built from kRoom, which
// therefore has to come before it.
const std::string kList = "/Canvas/PanelGeneral/FindRoomScr/", kRoom = "/Canvas/PanelGeneral/WaitRoomScr/",
                  kBox = kRoom + "Bottom/BGMusicBox/", kInfo = "/Canvas/PanelPopup/InfoPopup/Bg/";

// Lan plays with the real client, while Minh is a bot whose requests go straight to the server:
// minh is his connection and minhs the dance requests made over it. Most tests let him open a
// room, bring Lan in as his guest and compare what her client shows with what he has chosen or
// hears.
struct DanceRooms : Dancing {
  // The screen is a single object that outlives the rooms, so choices from an earlier room could
  // linger in it. Several tests below look for just that.
  WaitingRoomScr& room = WaitingRoomScr::gI();

  // Minh has to be connected and in a place before he can open a room.
  DanceRooms() {
    create("Lan");
    minh.enter(server->gamePort());
    minh.join(maps::kSquare);
  }
  // Tests wait for these values later: mode 2 has teams, level 2 shows up as newDoKho, stage 1 as
  // selectedMap and song 3 as musicSelected->ID. Whoever changes one here has to change those
  // waits, too.
  void openRoom(const char* password) {
    open({.song = 3, .style = 1, .level = 2, .mode = 2, .stage = 1}, password);
  }
  // Of one song the device has an old file.
  MusicInfo& comesOutNow() {
    // Takes the first song other than 3, as the rooms above use that one, so the list must hold
    // another. A new version number makes the device's file outdated, and the cleared flags let
    // the download begin again. The result refers to the entry in listMusic and is valid as long
    // as that is.
    const auto song = std::ranges::find_if(room.listMusic, [](auto& each) { return each->ID != 3; });
    GameData::gI().versions->SetNewVersion(Cmd::DATA_TYPE_MUSIC, std::to_string((*song)->ID), 99);
    (*song)->isDownloadMusic = (*song)->isStartDownload = false;
    return **song;
  }
  void isIn() {
    isInRoom();
    expect("step 2");
  }
  // Takes the next such message Minh hears and checks that it is about Lan: first her ID, then the
  // state. Each call uses one up, so two calls in a row read two changes.
  bool readiness() {  // as Minh is told of the player
    Message told = minh.wait(Cmd::READY_DANCE);
    EXPECT_EQ(told.r.ReadInt(), own());
    return told.r.ReadBool();
  }
  // Reads the text before closing the popup, and waits until it is gone so that the next tap
  // doesn't land on it.
  void isTold(const std::string& text) {
    expect("wait 5 popup=InfoPopup");
    EXPECT_EQ(expect("text " + kInfo + "Info"), text);
    expect("tap " + kInfo + "Bot/BtnRight");
    expect("wait 5 popup=none");
  }
};

TEST_F(DanceRooms, guestsAgreeWithTheHostUntilItStarts) {
  openRoom("moon");
  goToRooms();
  // The wrong password comes first. Its message must leave the list usable, since the room is
  // tapped anew for the second try.
  for (const char* password : {"sun", "moon"}) {
    tapRoom(0);
    expect("tap " + kList + "LoginRoomScr/Bg/PassUI");
    expect("type " + std::string(password));
    expect("tap " + kList + "LoginRoomScr/Bg/BgBot/AcceptLoginRoomBtn");
    // password is a char pointer, so one side is made a std::string; two pointers would be
    // compared by address and not by text.
    if (password == std::string("sun")) isTold("The password is wrong.");
  }
  isIn();
  // Four spots beyond the walls, two to each side. The path search must report that it doesn't
  // reach them.
  for (const Vec3& outside : {Vec3(118, 0, -82), {-118, 0, -82}, {118, 0, 100}, {-118, 0, 100}})
    EXPECT_FALSE(MapPath::gI().FindIEnum(Mirel::own()->GetPosition(), outside).reaches) << "out of the room";
  waitFor("the host's choice", [this] { return room.InfoCurRoom.DanceMode == 2 && room.newDoKho == 2; });
  EXPECT_EQ(expect("text " + kBox + "4KTitle"), "Bubbles");
  waitFor("the host's mark", [this] { return has(minh.id, &Tag::oHost); });
  // The song has to be on the device and the mark of the download gone before she can be expected
  // to say that she is ready.
  waitFor("the song", [this] { return room.musicSelected->ID == 3 && room.musicSelected->isDownload(); });
  waitFor("the end of the download", [] { return !has(own(), &Tag::oDownload); });

  // In a mode with teams nobody is ready without one: the first tap brings a message, and the same
  // tap counts after a team is chosen.
  expect("tap " + kBox + "BtnPlay");
  isTold("Pick a team first!");
  expect("tap " + kBox + "BtnChangeTeam");
  waitFor("a team", [] { return has(own(), &Tag::oTeam) && Mirel::own()->team == 0; });
  expect("tap " + kBox + "BtnPlay");
  hearReady();

  minhs.changeStatusDance(true, 2);
  minhs.doStart();
  minh.wait(Cmd::START_DANCE);
  expect("wait 20 screen=DanceScr");
  // Lan goes back before the dance is over. Afterwards her team must still be marked, but no
  // longer that she is ready.
  DanceScr::gI().backToRoom();
  minhs.doLoaded(2);
  waitFor("the way back", [] { return has(own(), &Tag::oTeam) && !has(own(), &Tag::oSS); });
  isIn();

  // With Minh's connection gone Lan becomes the host. She is then the last one in the room, so it
  // must vanish from the list when she leaves.
  minh.session.close();
  waitFor("another host", [] { return has(own(), &Tag::oHost); });
  expect("tap " + kRoom + "Top/BackBtn");
  expect("wait 10 screen=FindRoomScreen");
  waitFor("an empty list", [] { return FindRoomScreen::gI().Content->count() == 0; });
}

TEST_F(DanceRooms, oneWalksToTheEdgeOfEachAndBack) {
  // Bounds for how far from the middle one gets: less than 90 would mean that something stands in
  // the way, more than 146 that a wall is missing.
  constexpr float kNearWall = 90, kWall = 146;
  // Taken once and used in all the rooms below, so the player's figure must stay the same object
  // when the room changes. In this test the name also hides the function own().
  const Mirel& own = *Mirel::own();
  const auto walk = [&](Vec3 to) {
    // The goal lies far beyond the wall; nearestFree turns it into a place where one can stand, so
    // the walk ends at the edge.
    Mirel::own()->PrepairMove(MapPath::gI().nearestFree(own.GetPosition(), to));
    expect("step 5");
    waitFor("the end of the walk", [&] { return !own.isWaitMove; });
  };
  // Five types of rooms open from the square and four from the beach, nine in all.
  for (const auto& [lobby, rooms] : {std::pair(maps::kSquare, 5), {maps::kBeach, 4}})
    for (int type = 0; type < rooms; ++type) {
      goTo(lobby);
      GameScr::gI().doJoin("dance");
      seeRooms();
      DanceService::gI().doCreateRoom("Moonlight", type, "", 0);
      isIn();
      const Vec3 middle = Load::gI().mapObject->position(), start = own.GetPosition();
      // Gives 30, 120, 210 and 300 degrees: four directions at right angles, none of them along an
      // axis.
      for (float turn = 30; turn < 360; turn += 90) {
        const std::string where = Load::gI().mapObject->name + " towards " + std::to_string(turn);
        const Vec3 way = fromEuler({0, turn, 0}) * kForward;
        walk(middle + 300.f * way);
        // way has length 1, so the dot product is the distance covered in its direction. A
        // sidestep along the wall doesn't count.
        const float far = glm::dot(own.GetPosition() - middle, way);
        EXPECT_TRUE(far > kNearWall && far < kWall) << where << ": " << far;
        walk(start);
        EXPECT_LT(glm::distance(own.GetPosition(), start), 3) << where;
      }
    }
}

TEST_F(DanceRooms, theArenaLeadsFromRoomToRoomAndBack) {
  constexpr int kArena = 103;
  goTo(maps::kSquare);
  // Remembered because the way back from the arena must end near the place she left and not at
  // some entrance.
  const Vec3 before = Mirel::own()->GetPosition();
  GameScr::gI().doJoin("arena");
  arrive(kArena);
  isIn();
  const int32_t first = GameScr::gI().boardID;
  // He waits for the answer before asking again, so the second request comes from somebody who is
  // already in the arena. That leaves a second room for Lan's button to lead to.
  minhs.doQuickPlayArena();
  minh.wait(Cmd::ME_JOIN_PARK);
  minhs.doQuickPlayArena();  // into a room of his own
  minh.wait(Cmd::ME_JOIN_PARK);
  expect("tap " + kRoom + "Top/BtnNextRoom");
  // The number alone isn't enough: it may change before the screen of the room is back.
  waitFor("the next room", [&] { return GameScr::gI().boardID != first && room.IsCurrent(); });
  isIn();
  EXPECT_TRUE(Load::gI().getMirel(minh.id));
  expect("tap " + kRoom + "Top/BackBtn");
  arrive(maps::kSquare);
  EXPECT_LT(glm::distance(Mirel::own()->GetPosition(), before), 20);
}

TEST_F(DanceRooms, whoeverIsSentAwayCanGoOn) {
  minh.join(maps::kBeach);
  openRoom("");
  goTo(maps::kBeach);
  GameScr::gI().doJoin("dance");
  seeRooms();
  tapRoom(0);
  isIn();
  minh.park.requestKickPlayer(own());
  expect("wait 10 screen=FindRoomScreen");
  expect("wait 10 popup=none");
  // Minh's room is still open at the beach. Finding exactly it shows that whoever is sent away
  // returns to the list of the place she came from.
  EXPECT_EQ(FindRoomScreen::gI().Content->count(), 1) << "the rooms at the beach";
  goBackAndHome("WaitingRoomScr");
  EXPECT_EQ(expect("active " + kRoom), "false");
}

TEST_F(DanceRooms, nobodyKeepsTheMarksOfAnotherRoom) {
  openRoom("");
  goToRooms();
  tapRoom(0);
  isIn();
  // Minh says that he is downloading and then leaves, without ever taking it back. If Lan's client
  // kept that by his ID, the mark would show up again when he enters her room.
  minh.park.sendStatusDownload(true, 0);
  minh.join(maps::kSquare);
  waitFor("another host", [] { return has(own(), &Tag::oHost); });
  expect("tap " + kRoom + "Top/BackBtn");
  seeRooms();
  DanceService::gI().doCreateRoom("Moonlight", 0, "", 0);
  isIn();
  // Minh follows into the new room by its number, which the request takes with 16 bits.
  minh.park.doJoindDanceRoom(maps::kFirstWaitingRoom, int16_t(GameScr::gI().boardID), "", {});
  // A mark is also missing while he himself is, so the check below proves something just when his
  // figure and its marks are there.
  waitFor("Minh's marks", [this] {
    const Mirel* const guest = Load::gI().getMirel(minh.id);
    return guest && guest->tag.circleWaitRoom;
  });
  EXPECT_FALSE(has(minh.id, &Tag::oDownload));
}

TEST_F(DanceRooms, whereOneCannotGoOneIsToldAndGoesOn) {
  openRoom("moon");
  goToRooms();
  tapRoom(0);
  // The room closes while the window for its password is open, so the list she tapped is out of
  // date when she accepts.
  minh.session.close();
  expect("tap " + kList + "LoginRoomScr/Bg/PassUI");
  expect("type moon");
  expect("tap " + kList + "LoginRoomScr/Bg/BgBot/AcceptLoginRoomBtn");
  isTold("There is no such room.");

  expect("tap " + kList + "Bg/BGbottom/SearchBtn");
  expect("tap " + kList + "SearchRoomScr/Bg/MaphongUI");
  expect("type 777");
  expect("tap " + kList + "SearchRoomScr/Bg/BgBot/AcceptBtn");
  isTold("There is no room with this number.");

  server->command("danceRooms 45");
  // A std::list doesn't move its elements as it grows, so the references to the bots stay valid
  // and their connections stay open until the end of the test.
  std::list<Bot> guests;
  for (const char* name : {"An", "Binh", "Chi", "Dung", "Giang", "Hoa"}) {
    Bot& guest = guests.emplace_back(name);
    guest.enter(server->gamePort());
    // All six go into board 1, the room that the last tap of this test chooses. That is why it is
    // full by then.
    guest.park.doJoindDanceRoom(maps::kFirstWaitingRoom, 1, "", Vec3(0));
    guest.wait(Cmd::ME_JOIN_PARK);
  }
  const auto& list = *FindRoomScreen::gI().Content;
  // Drags the list from y 200 down to 800 and lets go, which asks for the rooms again. The steps
  // before the release let the list notice how far it was drawn.
  const auto pull = [this] {
    expect("press 0 1400 200");
    for (const char* y : {"300", "500", "800"}) expect("move 0 1400 " + std::string(y));
    expect("step 5");
    expect("release 0 1400 800");
  };
  pull();
  waitFor("the rooms", [&] { return list.count() == 45; });
  expect("step 100");
  pull();
  expect("step 100");
  const std::string log = server->command("log 1000");
  const std::string request = "Lan: GET_LIST_ROOM_DANCE";
  int requests = 0;
  // Counts how often the request stands in the log; starting again at at + 1 finds the next one.
  // Three means that neither scrolling nor waiting has asked in between.
  for (size_t at = log.find(request); at != log.npos; at = log.find(request, at + 1)) ++requests;
  EXPECT_EQ(requests, 3) << "on coming in, and for each pull";

  const auto push = [this] {
    for (const char* line : {"press 0 1400 900", "move 0 1400 500", "move 0 1400 200"}) expect(line);
    expect("release 0 1400 200");
    expect("step 50");
  };
  // The list keeps cells just for rows in view, so cellOf(44), the 45th row, is null until it is
  // scrolled there. The limit of 20 keeps a list that doesn't move from hanging the test.
  for (int i = 0; i < 20 && !list.cellOf(44); ++i) push();
  ASSERT_TRUE(list.cellOf(44));
  EXPECT_EQ(list.cellOf(44)->find("IdRoomUI")->need<Label>().text(), "45");

  const std::string filter = "/Canvas/PanelPopup/FilterRoomPopup/Bg/";
  expect("tap " + kList + "Bg/BGbottom/SortBtn");
  expect("tap " + filter + "ChedoBtn");
  expect("tap " + filter + "BgBot/AcceptBtn");
  // One tap on the button for the mode picks the rooms for singles, and 15 of the 45 remain.
  waitFor("the rooms for singles", [&] { return list.count() == 15; });
  RoomInfo forPairs;
  forPairs.DanceMode = 1;
  // Hands in a list whose single room has another mode than the filter. The text must then blame
  // the filter and not claim that there are no rooms.
  FindRoomScreen::gI().onListRoom({forPairs});
  EXPECT_EQ(expect("text " + kList + "Bg/Empty"), "Rooms are open, but your filter hides them.");

  // -1 lets rooms of all modes through, so the next pull shows all 45 again.
  FindRoomScreen::gI().danceMode = -1;
  pull();
  waitFor("all rooms", [&] { return list.count() == 45; });
  expect("step 100");
  tapRoom(0);
  isTold("This room is full.");
  EXPECT_EQ(driver().state("screen"), "FindRoomScreen");
}

// Whoever looked for a room of the other place would dance somewhere else than its host.
TEST_F(DanceRooms, townAndBeachHaveRoomsOfTheirOwn) {
  minh.join(maps::kBeach);
  open({.song = 3, .style = 0, .level = 0, .mode = 0});
  Bot hoa("Hoa");
  hoa.enter(server->gamePort());
  hoa.join(maps::kBeach);
  DanceService(hoa.session).getListRoom();
  hoa.wait(Cmd::GET_LIST_ROOM_DANCE);
  goToRooms();
  // Lan looks from the town while the room is at the beach, so the list, the search by number and
  // the quick search must all come back empty.
  EXPECT_EQ(FindRoomScreen::gI().Content->count(), 0);
  DanceService::gI().joinByID(board);
  isTold("There is no room with this number.");
  DanceService::gI().doQuickPlay();
  isTold("No room is free just now. Create one!");
  minhs.addPlayerToBoard();
  Message free = minh.wait(Cmd::ADD_PLAYER_TO_BOARD);
  // Of those who are free Minh is offered just one, Hoa. Lan is free as well but in the other
  // place.
  EXPECT_EQ(free.r.ReadByte(), 1);
  EXPECT_EQ(free.r.ReadInt(), hoa.id);

  // A gate in the town leads by its number to the beach all the same: then it is the beach.
  RoomInfo byNumber;
  // joinByID above was refused with the same board. Here the number of the room goes along, and
  // that says which place is meant.
  byNumber.IDRoom = number;
  byNumber.IDBoard = board;
  room.join(byNumber, "");
  isIn();
  EXPECT_TRUE(Load::gI().isBeachMap);
  expect("tap " + kRoom + "Top/BackBtn");
  seeRooms();
  // The way back leads to the list of the beach, where Minh's room stands, although she had come
  // from the town.
  EXPECT_EQ(FindRoomScreen::gI().Content->count(), 1);

  const struct {
    int map;
    const char* gate;
    bool isBeach;
  } cases[] = {{maps::kSquare, "dance", false},  {maps::kSquare, "danceSea", true},
               {maps::kAirport, "dance", true},  {maps::kBeach, "dance", true},
               {maps::kAirport, "arena", false}, {maps::kBeach, "arena", false}};
  for (const auto& [map, gate, isBeach] : cases) {
    // Sets the place directly instead of travelling there, as just the choice made by the gate is
    // tested. From the square "dance" stays in town, while from the airport and the beach the same
    // gate means the beach.
    Load::gI().mapCurrent = map;
    Portals::take(gate);
    EXPECT_EQ(Load::gI().isBeachMap, isBeach) << gate << " on " << map;
  }
}

TEST_F(DanceRooms, aListThatComesLateCallsNobodyBack) {
  openRoom("");
  goToRooms();
  // Minh leaves his room, so the list that is on its way will be empty while the one on display
  // still shows a room. That makes its arrival visible.
  minh.join(maps::kSquare);
  delayLine(150);
  FindRoomScreen::gI().reload();
  // She goes on to another screen while the answer is delayed. When the list comes in, it may be
  // stored but must not bring its screen back.
  expect("tap " + kList + "RecordBtn");
  expect("wait 5 screen=ReplayDanceScr");
  expect("step 50");
  EXPECT_EQ(driver().state("screen"), "ReplayDanceScr");
  expect("key back");
  EXPECT_EQ(driver().state("screen"), "FindRoomScreen");
  EXPECT_EQ(FindRoomScreen::gI().Content->count(), 0) << "it has come all the same";
}

TEST_F(DanceRooms, anOwnRoomBeginsEasyWhateverWasDancedInAnother) {
  openRoom("");
  goToRooms();
  tapRoom(0);
  isIn();
  // The leftovers have to be there first: without level 2 and stage 1 from Minh's room the zeros
  // at the end would prove nothing.
  waitFor("the host's choice", [this] { return room.newDoKho == 2 && room.selectedMap == 1; });
  expect("tap " + kRoom + "Top/BackBtn");
  seeRooms();
  DanceService::gI().doCreateRoom("Moonlight", 0, "", 0);
  isIn();
  EXPECT_EQ(room.newDoKho, 0);
  EXPECT_EQ(room.selectedMap, 0);
}

TEST_F(DanceRooms, aChangeOfModeEndsTheTeams) {
  openRoom("");  // for two teams
  goToRooms();
  tapRoom(0);
  isIn();
  minhs.changeStatusDance(true, 2);
  waitFor("his team", [this] { return has(minh.id, &Tag::oTeam); });
  // Mode 0 has no teams, and mode 2 brings them back at once. The room looks as before, but the
  // teams chosen earlier must be gone.
  for (const int mode : {0, 2}) minhs.doSelectedMusic(3, 0, 0, 0, mode);
  waitFor("the modes", [this] { return room.isGroup() && !has(minh.id, &Tag::oTeam); });
  // Lets some more time pass, in case a message still on its way puts the mark back.
  expect("step 20");
  EXPECT_FALSE(has(minh.id, &Tag::oTeam));
  EXPECT_EQ(expect("active " + kBox + "BtnChangeTeam"), "true");
}

TEST_F(DanceRooms, aSongThatCannotBeHadKeepsNobodyWaiting) {
  openRoom("");
  goToRooms();
  tapRoom(0);
  isIn();
  waitFor("the song", [this] { return room.musicSelected->ID == 3 && room.musicSelected->isDownload(); });
  waitFor("the end of its download", [] { return !has(own(), &Tag::oDownload); });
  const MusicInfo& missing = comesOutNow();
  // From here on command -15 stays unanswered, so the download that begins next can't succeed and
  // has to be given up by the client itself.
  server->command("ignore -15");
  minhs.doSelectedMusic(missing.ID, 0, 0, 0, 0);
  waitFor("the download", [] { return has(own(), &Tag::oDownload); });
  waitFor("its end", [] { return !has(own(), &Tag::oDownload); });
  // After the failure a song that she does have must be enough to be ready again.
  minhs.doSelectedMusic(3, 0, 0, 0, 0);
  waitFor("the song of before", [this] { return room.musicSelected->ID == 3; });
  expect("tap " + kBox + "BtnPlay");
  hearReady();
}

TEST_F(DanceRooms, whoeverLacksTheSongStaysBehind) {
  openRoom("");
  goToRooms();
  tapRoom(0);
  isIn();
  const MusicInfo& missing = comesOutNow();
  server->command("ignore -15");
  minhs.doSelectedMusic(missing.ID, 0, 0, 0, 0);
  waitFor("the download", [] { return has(own(), &Tag::oDownload); });
  expect("frame 2");  // the server knows it too
  minhs.doStart();
  // The match starts without her. She lands in the list instead of waiting for a song that doesn't
  // come.
  expect("wait 10 screen=FindRoomScreen");
}

TEST_F(DanceRooms, oneMakesFacesThereAndLooksAtOtherScreens) {
  openRoom("");
  goToRooms();
  tapRoom(0);
  isIn();
  expect("tap " + kRoom + "Right/BtnEmoji");
  // The menu fills itself after the tap, so its first entry is waited for before it is tapped.
  expect("wait 5 active " + kRoom + "Right/MenuEmoji/Bg/ScrollView/Content/Item: 0");
  expect("step 3");
  expect("tap " + kRoom + "Right/MenuEmoji/Bg/ScrollView/Content/Item: 0");
  EXPECT_EQ(minh.wait(Cmd::MIREL_FEEL).r.ReadInt(), own());
  EXPECT_EQ(expect("active " + kRoom + "Right/MenuEmoji"), "false");

  for (const auto& [button, screen] :
       {std::pair("BtnProfile", "ProfileScr"), {"BtnMess", "ChatScreen"}, {"BtnQuest", "QuestSrc"}}) {
    expect("tap " + kRoom + "Top/" + button);
    expect("wait 5 screen=" + std::string(screen));
    // Each of the three screens lies over the room. Going back must lead into the room again and
    // not to the list or out to the square.
    Canvas::gI().currentScreen()->goBack();
    isIn();
  }
  EXPECT_TRUE(room.isThere());
}

TEST_F(DanceRooms, whoOpensHisWardrobeIsNotReady) {
  openRoom("");
  goToRooms();
  tapRoom(0);
  isIn();
  waitFor("the song", [this] { return room.musicSelected && room.musicSelected->isDownload(); });
  expect("tap " + kBox + "BtnChangeTeam");
  expect("step 60");
  expect("tap " + kBox + "BtnPlay");
  // Minh may have heard earlier messages that say she isn't ready. They are skipped until the one
  // that belongs to this tap arrives.
  while (!readiness()) {
  }
  expect("tap " + kRoom + "Top/BtnProfile");
  expect("wait 5 screen=ProfileScr");
  expect("tap /Canvas/PanelGeneral/ProfileScr/MenuChucNang/ListBtnTab/Content/BtnTab_2");
  expect("wait 5 screen=InventoryScr");
  // The next message after "ready" must take it back. Nothing but the opening of the wardrobe has
  // happened in between.
  EXPECT_FALSE(readiness());
  minhs.doStart();
  expect("step 100");
  // The start passes her by: since she isn't ready, she is not torn out of the wardrobe.
  EXPECT_EQ(driver().state("screen"), "InventoryScr");
}

// --- With another server

TEST_F(DanceRooms, whatIsToldOnceOfSomebodyHoldsUntilHeLeaves) {
  goToRooms();
  DanceService::gI().doCreateRoom("Moonlight", 0, "", 2);
  isIn();
  waitFor("the song", [this] { return room.musicSelected && room.musicSelected->isDownload(); });
  // Relay stands in for a server that behaves differently. What says returns for a command is
  // heard in place of the original message, nothing at all if it is empty, and tell sends a
  // message of its own.
  Relay relay;
  relay.says[Cmd::CHANGE_STATUS_DANCE] = [](BytesView) { return Relay::Said{}; };
  std::list<Bot> guests;
  for (const char* name : {"An", "Binh", "Chi"}) {
    Bot& guest = guests.emplace_back(name);
    guest.enter(server->gamePort());
    guest.park.doJoindDanceRoom(maps::kFirstWaitingRoom, int16_t(GameScr::gI().boardID), "", {});
    waitFor("a guest", [&] { return Load::gI().getMirel(guest.id); });
  }
  // The host stands in no row, and who stands in none has changed nothing.
  const auto tell = [&](std::vector<int32_t> ready, std::vector<int32_t> red) {
    server::Reply status(Cmd::CHANGE_STATUS_DANCE);
    status.i(own()).b(int(ready.size()));
    for (const int32_t id : ready) status.i(id).z(true).z(true);
    if (!red.empty()) status.b(int(red.size()));
    for (const int32_t id : red) status.i(id);
    if (!red.empty()) status.b(0);
    relay.tell(status.command, status.payload());
  };
  const int32_t an = guests.front().id, binh = std::next(guests.begin())->id, chi = guests.back().id;
  tell({binh}, {an, binh, chi});
  // An was named as a member and leaves without another status message, so the client has to free
  // his place by itself before Lan's button looks for a team.
  guests.front().join(maps::kSquare);
  waitFor("a free place", [&] { return !Load::gI().getMirel(an); });
  expect("tap " + kBox + "BtnChangeTeam");
  waitFor("the request", [this] { return lastRequest().find("CHANGE_STATUS_DANCE") != std::string::npos; });
  EXPECT_NE(lastRequest().find("team=1"), std::string::npos) << lastRequest();

  // Neither message names everybody: the first gives Lan a team, the second makes Chi ready. What
  // was told of the others before must hold, so Binh is still ready and all three still have a
  // team.
  tell({}, {own()});
  tell({chi}, {});
  for (const int32_t id : {own(), binh, chi}) EXPECT_TRUE(has(id, &Tag::oTeam));
  for (const int32_t id : {binh, chi}) EXPECT_TRUE(has(id, &Tag::oSS));
  expect("tap " + kBox + "BtnPlay");
  waitFor("the start", [this] { return server->command("log 5").find("START_DANCE") != std::string::npos; });
}

TEST_F(DanceRooms, whoIsMovedIntoAnotherRoomIsAGuestThere) {
  minh.join(maps::kBeach);
  openRoom("");
  goToRooms();
  Relay relay;
  // Replaces the answer for the rest of the test, so the later move to Minh's room is announced
  // twice as well. The second announcement must not undo what the first has set up.
  relay.says[Cmd::ME_JOIN_PARK] = [](BytesView data) {  // twice
    return Relay::Said{{Cmd::ME_JOIN_PARK, data}, {Cmd::ME_JOIN_PARK, data}};
  };
  DanceService::gI().doCreateRoom("Moonlight", 0, "", 0);
  isIn();
  waitFor("his mark", [] { return has(own(), &Tag::oHost); });
  EXPECT_EQ(room.InfoCurRoom.name, "Moonlight");
  Bot an("An");
  an.enter(server->gamePort());
  an.park.doJoindDanceRoom(maps::kFirstWaitingRoom, int16_t(GameScr::gI().boardID), "", {});
  waitFor("a guest", [&] { return Load::gI().getMirel(an.id); });

  // Here the message names a room to go to, Minh's at the beach, so Lan changes rooms without
  // having asked. She must lose the mark of the host, the guest she had and the town.
  relay.tell(Cmd::KICK_PLAYER, server::Reply(Cmd::KICK_PLAYER).s(number).s(board).s3({}).payload());
  waitFor("the other host", [this] { return has(minh.id, &Tag::oHost); });
  EXPECT_FALSE(Load::gI().getMirel(an.id)) << "he has stayed behind";
  EXPECT_TRUE(Load::gI().isBeachMap);
  waitFor("the song", [this] { return room.musicSelected->ID == 3 && room.musicSelected->isDownload(); });
  // Minh's room has teams, unlike the one she came from. She can choose one and be ready, which
  // shows that the rules of the new room apply to her.
  minhs.changeStatusDance(true, 2);
  expect("tap " + kBox + "BtnChangeTeam");
  waitFor("a team", [] { return has(own(), &Tag::oTeam); });
  expect("tap " + kBox + "BtnPlay");
  hearReady();
  minhs.doStart();
  expect("wait 20 screen=DanceScr");
}

TEST_F(DanceRooms, behindAnotherSongOneSaysReadyAnew) {
  openRoom("");
  goToRooms();
  tapRoom(0);
  isIn();
  waitFor("the song", [this] { return room.musicSelected->ID == 3 && room.musicSelected->isDownload(); });
  expect("tap " + kBox + "BtnChangeTeam");
  waitFor("a team", [] { return has(own(), &Tag::oTeam); });
  expect("tap " + kBox + "BtnPlay");
  hearReady();
  // The fourth argument is the level, which arrives as newDoKho: first 1, then 0. The song stays
  // the same, so each wait recognises its choice by the level.
  minhs.doSelectedMusic(3, 0, 1, 1, 2);
  waitFor("the choice", [this] { return room.newDoKho == 1; });
  expect("step 20");
  EXPECT_TRUE(has(own(), &Tag::oSS)) << "ours keeps him ready";

  Relay relay;
  // From now on the client hears no status after a choice, so it has to drop the readiness on its
  // own.
  relay.says[Cmd::CHANGE_STATUS_DANCE] = [](BytesView) { return Relay::Said{}; };
  minhs.doSelectedMusic(3, 0, 1, 0, 2);
  waitFor("the next choice", [this] { return room.newDoKho == 0; });
  // Discards what Minh has heard so far, or the first call of readiness() would read a message
  // from before the new choice.
  minh.heard();
  relay.says[Cmd::READY_DANCE] = [](BytesView) { return Relay::Said{}; };  // only the others hear of it
  // The first tap must say true. Had the old readiness been kept, it would be taken back and the
  // first message would be false. As her own client doesn't hear the answer, the mark has to
  // follow the tap.
  for (const bool isReady : {true, false}) {
    expect("tap " + kBox + "BtnPlay");
    EXPECT_EQ(readiness(), isReady);
    EXPECT_EQ(has(own(), &Tag::oSS), isReady);
    expect("step 30");
  }
}

TEST_F(DanceRooms, whatIsToldJustBeforeHeIsInHolds) {
  openRoom("");
  goToRooms();
  Relay relay;
  Bytes join;
  bool isAllTold = false;
  // Holds back the entry and keeps a copy, because the view belongs to the relay's data.
  // Everything else about the room passes, so it arrives while she is still in the list.
  relay.says[Cmd::ME_JOIN_PARK] = [&](BytesView data) {
    join.assign(data.begin(), data.end());
    return Relay::Said{};
  };
  relay.says[Cmd::CHANGE_STATUS_DANCE] = [&](BytesView data) {
    isAllTold = true;
    return Relay::Said{{Cmd::CHANGE_STATUS_DANCE, data}};
  };
  tapRoom(0);
  // The status message is taken as the sign that the room has been described. Then the entry is
  // delivered, and the choices heard before it must not be reset by it.
  waitFor("all about the room", [&] { return isAllTold; });
  relay.tell(Cmd::ME_JOIN_PARK, join);
  isIn();
  waitFor("the host's mark", [this] { return has(minh.id, &Tag::oHost); });
  // Level 2, stage 1 and song 3 are what openRoom chose. The button for teams shows that the mode
  // has held, too.
  EXPECT_EQ(std::tuple(room.newDoKho, room.selectedMap, room.musicSelected->ID), std::tuple(2, 1, 3));
  EXPECT_EQ(expect("active " + kBox + "BtnChangeTeam"), "true");
}

TEST_F(DanceRooms, roomsOfTheBeachMayHaveAnyNumber) {
  Relay relay;
  const Bytes join = server::Reply(Cmd::ME_JOIN_PARK).s(150).s(7).s3({}).s(0).b(0).s(0).payload();
  // The same message with the same number means the beach in the first case and not in the other
  // two. What decides is where she was and whether she came by the list.
  for (const auto& [from, isFromList] :
       {std::pair(maps::kBeach, true), {maps::kBeach, false}, {maps::kSquare, true}}) {
    goTo(from);
    if (isFromList) GameScr::gI().doJoin("dance"), seeRooms();
    for (int times = 0; times < 2; ++times) {  // it may be told again
      relay.tell(Cmd::ME_JOIN_PARK, join);
      isIn();
      EXPECT_EQ(Load::gI().isBeachMap, from == maps::kBeach && isFromList);
    }
  }
}

TEST_F(DanceRooms, withoutLikedSongsOneDancesToAny) {
  Relay relay;
  // Tells a list with a title but without songs, before the room is opened. The button must then
  // still find something to dance to.
  relay.tell(Cmd::TOP_MUSIC,
             server::Reply(0).b(0).b(1).u(std::string("Top of the week")).s(0).b(0).s(0).payload());
  goToRooms();
  DanceService::gI().doCreateRoom("Moonlight", 0, "", 0);
  isIn();
  expect("tap " + kBox + "BtnPlay");
  expect("wait 20 screen=DanceScr");
}

TEST_F(DanceRooms, whoeverWasToldNoSongDancesAllTheSame) {
  open({.song = 3, .style = Dance::STYLE_BUBBLE, .level = 0, .mode = 0});
  goToRooms();
  Relay relay;
  // The choice of the song never reaches her, so the start has to bring both the song and the way
  // it is danced.
  relay.says[Cmd::SELECTED_MUSIC_DANCE] = [](BytesView) { return Relay::Said{}; };
  tapRoom(0);
  isIn();
  const MusicInfo& missing = comesOutNow();
  // Selects by hand a song that the device lacks. listMusic holds shared pointers, so the search
  // compares the address inside each one with that of the entry.
  room.musicSelected = *std::ranges::find(room.listMusic, &missing, &std::shared_ptr<MusicInfo>::get);
  // Goes past the button, which might refuse, since the selected song isn't on the device.
  DanceService::gI().doReady(true);
  waitFor("being ready", [] { return has(own(), &Tag::oSS); });
  minhs.doStart();
  expect("wait 20 screen=DanceScr");
  EXPECT_TRUE(DanceScr::gI().match->isBubbles()) << "nor how it is danced";
}

TEST_F(DanceRooms, whatNobodyKnowsChangesNothing) {
  openRoom("");
  goToRooms();
  tapRoom(0);
  isIn();
  waitFor("the song", [this] { return room.musicSelected && room.musicSelected->ID == 3; });
  // Passes the bytes to the handler without the server and runs one frame, so that what the
  // handler leaves for later happens, too, before the next message.
  const auto deliver = [](int8_t command, Bytes bytes) {
    Message message(command, std::move(bytes));
    guarded("a message", [&] { ParkMessageHandler::gI().onMessage(message); });
    loop().runFrame(false);
  };
  deliver(Cmd::SELECTED_MUSIC_DANCE, {3, 231, 99, 9, 200, 9});           // song 999, stage 99
  deliver(Cmd::CHANGE_STATUS_DANCE, {0, 0, 0, 9, 1, 0, 0, 0, 8, 1, 1});  // strangers
  deliver(Cmd::CHANGE_STATUS_DANCE, {0, 0, 0, 7, 2, 0, 0});
  deliver(Cmd::GET_LIST_ROOM_DANCE, {0, 5, 0});
  deliver(Cmd::ADD_PLAYER_TO_BOARD, {3, 0});
  EXPECT_EQ(room.musicSelected->ID, 3);
  // The complete status message names 9 as the owner, and that is taken over although nobody here
  // has this ID. The one after it begins with 7 but is cut short, so it must change nothing.
  EXPECT_EQ(room.InfoCurRoom.IDOwner, 9);
  EXPECT_EQ(driver().state("screen"), "WaitingRoomScr");
  expect("step 100");

  // Unlike the strange messages before, a start can't be ignored: she is led out to the list
  // instead of being left in a room whose match has begun.
  deliver(Cmd::START_DANCE, {0, 77, 0, 0, 0, 0, 0});
  expect("wait 10 screen=FindRoomScreen");  // nobody can dance to that
}

TEST_F(DanceRooms, theFilterHasTheModesOfItsList) {
  // A screen of its own type, so the modes can be set freely without touching the usual list.
  struct Rooms : FindRoomScreen {
    std::vector<std::string> names;
    std::vector<std::string> modes() const override { return names; }
  };
  Rooms& rooms = single<Rooms>();
  rooms.onListRoom({});
  EXPECT_FALSE(rooms.btnFilter.activeSelf()) << "nothing to choose";

  rooms.names = {"Freestyle"};
  rooms.show();
  expect("step 50");
  expect("tap " + kList + "Bg/BGbottom/SortBtn");
  // With one mode there are two choices, the mode itself and 0, so the taps go round: 1, 0 and 1
  // again.
  for (const int choice : {1, 0, 1}) {
    expect("tap /Canvas/PanelPopup/FilterRoomPopup/Bg/ChedoBtn");
    EXPECT_EQ(FilterRoomPopup::gI().indexchedo, choice);
  }
}

// Scenes of the earlier layout bring their own objects.
TEST_F(DanceRooms, theEarlierLayoutStillLeadsThere) {
  openRoom("");
  goToRooms();
  Files files;
  // The component names are spelled as the classes in the code are. The attribute quickPlay refers
  // to the label below by its name, and onClick names a class and one of its methods.
  files.all["list.xml"] = R"(<Rect name="list"><FindRoomCotroller quickPlay="Quick"/>
    <Label name="Quick"/><Button name="Play" onClick="FindRoomCotroller.QUICKPLAY"/>
    <Button name="Open" onClick="FindRoomCotroller.CREATEROOM"/></Rect>)";
  files.all["new.xml"] = R"(<Button name="new"><CreateRoomSrc/><Rect name="Bg">
    <Label name="ThongtinphongUI"><InputField name="PassUI"/></Label></Rect></Button>)";
  Object* const layer = scene().find("/Canvas/PanelGeneral");
  Object& list = instantiate(*files.load<Template>("list"), layer);
  Object& window = instantiate(*files.load<Template>("new"), layer);
  EXPECT_EQ(list.find("Quick")->need<Label>().text(), "Quick play");
  EXPECT_EQ(window.find("Bg/ThongtinphongUI")->need<Label>().text(), "Room info");
  // The outer object is itself a button, and pressing it closes the window.
  window.need<Button>().press();
  EXPECT_FALSE(window.activeSelf());

  // Opening the window hides the list, so the list is switched on again by hand before end()
  // closes the popup.
  list.find("Open")->need<Button>().press();
  EXPECT_EQ(driver().state("popup"), "CreateRoomPopUp");
  EXPECT_FALSE(list.activeSelf());
  list.setActive(true);
  list.need<FindRoomCotroller>().end();
  EXPECT_EQ(driver().state("popup"), "none");
  // Minh's room has no password, so the quick search has a room to lead to.
  list.find("Play")->need<Button>().press();
  isIn();
}

}  // namespace
