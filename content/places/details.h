#pragma once
#include "content/places/Grounds.h"
#include "content/places/festive.h"

// Small things that make a place lived in, at the size of people.
namespace content::details {

// At night a little of the lamps' light stays on it.
constexpr engine::Color kHedge{0.4f, 0.68f, 0.4f, 1};
inline engine::Color glowing(engine::Color color) { return {engine::Vec3(color), 0.78f}; }

engine::MeshPtr tulips(engine::Color color);  // few triangles: beds have many
// Soil under flowers in a row.
void row(Grounds& place, const std::vector<engine::Vec2>& through);
// A round bed: models and how many of each, from the middle outwards.
void bed(Grounds& place, engine::Vec2 at, const std::vector<std::pair<std::string, int>>& rings);
// In chalk; one begins at its nearer end.
void hopscotch(Grounds& place, engine::Vec2 at, float yaw);
engine::MeshPtr cat(engine::Color fur);  // it sits, and looks along +z
engine::MeshPtr duck();                  // it swims along +z
engine::MeshPtr ball(engine::Color one, engine::Color other);
// It is seen from its right, in the way from one end to the other. Its back is plain.
void hedge(engine::Sculptor& it, engine::Vec2 from, engine::Vec2 to, float high, bool hasLights = true);
// Bulbs on a cord between two points; in its middle it hangs so far down.
void lampString(engine::Sculptor& it, engine::Vec3 from, engine::Vec3 to, float hangs, int count, float bulb,
                const std::vector<engine::Color>& colors);
engine::MeshPtr lantern(engine::Color cap = {0.32f, 0.36f, 0.5f, 1});  // on the ground, among flowers
engine::MeshPtr balloonCart();                                         // of somebody who sells them
engine::MeshPtr birdBath();                                            // with two who bathe
engine::MeshPtr rowingBoat();
engine::MeshPtr bicycle(engine::Color color);  // with flowers in its basket
engine::MeshPtr suitcase(engine::Color color);
engine::MeshPtr sandcastle();  // with its bucket and spade
// A striped towel's cloth, half so wide and long.
void cloth(engine::Sculptor& it, engine::Vec2 half, engine::Color color);
engine::MeshPtr towel(engine::Color color);

}  // namespace content::details
