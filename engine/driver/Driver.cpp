/*
 * Runs the program by lines of text: each names a command and gets one reply, "ok" or "error".
 * serve reads and answers in a blocking loop, while poll has a thread collect lines and answers
 * them on the caller's own thread; both read standard input, so only one should be in use.
 * Commands that pass time go through runFrames, which keeps the pace and stops once the loop is
 * quitting.
 */
#include "engine/driver/Driver.h"

#include <poll.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <iostream>
#include <stdexcept>

#include "engine/core/Loop.h"
#include "engine/core/log.h"

namespace engine {

// --- Arguments

std::string Arguments::word() {
  size_t begin = rest_.find_first_not_of(' ');
  if (begin == rest_.npos) throw std::invalid_argument("something is missing at the end");
  size_t end = std::min(rest_.find(' ', begin), rest_.size());
  std::string result(rest_.substr(begin, end - begin));
  // The space after the word stays, and rest() takes off just that one, so further spaces belong
  // to the text.
  rest_.remove_prefix(end);
  return result;
}

// Reads from a copy, so nothing is used up.
std::string Arguments::peek() const { return empty() ? std::string() : Arguments(rest_).word(); }

double Arguments::number() {
  std::string text = word();
  double value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // The whole word must be a finite number: "3x" and "inf" are refused.
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value))
    throw std::invalid_argument("not a number: " + text);
  return value;
}

std::string Arguments::rest() {
  std::string_view text = rest_;
  if (text.starts_with(' ')) text.remove_prefix(1);
  rest_ = {};
  return std::string(text);
}

// --- Driver

static std::string joined(const std::vector<std::string>& lines) {
  std::string all;
  for (auto& line : lines) all += (all.empty() ? "" : "\n") + line;
  return all;
}

Driver::Driver() {
  auto frames = [this](Arguments& in) { return runFrames(in.empty() ? 1 : int(in.number())), std::string(); };
  add("help", [this](Arguments&) {
    std::vector<std::string> lines;
    for (auto& [name, line] : commands_) lines.push_back(line.usage);
    return joined(lines);
  });
  add("frame N", frames);
  add("step N", [this](Arguments& in) {
    // Counts steps of the loop, not frames. The check for quitting is needed, as runFrames then
    // does nothing and the goal would never be reached.
    int64_t goal = loop().steps() + (in.empty() ? 1 : int64_t(in.number()));
    while (loop().steps() < goal && !loop().quitting()) runFrames(1);
    return std::string();
  });
  add("pace real|fast", [this](Arguments& in) {
    std::string pace = in.word();
    if (pace != "real" && pace != "fast") throw std::invalid_argument("real or fast");
    fast_ = pace == "fast";
    return std::string();
  });
  add("state", [this](Arguments&) {
    std::string all;
    for (auto& [key, value] : states_) all += (all.empty() ? "" : " ") + key + "=" + state(key);
    return all;
  });
  add("log", [](Arguments&) { return joined(recentLog()); });
  add("quit", [](Arguments&) { return loop().quit(), std::string(); });
  addState("step_ms", [] { return std::to_string(int(kStepSeconds * 1000)); });
}

void Driver::add(std::string usage, Command command) {
  // The first word of the usage is the name, so "frame N" is found as "frame". Adding the same
  // name again replaces the command. The name is taken before usage is moved away.
  const std::string name = Arguments(usage).word();
  commands_[name] = {std::move(usage), std::move(command)};
}

void Driver::addState(std::string key, std::function<std::string()> value) {
  states_.emplace_back(std::move(key), std::move(value));
}

std::string Driver::state(std::string_view key) const {
  auto found = std::ranges::find(states_, key, [](auto& each) -> std::string_view { return each.first; });
  if (found == states_.end()) throw std::invalid_argument("no such state: " + std::string(key));
  std::string value = found->second();
  // Spaces separate the pairs in the "state" reply, and an empty value would leave a gap, hence
  // "none".
  std::ranges::replace(value, ' ', '_');  // the pairs stand on one line
  return value.empty() ? "none" : value;
}

