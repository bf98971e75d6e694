#pragma once
#include <functional>
#include <vector>

#include "engine/core/Singles.h"

namespace engine {

// Draws the cameras and all else that has a depth, the lowest first: the world's camera at -1, the loading
// view at 0, the UI at 1.
class Drawing {
 public:
  Drawing();
  // `draw` is called with the context current and the whole picture as viewport, without depth test, and may
  // leave any state behind.
  void add(float depth, std::function<void()> draw);

  // The whole picture, into the target in use. Its size is the window's.
  void draw();

 private:
  struct Drawer {
    float depth;
    std::function<void()> draw;
  };
  std::vector<Drawer> drawers_;
};

inline Drawing& drawing() { return single<Drawing>(); }

}  // namespace engine
