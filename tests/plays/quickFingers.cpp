// Who taps twice on a phone's line ends where one tap leads, and Back calls a tap back.
#include <sstream>

#include "client/base/maps.h"
#include "client/cars/CarObj.h"
#include "client/chat/ChatTextField.h"
#include "client/net/GlobalService.h"
#include "client/net/Session.h"
#include "client/pets/PetRacingScr.h"
#include "client/ui/MyScreen.h"
#include "client/world/GameScr.h"
#include "engine/ui/InputField.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

// The way there and back takes 2 * 150 = 300 ms, which is 18 frames at 60 a second; 6 more leave
// time to act on the answer, which makes 24.
constexpr int kFar = 150, kAnswered = 2 * kFar * 60 / 1000 + 6;  // ms each way; frames

// The line is slowed last, after the player exists and the server has rooms to offer, so the setup
// itself doesn't wait on it.
struct QuickFingers : Play {
  QuickFingers() {
    create("Lan");
    server->command("raceRooms 1 3");
    server->command("danceRooms 3");
    delayLine(kFar);
  }
  struct Lobby {
    std::string gate, screen, room;
    // The object in the scene has another name than the screen state, so the path is chosen by the
    // gate.
    std::string path(const std::string& part) const {
      const std::string name = gate == "racing" ? "RaceFindRoomScr" : "FindRoomScr";
      return "/Canvas/PanelGeneral/" + name + "/Bg/" + part;
    }
  };
  const Lobby lobbies[2]{{"racing", "RaceFindRoomScreen", "RaceWaitingRoomScr"},
                         {"dance", "FindRoomScreen", "WaitingRoomScr"}};
  // Goes in from the square again, whatever came before, and returns once the first row can be
  // tapped and no popup or darkness would swallow the tap.
  void enter(const Lobby& lobby) {
    goTo(maps::kSquare);
    GameScr::gI().doJoin(lobby.gate);
    expect("wait 20 screen=" + lobby.screen);
    expect("wait 20 popup=none");
    expect("wait 10 active " + lobby.path("ScrollView/Content/Row 0"));
    expect("step 15");  // it is bright again
  }
  const std::string ways[2]{"ScrollView/Content/Row 0", "BGbottom/QuickPlay"};
};

TEST_F(QuickFingers, stayInTheRoomThatTheyTapped) {
  for (const Lobby& lobby : lobbies)
    for (const std::string& way : ways) {
      enter(lobby);
      tapFast(lobby.path(way));
      expect("wait 20 screen=" + lobby.room);
      expect("wait 20 popup=none");
      // 60 frames outlast the 18 of a round trip, so an answer to the second tap would have shown
      // its effect by now.
      expect("frame 60");
      EXPECT_EQ(driver().state("screen"), lobby.room) << way;
    }
}

TEST_F(QuickFingers, callARoomBack) {
  for (const Lobby& lobby : lobbies)
    for (const std::string& way : ways) {
      enter(lobby);
      // Both rounds use one visit, since calling the room back leaves the player in the lobby.
      for (const bool isPingOnItsWay : {false, true}) {
        if (isPingOnItsWay) Session::Game().mark([] {});  // what is asked until its answer shares the next
        expect("tap " + lobby.path(way));
        // 6 frames are 100 ms, less than the 300 ms until an answer: Back comes while the request
        // is still open.
        expect("frame 6");
        expect("key escape");
        expect("wait 20 screen=" + lobby.screen);
        expect("wait 20 popup=none");
        expect("frame 60");
        EXPECT_EQ(driver().state("screen"), lobby.screen) << way << isPingOnItsWay;
      }
    }
}

TEST_F(QuickFingers, chooseNothingOnAMapThatIsStillCovered) {
  const std::string menu = "/Canvas/PanelGeneral/MainScr/MenuLeft/", gate = menu + "PanelLeft/Bg/BtnExit";
  expect("wait 10 active " + menu + "BtnLeft");
  expect("tap " + menu + "BtnLeft");
  expect("wait 5 active " + gate);
  expect("frame 30");
  // The place is measured while the button is there, because the later taps go to the same spot
  // after it may have gone. y is counted from the opposite edge in the tap command.
  const Vec2 pixel = placeToTouch(*scene().find(gate));
  const std::string tap = "tap " + std::to_string(pixel.x) + " " + std::to_string(screenSize().y - pixel.y);
  expect(tap);
  for (int i = 0; i < 4; ++i) expect("frame 8"), expect(tap);
  expect("wait 20 screen=MiniMapScr");
  expect("wait 20 popup=none");
  expect("frame 60");
  EXPECT_EQ(driver().state("screen"), "MiniMapScr");
}

