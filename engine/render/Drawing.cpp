#include "engine/render/Drawing.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/render/Window.h"
#include "engine/render/gl.h"

namespace engine {

Drawing::Drawing() { window(); }

void Drawing::add(float depth, std::function<void()> draw) {
  auto place = std::ranges::upper_bound(drawers_, depth, {}, &Drawer::depth);
  drawers_.insert(place, {depth, std::move(draw)});
}

void Drawing::draw() {
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  for (size_t i = 0; i < drawers_.size(); ++i) {
    glViewport(0, 0, window().width(), window().height());
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    guarded("drawing", drawers_[i].draw);
  }
}

}  // namespace engine
