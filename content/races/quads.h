#pragma once
#include "engine/resources/Model.h"

namespace content {

// Its corners go clockwise for whoever sees it.
void addQuad(engine::Mesh& mesh, const engine::Vec3 (&corners)[4], engine::Color color);
engine::MeshPtr finished(engine::Mesh mesh);

}  // namespace content
