#pragma once
#include <functional>
#include <string>
#include <utility>

class MyScreen;

// The turn of a wheel. The server has said what it gives, but the player reads that only once the wheel
// stands, and until then nothing else tells it. If the turn ends before, by another screen, a refusal or a
// restart, the wheel is stopped, and he reads it in a message.
class Turn {
 public:
  Turn(const MyScreen& screen, std::function<void()> stop) : screen_(screen), stop_(std::move(stop)) {}
  Turn(const Turn&) = delete;
  Turn& operator=(const Turn&) = delete;

  bool begin(const std::string& won);  // false: nobody sees the wheel, and it is over already
  std::string take();                  // the wheel stands, and shows it
  void end();                          // before that

  bool isSeen() const;
  std::string stop();  // what nobody has read yet

 private:
  const MyScreen& screen_;
  const std::function<void()> stop_;  // the wheel, wherever it is
  std::string won_;
};
