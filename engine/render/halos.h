#pragma once
#include <vector>

#include "engine/resources/Mesh.h"

namespace engine {

class DrawList;
class Material;

// A lamp, bulb or flame of a mesh: something small and round that shines at night, see "DayNight".
struct Lamp {
  Vec3 center;
  float radius;
  Color color;
};
std::vector<Lamp> lampsOf(const Mesh& mesh);

// The light around them, as far as the night has come to what has this material.
void addHalos(DrawList& list, const std::vector<Lamp>& lamps, const Material& material, const Mat4& toWorld);

}  // namespace engine
