#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::KEY_DANCE`.
namespace keyKinds {
enum : int8_t { Images = 1, Pressed = 10 };
}

// Of `Cmd_Message::RECORD_KEY_DANCE`.
namespace recordKinds {
enum : int8_t { Measure = 0 };
}

// Of `Cmd_Message::LOADED_DANCE`, which races share: ready to begin, and back in the room.
namespace loadedKinds {
enum : int8_t { Loaded = 1, Back = 2 };
}

// Of `Cmd_Message::COUBLE_DANCE`.
namespace coupleKinds {
enum : int8_t { Invite = 1, Changed = 2 };
}

// Of `Cmd_Message::DOWNLOAD_OBJ_DYNAMIC`.
namespace imageKinds {
enum : int8_t { Other = 1, Checks = 2, Keys = 3 };
}
