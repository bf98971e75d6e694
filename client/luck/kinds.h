#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::GET_INFO_ROTATE_GIFT`.
namespace wheelKinds {
enum : int8_t { Prizes = 0, Opening = 1, Won = 2, Refused = 3, Turn = 4 };
}
