#pragma once
#include <functional>

#include "content/places/Grounds.h"

// What stands on the pavement, at the size of people.
namespace content::street {

// Of boards and name plates: one reads them by night, too, but windows are brighter.
inline const engine::Color kBoard{1, 0.95f, 0.84f, 0.68f};

engine::MeshPtr smallCar(engine::Color paint);  // 44 long, with a roof; it looks along +z
engine::MeshPtr smallCarGlass();                // its panes, which one looks through
// Clipped, with blossoms on it. Its foot follows a line, whose points are asked for by 0 to 1; the viewer
// looks at its right side. `half` is as wide, and `high` as high as it gets.
struct Hedge {
  std::function<engine::Vec3(float)> line;
  float length, half = 4.6f, high = 6;
  std::vector<engine::Color> petals{{1, 0.97f, 0.94f, 1}, {0.98f, 0.55f, 0.6f, 1}, {1, 0.79f, 0.87f, 1}};
};
void hedge(engine::Sculptor& it, const Hedge& look);
void planter(Grounds& place, float from, float to, float z);  // a trough with a hedge in it
engine::MeshPtr pigeon();
engine::MeshPtr flowerTub(engine::Color petals);
// Of five petals, looking outwards.
void blossom(engine::Sculptor& it, engine::Vec3 at, engine::Vec3 outwards, float radius,
             engine::Color petals);

}  // namespace content::street
