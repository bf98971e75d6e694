/*
 * Holds the one table of people's bones and answers questions by name from it: where a bone rests,
 * and its path from the root. An unknown name throws instead of giving a default.
 */
#include "content/people/Skeleton.h"

#include <algorithm>
#include <stdexcept>

using namespace engine;

namespace content {

// Parents are indices into this same list, and places are absolute, not relative to the parent. A
// bone put in between shifts the numbers of those after it.
const std::vector<Sculptor::Bone>& skeleton() {
  static const std::vector<Sculptor::Bone> bones{
      {"root", -1, {0, 0, 0}},
      {"hip", 0, {0, 10.6f, 0}},
      {"spine1", 1, {0, 11.8f, 0}},
      {"spine2", 2, {0, 13.6f, 0}},
      {"spine3", 3, {0, 15.4f, 0}},
      {"neck", 4, {0, 17.3f, 0}},
      {"head", 5, {0, 18.4f, 0}},
      {"Left_Arm", 4, {-2.4f, 16.3f, 0}},
      {"Left_ForeArm", 7, {-4.5f, 13.9f, 0}},
      {"Left_Hand", 8, {-6.4f, 11.7f, 0}},
      {"Right_Arm", 4, {2.4f, 16.3f, 0}},
      {"Right_ForeArm", 10, {4.5f, 13.9f, 0}},
      {"Right_Hand", 11, {6.4f, 11.7f, 0}},
      {"Left_Leg", 1, {-1.5f, 10, 0}},
      {"Left_Knee", 13, {-1.7f, 5.6f, 0}},
      {"Left_foot", 14, {-1.8f, 1.3f, -0.2f}},
      {"Right_Leg", 1, {1.5f, 10, 0}},
      {"Right_Knee", 16, {1.7f, 5.6f, 0}},
      {"Right_foot", 17, {1.8f, 1.3f, -0.2f}},
  };
  return bones;
}

static const Sculptor::Bone& boneOf(const std::string& name) {
  const auto found = std::ranges::find(skeleton(), name, &Sculptor::Bone::name);
  if (found == skeleton().end()) throw std::invalid_argument("people have no bone " + name);
  return *found;
}

// Puts the parents' names in front, one call per level: "spine1" becomes "root/hip/spine1".
std::string pathOf(const std::string& name) {
  const Sculptor::Bone& bone = boneOf(name);
  return bone.parent < 0 ? name : pathOf(skeleton()[size_t(bone.parent)].name) + "/" + name;
}

Vec3 placeOf(const std::string& name) { return boneOf(name).position; }

}  // namespace content
