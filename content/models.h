#pragma once
#include <string>
#include <vector>

#include "engine/modelling/Sculptor.h"
#include "engine/resources/Model.h"

namespace content {

class AssetPack;

// Its corners go clockwise for whoever sees it.
void addQuad(engine::Mesh& mesh, const engine::Vec3 (&corners)[4], engine::Color color);
engine::MeshPtr finished(engine::Mesh mesh);  // all of it looks alike
// Some of a mesh's triangles, with their corners alone.
engine::Mesh partOf(const engine::Mesh& whole, const std::vector<uint32_t>& indices);

// A model with one mesh, in an object of that name.
engine::Model modelOf(engine::MeshPtr mesh, const std::string& name = "mesh",
                      engine::Model::Material material = {});

// For what stands outdoors on a map: at night it is dark, and its windows and lamps shine.
//   <Model file="house" node="mesh" material="outdoors" name="house"/>
void addOutdoors(AssetPack& pack);
// The colour of what shines at night, and keeps its colour.
inline engine::Color shining(engine::Color color) { return {engine::Vec3(color), 0.5f}; }
// The same with the warm light of a lamp. By day it is as pale as milk glass.
inline engine::Color lamplit(engine::Color color) { return {engine::Vec3(color), 0.2f}; }

// A model bound to a skeleton, whose bones come along.
engine::Model skinnedModel(engine::MeshPtr mesh, const std::vector<engine::Sculptor::Bone>& skeleton,
                           const std::string& name = "mesh", engine::Model::Material material = {});

// A file of clips needs their bones, and these a mesh, though there is nothing to see.
engine::Model clipsModel(std::vector<engine::ClipPtr> clips,
                         const std::vector<engine::Sculptor::Bone>& skeleton);
// The archive of a clip.
void addClip(AssetPack& pack, const engine::ClipPtr& move,
             const std::vector<engine::Sculptor::Bone>& skeleton);

// Soft light from above in the mesh's own colours, for materials that take none from the scene. `shade` is
// what reaches its underside.
void lightUp(engine::Mesh& mesh, engine::Vec3 shade = {0.68f, 0.66f, 0.71f});

}  // namespace content
