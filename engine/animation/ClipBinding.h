#pragma once
#include <functional>
#include <vector>

#include "engine/core/Object.h"
#include "engine/resources/Clip.h"

namespace engine {

// Reads a track. It remembers where it was, since the next time is mostly a little later.
struct TrackReader {
  const Clip::Track* track = nullptr;
  uint32_t key = 0;

  explicit operator bool() const { return track != nullptr; }
  Vec4 at(float time);
  Quat rotationAt(float time);

 private:
  float between(float time);  // the part of the way from `key` to the next one
};

// A clip's tracks and the objects that they move. What a path does not find is left out.
struct ClipBinding {
  ClipBinding(const Clip& clip, Object& root);

  struct Node {
    Ref<Object> object;
    TrackReader position, rotation, scale;
  };
  struct Value {  // colours, blend shapes, places in a layout
    Ref<Component> component;
    TrackReader track;
    std::function<void(Vec4)> set;
  };
  std::vector<Node> nodes;
  std::vector<Value> values;
  bool isComplete() const;  // all that the clip moves was found, and is still there

  // Mixes in the clip's pose at this time; 1 replaces what was there.
  void pose(float time, float weight);
  void setValues(float time);

 private:
  bool bind(const Clip::Track& track, Object& object);
  bool foundAll_ = true;
};

}  // namespace engine