// Back is for what was tapped last, and not for the whole game.
TEST_F(QuickFingers, callAPageBack) {
  goTo(maps::kPark);
  const std::string quests = "/Canvas/PanelGeneral/MainScr/Top/MenuHouseScr/BtnQuest";
  expect("wait 10 active " + quests);
  // At 9 frames each way, 3 frames catch the request on its way to the server and 12 catch the
  // answer on its way back.
  for (const int frames : {3, 12}) {
    expect("tap " + quests);
    expect("frame " + std::to_string(frames));
    expect("key escape");
    expect("frame " + std::to_string(kAnswered));
    EXPECT_EQ(driver().state("screen"), "GameScr");
    EXPECT_EQ(driver().state("popup"), "none");
  }
  expect("key escape");
  EXPECT_EQ(driver().state("popup"), "InfoPopup") << "now it is for the game";
}

// Before the server has answered, and on the way there.
TEST_F(QuickFingers, callBackWhatTheyTappedInTheWorld) {
  struct Case {
    int room;
    Vec3 from;
    const char* thing;
  };
  for (const Case& each :
       {Case{maps::kCafe, {0, 0, 0}, "/Map 8/seats/sofa_0"},
        Case{maps::kTownHouses, {140, 0, -40}, "/MapDynamic 505/vitrinha/2/MuaNhaPoint"}}) {
    goTo(each.room);
    expect("step 60");
    standAt(each.from);
    expect("step 200");
    // 3 frames are too few for an answer; 25 are more than the 24 of kAnswered, so by then he is
    // already on his way.
    for (const int frames : {3, 25}) {
      expect(std::string("tap3d ") + each.thing);
      expect("frame " + std::to_string(frames));
      expect("key escape");
      expect("frame 200");
      EXPECT_EQ(driver().state("screen"), "GameScr") << each.thing;
      EXPECT_EQ(driver().state("dialog"), "none") << each.thing;
      EXPECT_EQ(driver().state("popup"), "none") << each.thing;
      EXPECT_EQ(Mirel::own()->IDChair, -1) << each.thing;
    }
  }
}

TEST_F(QuickFingers, leaveAMenuOpenThatTheyOpened) {
  goTo(maps::kPark);
  const std::string biscuit = "/Pets/Pet_" + std::to_string(Mirel::own()->ID) + "_1_Biscuit/skin";
  waitFor("Biscuit", [&] { return scene().find(biscuit) != nullptr; });
  expect("step 200");
  // 4 frames lie between the taps; the second must not close the menu that the first has opened.
  for (int tap = 0; tap < 2; ++tap) expect("tap3d " + biscuit), expect("frame 4");
  expect("wait 5 active /Canvas/PanelWorld/MenuPet");
}

// They mean something else after the first tap: to get out again, to bet, to close the line.
TEST_F(QuickFingers, undoNothingOnAButtonThatChanges) {
  goTo(maps::kStreet);
  waitFor("the own car", [] { return bool(Mirel::own()->car); });
  standAt({285, 0, -300});
  const std::string car = "/Canvas/PanelGeneral/MainScr/Bot/MenuBotCar/MenuInCar/BtnInCar";
  expect("wait 5 active " + car);
  // A second tap that counted would take him out of the car again.
  tapFast(car);
  expect("frame 120");
  EXPECT_TRUE(Mirel::own()->isIncar);

  goTo(maps::kPetArena);
  waitFor("the racers", [] { return PetRacingScr::gI().listPetInfo.size() == 6; });
  GlobalService::gI().getPetArenaInfo(PetRacingScr::gI().IDracing);
  expect("wait 5 screen=PetRacingScr");
  const std::string board = "/Canvas/PanelGeneral/PetRacingScr/Board/";
  expect("tap " + board + "Pets/Content/Row 0");
  tapFast(board + "BtnOK");
  // The amounts must still be on offer: had both taps counted, the second would have placed the
  // bet.
  EXPECT_EQ(expect("active " + board + "Amounts/Content/Row 0"), "true");
  expect("tap " + board + "BtnOK");
  expect("key escape");

  goTo(maps::kPark);
  tapFast("/Canvas/PanelGeneral/MainScr/Bot/BtnChat");
  expect("type Hello");
  EXPECT_EQ(ChatTextField::gI().inputChat->text(), "Hello");
}

TEST_F(QuickFingers, sayEachLine) {
  goTo(maps::kPark);
  const std::string chat = "/Canvas/PanelGeneral/MainScr/Bot/BtnChat";
  expect("wait 10 active " + chat);
  // The same words twice in quick succession are two messages, not one tap repeated.
  for (int i = 0; i < 2; ++i) {
    expect("tap " + chat);
    expect("type Ha!");
    expect("submit");
  }
  expect("frame 6");
  std::istringstream log(server->command("log 6"));
  int said = 0;
  // find() gives npos where the line lacks the words, so the comparison adds 1 for a line that has
  // them.
  for (std::string line; std::getline(log, line);) said += line.find("Ha!") != line.npos;
  EXPECT_EQ(said, 2) << log.str();
}

}  // namespace
