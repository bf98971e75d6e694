#pragma once
#include <cstdint>
#include <optional>

#include "client/base/Bytes.h"

// The pictures of players as files on the device. Type 0 is the small one, any other the big one. Any thread
// may use them.
void saveProfileImageData(int32_t IDuser, int8_t type, BytesView picture);
std::optional<Bytes> getProfileImageData(int32_t IDUser, int8_t type);
void deletaProfileImageData(int32_t IDUser);  // both
