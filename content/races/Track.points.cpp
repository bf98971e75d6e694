// What the client looks for: the line that cars drive along, and where they start.
#include "content/races/Track.h"

#include <algorithm>

#include "client/racing/lanes.h"
#include "content/xml.h"

using namespace engine;

namespace content {

static std::string place(Vec3 at, float yaw) { return xml(R"( position="{}" rotation="0 {} 0")", at, yaw); }

// Straight ways from one point to the next cut off bends. Half of that is made good by standing a little
// outside.
namespace {
struct Points {
  std::string text;
  int count = 0;

  void add(const Line& line, float way, float apart, const std::string& next) {
    constexpr float kHigh = 8;
    const Line::Spot spot = line.spot(way);
    text += xml("<Object name=\"{}\"{}><WayPoint {}/></Object>\n", count++,
                place(spot.beside(-spot.bend * apart * apart / 16, kHigh), spot.yaw), next);
  }
};
}  // namespace

static std::string link(const char* name, int to) { return xml(R"({}="Waypoints/{}" )", name, to); }

// The points of a fork come before those that it goes around, so that these have the last word on how far the
// place is where both meet.
std::string Track::wayPoints() const {
  constexpr float kApart = 510, kParting = 750;  // until it is clear on which way somebody is
  Points points;
  const auto countOf = [](float from, float to) { return std::max(int((to - from) / kApart), 1); };
  const auto spread = [&](const Line& of, float from, float to, int last) {
    const int count = countOf(from, to);
    const float apart = (to - from) / float(count);
    for (int i = 0; i < count; ++i)
      points.add(of, from + apart * float(i), apart,
                 link("next", i + 1 == count && last >= 0 ? last : points.count + 1));
  };
  float done = 0;
  for (const Fork& fork : forks_) {
    const float parts = fork.from + kTogether, meets = fork.to - kTogether;
    const float main = parts + kParting, other = kTogether + kParting, end = fork.line.length() - kTogether;
    spread(line, done, parts, -1);
    const int first = points.count + 1, again = first + countOf(other, end);
    points.add(line, parts, 0, link("next", again) + link("next2", first));
    spread(fork.line, other, end, again + countOf(main, meets));
    spread(line, main, meets, -1);
    done = meets;
  }
  spread(line, done, line.length(), 0);
  return points.text;
}

// Who finds no lane free stands behind the others.
Line::Spot Track::startPlace(int number) const {
  constexpr float kHigh = 4;
  Line::Spot spot = line.spot(-lanes::kRow * float(1 + number % 2 + number / lanes::kCount * 2));
  spot.at = spot.beside(lanes::beside(number % lanes::kCount), kHigh);
  return spot;
}

std::string Track::startPlaces() const {
  std::string all;
  for (int i = 0; i < kPlaces; ++i) {
    const Line::Spot spot = startPlace(i);
    all += xml("<Object name=\"Pos_{}\"{}/>\n", i, place(spot.at, spot.yaw));
  }
  return all;
}

}  // namespace content
