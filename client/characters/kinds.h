#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::UPDATE_ALL_IMG_PLAYER`.
namespace lookKinds {
enum : int8_t { Badges = 1, Colors = 2 };
}

// Of `Cmd_Message::MY_ACTION_INFO`.
namespace ownActionKinds {
enum : int8_t { All = 1, Used = 2, More = 3, None = 4, Menu = 10, WithSomebody = 11, OfSomebody = 20 };
}

// Of `Cmd_Message::SET_INTERACT`.
namespace togetherKinds {
enum : int8_t { End = 0, Once = 1, ForLong = 2 };
}

// Of `Cmd_Message::INVITE_PLAY_ACTION`.
namespace playKinds {
enum : int8_t { Invite = 0 };
}
