#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/math.h"

namespace server {

// Once round a track, through the points by which clients measure the way. Where it parts, one may also take
// the side road: ways count along the main one.
class Course {
 public:
  // Of the archive that clients load the track from; throws when there is no track in it.
  Course(engine::BytesView archive, const std::string& id);

  struct Spot {
    engine::Vec3 at, ahead;  // on the road; the second one of length 1
    engine::Vec3 beside(float right) const { return at + engine::Vec3(ahead.z, 0, -ahead.x) * right; }
  };
  Spot spot(float way, bool isAside = false) const;  // so many units behind the line, or before it
  float length() const { return main_.length(); }
  // Where there are two roads: how far it is to where they have met. Otherwise none.
  std::optional<float> untilOneRoad(float way) const;
  // How far somebody has come who had come so far before: never back, and only near one of the roads.
  float follow(float way, engine::Vec3 place) const;
  // How much longer the side road is there.
  float stretch(float way, bool isAside) const;

 private:
  // Round through the points, where straight ways from one to the next have corners.
  struct Round {
    void goThrough(std::vector<engine::Vec3> places);
    float way(size_t point) const { return point == 0 ? 0 : ways[point - 1]; }
    Spot spot(float way) const;
    float length() const { return ways.back(); }
    std::vector<engine::Vec3> points;
    std::vector<float> ways;  // to the end of each piece
  };
  // Between the last point before the roads part and the first one after they have met, where both rounds are
  // alike.
  struct Fork {
    float from, to, asideFrom, asideTo;
    float stretch() const { return (asideTo - asideFrom) / (to - from); }
  };
  const Fork* forkAt(float way) const;

  Round main_, aside_;
  std::vector<Fork> forks_;
};

}  // namespace server
