#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::TOP_MUSIC`.
namespace songKinds {
enum : int8_t { Town = 0, Beach = 1, New = 2 };
}

// Of `Cmd_Message::GET_VERSION_DATA_ANIM_MUSIC`; others are the types of the tables, see `tableInfos`.
namespace tableKinds {
enum : int8_t { Assets = 99 };
}

// Of `Cmd_Message::GET_MUSIC_DATA`, beside `DATA_TYPE_`.
namespace assetKinds {
enum : int8_t { Missing = -1 };
}
