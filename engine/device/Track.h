#pragma once
#include <string>
#include <vector>

namespace engine {

// Readings of a sensor over time: numbers that stay as they are ("10.5 106.7 90"), or the path of a file with
// a line "SECONDS NUMBER ..." for each moment; between two moments they change evenly.
class Track {
 public:
  Track(const std::string& answer, size_t least,
        size_t most);               // how many numbers; throws std::invalid_argument
  std::vector<double> now() const;  // as many as `most`; those that are missing are 0

 private:
  struct Moment {
    double seconds;
    std::vector<double> numbers;
  };
  std::vector<Moment> moments_;
  double begun_;  // in game time
};

}  // namespace engine
