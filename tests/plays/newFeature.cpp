/*
 * Registers a small place, its gate and its button as static objects, which hand themselves to the
 * registries before a test starts. They meet in the one Kite behind single<Kite>(): the map hook
 * fills it, the world hook moves it, the bell counts in it and the button sets the count back. The
 * first test walks that path from the gate to the button. The others check that a screen returns
 * the camera and the people it borrowed, and that the room of all places opens the map.
 */
#include "client/base/layers.h"
#include "client/base/maps.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/shell/Moment.h"
#include "client/ui/MyScreen.h"
#include "client/ui/display/Hud.h"
#include "client/world/GameScr.h"
#include "client/world/MapLoader.h"
#include "client/world/Portals.h"
#include "client/world/Taps.h"
#include "client/world/borrow.h"
#include "engine/render/MeshRenderer.h"
#include "server/Feature.h"
#include "server/World.h"
#include "tests/plays/Play.h"

using namespace engine;

// A place with a gate, something to tap, a button and something that moves. It takes no line anywhere else.
namespace {

constexpr int kMeadow = 640;
struct Kite {
  Ref<Object> object;
  int rings = 0;
};
bool isThere() { return GameScr::gI().roomID == kMeadow; }

const server::Feature place([](server::World& world) {
  world.add({.room = kMeadow, .arrival = {310, 0, 40}});
});
// The room uses the street's map, so 640 needs no map of its own. The first function runs for the
// join and loads it, the second brings the world into view.
const GameScr::Rooms room{{kMeadow, [](GameScr::Join&) { MapLoader::gI().loadMap(maps::kStreet); },
                           [](const GameScr::Join&) { GameScr::gI().showWorld(); }}};
const Portals gate{{"toTheMeadow", [] { ParkService::gI().doJoin(kMeadow, -1, Vec3(0)); }}};
// The count comes from the name of what was tapped: bell_3 takes rings from 0 to 3 in the test
// below.
const Taps::ByName bell{{"bell", [](const Taps::Tapped& bell) { single<Kite>().rings += bell.number(1); }}};
const Hud::Buttons button{
    {.picture = "hd/menuIcon/ic_40", .act = [] { single<Kite>().rings = 0; }, .when = isThere}};
// Without the check, a kite would be made on other maps too.
const At stands(Moment::MapStands, [] {
  if (isThere()) single<Kite>().object = Object::make("kite");
});
// The test relies on one call per step: after "step 10", x has grown by exactly 10.
const At moves(Moment::WorldThings, [] {
  if (auto& kite = single<Kite>().object) kite->setPosition(kite->position() + Vec3(1, 0, 0));
});

struct NewFeature : Play {
  NewFeature() { create("Lan"); }
  const std::string row = "/Canvas/PanelGeneral/MainScr/Top/MenuHouseScr/";
};

TEST_F(NewFeature, addsAPlaceFromItsOwnFile) {
  GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
  expect("wait 10 active " + row + "BtnMess");
  expect("step 50");
  EXPECT_EQ(expect("active " + row + "ic_40"), "false") << "it leads nowhere here";
  GameScr::gI().doJoin("toTheMeadow");
  expect("wait 10 room=" + std::to_string(kMeadow));
  expect("wait 10 popup=none");
  const Vec3 own = Canvas::gI().mirel->GetPosition();
  // The height is taken from the player himself, so only x and z of the arrival count.
  EXPECT_LT(glm::distance(own, Vec3(310, own.y, 40)), 1);

  auto& [kite, rings] = single<Kite>();
  ASSERT_TRUE(kite);
  const float before = kite->position().x;
  expect("step 10");
  EXPECT_EQ(kite->position().x, before + 10);

  Object& tower = Object::make("bell_3");
  tower.layer = layers::Thing;
  tower.setPosition(own + Vec3(0, 20, 0));
  tower.setLocalScale(20);
  tower.add<MeshRenderer>().setMesh(boxMesh());
  tower.need<MeshRenderer>().setMaterial(std::make_shared<Material>());
  expect("step 100");
  expect("tap3d /bell_3");
  EXPECT_EQ(rings, 3);
  expect("tap " + row + "ic_40");
  EXPECT_EQ(rings, 0);
}

// --- What a screen borrows

struct Portrait : MyScreen {
  void show() override {
    MyScreen::show();
    borrowCamera(borrowed, CameraPlayer::Type_Profile);
    CameraPlayer::gI()->lockCamera = true;
    hidePeople(borrowed);
    hideNames(borrowed);
  }
};

TEST_F(NewFeature, aScreenGivesBackWhatItHasBorrowed) {
  // The offset is not part of the tuple: it is compared below with a tolerance of 1, while these
  // four have to match exactly.
  const auto looks = [] {
    const CameraPlayer& camera = *CameraPlayer::gI();
    const CameraPlayer::View view = camera.view();
    return std::tuple(view.type, view.lock, view.fieldOfView, Mirel::playerHold().activeSelf());
  };
  const auto isBack = [&](const auto& before, const char* way) {
    expect("wait 20 popup=none");
    expect("step 200");
    EXPECT_EQ(looks(), before) << way;
  };
  expect("step 200");
  const auto before = looks();
  const float distance = glm::length(CameraPlayer::gI()->view().offset);
  Portrait portrait;
  portrait.show();
  // Without a visible change here, the comparisons after each way out would prove nothing.
  EXPECT_NE(looks(), before);
  GameScr::gI().SetCurrent();
  isBack(before, "another screen");
  EXPECT_NEAR(glm::length(CameraPlayer::gI()->view().offset), distance, 1);

  portrait.show();
  GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
  ParkService::gI().doJoin(maps::kPark, -1, Vec3(0));
  expect("wait 10 room=13");
  isBack(before, "a join");

  portrait.show();
  dropConnection();
  isBack(before, "a lost connection");
}

TEST_F(NewFeature, theRoomOfAllPlacesIsTheirMap) {
  GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
  ParkService::gI().doJoin(maps::kOverview, -1, Vec3(0));
  expect("wait 10 screen=MiniMapScr");
  expect("wait 10 popup=none");
}

}  // namespace
