#pragma once
#include <cstddef>

#include "server/Text.h"

namespace server {

struct Player;
class World;

// One can type 150 letters; emoticons become more.
constexpr size_t kLongestLine = 500;

void raiseVoice(Player& player);                            // the whole town hears the next line with words
Text whyNotLoud(const World& world, const Player& player);  // why he can't be; empty if he can

}  // namespace server
