#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "content/AssetPack.h"
#include "content/races/Line.h"
#include "engine/modelling/Sculptor.h"

namespace content {

// A track to race on, while it is made. From its line follow the road, what keeps cars on it, the points by
// which the client knows where they are, and their places at the start. All around it can stand things.
class Track {
 public:
  static constexpr float kHalf = 240;  // of the road, from border to border

  struct Look {
    engine::Color ground, road, border, kerb;
  };
  Track(Line line, const Look& look);

  const Line line;

  // What stands still is drawn together with its neighbours.
  void put(const engine::Mesh& thing, engine::Vec3 at, float yaw = 0, float scale = 1);
  // Beside the road, looking at it; `out` counts from its middle to the right.
  void putBeside(const engine::Mesh& thing, float way, float out, float scale = 1);
  void add(const std::string& xml) { more_ += xml; }  // anything else, as in a template

  void write(AssetPack& pack);

 private:
  using Profile = std::vector<engine::Vec2>;  // to the right and up, from left to right over what is seen
  using Paint = std::function<engine::Color(int row, int part)>;
  void extrude(engine::Mesh& to, const Profile& profile, const Paint& paint) const;
  void makeRoad();
  void makeBorders();
  std::string wayPoints() const;
  std::string startPlaces() const;

  Look look_;
  engine::Mesh road_, floor_, walls_;
  std::map<std::pair<int, int>, engine::Sculptor> things_;  // by where they stand
  std::string more_;
};

}  // namespace content
