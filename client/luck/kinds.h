#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::GET_INFO_ROTATE_GIFT`.
namespace wheelKinds {
enum : int8_t { Prizes = 0, Opening = 1, Won = 2, Refused = 3, Turn = 4 };
}

// Of `Cmd_Message::ROULET`: what the server tells comes behind a byte that says nothing, and the client asks
// with both of its own.
namespace rouletteKinds {
enum : int8_t { Prizes = 0, Won = 1, Notice = 2, SpinsLeft = 3 };
enum : int8_t { Ask = 2, Turn = 1 };
}  // namespace rouletteKinds

// Of a prize, which both wheels tell with its number.
namespace prizeKinds {
enum Kind : int8_t { Coins, Gems, LockedGems, Experience, Clothes, Item };
}
