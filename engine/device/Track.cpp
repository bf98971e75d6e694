/*
 * Turns a line of numbers or a file of timed lines into readings that change with the game's time.
 * The constructor checks everything and brings all moments to the same size, which now() relies on
 * when it blends two of them.
 */
#include "engine/device/Track.h"

#include <algorithm>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "engine/core/Loop.h"

namespace engine {

static std::vector<double> numbersIn(const std::string& line) {
  std::istringstream words(line);
  std::vector<double> numbers;
  for (double number; words >> number;) numbers.push_back(number);
  // A read that fails before the end of the line has met something that is no number.
  if (!words.eof()) throw std::invalid_argument("not all numbers: " + line);
  return numbers;
}

Track::Track(const std::string& answer, size_t least, size_t most) : begun_(loop().seconds()) {
  // Whatever opens as a file is read as one; anything else must be the numbers themselves, which
  // then hold from 0 on.
  if (std::ifstream file(answer); file)
    for (std::string line; std::getline(file, line);) {
      auto numbers = numbersIn(line);
      if (!numbers.empty()) moments_.push_back({numbers[0], {numbers.begin() + 1, numbers.end()}});
    }
  else
    moments_.push_back({0, numbersIn(answer)});

  if (moments_.empty()) throw std::invalid_argument("nothing in " + answer);
  if (!std::ranges::is_sorted(moments_, {}, &Moment::seconds))
    throw std::invalid_argument("the moments are not in order");
  for (auto& [seconds, numbers] : moments_) {
    if (numbers.size() < least || numbers.size() > most)
      throw std::invalid_argument("needs " + std::to_string(least) + " to " + std::to_string(most) +
                                  " numbers");
    // Missing numbers become 0.
    numbers.resize(most);
  }
}

std::vector<double> Track::now() const {
  double time = loop().seconds() - begun_;
  auto next = std::ranges::find_if(moments_, [&](auto& each) { return each.seconds > time; });
  // Before the first moment its numbers hold already, and after the last one they stay.
  if (next == moments_.begin()) return next->numbers;
  auto last = std::prev(next);
  std::vector<double> numbers = last->numbers;
  if (next == moments_.end()) return numbers;
  // Never divides by zero, as next is later than time and last is not. With 10 at 0 s and 20 at 4
  // s, time 1 gives 0.25 and so 12.5.
  double part = (time - last->seconds) / (next->seconds - last->seconds);
  for (size_t i = 0; i < numbers.size(); ++i) numbers[i] += (next->numbers[i] - numbers[i]) * part;
  return numbers;
}

}  // namespace engine
