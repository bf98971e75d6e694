#pragma once
#include <vector>

#include "client/match/BeatMap.h"
#include "server/Reply.h"

namespace server {

class World;

struct DanceRules {
  bool isBubbles = false, isCouple = false;
  int level = 0;
  int pauseFrom = -1, pauseTo = -1;  // measures in which pairs are chosen: nothing is pressed there
};

// What the dancers have to press in a match, and what the server thinks of it.
struct DanceKeys {
  struct Measure {
    std::vector<int> keys;
    int bubbles = 0;
    int offset = 0;  // which clients add to their result
    float end = 0;   // seconds of the song
    bool hasKeys() const { return !keys.empty() || bubbles > 0; }
  };
  std::vector<Measure> measures;
  int lastWithKeys = 0;
  int check = -1, checkTurn = 0;  // the measure whose last key shows that a person plays

  bool isRight(int measure, int place, int key) const;
  int resultOf(int measure, int told) const;
};

// Writes them as the client reads them.
DanceKeys composeKeys(World& world, const BeatMap& song, const DanceRules& rules, Reply& reply);

// The hardest level has keys in pictures that only the server understands.
void sendKeyPictures(World& world, const std::vector<int32_t>& players);

}  // namespace server
