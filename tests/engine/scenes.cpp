/*
 * Builds small scenes and judges them mostly by the colour of single pixels, otherwise by counts,
 * bounds and the triangles of coarser meshes. The fixture sets virtual time, a window of fixed
 * size and a camera at the origin that looks along z; the tests put things before it, change them
 * and take a new shot with each call of seen(). Where the pool prepares something, the test lets
 * the loop wait for it, or the result would depend on timing. The singles hold the scene, and the
 * destructor ends them between tests.
 */
#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/core/Pool.h"
#include "engine/core/log.h"
#include "engine/modelling/Sculptor.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Trail.h"
#include "engine/render/Window.h"
#include "engine/render/WorldText.h"
#include "engine/render/gl.h"
#include "engine/render/mergeMeshes.h"
#include "engine/render/simplify.h"
#include "engine/templates/Template.h"

using namespace engine;

namespace {

// What can be seen in the world and asked about it. Pictures are 64 x 64; a thing 10 units in front of the
// camera is as many pixels wide as six times its units.
struct SceneTest : testing::Test {
  SceneTest() {
    gameClock().useVirtualTime();
    window().resize(64, 64);
    camera().clear = Camera::Clear::Color;
    camera().background = Color(0, 0, 0, 1);
    // The picture is 64 / 6 = 10.67 units high at distance 10, so half of it over the distance is
    // 0.533 and the whole angle about 56 degrees. At distance 20 a unit has three pixels, at 40
    // one and a half.
    camera().fieldOfView = glm::degrees(2 * std::atan(64 / 6.f / 2 / 10));
  }
  ~SceneTest() override { endSingles(); }

