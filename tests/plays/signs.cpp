// A tap goes where it points: signs lead where their doors do, and backs of seats are seats.
#include "client/base/maps.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/templates/Template.h"
#include "tests/engine/Files.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

// Lan is logged in by the constructor, so own() may be dereferenced in the tests. A usual round is
// standThere(), then tap(), then way(): the first wipes the old way and settles the camera, the
// second turns a world point into a pixel, the third reads what the tap has brought about.
struct Signs : Play {
  Signs() { create("Lan"); }
  static Mirel& own() { return *Mirel::own(); }

  // Also on a long phone.
  static constexpr Vec2 kWindows[]{{1280, 720}, {2340, 1080}};

  // Any walk still going on is ended and moveToJoin emptied, or way() would return the answer to
  // an earlier tap. Only x and z of the place count: y is replaced by the player's own height, so
  // callers may pass a point high up on a sign.
  void standThere(Vec3 place) {
    own().SetMoveTo(own().GetPosition(), -1, false);
    own().PrepairMove(Vec3(0));
    own().moveToJoin.clear();
    place.y = own().GetPosition().y;
    standAt(place);
    expect("step 160");  // the camera follows
  }

  // The pixel holds only for the camera as it is at this moment, so the camera must have come to
  // rest before.
  void tap(Vec3 seen) {
    const Vec2 pixel = pointerFromScreen(Vec2(Main::gI().camera->toScreen(seen)));
    expect("tap " + std::to_string(pixel.x) + " " + std::to_string(pixel.y));
  }

  // Which way one has set out for; none: one goes nowhere, or only for a walk.
  std::string way() {
    // Stops at the first step that fills moveToJoin and gives up after 80. An empty result is
    // therefore a real answer, and one that costs the full 80 steps.
    for (int i = 0; i < 80 && own().moveToJoin.empty(); ++i) expect("step 1");
    return own().moveToJoin;
  }

  // An empty path means the root of the map. A wrong path throws with its name instead of ending
  // in a null reference.
  static Object& thing(const std::string& path) {
    Object* const found = path.empty() ? Load::gI().mapObject.get() : Load::gI().mapObject->find(path);
    if (!found) throw std::runtime_error("there is no " + path);
    return *found;
  }
};

TEST_F(Signs, leadWhereTheirDoorsLead) {
  struct Sign {
    int room;           // 0: the own garden
    const char* thing;  // that has it
    Vec3 at;            // in it
    const char* way;
    // Added to the sign's position along the axes of the world, whichever way the thing itself is
    // turned.
    Vec3 from{30, 0, 70};
  };
  constexpr Vec3 kBus{-14, 47, -7};
  for (const Sign& each : {Sign{0, "exit", {0, 45, 3.4f}, "exit", {70, 0, 20}},
                           {maps::kStreet, "mapsv505", {18, 46, 12.4f}, "mapsv505"},
                           {maps::kStreet, "", {160.7f, 46, -109.6f}, "shop"},
                           {maps::kStreet, "cafe", {17, 46, 12.4f}, "cafe"},
                           {maps::kStreet, "mapHall", {0, 55, 8}, "mapHall"},
                           {maps::kSquare, "racing", {22, 20, 14}, "racing"},  // the edge of a wide door
                           {maps::kStreet, "bus", kBus, "bus"},
                           {maps::kPark, "bus", kBus, "bus"}}) {
    // The garden is entered anew, other rooms only if the player isn't there yet: of the four
    // entries in a row for kStreet, the last three normally stay where the first has led.
    if (!each.room) {
      expect("go MapHouse0");
      expect("step 60");
      expect("wait 20 popup=none");
    } else if (Load::gI().mapCurrent != each.room) {
      goTo(each.room);
    }
    // A world point doesn't change with the window, so one value serves both sizes, while tap()
    // works out the pixel anew for each.
    const Vec3 sign = thing(each.thing).toWorld(each.at);
    for (const Vec2 size : kWindows) {
      // Resized before standThere(), whose 160 steps then also serve the camera in its new shape.
      window().resize(int(size.x), int(size.y));
      standThere(sign + each.from);
      tap(sign);
      EXPECT_EQ(way(), each.way) << "map " << each.room << ", " << size.x << " wide";
    }
  }
}

