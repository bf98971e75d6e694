#pragma once
#include <cstdint>
#include <vector>

#include "client/match/ScorePlayer.h"

// How all dancers of a match stand.
class Scores {
 public:
  std::vector<ScorePlayer> scoreList;  // the best first, once sorted

  ScorePlayer* find(int32_t id);
  void sort();
  void approach();  // once a step
  int32_t total(int team) const;
  bool isAhead(int team) const;  // the best dancer decides a tie
  std::vector<ScorePlayer*> of(int team);
};
