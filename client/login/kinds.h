#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::LIMIT_TIME`.
namespace limitKinds {
enum : int8_t { PlayTime = 0, Goodbye = 1, ForgetAll = 2, ForgetOne = 3, Links = 10, Purchase = 11 };
}

// Of `Cmd_Message::LINK_ACCOUNT` and `Cmd_Message::LINK_ACCOUNT_FACEBOOK`.
namespace linkKinds {
enum : int8_t { Check = 0, Confirm = 1, OtherCharacter = 2, OtherAccount = 3, Forget = 4 };
}
