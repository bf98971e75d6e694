#pragma once

namespace server {

struct Player;
class Request;
class World;

// Whether this is more than others can take from one player: he may say and do ten things in a row that they
// hear or see, and one more each second. Nobody could read or answer anything else.
bool isFlood(const World& world, Player& player, const Request& in);
// Tells him so. What he has written or spoken comes back, or it would stand in his own chat as if it
// had arrived.
void refuseFlood(const Player& player, Request& in);

// The same for coming into places, which has a limit of its own: twenty a minute. Whoever comes in is sent to
// all who are there, with all his pets.
bool comesTooOften(const World& world, Player& player);

}  // namespace server
