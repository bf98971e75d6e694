#pragma once
#include <vector>

#include "engine/core/math.h"

namespace content {

inline engine::Vec2 flat(engine::Vec3 at) { return {at.x, at.z}; }  // seen from above

// The middle of a road, drawn with a few corners: straight ways, and round bends between them. Places on it
// are named by how far one has driven to get there.
class Line {
 public:
  struct Corner {
    engine::Vec2 at;
    float radius = 900;  // of the bend that cuts it off
  };
  // A gentle rise and fall, as high as that half-way.
  struct Hill {
    float from, to, high;
  };
  // A closed one begins half-way between the last corner and the first. An open one begins and ends at its
  // outer corners.
  explicit Line(const std::vector<Corner>& corners, std::vector<Hill> hills = {}, bool isClosed = true);

  struct Spot {
    engine::Vec3 at;
    float yaw;   // of whoever drives there
    float bend;  // 1 / radius; to the left below 0
    engine::Vec3 ahead() const;
    engine::Vec3 beside(float right, float up = 0) const;
  };
  Spot spot(float way) const;
  float length() const { return length_; }

  float nearest(engine::Vec2 place) const;   // where on the way it is closest
  float distance(engine::Vec2 place) const;  // from there

  struct Piece {  // straight or round
    float from;   // of the way
    engine::Vec2 at;
    float yaw, bend, length;
    float turn() const;  // in degrees
  };
  const std::vector<Piece>& pieces() const { return pieces_; }

 private:
  void add(engine::Vec2 at, float yaw, float bend, float length);

  bool isClosed_;
  std::vector<Hill> hills_;
  std::vector<Piece> pieces_;
  float length_ = 0;
  static constexpr float kMark = 80;
  std::vector<engine::Vec2> marks_;  // a place for each so much of the way
};

}  // namespace content
