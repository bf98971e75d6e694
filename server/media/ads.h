#pragma once

namespace server {

class World;
struct Player;

void offerVideo(World& world, Player& player);  // it pays when it is seen to its end

}  // namespace server
