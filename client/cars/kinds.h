#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::MIREL_CAR`.
namespace carKinds {
enum : int8_t { InOrOut = 0, Decal = 1, Color = 2, Parked = 3 };
}

// Of `Cmd_Message::CAR_MOVE`, behind the place.
namespace carMoves {
enum : int8_t { Drives = 2, Flies = 3 };
}
