// The tracks and the paddock, as the client gets them.
#include "server/racing/races.h"

#include <gtest/gtest.h>

#include <set>

#include "client/base/layers.h"
#include "client/data/tables/RaceCarTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/racing/WayPoint.h"
#include "content/Built.h"
#include "engine/files/files.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Folder.h"
#include "engine/resources/Pack.h"
#include "engine/templates/Template.h"
#include "tests/engine/EngineTest.h"

using namespace engine;

namespace {

constexpr uint32_t kGround = layerMask(layers::Ground);

struct RacesTest : EngineTest {
  const content::Built built;

  // Problems in the template are reported as failures, but the object is made all the same. It
  // stays in the scene until the caller destroys it.
  static Object& make(const Bytes& file, const std::string& id) {
    const auto made = openPack(file)->load<Template>(id);
    for (auto& problem : made->problems()) ADD_FAILURE() << problem;
    return instantiate(*made);
  }

  // Each track of the catalogue by itself.
  void forEachTrack(const std::function<void(Object& track)>& look) {
    const auto table = readTable<RaceCarTable::File>(built.table(TableId::RaceCars));
    // Without these two a catalogue that came out empty would let every test on tracks pass.
    EXPECT_GE(table.maps.size(), 2U);
    EXPECT_GE(table.tracks.size(), 3U);
    for (const auto& [route, map] : table.tracks) {
      SCOPED_TRACE(route.nameRoute);
      const std::string id = std::to_string(route.idModelRoute);
      Object& track = make(built.file(AssetKind::Scene, id).value(), id);
      look(track);
      // All tracks share one scene, so one that stayed would catch the rays meant for the next.
      track.destroy();
    }
  }
};

// The direction without its slope, one unit long. It must not point straight up or down, as
// nothing would be left to normalize.
Vec3 flat(Vec3 way) { return normalized(Vec3(way.x, 0, way.z)); }

// From the height of the road, whatever leads over it.
std::optional<RayHit> below(Vec3 at) { return rayCast({at + kUp * 30.f, -kUp}, 100, kGround); }

TEST_F(RacesTest, tracksLeadBackToTheirLineOnAllWays) {
  int branches = 0;
  forEachTrack([&](Object& track) {
    Object& points = *track.find("Waypoints");
    std::set<const Object*> reached;
    // Goes through the points from one to the next and returns the shortest distance from this one
    // to the line. At a fork with 600 and then 500 on one side, and 700 and then 700 on the other,
    // that is 1,100. Every point it passes is put into reached.
    const std::function<float(Object&)> drive = [&](Object& from) {  // to the line, on the shortest way
      reached.insert(&from);
      // Stays this large at a point that leads nowhere, which then makes the lap far too long for
      // the checks below.
      float least = 1e9f;
      for (const auto& next : {from.need<WayPoint>().next, from.need<WayPoint>().next2}) {
        if (!next) continue;
        const float far = glm::distance(from.position(), next->position());
        EXPECT_GE(far, 480) << from.name << ": cars of the computer look 400 ahead";
        // The point with index 0 is the line, and the search has to end there, or it would go
        // round forever.
        least = std::min(least, far + (next->index() == 0 ? 0 : drive(*next)));
      }
      // Points behind a place where two ways meet again are visited once for each way, so a fork
      // may count more than once. The test asks just for one at least.
      branches += from.need<WayPoint>().next2 ? 1 : 0;
      return least;
    };
    constexpr float kUsual = 750, kFastest = 990;  // units a second
    // Begins at the line itself, so this is a whole lap. At the usual speed it has to last between
    // 15 and 25 seconds, which is 11,250 to 18,750 units.
    const float length = drive(points.child(0));
    EXPECT_GT(length / kUsual, 15);
    EXPECT_LT(length / kUsual, 25);
    EXPECT_GT(length / kFastest * 1000, server::kShortestLap) << "whoever is so fast has to be believed";
    // A point that no way leads to would be missing from the set.
    EXPECT_EQ(reached.size(), points.children().size());
  });
  EXPECT_GE(branches, 1);
}

TEST_F(RacesTest, aCarInAnyLaneStaysOnTheRoad) {
  // Both sides of the middle are tried at every step of 50 units: a car may drive 150 to the side
  // and takes up 18 more.
  constexpr float kLane = 150, kHalfCar = 18, kStep = 50;
  forEachTrack([&](Object& track) {
    for (auto& from : track.find("Waypoints")->children())
      for (const auto& next : {from->need<WayPoint>().next, from->need<WayPoint>().next2}) {
        if (!next) continue;
        // Level, so that the lanes lie beside the road at the same height even where it climbs.
        // Which side it points to doesn't matter, as both are tried.
        const Vec3 way = next->position() - from->position(), right = glm::cross(kUp, flat(way));
        for (float far = 0; far < glm::length(way); far += kStep) {
          const Vec3 middle = from->position() + normalized(way) * far;
          for (const float side : {-1.f, 1.f}) {
            const auto floor = below(middle + right * (side * kLane));
            ASSERT_TRUE(floor);
            // The first ground under the lane has to be the road. Other ground would be hit as
            // well, but under another name.
            EXPECT_EQ(floor->object->name, "floor") << from->name << ", " << far << ", " << side;
            EXPECT_NEAR(floor->point.y, middle.y, 20);
            // Looks sideways from 10 above the middle, over 150 + 18 = 168 units and without
            // asking for a layer, so borders and things beside the road both count if they stand
            // too near.
            EXPECT_FALSE(rayCast({middle + kUp * 10.f, right * side}, kLane + kHalfCar))
                << from->name << ", " << far << ", " << side;
          }
        }
      }
  });
}

TEST_F(RacesTest, carsStartBehindTheLineOnFreePlaces) {
  forEachTrack([&](Object& track) {
    const Object& line = track.find("Waypoints")->child(0);
    // The way the race goes, from the line to the next point. Places are measured along it: a
    // negative distance is behind the line, and each has to be at least 40 back.
    const Vec3 ahead = flat(line.need<WayPoint>().next->position() - line.position());
    const auto& places = track.find("StartPostions")->children();
    ASSERT_GE(places.size(), 6U);
    for (size_t i = 0; i < places.size(); ++i) {
      const Object& place = *places[i];
      EXPECT_EQ(place.name, "Pos_" + std::to_string(i));
      EXPECT_LT(glm::dot(place.position() - line.position(), ahead), -40);
      // Within about 18 degrees of the way ahead.
      EXPECT_GT(glm::dot(place.forward(), ahead), 0.95f);
      const auto floor = below(place.position());
      ASSERT_TRUE(floor);
      EXPECT_EQ(floor->object->name, "floor");
      EXPECT_LT(std::abs(floor->point.y - place.position().y), 3);
      for (size_t other = 0; other < i; ++other) {  // a car is 35 wide and 57 long
        const Vec3 apart = place.position() - places[other]->position();
        const float along = std::abs(glm::dot(apart, ahead)), across = glm::length(glm::cross(apart, ahead));
        // It's enough to be apart in one direction. Two places side by side, 50 across and 0
        // along, are fine; 50 along and 35 across would let the cars touch or nearly so.
        EXPECT_TRUE(along > 60 || across > 40) << i << " and " << other;
      }
    }
  });
}

// Whoever gets over the border does not fall out of the world.
TEST_F(RacesTest, thereIsGroundEverywhere) {
  forEachTrack([&](Object&) {
    // A grid of 9 by 9 rays from a height of 1,000, each 1,100 long, so the ground has to lie no
    // deeper than 100 below zero.
    for (float x = -6000; x <= 6000; x += 1500)
      for (float z = -6000; z <= 6000; z += 1500)
        EXPECT_TRUE(rayCast({{x, 1000, z}, -kUp}, 1100, kGround)) << x << ", " << z;
  });
}

// The client turns who wins by these angles, and looks from there.
TEST_F(RacesTest, winnersStandUprightBeforeTheCamera) {
  const Quat put = fromEuler(Vec3(90));
  constexpr Vec3 kCamera{-1552, 487, 870};
  const Quat look = fromEuler({9.5f, 123, 0});
  const auto waiting = readFile(builtInFolder() / "Data/Android/ImgMapWD22.bytes").value();
  // Two maps have to suit the same camera and the same angles: the one among the built-in files
  // and the scene 800 from the content.
  for (const auto& [file, id] :
       {std::pair(waiting, "22"), {built.file(AssetKind::Scene, "800").value(), "800"}}) {
    SCOPED_TRACE(id);
    Object& map = make(file, id);
    EXPECT_TRUE(map.find("WaitRoomCollider"));
    for (const auto& [place, turned] : {std::pair("buc_item/PosTop/Top_1", 0.f),
                                        {"buc_item/PosTop/Top_2", 0},
                                        {"buc_item/PosTop/Top_3", 0},
                                        {"buc_item/PosCar", 110}}) {  // in its first two seconds
      SCOPED_TRACE(place);
      const Object* const step = map.find(place);
      ASSERT_TRUE(step);
      // Read from the right: the figure is first turned by put, then by its own angle about the z
      // axis of the step, and then with the step as it stands in the map. In another order the
      // angles would turn about other axes.
      const Quat who = step->rotation() * fromEuler({0, 0, turned}) * put;
      // At most about 8 degrees from upright, and in the next check at most about 26 from facing
      // the camera.
      EXPECT_GT((who * kUp).y, 0.99f);
      EXPECT_GT(glm::dot(who * kForward, flat(kCamera - step->position())), 0.9f);
      EXPECT_GT(std::abs((step->rotation() * kForward).y), 0.99f) << "the plinth turns about this";
      // A point 15 above the step, as the camera sees it: x to the side, y up, z into the depth.
      // Divided by the depth they tell how far from the middle of the picture it is; 0.25 is about
      // 14 degrees.
      const Vec3 seen = glm::inverse(look) * (step->position() + kUp * 15.f - kCamera);
      EXPECT_LT(std::abs(seen.x / seen.z), 0.25f) << "also in a narrow window";
      EXPECT_LT(std::abs(seen.y / seen.z), 0.2f);
    }
    // Both maps would otherwise stand in the same scene while the second is looked at.
    map.destroy();
  }
}

}  // namespace
