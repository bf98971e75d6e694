#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::USE_ITEM_INVENTORY`.
namespace useKinds {
enum : int8_t { Use = 2 };
}

// Of `Cmd_Message::OPEN_GIFT`.
namespace boxKinds {
enum : int8_t { Open = 0 };
}

// Behind `boxKinds::Open`, and the box.
namespace boxStates {
enum : int8_t { Begun = 0, Ready = 1, Unpacked = 2 };
}
