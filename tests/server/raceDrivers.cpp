// The computer's cars of a race.
#include "server/racing/RaceDrivers.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "client/data/AssetKind.h"
#include "content/Built.h"

using namespace engine;
using server::Course;
using server::RaceDrivers;

namespace {

// On each track, and round somebody who stands on the road. Where it parts, some take each way.
TEST(RaceDrivers, comeRoundWithoutDrivingIntoAnybody) {
  // kStep is the farthest a car may move in one tenth of a second, and kWide the distance that any
  // two must keep.
  constexpr float kFastest = 36, kWide = 30, kStep = 100, kStandsAt = 3'000;
  constexpr float kApart = 150;                                       // two roads
  constexpr int kCars = 6, kLaps = 3, kSoonest = 650, kLatest = 900;  // tenths of a second
  const content::Built content;
  Clock clock;
  for (const std::string track : {"811", "812", "821"}) {
    bool isMainTaken = false, isSideTaken = false;
    for (uint64_t seed = 0; seed < 5; ++seed) {
      SCOPED_TRACE(track + ", " + std::to_string(seed));
      // Seeded before the drivers are made, so that a failure can be repeated from the seed in its
      // trace.
      clock.seed(seed);
      const Bytes archive = *content.file(AssetKind::Scene, track);
      const Course way(archive, track);
      RaceDrivers drivers(way, clock);
      for (int place = 0; place < kCars; ++place) drivers.add(place, kFastest);
      // The first place is that of whoever stands on the road. The cars follow, so places[i]
      // belongs to cars[i - 1].
      std::vector<Vec3> places{way.spot(kStandsAt).at};
      for (const auto& car : drivers.cars) places.push_back(drivers.pose(car).position);
      const auto isOnTheWay = [](const RaceDrivers::Car& car) { return car.lap < kLaps; };
      int tenths = 0;
      for (; std::ranges::any_of(drivers.cars, isOnTheWay); ++tenths) {
        // A car that is stuck fails here after 90 seconds instead of keeping the loop going for
        // ever.
        ASSERT_LT(tenths, kLatest);
        drivers.drive({drivers.whereIs(places[0], kStandsAt, 0)});
        for (size_t i = 1; i < places.size(); ++i) {
          const Vec3 before = std::exchange(places[i], drivers.pose(drivers.cars[i - 1]).position);
          ASSERT_LT(glm::distance(places[i], before), kStep);
          const Vec3 main = way.spot(drivers.cars[i - 1].done).at;
          // Both roads are measured at the same point of the course. If they are more than 150
          // apart, a car within 75 of the main one has taken that, and any other the side road.
          if (glm::distance(main, way.spot(drivers.cars[i - 1].done, true).at) > kApart)
            (glm::distance(places[i], main) < kApart / 2 ? isMainTaken : isSideTaken) = true;
          // Those before i have already moved in this step, so both places are of the same moment.
          for (size_t j = 0; j < i; ++j) ASSERT_GT(glm::distance(places[i], places[j]), kWide) << tenths;
        }
      }
      EXPECT_GT(tenths, kSoonest);
    }
    // Only this track parts, and over its five seeds both ways must have been taken.
    EXPECT_EQ(isMainTaken, track == "821");
    EXPECT_EQ(isSideTaken, track == "821");
  }
}

}  // namespace
