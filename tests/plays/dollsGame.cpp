// The doll's island: one runs while she sings.
#include "client/base/maps.h"
#include "client/doll/SquidGameUI.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/display/JoyStick.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/Load.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

// Scene paths share these prefixes. kToast is the background of the quick message, which may cover
// a little of the rules but not their words.
const std::string kGame = "/Canvas/PanelWorld/SquidGame", kToast = "/Canvas/PanelPopup/QuickMsgPopup/Bg";

// Lan plays in this client and the bot Nam on the same server, and each test begins with both in
// the doll's room before a round. The server command "doll" starts a round, or ends the one that
// is running. Tests move Lan by setting the joystick, then wait for the state of SquidGameUI or
// for an action of the body.
struct DollsGame : Play {
  Bot nam{"Nam"};
  float speed = 0;

  DollsGame() {
    create("Lan");
    goTo(maps::kPark);
    // Read in the park, before the game can touch it, so that goToThePark() can tell whether the
    // old speed came back.
    speed = own().v;
    nam.enter(server->gamePort());
    come();
  }
  void come() {
    ParkService::gI().doJoin(maps::kDollsGame, -1, Vec3(0));
    expect("wait 10 room=506");
    expect("wait 10 popup=none");
    nam.join(maps::kDollsGame);
    // namHere() is null until Nam's body has arrived here, so the wait checks it before looking at
    // the parts.
    waitFor("Nam", [this] { return namHere() && namHere()->isLoadAllPart; });
    waitFor("the doll", [] { return bool(DynamicObjects::gI().getModelDynamicObj(15210)->gameObj); });
  }
  static Mirel& own() { return *Canvas::gI().mirel; }
  Mirel* namHere() { return Load::gI().getMirel(nam.id); }
  static SquidGameUI& game() { return *SquidGameUI::instance(); }
  // A y of 1 leads onto the lawn, towards smaller z. Tests that want Lan to stop pull {0, 0}.
  static void pull(Vec2 way) { game().joyStick->delta = way; }
  void begin() {
    server->command("doll");
    waitFor("a song", [] { return game().state() == SquidGameUI::Green; });
  }
  // As one does who stands still whenever she has ended.
  void runToTheEnd() {
    // The condition acts as well as checks: each time it is asked, it walks while the state is
    // Green, and otherwise lets go and sends "pass 1". It also ends when Lan is out, so callers
    // have to check isEnd() themselves.
    waitFor("the finish", [this] {
      const bool sings = game().state() == SquidGameUI::Green;
      pull({0, sings ? 1.f : 0.f});
      if (!sings) server->command("pass 1");
      return game().isEnd() || game().isDead();
    });
  }
  // Hands a message straight to the client's handler, past the server, so a test can choose bytes,
  // moment and length. What the handler throws reaches the caller.
  static void hear(std::initializer_list<int> bytes) {
    myWriter out;
    for (const int each : bytes) out.writeByte(int8_t(each));
    Message message(Cmd_Message::SQUID_GAME, out.takeData());
    GlobalMessageHandler::gI().onMessage(message);
  }
  // Everybody gets out, and walks as before.
  void goToThePark() {
    expect("wait 10 active " + kGame + "/Quit");
    expect("tap " + kGame + "/Quit");
    expect("wait 10 room=15");
    EXPECT_FALSE(SquidGameUI::instance());
    ParkService::gI().doJoin(maps::kPark, -1, Vec3(0));
    expect("wait 10 room=13");
    expect("wait 10 popup=none");
    // Speed and both actions belong to the body and outlive the game's window, so leaving has to
    // put them back.
    EXPECT_EQ(own().v, speed);
    EXPECT_EQ(own().standAction, Base::STAND);
    EXPECT_EQ(own().moveAction, Base::MOVE);
    const Vec3 from = own().GetPosition();
    expect("step 50");  // the view comes to rest
    float way = 0;
    // The own body may stand before one of them.
    for (const char* const there : {"walk 40 30", "walk 70 30"}) {
      expect(there);
      expect("step 50");
      way = std::max(way, glm::distance(own().GetPosition(), from));
    }
    // The longer of the two distances counts, both measured from the first position. If one target
    // is blocked and gives 0 but the other gives 30, that is enough.
    EXPECT_GT(way, 15);
  }
};

// Neither the joystick nor what is told meanwhile lies over them.
TEST_F(DollsGame, hasRulesThatCanBeReadInEveryWindow) {
  constexpr float kRim = 20;  // pixels beside the words
  const auto area = [](const std::string& part) { return scene().find(part)->rect()->onScreen(); };
  for (const Vec2 size : {Vec2(1280, 1024), Vec2(1024, 768), Vec2(1280, 720), Vec2(2340, 1080)}) {
    window().resize(int(size.x), int(size.y));
    expect("frame 2");
    addQuickMsgNow("Nam is here");
    // Each text is held against joystick, chat and toast after the resize. The negative growth
    // shrinks the other area by 20 pixels a side, so a slight touch of the rims passes.
    for (const char* const told : {"/Rules/Text", "/BGInfo/InfoTimeWait"})
      for (const std::string& over : {kGame + "/JoyStick/Bg", kGame + "/Chat", kToast})
        EXPECT_FALSE(area(kGame + told).overlaps(area(over).grown(-kRim))) << told << over << size.x;
  }
}

