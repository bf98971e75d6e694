#pragma once
#include <cstdint>

// From a shop with a room of its own to where one came from: a place of the world, or a home. Where that is
// refused, the map of all places opens.
class WayBack {
 public:
  void remember();  // before another map comes
  void ask();       // the server names the reader; then the shop calls `go`
  bool isAsked() const { return isAsked_; }
  void go();
  static void toOverview();
  void update();  // each physics step, while the shop is current

 private:
  int32_t map_ = 0, owner_ = 0;  // `owner_` of the home
  int8_t area_ = 0;
  bool isHome_ = false, isAsked_ = false, isLeaving_ = false;
};
