#pragma once
#include <functional>
#include <vector>

#include "engine/core/Object.h"
#include "engine/resources/Model.h"

namespace engine {

// Gives an object the components that show what its node in a .glb has: a mesh, and when it is skinned the
// objects of its bones. Those that were not taken along are none. The object is part of a prototype: `attach`
// them.
using ShowNode = std::function<void(Object& object, const Model& model, const Model::Node& node,
                                    std::vector<Ref<Object>> bones)>;

// The renderer says before main how that is done.
struct ModelShower {
  explicit ModelShower(ShowNode show);
};

}  // namespace engine
