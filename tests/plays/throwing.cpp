// What people throw at each other in the park.
#include "client/base/maps.h"
#include "client/flying/FlyObjControl.h"
#include "client/people/interactions.h"
#include "client/world/Load.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

// Lets Lan throw things at a bot in the park, and follows each flight by polling: something flies
// as long as a FlyObjControl is found below the map, and the action of each person tells what the
// throw does to them. The constructor has to bring both into the park and wait for the bot to be
// loaded before anything is thrown. namHere() searches anew at each call, and gives null once the
// bot has left.
struct Throwing : Play {
  static constexpr int16_t kSnowball = 181, kBoomerang = 182, kShiver = 183, kDuck = 184, kCatch = 185;
  Bot nam{"Nam"};

  Throwing() {
    create("Lan");
    goTo(maps::kPark);
    standAt({285, 0, -30});
    nam.enter(server->gamePort());
    nam.join(maps::kPark, {340, 0, -45});
    waitFor("Nam", [this] { return namHere() && namHere()->isLoadAllPart; });
    expect("step 250");  // what others do waits until everybody is there
  }
  static Mirel& own() { return *Canvas::gI().mirel; }
  Mirel* namHere() { return Load::gI().getMirel(nam.id); }
  static bool flies() { return Load::gI().mapObject && Load::gI().mapObject->getFirstBelow<FlyObjControl>(); }
  void waitForEnd() {
    waitFor("its end", [] { return !flies(); });
  }
};

TEST_F(Throwing, whoIsHitByASnowballShivers) {
  // The second throw shows that the first has left neither of them stuck in an action.
  for (int time = 0; time < 2; ++time) {
    own().RequestActionWith(*namHere(), kSnowball);
    waitFor("the snowball", flies);
    EXPECT_EQ(own().action, kSnowball);
    waitFor("the hit", [this] { return namHere()->action == kShiver; });
    waitForEnd();
    waitFor("their rest", [this] {
      return own().action == own().standAction && namHere()->action == namHere()->standAction;
    });
  }
}

TEST_F(Throwing, aBoomerangIsDuckedAndCaught) {
  own().RequestActionWith(*namHere(), kBoomerang);
  waitFor("the boomerang", flies);
  waitFor("Nam", [this] { return namHere()->action == kDuck; });
  // Ducking comes on the way out and catching on the way back, so Lan may not be catching yet.
  EXPECT_NE(own().action, kCatch);
  waitFor("its return", [] { return own().action == kCatch; });
  waitForEnd();
}

TEST_F(Throwing, nobodyWaitsForSomebodyWhoHasLeft) {
  own().RequestActionWith(*namHere(), kSnowball);
  waitFor("the snowball", flies);
  nam.session.close();
  waitFor("Nam's leaving", [this] { return !namHere(); });
  waitForEnd();
  waitFor("Lan's rest", [] { return own().action == own().standAction && !own().isWaitForAction; });

  // What flies is unknown, and both stand on one spot.
  nam.lost = false;
  onActionInterractNPC(
      {.first = {.id = own().ID}, .second = {.id = own().ID}, .action = kSnowball, .IDFlyObj = 31'999});
  // This id does give something that flies. With no distance to cover, the flight still has to end
  // and let Lan rest.
  onActionInterractNPC(
      {.first = {.id = own().ID}, .second = {.id = own().ID}, .action = kSnowball, .IDFlyObj = 981});
  waitFor("the snowball", flies);
  waitForEnd();
  waitFor("Lan's rest", [] { return own().action == own().standAction; });
}

}  // namespace
