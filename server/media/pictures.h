#pragma once
#include <string>

#include "client/base/Bytes.h"
#include "server/Kept.h"

namespace server {

// The picture that a player has chosen.
struct Portrait {
  int version = 0;
  std::string jpeg;  // in base64; empty: none
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Portrait, version, jpeg)
extern const Kept<Portrait> portraits;

void setPicture(Player& player, BytesView jpeg);

}  // namespace server
