#pragma once
#include <chrono>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "engine/core/Singles.h"

namespace engine {

// One line of the driver, read word by word.
class Arguments {
 public:
  explicit Arguments(std::string_view line) : rest_(line) {}
  bool empty() const { return rest_.find_first_not_of(' ') == rest_.npos; }
  std::string word();  // throws when there is none
  double number();
  std::string rest();  // all that is left, spaces included
  std::string peek() const;

 private:
  std::string_view rest_;
};

// Lets a program drive the client from outside: one command a line in, one answer a line out: "ok", "ok
// VALUE" or "error REASON". A value of several lines is announced by their number, and they follow.
class Driver {
 public:
  using Command = std::function<std::string(Arguments&)>;  // the value, or a throw for an error
  Driver();

  void add(std::string usage, Command command);  // "wheel N": its name, and what follows it
  // A key of `state`, in the order in which they were added. `none` stands for an empty value.
  void addState(std::string key, std::function<std::string()> value);
  std::string state(std::string_view key) const;

  std::string answer(std::string_view line);

  // Without a window, game time stands still between commands: runs until `quit` or the end of the input.
  void serve();
  // In a window: answers what has come in since the last frame.
  void poll();

  // Runs frames until `holds` is true, for at most so many seconds: real ones, and on a busy machine as many
  // of the game.
  bool runUntil(double seconds, const std::function<bool()>& holds);
  void runFrames(int count);
  bool drawing = false;  // in a window

 private:
  void listen(const std::stop_token& ended);

  struct Line {
    std::string usage;
    Command command;
  };
  std::map<std::string, Line, std::less<>> commands_;
  std::vector<std::pair<std::string, std::function<std::string()>>> states_;
  bool fast_ = false;
  std::chrono::steady_clock::time_point nextFrame_;

  std::mutex lock_;
  std::vector<std::string> lines_;
  std::jthread listener_;  // the last one: it ends before what it uses
};

inline Driver& driver() { return single<Driver>(); }

}  // namespace engine
