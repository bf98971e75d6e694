#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::UPDATE_ALL_IMG_PLAYER`.
namespace lookKinds {
enum : int8_t { Badges = 1, Colors = 2 };
}
