#pragma once
#include <functional>
#include <list>
#include <map>
#include <optional>
#include <set>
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

  void show(Player& player);  // who is in the room, has the song, and hasn't been on the stage yet

  // All are back in their room.
  std::function<void(const Place&)> whenOver = [](const Place&) {};

 private:
  // The results follow the dance however it ends, and only then it is over.
  enum Stage { Loading, Dancing, Danced, Results, Over };
  struct Dancer {
    int32_t id = 0;
    bool isLoaded = false;
    bool isThrough = false;  // what he has danced is his, wherever he is then
    bool hasDanced = false;  // until nothing more came to press
    bool hasLeft = false;
    int64_t late = 0;   // milliseconds behind the beginning
    int reported = -1;  // the last measure
    int score = 0, run = 0, bestRun = 0, count[4] = {};
    std::optional<int> levels = {};  // that he has reached, and hasn't seen yet
  };
  static int heartsOf(const Dancer& dancer) { return dancer.count[Dance::PERFECT]; }
  struct Match {
    DancePlan plan;
    std::vector<Dancer> dancers;
    std::map<int32_t, bool> called;  // to the stage, each once; false: he is back from it
    DanceKeys keys;
    Bytes song, rest;   // what it has begun with, before the dancers and after them
    float seconds = 0;  // of the song
    Stage stage = Loading;
    int64_t since = 0;               // milliseconds: of the stage
    int64_t firstThere = 0;          // milliseconds of the song until somebody had danced it; 0: nobody has
    int pauseFrom = 0, pauseTo = 0;  // measures in which pairs are chosen; 0: in none
    std::map<int32_t, int32_t> invitations;  // who has invited whom, while pairs are chosen
    Timer allHaveChosen, clock;              // the clock looks after those who are slow, or fall silent
  };

  using Answer = void (DanceMatches::*)(Match&, Player&, Request&);
  void on(int8_t command, Answer answer);
  Match* of(const Player& player);
  void tell(const Match& match, const Reply& reply);

  void hearLoaded(Player& player);
  void hearBack(Player& player);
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

  void watch(Match& match);
  void goOn(Match& match);
  bool isDone(const Match& match) const;  // with its stage
  void begin(Match& match, Stage stage);
  void close(Match& match);
  int64_t passed(const Match& match) const;  // milliseconds of the stage
  bool isLoading(const Match& match) const;
  void finish(Match& match, Dancer& dancer);
  bool isDancing(const Match& match) const;
  bool areResultsRead(const Match& match) const;
  static bool isOnStage(const Match& match, int32_t id);
  void celebrateSoon(Dancer& dancer);
  void comeBack(Match& match, Player& player);
  static void rank(Match& match);
  static void countMissed(const Match& match, Dancer& dancer);
  void sendResults(Match& match);

  World& world_;
  std::list<Match> all_;
  std::set<int32_t> stillRead_;  // the results of a dance that is over for the others
};

}  // namespace server
