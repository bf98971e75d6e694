#pragma once
#include "server/dance/Meetings.h"

namespace server {

// A board of that room becomes one to dance in, until the last one leaves.
int openRoomToDance(World& world, const Player& opener, int room, Hosts hosts);
// Who is there and what they dance to, for whoever has just got the room on his screen.
void tellOfDance(World& world, const Player& player);

}  // namespace server
