#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::TOP_MUSIC`.
namespace songKinds {
enum : int8_t { Town = 0, Beach = 1, New = 2 };
}
