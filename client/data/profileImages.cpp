/*
 * Stores, reads and deletes the two pictures of a player as files named after the player's number.
 */
#include "client/data/profileImages.h"

#include <string>

#include "client/base/Res.h"

static std::string fileOf(int32_t player, int8_t type) {
  // Player 12 has Img12 for type 0 and Img12B for any other type.
  return "Img" + std::to_string(player) + (type == 0 ? "" : "B");
}

void saveProfileImageData(int32_t IDuser, int8_t type, BytesView picture) {
  Res::WriteFile(fileOf(IDuser, type), picture);
}

std::optional<Bytes> getProfileImageData(int32_t IDUser, int8_t type) {
  return Res::ReadFile(fileOf(IDUser, type));
}

void deletaProfileImageData(int32_t IDUser) {
  for (int8_t type : {0, 1}) Res::DeleteFile(fileOf(IDUser, type));
}
