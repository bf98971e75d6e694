// On a phone line an answer takes a while, and people tap on meanwhile.
#include "client/base/maps.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/media/SeftfieScr.h"
#include "client/people/MenuNPC.h"
#include "client/ui/display/Hud.h"
#include "tests/plays/Companion.h"
#include "tests/plays/Dancing.h"
#include "tests/plays/asking.h"

using namespace engine;

namespace {

constexpr int kFar = 150;  // ms each way

struct FarAway : Dancing {
  FarAway() { create("Lan"); }

  // Nothing is over the place, and nothing is on its way there.
  static bool isAt(const MyScreen& place) {
    const Canvas& canvas = Canvas::gI();
    return canvas.currentScreen() == &place && !canvas.currentPopup && !canvas.currentDialog;
  }
  // What shows of the display, as a finger reaches it.
  std::vector<std::string> buttons(const std::string& row) {
    expect("wait 10 active " + row);
    std::vector<std::string> all;
    for (auto& each : scene().find(row)->children())
      if (each->active() && each->get<Button>() && each->name.find("Back") == std::string::npos &&
          each->name != "BtnNextRoom")
        all.push_back(row + "/" + each->name);
    return all;
  }
  // The second one too, unless the first has covered it by then.
  void pressPairs(const MyScreen& place, const std::vector<std::string>& all) {
    ASSERT_GE(all.size(), 3u);
    constexpr int kMost = 8;
    const int answered = 2 * kFar * 60 / 1000 + 10;  // frames
    for (auto& first : all)
      for (auto& second : all) {
        driver().answer("tap " + first);
        driver().answer("tap " + second);
        expect("frame " + std::to_string(answered));
        for (int i = 0; i < kMost && !isAt(place); ++i) expect("key escape"), expect("frame 5");
        ASSERT_TRUE(isAt(place)) << first << ", then " << second << ": " << expect("state");
      }
  }
  const std::string row = "/Canvas/PanelGeneral/MainScr/Top/MenuHouseScr";
};

TEST_F(FarAway, twoButtonsAndTheWayBackLeadHome) {
  delayLine(kFar);
  pressPairs(*Canvas::gI().currentScreen(), buttons(row));
}

TEST_F(FarAway, twoButtonsAndTheWayBackLeadToThePark) {
  goTo(maps::kPark);
  delayLine(kFar);
  pressPairs(GameScr::gI(), buttons(row));
}

TEST_F(FarAway, twoButtonsAndTheWayBackLeadToTheRoom) {
  minh.enter(server->gamePort());
  minh.join(maps::kSquare);
  open({5, 0, 0, 0});
  goToRooms();
  tapRoom(0);
  isInRoom();
  delayLine(kFar);
  pressPairs(WaitingRoomScr::gI(), buttons("/Canvas/PanelGeneral/WaitRoomScr/Top"));
}

// Whoever asks for the list of rooms gives up his own, and the list looks by itself for new ones.
TEST_F(FarAway, aRoomThatOpensSlowlyIsKept) {
  goToRooms();
  delayLine(3000);
  DanceService::gI().doCreateRoom("Lights", 0, "", Dance::MODE_NORMAL);
  isInRoom();
  expect("step 600");  // until all that was asked is answered
  EXPECT_TRUE(isAt(WaitingRoomScr::gI())) << expect("state");
}

// Stall, quests, stall: each was opened from the other.
TEST_F(FarAway, theWayBackIsNoCircle) {
  MyScreen& home = *Canvas::gI().currentScreen();
  struct Page : MyScreen {
    void open() {
      if (rememberLast()) showNoResetMirel();
    }
  } stall, quests;
  for (Page* each : {&stall, &quests, &stall}) each->open();
  quests.open();
  quests.backToLast();
  EXPECT_TRUE(stall.IsCurrent());
  stall.backToLast();
  EXPECT_TRUE(home.IsCurrent());
}

// Whoever has left meanwhile sees the new place, with a camera that shows it.
TEST_F(FarAway, whatWasAskedForBeforeOneLeftOpensNothingThere) {
  goTo(maps::kPark);
  delayLine(kFar);
  int frames = 6;  // 0.1 to 0.3 s
  for (const int button : kAsking) {
    ask(button);
    expect("frame " + std::to_string(frames));
    goTo(frames % 2 ? maps::kPark : maps::kBeach);
    expect("frame 30");
    EXPECT_TRUE(isAt(GameScr::gI())) << "button " << button << ": " << expect("state");
    frames += 3;
  }
  SeftfieScr::startSeftfie();
  expect("frame 6");
  GameScr::gI().exit();
  expect("wait 20 screen=MiniMapScr");
  expect("wait 20 popup=none");
  expect("frame 60");
  EXPECT_EQ(driver().state("screen"), "MiniMapScr");
  EXPECT_NE(CameraPlayer::gI()->currentType, CameraPlayer::Type_Seftfie);
}

// The ring around somebody, and a page behind a button of the server's.
TEST_F(FarAway, noMenuAndNoDialogOpensOverWhatOneHasOpenedSince) {
  constexpr int32_t kGardener = 2'000'000'001, kButton = 5;
  constexpr int kOfServer = 1;
  goTo(maps::kPark);
  delayLine(kFar);
  const auto tapResident = [] { MenuNPC::gI().startInteractNPC(*Load::gI().getMirel(kGardener)); };
  const auto tapButton = [] { GlobalService::gI().getInfoNPC(kButton, kOfServer); };
  for (const std::function<void()>& ask : {std::function<void()>(tapResident), {tapButton}})
    for (const bool stays : {true, false}) {
      const Canvas& canvas = Canvas::gI();
      ask();
      expect("frame 3");
      if (!stays) ::ask(MyScreen::BT_MSG);
      expect("frame 60");
      EXPECT_EQ(canvas.currentMenu || canvas.currentDialog, stays);
      while (canvas.currentMenu || !isAt(GameScr::gI())) expect("key escape"), expect("frame 5");
    }
}

// Half a minute of the game is over within a second then.
TEST(DrivenFast, aClientKeepsItsLine) {
  server::Server server;
  Companion nam(server, "Nam", Companion::kAsItIs);
  server.command("delay 300");
  nam.expect("frame 1800");
  EXPECT_NE(nam.expect("state").find("popup=none"), std::string::npos) << nam.expect("state");
  server.command("delay 0");
}

}  // namespace
