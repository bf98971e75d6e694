#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::WEDDING`.
namespace weddingKinds {
enum : int8_t { Hall = 0, Ceremony = 1, Reached = 2 };
}
