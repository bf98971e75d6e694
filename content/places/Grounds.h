#pragma once
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "content/Workshop.h"
#include "content/models.h"
#include "content/places/Lamplight.h"
#include "content/places/Obstacles.h"
#include "content/places/Shade.h"
#include "content/places/things.h"
#include "engine/modelling/Sculptor.h"
#include "engine/render/Light.h"

namespace content {

class AssetPack;

// What a ground shows from near, in the shades of its own colour. Soil gives way with the flowers on it.
enum class Cover { Plain, Lawn, Sand, Slabs, Gravel, Asphalt, Water, Soil };

// A place that people walk through, while it is made: models that stand in it, the ground and what is painted
// on it, seats, ways to other places. Its middle is (0, 0); one sees it mostly from +z. What stands there is
// left out of the grid of cells on which the client searches ways.
class Grounds {
 public:
  // Of a map that has no row, and lies in the middle of the world, the number is 0.
  Grounds(int map, engine::Vec2 size);

  engine::Sculptor paint;       // flat things on the ground, by `disc` and `path`
  engine::Sculptor shape;       // what stands still and never hides anybody, in one mesh
  engine::Sculptor shadowless;  // the same, but it throws no shadow, on itself neither

  void disc(engine::Vec2 center, float radius, engine::Color color, float height = 0.2f,
            Cover cover = Cover::Plain);
  void path(const std::vector<engine::Vec2>& points, float width, engine::Color color, float height = 0.15f,
            Cover cover = Cover::Plain);
  // All between two lines with as many points: the first lies left of whoever goes along them.
  void between(const std::vector<engine::Vec2>& left, const std::vector<engine::Vec2>& right,
               engine::Color color, float height, Cover cover = Cover::Plain);
  // Ways that flow into each other, with round corners where they meet, and an edge along them.
  struct Edge {
    float width;
    engine::Color color;
  };
  void ways(const std::vector<std::vector<engine::Vec2>>& lines, float width, engine::Color color,
            const Edge& edge, Cover cover);
  // Where water meets sand: a crest that comes and goes along the line, and a thin one behind it.
  void foam(const std::vector<engine::Vec2>& shore, engine::Vec2 outwards, float height);
  // Small flowers in the lawn, up to so far from a point. Paths lie over them.
  void daisies(engine::Vec2 reach, engine::Vec2 middle = {0, 0});

  // A model that stands in several places. Nobody walks through what is seen of it, or nearer to its middle
  // than `radius`. It turns see-through while it stands before the own character. What is low does that
  // together with its neighbours, as a flower bed. `more` are elements that belong to a high one, as what is
  // written on it.
  void addModel(const std::string& name, engine::MeshPtr mesh);
  void addAtWall(const std::string& name, engine::MeshPtr mesh);  // it goes while that is before people
  void put(const std::string& model, engine::Vec2 at, float radius, float yaw = 0, float scale = 1,
           const std::string& more = {});
  void put(engine::MeshPtr thing, engine::Vec2 at = {}, const std::string& more = {});  // there is only one
  // Around people, all the way: from wherever one looks, it is seen behind them and never before them. Only
  // what faces the middle stays of it.
  void putWall(const engine::Mesh& wall, engine::Vec2 middle = engine::Vec2(0));
  void block(engine::Vec2 center, float radius);
  void blockBox(engine::Vec2 min, engine::Vec2 max);
  void blockOutside(float radius, engine::Vec2 middle = {0, 0});  // nobody leaves a round place on foot
  // What a row of houses takes up and hides, up to its fronts. Who taps a wall goes to the front.
  void houses(engine::Vec2 min, engine::Vec2 max);
  // One that gives way as a whole, with what hangs there: `more` elements, as in a template.
  void house(const std::string& name, engine::MeshPtr mesh, engine::Vec2 at, const std::string& more = {});
  // From a feature's own file, for what the server puts there:
  //   static const Grounds::Blocks stand{{maps::kBeach, {-188, -8}, 20}};
  struct Blocked {
    int map;
    engine::Vec2 center;
    float radius;
  };
  struct Blocks {
    Blocks(std::initializer_list<Blocked> all);
  };
  void road(engine::Vec2 min, engine::Vec2 max);  // where cars may drive

