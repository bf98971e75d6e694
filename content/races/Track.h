#pragma once
#include <map>
#include <string>
#include <vector>

#include "content/Workshop.h"
#include "content/places/Lamplight.h"
#include "content/races/sweep.h"
#include "engine/modelling/Sculptor.h"

namespace content {

// A track to race on, while it is made. From its line follow the road, what keeps cars on it, arrows in its
// bends, the points by which the client knows where a car is, and the places at the start. All around it can
// stand things.
class Track {
 public:
  static constexpr float kHalf = 220;  // of the road, from border to border

  struct Look {
    engine::Color ground, road, border, kerb;
    engine::Color around;  // behind its pictures
    bool isNight = false;
  };
  Track(Line line, const Look& look) : line(std::move(line)), look_(look) {}

  const Line line;

  // --- What the road does, before anything stands beside it
  // Another way between two places of the line, through corners of its own. It goes straight on at first, so
  // the line had best bend there.
  void fork(float from, float to, const std::vector<Line::Corner>& corners);
  void bridge(Stretch stretch) { bridges_.push_back(stretch); }

  // --- What stands still. It is drawn together with its neighbours.
  void put(const engine::Mesh& thing, engine::Vec3 at, float yaw = 0, float scale = 1,
           bool throwsShadow = true);
  // Looks at the road; `out` counts from its middle to the right. What is scattered later keeps away.
  void putBeside(const engine::Mesh& thing, float way, float out, float scale = 1, bool throwsShadow = true);
  // One of the things every so often, not nearer to a road than the first `out`, nor farther than the second.
  void scatter(const std::vector<engine::MeshPtr>& things, float from, float to, float every,
               engine::Vec2 out, float scale = 1);
  void addLamps(const engine::Mesh& lamp, float every, engine::Color color);  // on both sides of all roads
  bool isFree(engine::Vec2 at, float radius) const;                           // neither road nor such a thing
  float high(engine::Vec2 at) const;  // the ground, which rises to the road
  // The ground outside the line, which goes round to the left: bands between edges to the right and up. The
  // first one's colour also fills the inside.
  void lay(const std::vector<engine::Vec2>& edges, const std::vector<engine::Color>& colors);
  void sky(float light, float gold, const std::string& color);  // 0 to 1, and what it makes of all colours
  // At night, on what is near the ground.
  void light(engine::Vec3 at, float radius, engine::Color color) { lights_.add(flat(at), radius, color); }
  // Anything else, as in a template, and the meshes that it names by file.
  void add(const std::string& xml) { more_ += xml; }
  void add(const std::string& file, engine::MeshPtr mesh) { files_.emplace_back(file, std::move(mesh)); }

  void write(AssetPack& pack);
  engine::Image photo();  // all of it from above
  // Stands only there, and looks at who sees it: the picture is small, so it is large.
  void show(const engine::Mesh& thing, engine::Vec2 at, float scale, float yaw = 160);

 private:
  void drawRoad(engine::Sculptor& to) const;
  void drawAround(engine::Sculptor& to) const;

  // --- The road
  void makeRoads();
  void makeRoad(const Line& of);
  void makeBorders(const Line& of);
  static constexpr float kSurface = 3;  // above the ground
  static constexpr float kFlat = 2.2f;  // slopes go so much farther than up
  bool isOnBridge(float way) const;
  void makeSlopes();
  void makeBridge(Stretch stretch);
  void makeStart();
  void makeArrows(const Line& of);
  void markParting(const Line& branch);
  bool isOn(const Line& other, engine::Vec3 place, float margin = 0) const;
  void checkTheRoadIsFree(const engine::Mesh& things) const;  // throws
  bool isOnOther(const Line& than, engine::Vec3 place, float margin = 0) const;

  // --- What the client looks for
  std::string wayPoints() const;
  std::string startPlaces() const;
  static constexpr int kPlaces = 10;
  Line::Spot startPlace(int number) const;

  static constexpr float kTogether = 420;  // two ways at their beginning and end
  struct Fork {
    float from, to;
    Line line;
  };
  Look look_;
  std::vector<Fork> forks_;
  std::vector<Stretch> bridges_;
  Lamplight lights_{448, 22};
  engine::Mesh land_, road_, floor_, walls_;
  static constexpr float kCell = 1200;
  struct Group {
    int x, z;  // the cell that they stand in
    bool throwsShadows;
    auto operator<=>(const Group&) const = default;
  };
  std::map<Group, engine::Sculptor> things_;
  // x, z and radius. What stood at the first place would look out below the window with the prizes.
  std::vector<engine::Vec3> taken_{{-600, 425, 220}};
  engine::Sculptor shown_;
  std::vector<engine::Vec3> shownAt_;
  std::string more_;
  std::vector<std::pair<std::string, engine::MeshPtr>> files_;
};

// The track of this number on a map to race on, with its picture. One that stands for the whole map brings
// that picture too.
struct Course {
  int map, number, scene;
  bool isFirst = false;
};
void addCourse(Workshop& shop, const Course& course, Track (*make)());

}  // namespace content
