#pragma once

namespace server {

struct Player;

bool isCook(const Player& player);

}  // namespace server
