// Presents in the real city.
#include <fstream>

#include "client/compass/CompassScr.h"
#include "client/compass/LocationSV.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkService.h"
#include "engine/core/log.h"
#include "engine/device/Location.h"
#include "engine/render/Camera.h"
#include "engine/render/WorldText.h"
#include "tests/client/bytes.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

// Lan plays alone here. The helpers look at the marks in the world by object name, and
// prepare("location", ...) decides what the device answers when asked where it is.
struct Compass : Play {
  Compass() { create("Lan"); }
  // For id 1 this is /Compass/LocationObj_1/LocationItem_1. Null means the present is taken or was
  // never there.
  static Object* item(int id) {
    const std::string number = std::to_string(id);
    return scene().find("/Compass/LocationObj_" + number + "/LocationItem_" + number);
  }
  // Empty when the mark is gone or shows no distance yet. std::stof throws on an empty text, so a
  // number may be read from it just after a distance has appeared.
  static std::string distanceTo(int id) {
    const Object* const marker = item(id);
    return marker ? marker->find("distance")->need<WorldText>().text() : "";
  }
  void begin() {
    server->command("presents");
    expect("wait 10 screen=CompassScr");
    for (int id = 1; id <= 4; ++id) EXPECT_TRUE(item(id)) << id;
  }
  // The first present lies 50 m north.
  std::string walk() const {
    // The first two lines hold the same place, so she stands still at first; the third lies
    // 0.00045 degrees farther north, about 50 m. The stream is a temporary and closes at the end
    // of its statement, so the file is complete when its path is returned.
    std::ofstream(folder / "walk") << "0 10.7769 106.7009 0\n6 10.7769 106.7009 0\n12 10.77735 106.70095 0\n";
    return folder / "walk";
  }
};

TEST_F(Compass, leadsToPresentsThatAreTakenByATouch) {
  prepare("location", walk());
  const int32_t coins = Canvas::gI().purse.money1;
  begin();
  waitFor("the distance", [] { return distanceTo(1) == "50.3m"; });
  // Taps from 50.3 m away: a popup must come up and the present must stay.
  expect("tap3d " + item(1)->path());
  expect("wait 5 popup=InfoPopup");
  EXPECT_TRUE(item(1)) << "too far away";
  expect("key escape");
  expect("wait 5 popup=none");

  expect("step 700");
  waitFor("the way there", [] { return std::stof(distanceTo(1)) < 10; });
  expect("step 200");  // the server knows it, too
  expect("tap3d " + item(1)->path());
  waitFor("the present", [] { return !item(1); });
  EXPECT_EQ(Canvas::gI().purse.money1, coins + 100);
  EXPECT_TRUE(item(2));

  expect("tap /Canvas/PanelOut/CompassScr/BtnBack");
  expect("wait 5 screen=HouseScr");
  EXPECT_EQ(scene().find("/Compass"), nullptr);
  EXPECT_NE(server->command("log 3").find("LOCATION -47 kind=12"), std::string::npos);
  // A few steps later the device must no longer be asked for its place, or it would go on after
  // the screen is left.
  expect("step 5");
  EXPECT_EQ(location().status(), Location::Status::Stopped);
}

TEST_F(Compass, staysUsableWithoutAPlace) {
  for (const char* const answer : {"off", "fails", "without compass"}) {
    prepare("location", answer);
    begin();
    expect("step 300");
    // Without a compass the place is still known and just the direction is missing, so a distance
    // appears. In the other two cases there is no place to measure from.
    EXPECT_EQ(distanceTo(2).empty(), std::string(answer) != "without compass") << answer;
    expect("tap /Canvas/PanelOut/CompassScr/BtnChangeType");
    prepare("location", "off");  // refused half-way
    expect("step 200");
    expect("key escape");
    expect("wait 5 screen=HouseScr");
  }
}

TEST_F(Compass, isLeftWhenTheConnectionIsLostAndOpensAgain) {
  prepare("location", walk());
  begin();
  dropConnection();
  expect("step 100");
  EXPECT_TRUE(Main::gI().camera->enabled());
  // Both outcomes are fine: the compass world is gone, or it is still there but switched off.
  EXPECT_FALSE(scene().find("/Compass") && scene().find("/Compass")->active());
  begin();
  expect("tap /Canvas/PanelOut/CompassScr/BtnBack");
  expect("wait 5 screen=HouseScr");
}

TEST_F(Compass, keepsWhatItKnowsWhenAMessageIsShortOrStrange) {
  begin();
  // Hands the message straight to the handler, so the server's own record of the quest stays as it
  // was.
  const auto receive = [](std::string_view payload) {
    Message message(Cmd_Message::LOCATION, ::bytesOf(payload));
    guarded("a message", [&] { GlobalMessageHandler::gI().onMessage(message); });
  };
  receive("0A 0008 01 'Title'");                                // another quest, cut short
  receive("0B 02 00000001 FF 0000 '' '10' '106' 00000002 FF");  // one is taken, and a second one half
  receive("0B 01 00000001 01 0000 'Box' 'ten' '106'");          // nowhere
  receive("0B 01 00000063 FF 0000 'Strange' '10' '106'");       // takes one that isn't there
  receive("0C 'No end' 01");
  receive("07");
  // None of the messages may have touched the four presents. 0x63 above is 99, which must not have
  // appeared either.
  for (int id = 1; id <= 4; ++id) EXPECT_TRUE(item(id)) << id;
  EXPECT_FALSE(item(99));
  EXPECT_EQ(driver().state("screen"), "CompassScr");

  // Another place covers it, without a trace in the world.
  ParkService::gI().doJoin(13, -1, Vec3(0));
  expect("wait 10 room=13");
  EXPECT_FALSE(scene().find("/Compass")->active());
  EXPECT_TRUE(Main::gI().camera->enabled());
  server->command("presents");
  expect("wait 10 screen=CompassScr");
  // The same command with 01 at its end left the screen open before; with 00 it closes. She is in
  // room 13 now, so the way leads to GameScr and not home.
  receive("0C 'The end' 00");
  EXPECT_EQ(driver().state("screen"), "GameScr");
}

TEST(LocationQuest, measuresTheEarth) {
  struct Case {
    Vec2 from, to;
    double metres;
  };
  // One degree on a sphere with a radius of 6371 km is 2 * pi * 6371 / 360 = 111.1949 km. The last
  // case crosses the 180th meridian: from 179.5 to -179.5 is one degree, not 359.
  const Case cases[]{
      {{10, 106}, {10, 106}, 0}, {{0, 0}, {0, 1}, 111'194.9}, {{0, 179.5f}, {0, -179.5f}, 111'194.9}};
  for (const Case& each : cases)
    EXPECT_NEAR(LocationSV::checkDistance2Location(each.from, each.to), each.metres, 0.2);
  // The text has neither trailing zeros nor the additional digits that show up when a float is
  // widened to double.
  EXPECT_EQ(decimalText(106.7009f), "106.7009");
  EXPECT_EQ(decimalText(0), "0");
  EXPECT_EQ(decimalText(1234.5f), "1234.5");
}

}  // namespace
