#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// People whom the server plays have ids from this one on, when they have menus of their own.
constexpr int32_t kFirstWithMenu = 2'000'000'001;

// What has a menu, in `Cmd_Message::INFO_NPC` and `Cmd_Message::ACTION_NPC`.
namespace menuKinds {
enum : int8_t { Person = 0, Thing = 1, Furniture = 2 };
}

// Of `Cmd_Message::ORDER_FOOD`.
namespace foodKinds {
enum : int8_t { Order = 0, Deliver = 1, Serve = 2, Bring = 3, Brought = 4, End = 5 };
}

// Of `Cmd_Message::NPC_INTERACT`.
namespace interactKinds {
enum : int8_t { Ask = 1, Staged = 2, AtOnce = 3, Seated = 4 };
}
