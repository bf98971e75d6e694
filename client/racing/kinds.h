#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::GET_LIST_ROOM_RACE`.
namespace raceRoomKinds {
enum : int8_t { List = 0, Open = 1, Any = 2, Find = 3, CheckPoints = 4 };
}

// Of `Cmd_Message::RACE_SCR`.
namespace raceKinds {
enum : int8_t { Standing = 0, Ready = 1, CountDown = 1, CheckPoint = 2, Left = 3 };
}
