#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::ADMIN_HOUSE`.
namespace sampleKinds {
enum : int8_t { Types = 1, Homes = 2 };
}

// Of `Cmd_Message::INVITE_TO_HOME`, and the steps behind them.
namespace visitKinds {
enum : int8_t { Invite = 0, Visit = 1 };
enum : int8_t { Asks = 0, Comes = 1, Refuses = 2 };
}  // namespace visitKinds
