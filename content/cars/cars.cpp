/*
 * Builds a pack for each car and the two marks that stand for cars on a race map. The list at the
 * end pairs a part number with Car values, and makeCar turns them into a model with one node for
 * each part, a shadow, headlights and a template that ties these together. The template refers to
 * nodes, seats and race effects by name, so a name has to be the same where a thing is made and
 * where it is mentioned. Lengths along a car count from its middle, with the front towards
 * positive z.
 */
#include <cmath>

#include "client/data/assetIds.h"
#include "content/cars/Car.h"
#include "content/cars/seats.h"
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/Grounds.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// Soft at its edge. The rounder, the nearer to an oval; else it gets close to a box.
void addShade(Mesh& mesh, Vec3 middle, Vec2 half, float dark, float round) {
  constexpr uint32_t kAround = 28;
  // The indices start at the points that are already there, since shadow puts five shades into one
  // mesh.
  const auto first = uint32_t(mesh.positions.size());
  const auto add = [&](Vec3 at, float alpha) {
    mesh.positions.push_back(middle + at);
    mesh.normals.push_back(kUp);
    mesh.colors.emplace_back(0, 0, 0, alpha);
  };
  // Bends a circle towards a box and keeps the sign. At 45 degrees a part of 0.71 becomes 0.81
  // with round 0.6, and stays as it is with 1.
  const auto out = [round](float part) { return std::copysign(std::pow(std::abs(part), round), part); };
  add(Vec3(0), dark);
  // The inner ring still has 0.86 of the darkness, the outer one has none, so the fade lies in the
  // last 28 percent.
  for (const float far : {0.72f, 1.f})
    for (uint32_t i = 0; i < kAround; ++i) {
      const float a = float(i) / kAround * kTurn;
      add({out(std::sin(a)) * half.x * far, 0, out(std::cos(a)) * half.y * far}, far == 1 ? 0 : dark * 0.86f);
    }
  for (uint32_t i = 0; i < kAround; ++i) {
    // a and b are neighbours on the inner ring, c and d lie outside them. The remainder closes the
    // ring: for i = 27, b is its first point again.
    const uint32_t a = first + 1 + i, b = first + 1 + (i + 1) % kAround, c = a + kAround, d = b + kAround;
    mesh.indices.insert(mesh.indices.end(), {first, a, b, a, c, b, b, c, d});
  }
}

// Darkest where it touches the ground.
MeshPtr shadow(const Car& car) {
  Mesh mesh;
  addShade(mesh, Vec3(0), {18, car.front() + 4}, 0.4f, 0.6f);
  // The shades under the wheels lie 0.05 higher than the large one, so that they do not flicker in
  // one plane with it.
  for (const float side : {-Car::kTrack, Car::kTrack})
    for (const float end : {-car.axle(), car.axle()})
      addShade(mesh, {side, 0.05f, end}, {4, car.wheel + 1.2f}, 0.36f, 1);
  return finished(std::move(mesh));
}

// On the road before it, at night.
MeshPtr headlights(const Car& car) {
  Sculptor it;
  for (const float side : {-8.f, 8.f})
    addFoot(it, {side, car.front() + 26}, {13, 26}, side / 2, {1, 0.88f, 0.64f, 0.5f});
  return it.finish();
}

// An element of the template: its kind, which may bring attributes, at a place.
std::string placed(const std::string& what, const std::string& name, Vec3 at) {
  return xml("<{} name=\"{}\" position=\"{}\"/>\n", what, name, at);
}

