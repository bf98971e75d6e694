#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::ADD_MORE_MAIN_MENU`.
namespace menuButtonKinds {
enum : int8_t { Add = 0, Remove = 1 };
}

// Of `Cmd_Message::QUESTION`.
namespace questionKinds {
enum : int8_t { Question = 0, Answer = 1 };
}

// Of `Cmd_Message::ANALYTICS`: notes about what players open.
namespace noteKinds {
enum : int8_t { Shop = 0, TriedOn = 1, Screen = 10, Menu = 11 };
}

// How a `Cmd_Message::SERVER_POPUP` is shown, behind its text. The answer to a banner begins with its kind.
namespace popupKinds {
enum : int8_t { Box = 0, Toast = 1, ToastNow = 2, Banner = 3 };
}