TEST_F(DollsGame, whoRunsOnAfterTheSongFallsAndStaysDown) {
  EXPECT_EQ(expect("active " + kGame + "/BGInfo"), "true");
  // The stick stays pulled from here on, through begin() and past the end of the song. That is
  // what puts Lan out.
  pull({0, 1});
  expect("step 100");
  const float start = own().GetPosition().z;
  EXPECT_GT(start, 245) << "nobody gets onto the lawn before it begins";
  begin();
  // Red may show before Lan counts as out, so either ends the wait, and five more steps leave time
  // for the other.
  waitFor("the end of the song", [] { return game().isDead() || game().state() == SquidGameUI::Red; });
  expect("step 5");
  EXPECT_TRUE(game().isDead());
  EXPECT_LT(own().GetPosition().z, start - 20);
  waitFor("the fall", [] { return own().action == 10002; });
  // Nam must hear of the fall too. The second byte is read only if the first is 1. After 1 and 2
  // come the four bytes of the ID of whoever fell.
  Message heard = nam.wait(Cmd_Message::SQUID_GAME);
  while (heard.r.ReadByte() != 1 || heard.r.ReadByte() != 2) heard = nam.wait(Cmd_Message::SQUID_GAME);
  EXPECT_EQ(heard.r.ReadInt(), own().ID);
  expect("step 1000");
  EXPECT_EQ(own().action, 10002) << "20 s later";
  EXPECT_EQ(expect("active " + kGame + "/Quit"), "false") << "not before the end";
  // Nam reports his own fall. With both out the round can end, and 2050 steps, 41 s at 50 a
  // second, pass before Quit is looked for.
  nam.global.statePlayerSquid(2, nam.id);
  waitFor("Nam's fall", [this] { return namHere()->action == 10002; });
  expect("step 2050");
  goToThePark();
}

TEST_F(DollsGame, backLeadsWhoeverIsOutOffTheIsland) {
  begin();
  pull({0, 1});
  waitFor("the end", [] { return game().isDead(); });
  // Leaves by the back key while Nam is still in the round, so Quit isn't needed.
  expect("key escape");
  expect("wait 10 room=15");
  EXPECT_FALSE(SquidGameUI::instance());
}

TEST_F(DollsGame, whoArrivesWinsAndWhoIsTooSlowIsOut) {
  begin();
  const int32_t coins = Canvas::gI().purse.money1;
  runToTheEnd();
  ASSERT_TRUE(game().isEnd());
  EXPECT_EQ(expect("text " + kGame + "/BGInfo/InfoTimeWait"), "YOU WIN!!!!!");
  waitFor("the prize", [&] { return Canvas::gI().purse.money1 > coins; });
  expect("step 500");
  EXPECT_FALSE(game().isDead()) << "the song no longer matters";
  pull({0, 0});
  // The round is still running, so this ends it, and Nam, who never moved, falls.
  server->command("doll");
  waitFor("Nam's fall", [this] { return namHere()->action == 10002; });
  expect("step 2600");
  goToThePark();
}

TEST_F(DollsGame, whoComesInTheMiddleOfARoundPlaysTheNextOne) {
  ParkService::gI().doJoin(maps::kPark, -1, Vec3(0));
  expect("wait 10 room=13");
  expect("wait 10 popup=none");
  // Lan is in the park at this moment, so the round starts without her. After coming back she may
  // not enter the lawn, and Nam's fall must not touch her.
  server->command("doll");  // Nam plays alone
  ParkService::gI().doJoin(maps::kDollsGame, -1, Vec3(0));
  expect("wait 10 room=506");
  expect("wait 10 popup=none");
  waitFor("Nam", [this] { return namHere() && namHere()->isLoadAllPart; });
  pull({0, 1});
  expect("step 600");
  EXPECT_EQ(game().state(), SquidGameUI::None) << "she sings for others";
  EXPECT_FALSE(game().isDead());
  EXPECT_GT(own().GetPosition().z, 245) << "the lawn is closed";
  pull({0, 0});
  EXPECT_EQ(expect("active " + kGame + "/TimePlay"), "false");
  nam.global.statePlayerSquid(2, nam.id);
  waitFor("Nam's fall", [this] { return namHere()->action == 10002; });
  EXPECT_FALSE(game().isDead());

  // The first "doll" ends Nam's round and the one in begin() starts the next. Without the first,
  // begin() would end the old round and wait for a song in vain.
  server->command("doll");  // it ends
  begin();
  const float start = own().GetPosition().z;
  pull({0, 1});
  waitFor("the lawn", [&] { return own().GetPosition().z < start - 20; });
  waitFor("the end of the song", [] { return game().isDead(); });
  waitFor("the fall", [] { return own().action == 10002; });
  expect("step 3050");
  goToThePark();
}

TEST_F(DollsGame, goesOnWithoutADollOrASong) {
  begin();
  hear({1, 0, 9});  // a song that she doesn't have
  pull({0, 1});
  expect("step 600");
  EXPECT_FALSE(game().isDead()) << "it is green until the next message";
  // These messages end too early: {1, 0} names no song, and {1, 2, 0, 0} has two of the four ID
  // bytes. Each must throw and leave the state as it was.
  for (const auto& cut : {std::initializer_list<int>{1, 0}, {1, 1, 0}, {1, 2, 0, 0}, {1, 5, 0, 1}})
    EXPECT_ANY_THROW(hear(cut));
  EXPECT_EQ(game().state(), SquidGameUI::Green);

  server->command("drop");  // in the middle
  tapOk();
  expect("wait 20 screen=HouseScr");
  EXPECT_FALSE(SquidGameUI::instance());
  // The window is gone by now, so these messages have to pass without it. An exception here would
  // fail the test.
  hear({1, 0, 1});  // too late
  hear({1, 2, 0, 0, 0, 1});
  expect("wait 10 popup=none");
  EXPECT_EQ(own().v, speed);
}

}  // namespace
