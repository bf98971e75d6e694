#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::SHOP_SUPITEM`.
namespace usefulKinds {
enum : int8_t { Open = 1, Buy = 2 };
}
