#pragma once

namespace engine {

// Whether frames have time left for what one can do without. It is tried now and then, and given up before
// frames are late. All times are parts of a frame's length.
class SpareTime {
 public:
  void frameTook(float part);
  bool isThere() const { return isThere_; }

 private:
  static constexpr int kFirstWait = 60, kLongestWait = 3600;  // frames

  bool isThere_ = false;
  int since_ = 0;  // frames since it came or went
  int wait_ = kFirstWait;
  float usual_ = 1, before_ = 0;  // what frames take, now and without it
  float late_ = 0;                // such a share of them, because of it
  float cost_ = 0.2f;             // as far as is known
};

}  // namespace engine
