#pragma once
#include <cstdint>

#include "server/money.h"

namespace server {

// What is paid for now and comes later, as it is kept: the next one gets the next number.
enum class Later { Nothing, Dish, Bet, Prize };

struct Paid {
  int32_t coins = 0, gems = 0, lockedGems = 0;
};

// Until it has come, its price is owed to the player: whatever comes between, he gets one of the two. If the
// server ends before, he has it back at his next login.
void owe(Player& player, Later what, const Paid& paid);  // `trade` does so
void hasCome(Player& player, Later what);
// He has it back with a word, once he is there to read it.
void comesNoMore(World& world, Player& player, Later what);

// Whoever has just paid may have room for what was kept for him.
void payWhatWasKept(World& world, const Player& player);  // `trade` does so

// What has been won stays his: who has no room for it now gets it once he has some. True: he has it.
bool win(World& world, Player& player, Price prize, const Gain& gain = {});

}  // namespace server
