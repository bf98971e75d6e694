#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "server/Text.h"
#include "server/Timer.h"

namespace server {

class Decisions;
struct Player;
class World;

// What players ask each other for. A question is open until it is answered, one of the two has gone, or a
// minute has passed; an answer to none changes nothing. Nobody is pressed: the same question comes again
// after a while, and after a refusal when the minute is over.
//
//   if (const Text why = world.asking->refusal(player, *other, Asking::Friendship); !why.empty()) ...
//   world.asking->ask(player, *other, Asking::Friendship);
//   if (world.asking->take(*other, player, Asking::Friendship, agrees)) ...  // `other` had really asked
class Asking {
 public:
  enum What { Friendship, ComeHome, Marriage, Baby };
  explicit Asking(World& world);
  ~Asking();

  Text refusal(const Player& asker, const Player& asked, What what) const;  // empty: he may ask
  void ask(const Player& asker, const Player& asked, What what);
  bool take(const Player& asker, const Player& asked, What what, bool agrees = true);  // the answer: once
  void refuse(const Player& asker, const Player& asked, What what);  // whenever it was asked
  void forget(const Player& player);  // who has gone; to come back at once brings no new question
  void endAll();                      // as if a minute had passed

  const std::unique_ptr<Decisions> decisions;  // which two take together

 private:
  struct Question {
    What what;
    int32_t asker, asked;
    int64_t since;  // milliseconds
    enum { Open, Ended, Refused } state = Open;
    Timer end = {};  // nothing asks for it after a minute
  };
  static auto isThat(const Player& asker, const Player& asked, What what);
  void tellUnanswered(const Question& question) const;

  World& world_;
  std::vector<Question> all_;
};

}  // namespace server
