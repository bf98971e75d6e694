// Where racers meet: garages around a small square, and the podium, which balloons hold in the air before the
// camera that shows the winners.
#include <cmath>

#include "content/cars/Car.h"
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/Grounds.h"
#include "content/places/beyond.h"
#include "content/places/details.h"
#include "content/races/scenery.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// Models a square with garages, the country around it and a podium, and puts them into one scene.
// That scene is delivered twice: built in, for races, and as a map of its own. groundsOf() gives
// both the model of the square and the grid file, and is run anew for each, so it has to give the
// same result each time. Most helpers draw into a Sculptor whose place and paint stay set from one
// call to the next; hence the empty at() calls, which put the place back.
constexpr int kPractice = 800;  // the same place as a map of its own
const Color kPaving{0.82f, 0.83f, 0.88f, 1}, kAsphalt{0.52f, 0.54f, 0.63f, 1};

// --- The square

constexpr float kSquare = 204, kRoad = 20, kRoadHalf = 50;

// It bends away on both sides, to where the woods hide it.
Vec2 onRoad(float x) {
  // Straight up to 300 from the middle, then a parabola, to opposite sides at the two ends. At x =
  // 1250, beyond is 950 and the road has moved by 722, to -702; at x = -1250 it is at 742.
  const float beyond = std::max(std::abs(x) - 300, 0.f);
  return {x, kRoad - std::copysign(0.0008f * beyond * beyond, x)};
}

void floor(Grounds& ground) {
  ground.disc({0, 0}, 1400, {0.62f, 0.83f, 0.5f, 1}, -0.4f, Cover::Lawn);
  std::vector<Vec2> road;
  for (float x = -1250; x <= 1250; x += 125) road.push_back(onRoad(x));
  // It is 8 wider than the asphalt laid over it, which leaves a white line of 4 on either side.
  ground.path(road, 2 * kRoadHalf + 8, kWhite, -0.2f);
  ground.path(road, 2 * kRoadHalf, kAsphalt, -0.1f, Cover::Asphalt);
  ground.path(road, 2.4f, kWhite, -0.05f);
  ground.disc({0, 0}, kSquare, kAsphalt, 0, Cover::Asphalt);
  constexpr int kKerbs = 96;
  for (int i = 0; i < kKerbs; ++i) {
    const auto at = [](int end) {
      return kSquare * Vec2(std::sin(kTurn * float(end) / kKerbs), std::cos(kTurn * float(end) / kKerbs));
    };
    // No kerb where the road comes in: between -30 and 70 on both sides of the circle. The start
    // of each piece decides for the whole piece.
    if (std::abs(at(i).y - kRoad) > kRoadHalf)
      ground.path({at(i), at(i + 1)}, 7, i % 2 ? kWhite : kCoral, 0.02f);
  }
  ground.disc({0, 0}, 88, kWhite, 0.04f);
  constexpr float kField = 7, kOut = 84;  // the flag of the finish, around the middle
  constexpr int kFields = 30;             // in each ring
  for (int ring = 0; ring < 2; ++ring)
    for (int i = 0; i < kFields; ++i) {
      // The second ring is turned by half a step, 6 of 12 degrees, so that its dark fields stand
      // behind the gaps of the first. Each field is half a step wide, and the white disc below
      // shows as the other half.
      const float a = (float(i) + 0.5f * float(ring)) * kTurn / kFields, radius = kOut - kField * float(ring);
      const Vec2 out{std::sin(a), std::cos(a)};
      ground.path({out * radius, out * (radius - kField)}, radius * glm::pi<float>() / kFields,
                  {0.47f, 0.45f, 0.6f, 1}, 0.07f);
    }
  ground.disc({0, 0}, kOut - 2 * kField, kPaving, 0.1f, Cover::Slabs);
  for (const float x : {-150.f, 150.f})
    for (float z = -40; z < 120; z += 40) ground.path({{x - 34, z}, {x + 34, z}}, 3, kWhite, 0.05f);
}

