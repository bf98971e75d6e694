#pragma once
#include "content/places/Grounds.h"

// What one sees behind the gates of a place, from afar: nobody gets there, so it has few triangles. Fronts
// look along +z.
namespace content::beyond {

void city(Grounds& place, engine::Vec2 at);   // shops beside each other, 230 wide
void shops(Grounds& place, engine::Vec2 at);  // the same, larger: right over the road
void flowerBox(engine::Sculptor& it, engine::Vec3 at, float half, engine::Color box, engine::Color petals);
void arena(Grounds& place, engine::Vec2 at);
void chapel(Grounds& place, engine::Vec2 at, float size);
engine::MeshPtr sailingBoat();
void sea(Grounds& place, engine::Vec2 coast);  // far behind a beach, with a lighthouse
void boats(Grounds& place, const std::vector<engine::Vec2>& all);
struct Row {
  engine::Vec2 from, to;
  int count;
};
void wood(Grounds& place, const std::vector<Row>& rows);
void hills(Grounds& place, float z, int count = 9, float high = 1);  // from the right on
// On the other sides, too, with woods before them, for those who turn the view: between two directions, where
// 0 is towards the viewer.
void country(Grounds& place, float from = -135, float to = 135);

}  // namespace content::beyond
