#pragma once
#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "content/Workshop.h"
#include "engine/modelling/Sculptor.h"

namespace content {

// A piece of furniture or a thing of the yard in the making. It is built around the middle of the cells that
// it covers, with its front towards +z.
class Furniture {
 public:
  static constexpr float kCell = 16;
  // Where one sits or lies: the clips have the body's underside there.
  static constexpr float kSeat = 8, kHighSeat = 15, kBed = 8;

  engine::Sculptor shape;
  void addSeat(engine::Vec3 place, float yaw = 0) { seats_.push_back({place, yaw}); }
  void addPoint(const std::string& name, engine::Vec3 place) { points_.push_back({name, place}); }

  // A child of its own, which the client shows and hides.
  engine::Sculptor& part(const std::string& name) {
    return parts_.emplace_back(name, engine::Sculptor()).second;
  }
  bool isSolid = true;                                       // pets keep off it
  bool floats = false;                                       // up and down a little
  std::vector<std::pair<engine::Vec2, engine::Vec2>> spots;  // on the lawn below it: where, and how large

  // Adds the model `id`, which covers so many cells.
  static void add(Workshop& shop, int id, int width, int depth, std::function<void(Furniture&)> build);

 private:
  void write(AssetPack& pack, int width, int depth);

  struct Seat {
    engine::Vec3 place;
    float yaw;
  };
  std::deque<std::pair<std::string, engine::Sculptor>> parts_;
  std::vector<Seat> seats_;
  std::vector<std::pair<std::string, engine::Vec3>> points_;
};

// A soft dark spot on the ground below a thing, so wide and deep: with the sun's shadow alone, which lies
// beside thin legs, it would seem to float.
std::string spotBelow(engine::Vec3 at, engine::Vec2 size, float yaw = 0);

// A speech bubble whose tip is at `over`, with what it tells in it. Only its far side is there, so it lies
// behind that from wherever one looks. Returns its middle.
engine::Vec3 addBubble(engine::Sculptor& it, engine::Vec3 over, float radius);

// Colours that go together.
namespace paint {
inline const engine::Color kWood{0.78f, 0.56f, 0.38f, 1}, kDarkWood{0.55f, 0.37f, 0.27f, 1},
    kLightWood{0.93f, 0.78f, 0.6f, 1}, kWhite{0.98f, 0.97f, 0.94f, 1}, kCream{0.98f, 0.9f, 0.76f, 1},
    kCoral{0.98f, 0.55f, 0.5f, 1}, kMint{0.55f, 0.85f, 0.74f, 1}, kSky{0.5f, 0.76f, 0.95f, 1},
    kLilac{0.73f, 0.63f, 0.95f, 1}, kSun{1, 0.82f, 0.36f, 1}, kLeaf{0.42f, 0.73f, 0.42f, 1},
    kStone{0.78f, 0.78f, 0.82f, 1}, kDark{0.27f, 0.26f, 0.33f, 1}, kWater{0.5f, 0.83f, 0.95f, 1},
    kEarth{0.55f, 0.4f, 0.3f, 1};
}

}  // namespace content
