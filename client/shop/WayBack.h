#pragma once
// From a shop with a room of its own to where one came from: a place of the world, or a home; also if one
// shop has led into another. Where that is refused, the map of all places opens.
class WayBack {
 public:
  void remember();  // before another map comes
  void ask();       // the server names the reader; then the shop calls `go`
  bool isAsked() const { return isAsked_; }
  void go();
  static void toOverview();
  void update();  // each physics step, while the shop is current

 private:
  bool isAsked_ = false, isLeaving_ = false;
};
