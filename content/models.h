#pragma once
#include <string>
#include <vector>

#include "engine/modelling/Sculptor.h"
#include "engine/resources/Model.h"

namespace content {

// A model with one mesh, in an object of that name.
engine::Model modelOf(engine::MeshPtr mesh, const std::string& name = "mesh",
                      engine::Model::Material material = {});

// The same, bound to a skeleton, whose bones come along.
engine::Model skinnedModel(engine::MeshPtr mesh, const std::vector<engine::Sculptor::Bone>& skeleton,
                           const std::string& name = "mesh", engine::Model::Material material = {});

// Soft light from above in the mesh's own colours, for materials that take none from the scene.
void lightUp(engine::Mesh& mesh);

}  // namespace content
