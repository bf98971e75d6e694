#pragma once
#include <cstdint>
#include <functional>
#include <vector>

namespace server {

struct Player;

// Whether what was told to somebody has come: the system takes it for a dead phone too. A client sends no
// ping before the last one was answered. So two of them prove all that was said before.
class Receipts {
 public:
  using Then = std::function<void(Player&, bool hasCome)>;
  // Of a phone that never confirms anything, what is oldest counts as lost.
  void expect(Player& player, Then then);
  void hear(int8_t command, Player* player);  // all that comes from him, in its order
  void end(Player& player);                   // of the line: what hasn't been proven counts as lost

 private:
  struct Open {
    int64_t ping;  // that proves it
    Then then;
  };
  std::vector<Open> open_;
  int64_t pings_ = 0;
};

}  // namespace server
