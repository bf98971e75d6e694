#pragma once
#include "client/base/Bytes.h"

namespace server {

class World;
struct Player;

void setPicture(World& world, Player& player, Bytes jpeg);  // that everybody sees

}  // namespace server
