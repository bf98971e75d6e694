#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::SHOP_TRADE`.
namespace stallKinds {
enum : int8_t { Sellable = 0, Show = 1, Slogan = 2, Offer = 3, TakeBack = 4, OpenOrClose = 5, Buy = 6 };
}
