#pragma once
#include <vector>

namespace engine {
class Object;
}
struct ScorePlayer;

// Two teams may race: 0 red, 1 blue, -1 none.
void showTeam(engine::Object& mark, int team);  // by its child "Red" or "Blue"

// Whose drivers have the better places; where they are as good, who has the first of them. -1: there are no
// two teams. The first one in the standings has won.
int bestTeam(const std::vector<ScorePlayer>& standings);
