#pragma once
#include <functional>
#include <list>
#include <optional>
#include <vector>

#include "client/data/tables/RaceCarTable.h"
#include "server/World.h"
#include "server/racing/RaceDrivers.h"

namespace server {

constexpr int kRaceRoom = 120;  // its boards are the rooms that players open to race in

constexpr int kShortestLap = 16'000;  // milliseconds, at full nitro all the way

// What the people of a room have agreed on.
struct RacePlan {
  Place place;
  int map = 0, route = 0;
  std::vector<int32_t> racers;
};

// The races that go on. Who races reports where he is; the server passes it on, and in the end tells who has
// won what. Nobody waits for somebody who has left or fallen silent.
class Races {
 public:
  explicit Races(World& world);
  const RacingRoute::Route* findTrack(int map, int route) const;  // none if there is none
  // On a track that there is. Returns the racers with those of the computer, whose ids are below 0, in the
  // order in which they start.
  std::vector<int32_t> start(const RacePlan& plan);

  // All are back in their room.
  std::function<void(const Place&)> whenOver = [](const Place&) {};

 private:
  // A race goes on to the next stage when all who have come as far are done with theirs.
  enum Stage { Loading, Preparing, Driving, Results, Over };
  struct Racer {
    int32_t id = 0;
    Stage stage = Loading;
    bool hasLeft = false;
    int reports = 0;      // of where he is, ten in a second of his race
    int64_t heardAt = 0;  // milliseconds: of the last one
    int32_t lap = 0, distance = 0;
    engine::Vec3 at{0};
    float driven = 0;  // units along the course
    RaceDrivers::Other where = {};
    int place = 0;             // from 1, once he has finished
    int drift = 0, boost = 0;  // points
  };
  struct Race {
    RacePlan plan;
    int laps = 1;
    std::vector<Racer> racers;
    Stage stage = Loading;
    int64_t since = 0;  // of the stage
    int finished = 0;   // racers and drivers of the computer
    int fastest = 0;    // reports of the first player who has finished; 0: none has
    int64_t wonAt = 0;  // milliseconds: then he was there
    int latest = 0;     // of whoever has finished last until now
    std::optional<RaceDrivers> drivers = {};
    int driven = 0;                   // tenths of a second that they are on their way
    std::vector<Racer> arrived = {};  // of them
    Timer clock = {};                 // looks after those who fall silent
  };

  using Answer = void (Races::*)(Race&, Racer&, Player&, Request&);
  void on(int8_t command, Answer answer);
  Race* of(const Player& player);
  void tell(const Race& race, const Reply& reply);
  void fillUp(Race& race, const RacingRoute::Route& track);

  void hearLoaded(Race& race, Racer& racer, Player& player, Request& in);
  void hearReady(Race& race, Racer& racer, Player& player, Request& in);
  int64_t milliseconds(const Race& race) const;  // of the stage
  void drive(const Race& race, Racer& racer, engine::Vec3 to) const;
  void countLap(const Race& race, Racer& racer, int reported) const;
  int timeAtFinish(Race& race, int reports) const;
  void hearState(Race& race, Racer& racer, Player& player, Request& in);
  void leave(Player& player);

  bool isAwaited(const Race& race, const Racer& racer) const;
  void watch(Race& race);
  void goOn(Race& race);
  void begin(Race& race, Stage stage);
  void driveOthers(Race& race);
  void driveOn(Race& race, bool isSeen);
  void finish(Race& race, Racer& racer, Player& player, const Reply& state);
  void sendStandings(Race& race);

  World& world_;
  const RaceCarTable::File table_;
  std::list<Race> all_;
};

}  // namespace server