// It looks along +z. The door is rolled up, and a car's tail stands inside.
void garage(Sculptor& it, Color color) {
  // The caller sets the place before the call, and all measures here are relative to it.
  const Color inside{0.36f, 0.35f, 0.46f, 1}, shade{0.27f, 0.26f, 0.36f, 1};
  it.paint(kWhite);
  // A box is given by its middle and half its size: 27 and 27 make a wall from the ground to 54.
  // The walls end 31.2 from the middle, and with garages 62 apart those of neighbours overlap by
  // 0.4, which leaves no slit.
  for (const float x : {-26.6f, 26.6f}) it.box({x, 27, -30}, {4.6f, 27, 26}, 1);
  it.paint(color).box({0, 48, -4}, {30, 7, 3}, 2).box({0, 56, -30}, {31.4f, 3, 29}, 2);
  it.paint(inside).box({0, 27, -54}, {23, 27, 1}, 0.4f);
  // A dark lining, from 21.4 to 22.2, which covers the inner faces of the white walls at 22.
  for (const float x : {-21.8f, 21.8f}) it.box({x, 27, -30}, {0.4f, 27, 24}, 0.2f);
  it.paint(shade).box({0, 0.2f, -30}, {22, 0.3f, 25}, 0.1f).box({0, 43, -30}, {22, 1, 25}, 0.4f);
  it.paint({0.6f, 0.61f, 0.7f, 1});
  for (const float y : {37.f, 40.f}) it.box({0, y, -6}, {21.6f, 1.3f, 0.8f}, 0.5f);
  it.paint(kWood).box({0, 27, -50}, {17, 0.8f, 3}, 0.3f);  // a shelf with what one needs
  const Color tins[] = {kCoral, kSun, kMint, kSky, kLilac};
  for (int i = 0; i < 5; ++i)
    it.paint(tins[i]).box({-13 + 6.5f * float(i), 30, -50}, {1.9f, 2.4f, 1.9f}, 0.5f);
}

// It looks out of its garage.
void park(Sculptor& it, Vec3 at, const Car& car) {
  it.at(at).paint(car.paint).add(*paintedBody(car));
  // Fittings and lamps are added under plain white, not under the paint of the car.
  it.paint(Color(1)).add(*fittings(car)).add(*headlamps(car));
  // Only the two wheels at the axle nearer to the door are added; the other end of the car stands
  // deep in the garage.
  for (const float x : {-Car::kTrack, Car::kTrack})
    it.at(at + Vec3(x, car.wheel, car.axle())).add(*wheelOf(car));
}

void garages(Grounds& ground) {
  constexpr float kFront = -92;
  const Color colors[] = {kCoral, kSun, kMint, kSky};
  const Car cars[] = {{.shape = Car::Low, .paint = kLilac},
                      {.shape = Car::Buggy, .paint = kCoral},
                      {.shape = Car::Striped, .paint = kSky},
                      {.shape = Car::Rocket, .paint = kSun}};
  for (int i = 0; i < 4; ++i) {
    const float x = -93 + 62 * float(i);
    garage(ground.shape.at({x, 0, kFront}), colors[i]);
    park(ground.shape, {x, 0, kFront - 16}, cars[i]);
    // The four boxes touch and form one block from -124 to 124, so nobody gets between two
    // garages. It begins 16 before kFront, which keeps people off the fronts as well.
    ground.blockBox({x - 31, -128}, {x + 31, -76});
  }
  for (const float x : {-112.f, 112.f})
    for (const float z : {-58.f, -40.f}) {
      scenery::tyres(ground.shape.at({x, 0, z}), z < -50 ? 4 : 3);
      ground.block({x, z}, 9);
    }
  for (int i = 0; i < 8; ++i) {  // flags above the garages
    // The poles start at 54, inside the roof, whose top is at 59. Pole and cloth share this place.
    ground.shape.at({-122 + 35 * float(i), 54, -100});
    ground.shape.paint(kWhite).limb({{0, 0, 0, 0.8f}, {0, 32, 0, 0.6f}}, 1, 6);
    ground.shape.paint(colors[i % 4]).box({7, 26, 0}, {6.6f, 5, 0.4f}, 0.3f, 1);
  }
  ground.shape.at();
}