  // What one sees of a seat or a way is put up with it, and a tap on any of it means it. Ways turn
  // see-through as tall things do.
  //
  // For one; the map's row has to say so. What one sits on is `high`, and so far before the model's middle.
  void seat(const std::string& model, engine::Vec2 at, float yaw, float high = 8, float before = 0);
  void seatForTwo(engine::Vec2 at, float yaw);  // a whole bench
  struct Seen {
    std::string model;
    engine::Vec2 at;
    float yaw = 0;
  };
  void portal(const std::string& name, engine::Vec2 at, float yaw, engine::Vec2 arrival,
              const std::vector<Seen>& seen);
  // In the front of a house, with a round sign; `shop` is the kind of shop behind it, if it is one. Who comes
  // out of it stands so far aside. It is so wide.
  struct Sign {
    Emblem emblem = Emblem::None;
    engine::Vec3 at{0, 46, 12.4f};  // from the door
    float radius = 10.4f;
    bool isOfHouse = false;  // whose mesh has it: they go together
    engine::MeshPtr mesh() const;
  };
  void door(const std::string& name, engine::Vec2 at, float yaw, const Sign& sign, int shop = -1,
            float aside = 0, float wide = 26);
  // Whoever comes from there stands here, not at the gate that leads back.
  void arrival(const std::string& from, engine::Vec2 at);
  // A portal that one walks through. Who comes from there stands so far before it.
  void gate(const std::string& model, const std::string& name, engine::Vec2 at, float yaw,
            engine::Vec2 arrival = {0, 34});
  // A way out of the picture, towards the viewer. Its signpost stands so far aside; at the left, if that is
  // more than 0.
  void wayOut(const std::string& name, engine::Vec2 at, float aside, engine::Color color, Emblem sign);
  void zoneSign(engine::Vec2 at, float yaw);         // leads to the other copies of the place
  void busRoad(engine::Vec2 middle, bool isAcross);  // one of each kind may cross
  // Its road runs away from the viewer, at the right edge of what those see who have got off.
  void busStop(engine::Vec2 door, engine::Vec2 toArrival = {62, 10});
  void add(const std::string& xml) { more_ += xml; }  // anything else, as in a template
  // At night, on what is near the ground.
  void light(engine::Vec2 at, float radius, engine::Color color) { lights_.add(at, radius, color); }
  // With its light: a model of this place, and how far it shines.
  void lamp(engine::Vec2 at, const std::string& model = "lamp", float radius = 120);
  void pool(engine::Vec2 at, engine::Vec2 half);  // of light, on dark ground too
  // Of a roof on posts, or of what stands so high above the ground. All that stands on it has its shade.
  void foot(engine::Vec2 at, engine::Vec2 half, float yaw = 0, float high = 0);
  // Of a spotlight, so wide at its end. One sees it at night alone.
  void beam(engine::Vec3 from, engine::Vec3 to, float wide, engine::Color color);

  engine::Vec2 at;            // where its middle lies in the world
  std::string name;           // of the file, in place of the map's number
  bool hasFloor = true;       // what one stands on and taps to walk there
  bool isIndoors = false;     // where no sun throws shadows
  bool hasDays = false;       // evening comes, and lamps go on
  bool areDaysShort = false;  // they last two minutes
  // Where its moon is, see Surroundings: wholly in sight, and beside the buttons.
  engine::Vec2 moon = engine::Surroundings::kMoon;
  float scale = 1;  // of everything, about this point
  engine::Vec2 center{0};

  // For maps that write their own template: the material "look" for all that stands there, and what brings it
  // the day.
  void addLook(AssetPack& pack) const;
  std::string addFloor(AssetPack& pack);      // what is flat, and the elements that show it
  std::string addFarThings(AssetPack& pack);  // and what `put` has put where nobody gets behind it
  std::string sky() const;

  // The archive of a built-in map; those of the server bear a number of their own as assets.
  engine::Bytes write(const std::string& asset = {});
  engine::Bytes gridFile();  // for maps whose cells the client looks for beside them

 private:
  int cell(engine::Vec2 at) const;
  std::string look(Cover cover = Cover::Plain) const;
  void lay(Cover cover, engine::Color color, const engine::Mesh& flat);
  std::string addShade(AssetPack& pack, const engine::Mesh& still);
  std::string part(const std::string& name, const std::string& inside) const;
  void stands(const engine::Mesh& thing, engine::Vec2 at, float yaw = 0, float scale = 1);
  void close(int cell);
  engine::Bytes grid();

  static constexpr int kCell = 8;  // world units
  int map_;
  engine::Vec2 size_;
  int columns_, rows_;
  std::vector<uint8_t> cells_;
  std::map<Cover, engine::Sculptor> covered_;
  engine::Sculptor beams_;
  struct Model {
    engine::MeshPtr mesh;
    std::string rule;  // by which it gives way by itself
    bool isAlone = false, isJoined = false;
  };
  struct Group {
    engine::Vec2 at;
    bool isFar;
    engine::Sculptor things{};
  };
  std::string alone(const std::string& name, const std::string& where, const std::string& inside) const;
  bool isFar(engine::Vec2 at) const;
  Group& groupAt(engine::Vec2 at, bool isFar);
  std::map<std::string, Model> models_;
  std::vector<Group> groups_;
  std::string things_, seats_, seatsForTwo_, more_;
  Lamplight lights_{192, 8};
  Shade shade_;
  Obstacles obstacles_;
};

// A soft spot on the ground.
inline const engine::Color kShade{0.05f, 0.06f, 0.2f, 0.7f};
void addFoot(engine::Sculptor& it, engine::Vec2 at, engine::Vec2 half, float yaw = 0,
             engine::Color color = kShade, float high = 0);

}  // namespace content
