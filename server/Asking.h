#pragma once
#include <cstdint>
#include <vector>

namespace server {

struct Player;
class World;

// What players ask each other for. A question is open until it is answered, one of the two has gone, or a
// minute has passed; an answer to none changes nothing.
//
//   world.asking->ask(player, *other, Asking::Friendship);
//   if (world.asking->take(*other, player, Asking::Friendship)) ...  // `other` had really asked
class Asking {
 public:
  enum What { Friendship, ComeHome, Marriage };
  explicit Asking(World& world) : world_(world) {}

  void ask(const Player& asker, const Player& asked, What what);
  bool take(const Player& asker, const Player& asked, What what);  // its answer has come: once
  void forget(const Player& player);                               // who has gone
  void endAll();                                                   // as if a minute had passed

 private:
  struct Question {
    int number;
    What what;
    int32_t asker, asked;
  };
  void end(const Question& question);

  World& world_;
  std::vector<Question> open_;
  int last_ = 0;
};

}  // namespace server
