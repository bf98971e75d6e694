#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <vector>

#include "server/Asking.h"
#include "server/Player.h"
#include "server/Text.h"

namespace server {

// What two decide together, like to marry. Both are asked, and it is done once both have said yes. "X",
// silence and going away are a no: the other one reads it at once, and for a minute nobody is asked again.
// Until then the question stays. Whoever loses the connection has refused nothing, and can be asked again;
// but if it was he who had begun, the minute is his, too.
//
//   if (const Text why = world.asking->decisions->refusal(player, *other, Asking::Marriage); !why.empty())
//   ... world.asking->decisions->ask({Asking::Marriage, {player.id, other->id}, questions, marry});
class Decisions {
 public:
  struct Decision {
    Asking::What what;
    std::array<int32_t, 2> who;     // the first one has begun it
    std::array<Text, 2> questions;  // to each of them
    std::function<void(Player&, Player&)> agreed;
  };
  explicit Decisions(World& world) : world_(world) {}

  bool isOpen(const Player& one, const Player& other) const;
  Text refusal(const Player& asker, const Player& asked, Asking::What what) const;  // empty: he may ask
  void ask(Decision decision);

  // --- A no, which the other one is told
  void refuse(const Player& player);                 // by leaving
  void refuse(const Player& player, int32_t popup);  // with the "X" of that question
  void hasWalked(const Player& player);              // perhaps too far

  void forget(const Player& player);  // who isn't online any more

 private:
  struct Open : Decision {
    int32_t number = 0;
    std::array<bool, 2> agrees{};
    std::array<engine::Vec3, 2> from{};  // where they have been asked
    std::array<int32_t, 2> popups{};
  };
  Open* of(const Player& player);
  Open close(int32_t number);
  void endUnanswered(int32_t number);
  void accept(Player& player, int32_t number);
  void end(const Player& refuses, const Text& told);        // to the other one
  void endWithout(const Player& player, const Text& told);  // who has refused nothing

  World& world_;
  std::vector<Open> open_;
  int32_t last_ = 0;
};

}  // namespace server
