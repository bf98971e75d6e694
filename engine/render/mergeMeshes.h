#pragma once

namespace engine {

class Object;
class MeshRenderer;

// Makes one mesh of all below an object that throws shadows, inactive ones too, with a part for each
// material. Objects that had nothing else are destroyed; others only lose their renderer.
MeshRenderer& mergeMeshes(Object& top);

}  // namespace engine
