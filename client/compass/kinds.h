#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::LOCATION`.
namespace locationKinds {
enum : int8_t {
  Status = 0,
  Place = 1,
  CheckMock = 2,
  RemoveMock = 3,
  Begin = 10,
  Things = 11,
  End = 12,
  Touch = 13
};
}
