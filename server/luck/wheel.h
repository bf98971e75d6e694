#pragma once
#include <vector>

#include "client/base/Price.h"
#include "server/Reply.h"

namespace server {

struct Player;

constexpr Price kTurn{Money::Gems, 5};
Reply prizesReply();  // what players try on, and choose, before the wheel opens
Reply wheelReply();
std::vector<int> partsOnWheel();

void giveSpin(Player& player);  // of the roulette
int daysOf(int part);           // so long a prize is the winner's

}  // namespace server