TEST_F(Signs, areNotMeantByATapOnWhoStandsBeforeThem) {
  goTo(maps::kPark);
  Bot nam("Nam");
  nam.enter(server->gamePort());
  const Vec3 gate = thing("beach").position(), face{0, 24, 0}, chest{0, 17, 0};
  nam.join(maps::kPark, gate + Vec3(0, 0, 20));
  Mirel* who = nullptr;
  // He may be known before his body has loaded, so both are awaited. The lambda also sets who,
  // which is null until then.
  waitFor("Nam", [&] { return (who = Load::gI().getMirel(nam.id)) && who->body.finishLoading(); });
  standThere(gate + Vec3(30, 0, 50));
  for (const Vec3 part : {face, chest, Vec3(0, 5, 0)}) {
    // Emptied each time, or the focus from the tap on his face would let the taps on his chest and
    // feet pass as well.
    Load::gI().focusPlayer = nullptr;
    tap(who->GetPosition() + part);
    expect("step 5");
    EXPECT_EQ(Load::gI().focusPlayer.get(), who) << part.y;
    expect("key escape");
    expect("step 30");
  }
  // Nam is sent off first, so that the next two taps are between oneself and the gate.
  nam.park.doMove({300, 0, 60}, 0);
  standThere(gate + Vec3(0, 0, 22));
  tap(own().GetPosition() + chest);
  EXPECT_EQ(way(), "") << "it was a tap on oneself";
  standThere(gate + Vec3(0, 0, 22));
  // Same standing place as for the tap before; only the point differs, 16 aside and 12 up from the
  // gate's origin instead of 17 above her own feet.
  tap(gate + Vec3(16, 12, 0));
  EXPECT_EQ(way(), "beach") << "beside oneself one sees the gate";
}

// A tap on whoever stood there would lead through.
TEST_F(Signs, ofGatesHaveNobodyBelowThem) {
  goTo(maps::kBeach);
  for (const char* gate : {"pathPark", "dance"})
    for (const float aside : {-12.f, 0.f, 12.f}) {
      // The middle of the gate's foot and 12 to either side, in the gate's own coordinates, so the
      // points turn with it.
      const Vec3 below = thing(gate).toWorld({aside, 0, 0});
      EXPECT_GT(MapPath::gI().GetType(below), MapPath::DO_BOI) << gate << ' ' << aside;
    }
}

TEST_F(Signs, ofSeatsAreTheirBacks) {
  struct Seat {
    int room;
    const char* thing;
    Vec3 back;
  };
  for (const Seat& each : {Seat{maps::kCafe, "seats/sofa_0", {-16, 13, 10}},
                           {maps::kPark, "seatsForTwo/chairForward_0", {5, 13, -18.6f}},
                           {maps::kBeach, "seats/sofa_0", {-39, 10, 10}}}) {
    goTo(each.room);
    for (const Vec2 size : kWindows) {
      window().resize(int(size.x), int(size.y));
      const Vec3 back = thing(each.thing).toWorld(each.back);
      standThere(back + Vec3(45, 0, 45));
      // In the second window size she comes from the seat she has just taken. If she still sat,
      // the wait below would be over at once and prove nothing.
      EXPECT_FALSE(own().isSitOnSomeThing());
      tap(back);
      waitFor(("to sit, map " + std::to_string(each.room)).c_str(), [] { return own().isSitOnSomeThing(); });
      expect("step 60");
      if (driver().state("dialog") != "none") expect("key escape");  // of dishes
    }
  }
}

// Scenes of other servers bring their own signs, and a camera that looks at them.
TEST_F(Signs, ofOtherServersTellTheBoardDigitByDigit) {
  // With 12 on the board, the plate "chuc" must show 1 and "donvi1" must show 2.
  GameScr::gI().boardID = 12;
  Files files;
  files.all["sign.xml"] = R"(<Object name="sign"><RegionScript/><SpriteRenderer name="chuc"/>)"
                          R"(<SpriteRenderer name="donvi1"/></Object>)";
  const Object& sign = instantiate(*files.load<Template>("sign"));
  expect("frame 2");
  for (const auto& [plate, digit] : {std::pair("chuc", "1"), {"donvi1", "2"}}) {
    const auto picture = resources().load<Texture>(std::string("area/number_") + digit);
    ASSERT_TRUE(picture);
    // Compares the texture object itself, not its pixels, so the sign must have got its picture
    // from the same resources.
    EXPECT_EQ(sign.find(plate)->need<Renderer>().material()->texture(), picture);
  }
}

TEST_F(Signs, areLookedAtByACameraThatGoesWithThePlayerUntilOneDrags) {
  Files files;
  files.all["eye.xml"] = R"(<Object name="eye"><CameraTest followPlayer="true"/></Object>)";
  instantiate(*files.load<Template>("eye"));
  // Steps first, so the target has time to follow, and looks it up by name each time; a missing
  // target counts as not with her. The limit of 1 is far below the 20 she is moved, so a target
  // left behind can't pass.
  const auto isWithHer = [&] {
    expect("step 2");
    const Object* const target = scene().findByName("CameraTarget");
    return target && glm::distance(target->position(), own().GetPosition()) < 1;
  };
  EXPECT_TRUE(isWithHer());
  standAt(own().GetPosition() + Vec3(20, 0, 0));
  EXPECT_TRUE(isWithHer());
  // The press is not released, so the same move of 20 that the target followed above now happens
  // during a touch.
  expect("press 0 960 400");
  expect("step 5");
  standAt(own().GetPosition() + Vec3(20, 0, 0));
  EXPECT_FALSE(isWithHer());
}

}  // namespace
