/*
 * Checks which objects a Glance finds under a pixel, nearest first, and where on them it hits. The
 * fixture puts two upright quads 10 and 20 units before the camera, and seenAt() projects a place
 * in the world to a pixel and joins the names found there. The tests then move the place or change
 * an object.
 */
#include "engine/render/Glance.h"

#include "engine/core/Object.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Window.h"
#include "tests/engine/EngineTest.h"

using namespace engine;

namespace {

// Two pictures on stands, one behind the other, before the eye.
struct GlanceTest : EngineTest {
  Camera& camera = Object::make("Camera").add<Camera>();
  Object &near = stand("near", 10), &far = stand("far", 20);

  static Object& stand(const char* name, float away) {
    Object& made = Object::make(name);
    made.setPosition({0, 0, away});
    made.add<MeshRenderer>().setMesh(quadMesh());
    made.need<MeshRenderer>().setMaterial(std::make_shared<Material>());
    return made;
  }
  std::string seenAt(Vec3 place) const {
    const Vec2 pixel(camera.toScreen(place));
    std::string all;
    for (const auto& each : Glance(camera, pixel, 1, [](const Renderer&) { return true; }).at(pixel))
      all += each.object->name + " ";
    return all;
  }
};

TEST_F(GlanceTest, findsWhatThePictureShowsThere) {
  // The same ray meets the far quad at twice the offset, {0.2, 0.1}, still within its half width
  // of 0.5.
  constexpr Vec3 kAside{0.1f, 0.05f, 10};  // from the edge between two triangles
  EXPECT_EQ(seenAt(kAside), "near far ");
  // On the far quad this would be 0.9 from the middle, so only the near one is hit; 0.55 misses
  // both.
  EXPECT_EQ(seenAt({0.45f, 0, 10}), "near ");
  EXPECT_EQ(seenAt({0.55f, 0, 10}), "");

  struct Case {
    const char* why;
    void (*change)(Object& near);
  };
  for (const Case& each :
       {Case{"its back",
             [](Object& near) {
               near.setEuler({0, 180, 0});
             }},
        {"switched off", [](Object& near) { near.need<MeshRenderer>().setEnabled(false); }},
        {"inactive", [](Object& near) { near.setActive(false); }},
        {"faint", [](Object& near) { near.need<MeshRenderer>().material()->set("_Faded", 0.7f); }},
        {"glass",
         [](Object& near) { near.need<MeshRenderer>().material()->setShader("Mirel/AlphaNoLight"); }},
        {"a soft spot on the ground",
         [](Object& near) {
           // With the mesh switched off, only the sprite lying flat is left to be found.
           near.need<MeshRenderer>().setEnabled(false);
           near.add<SpriteRenderer>().sprite.size = Vec2(100);
           near.need<SpriteRenderer>().lies = true;
         }},
        {"on a layer of others", [](Object& near) { near.layer = kUiLayer; }}}) {
    // A fresh object takes the place of near for each case, so the changes do not add up. The far
    // quad must show through it, which means the changed object is neither named nor in the way.
    Object& other = stand("other", 10);
    near.setActive(false);
    each.change(other);
    EXPECT_EQ(seenAt(kAside), "far ") << each.why;
    other.destroy();
  }
}

TEST_F(GlanceTest, findsThePlaceAlsoOnWhatIsTurnedAndLarge) {
  // Scaled like this, the local point {0.02, 0.2} lies 8 units to the side and 0.8 up the slope.
  near.setLocalScale({400, 4, 1});
  near.setEuler({60, 0, 0});
  const Vec3 place = near.toWorld({0.02f, 0.2f, 0});
  const Vec2 pixel(camera.toScreen(place));
  // Asks 5 pixels beside the middle of the glance, so the point found may differ a little from
  // place, but it must still lie in the plane of the quad.
  const auto seen = Glance(camera, pixel, 20, [](const Renderer&) { return true; }).at(pixel + Vec2(0, 5));
  ASSERT_FALSE(seen.empty());
  EXPECT_LT(glm::distance(seen.front().point, place), 0.2f);
  EXPECT_NEAR(near.toLocal(seen.front().point).z, 0, 1e-3f);
}

}  // namespace