// What it races with: switched off until then.
std::string toRace(const Car& car) {
  constexpr float kAbove = 0.7f, kPipe = 5;
  const std::string kSkid = R"(Include template="model/RaceCar/Skid")",
                    kNitro = R"(Include template="model/RaceCar/Nitro")",
                    kDust = R"(Include template="model/RaceCar/Dust")";
  // The names skid1 and skid2 must match those placed below. Both lie at the rear axle, the dust
  // starts a wheel's radius further back, and the nitro is at the tail.
  return xml(
      R"(<RaceCarObj enabled="false" body="body" paintbody="body/paint" wheels="wLF, wRF, wLR, wRR" shadow="shadow" skid1="skid1" skid2="skid2" carSkid="Sound/car_skid" carNitro="Sound/car_nitro" carHit="Sound/car_hit"/>{}{}{}{}{})",
      placed(kSkid, "skid1", {-Car::kTrack, kAbove, -car.axle()}),
      placed(kSkid, "skid2", {Car::kTrack, kAbove, -car.axle()}),
      placed(kDust, "dust1", {-Car::kTrack, kAbove, -car.axle() - car.wheel}),
      placed(kDust, "dust2", {Car::kTrack, kAbove, -car.axle() - car.wheel}),
      placed(kNitro, "nitro", {0, kPipe, -car.front()}));
}

// Each part is a node of its own.
Model modelOf(const Car& car) {
  Model model;
  const auto add = [&](const char* name, MeshPtr mesh, Vec3 at, Color color, const char* shader = "Diffuse") {
    // The index is that of the material added next, so the node has to go in before its material:
    // paint gets 0, fittings 1.
    model.nodes.push_back(
        {.name = name, .position = at, .mesh = std::move(mesh), .materials = {int(model.materials.size())}});
    model.materials.push_back({.name = name, .shader = shader, .color = color});
  };
  add("paint", paintedBody(car), Vec3(0), car.paint);
  add("fittings", fittings(car), Vec3(0), Color(1));
  add("headlamps", headlamps(car), Vec3(0), {1, 1, 1, 0}, "DayNight");
  // One mesh serves four nodes. Each is lifted by the wheel's radius, so that it stands on the
  // ground.
  const MeshPtr round = wheelOf(car);
  for (const auto& [name, side, end] :
       {std::tuple("wLF", -1.f, 1.f), {"wRF", 1.f, 1.f}, {"wLR", -1.f, -1.f}, {"wRR", 1.f, -1.f}})
    add(name, round, {Car::kTrack * side, car.wheel, car.axle() * end}, Color(1));
  return model;
}

void makeCar(AssetPack& pack, const Car& car) {
  // A seat point lies at 8.2 - 5.5 = 2.7, so that a lifted person ends up on the cushion.
  constexpr float kSitting = 5.5f, kCushion = 8.2f, kBeside = 22;  // the first: how far the pose lifts people
  pack.add(modelOf(car));
  pack.add(content::modelOf(shadow(car), "mesh", {.name = "shadow", .shader = "Transparent/Diffuse"}),
           "shadow");
  pack.add(content::modelOf(headlights(car), "mesh"), "headlights");
  std::string points, joins, seats;
  for (int row = 0; row < car.rows; ++row)
    for (const float side : {-1.f, 1.f}) {
      // Left seats get even numbers, right ones odd: row 1 has 2 and 3. Both lists grow in the
      // same order, so a seat and the place beside it share their position in them.
      const std::string number = std::to_string(row * 2 + (side > 0));
      const float z = car.row(row);
      points += placed("Object", "seat" + number, {Car::kSide * side, kCushion - kSitting, z}) +
                placed("Object", "join" + number, {kBeside * side, 0, z});
      seats += (seats.empty() ? "seat" : ", seat") + number;
      joins += (joins.empty() ? "join" : ", join") + number;
    }
  if (car.hasPet) points += placed("Object", "pet", {0, 14, 6 - car.front()});
  const auto part = [&](const std::string& name) {
    return xml(R"(<Model file="{}" node="{}" name="{}"/>)", pack.id(), name, name);
  };
  // The values fill the gaps strictly in order, and joins come before seats. The paint must stay
  // inside the body, or the path body/paint leads nowhere; the wheels are its neighbours.
  pack.setTemplate(xml(R"(<Object name="{}">
<CarObj body="body" paintbody="body/paint" shadow="shadow" wLF="wLF" wRF="wRF" wLR="wLR" wRR="wRR" listPosJoin="{}" listPosSeat="{}" listPosPet="{}"/>
{}<Object name="body">{}{}{}</Object>
<Model file="shadow" name="shadow" position="0 1 0">
  <Model file="headlights" node="mesh" name="headlights" shadows="false"><NightLight/><material shader="Mirel/AlphaNoLight" color="#ffffff00"/></Model></Model>{}{}{}{}{}</Object>)",
                       pack.id(), joins, seats, car.hasPet ? "pet" : "", toRace(car), part("fittings"),
                       part("headlamps"), part("paint"), part("wLF"), part("wRF"), part("wLR"), part("wRR"),
                       points));
}

