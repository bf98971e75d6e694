#pragma once
#include <cstdint>

// The kinds of messages, their first byte, as the client and the server write them.

// Of `Cmd_Message::CHAT_VOICE`.
namespace voiceKinds {
enum : int8_t { Settings = 1, Message = 2, Sound = 3, Gone = 4 };
constexpr int32_t kOwn = 0;  // with Gone: what the reader has just sent isn't passed on
}  // namespace voiceKinds

// Of `Cmd_Message::GOOGLE_ADMOD`.
namespace adKinds {
enum : int8_t { Ids = 22, Video = 23, Banner = 24, Close = 25 };
}
