#pragma once
#include <cstddef>

namespace server {

struct Player;
class World;

// One can type 150 letters; emoticons become more.
constexpr size_t kLongestLine = 500;

void raiseVoice(Player& player);  // the whole town hears the next line

}  // namespace server
