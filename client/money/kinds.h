#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::ADD_MONEY`, beside the kinds of packs: those of `MoneyItem`.
namespace moneyKinds {
enum : int8_t { Packs = 10 };
}