// All around, farther away than one can look back from.
Grounds country() {
  // These grounds serve for their model and the far things only. The grid file is made from
  // groundsOf(), so nothing here can change where people may walk.
  Grounds all(kPractice, {256, 256});
  beyond::hills(all, -1000);
  beyond::country(all);
  beyond::wood(all, {{{-420, -480}, {420, -480}, 6},
                     {{470, 160}, {620, 330}, 2},
                     {{-470, -160}, {-620, -330}, 2},
                     {{-380, 520}, {380, 520}, 6}});
  for (const float x : {-450.f, 450.f}) {
    const Vec2 at = onRoad(x);
    // The turn of 14 follows the road: at 450 from the middle, its slope is 2 * 0.0008 * 150 =
    // 0.24, which is about 13.5 degrees.
    all.shape.at({at.x, 0, at.y}, {0, 14, 0}, Vec3(0.34f)).add(*scenery::startArch(0));
  }
  return all;
}

// --- The podium. People stand there with their backs to the ground and their heads to the north, before the
// steps turn them upright.

constexpr Vec3 kCamera{-1552, 487, 870};
constexpr float kCameraYaw = 123, kCameraPitch = 9.5f, kAway = 243, kHigher = 2;

struct Step {
  float x, high;
  Color color;
};
// The order is that of the places, and podiumXml() numbers them from it: the first entry becomes
// Top_1. The steps are 22 wide and stand 22 apart, so they touch, with the winner between the
// other two.
const Step kSteps[] = {
    {22, 20, kSun}, {44, 18, {0.84f, 0.87f, 0.92f, 1}}, {0, 16.6f, {0.88f, 0.62f, 0.42f, 1}}};
constexpr Vec3 kPlinth{-49, 12, 0};  // the longest car turns there and touches no step

void balloons(Sculptor& it) {
  const Color colors[] = {kCoral, kWhite, kSun};
  for (int i = 0; i < 40; ++i) {  // an arch, whose top is above the picture
    // Dividing by 39 puts the first and the last of the 40 balloons at the two feet of the arch.
    // Even and odd ones take turns on a narrower and a wider arc.
    const float a = glm::pi<float>() * float(i) / 39, wide = i % 2 ? 88.f : 97.f;
    details::balloon(it, {-std::cos(a) * wide, 4 + std::sin(a) * (wide - 10), -50 + 9 * float(i % 3)}, 7.7f,
                     details::glowing(colors[(i + i / 3) % 3]), {0.4f, 0.6f, 0.7f});
  }
}

// Pennants on a cord that hangs between two points.
void pennants(Sculptor& it, Vec3 from, Vec3 to, float hangs, int count) {
  const Color colors[] = {kCoral, kSun, kSky, kMint, kLilac};
  const auto at = [=](float part) {
    // The cord sags as a parabola: by nothing at both ends, by all of hangs in the middle, and by
    // three quarters of it at a quarter of the way.
    return glm::mix(from, to, part) - Vec3(0, hangs * 4 * part * (1 - part), 0);
  };
  Mesh all;
  for (int i = 0; i < count; ++i) {
    const float part = (float(i) + 0.12f) / float(count), next = (float(i) + 0.88f) / float(count);
    const Vec3 one = at(part), other = at(next),
               tip = (one + other) / 2.f - Vec3(0, glm::distance(one, other) * 1.25f, 0);
    // Using the tip twice makes a triangle of the quad. The second one has the opposite order, so
    // that a pennant is seen from behind too.
    addQuad(all, {tip, one, other, tip}, details::glowing(colors[i % 5]));
    addQuad(all, {tip, other, one, tip}, details::glowing(colors[i % 5]));
    it.paint(kWhite).rod(at(float(i) / float(count)), at(float(i + 1) / float(count)), 0.3f, 4);
  }
  it.paint(Color(1)).add(*finished(std::move(all)));
}

