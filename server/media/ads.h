#pragma once

namespace server {

struct Player;

void offerVideo(Player& player);  // it pays when it is seen to its end

}  // namespace server
