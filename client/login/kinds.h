#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::LIMIT_TIME`.
namespace limitKinds {
enum : int8_t { PlayTime = 0, Goodbye = 1, ForgetAll = 2, ForgetOne = 3, Links = 10, Purchase = 11 };
}
