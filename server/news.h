#pragma once
#include <functional>

namespace server {

struct Player;
class Text;
class World;

// For what he has to know though he may be away, as how his bet has ended: a line that covers nothing, and
// another one after his next login unless this one has come. What another player has done for him is a letter
// in that one's name, see chat/letters.h.
void tellSurely(Player& player, const Text& news);
// The same for what he has just been told in another way: only that other line.
void tellUnlessHeard(Player& player, const Text& news);

// At each login, once he sees his home: a line that is told before passes over the loading view. And when he
// is back without having left his place.
void whenArrived(World& world, const std::function<void(Player&)>& work);

}  // namespace server
