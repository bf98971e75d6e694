/*
 * Shows a racer's team and finds the winning team by comparing average places.
 */
#include "client/racing/teams.h"

#include <array>

#include "client/match/ScorePlayer.h"
#include "engine/core/Object.h"

// Any other value, such as -1, turns both marks off.
void showTeam(engine::Object& mark, int team) {
  mark.find("Red")->setActive(team == 0);
  mark.find("Blue")->setActive(team == 1);
}

int bestTeam(const std::vector<ScorePlayer>& standings) {
  std::array<float, 2> places{}, drivers{};
  int first = -1;
  for (size_t i = 0; i < standings.size(); ++i) {
    const int team = standings[i].team;
    if (team != 0 && team != 1) continue;
    if (first == -1) first = team;
    places[size_t(team)] += float(i);
    ++drivers[size_t(team)];
  }
  // Also keeps the averages below from dividing by zero.
  if (drivers[0] == 0 || drivers[1] == 0) return -1;
  const float red = places[0] / drivers[0], blue = places[1] / drivers[1];
  // Red at 0 and 3 and blue at 1 and 2 both average 1.5, so red wins as the first seen.
  return red == blue ? first : red < blue ? 0 : 1;
}
