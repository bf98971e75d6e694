/*
 * Casts rays at colliders and lets bodies fall, slide and collide. Most ray tests go through
 * hit(), which turns the result into a short text, so that an expectation names the object and its
 * distance at once. No frame runs between a change and the next ray, because queries must see the
 * scene as it is now. The car tests add gravity and a box with a body, and count physics steps
 * instead of frames. Expected numbers follow from the sizes and positions in each test.
 */
#include "engine/physics/Physics.h"

#include <cmath>

#include "engine/core/Object.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/resources/Mesh.h"
#include "engine/templates/Template.h"
#include "tests/engine/EngineTest.h"
#include "tests/engine/Files.h"

using namespace engine;

namespace {

constexpr Vec3 kDown{0, -1, 0};

// A floor of many triangles in the plane y = 0.
MeshPtr floorMesh(float size, int cells) {
  auto mesh = std::make_shared<Mesh>();
  for (int z = 0; z <= cells; ++z)
    for (int x = 0; x <= cells; ++x)
      mesh->positions.emplace_back((float(x) / float(cells) - 0.5f) * size, 0,
                                   (float(z) / float(cells) - 0.5f) * size);
  for (int z = 0; z < cells; ++z)
    for (int x = 0; x < cells; ++x) {
      // Corners lie in rows of cells + 1, so b is the neighbour of a in the next row. In the order
      // a, b, a + 1 the cross product points up, which makes the top the front.
      auto a = uint32_t(z * (cells + 1) + x), b = a + uint32_t(cells) + 1;
      for (uint32_t index : {a, b, a + 1, a + 1, b, b + 1}) mesh->indices.push_back(index);
    }
  return mesh;
}

struct PhysicsTest : EngineTest {
  template <class C, class... Args>
  Object& make(const char* name, Vec3 position, Args&&... args) {
    Object& object = Object::make(name);
    object.setPosition(position);
    object.add<C>(std::forward<Args>(args)...);
    return object;
  }
  // What a ray hits, with its distance: "box 9.5"
  std::string hit(Ray ray, float length = kUnlimited, uint32_t layers = kAllLayers) {
    // No hit gives an empty text. Three significant digits hide rounding, but also turn 999,999.5
    // into "1e+06".
    auto found = rayCast(ray, length, layers);
    if (!found) return "";
    char text[80];
    std::snprintf(text, sizeof text, "%s %.3g", found->object->name.c_str(), double(found->distance));
    return text;
  }
};

TEST_F(PhysicsTest, raysEnterEveryShapeWhereItIsSeen) {
  // Point and normal are meant in the object's own space, which is the world's as long as the
  // object stands at the origin. The normal faces the ray, so a mesh that is hit from below gives
  // kDown.
  struct Case {
    const char* what;
    std::function<void(Object&)> shape;
    Ray ray;
    Vec3 point, normal;
  };
  // Makes the slanted direction a unit vector. From (-1, 3, 2) the ray goes 3 down and 3 to the
  // right, and meets the floor at (2, 0, 2).
  float slope = std::sqrt(0.5f);
  Case cases[] = {
      {"box",
       [](Object& o) { o.add<BoxCollider>(Vec3(0, 1, 0), Vec3(2, 2, 2)); },
       {{0, 10, 0}, kDown},
       {0, 2, 0},
       kUp},
      {"sphere from the side",
       [](Object& o) { o.add<SphereCollider>(2.f); },
       {{-10, 0, 0}, kRight},
       {-2, 0, 0},
       -kRight},
      {"capsule's wall",
       [](Object& o) { o.add<CapsuleCollider>(1.f, 6.f); },
       {{0, 1.5f, -9}, kForward},
       {0, 1.5f, -1},
       -kForward},
      {"capsule's end",
       [](Object& o) { o.add<CapsuleCollider>(1.f, 6.f); },
       {{0, 9, 0}, kDown},
       {0, 3, 0},
       kUp},
      {"mesh",
       [](Object& o) { o.add<MeshCollider>(floorMesh(10, 3)); },
       {{1, 500, 2}, kDown},
       {1, 0, 2},
       kUp},
      {"mesh from below",
       [](Object& o) { o.add<MeshCollider>(floorMesh(10, 3)); },
       {{1, -5, 2}, kUp},
       {1, 0, 2},
       kDown},
      {"mesh at a slant",
       [](Object& o) { o.add<MeshCollider>(floorMesh(10, 3)); },
       {{-1, 3, 2}, {slope, -slope, 0}},
       {2, 0, 2},
       kUp},
  };
  for (auto& each : cases) {
    Object& object = Object::make(each.what);
    each.shape(object);
    auto found = rayCast(each.ray);
    ASSERT_TRUE(found) << each.what;
    EXPECT_LT(glm::distance(found->point, each.point), 1e-3f) << each.what;
    EXPECT_LT(glm::distance(found->normal, each.normal), 1e-3f) << each.what;

    // The same in the object's own space after it was turned, scaled and moved far away.
    object.setPosition({3000, 200, -4000});
    object.setEuler({20, 130, 40});
    object.setLocalScale(3);
    found = rayCast({object.toWorld(each.ray.origin), object.directionToWorld(each.ray.direction)});
    ASSERT_TRUE(found) << each.what;
    // The tolerance is wider than above, because floats near 4000 are already about 0.00024 apart.
    EXPECT_LT(glm::distance(found->point, object.toWorld(each.point)), 5e-3f) << each.what;
    EXPECT_LT(glm::distance(found->normal, object.directionToWorld(each.normal)), 1e-3f) << each.what;
    object.destroy();
    // A destroyed object must be gone for the very next ray, and it would stand in the way of the
    // next case.
    EXPECT_FALSE(rayCast(each.ray));
  }
}

TEST_F(PhysicsTest, aRayThatStartsInsideDoesNotHit) {
  make<BoxCollider>("box", {0, 0, 0}, Vec3(0), Vec3(4));
  make<SphereCollider>("sphere", {100, 0, 0}, 2.f);
  make<CapsuleCollider>("capsule", {200, 0, 0}, 2.f, 8.f);
  // It reaches from x = -500 to 500 and so stands behind all three shapes. Its front is at 50 - 1
  // = 49, the distance that a ray gives if it ignores the shape it starts in.
  make<BoxCollider>("wall", {0, 0, 50}, Vec3(0), Vec3(1000, 10, 2));
  for (float x : {0, 100, 200}) EXPECT_EQ(hit({{x, 1, 0}, kForward}), "wall 49") << x;
}

TEST_F(PhysicsTest, whatChangedInTheSameCallCounts) {
  Ray down{{0, 100, 0}, kDown};
  EXPECT_EQ(hit(down), "");
  Object& parent = Object::make("parent");
  Object& box = Object::make("box", &parent);
  auto& collider = box.add<BoxCollider>();
  // A box has size 1 unless told otherwise, so its top is at 0.5. Below, the parent lifts it by
  // 10, then height 3 puts the top at 11.5, and scale 2 at 13, which leaves 87.
  EXPECT_EQ(hit(down), "box 99.5");
  parent.setPosition({0, 10, 0});
  EXPECT_EQ(hit(down), "box 89.5");
  collider.setSize({1, 3, 1});
  EXPECT_EQ(hit(down), "box 88.5");
  parent.setLocalScale(2);
  EXPECT_EQ(hit(down), "box 87");
  parent.setPosition({50, 0, 0});
  EXPECT_EQ(hit(down), "");
  parent.setPosition({0, 0, 0});
  parent.setActive(false);
  EXPECT_EQ(hit(down), "");
  parent.setActive(true);
  EXPECT_EQ(hit(down), "box 97");
  collider.setEnabled(false);
  EXPECT_EQ(hit(down), "");
  collider.setEnabled(true);
  // Leaving the parent keeps the place and the doubled size in the world, so the distance is still
  // 97 after the parent is gone.
  box.setParent(nullptr);
  parent.destroy();
  EXPECT_EQ(hit(down), "box 97");
  collider.remove();
  EXPECT_EQ(hit(down), "");
}

TEST_F(PhysicsTest, theNearestOnTheWantedLayersWithinTheLengthIsHit) {
  make<BoxCollider>("near", {0, 0, 10}).layer = 13;
  make<MeshCollider>("ground", {0, 0, 0}, floorMesh(100, 5)).layer = 11;
  make<BoxCollider>("portal", {0, 0, 1'000'000}).layer = 21;
  scene().find("portal")->get<Collider>()->setTrigger(true);
  // Distances count in world units and not in lengths of the direction: the box at 10 begins at
  // 9.5, although the direction is 5 long.
  Ray ahead{{0, 0.3f, 0}, {0, 0, 5}};  // of any length
  EXPECT_EQ(hit(ahead), "near 9.5");
  EXPECT_EQ(hit(ahead, 9.51f), "near 9.5");
  EXPECT_EQ(hit(ahead, 9.49f), "");
  EXPECT_EQ(hit(ahead, kUnlimited, layerMask(11, 21)), "portal 1e+06") << "triggers are hit too";
  // 2048 is 1 << 11, the ground's layer. The box called "near" lies in the path as well, but on
  // layer 13.
  EXPECT_EQ(hit({{0, 500, 10}, kDown}, 1000, 2048), "ground 500");
  EXPECT_EQ(hit({{0, 500, 10}, kDown}, 1000, 0), "");
  // A ray without a direction hits nothing, not even what it starts above.
  EXPECT_EQ(hit({{0, 500, 10}, Vec3(0)}), "");
  scene().find("ground")->layer = 12;
  EXPECT_EQ(hit({{0, 500, 10}, kDown}, 1000, 2048), "");
}

TEST_F(PhysicsTest, mirroredThingsAreHitWhereTheyAreSeen) {
  auto right = std::make_shared<Mesh>();
  right->positions = {{1, 0, 0}, {1, 0, 5}, {5, 0, 0}};
  right->indices = {0, 1, 2};
  Object& wing = make<MeshCollider>("wing", {0, 0, 0}, right);
  Object& box = Object::make("box", &wing);
  box.add<BoxCollider>(Vec3(20, 0, 0), Vec3(2));
  wing.setLocalScale({-1, 2, 1});
  wing.setEuler({0, 90, 0});
  // The point (2, 0, 1) of the wing becomes (-2, 0, 1) by the mirroring and (1, 0, 2) by the turn.
  // The box goes from x = 20 to z = 20 in the same way, and the doubled height puts its top at 2,
  // 8 below the ray. The points with negative z are where things would be with the mirroring
  // forgotten.
  for (auto [x, z, what] :
       {std::tuple(1.f, 2.f, "wing 10"), {1.f, -2.f, ""}, {0.f, 20.f, "box 8"}, {0.f, -20.f, ""}})
    EXPECT_EQ(hit({{x, 10, z}, kDown}), what) << x << " " << z;
}

TEST_F(PhysicsTest, collidersFitTheirObjectsMesh) {
  auto mesh = std::make_shared<Mesh>(*boxMesh());
  // The box now spans -2 to 2 in x and 4 to 6 in y, hence the distance 20 - 6 = 14 and the miss at
  // 2.1. The stored bounds do not follow by themselves and are found anew below.
  for (Vec3& corner : mesh->positions) corner = corner * Vec3(4, 2, 4) + kUp * 5.f;
  mesh->findBounds();
  for (bool box : {true, false}) {
    Object& house = Object::make("house");
    house.add<MeshRenderer>().setMesh(mesh);
    // Without arguments a collider takes its shape from the mesh of the renderer, which is why
    // that is added first. The casts give both branches the same type.
    box ? (void)house.add<BoxCollider>() : (void)house.add<MeshCollider>();
    EXPECT_EQ(hit({{1.9f, 20, 0}, kDown}), "house 14") << box;
    EXPECT_EQ(hit({{2.1f, 20, 0}, kDown}), "") << box;
    house.destroy();
  }
}

TEST_F(PhysicsTest, badMeshesAndPosesAreNotHit) {
  auto mesh = floorMesh(10, 1);
  // Adds a triangle with an index far beyond the four corners, and a single index that makes no
  // triangle.
  mesh->indices.insert(mesh->indices.end(), {0, 1, 4'000'000'000u, 2});
  // Corner 3 belongs only to the second triangle of the floor. The first stays good and is hit at
  // (-2, -2), while the ray at (2, 2) finds nothing.
  mesh->positions[3].y = NAN;
  make<MeshCollider>("half", {0, 0, 0}, mesh);
  make<MeshCollider>("empty", {0, 5, 0}, std::make_shared<Mesh>());
  make<MeshCollider>("none", {0, 5, 0});
  make<BoxCollider>("nowhere", {NAN, 0, 0});
  make<BoxCollider>("flat", {0, 3, 0}).setLocalScale({1, 0, 1});
  EXPECT_EQ(hit({{-2, 10, -2}, kDown}), "half 10");
  EXPECT_EQ(hit({{2, 10, 2}, kDown}), "");
  // The broken shapes must also get through the simulation, not only through queries.
  frames(3);
}

TEST_F(PhysicsTest, templatesHoldColliders) {
  Files files;
  files.all["chair.xml"] = R"(
    <Object name="Chair" layer="13" scale="2">
      <BoxCollider center="0 1 0" size="2 2 2" trigger="true"/>
      <CapsuleCollider name="Back" position="0 9 0" radius="1" height="6" active="false"/>
    </Object>)";
  Object& chair = instantiate(*files.load<Template>("chair"));
  EXPECT_TRUE(chair.get<Collider>()->isTrigger());
  // The scale of 2 counts for everything inside: the seat's top is at (1 + 1) * 2 = 4. The back's
  // is at (9 + 3) * 2 = 24, but it is inactive at first and lets the ray pass.
  EXPECT_EQ(hit({{0, 100, 0}, kDown}), "Chair 96");
  chair.find("Back")->setActive(true);
  EXPECT_EQ(hit({{0, 100, 0}, kDown}), "Back 76");
}

// Keeps one name per call, so a repeated report for the same visit would show as a longer list.
struct Visitor : Behaviour {
  std::vector<std::string> met;
  void triggerEnter(Object& other) override { met.push_back(other.name); }
};

TEST_F(PhysicsTest, aTriggerTellsOnceWhoEntered) {
  Object& walker = make<CapsuleCollider>("walker", {0, 0, 0}, 1.f, 4.f);
  walker.get<Collider>()->setTrigger(true);
  auto& visitor = walker.add<Visitor>();
  make<BoxCollider>("chair", {10, 0, 0}, Vec3(0), Vec3(4));
  make<BoxCollider>("beside", {10, 0, 5}, Vec3(0), Vec3(1));
  frames(3);
  EXPECT_TRUE(visitor.met.empty());
  // The corner of its bounding box touches, the round capsule does not.
  walker.setPosition({7.2f, 0, 2.8f});
  frames(3);
  EXPECT_TRUE(visitor.met.empty());
  walker.setPosition({8, 0, 0});
  frames(10);
  EXPECT_EQ(visitor.met, std::vector<std::string>{"chair"});
  walker.setPosition({0, 0, 0});
  // Frames have to run while the two are apart, or nobody would notice that the walker left and
  // the second visit would not count as new.
  frames(3);
  walker.setPosition({8, 0, 0});
  frames(3);
  EXPECT_EQ(visitor.met.size(), 2u) << "it came again";
}

// A race car's numbers.
struct CarTest : PhysicsTest {
  CarTest() {
    physics().gravity = {0, -180, 0};
    physics().sleepThreshold = 0.1f;
    physics().contactOffset = 0.2f;
  }
  Object& car(const char* name, Vec3 position) {
    // The box reaches from -0.08 to 21.68 in height, so the object's origin is almost at its
    // underside and a car at rest has a y near 0.
    Object& object = make<BoxCollider>(name, position, Vec3(0, 10.8f, 0), Vec3(34.8f, 21.76f, 57.1f));
    object.layer = 9;
    object.get<Collider>()->setFriction(0);
    object.add<RigidBody>();
    return object;
  }
  void steps(int count) {
    // A frame need not be exactly one physics step, so the loop's own counter decides when enough
    // have run.
    for (int64_t end = loop().steps() + count; loop().steps() < end;) frames(1);
  }
};

TEST_F(CarTest, aCarFallsAndComesToRestOnTheTrack) {
  make<MeshCollider>("track", {0, 0, 0}, floorMesh(2000, 20));
  Object& object = car("car", {100, 60, 0});
  object.setEuler({0, 30, 0});
  Object& driver = Object::make("driver", &object);
  driver.setLocalPosition({0, 10, 0});
  driver.add<CapsuleCollider>(4.f, 30.f);  // inside the car's box, and no obstacle for it
  // A step is 0.02 seconds, so 25 of them give 180 * 0.5 = 90 downwards. The car has fallen some
  // 23 of its 60 by then and is still in the air.
  steps(25);
  EXPECT_LT(object.get<RigidBody>()->velocity().y, -80) << "half a second of gravity";
  steps(150);
  EXPECT_NEAR(object.position().y, 0, 0.5f);
  EXPECT_NEAR(object.position().x, 100, 0.5f);
  EXPECT_NEAR(object.euler().y, 30, 1);
  EXPECT_LT(glm::length(object.get<RigidBody>()->velocity()), 1);
  EXPECT_EQ(hit({{100, 100, 0}, kDown}, 1000, layerMask(9)).substr(0, 3), "car");

  object.setPosition({0, 200, 0});
  // By now the car has lain still and may be asleep. If moving it did not wake it, it would hang
  // at 200; awake it falls about 3.6 in these 0.2 seconds.
  steps(10);
  EXPECT_LT(object.position().y, 199) << "a car that was put elsewhere wakes up";
}

TEST_F(CarTest, aCarSlidesOverTheEdgesOfTrianglesWithoutStumbling) {
  make<MeshCollider>("track", {0, 0, 0}, floorMesh(20'000, 300));
  Object& object = car("car", {-3000, 1, 100});
  // Lets the car drop the last bit and settle before anything is measured.
  steps(20);
  auto& body = *object.get<RigidBody>();
  float highest = 0, lowest = 0, turned = 0;
  for (int i = 0; i < 200; ++i) {
    // The speed along x is set anew for each step, while y is handed back as it was, so that bumps
    // and sinking still show. Turning about y is taken away, as nothing else would keep the car
    // straight.
    body.setVelocity({800, body.velocity().y, 0});
    body.setAngularVelocity({body.angularVelocity().x, 0, body.angularVelocity().z});
    steps(1);
    highest = std::max(highest, object.position().y);
    lowest = std::min(lowest, object.position().y);
    turned = std::max(turned, std::abs(lerpAngle(0, object.euler().y, 1)));
  }
  EXPECT_LT(highest, 1);
  EXPECT_GT(lowest, -0.3f) << "nor sinking in";
  EXPECT_LT(turned, 1);
  // 800 per second are 16 per step. A car that caught on edges between triangles would lag behind.
  EXPECT_NEAR(object.position().x, -3000 + 200 * 16, 20);
}

TEST_F(CarTest, hitsTurnBodiesOnlyAsFarAsTheyMay) {
  for (const bool isFree : {true, false}) {
    const float x = isFree ? 0 : 200;
    // The block supports the car only from 7 to 17 on its right, so its middle hangs free and it
    // tips over. The second round stands 200 further on, out of reach of the first.
    make<BoxCollider>("edge", {x + 12, 20, 0}, Vec3(0), Vec3(10, 40, 100));
    Object& object = car("car", {x, 41, 0});
    // With kUp the body may turn about the vertical axis only and has to stay level. The limit of
    // 0.98 below stands for a tilt of about 11 degrees.
    object.get<RigidBody>()->setTurning(isFree ? Vec3(1) : kUp);
    steps(15);
    EXPECT_EQ(object.up().y < 0.98f, isFree) << object.up().y;
  }
}

TEST_F(CarTest, carsPushAndWallsStop) {
  make<MeshCollider>("track", {0, 0, 0}, floorMesh(4000, 10));
  make<BoxCollider>("wall", {0, 0, 500}, Vec3(0), Vec3(400, 200, 10)).layer = 9;
  make<BoxCollider>("portal", {0, 0, 200}, Vec3(0), Vec3(400, 200, 10)).get<Collider>()->setTrigger(true);
  Object &first = car("first", {0, 0, 0}), &second = car("second", {0, 0, 80});
  for (int i = 0; i < 45; ++i) {
    // Set anew for each step, so that the push does not lose its speed to the second car. In 45
    // steps of 8 the first car gets to about 360, with the second one in front of it and still
    // short of the wall.
    first.get<RigidBody>()->setVelocity({0, 0, 400});
    steps(1);
  }
  EXPECT_GT(second.position().z, 300) << "pushed through the portal";
  steps(50);
  // The wall's near side less half a car's length, with 1 to spare: the centre may not pass
  // 467.45.
  EXPECT_LT(second.position().z, 500 - 5 - 57.1f / 2 + 1) << "and held by the wall";
  EXPECT_LT(first.position().z, second.position().z);
}

}  // namespace
