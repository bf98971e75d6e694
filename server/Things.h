#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "client/base/Price.h"
#include "client/world/DynamicRecord.h"
#include "server/Player.h"
#include "server/Reply.h"
#include "server/Timer.h"

namespace server {

class World;

// Something on the map of a room. Those with a menu or a job have ids from 1,000,000,000 up, all others lie
// above the numbers of seats.
struct Thing {
  DynamicRecord record;
  Price worth = {};              // for whoever catches, fetches or picks it
  int comesBack = 0;             // seconds until it is there again; 0: never
  int boarding = 0;              // seconds between the first to sit on it and the ride
  int ride = 0;                  // seconds
  int seats = 1;                 // as good as each other: who comes second to one gets the next
  Text asks = {}, invites = {};  // to use it, alone or with somebody else: "@NAME" is whom
  int32_t sign = 0;              // a thing on which one reads how long either takes; 0: none
  Text notice = {};              // what stands there otherwise
};

// The things on the maps of all rooms. Each board has its own, since they are caught, ridden and picked from.
class Things {
 public:
  explicit Things(World& world) : world_(world) {}

  void add(int room, Thing thing);              // there from the start
  void put(const Place& place, Thing thing);    // now, on one board
  void remove(const Place& place, int32_t id);  // whoever sits there stands on the ground
  const Thing* find(const Place& place, int32_t id);
  int32_t nextId() { return kFirstPut + put_++ % kMostPut; }  // for one that is put somewhere for a time
  static bool isPut(int32_t id) { return id >= kFirstPut && id < kFirstPut + kMostPut; }
  size_t count(const Place& place, const std::function<bool(const DynamicRecord&)>& isMeant);

  // --- For the rows of requests
  void write(Reply& reply, const Place& place);  // the list in a join
  void tellMore(Player& player);                 // to whoever has come in, once the models stand
  void touch(Player& player, int32_t id, int step);
  // Why the player can't sit there; empty if he can.
  Text refusal(const Player& player, int32_t id);
  void sits(Player& player);  // he has been told so
  void ride(const Place& place, int32_t id, bool begins);

 private:
  struct State {
    Thing thing;
    bool isGone = false, isBoarding = false, isRunning = false;
    int64_t until = 0;  // ms: what the sign counts to
  };
  // One at a time, wherever it is.
  struct Picking {
    Place place = {};
    int32_t thing = 0;                 // 0: nothing now
    int64_t since = 0, paidUntil = 0;  // ms
    Timer fetched = {};                // until he is at the one that he fetches
  };
  using Board = std::map<int32_t, State>;

  Board& board(const Place& place);
  State* state(const Place& place, int32_t id);
  void later(const Place& place, int32_t id, int milliseconds, std::function<void(State&)> work);
  void tell(const Place& place, const Reply& reply);
  void give(Player& player, State& state, bool staysThere);
  void endPicking(Player& player, State& state);
  void standUp(const Place& place, int32_t id);
  Reply notice(const Thing& thing, const Text& text, int64_t until) const;
  void fetch(const Player& player, const DynamicRecord& thing);

  static constexpr int32_t kFirstPut = 50'000, kMostPut = 10'000;  // above those that stand on the maps
  World& world_;
  int32_t put_ = 0;
  std::map<int, std::vector<Thing>> rows_;  // by room
  std::map<std::pair<int, int>, Board> boards_;
  std::map<int32_t, Picking> picking_;  // by player
};

}  // namespace server
