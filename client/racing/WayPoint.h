#pragma once
#include "engine/core/Object.h"

// A point of a track's line, with the way from it to the next one. Some have a branch as well.
class WayPoint : public engine::Behaviour {
 public:
  // A straight piece of the line, up to the waypoint at its end.
  struct Way {
    engine::Ref<WayPoint> end;
    engine::Vec3 to{0};      // where that one stands
    engine::Vec3 direct{0};  // of length 1
    engine::Vec3 cross{0};   // the same, level and to the left
    float length = 0;

    float DisToNext(engine::Vec3 place) const { return glm::dot(to - place, direct); }  // still to go
    float DisToLine(engine::Vec3 place) const { return glm::dot(to - place, cross); }   // beside it
    // Before the end and beside the line.
    engine::Vec3 GetPos(float offset, float before = 0) const {
      return to - direct * before + cross * offset;
    }
  };
  Way main, branch;
  float distance = 0;  // from the finish line to here; where ways meet, that of the main one
  float round = 0;     // the finish line's: of a whole lap

  // A race begins: the children of a track's "Waypoints" are measured. Returns the first, the finish line.
  static WayPoint& open(engine::Object& waypoints);

  // --- Set by the track's template
  engine::Ref<engine::Object> next, next2;
};
