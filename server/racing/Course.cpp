/*
 * Turns the waypoints of a track into two closed rounds, the main one and one that takes each side
 * road, and compares them to find the forks. Questions come as a way along the main round, of any
 * lap; inside a fork, spot and stretch convert it to the side round in proportion. Lengths are
 * straight distances between points, while positions lie on a smooth curve through them. The
 * constructor fills both rounds before the forks, which are made of their ways, and nothing
 * changes afterwards.
 */
#include "server/racing/Course.h"

#include <algorithm>
#include <cmath>
#include <pugixml.hpp>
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

using Names = std::vector<std::string>;

// Gives the size of the list for a name that isn't in it, which the search for forks relies on.
static size_t indexOf(const Names& names, const std::string& name) {
  return size_t(std::ranges::find(names, name) - names.begin());
}

Course::Course(BytesView archive, const std::string& id) {
  const auto text = readEntry(archive, id + ".xml");
  pugi::xml_document scene;
  if (!text || !scene.load_buffer(text->data(), text->size())) throw std::runtime_error("no track " + id);
  const auto points = scene.first_child().find_child_by_attribute("name", "Waypoints");
  const auto follow = [&](const pugi::xml_node& point, const char* link) {
    const std::string to = point.child("WayPoint").attribute(link).value();
    // Links look like a path, and the name follows the first slash. Without a slash, npos + 1 is 0
    // and the whole text is the name. An unknown name gives a null node, which ends the round.
    return points.find_child_by_attribute("name", to.substr(to.find('/') + 1).c_str());
  };
  const auto goRound = [&](Round& round, bool isAside) {
    Names names;
    std::vector<Vec3> places;
    for (auto point = points.first_child(); point;) {
      const std::string name = point.attribute("name").value();
      if (std::ranges::count(names, name) > 0) break;  // back at the line
      names.push_back(name);
      places.push_back(placeOf(point));
      const auto side = isAside ? follow(point, "next2") : pugi::xml_node();
      point = side ? side : follow(point, "next");
    }
    if (places.size() < 2) throw std::runtime_error("no way round track " + id);
    round.goThrough(std::move(places));
    return names;
  };
  const Names main = goRound(main_, false), aside = goRound(aside_, true);
  for (size_t parts = 1; parts < main.size(); ++parts) {
    size_t meets = indexOf(aside, main[parts]) + 1;
    if (meets >= aside.size() || parts + 1 == main.size() || aside[meets] == main[parts + 1]) continue;
    while (meets + 1 < aside.size() && indexOf(main, aside[meets]) == main.size()) ++meets;
    const size_t again = indexOf(main, aside[meets]);
    if (again + 1 >= main.size()) continue;
    // Main A B C D E F and aside A B X Y D E F part at B and meet at D, but the fork goes from A
    // to E: the curve of a piece also depends on the point before and the point after it, so the
    // neighbouring pieces differ already.
    forks_.push_back({main_.way(parts - 1), main_.way(again + 1), aside_.way(indexOf(aside, main[parts - 1])),
                      aside_.way(meets + 1)});
  }
}

const Course::Fork* Course::forkAt(float way) const {
  // Brings any lap into the first: with a length of 1000, 2300 becomes 300 and -50 becomes 950.
  way -= std::floor(way / length()) * length();
  const auto found =
      std::ranges::find_if(forks_, [&](const Fork& each) { return way > each.from && way < each.to; });
  return found == forks_.end() ? nullptr : &*found;
}

std::optional<float> Course::untilOneRoad(float way) const {
  const Fork* const fork = forkAt(way);
  if (!fork) return {};
  return fork->to - (way - std::floor(way / length()) * length());
}

float Course::stretch(float way, bool isAside) const {
  const Fork* const fork = isAside ? forkAt(way) : nullptr;
  return fork ? fork->stretch() : 1;
}

float Course::follow(float way, Vec3 place) const {
  constexpr float kAhead = 1'000, kStep = 50,
                  kBeside = 700;  // clients put cars back from 600 units beside it
  // Starting at kBeside means that a place farther from both roads leaves the way as it was. The
  // result isn't wrapped, so laps keep adding up.
  float reached = way, least = kBeside;
  for (float ahead = 0; ahead <= kAhead; ahead += kStep)
    for (const bool isAside : {false, true}) {
      const float away = glm::distance(spot(way + ahead, isAside).at, place);
      if (away < least) least = away, reached = way + ahead;
    }
  return reached;
}

Course::Spot Course::spot(float way, bool isAside) const {
  const Fork* const fork = isAside ? forkAt(way) : nullptr;
  if (!fork) return main_.spot(way);
  way -= std::floor(way / length()) * length();
  // With a fork from 100 to 300 and a side road from 100 to 500, the stretch is 2, and way 150 is
  // 200 on the side round.
  return aside_.spot(fork->asideFrom + (way - fork->from) * fork->stretch());
}

void Course::Round::goThrough(std::vector<Vec3> places) {
  points = std::move(places);
  float way = 0;
  // Running totals: pieces of 3, 4 and 5 give 3, 7 and 12. The last piece leads back to the first
  // point, so the last total is the length.
  for (size_t i = 0; i < points.size(); ++i)
    ways.push_back(way += glm::distance(points[i], points[(i + 1) % points.size()]));
}

Course::Spot Course::Round::spot(float way) const {
  way -= std::floor(way / length()) * length();
  // With totals 3, 7 and 12, way 5 is in piece 1 at t = 0.5. The min keeps a way that rounding
  // puts at the full length in the last piece.
  const size_t count = points.size(),
               piece = std::min(size_t(std::ranges::upper_bound(ways, way) - ways.begin()), count - 1);
  const float from = this->way(piece), t = (way - from) / (ways[piece] - from);
  const auto point = [&](size_t ahead) { return points[(piece + count - 1 + ahead) % count]; };
  const Vec3 a = point(0), b = point(1), c = point(2), d = point(3);
  // A Catmull-Rom curve from b to c, with a and d shaping its ends. The direction is its
  // derivative, whose factor of one half falls away in normalize.
  const Vec3 first = c - a, second = 2.f * a - 5.f * b + 4.f * c - d, third = 3.f * (b - c) + d - a;
  return {b + 0.5f * t * (first + t * (second + t * third)),
          glm::normalize(first + t * (2.f * second + 3.f * t * third))};
}

}  // namespace server
