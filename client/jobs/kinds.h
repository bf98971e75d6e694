#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::JOB`.
namespace jobKinds {
enum : int8_t { Ask = 0, Learn = 1, Recipes = 2, Make = 3 };
}