  // The first call, from the constructor, makes the object; later ones find it again by its name.
  // Further cameras in the tests therefore have other names.
  Camera& camera() {
    Object* object = scene().find("/Camera");
    return object ? object->need<Camera>() : Object::make("Camera").add<Camera>();
  }
  // The place is local to the parent. Each box gets a material of its own, so a test that wants a
  // shared one must hand it over with setMaterial.
  MeshRenderer& box(Vec3 place, Color color, Object* parent = nullptr) {
    Object& object = Object::make("Box", parent);
    object.setLocalPosition(place);
    object.setLocalScale(2);
    auto& renderer = object.add<MeshRenderer>();
    renderer.setMesh(boxMesh());
    renderer.setMaterial(plain(color));
    return renderer;
  }
  static MaterialPtr plain(Color color) {
    auto material = std::make_shared<Material>("Mirel/DefaultNoLight");
    material->set("_Color", color);
    return material;
  }
  // The tests count on 60 frames for a second of virtual time. The count must not be negative,
  // since the loop stops at zero alone.
  static void frames(int count) {
    while (count--) loop().runFrame(false);
  }
  // x and y are pixels from the lower left.
  Color seen(int x, int y) {
    // Row and width are reckoned for 64 x 64, so a test that gives the window another size cannot
    // use this.
    Image image = window().shot();
    const uint8_t* p = &image.rgba[size_t((63 - y) * 64 + x) * 4];
    // Rounds to tenths, so that small differences do not matter when colours are compared: a byte
    // of 250 gives 9.8, then 10, then 1.
    return glm::round(Color(p[0], p[1], p[2], p[3]) / 25.5f) / 10.f;
  }
};

const Color kRed(1, 0, 0, 1), kGreen(0, 1, 0, 1), kBlue(0, 0, 1, 1), kBlack(0, 0, 0, 1);

TEST_F(SceneTest, screenPointsAndPlacesFollowFromEachOther) {
  window().resize(1000, 500);
  Camera& eye = camera();
  eye.object().setPosition({10, 20, 30});
  eye.object().setEuler({10, 90, 0});
  // The right half of the window: 500 of 1000 pixels, beginning at 500, with its middle at 750.
  eye.part = {0.5f, 0, 0.5f, 1};
  for (const auto& [orthographic, lift] : {std::pair(false, 0.f), {false, 0.4f}, {true, 0.f}}) {
    eye.orthographic = orthographic;
    eye.lift = lift;
    Vec3 ahead = eye.object().position() + eye.object().forward() * 50.f;
    Vec3 middle = eye.toScreen(ahead);
    // A lift of 0.4 moves the middle from 250 up to 350. The third number is the distance along
    // the view, here 50.
    EXPECT_LT(glm::distance(middle, Vec3(750, 250 * (1 + lift), 50)), 0.01f);
    Vec3 aside = eye.toScreen(ahead + eye.object().right() + eye.object().up());
    EXPECT_GT(aside.x, middle.x);
    EXPECT_GT(aside.y, middle.y) << "y grows up";
    EXPECT_LT(glm::distance(eye.toWorld(aside), ahead + eye.object().right() + eye.object().up()), 0.01f);
    Ray ray = eye.ray(aside);
    EXPECT_LT(glm::distance(ray.at(glm::distance(ray.origin, eye.toWorld(aside))), eye.toWorld(aside)),
              0.01f);
    // Only z tells that a point is behind the eye; after the perspective division its x and y can
    // look like those of a visible one.
    EXPECT_LE(eye.toScreen(eye.object().position() - eye.object().forward()).z, 0) << "behind";
  }
}

TEST_F(SceneTest, aNarrowPictureMayShowAsMuchBesideItsMiddle) {
  Camera& eye = camera();
  eye.keepsWidth = true;
  // Gives the part of the window's width that four units take up at distance 50, and checks that
  // four units upwards have as many pixels.
  const auto shareAt = [&](int width, int height) {
    window().resize(width, height);
    const Vec3 middle = eye.toScreen(eye.object().toWorld({0, 0, 50})),
               beside = eye.toScreen(eye.object().toWorld({4, 0, 50})),
               above = eye.toScreen(eye.object().toWorld({0, 4, 50}));
    EXPECT_NEAR(beside.x - middle.x, above.y - middle.y, 0.01f) << "nobody gets thin";
    return (beside.x - middle.x) / float(width);
  };
  const float usual = shareAt(800, 600);
  // With a fixed angle from top to bottom, a unit would grow with the height: at 1400 the share
  // would be 1400 / 600 = 2.33 times the usual one.
  for (const int height : {801, 1400}) EXPECT_NEAR(shareAt(800, height), usual, 0.0001f);
  // The height is that of the usual window, so a unit keeps its pixels and takes half the share of
  // a doubled width.
  EXPECT_NEAR(shareAt(1600, 600), usual / 2, 0.0001f) << "a wide one shows more there";
}

TEST_F(SceneTest, aCameraOfTheUiSeesPixels) {
  window().resize(1920, 1080);
  Camera& eye = camera();
  eye.orthographic = true;
  // The size is half the height, so 1080 pixels show 1080 units. With the camera at half the width
  // and height, the world's origin falls on the lower left pixel.
  eye.size = 540;
  eye.object().setPosition({960, 540, 0});
  EXPECT_LT(glm::distance(eye.toScreen({300, 200, 5}), Vec3(300, 200, 5)), 0.01f);
}

TEST_F(SceneTest, camerasShowTheirLayersDistancesAndPart) {
  auto& one = box({0, 0, 10}, kRed);
  one.object().layer = 7;
  // At distance 20 the four units aside are 12 pixels, which puts this box at 32 + 12 = 44.
  box({4, 0, 20}, kGreen).object().layer = 8;
  EXPECT_EQ(seen(32, 32), kRed);
  EXPECT_EQ(seen(44, 32), kGreen);
  // The list is indexed by layer and needs nine entries to reach layer 8. A distance of 15 then
  // hides the box at 20.
  camera().layerDistances.resize(9);
  camera().layerDistances[8] = 15;
  EXPECT_EQ(seen(44, 32), kBlack);
  camera().useLayerDistances = false;
  EXPECT_EQ(seen(44, 32), kGreen);
  camera().layers = 1u << 8;
  EXPECT_EQ(seen(32, 32), kBlack);
  camera().layers |= 1u << 7;
  camera().only = one.object();
  EXPECT_EQ(seen(32, 32), kRed);
  EXPECT_EQ(seen(44, 32), kBlack);
  camera().only = {};

  camera().layers = 1u << 7;
  // Both halves keep the full height and so the six pixels for a unit. The box appears in the
  // middle of each, at 16 and 48, about 12 pixels wide, and the seam at 32 stays black.
  camera().part = {0, 0, 0.5f, 1};
  auto& second = Object::make("Second").add<Camera>();
  second.clear = Camera::Clear::Depth;
  second.part = {0.5f, 0, 0.5f, 1};
  second.fieldOfView = camera().fieldOfView;
  second.layers = camera().layers;
  EXPECT_EQ(seen(16, 32), kRed);
  EXPECT_EQ(seen(48, 32), kRed);
  EXPECT_EQ(seen(32, 32), kBlack);
}

TEST_F(SceneTest, aTextureShowsWhatACameraDrewWhenAsked) {
  box({0, 1, 110}, kRed);
  box({0, -1, 110}, kBlue);
  Camera& other = Object::make("Other").add<Camera>();
  // Ten units before the two boxes, which lie far behind the screen that the first camera looks
  // at.
  other.object().setPosition({0, 0, 100});
  other.clear = Camera::Clear::Color;
  other.background = kGreen;
  other.fieldOfView = 20;
  other.target = newTarget(32, 32);
  // A disabled camera does not draw with each frame; drawOnce asks for one picture, which the
  // texture then keeps.
  other.setEnabled(false);
  auto& screen = box({0, 0, 10}, Color(1));
  screen.material()->set("_MainTex", other.target);
  screen.object().setLocalScale(6);
  other.drawOnce();
  EXPECT_EQ(seen(32, 38), kRed) << "upright";
  EXPECT_EQ(seen(32, 26), kBlue);
  EXPECT_EQ(seen(10, 32), kGreen);
  // The boxes share their name, and this takes the red one, made first. The blue one is still
  // needed below.
  scene().find("/Box")->destroy();
  EXPECT_EQ(seen(32, 38), kRed) << "not drawn again by itself";

  // Only the lowest 0.3 of the texture is said to be visible. The blue box reaches into that part
  // and is drawn; the new red one lies wholly in the upper half and is left out.
  other.shownPart = {0, 0, 1, 0.3f};
  box({0, 1, 110}, kRed);
  other.drawOnce();
  EXPECT_EQ(seen(32, 26), kBlue);
  EXPECT_EQ(seen(32, 38), kGreen) << "nobody looks there";

  bool isHidden = true;
  // This drawer paints nothing, but its last function tells that it hides what has a lower depth,
  // here the camera that shows the texture.
  drawing().add(
      2, [] {}, [&] { return isHidden; });
  other.shownBy = camera();
  other.shownPart = {0, 0, 1, 1};
  other.drawOnce();
  // Taken for its effect alone: the request of drawOnce must outlast a picture in which the viewer
  // is hidden.
  seen(32, 32);
  isHidden = false;
  // Stands before the red box and comes after the request, so blue at this pixel proves that the
  // drawing waited.
  box({0, 1, 108}, kBlue);
  EXPECT_EQ(seen(32, 38), kBlue) << "drawn only when its viewer is seen again";
}

TEST_F(SceneTest, eachOfTwoTexturesShowsWhatItsCameraDrew) {
  box({0, 0, 110}, kBlue);
  auto glass = std::make_shared<Material>("Transparent/Diffuse");  // drawn last, and hides nothing
  glass->set("_Color", Color(1, 1, 1, 0));
  // With an alpha of zero it must leave the blue box behind it as it is, in both textures.
  box({0, 0, 106}, kRed).setMaterial(glass);
  // These cameras stay enabled, so both targets are drawn for the same picture. The screens at -3
  // and 3 lie 18 pixels from the middle, at 14 and 50.
  for (const float side : {-3.f, 3.f}) {
    Camera& other = Object::make("Other").add<Camera>();
    other.object().setPosition({0, 0, 100});
    other.clear = Camera::Clear::Color;
    other.background = kGreen;
    other.fieldOfView = 20;
    other.target = newTarget(32, 32);
    auto& screen = box({side, 0, 10}, Color(1));
    screen.material()->set("_MainTex", other.target);
  }
  EXPECT_EQ(seen(14, 32), kBlue);
  EXPECT_EQ(seen(50, 32), kBlue);
}

TEST_F(SceneTest, whatIsPreparedBehindAnotherPictureStaysHidden) {
  // Fifty units aside are 300 pixels at this distance, far outside the picture. The mesh is a
  // copy, so that its gpu tells about this box alone.
  auto& ball = box({50, 0, 10}, kRed);  // beside the picture, and new to the driver
  ball.setMesh(std::make_shared<Mesh>(*boxMesh()));
  Camera& over = Object::make("Over").add<Camera>();
  over.clear = Camera::Clear::Color;
  over.background = kGreen;
  over.depth = 5;
  // It draws no layer, but its clearing covers the whole picture, and its greater depth puts that
  // over the first camera.
  over.layers = 0;
  EXPECT_EQ(seen(32, 32), kGreen);
  EXPECT_FALSE(ball.mesh()->gpu);
  // Asks that the next picture also prepares what is covered. The mesh must then be with the
  // driver, while the shot still shows nothing but green.
  drawing().prepareHidden();
  EXPECT_EQ(seen(32, 32), kGreen);
  EXPECT_TRUE(ball.mesh()->gpu);
}

TEST_F(SceneTest, materialsAreSharedUntilOneIsAskedForItsOwn) {
  auto& first = box({-2, 0, 10}, kRed);
  auto& second = box({2, 0, 10}, kRed);
  // From here both boxes use one material, so a change through sharedMaterial() colours both.
  second.setMaterial(first.sharedMaterial());
  first.sharedMaterial()->set("_Color", kGreen);
  EXPECT_EQ(seen(20, 32), kGreen);
  EXPECT_EQ(seen(44, 32), kGreen);
  // Copied while the material is still shared. Asking for material() later must split it off, or
  // the red would reach the first box too.
  Object& third = copy(first.object());
  second.material()->set("_Color", kBlue);
  // Once a renderer has its own material, sharedMaterial() gives that one and no longer the common
  // one.
  EXPECT_EQ(second.material(), second.sharedMaterial().get());
  EXPECT_EQ(first.sharedMaterial()->color(), kGreen);
  third.need<MeshRenderer>().material()->set("_Color", kRed);
  EXPECT_EQ(first.sharedMaterial()->color(), kGreen) << "a copy's own is another";
}

// Both are coarser from there, and lie closer to each other than that shows.
TEST_F(SceneTest, whatIsWornBelowStaysHiddenFarAway) {
  const auto ball = [this](float size, Color color) -> SkinnedRenderer& {
    Object& object = Object::make("Ball");
    object.setLocalPosition({0, 0, 40});
    object.setLocalScale(size);
    // The sizes also turn the balls differently, by 30 and 15 degrees, so the corners of their
    // coarser meshes do not coincide and red can poke through blue.
    object.setEuler({size * 100, size * 50, 0});
    auto& renderer = object.add<SkinnedRenderer>();
    renderer.setMesh(sphereMesh());
    renderer.setMaterial(plain(color));
    return renderer;
  };
  ball(12, kRed);
  SkinnedRenderer& shirt = ball(12.3f, kBlue);
  const auto redSpots = [] {
    const Image image = window().shot();
    int count = 0;
    for (size_t i = 0; i < image.rgba.size(); i += 4) count += image.rgba[i] > 100;
    return count;
  };
  pool().waitEachFrame(true);
  redSpots();  // which asks for the coarser ones
  frames(2);
  // Without this the last check could pass even if the coarser meshes had never let the inner ball
  // through.
  EXPECT_GT(redSpots(), 0);
  // Puts the outer ball over the inner one by an explicit order, since the depths of the coarser
  // surfaces cannot decide it.
  shirt.over = 2;
  EXPECT_EQ(redSpots(), 0);
}

TEST_F(SceneTest, softLightStaysInTheDistance) {
  constexpr uint32_t kAround = 40;
  auto mesh = std::make_shared<Mesh>(*sphereMesh());  // with a spot before it, which fades out
  // Index of the next corner added, the middle of the spot; its rim follows directly after it.
  const auto middle = uint32_t(mesh->positions.size());
  mesh->colors.assign(middle, Color(1));
  // The ball's radius is 0.5, so the spot floats 0.1 before it, or 1.2 units after scaling by 12.
  mesh->positions.emplace_back(0, 0, -0.6f);
  mesh->colors.push_back(kRed);
  for (uint32_t i = 0; i < kAround; ++i) {
    const float a = float(i) / kAround * 2 * glm::pi<float>();
    mesh->positions.emplace_back(std::sin(a), std::cos(a), -0.6f);
    // The rim has the colour of the middle with an alpha of zero, so the spot fades outwards only
    // through its corner colours. A coarser mesh that dropped rim corners would change the light.
    mesh->colors.emplace_back(1, 0, 0, 0);
    // The remainder closes the circle: the last triangle, with i = 39, joins rim corner 39 to
    // corner 0.
    mesh->indices.insert(mesh->indices.end(), {middle, middle + 1 + i, middle + 1 + (i + 1) % kAround});
  }
  // Each list needs one entry for each corner, also for those added here.
  mesh->normals.resize(mesh->positions.size(), kUp);
  mesh->uvs.resize(mesh->positions.size());
  // Ranges taken over from the ball could not cover the indices added above.
  mesh->parts.clear();
  Object& object = Object::make("Light");
  object.setLocalPosition({0, 0, 40});
  object.setLocalScale(12);
  auto& renderer = object.add<MeshRenderer>();
  renderer.setMesh(mesh);
  renderer.setMaterial(std::make_shared<Material>("Mirel/AlphaNoLight"));
  pool().waitEachFrame(true);
  const Color before = seen(28, 32);
  EXPECT_GT(before.r, before.g);
  // Time for the coarser meshes that the first shot asked for; the colour must be the same with
  // them.
  frames(2);
  EXPECT_EQ(seen(28, 32), before);
}

TEST_F(SceneTest, anUnknownShaderIsDiffuse) {
  Material material("Mirel/EffectLight");
  EXPECT_TRUE(material.has("_Color"));
  EXPECT_FALSE(material.has("_ReflectionTex"));
  // An unknown name does not throw: the material takes a shader that exists, and the log names the
  // one that was wanted.
  material.setShader("Never/Heard");
  EXPECT_EQ(material.shader(), "Diffuse");
  EXPECT_NE(recentLog().back().find("Never/Heard"), std::string::npos);
}

// A stick of two boxes, each on a bone of its own.
MeshPtr stick() {
  auto mesh = std::make_shared<Mesh>(*boxMesh());
  mesh->parts.clear();
  // Both are read before the lists grow; otherwise the loops below would run on over what they add
  // themselves.
  size_t count = mesh->positions.size(), indices = mesh->indices.size();
  for (size_t i = 0; i < count; ++i) mesh->positions.push_back(mesh->positions[i] + Vec3(2, 0, 0));
  for (size_t i = 0; i < count; ++i) mesh->normals.push_back(mesh->normals[i]);
  for (size_t i = 0; i < count; ++i) mesh->uvs.push_back(mesh->uvs[i]);
  // The second box has its own corners, count places further on.
  for (size_t i = 0; i < indices; ++i) mesh->indices.push_back(mesh->indices[i] + uint32_t(count));
  for (size_t i = 0; i < 2 * count; ++i) {
    // Corners of the first box follow joint 0 and those of the second joint 1, each with its whole
    // weight on that one joint.
    mesh->joints.push_back({uint16_t(i >= count), 0, 0, 0});
    mesh->weights.push_back({1, 0, 0, 0});
  }
  // With identity as bind pose, a bone moves its box by exactly its own place in the world.
  mesh->bindPoses.assign(2, Mat4(1));
  Mesh::Shape up{"up", std::vector<Vec3>(2 * count, Vec3(0, 4, 0)), {}};
  mesh->shapes.push_back(up);
  // Must come after the second box is added, as the bounds are found from the corners.
  mesh->findBounds();
  return mesh;
}

TEST_F(SceneTest, aSkinFollowsBonesOfAnotherAndToleratesGaps) {
  Object& own = Object::make("Skin");
  own.setPosition({-4, 0, 10});
  auto& skin = own.add<SkinnedRenderer>();
  skin.setMesh(stick());
  skin.setMaterial(plain(kRed));
  // The skin stands at -4 and its second box two units further, which gives the pixels 32 - 24 = 8
  // and 32 - 12 = 20.
  EXPECT_EQ(seen(8, 32), kRed) << "without bones it stays as it was made";
  EXPECT_EQ(seen(20, 32), kRed);

  Object& elsewhere = Object::make("Bone");
  elsewhere.setPosition({0, 3, 10});
  // The second box now stands at the bone's place plus its own two units: x = 2 and y = 3, or
  // pixel 44, 50. The first has no bone and stays with the skin.
  skin.setBones({nullptr, elsewhere});
  EXPECT_EQ(seen(8, 32), kRed) << "its bone is missing";
  EXPECT_EQ(seen(20, 32), kBlack);
  EXPECT_EQ(seen(44, 50), kRed) << "follows the other object";
  // The bounds must reach the box at its bone, 2 + 0.5, far from the skin's own object, or the
  // renderer might be left out while its box is in view.
  EXPECT_GE(skin.bounds().max.x, 2.5f);

  elsewhere.setPosition({0, -3, 10});
  EXPECT_EQ(seen(44, 14), kRed);
  // The skin still lists this bone. Once destroyed it must count like nullptr, which brings the
  // second box back to pixel 20.
  elsewhere.destroy();
  frames(1);
  EXPECT_EQ(seen(20, 32), kRed) << "a bone that is gone is missing";
}

TEST_F(SceneTest, blendShapesAreKeptAsGivenAndDrawnWithinBounds) {
  Object& own = Object::make("Skin");
  own.setPosition({-1, 0, 10});
  auto& skin = own.add<SkinnedRenderer>();
  skin.setMesh(stick());
  skin.setMaterial(plain(kRed));
  // Kept as given but drawn as zero: -15 percent of four units would move the box 0.6 down, and
  // with half a unit above its middle it would leave this pixel.
  skin.setShapeWeight(0, -15);
  EXPECT_EQ(skin.shapeWeight(0), -15);
  EXPECT_EQ(seen(26, 32), kRed);
  // The full weight lifts the corners by four units, so the box goes from pixel 32 to 32 + 24 =
  // 56.
  skin.setShapeWeight(0, 100);
  EXPECT_EQ(seen(26, 32), kBlack);
  EXPECT_EQ(seen(26, 56), kRed);
  skin.setShapeWeight(5, 100);
  EXPECT_EQ(skin.shapeWeight(5), 0) << "there is no such shape";
}

TEST_F(SceneTest, coarserMeshesStayCloseToTheWhole) {
  Mesh ball = *sphereMesh();
  // A part is a first index and a count. The levels must keep both parts, since each can have its
  // own material.
  ball.parts = {{0, 300}, {300, uint32_t(ball.indices.size()) - 300}};
  auto levels = simplify(ball);
  ASSERT_GE(levels.size(), 3u);
  size_t before = ball.indices.size();
  for (auto& level : levels) {
    // Each level has at most three quarters of the indices before it; the 3 allows for one
    // triangle of rounding.
    EXPECT_LE(level.indices.size(), before * 3 / 4 + 3);
    before = level.indices.size();
    EXPECT_EQ(level.parts.size(), 2u);
    EXPECT_LT(level.detail, 0.2f);
    for (size_t i = 0; i < level.indices.size(); i += 3) {
      Vec3 a = ball.positions[level.indices[i]], b = ball.positions[level.indices[i + 1]],
           c = ball.positions[level.indices[i + 2]];
      Vec3 middle = (a + b + c) / 3.f;
      // The corners lie at radius 0.5, but the middle of a flat triangle lies further in, the more
      // so the larger it is. Hence the allowance of four times the detail.
      EXPECT_GT(glm::length(middle), 0.5f - 4 * level.detail) << "near the ball";
      EXPECT_GT(glm::dot(glm::cross(b - a, c - a), middle), 0) << "still facing outwards";
    }
  }
}

TEST_F(SceneTest, aLeafWithTwoSidesDoesNotShrinkInTheDistance) {
  constexpr int kAround = 24;
  Mesh leaf;
  leaf.positions = {Vec3(0)};
  for (uint32_t i = 0; i < kAround; ++i) {
    const float a = float(i) / kAround * 2 * glm::pi<float>();
    leaf.positions.emplace_back(std::cos(a), 0, std::sin(a));
    // Corner 0 is the middle and the rim begins at 1. For the last i = 23, next wraps round to 1.
    const uint32_t here = i + 1, next = (i + 1) % kAround + 1;
    // The same triangle in both directions. An edge of the rim thus belongs to two triangles, just
    // like an inner one, and cannot be known as a border by having only one.
    leaf.indices.insert(leaf.indices.end(), {0, here, next, 0, next, here});
  }
  leaf.parts = {{0, uint32_t(leaf.indices.size())}};
  const auto levels = simplify(leaf);
  ASSERT_FALSE(levels.empty());
  for (const Coarser& level : levels) {
    Bounds left;
    for (const uint32_t each : level.indices) left.add(leaf.positions[each]);
    // The whole leaf is two units wide; what a level may lose of that grows with its detail.
    EXPECT_GT(left.size().x, 2 - 5 * level.detail) << level.indices.size() / 3 << " triangles";
  }
}

// They are narrow beside the walls between them, and what stands on the ground would hang in the air.
TEST_F(SceneTest, coarserMeshesKeepTheirFootAndTheirRim) {
  const MeshPtr bowl = Sculptor().lathe({{9, 5}, {11, 7}, {12.4f, 6}, {10, 0}, {10, 0}}, 20).finish(),
                bucket = Sculptor().lathe({{2.8f, 0.6f}, {3.6f, 6.4f}, {3.8f, 6.4f}, {3, 0}}, 12).finish();
  for (const MeshPtr& each : {bowl, bucket})
    for (const Coarser& level : simplify(*each)) {
      Bounds left{each->positions[level.indices[0]], each->positions[level.indices[0]]};
      // A level has only indices into the positions of the whole mesh, so the corners still in use
      // tell how much of its height is left.
      for (const uint32_t corner : level.indices) left.add(each->positions[corner]);
      EXPECT_LT(each->bounds.size().y - left.size().y, 2 * level.detail) << level.indices.size() / 3;
    }
}

// A large face that took over the normals of its rounded edge would be in the dark.
TEST_F(SceneTest, coarserMeshesAreLitAsTheWhole) {
  const MeshPtr box = Sculptor().box(Vec3(0), {10, 14, 3}, 0.6f).finish();
  const auto levels = simplify(*box);
  ASSERT_GE(levels.size(), 3u);
  int large = 0;
  for (const Coarser& level : levels) {
    // Leaving the loop here relies on levels that come in order of growing detail.
    if (level.detail > 0.5f) break;  // that is seen from far away alone
    for (size_t i = 0; i < level.indices.size(); i += 3) {
      const auto at = [&](size_t corner) { return box->positions[level.indices[i + corner]]; };
      const Vec3 face = glm::cross(at(1) - at(0), at(2) - at(0));
      // The length of the cross product is twice the area, so triangles below 20 square units,
      // such as those of the rounded edges, are passed over.
      if (glm::length(face) < 40) continue;
      ++large;
      // A product of 0.8 allows about 37 degrees between the face and the normal at its corner.
      for (size_t corner = 0; corner < 3; ++corner)
        EXPECT_GT(glm::dot(normalized(face), box->normals[level.indices[i + corner]]), 0.8f) << level.detail;
    }
  }
  // Without this the test would also pass if no large triangle had been looked at.
  EXPECT_GT(large, 20);
}

TEST_F(SceneTest, mergedMeshesLookAsBefore) {
  Object& town = Object::make("Town");
  town.setPosition({1, 0, 0});
  auto& left = box({-3, 0, 10}, kRed, &town);
  auto& right = box({1, 0, 10}, kGreen, &town);
  // A negative scale reverses the winding once it is worked into the corners. Unless merging turns
  // the triangles back, this box faces inwards.
  right.object().setLocalScale({-2, 2, 2});  // mirrored
  // Shares the material of the left box, so three boxes must end up with two materials.
  box({1, 3, 10}, kRed, &town).setMaterial(left.sharedMaterial());
  struct Other : Component {};
  // Its object has to outlast the merging because of this component, but without the renderer, or
  // the box would be drawn twice.
  right.object().add<Other>();
  MeshRenderer& merged = mergeMeshes(town);
  EXPECT_EQ(merged.sharedMaterials().size(), 2u);
  ASSERT_EQ(town.children().size(), 1u) << "only what was more than a mesh stays";
  EXPECT_FALSE(town.child(0).get<MeshRenderer>());
  EXPECT_EQ(seen(20, 32), kRed);
  EXPECT_EQ(seen(44, 32), kGreen);
  EXPECT_EQ(seen(44, 50), kRed);
}

TEST_F(SceneTest, particlesComeAndEndWithoutAnyPicture) {
  auto& dust = Object::make("Dust").add<Particles>();
  dust.loop = false;
  dust.duration = 1;
  dust.rate = 0;
  dust.lifetime = Vec2(0.55f);
  // A burst is a time with a least and a greatest number; equal numbers leave nothing to chance.
  dust.bursts = {{0, 4, 4}, {0.5f, 30, 30}};
  dust.limit = 20;
  frames(1);
  EXPECT_TRUE(dust.isPlaying());
  EXPECT_EQ(dust.count(), 4u);
  // Now at 33 frames, or 0.55 seconds. The burst at 0.5 found the first four still living, so the
  // limit of 20 let in only 16 of its 30.
  frames(32);
  EXPECT_EQ(dust.count(), 20u) << "the limit";
  // The duration ends at 1 and the last particles at 0.5 + 0.55 = 1.05 seconds, well before this
  // moment at 1.55.
  frames(60);
  EXPECT_EQ(dust.count(), 0u);
  EXPECT_FALSE(dust.isPlaying());
  dust.play();
  frames(1);
  EXPECT_EQ(dust.count(), 4u);

  dust.bursts.clear();
  dust.loop = true;
  dust.rate = 60;
  dust.limit = 1000;
  frames(120);
  // Once the first ones die, as many come as go: 60 a second, living 0.55 seconds, make 33.
  EXPECT_NEAR(double(dust.count()), 33, 2);
  dust.emitting = false;
  // Forty frames are 0.67 seconds, longer than a lifetime. Without emitting the particles die out,
  // yet the effect plays on until stop().
  frames(40);
  EXPECT_EQ(dust.count(), 0u);
  EXPECT_TRUE(dust.isPlaying());
  dust.stop();
  EXPECT_FALSE(dust.isPlaying());
}

// However far a car drives in a frame, its dust lies along the whole way and not in one heap for each frame.
TEST_F(SceneTest, particlesLieAlongTheWayOfWhatMoves) {
  auto& dust = Object::make("Dust").add<Particles>();
  dust.shape = Particles::Shape::Point;
  dust.rate = 0;
  // Without speed and size the bounds show just where the particles were born.
  dust.speed = dust.size = Vec2(0);
  dust.lifetime = Vec2(100);
  // Gives the effect a place to start from; the ten units of the next frame, at ten particles
  // each, then make 100.
  frames(1);
  dust.rateOverDistance = 10;
  dust.object().setPosition({10, 0, 0});
  frames(1);
  EXPECT_NEAR(double(dust.count()), 100, 2);
  const Bounds all = dust.bounds();
  EXPECT_GE(all.min.x, 0);
  EXPECT_LT(all.min.x, 1);
  EXPECT_GT(all.max.x, 9);
  EXPECT_LE(all.max.x, 10);
}

// Files come from a server, and so do the things that carry effects, by the hundred.
TEST_F(SceneTest, allEffectsTogetherHaveOneLimit) {
  constexpr int kMany = std::numeric_limits<int>::max();
  std::vector<Particles*> floods;
  const auto add = [&] {
    Particles& flood = *floods.emplace_back(&Object::make("Flood").add<Particles>());
    flood.limit = kMany;
    flood.lifetime = Vec2(1000);
    // Even one frame of this rate is more than an integer can hold, so the number must be limited
    // before it is converted.
    flood.rate = flood.rateOverDistance = 1e30f;
    flood.bursts = {{0, kMany, kMany}};
  };
  const auto count = [&] {
    size_t all = 0;
    for (const Particles* each : floods) all += each->count();
    return all;
  };
  for (int i = 0; i < 3; ++i) add();
  frames(10);
  const size_t most = count();
  EXPECT_GT(most, 5'000u);
  EXPECT_LT(most, 10'000u);
  // The list holds plain pointers, so the destroyed effect has to leave it before count() runs
  // again.
  floods[0]->object().destroy();
  floods.erase(floods.begin());
  frames(10);
  // With lifetimes of 1000 seconds no particle dies of age here, so an equal sum means that the
  // others filled exactly the room set free.
  EXPECT_EQ(count(), most) << "the others take its place";
}

TEST_F(SceneTest, aTrailShowsTheWayOfTheLastSeconds) {
  Object& hand = Object::make("Hand");
  auto& trail = hand.add<Trail>();
  trail.time = 0.5f;
  for (int i = 0; i < 60; ++i) {
    hand.setPosition({float(i), 0, 0});
    frames(1);
  }
  // One unit a frame for half a second is 30 units, and the newest point adds about one more.
  EXPECT_NEAR(trail.bounds().size().x, 31, 2);
  trail.emitting = false;
  frames(40);
  EXPECT_LT(trail.bounds().size().x, 0.1f);
}

TEST_F(SceneTest, spritesAndTextsHaveTheirSizeInTheWorld) {
  Object& sign = Object::make("Sign");
  sign.setLocalScale(2);
  auto& sprite = sign.add<SpriteRenderer>();
  sprite.sprite = std::make_shared<Texture>(Image(40, 20));
  sprite.pixelsPerUnit = 10;
  // 40 pixels at 10 to the unit are 4 units, doubled by the scale of the object.
  EXPECT_NEAR(sprite.bounds().size().x, 8, 1e-3f);
  EXPECT_NEAR(sprite.bounds().size().y, 4, 1e-3f);

  auto& text = Object::make("Text").add<WorldText>();
  text.setSize(3);
  text.setText("Xin chào");
  EXPECT_GT(text.preferredWidth(), 6);
  EXPECT_NEAR(text.bounds().size().x, text.preferredWidth(), 1e-3f);
  text.setLongest(6);
  EXPECT_NEAR(text.bounds().size().x, 6, 1e-3f) << "no wider than its board";
  // Zero lifts the limit again, and the text is drawn at its full width.
  text.setLongest(0);
  text.object().setPosition({0, 0, 10});
  Image image = window().shot();
  int white = 0;
  for (size_t i = 0; i < image.rgba.size(); i += 4) white += image.rgba[i] > 100;
  EXPECT_GT(white, 50);
}

TEST_F(SceneTest, aNameIsSeenThroughWhatFadesBeforeIt) {
  auto& name = Object::make("Name").add<WorldText>();
  name.setSize(6);
  name.setText("I");
  auto& crown = box({0, 0, 10}, kBlue);
  crown.object().setLocalScale(4);
  crown.material()->set("_Faded", 0.7f);
  const auto brightest = [&](float away) {
    name.object().setPosition({0, 0, away});
    const Image image = window().shot();
    int most = 0;
    // The crown is blue, so what is red in the picture comes from the name alone.
    for (size_t i = 0; i < image.rgba.size(); i += 4) most = std::max<int>(most, image.rgba[i]);
    return most;
  };
  EXPECT_GT(brightest(7), 240) << "before it";
  // The crown reaches from 8 to 12, so a name at 11 is inside it and one at 14 behind it.
  for (const float behind : {11.f, 14.f}) EXPECT_GT(brightest(behind), 150) << behind;
}

TEST_F(SceneTest, twoRunsGiveTheSamePicture) {
  auto run = [] {
    // This also ends what the fixture has set up, so clock, pool and window are set again. The
    // seed and the waiting pool keep chance and timing out of the comparison.
    endSingles();
    gameClock().useVirtualTime();
    gameClock().seed(5);
    pool().waitEachFrame(true);
    window().resize(160, 90);
    instantiate("scenes/First");
    frames(90);
    return window().shot();
  };
  Image first = run(), second = run();
  EXPECT_EQ(first.rgba, second.rgba);
  frames(20);
  EXPECT_NE(window().shot().rgba, first.rgba) << "something moves";
}

// What rests is kept from one picture to the next. Nobody may see that.
TEST_F(SceneTest, shadowsAreRightInTheSecondPictureAtTheLatest) {
  camera().object().setEuler({90, 0, 0});
  camera().fieldOfView = 60;
  camera().far = 100;
  // The target is made and drawn to directly, without shot(), so the context must be current
  // before.
  window().useContext();
  RenderTarget target(64, 64);
  const auto picture = [&] {
    target.use();
    drawing().draw(false);
    return target.read().rgba;
  };
  // Tells the same steps twice, once with shadows kept from picture to picture and once with them
  // made anew. It destroys its things at the end, so the second telling starts from the same empty
  // scene.
  const auto story = [&](bool keeps) {
    const auto look = [&](Vec3 from) { camera().object().setPosition(from); };
    look({0, 60, 0});
    Object& all = Object::make("All");
    box({0, 0, 0}, kBlack, &all).setMaterial(std::make_shared<Material>("Diffuse"));
    all.child(0).setLocalScale({60, 1, 60});
    Object& door = box({-10, 5, 0}, kRed, &all).object();
    Object& sofa = box({10, 5, 5}, kGreen, &all).object();
    Object& bird = box({0, 12, -10}, kBlue, &all).object();
    Object& sun = Object::make("Sun", &all);
    sun.add<Light>();
    sun.setEuler({60, 20, 0});
    door.setLocalScale({8, 8, 1});
    const std::function<void()> steps[] = {[] {},
                                           [&] {
                                             door.setEuler({0, 20, 0});
                                           },
                                           [&] {
                                             door.setEuler({0, 40, 0});
                                           },
                                           [&] {
                                             sofa.setPosition({10, 5, -5});
                                           },
                                           [&] { sofa.setActive(false); },
                                           [&] { sofa.setActive(true); },
                                           [&] {
                                             sun.setEuler({50, 40, 0});
                                           },
                                           [&] {
                                             look({2, 60, 1});
                                           },
                                           [&] {
                                             look({14, 60, 8});
                                           },
                                           [&] { door.destroy(); }};
    std::vector<std::vector<uint8_t>> pictures;
    for (auto& step : steps) {
      // Forty pictures let the still things settle, while the bird moves in each and so has to be
      // drawn afresh.
      for (int i = 0; keeps && i < 40; ++i) {  // all comes to rest but the bird
        bird.setPosition({float(i % 7), 12, -10});
        picture();
      }
      // The same place in both tellings, however far the loop above has moved it.
      bird.setPosition({3, 12, -12});
      step();
      if (!keeps) drawing().draw(true);  // a finer one has nothing in common with the next
      // The first picture after a step may still be behind; only the second one is compared.
      picture();
      pictures.push_back(picture());
    }
    all.destroy();
    return pictures;
  };
  const auto kept = story(true), anew = story(false);
  for (size_t i = 0; i < kept.size(); ++i) {
    EXPECT_TRUE(kept[i] == anew[i]) << "step " << i;
    // Each step must change the picture, or equal results would prove nothing. The first has none
    // before it.
    EXPECT_FALSE(i && kept[i] == kept[i - 1]) << "step " << i;
  }
}

TEST_F(SceneTest, noBrimThrowsAShadowOnTheFaceBelow) {
  Object& head = Object::make("Head");
  head.setPosition({0, 0, 30});
  head.setLocalScale(8);
  auto& skin = head.add<SkinnedRenderer>();
  skin.setMesh(boxMesh());
  skin.setMaterial(std::make_shared<Material>("Diffuse"));
  Object& sun = Object::make("Sun");
  sun.add<Light>();
  sun.setEuler({30, 0, 0});
  const Color bright = seen(32, 32);
  Object& brim = box({}, kRed).object();
  brim.setLocalScale({6, 2, 1});
  const auto faceBelow = [&](float away) {
    // Moves the brim from the middle of the face straight towards the light, so that its shadow
    // falls on the same pixel at any distance. At 40 it is at z = 26 - 34.6, behind the camera,
    // and must still throw one.
    brim.setPosition(head.position() - Vec3(0, 0, 4) - sun.forward() * away);
    return seen(32, 32);
  };
  EXPECT_EQ(faceBelow(9), bright);
  EXPECT_LT(faceBelow(40).r, bright.r) << "a roof does";
}

TEST_F(SceneTest, beyondTheShadowsAllIsLit) {
  // The wall's near side is at 2500, so the camera has to see that far.
  camera().far = 4000;
  MeshRenderer& wall = box({0, 0, 3000}, kRed);
  wall.setMaterial(std::make_shared<Material>("Diffuse"));
  wall.object().setLocalScale(1000);
  Object& sun = Object::make("Sun");
  Light& light = sun.add<Light>();
  sun.setEuler({30, 0, 0});
  const Color withShadows = seen(32, 32);
  light.shadows = false;
  // Switching the shadows off must change nothing out there; a difference would mean that the wall
  // was taken for shaded.
  EXPECT_EQ(withShadows, seen(32, 32));
}

}  // namespace
