/*
 * Checks the shade painted on the ground around things. Meshes are added to a Shade, which makes a
 * picture of them and a ground mesh that shows parts of that picture, and darknessAt looks up one
 * place through both, as drawing would. So an error in the picture, in the pieces or in their
 * texture coordinates shows in the same number.
 */
#include "content/places/Shade.h"

#include <gtest/gtest.h>

#include "engine/modelling/Sculptor.h"

using namespace engine;
using content::Shade;

namespace {

// How dark the ground is at a place, as its pieces show it.
float darknessAt(const Shade& shade, Vec2 place) {
  const Image picture = shade.picture();
  const Texture texture(picture);
  const MeshPtr ground = shade.ground(picture);
  // Four corners make a piece, and the first and the third lie opposite each other, so these two
  // give its whole extent and its part of the picture.
  for (size_t i = 0; i < ground->positions.size(); i += 4) {
    const Vec3 &from = ground->positions[i], &to = ground->positions[i + 2];
    // The far edges don't belong to a piece, so a place on the border of two is found in just one
    // of them.
    if (place.x < from.x || place.x >= to.x || place.y < from.z || place.y >= to.z) continue;
    const Vec2 part = (place - Vec2(from.x, from.z)) / Vec2(to.x - from.x, to.z - from.z);
    const Vec2 uv = glm::mix(ground->uvs[i], ground->uvs[i + 2], part);
    return texture.sample(uv.x, uv.y).a;
  }
  // Where no piece lies, nothing darkens the ground.
  return 0;
}

TEST(GroundShade, liesBesideWhatStandsThereAndFades) {
  const MeshPtr crate = Sculptor().box({0, 5, 0}, {5, 5, 20}, 0.5f, 1).finish();
  Shade shade({200, 120});
  // The crate reaches 5 along x and 20 along z from its middle. Turned by 90 degrees it reaches 20
  // and 5, which is where beside() begins to count. Without the turn the distances would be wrong
  // on all four sides.
  shade.add(*crate, {60, 0, -30}, 90);
  for (const Vec2& way : {Vec2(1, 0), Vec2(-1, 0), Vec2(0, 1), Vec2(0, -1)}) {
    const auto beside = [&](float far) {
      return darknessAt(shade, Vec2(60, -30) + way * (Vec2(20, 5) + far));
    };
    EXPECT_GT(beside(1.5f), 0.25f);
    EXPECT_LT(beside(6), beside(1.5f) - 0.1f);
    EXPECT_LT(beside(18), 0.01f);
  }
}

TEST(GroundShade, leavesOutWhatLiesFlatOrHangs) {
  Shade shade({200, 120});
  // This one lies on the ground and is 1 high, and the next one begins 28 above it. Neither may
  // leave a piece of shade.
  shade.add(*Sculptor().box({0, 0.5f, 0}, {20, 0.5f, 20}, 0.2f, 1).finish());
  shade.add(*Sculptor().box({0, 30, 0}, {20, 2, 20}, 0.2f, 1).finish());
  EXPECT_TRUE(shade.ground(shade.picture())->indices.empty());
}

}  // namespace
