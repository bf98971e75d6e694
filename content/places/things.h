#pragma once
#include <array>
#include <vector>

#include "content/places/emblems.h"
#include "engine/modelling/Sculptor.h"

// Trees, lamps, benches and the like, at the size of people.
namespace content::things {

// The glass of a window that looks along +z: by day the sky is in it, with a shine across the middle; at
// night somebody has light there.
engine::Mesh pane(engine::Vec3 center, engine::Vec2 half);
// A whole one around (0, 0), flat and cheap. Its glass is of three pieces.
enum class WindowShape { Square, Arched, Round };
struct WindowLook {
  WindowShape shape = WindowShape::Square;
  bool hasBars = true;
  std::array<engine::Color, 3> glass{
      {{0.5f, 0.74f, 0.9f, 0.14f}, {0.8f, 0.94f, 1, 0.14f}, {0.58f, 0.82f, 0.94f, 0.14f}}};
};
engine::Mesh window(engine::Vec2 half, engine::Color frame, const WindowLook& look = {});
// On both sides of a window's glass, tied back.
void curtains(engine::Sculptor& it, engine::Vec3 center, engine::Vec2 half, engine::Color color);
// Flat, looking along +z; or only its upper half.
void disc(engine::Sculptor& it, engine::Vec3 center, engine::Vec2 radii, int around, float part = 1);
// A single leaf, so long, on what looks `out`.
void leaf(engine::Sculptor& it, engine::Vec3 at, engine::Vec3 out, float length, float turn);
// The crown of a tree, whose first bough is its middle.
struct Bough {
  engine::Vec3 at;
  float radius;
  int detail;
};
engine::MeshPtr crown(const std::vector<Bough>& boughs, engine::Color leaves, float leaf, int leavesOfEach);
// Those right before the viewer are `round`: they have that many times as many sides.
engine::MeshPtr tree(engine::Color leaves, float high, int round = 1);
engine::MeshPtr pine(engine::Color leaves, int round = 1);
engine::MeshPtr bush(engine::Color leaves, engine::Color flowers, int round = 1);
engine::MeshPtr bench(engine::Color wood, engine::Color legs = {0.27f, 0.26f, 0.33f, 1});
engine::MeshPtr lamp();
engine::MeshPtr flowers(engine::Color color, int round = 1);
engine::MeshPtr daisy(engine::Color petals);  // a small one, flat in the grass: lawns have hundreds
constexpr float kGatePillar = 23;             // how far aside
engine::MeshPtr gate(engine::Color color, Emblem sign = Emblem::None);
engine::MeshPtr signpost(engine::Color color, Emblem sign, float side);  // its sign hangs towards that
engine::MeshPtr busStop();
engine::MeshPtr busSign();  // beside it
constexpr float kZoneNumber = 12.4f;
engine::MeshPtr zoneSign();
engine::MeshPtr parasol(engine::Color color);
// Light from a lamp, without an edge: half as wide, and so high.
engine::MeshPtr beam(engine::Vec2 top, engine::Vec2 foot);
// In the dark, looking away along -z.
engine::MeshPtr spectator(int kind);

enum class Goods { Homes, Cars, Pets, Dresses, Toys, Cakes };
struct House {
  float wide, high;
  engine::Color wall, trim;
  int look;                    // which of the roofs
  Goods goods = Goods::Homes;  // in its window, if it has a shop
};
constexpr float kDoorAt = 0.24f;                   // of its width, from the left
engine::MeshPtr house(const House& house);         // with a shop in it; its front looks along +z
engine::MeshPtr cottage();                         // the same
engine::MeshPtr starHall(float wide, float high);  // with a door in its middle
// One to live in, 76 wide and 64 high, with what can be put on its front.
engine::MeshPtr townHouse(const House& house);
engine::MeshPtr flowerBoxes(engine::Color box, engine::Color blossom);
engine::MeshPtr houseAwning(engine::Color color);

}  // namespace content::things
