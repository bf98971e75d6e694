#pragma once
#include <functional>
#include <list>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "server/World.h"
#include "server/match/danceKeys.h"

namespace server {

// What the people of a room have agreed on.
struct DancePlan {
  Place place;
  int song = 0, style = 0, level = 0, mode = 0;
  std::vector<int32_t> guests, dancers;  // all who are there, and those of them who dance
};

// The matches that go on. Who dances reports each measure; the server gives the points, and in the end tells
// who has won what. Nobody waits for somebody who has left or fallen silent.
class DanceMatches {
 public:
  explicit DanceMatches(World& world);
  Text start(const DancePlan& plan);  // why not, or nothing

  void show(Player& player);  // who has come in later, and has the song

  // All are back in their room.
  std::function<void(const Place&)> whenOver = [](const Place&) {};

 private:
  struct Dancer {
    int32_t id = 0;
    bool isLoaded = false, hasLeft = false;
    int64_t late = 0;   // milliseconds behind the beginning
    int reported = -1;  // the last measure
    int score = 0, run = 0, bestRun = 0, count[4] = {};
    std::optional<int> levels = {};  // that he has reached, and hasn't seen yet
  };
  static int heartsOf(const Dancer& dancer) { return dancer.count[Dance::PERFECT]; }
  struct Match {
    int number = 0;
    DancePlan plan;
    std::vector<Dancer> dancers;
    std::vector<int32_t> away;  // who has not come back to the room yet
    DanceKeys keys;
    Bytes song, rest;   // what it has begun with, before the dancers and after them
    float seconds = 0;  // of the song
    bool hasBegun = false, isOver = false, isTold = false;  // isTold: who has won what
    int64_t since = 0;               // milliseconds: of the start, then of the song, then of the results
    int64_t firstThere = 0;          // milliseconds of the song until somebody had danced it; 0: nobody has
    int pauseFrom = 0, pauseTo = 0;  // measures in which pairs are chosen; 0: in none
    std::map<int32_t, int32_t> invitations;  // who has invited whom, while pairs are chosen
    Timer allHaveChosen;
  };

  using Answer = void (DanceMatches::*)(Match&, Player&, Request&);
  void on(int8_t command, Answer answer);
  Match* of(const Player& player);
  Match* find(int number);
  void tell(const Match& match, const Reply& reply);

  void hearLoaded(Match& match, Player& player, Request& in);
  void hearKey(Match& match, Player& player, Request& in);
  void hearMeasure(Match& match, Player& player, Request& in);
  bool hasPlayed(const Match& match, int measure) const;
  bool arePairsChosen(const Match& match) const;
  void hearInvitation(Match& match, Player& player, Request& in);
  static Dancer* dancerOf(Match& match, int32_t id);  // none for who watches
  static Reply startOf(Match& match);
  void prepare(const std::vector<int32_t>& players);  // with all that the song doesn't bring
  bool makePairs(std::vector<int32_t>& dancers) const;
  void sendPairsIn(Match& match, int64_t milliseconds);
  void sendPairs(Match& match);
  void keepPairs(Match& match, int measure);
  void leave(Player& player);

  void watch(int number);
  void goOn(Match& match);
  int64_t passed(const Match& match) const;  // milliseconds
  void beginIfLoaded(Match& match);
  void endIfDanced(Match& match);
  void comeBack(Match& match, Player& player);
  void closeIfBack(Match& match);
  static void rank(Match& match);
  static void countMissed(const Match& match, Dancer& dancer);
  void sendResults(Match& match);

  World& world_;
  std::list<Match> all_;
  int lastNumber_ = 0;
};

}  // namespace server