// Those who cheer on both sides, and the garden around the stage.
void guests(Sculptor& it) {
  for (const auto& [x, seats, color, crowd] : {std::tuple(93.f, 5, kSky, 28), {-103.f, 4, kLilac, 17}})
    it.at({x, -9, -16}, {0, x > 0 ? -24.f : 24.f, 0}, Vec3(0.78f))
        .paint(Color(1))
        .add(*scenery::tiers(seats, color, 2, {}, 20, crowd));
  // The garden is a round disc pressed to 0.7 of its depth, and its top lies at -24, where the
  // plants below are set.
  it.at({0, -24, 0}, Vec3(0), {1, 1, 0.7f}).paint({0.56f, 0.82f, 0.48f, 1});
  it.lathe({{0, 0}, {196, 0}, {198, -3}, {170, -30}, {0, -60}}, 48).at();
  const Color colors[] = {kCoral, kSun, kLilac, kWhite};
  for (int i = 0; i < 60; ++i) {
    if (i % 6 == 1 || i % 6 == 3) continue;  // beside a bush
    const float a = glm::radians(-82 + 164 * float(i) / 59), out = i % 2 ? 1.06f : 1.2f;
    const Vec3 at{std::sin(a) * 138 * out, -24, std::cos(a) * 80 * out};
    it.at(at, {0, float(i * 50), 0}, Vec3(0.9f)).paint(Color(1));
    it.add(i % 6 == 2 ? *things::bush(kLeaf, kWhite) : *things::flowers(colors[i % 4]));
  }
  it.at();
}

MeshPtr podium() {
  Sculptor it;
  // The stage is round too, but half as deep: 130 to the sides and 65 to the front. The pennants
  // further down use these two numbers for its edge and have to change with it.
  it.at(Vec3(0), Vec3(0), {1, 1, 0.5f});
  it.paint(kWhite).lathe({{0, 0}, {128, 0}, {130, -3}, {128, -6}}, 48);
  it.paint(kCoral).lathe({{128, -6}, {116, -18}, {40, -40}, {0, -42}}, 48).at();
  it.at({kPlinth.x, 0, 0}).paint(kSky);
  it.lathe({{0, kPlinth.y}, {23, kPlinth.y}, {25, kPlinth.y - 2}, {26, 0}}, 40).at();
  for (const Step& step : kSteps)
    it.paint(step.color).box({step.x, step.high / 2, 0}, {11, step.high / 2, 12}, 1.6f);
  balloons(it);
  guests(it);
  for (int i = 0; i < 6; ++i) {  // along the edge of the stage
    // Seven points from -78 to 78 degrees for six cords. Each cord begins where the one before
    // ends.
    const auto edge = [](int at) {
      const float a = glm::radians(-78 + 26 * float(at));
      return Vec3(std::sin(a) * 130, -3, std::cos(a) * 65);
    };
    pennants(it, edge(i), edge(i + 1), 5, 7);
  }
  return it.finish();
}

