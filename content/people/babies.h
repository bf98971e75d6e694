#pragma once
#include <string>
#include <vector>

#include "engine/modelling/Sculptor.h"
#include "engine/resources/Clip.h"

namespace content {

// Babies are people with large heads and short bodies, 14 units high. Bones have the same names, so that
// what is made for people fits them, once it is as small, and the same clips move them.
const std::vector<engine::Sculptor::Bone>& babySkeleton();
engine::MeshPtr babySized(const engine::MeshPtr& mesh);
// One of people's clips, which only turns bones: where these are is another matter. 0: as long as theirs.
engine::ClipPtr babyMove(const std::string& ofPeople, const std::string& name, float seconds = 0);

}  // namespace content
