// A wedding from the proposal to the second dance, with a client for each of the four who are there: all see
// the same people in the same places.
#include <ranges>

#include "client/base/maps.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/net/GlobalService.h"
#include "client/world/GameScr.h"
#include "server/people/residents.h"
#include "tests/plays/Company.h"

using namespace engine;

namespace {

const std::string kYes = "/Canvas/PanelPopup/AutoHidePopup/BtnAction",
                  kOk = "/Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight",
                  kReady = "/Canvas/PanelGeneral/WaitRoomScr/Bottom/BGMusicBox/BtnPlay";

struct WholeWedding : Company {
  WholeWedding() {
    create("Lan");
    goTo(maps::kWeddingGarden);
    for (const char* name : {"Nam", "Hoa", "An"}) invite(name, maps::kWeddingGarden);
  }
  Companion& nam() { return *companions[0]; }

  void marry() {
    standAt({-20, 0, 44});
    nam().expect("walk 20 44");
    letPass(150);
    GlobalService::gI().actionWithNPC(server::kRegistrar, 0, 0, 0, -1, -1);
    expect("wait 10 popup=AutoHidePopup");
    expect("step 20");
    expect("tap " + kYes);
    nam().expect("wait 10 popup=AutoHidePopup");
    nam().expect("step 20");
    nam().expect("tap " + kYes);
  }
  static void enterHall(Companion& who) {
    who.expect("walk 0 -90");
    who.expect("step 200");
    who.expect("tap3d /Map 6/wedding2");
    who.expect("wait 20 room=200");
    who.expect("wait 20 popup=none");
  }
  void enterHall() {
    GameScr::gI().doJoin("wedding2");
    arrive(maps::kFirstWedding);
  }
  void loseAndComeBack(Companion& who) {
    server->command("drop " + who.name);
    who.expect("wait 10 popup=InfoPopup");
    who.expect("step 100");  // a dance may just fade in
    who.expect("tap " + kOk);
    who.expect("wait 20 screen=HouseScr");
    who.expect("wait 20 popup=none");
    who.goTo(maps::kWeddingGarden);
    enterHall(who);
  }
  void loseAndComeBack() {
    dropConnection("Lan");
    goTo(maps::kWeddingGarden);
    enterHall();
  }
  // Until all of them are at the party, before and after each dance.
  void waitForParty(const std::string& when) {
    constexpr int kTries = 160, kSteps = 50;
    std::string away = "nobody has looked";
    for (int tries = 0; tries < kTries && !away.empty(); ++tries) {
      letPass(kSteps);
      away = isAtParty(driver().answer("state")) ? "" : " Lan";
      for (const auto& each : companions)
        if (!isAtParty(each->expect("state"))) away += " " + each->name;
    }
    ASSERT_EQ(away, "") << "not at the party " << when;
    expectAllSeeTheSame(when);
  }
  static bool isAtParty(const std::string& state) {
    return state.find("screen=WaitingRoomScr") != state.npos && state.find("popup=none") != state.npos;
  }
  // Either of the couple begins it when the guests are ready.
  void dance(bool isBegunByNam) {
    for (const auto& each : companions | std::views::drop(1))
      each->expect("step 20"), each->expect("tap " + kReady);
    if (isBegunByNam)
      nam().expect("step 20"), nam().expect("tap " + kReady);
    else
      expect("step 20"), expect("tap " + kReady);
    expect("wait 20 screen=DanceScr");
    for (const auto& each : companions) each->expect("wait 20 screen=DanceScr");
  }
};

// Each of them loses the connection once, and comes back.
TEST_F(WholeWedding, looksAlikeForAllWhoAreThere) {
  marry();
  expectAllSeeTheSame("they are married");
  enterHall();
  for (const auto& each : companions) enterHall(*each);
  expectAllSeeTheSame("all have come");
  server->command("wedding Nam");
  letPass(300);
  loseAndComeBack(nam());
  letPass(300);
  loseAndComeBack();
  letPass(100);
  server->command("wedding Nam");  // who came late sees the rest now, and not after some real seconds
  waitForParty("after the ceremony");
  dance(false);
  loseAndComeBack(*companions[1]);
  waitForParty("after the first dance");
  loseAndComeBack(*companions[2]);
  waitForParty("before the second dance");
  dance(true);
}

}  // namespace
