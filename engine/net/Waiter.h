#pragma once
#include <atomic>
#include <chrono>
#include <optional>

namespace engine {

// The waits of one socket, which any thread can end for good. Each socket has one.
class Waiter {
 public:
  using Time = std::chrono::steady_clock::time_point;

  Waiter();
  ~Waiter();
  Waiter(const Waiter&) = delete;
  Waiter& operator=(const Waiter&) = delete;

  // Until the file is ready for `events` (as for poll); false when time is up. Throws once ended.
  bool wait(int file, short events, std::optional<Time> until = {}) const;
  void end();
  bool ended() const { return ended_; }
  void throwIfEnded() const;

 private:
  int event_;
  std::atomic<bool> ended_ = false;
};

}  // namespace engine
