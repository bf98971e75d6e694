#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::TOP_GIFT`.
namespace idolKinds {
enum : int8_t { Ranking = 1, Present = 2, Line = 3, Score = 4, NewIdol = 5 };
}
