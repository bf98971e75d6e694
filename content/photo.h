#pragma once
#include "engine/resources/Model.h"

namespace content {

// From where a model is seen; the picture always just holds it.
struct Viewpoint {
  float yaw = 25, pitch = 12;  // 0 looks at its front; turned to the right, and from above
  int size = 128;              // of the picture
  float fills = 0.94f;         // of it
  std::string part = {};       // of the model, by its name; empty: all
  float gloss = 0;             // how brightly the sun is mirrored in it
  float frame = 0;             // so much of it, around its origin; 0: all
  float looksBack = 0;         // an animal's head turns so much of the way to the viewer
  float armsDown = 0;          // people's arms hang so many degrees lower
};

// A picture of a model at rest, without a display: for shops and lists. Any thread.
engine::Image photograph(const engine::Model& model, const Viewpoint& from = {});
// The same with the shadow that emojis have beside which it is shown.
engine::Image photographOfThing(const engine::Model& model, const Viewpoint& from = {});

}  // namespace content
