#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::SUB_FARM`, behind `STABLE`.
namespace stableKinds {
enum : int8_t { All = 0, Buy = 1, Feed = 2, Harvest = 3, Heal = 4, Gone = 5, BuyFood = 6 };
}
