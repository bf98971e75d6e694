#pragma once

namespace server {

struct Player;

void raiseVoice(Player& player);  // the whole town hears the next line

}  // namespace server
