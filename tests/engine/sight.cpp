#include "engine/render/Sight.h"

#include "engine/core/Object.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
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
  bool sees(const Places& places, bool isTwoSided = false, bool isWallSolid = true) const {
    constexpr uint32_t kIndices[] = {0, 1, 2, 0, 2, 3};
    const auto bent = [](Vec3 at) { return SkinMesh::Bent{Vec4(at, 0), Vec4(0)}; };
    const SkinMesh::Bent wall[] = {bent({-4, -4, 10}), bent({-4, 4, 10}), bent({4, 4, 10}),
                                   bent({4, -4, 10})};
    const SkinMesh::Bent triangle[] = {bent(places[0]), bent(places[1]), bent(places[2])};
    const BentMesh meshes[] = {{triangle, nullptr, Vec3(0), std::span(kIndices).first(3), true, isTwoSided},
                               {wall, nullptr, Vec3(0), kIndices, isWallSolid, false}};
    std::vector<std::vector<uint32_t>> seen(2);
    Sight().find(view, meshes, seen);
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
  EXPECT_TRUE(sees(triangleAt({4, 0, 11}))) << "beside the wall's edge";
  EXPECT_FALSE(sees(triangleAt({40, 0, 11}))) << "beside the picture";
  EXPECT_FALSE(sees(triangleAt({0, 0, 9}, 0.001f))) << "between pixels";
  const Places turned{Vec3(0, 0, 9), Vec3(1, 0, 9), Vec3(0, 1, 9)};
  EXPECT_FALSE(sees(turned));
  EXPECT_TRUE(sees(turned, true));
  EXPECT_TRUE(sees({Vec3(-1, -1, 9), Vec3(0, 1, -1), Vec3(1, -1, 9)})) << "reaches behind the eye";
}

}  // namespace
