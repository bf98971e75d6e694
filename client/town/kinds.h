#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::NHAPHO`.
namespace townHouseKinds {
enum : int8_t { All = 0, Visit = 2, Changed = 3 };
}