std::string podiumXml() {
  const float yaw = glm::radians(kCameraYaw);
  // The podium is placed from the camera: kAway ahead, lowered by the pitch, then raised by
  // kHigher. The drop is 243 * tan(9.5), about 40.7, so it comes to stand near -1348, 448, 738.
  // Moving the camera moves the podium along.
  const Vec3 at = kCamera +
                  Vec3(std::sin(yaw), -std::tan(glm::radians(kCameraPitch)), std::cos(yaw)) * kAway +
                  Vec3(0, kHigher, 0);
  std::string confetti, steps;
  for (const char* const colors :
       {R"(color="#ff5fa8" otherColor="#ffd23c")", R"(color="#3fc0ff" otherColor="#8a6bff")"})
    confetti += xml(
        R"(<Particles name="Confetti" {} position="0 62 -34" duration="60" rate="26" lifetime="3 5" speed="1 5" size="1.6 2.8"
      shape="box" extent="130 50 30" spin="-260 260" push="0 -6 0" colors="#ffffff00, #ffffff, #ffffff, #ffffff, #ffffff00">
      <bursts min="60"/><material shader="Legacy Shaders/Particles/Alpha Blended"/></Particles>)",
        colors);
  constexpr float kBelowTop = 5;
  constexpr float kAside = -110;  // the car that turns there soon looks at the camera, and not away from it
  for (int i = 0; i < 3; ++i) {
    const Step& step = kSteps[i];
    // The number stands at 12.4, just before the front of the step at 12, or it would be hidden
    // inside.
    steps += xml(
        R"(<Object name="Top_{}" position="{} {} 0" rotation="-90 0 0"/><WorldText name="place" position="{} {} 12.4" rotation="0 180 0" size="6.4" bold="true" color="#5a4632" text="{}"/>)",
        i + 1, step.x, step.high, step.x, step.high - kBelowTop, i + 1);
  }
  // Turned by 180 from the camera, so that its front, the side with the numbers, looks back at it.
  // It starts inactive.
  return xml(R"(<Object name="buc_item" active="false" position="{}" rotation="0 {} 0">
    <Model file="podium" node="mesh" name="podium" shadows="false"><material shader="Diffuse"/></Model>
    {}<Object name="PosTop">{}</Object><Object name="PosCar" position="{}" rotation="-90 0 {}"/></Object>
)",
             at, kCameraYaw + 180, confetti, steps, kPlinth, kAside);
}

// --- Both

Grounds groundsOf() {
  Grounds ground(kPractice, {256, 256});
  floor(ground);
  garages(ground);
  ground.hasDays = true;
  constexpr Color kWarm{1, 0.76f, 0.45f, 1};
  // One light for each garage, at the same x as in garages() and 8 before its front.
  for (int i = 0; i < 4; ++i) ground.light({-93 + 62 * float(i), -84}, 80, kWarm);
  ground.light({0, 10}, 170, kWarm);
  return ground;
}

// While a race goes on, the square gives way to the track.
void addPaddock(AssetPack& pack) {
  Grounds ground = groundsOf(), around = country();
  pack.add(modelOf(ground.shape.finish()), "garages");
  pack.add(modelOf(around.shape.finish()), "around");
  pack.add(modelOf(podium()), "podium");
  ground.addLook(pack);
  // Some of these arguments also write into the pack, and C++ leaves open which is worked out
  // first. So none of them may depend on what another has added.
  pack.setTemplate(xml(R"(<Object name="{}">
    <Object name="WaitRoomCollider">{}{}
      <Object name="garages"><AutoHideHouse/><Model file="garages" node="mesh" material="look" name="garages"/></Object>
      <Object name="woods"><Model file="around" node="mesh" material="look" name="around"/>{}</Object>
      <Object name="ground" layer="Ground" tag="floor"><BoxCollider center="0 -5 0" size="1200 10 1200"/></Object>
    </Object>
    <Object name="posJoin" position="0 0 10"/><Object name="posCamera" position="0 25 10"/>
    {}</Object>)",
                       pack.id(), ground.sky(), ground.addFloor(pack), around.addFarThings(pack),
                       podiumXml()));
}

const Adds paddock([](Workshop& shop) {
  shop.addBuiltIn("Data/Android/ImgMapWD22.bytes", [] {
    AssetPack pack("22");  // the client leaves "WD" out
    addPaddock(pack);
    return pack.write();
  });
  // Built in, the grid is a file of its own; the map below carries it as an entry of its pack.
  shop.addBuiltIn("Data/mapWD22.bytes", [] { return groundsOf().gridFile(); });
  shop.addPack(AssetKind::Scene, kPractice, [](AssetPack& pack) {
    addPaddock(pack);
    pack.addEntry("map" + pack.id(), groundsOf().gridFile());
  });
});

}  // namespace
}  // namespace content
