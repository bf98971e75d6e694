/*
 * Measures a track's line once at the start of a race. For each waypoint it works out the ways to
 * the next points, and adds up the distance from the first child, the finish line.
 */
#include "client/racing/WayPoint.h"

#include "client/base/MyMath.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<WayPoint> registered("WayPoint", {field("next", &WayPoint::next),
                                                          field("next2", &WayPoint::next2)});

static WayPoint::Way wayTo(const Ref<Object>& end, Vec3 from) {
  WayPoint::Way way;
  if (!end) return way;
  way.end = end->need<WayPoint>();
  way.to = end->position();
  way.length = glm::distance(way.to, from);
  way.direct = normalized(way.to - from);
  way.cross = MyMath::VuongGoc(way.direct);
  return way;
}

WayPoint& WayPoint::open(Object& waypoints) {
  waypoints.setActive(true);
  auto& line = waypoints.child(0).need<WayPoint>();
  for (const auto& child : waypoints.children()) {
    auto& point = child->need<WayPoint>();
    point.main = wayTo(point.next, child->position());
    point.branch = wayTo(point.next2, child->position());
    // Children have to come in driving order, as point.distance must be set already. Lengths of
    // 100, 150 and 50 back to the line give distances 100 and 250, and a round of 300, while the
    // line's own distance stays 0. Main comes second, so it wins where both ways share an end.
    for (const Way* way : {&point.branch, &point.main})
      if (way->end) (way->end == line ? line.round : way->end->distance) = point.distance + way->length;
  }
  return line;
}