std::string Driver::answer(std::string_view line) {
  try {
    Arguments in(line);
    std::string name = in.word();
    auto command = commands_.find(name);
    if (command == commands_.end())
      throw std::invalid_argument("no such command: " + name + "; help lists them");
    std::string value = command->second.command(in);
    if (value.empty()) return "ok";
    auto further = std::ranges::count(value, '\n');
    // A reply of several lines starts with their number, so the reader knows when it is complete:
    // two line breaks give "ok 3" and then the three lines.
    return further ? "ok " + std::to_string(further + 1) + "\n" + value : "ok " + value;
  } catch (const std::exception& e) {
    std::string reason = e.what();
    // An error is always one line, as no count goes with it.
    std::ranges::replace(reason, '\n', ' ');
    return "error " + reason;
  }
}

void Driver::serve() {
  std::string line;
  // std::endl also flushes, since whoever wrote the line may be waiting for the reply. The end of
  // the input quits the loop as well.
  while (!loop().quitting() && std::getline(std::cin, line))
    if (!line.empty()) std::cout << answer(line) << std::endl;
  loop().quit();
}

void Driver::listen(const std::stop_token& ended) {
  // Waits in short turns, so that the program can end while nobody writes.
  std::string pending;
  char bytes[4096];
  while (!ended.stop_requested()) {
    pollfd input{STDIN_FILENO, POLLIN, 0};
    if (::poll(&input, 1, 100) <= 0) continue;
    ssize_t count = read(STDIN_FILENO, bytes, sizeof bytes);
    // The end of the input, or a failure, ends only this thread; the loop goes on.
    if (count <= 0) return;
    pending.append(bytes, size_t(count));
    // One read may bring several lines or part of one; an unfinished line waits in pending for the
    // next. Empty lines are left out.
    for (size_t end; (end = pending.find('\n')) != pending.npos; pending.erase(0, end + 1)) {
      std::lock_guard guard(lock_);
      if (end) lines_.push_back(pending.substr(0, end));
    }
  }
}

void Driver::poll() {
  // Started by the first call only: the thread stays joinable even after it has ended.
  if (!listener_.joinable())
    listener_ = std::jthread([this](const std::stop_token& ended) { listen(ended); });
  std::vector<std::string> due;
  {
    std::lock_guard guard(lock_);
    // Taken out in one go, so that the lock is free while the commands run, which may take many
    // frames.
    due.swap(lines_);
  }
  for (auto& line : due) std::cout << answer(line) << std::endl;
}

void Driver::runFrames(int count) {
  using namespace std::chrono;
  while (count-- > 0 && !loop().quitting()) {
    if (!fast_) {  // what passed between two commands is not made up for
      nextFrame_ = std::max(nextFrame_, steady_clock::now());
      std::this_thread::sleep_until(nextFrame_);
      // Adds to the planned time and not to the present one, so the time a frame takes is part of
      // its length and doesn't add up.
      nextFrame_ += kFrameLength;
    }
    loop().runFrame(drawing);
  }
}

// Runs frames until the condition holds, and tells whether it did. The condition is tested first,
// so one that holds already costs no frame.
bool Driver::runUntil(double seconds, const std::function<bool()>& holds) {
  using namespace std::chrono;
  // At a fast pace so many times the game's own time passes, on a busy machine too.
  constexpr int kFast = 6;
  auto end = steady_clock::now() + duration<double>(seconds);
  // If the seconds make 120 frames, the fast pace gets 720.
  auto frames = int64_t(duration<double>(seconds) / kFrameLength) * (fast_ ? kFast : 1);
  while (!holds()) {
    // Gives up only when both the frames and the real time are used up, so a slow machine still
    // gets all its frames. The count stands first so that it goes down in every round.
    if ((--frames < 0 && steady_clock::now() > end) || loop().quitting()) return false;
    runFrames(1);
  }
  return true;
}

}  // namespace engine
