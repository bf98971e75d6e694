#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::REQUEST_MARRIED_INFO`.
namespace marriageKinds {
enum : int8_t { Note = 0, Ended = 1, Title = 3, GoAlong = 4, Grow = 5, Dress = 6 };
}
