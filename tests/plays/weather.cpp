/*
 * Checks which weather falls, where and for how long. One kind covers the whole map and comes with
 * a first argument of 0, the other belongs to a place and comes with 1. Both show up in the scene
 * as objects called "weather_" and the id, which the tests look up to see what falls. The first
 * test goes through the server; most others call the Weather singleton directly, after a helper
 * has fetched the models, and then count frames.
 */
#include "client/world/Weather.h"

#include "client/shell/Moment.h"
#include "client/shell/StoredSettings.h"
#include "client/ui/MyScreen.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "client/world/Load.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Particles.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

// Shows an empty screen and sets the map by hand to 13, where weather may fall, so that most tests
// need no login.
struct WeatherTest : Play {
  struct World : MyScreen {};
  std::unique_ptr<World> world = std::make_unique<World>();
  Weather& weather = Weather::gI();

  WeatherTest() {
    world->show();
    Load::gI().mapCurrent = 13;
    MsgPopup::gI().endNoWait();
  }
  // The body of a destructor runs before the members go, so the singletons end while the screen
  // still exists.
  ~WeatherTest() override { endSingles(); }

  // From then on they show at once, and the time can go faster than the server.
  void fetchBlossomAndLeaves() {
    // A time of 0 means no end, so neither can run out while the other is still being fetched.
    for (int16_t id : {903, 904}) weather.onWeather(1, id, 5, 0, Vec3(1));
    waitFor("leaves and blossom", [] { return falling("weather_903") && falling("weather_904"); });
    weather.clearWeather();
  }
  // Null when there is no such object in the scene, which the tests read as "it doesn't fall".
  static Particles* falling(const char* name) {
    Object* found = scene().findByName(name);
    return found ? found->getFirstBelow<Particles>() : nullptr;
  }
};

TEST_F(WeatherTest, comesFromTheServerAndFollowsTheCamera) {
  enter();
  server->command("weather 0 901 0 0");
  waitFor("snow", [] { return falling("weather_901") && falling("weather_901")->count() > 0; });
  ASSERT_TRUE(falling("weather_901"));
  Object& eye = Main::gI().camera->object();
  CameraPlayer::gI()->setEnabled(false);  // it glides by itself while nobody is there to follow
  // The eye jumps far away; two frames later the snow must have come along, beyond x = 400.
  eye.setPosition({500, 60, 0});
  expect("frame 2");
  EXPECT_GT(scene().findByName("weather_901")->position().x, 400);
  server->command("weather 0 902");
  waitFor("rain", [] { return falling("weather_902") != nullptr; });
  EXPECT_EQ(falling("weather_901"), nullptr) << "there is one of the whole map";
  EXPECT_LT(surroundings().air.r, 1) << "the light is greyer";

  StoredSettings::gI().realLevelGraphics = 2;
  expect("frame 2");
  EXPECT_EQ(falling("weather_902"), nullptr) << "it is too much for weak devices";
  // No new command is sent: the rain is still ordered and comes back as soon as the level allows
  // it.
  StoredSettings::gI().realLevelGraphics = 3;
  waitFor("rain again", [] { return falling("weather_902") != nullptr; });

  // Map 16 is no open air. The light must turn back to plain white along with the end of the rain.
  Load::gI().mapCurrent = 16;
  expect("frame 2");
  EXPECT_EQ(falling("weather_902"), nullptr) << "it does not rain in a shop";
  EXPECT_EQ(surroundings().air, Color(1));
}

TEST_F(WeatherTest, showsMoreOnBetterDevices) {
  fetchBlossomAndLeaves();
  // The amount asked for is 20. Level 3 gives bursts of 20 to 25, level 4 of 25 to 30.
  for (const auto& [level, most] : {std::pair(3, 25), {4, 30}}) {
    StoredSettings::gI().realLevelGraphics = level;
    weather.onWeather(1, 903, 20, 0, {100, 0, 0});
    expect("frame 2");
    ASSERT_TRUE(falling("weather_903"));
    const Particles::Burst& burst = falling("weather_903")->bursts.at(0);
    EXPECT_EQ(std::pair(burst.min, burst.max), std::pair(most - 5, most)) << level;
    weather.clearWeather();
    expect("frame 2");
  }
}

TEST_F(WeatherTest, ofAPlaceFallsOutAndIsGone) {
  fetchBlossomAndLeaves();
  // The helper can't end the test itself. Without the models the frames counted below would prove
  // nothing.
  ASSERT_FALSE(HasFailure());
  for (int time = 0; time < 2; ++time) weather.onWeather(1, 903, 5, 10, {100, 0, 0});
  EXPECT_EQ(weather.listWeather.size(), 1u) << "a second one with the same values restarts the first";
  weather.onWeather(1, 903, 5, 10, {200, 0, 0});
  weather.onWeather(1, 904, 5, 0, {100, 0, 0});
  // 606 frames are just over the 10 seconds asked for: nothing new falls, but the entries stay
  // while the last leaves come down. About five seconds later both are gone, and the one with time
  // 0 remains.
  expect("frame 606");
  ASSERT_TRUE(falling("weather_903"));
  EXPECT_FALSE(falling("weather_903")->emitting);
  EXPECT_EQ(weather.listWeather.size(), 3u);
  expect("frame 305");
  ASSERT_EQ(weather.listWeather.size(), 1u);
  EXPECT_EQ(weather.listWeather.front().ID, 904);
}

TEST_F(WeatherTest, anotherMapKeepsWhatHasNoEnd) {
  fetchBlossomAndLeaves();
  ASSERT_FALSE(HasFailure());
  // Weather of the whole map is kept apart in mainWeather, so the list counts two, not three.
  weather.onWeather(0, 901, 5, 10, Vec3(0));
  weather.onWeather(1, 903, 5, 100, {100, 0, 0});
  weather.onWeather(1, 904, 5, 0, {100, 0, 0});
  reach(Moment::MapLeft);
  EXPECT_EQ(weather.listWeather.size(), 2u) << "what nobody has seen yet belongs to the new map";
  expect("frame 2");
  // After two frames both have been seen. This time the one with 100 seconds goes and the one with
  // time 0 stays, though its particles have to be made anew.
  reach(Moment::MapLeft);
  EXPECT_EQ(weather.listWeather.size(), 1u);
  EXPECT_EQ(falling("weather_904"), nullptr);
  expect("frame 2");
  EXPECT_TRUE(falling("weather_904")) << "it is made again";
  weather.clearWeather();
  EXPECT_FALSE(weather.mainWeather || !weather.listWeather.empty() || falling("weather_904"));
}

TEST_F(WeatherTest, staysOutsideHouses) {
  // Map 121 stands here twice: it is open as a home and closed otherwise, so the number alone
  // doesn't decide.
  for (auto [map, isHome, isOpen] : {std::tuple(4, false, true),
                                     {7, false, false},
                                     {15, false, true},
                                     {16, false, false},
                                     {21, false, true},
                                     {22, false, false},
                                     {121, true, true},
                                     {122, true, false},
                                     {121, false, false}})
    EXPECT_EQ(Weather::isOpenAir(map, isHome), isOpen) << map;
}

}  // namespace
