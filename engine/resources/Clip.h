#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "engine/resources/Loader.h"

namespace engine {

enum class Wrap { Once, Loop, Hold };  // Hold stays on the last frame and counts as playing

// How the poses below an object change over time.
struct Clip {
  enum class Target { Position, Rotation, Scale, Color, Shapes };
  struct Track {
    std::string path;  // below the animated object; empty is that object
    Target target = Target::Position;
    bool stepped = false;
    std::vector<float> times;
    std::vector<Vec4> values;  // one a time; rotations as x, y, z, w
    int shape = 0;             // for Shapes: which one; the weight 0..100 is in x
  };
  std::string name;
  float length = 0;  // seconds
  Wrap wrap = Wrap::Once;
  std::vector<Track> tracks;
};

using ClipPtr = std::shared_ptr<Clip>;

template <>
struct Loader<Clip> {  // "people/walk#fast" from a .glb file; without a name its first
  static ClipPtr load(Library& library, const std::string& path);
};

}  // namespace engine
