/*
 * Keeps the dancers' list in order and answers for each team from it. `sort` must have run before
 * `isAhead` can break a tie.
 */
#include "client/match/Scores.h"

#include <algorithm>

#include "client/base/amounts.h"

ScorePlayer* Scores::find(int32_t id) {
  const auto found = std::ranges::find(scoreList, id, &ScorePlayer::id);
  return found == scoreList.end() ? nullptr : &*found;
}

// Stable, so dancers with equal scores keep their order and do not swap places at each call.
void Scores::sort() { std::ranges::stable_sort(scoreList, std::greater(), &ScorePlayer::newScores); }

void Scores::approach() {
  for (ScorePlayer& each : scoreList) each.approach();
}

int32_t Scores::total(int team) const {
  int32_t sum = 0;
  for (const ScorePlayer& each : scoreList)
    if (each.team == team) addWithin(sum, each.newScores);
  return sum;
}

bool Scores::isAhead(int team) const {
  const int32_t own = total(team), other = total(1 - team);
  // On equal totals the team of the first in the list is ahead; with an empty list neither is.
  return own != other ? own > other : !scoreList.empty() && scoreList.front().team == team;
}

// The pointers lead into `scoreList`: after a sort they may show other dancers, and adding to the
// list can make them invalid.
std::vector<ScorePlayer*> Scores::of(int team) {
  std::vector<ScorePlayer*> members;
  for (ScorePlayer& each : scoreList)
    if (each.team == team) members.push_back(&each);
  return members;
}
