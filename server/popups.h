#pragma once
#include <cstdint>
#include <functional>

#include "server/Text.h"

namespace server {

struct Player;
class World;

void say(const Player& player, const Text& text);
// The same, for why something isn't done.
void refuse(const Player& player, const Text& why);

// What somebody else has done, or what is good to know: a line that covers nothing, for the player may be in
// the midst of a race.
void tellAside(const Player& player, const Text& text);

// The same about a button of the display: it waits until no window covers that.
void hint(const Player& player, const Text& text);

// A banner for a few seconds, in the place of the one that shows.
void tellAbove(const Player& player, const Text& text);

// A banner with a button. It stays until it is answered, or `endQuestion` gets the number that this returns.
// `accepted` runs when the player taps the button; an X is for Decisions.
int32_t ask(World& world, const Player& player, const Text& question, const Text& button,
            std::function<void()> accepted);
void endQuestion(World& world, int32_t number);

}  // namespace server
