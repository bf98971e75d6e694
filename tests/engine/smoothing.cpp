/*
 * Checks the smoothing of edges that drawing().smoothsWorld turns on. The fixture sets one tilted
 * box before a black background; draw() renders into a target as large as the window and reads it
 * back. The tests compare pictures with the switch off and on, or from a target and from the
 * window. The switch is shared state, so a sharp picture has to be taken before it is set.
 */
#include <cstdlib>
#include <set>

#include "engine/core/Object.h"
#include "engine/core/log.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Window.h"
#include "engine/render/gl.h"
#include "tests/engine/EngineTest.h"

using namespace engine;

namespace {

struct Smoothing : EngineTest {
  Smoothing() {
    window().resize(200, 200);
    auto& camera = Object::make("Camera").add<Camera>();
    camera.clear = Camera::Clear::Color;
    camera.background = Color(0, 0, 0, 1);
    Object& box = Object::make("box");
    box.setPosition({0, 0, 30});
    // The tilt makes the edges cross pixels at a slant, so there is something to mix.
    box.setEuler({0, 0, 8});
    box.setLocalScale(12);
    box.add<MeshRenderer>().setMesh(boxMesh());
    box.need<MeshRenderer>().setMaterial(std::make_shared<Material>("Mirel/DefaultNoLight"));
  }
  static Image draw() {
    window().useContext();
    RenderTarget target(window().width(), window().height());
    target.use();
    drawing().draw(false);
    return target.read();
  }
  static std::set<int> greys() {
    const Image picture = draw();
    std::set<int> all;
    for (size_t i = 0; i < picture.rgba.size(); i += 4) all.insert(picture.rgba[i]);
    return all;
  }
};

TEST_F(Smoothing, mixesTheEdgesOfTheWorldOnly) {
  EXPECT_EQ(greys(), (std::set<int>{0, 255}));
  drawing().smoothsWorld = true;
  const std::set<int> smooth = greys();
  EXPECT_GT(smooth.size(), 6U);
  EXPECT_TRUE(smooth.contains(0) && smooth.contains(255));
}

TEST_F(Smoothing, leavesColoursAndPlacesAsTheyAre) {
  allCameras().front()->part = {0.25, 0.5, 0.5, 0.5};
  scene().find("/box")->need<MeshRenderer>().setColor(Color(1, 0.5, 0, 1));
  const Image sharp = draw();
  drawing().smoothsWorld = true;
  const Image smooth = draw();
  int changed = 0, most = 0;
  for (size_t i = 0; i < sharp.rgba.size(); ++i) {
    const int change = std::abs(sharp.rgba[i] - smooth.rgba[i]);
    changed += change > 0;
    most = std::max(most, change);
  }
  EXPECT_GT(changed, 0);
  // Mixing orange with black changes a byte by a share of 255. A box that moved or stood upside
  // down would turn whole pixels, with red going from 255 to 0.
  EXPECT_LT(most, 200);
}

// A window keeps its pixels in another order.
TEST_F(Smoothing, isTheSameInAWindow) {
  allCameras().front()->part = {0.25, 0.5, 0.5, 0.5};
  scene().find("/box")->need<MeshRenderer>().setColor(Color(1, 0.5, 0, 1));
  drawing().smoothsWorld = true;
  const Image expected = draw();
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  drawing().draw(false);
  RenderTarget copy(200, 200);
  copy.use();
  // Set after copy.use(), so that the blit reads from the window, framebuffer 0, and writes into
  // the copy.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
  glBlitFramebuffer(0, 0, 200, 200, 0, 0, 200, 200, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  EXPECT_EQ(copy.read().rgba, expected.rgba);
}

TEST_F(Smoothing, leavesFinePicturesToTheDriver) {
  drawing().smoothsWorld = true;
  const auto before = recentLog();
  window().shot();
  EXPECT_EQ(recentLog(), before);
}

}  // namespace
