#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::SQUID_GAME`; what the server tells comes behind `News`.
namespace dollKinds {
enum : int8_t { News = 1 };
enum : int8_t { Song = 0, Seconds = 1, IsOut = 2, HasArrived = 3, Unused = 4, Model = 5 };
}  // namespace dollKinds
