#pragma once
#include "server/Player.h"
#include "server/Reply.h"
#include "server/Request.h"

namespace server {

class World;

// Parts of replies that several commands share.
// What somebody is to wear: each part once. Throws for more than anybody can.
std::vector<int16_t> readParts(Request& in, bool withOwners = false);
void writeParts(Reply& reply, const Player& player);
void tellClothes(World& world, const Player& player);  // to all around
Reply inventoryOf(World& world, Player& player);       // all that he owns
void writeCar(Reply& reply, const Player& player);
Reply badgesOf(const Player& player);                     // the small pictures at the name
void writeCharacter(Reply& reply, const Player& player);  // up to the chat colour
// Who else is there, and who has come to them.
void writeOthers(Reply& reply, const std::vector<const Player*>& others);
void writeNewcomer(Reply& reply, const Player& player);

// The client's requests carry this value from then on, so that one that was made up shows.
void sendTouchValue(World& world, Player& player);

void sendPoses(const World& world, Peer& peer);  // how one stands, walks, swims and flies

}  // namespace server
