#pragma once
#include <string>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/math.h"

namespace server {

// Once round a track, through the points by which clients measure the way. Where it parts, that is the main
// road.
class Course {
 public:
  // Of the archive that clients load the track from; throws when there is no track in it.
  Course(engine::BytesView archive, const std::string& id);

  struct Spot {
    engine::Vec3 at, ahead;  // on the road; the second one of length 1
    engine::Vec3 beside(float right) const { return at + engine::Vec3(ahead.z, 0, -ahead.x) * right; }
  };
  Spot spot(float way) const;  // so many units behind the line, or before it
  float length() const { return ways_.back(); }

 private:
  std::vector<engine::Vec3> points_;
  std::vector<float> ways_;  // to the end of each piece
};

}  // namespace server
