/*
 * Checks that whatever the eye can see is found, and that leaving out the rest changes no picture.
 * The fixture keeps a camera's matrix and a picture size of 200 by 200 in a View. Two tests hand
 * it to Sight::begin and then call find with a row of surfaces, which fills one list per surface
 * in the same order; an empty list means that nothing of it is seen. The last test needs a
 * graphics context and draws one scene twice to compare the bytes.
 */
#include "engine/render/Sight.h"

#include "engine/core/Object.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Drawing.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Quality.h"
#include "engine/render/Window.h"
#include "tests/engine/EngineTest.h"

using namespace engine;

namespace {

using Places = std::array<Vec3, 3>;

// A wall stands before the eye, and triangles before, behind and beside it.
struct SightTest : EngineTest {
  SightTest() {
    const auto& camera = Object::make("Camera").add<Camera>();
    view.both = camera.projection() * camera.worldToCamera();
    view.pixels = {200, 200};
  }
  // The triangle is surface 0 and the wall surface 1, so seen[0] gives the answer. The wall itself
  // must be found too, even when it isn't solid.
  bool sees(const Places& triangle, bool isTwoSided = false, bool isWallSolid = true) const {
    constexpr uint32_t kIndices[] = {0, 1, 2, 0, 2, 3};
    const std::array wall{Vec3(-4, -4, 10), Vec3(-4, 4, 10), Vec3(4, 4, 10), Vec3(4, -4, 10)};
    const Surface surfaces[] = {
        {&triangle[0].x, 3, 3, std::span(kIndices).first(3), Mat4(1), true, isTwoSided},
        {&wall[0].x, 3, 4, kIndices, Mat4(1), isWallSolid, false}};
    std::vector<std::vector<uint32_t>> seen(2);
    Sight sight;
    sight.begin(view);
    sight.find(surfaces, seen);
    EXPECT_FALSE(seen[1].empty());
    return !seen[0].empty();
  }
  View view;
};

Places triangleAt(Vec3 at, float size = 1) { return {at, at + Vec3(0, size, 0), at + Vec3(size, 0, 0)}; }

TEST_F(SightTest, missesOnlyWhatNobodySees) {
  EXPECT_TRUE(sees(triangleAt({0, 0, 9})));
  EXPECT_FALSE(sees(triangleAt({0, 0, 11})));
  EXPECT_TRUE(sees(triangleAt({0, 0, 11}), false, false)) << "through the wall";
  EXPECT_TRUE(sees(triangleAt({0, 0, 10}))) << "in the wall, where the later one is drawn";
  // From the eye the wall ends at x / z = 4 / 10 = 0.4, while the triangle behind it spans 4 / 11
  // = 0.36 to 5 / 11 = 0.45, so a strip of it stands out.
  EXPECT_TRUE(sees(triangleAt({4, 0, 11}))) << "beside the wall's edge";
  EXPECT_FALSE(sees(triangleAt({40, 0, 11}))) << "beside the picture";
  EXPECT_FALSE(sees(triangleAt({0, 0, 9}, 0.001f))) << "between pixels";
  // The last two corners are swapped, which turns the winding round and shows the back.
  const Places turned{Vec3(0, 0, 9), Vec3(1, 0, 9), Vec3(0, 1, 9)};
  EXPECT_FALSE(sees(turned));
  EXPECT_TRUE(sees(turned, true));
  EXPECT_TRUE(sees({Vec3(-1, -1, 9), Vec3(0, 1, -1), Vec3(1, -1, 9)})) << "reaches behind the eye";
}

// A corner just before the eye lies far beside the picture, and the path only a little above the lawn.
TEST_F(SightTest, aPathIsSeenOnALargeLawn) {
  constexpr uint32_t kIndices[] = {0, 1, 2};
  const Places path{Vec3(-9, -59.8f, 300), Vec3(9, -59.8f, 330), Vec3(9, -59.8f, 300)};
  for (float near = 0.002f; near < 1; near *= 1.1f)
    for (const float side : {-200.f, -100.f, 0.f, 100.f, 200.f}) {
      // A ray through the path at depth 300 meets the lawn at 300 * 60 / 59.8, about 301. Rounding
      // errors from the huge x / z of the near corner, up to 200 / 0.002, must stay smaller than
      // that gap.
      const Places lawn{Vec3(side, -60, near), Vec3(-900, -60, 1500), Vec3(900, -60, 1500)};
      const Surface surfaces[] = {{&lawn[0].x, 3, 3, kIndices, Mat4(1), true, true},
                                  {&path[0].x, 3, 3, kIndices, Mat4(1), true, true}};
      std::vector<std::vector<uint32_t>> seen(2);
      Sight sight;
      sight.begin(view);
      sight.find(surfaces, seen);
      EXPECT_FALSE(seen[1].empty()) << near << ' ' << side;
    }
}

// Where the processor draws, it leaves out what is hidden. Nobody must see that.
TEST_F(SightTest, aPictureIsTheSameWithoutWhatIsHidden) {
  const auto draw = [](bool leavesOut) {
    RenderTarget target(window().width(), window().height());
    target.use();
    drawing().draw(!leavesOut);
    return target.read();
  };
  const auto add = [](const MeshPtr& mesh, Vec3 at, Vec3 size, Color color) -> Material& {
    Object& object = Object::make("thing");
    object.setLocalPosition(at);
    object.setLocalScale(size);
    auto& renderer = object.add<MeshRenderer>();
    renderer.setMesh(mesh);
    auto material = std::make_shared<Material>();
    material->set("_Color", color);
    renderer.setMaterial(material);
    return *material;
  };
  add(boxMesh(), {0, -3, 12}, {30, 1, 20}, rgb(0x808080));  // a floor, partly behind the eye
  add(boxMesh(), {-1, 0, 9}, {2, 2, 2}, rgb(0xff0000));
  add(sphereMesh(), {0, 0, 12}, {-4, 4, 4}, rgb(0x00ff00));  // mirrored, partly hidden
  add(sphereMesh(), {-1.5f, 0, 14}, {1, 1, 1}, rgb(0x0000ff));
  add(boxMesh(), {2, 1, 8}, {2, 2, 0.2f}, rgb(0xff00ff)).set("_Faded", 0.5f);  // lets the ball shine through
  // The 1 on top takes the balls past 8000 triangles together: with 500 in a ball it would be 8000
  // / 500 + 1 = 17 balls and 8500 triangles.
  const size_t enough = 8000 / (sphereMesh()->indices.size() / 3) + 1;         // the nearest are drawn whole
  for (size_t i = 0; i < enough; ++i) add(sphereMesh(), {3, float(i) * 0.1f, 6}, Vec3(0.5f), rgb(0xffff00));
  quality().setLevel(3);
  window().useContext();
  const Image all = draw(false), seen = draw(true);
  EXPECT_GT(std::ranges::count(all.rgba, 255), 1000) << "there is something to see";
  EXPECT_TRUE(all.rgba == seen.rgba);
}

}  // namespace
