/*
 * Checks how chairs work out where a player stands before sitting down, which seats are free, and
 * how chairs are found by id. The chairs are built on plain objects whose tags and named points
 * decide the seats. Load is shared by all tests, and its current map also decides the places, so a
 * test that depends on the map sets it first.
 */
#include "client/world/ChairObj.h"
#include "client/world/Load.h"
#include "engine/animation/Animation.h"
#include "tests/client/Device.h"

using namespace engine;

namespace {

struct Seats : Device {
  Load& load = Load::gI();

  // The points hang one level deeper, under a child, so a chair has to search below its direct
  // children.
  static Object& thing(const std::string& tag, std::initializer_list<const char*> points) {
    Object& made = Object::make("thing");
    made.tag = tag;
    made.setPosition({100, 0, 0});
    for (const char* name : points) Object::make(name, &Object::make("part", &made));
    return made;
  }
  // Takes off the position that thing() gives, so the expected texts are relative to the chair.
  // Three significant digits hide small rounding errors.
  static std::string before(const ChairObj& chair, int seat) {
    const Vec3 at = chair.getPosJoin(seat) - Vec3(100, 0, 0);
    char text[40];
    std::snprintf(text, sizeof text, "%.3g %.3g %.3g", at.x, at.y, at.z);
    return text;
  }
};

TEST_F(Seats, haveAPlaceToStandBeforeEach) {
  struct Case {
    int map;
    const char* tag;
    int places, asked;
    const char* stands;
  };
  // Tag, map and seat together choose the place: a sofa gives "8 0 1.7" on map 4 and "0 0 10" on
  // map 13. Seat 7 of a chair with two places still gets a place.
  const Case cases[] = {
      {8, "sofa", 2, 1, "1 0 0"},
      {2, "chairForward", 2, 0, "-0.2 0 0.8"},
      {2, "chairForward", 2, 1, "0.2 0 0.8"},
      {4, "sofa", 1, 0, "8 0 1.7"},
      {3, "sofa", 1, 0, "0.8 0 0"},
      {13, "sofa", 1, 0, "0 0 10"},
      {13, "chair", 2, 1, "8 0 10"},
      {13, "chair", 2, 7, "-8 0 10"},
      {2, "giuong2", 2, 0, "-8 0 10"},
  };
  for (auto& each : cases) {
    // The map must be set before the places are made, as they depend on it.
    load.mapCurrent = each.map;
    ChairObj chair(0, each.places, thing(each.tag, {}));
    chair.CreatePosJoin();
    EXPECT_EQ(before(chair, each.asked), each.stands) << each.map << " " << each.tag << " " << each.asked;
  }
  ChairObj bed(0, 2, 0, &thing("giuong2", {}));
  EXPECT_EQ(before(bed, 0) + ", " + before(bed, 1), "0 0 -5, 0 0 21");
}

TEST_F(Seats, areCountedByTheirPointsOfWhichBadOnesAreLeftOut) {
  // The number of places given is 0, so the three seats come from the points, whose order does not
  // matter.
  ChairObj table(0, 0, 0, &thing("ghe3", {"posS0", "posS2", "posS1"}));
  EXPECT_EQ(table.nSeat, 3);
  EXPECT_EQ(table.getSeatable(), 0);
  // Of these names only posS0 is a usable seat; the others have a number too high, a negative one,
  // no digits or nothing at all. A seat without a point falls back to the chair itself.
  ChairObj broken(0, 1, thing("sofa", {"posS9", "posS-1", "posSx", "posS", "posS0"}));
  EXPECT_EQ(broken.getPosSitObj(0)->name, "posS0");
  EXPECT_EQ(broken.getPosSitObj(9), broken.gameObj.get());

  ChairObj ride(0, 1, thing("ActionItem", {}));
  ride.addPosJoin(2, &thing("part", {}), 77);  // those between them have no point
  EXPECT_EQ(ride.getActionSeat(2), 77);
  EXPECT_EQ(ride.getActionSeat(1), 0);
  EXPECT_EQ(before(ride, 2), "1 0 8");
}

TEST_F(Seats, areTakenAndFreed) {
  load.mapCurrent = 13;
  Object& swing = thing("ghe2", {"posS0", "posS1"});
  auto& clips = swing.add<Animation>();
  clips.add(std::make_shared<Clip>(Clip{"swing", 1, Wrap::Loop, {}}));
  clips.defaultName = "swing";
  ChairObj chair(0, 2, 0, &swing);
  EXPECT_FALSE(clips.isPlaying());

  chair.setSitable(-1, true, nullptr);  // the first
  EXPECT_TRUE(clips.isPlaying()) << "it swings while somebody is on it";
  EXPECT_EQ(chair.getSeatable(), 1);
  // Seat 5 does not exist and the call changes nothing. Taking seat 1 afterwards is what fills the
  // chair.
  chair.setSitable(5, true, nullptr);
  chair.setSitable(1, true, nullptr);
  EXPECT_EQ(chair.getSeatable(), ChairObj::kNoPlace);
  EXPECT_EQ(chair.GetSeatableIndex(), -1);
  // Seat 1 is still taken, so the swing goes on. It stops once the last sitter has left.
  chair.setSitable(0, false, nullptr);
  EXPECT_TRUE(chair.checkCanSit(0) && !chair.checkCanSit(1) && !chair.checkCanSit(2) && clips.isPlaying());
  chair.setSitable(1, false, nullptr);
  EXPECT_FALSE(clips.isPlaying());

  EXPECT_EQ(chair.getIndexAble(), 0);
  // The chair outlives its object and must then answer with -1 and a zero place.
  swing.destroy();
  EXPECT_EQ(chair.getIndexAble(), -1);
  EXPECT_EQ(chair.getPosJoin(0), Vec3(0));
}

TEST_F(Seats, areFoundByTheirIds) {
  // Id 9 is added twice on purpose. It is still found, and the next free id after it is 10.
  for (const int16_t id : {0, 9, 9}) load.addChair(id, 1, "seat", 9, 1, thing("ghe1", {}));
  EXPECT_EQ(load.getChairObj(0)->gameObj->name, "ghe1_0_thing");
  EXPECT_EQ(load.getChairObj(9)->ID, 9);
  EXPECT_FALSE(load.getChairObj(1) || load.getChairObj(10) || load.getChairObj(-1));
  EXPECT_EQ(load.freeChair(0), 1);
  EXPECT_EQ(load.freeChair(9), 10);
  // The chairs would otherwise stay in the shared Load for later tests.
  load.resetAllChair();
}

}  // namespace
