#include "server/racing/Course.h"

#include <algorithm>
#include <cmath>
#include <pugixml.hpp>
#include <set>
#include <sstream>
#include <stdexcept>

#include "engine/resources/Pack.h"

using namespace engine;

namespace server {

static Vec3 placeOf(const pugi::xml_node& point) {
  constexpr float kAboveTheRoad = 5;
  Vec3 place{0};
  std::istringstream(point.attribute("position").value()) >> place.x >> place.y >> place.z;
  return place - kUp * kAboveTheRoad;
}

Course::Course(BytesView archive, const std::string& id) {
  const auto text = readEntry(archive, id + ".xml");
  pugi::xml_document scene;
  if (!text || !scene.load_buffer(text->data(), text->size())) throw std::runtime_error("no track " + id);
  const auto points = scene.first_child().find_child_by_attribute("name", "Waypoints");
  std::set<std::string> known;
  for (auto point = points.first_child(); point;) {
    if (!known.insert(point.attribute("name").value()).second) break;  // back at the line
    points_.push_back(placeOf(point));
    const std::string next = point.child("WayPoint").attribute("next").value();
    point = points.find_child_by_attribute("name", next.substr(next.find('/') + 1).c_str());
  }
  if (points_.size() < 2) throw std::runtime_error("no way round track " + id);
  float way = 0;
  for (size_t i = 0; i < points_.size(); ++i)
    ways_.push_back(way += glm::distance(points_[i], points_[(i + 1) % points_.size()]));
}

// Round through the points, where straight ways from one to the next have corners.
Course::Spot Course::spot(float way) const {
  way -= std::floor(way / length()) * length();
  const size_t count = points_.size(),
               piece = std::min(size_t(std::ranges::upper_bound(ways_, way) - ways_.begin()), count - 1);
  const float from = piece == 0 ? 0 : ways_[piece - 1], t = (way - from) / (ways_[piece] - from);
  const auto point = [&](size_t ahead) { return points_[(piece + count - 1 + ahead) % count]; };
  const Vec3 a = point(0), b = point(1), c = point(2), d = point(3);
  const Vec3 first = c - a, second = 2.f * a - 5.f * b + 4.f * c - d, third = 3.f * (b - c) + d - a;
  return {b + 0.5f * t * (first + t * (second + t * third)),
          glm::normalize(first + t * (2.f * second + 3.f * t * third))};
}

}  // namespace server
