// Evening and night over the places.
#include "client/base/maps.h"
#include "client/home/FarmService.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/shop/ShopScr.h"
#include "client/sky/SkyBox.h"
#include "client/world/Load.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

struct Evening : Play {
  Evening() {
    create("Lan");
    GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
    goToThePark();
  }
  void goToThePark() {
    ParkService::gI().doJoin(maps::kPark, -1, Vec3(0));
    expect("wait 10 screen=GameScr");
    expect("wait 10 room=13");
    expect("wait 10 popup=none");
    expect("step 10");
  }
  // How far the lamps are on.
  static float night() {
    // Read from the alpha of the material shared by the lamps: 0 is off, 1 fully on. The map must
    // have an object "nha", so this is asked in the park only.
    return Load::gI().mapObject->find("nha")->getFirstBelow<Renderer>()->sharedMaterial()->color().a;
  }
  static float daylight() { return surroundings().sky->number("_CExposure"); }
};

TEST_F(Evening, staysOutside) {
  server->command("sky 1 2");
  waitFor("the night", [] { return night() == 1; });
  EXPECT_LT(daylight(), 0.2f);
  GlobalService::gI().doGetHandler(Canvas::HOUSE_TYPE);
  FarmService::gI().getInfoHouse(0, -1);
  expect("wait 10 screen=HouseScr");
  expect("wait 10 popup=none");
  expect("step 10");
  // Indoors all of it must be neutral again, though the server still has night: no night, white
  // ambient light at full strength, exposure 1.
  EXPECT_EQ(surroundings().night, 0);
  EXPECT_EQ(surroundings().ambientColor, Color(1));
  EXPECT_EQ(surroundings().ambientIntensity, 1);
  EXPECT_EQ(daylight(), 1);
  GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
  goToThePark();
  // Checked without waiting for it: who comes back at night must find the lamps fully on, not see
  // them fade in once more.
  EXPECT_EQ(night(), 1);
  EXPECT_EQ(surroundings().night, 1) << "also for what stands there in its own right";
}

TEST_F(Evening, hasComeToPlacesThatTakeLongToLoad) {
  server->command("sky 1 2");
  for (const int room : {maps::kTownHouses, maps::kPetArena}) {
    goTo(room);
    expect("step 10");
    EXPECT_LT(daylight(), 0.2f) << room;
  }
}

TEST_F(Evening, isWhatTheServerSaysAndStaysSound) {
  server->command("sky 1 2");
  waitFor("the night", [] { return night() == 1; });
  const float before = SkyBox::current()->time();
  // Values out of the usual order may change the time of day, but neither it nor the lamps may
  // leave the range from 0 to 1. The time before is only printed for a failure.
  for (const char* odd : {"sky 0 61", "sky 0 -5", "sky 7 1"}) {
    server->command(odd);
    expect("step 60");
    const float time = SkyBox::current()->time();
    EXPECT_TRUE(time >= 0 && time <= 1) << odd << ' ' << time << ' ' << before;
    EXPECT_TRUE(night() >= 0 && night() <= 1) << odd;
  }
  server->command("sky 0 60");
  expect("step 60");

  ShopScr::gI().show();
  // The messages still arrive while the shop is shown, yet the exposure must stay at 1.
  for (const char* each : {"sky 1 2", "sky 0 61", "sky 0 -5", "sky 7 1"}) server->command(each);
  expect("step 60");
  EXPECT_EQ(daylight(), 1) << "in a shop nobody sees it";
  // Said while the shop is still open, so the park has to take up on arrival what came in
  // meanwhile: lamps at 0.
  server->command("sky 1 0");
  goToThePark();
  EXPECT_EQ(night(), 0);
}

}  // namespace
