#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::ADMIN_HOUSE`.
namespace sampleKinds {
enum : int8_t { Types = 1, Homes = 2 };
}
