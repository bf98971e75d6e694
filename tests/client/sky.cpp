/*
 * Tests how the time of day shows in the sky and in the ambient light. The server's messages go
 * through GlobalMessageHandler as they would from the network, the loop moves the game clock on,
 * and the result is read from the sky box's time or from the shared surroundings(). A sky box
 * changes those surroundings while its map exists and has to put them back when the map is
 * destroyed.
 */
#include "client/base/maps.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/sky/SkyBox.h"
#include "client/sky/SkyBoxDayNight.h"
#include "client/world/Load.h"
#include "engine/core/Loop.h"
#include "tests/client/Device.h"

using namespace engine;

namespace {

struct Sky : Device {
  Ref<Object> map = Object::make("map");
  SkyBox& sky = add();

  SkyBox& add() {
    auto& made = map->add<SkyBox>();
    made.colors = {Color(0.5f), Color(0.25f)};
    made.tColors = {0, 1};
    // The exposure falls from 1 at the start of the day to 0 at its end, so a test can read the
    // phase from it.
    made.sang.keys = {{0, 1}, {1, 0}};
    return made;
  }
  static void send(int8_t kind, int32_t value) {
    myWriter out;
    out.writeByte(1);
    // Kind 0 sets the pace of the day and kind 1 fixes the time.
    out.writeByte(kind);
    out.writeInt(value);
    Message message(Cmd_Message::CUSTOM_FUNCTION, out.takeData());
    GlobalMessageHandler::gI().onMessage(message);
  }
  static void waitForMinute(int minute) {
    while (gameClock().localTime().tm_min != minute) loop().runFrame(false);
  }
};

TEST_F(Sky, followsTheClockAtTheServersPace) {
  waitForMinute(1);
  send(0, 60);
  // At 60 a minute of the clock is one hour of 24, so a whole day takes 24 minutes.
  EXPECT_NEAR(sky.time(), 1 / 24.f, 1e-4f);
  waitForMinute(2);
  EXPECT_NEAR(sky.time(), 2 / 24.f, 1e-3f);
  // Above 60 the message is ignored and the old pace goes on.
  send(0, 61);  // there is no such day
  EXPECT_NEAR(sky.time(), 2 / 24.f, 1e-3f);
  waitForMinute(30);
  send(0, 2);
  EXPECT_NEAR(sky.time(), 0.233f, 1e-3f) << "the phase wraps";
  send(0, 60);
  loop().runFrame(false);
  loop().runFrame(false);
  // Minute 30 lies past the end of a day of 24 minutes, and the time goes back to 0.
  EXPECT_NEAR(sky.time(), 0, 1e-3f) << "the day is over";
}

TEST_F(Sky, staysWhereItIsFixedAndIsForgottenWithItsMap) {
  const Surroundings* const around = &surroundings();
  map->destroy();
  // Copied while no map with a sky exists, as the state to be found again at the end.
  const Surroundings before = *around;
  map = Object::make("home");
  // The fixture's own sky reference still means the one of the destroyed map, so from here on only
  // the surroundings are looked at.
  add();
  send(1, 1);
  for (int i = 0; i < 200; ++i) loop().runFrame(false);
  // Fixed at the end of the day: exposure 0 after all these frames.
  EXPECT_EQ(around->sky->number("_CExposure"), 0);
  send(0, 60);
  for (int i = 0; i < 5; ++i) loop().runFrame(false);
  EXPECT_EQ(around->sky->number("_CExposure"), 1);
  EXPECT_EQ(around->ambientColor, Color(0.5f));

  map->destroy();
  EXPECT_EQ(around->ambientColor, before.ambientColor);
  EXPECT_EQ(around->ambientIntensity, before.ambientIntensity);
  EXPECT_EQ(around->sky, before.sky);
  // The sky's own number must be put back too, not just the pointer to it.
  EXPECT_EQ(around->sky->number("_CExposure"), 1);
  send(0, 60), send(1, 2);  // nobody is there to hear it
}

// On the map of all places a day lasts two minutes, and the night as long.
TEST_F(Sky, isShortOnTheMapOfAllPlaces) {
  map->destroy();
  map = Object::make("places");
  const Ref<SkyBoxDayNight> days = map->add<SkyBoxDayNight>();
  const auto light = [] { return surroundings().sky->number("_CExposure"); };
  loop().runFrame(false);
  EXPECT_EQ(surroundings().ambientColor, Color(1)) << "elsewhere nothing changes";
  Load::gI().mapCurrent = maps::kOverview;
  float least = 1, most = 0, bluest = 0;
  // Four minutes at 60 frames a second, which is one whole day and night.
  for (int frame = 0; frame < 4 * 60 * 60; ++frame) {
    loop().runFrame(false);
    // Leaves out the first minute, in which the light may still be coming from its starting value.
    if (frame < 60 * 60) continue;
    least = std::min(least, light());
    most = std::max(most, light());
    bluest = std::max(bluest, surroundings().ambientColor.b - surroundings().ambientColor.r);
  }
  EXPECT_LT(least, 0.1f);
  EXPECT_GT(most, 0.5f);
  EXPECT_GT(bluest, 0.15f) << "nights are blue";

  days->allDayNightLong(SkyBoxDayNight::MIN);
  for (int frame = 0; frame < 60 * 90; ++frame) loop().runFrame(false);
  // An exact comparison, as the light should have come to rest after a minute and a half. A new
  // time zone then has to move it again.
  EXPECT_EQ(light(), 0.02f);
  days->setTimeZone(1);
  for (int frame = 0; frame < 60 * 60; ++frame) loop().runFrame(false);
  EXPECT_NE(light(), 0.02f);
}

}  // namespace
