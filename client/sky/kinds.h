#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::CUSTOM_FUNCTION`.
namespace functionKinds {
enum : int8_t { Sky = 1 };
}

// Behind `functionKinds::Sky`.
namespace skyKinds {
enum : int8_t { DayLength = 0, Fixed = 1 };
}