// On the map of a race, from above and with a dark edge: the own car is an arrow, the others are dots.
Bytes makeArrow() {
  constexpr Vec3 kMiddle{0, 0, -0.1f};
  Mesh arrow;
  for (const auto& [size, high, color] : {std::tuple(1.4f, 0.f, Color(kDark)), {1.f, 0.1f, Color(1)}}) {
    Vec3 corners[]{{0, 0, 1}, {0.8f, 0, -0.9f}, {0, 0, -0.45f}, {-0.8f, 0, -0.9f}};
    // Grows the shape about a point inside it, so that the dark one juts out around the white one:
    // the tip goes from 1 to 1.44, the rear corners from -0.9 to -1.22.
    for (Vec3& each : corners) each = (each - kMiddle) * size + kMiddle + Vec3(0, high, 0);
    addQuad(arrow, corners, color);
  }
  return writeGlb(content::modelOf(finished(std::move(arrow))));
}

Bytes makeDot() {
  Sculptor it;
  it.paint(kDark).lathe({{0, 0}, {1.3f, 0}}, 20).paint(Color(1)).lathe({{0, 0.1f}, {0.95f, 0.1f}}, 20);
  return writeGlb(content::modelOf(it.finish()));
}

const Adds cars([](Workshop& shop) {
  shop.addBuiltIn("Data/carArrow.glb", makeArrow);
  shop.addBuiltIn("Data/carDot.glb", makeDot);
  const auto add = [&](int part, Car car) {
    // The seats come from seatsOfCar, whatever the entry says: part 3899 has 4, which gives 2
    // rows.
    car.rows = seatsOfCar(part) / 2;
    // The car is copied into the function, because the parameter is gone once add returns.
    shop.addPack(AssetKind::Part, part, [car](AssetPack& pack) { makeCar(pack, car); });
  };
  // Fields that are left out keep the defaults of Car. Those that are named must stand in the
  // order in which Car declares them, or it does not compile.
  add(assetIds::kFirstCar, {.paint = {0.95f, 0.42f, 0.38f, 1}});
  add(3899, {.length = 62, .hasPet = true, .paint = {0.45f, 0.78f, 0.72f, 1}});
  add(3900, {.shape = Car::Low, .length = 54, .paint = {0.36f, 0.5f, 0.95f, 1}});
  add(3901, {.shape = Car::Buggy, .length = 52, .wheel = 6.4f, .paint = {1, 0.72f, 0.26f, 1}});
  add(3902, {.shape = Car::Classic, .length = 60, .paint = {0.74f, 0.78f, 0.86f, 1}});
  add(3903, {.shape = Car::Striped, .length = 58, .paint = {0.85f, 0.16f, 0.22f, 1}});
  add(3904, {.shape = Car::Rocket, .length = 58, .paint = {0.5f, 0.3f, 0.85f, 1}});
  add(3905, {.length = 46, .wheel = 5.4f, .paint = {1, 0.84f, 0.32f, 1}});
  add(3906, {.shape = Car::Classic, .length = 72, .hasPet = true, .paint = {0.96f, 0.55f, 0.7f, 1}});
  add(3907, {.length = 66, .hasPet = true, .wheel = 5.6f, .paint = {0.42f, 0.68f, 0.96f, 1}});
});

}  // namespace

}  // namespace content
