#pragma once
#include <cstdint>
#include <functional>
#include <vector>

namespace server {

struct Player;

// Whether what was told to somebody has come: the system takes it for a dead phone too. A client sends a ping
// every three seconds, but not before the last one was answered. So two of them prove all that was said
// before.
//
// There are others, which follow a request at once and prove nothing. None of them follows a ping.
class Receipts {
 public:
  using Then = std::function<void(Player&, bool hasCome)>;
  void expect(Then then) { open_.push_back({pings_ + 2, std::move(then)}); }
  void hear(int8_t command, Player* player);  // all that comes from him, in its order
  void end(Player& player);                   // of the line: what hasn't been proven counts as lost

 private:
  struct Open {
    int64_t ping;  // that proves it
    Then then;
  };
  std::vector<Open> open_;
  int64_t pings_ = 0;
  int8_t before_ = 0;
};

}  // namespace server
