#pragma once
#include <string>
#include <vector>

#include "engine/modelling/Sculptor.h"

namespace engine {
class Object;
}

namespace stage {

const std::vector<engine::Sculptor::Bone>& skeleton();
std::string pathOf(const std::string& bone);  // below a person

// A person of 30 units with five pieces of clothing, each a model of its own that is bound to the one
// skeleton. The numbers choose what it wears.
engine::Object& makePerson(int number, engine::Object& parent);

}  // namespace stage
