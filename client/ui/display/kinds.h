#pragma once
#include <cstdint>

// Who speaks in a `Cmd_Message::MESSAGE_SERVER`: a byte behind its text. Without it, the server does.
namespace announcementKinds {
enum : int8_t { OfServer = 0, OfPlayer = 1 };
}
