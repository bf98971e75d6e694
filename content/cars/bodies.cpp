// What cars look like.
#include <cmath>

#include "content/cars/Car.h"
#include "content/home/Furniture.h"
#include "content/models.h"
#include "engine/modelling/Sculptor.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// Shapes the four meshes of a car: the painted body, the fittings, the headlamps and a wheel. They
// share one space, with z forward and the ground at y = 0, except for the wheel, which is centred
// on its own axle. Places come from the measures in Car, so parts of different meshes meet at any
// length or number of rows. The helpers add to a Sculptor whose paint and placement last until
// they are changed, which is why many end with at(). Decals and door gaps are added to the
// finished body mesh, since they need texture coordinates of their own.
const Color kChrome{0.86f, 0.87f, 0.9f, 1}, kLeather{0.96f, 0.88f, 0.74f, 1}, kLamp{1, 0.97f, 0.75f, 0.4f},
    kRed{0.88f, 0.14f, 0.17f, 1};

// --- What is painted. A decal shows on flat bonnets, between their lamps, and on the doors.

void addPatch(Mesh& mesh, Vec3 middle, Vec3 right, Vec3 up, bool hasDecal) {
  addQuad(mesh, {middle - right - up, middle - right + up, middle + right + up, middle + right - up},
          Color(1));
  // In the order of the corners above, so the picture's (0, 0) lands at middle - right - up. A
  // patch without a decal has (0, 0) at all corners, like the rest of the body. The mesh needs one
  // uv for each position before this is called, or these go to the wrong corners.
  for (const Vec2 at : {Vec2(0, 0), {0, 1}, {1, 1}, {1, 0}}) mesh.uvs.push_back(hasDecal ? at : Vec2(0));
}

// As large as the flat side that it covers, so that it can't be told from that.
void addDecal(Mesh& mesh, Vec3 middle, Vec3 right, Vec3 up, Vec2 half, float size) {
  constexpr float kAbove = 0.03f;
  // Points away from the car only if up x right does: for the bonnet, (0, 0, -1) x (-1, 0, 0) is
  // (0, 1, 0). Both have to be unit vectors, as the sizes are multiplied onto them. The plain
  // patch lies 0.03 above the body and the decal 0.06, so that they don't flicker through each
  // other.
  const Vec3 out = glm::normalize(glm::cross(up, right)) * kAbove;
  addPatch(mesh, middle + out, right * half.x, up * half.y, false);
  addPatch(mesh, middle + out * 2.f, right * size, up * size, true);
}

// A round end from `from` to `to`, flatter than wide; `blunt` is how much of its width is left half way.
void addNose(Sculptor& it, float from, float to, float blunt) {
  // The outline runs down the Sculptor's y axis, and this turn lays it towards `to`. After it the
  // scale's 0.42 acts on the height: 12 wide to each side, but only about 5 up and down.
  const float way = to > from ? -90.f : 90.f, length = std::abs(to - from);
  it.at({0, 8, from}, {way, 0, 0}, {1, 1, 0.42f});
  // Begins 1 behind `from`, so that it overlaps the cockpit without a gap. The width gets down to
  // 12 * blunt at 0.72 of the length; with 0.55 that is 6.6.
  it.lathe({{12, 1},
            {12, -0.1f * length},
            {12 * (1 + blunt) / 2, -0.4f * length},
            {12 * blunt, -0.72f * length},
            {12 * blunt * 0.55f, -0.94f * length},
            {0, -length}},
           28);
  it.at();
}

// The gap around a door, in the shade: beside the decals, which lie below it.
void addDoor(Mesh& mesh, float side, float from, float to) {
  // The body's sides end at 11 + 1.2 = 12.2 and the decals on them at 12.26, so 12.32 keeps the
  // gap in front of both.
  constexpr float kOut = 12.32f, kLow = 4.5f, kHigh = 10.6f, kRound = 1.6f, kWide = 0.16f;
  constexpr int kSteps = 3;
  std::vector<Vec2> way{{from, kHigh}};  // z and y
  // Two quarter circles for the lower corners: 180 to 270 degrees goes from the upright edge at
  // `from` to the lower edge, 270 to 360 from there up to the edge at `to`. The line stays open at
  // the top.
  for (const auto& [z, begin] : {std::pair(from + kRound, 180.f), {to - kRound, 270.f}})
    for (int i = 0; i <= kSteps; ++i) {
      const float a = glm::radians(begin + 90 * float(i) / kSteps);
      way.push_back(Vec2(z, kLow + kRound) + kRound * Vec2(std::cos(a), std::sin(a)));
    }
  way.emplace_back(to, kHigh);
  for (size_t i = 0; i + 1 < way.size(); ++i) {
    const Vec2 along = glm::normalize(way[i + 1] - way[i]) * kWide, across{-along.y, along.x};
    const auto at = [=](Vec2 point) { return Vec3(kOut * side, point.y, point.x); };
    // Each strip is made longer by half of kWide at both ends, so that no notches show where the
    // line bends.
    const Vec2 a = way[i] - along / 2.f, b = way[i + 1] + along / 2.f;
    Vec3 corners[4]{at(a - across), at(a + across), at(b + across), at(b - across)};
    // On the other side the same order of corners would face into the car. Swapping these two
    // turns the quad around.
    if (side < 0) std::swap(corners[1], corners[3]);
    addQuad(mesh, corners, {0.62f, 0.6f, 0.66f, 1});
  }
  // The quads of the door came without uvs; this fills up the missing ones with (0, 0) and leaves
  // those of the decals as they are.
  mesh.uvs.resize(mesh.positions.size(), Vec2(0));
}

void addEnds(Sculptor& it, const Car& car, float low) {
  const float front = car.cockpitFront(), back = car.cockpitBack(), end = car.front();
  if (car.hasNose()) {
    addNose(it, front, end, car.shape == Car::Rocket ? 0.55f : 0.8f);
    return addNose(it, back, -end, 0.8f);
  }
  // `low` takes from the top only: the bonnet reaches from 3.4 up to 13 - low, and paintedBody
  // puts its decal at that same height.
  it.box({0, 8.2f - low / 2, (front + end) / 2}, {12, 4.8f - low / 2, (end - front) / 2}, 2.6f, 4);
  it.box({0, 9.3f, (back - end) / 2}, {12, 3.7f, (end + back) / 2}, 2.6f, 4);  // one sees the wheels below
}

// Over a wheel, all of which is seen below. It gets thin towards both ends.
void addWheelArch(Sculptor& it, Vec3 axle, float wheel) {
  constexpr float kReach = 1.5f, kThick = 1.3f, kHalf = 2.7f;
  it.surface(16, 8, [=](float u, float v) {
    // The angle from straight up, about 86 degrees to each side.
    const float a = kReach * (2 * u - 1), b = v * kTurn;
    // Is 1 at the top and would be 0 at the ends; the lower limit of 0.02 leaves about 0.14, so
    // that the arch doesn't shrink to a point there.
    const float thin = std::sqrt(std::max(1 - std::pow(a / kReach, 4.f), 0.02f));
    // Where cos(b) is -1 the thickness drops out, so the inner edge stays 0.4 from the tyre all
    // along. For a wheel of 5 the arch fills 5.4 to 8 at its top.
    const float out = wheel + 0.4f + kThick * thin * (1 + std::cos(b));
    return axle + Vec3(kHalf * (0.5f + 0.5f * thin) * std::sin(b), out * std::cos(a), out * std::sin(a));
  });
}

void addWings(Sculptor& it, const Car& car) {
  const float end = car.front();
  for (const float side : {-1.f, 1.f}) {
    if (car.shape == Car::Low) it.limb({{9 * side, 12, 4 - end, 0.8f}, {9 * side, 18, 2 - end, 0.8f}}, 1, 8);
    if (car.shape == Car::Rocket)
      it.at({9.5f * side, 13, 7 - end}, {-24, 0, -14 * side}).box(Vec3(0), {0.8f, 6, 4}, 0.7f).at();
  }
  if (car.shape == Car::Low) it.box({0, 18.4f, 2 - end}, {13, 0.7f, 3.2f}, 0.6f);
  if (car.shape == Car::Striped)
    it.at({0, 13.6f, 2.5f - end}, {-18, 0, 0}).box(Vec3(0), {12, 0.7f, 3}, 0.6f).at();
}

// --- The rest

void addSeat(Sculptor& it, Vec3 at) {
  it.paint(kLeather).box({at.x, 6.6f, at.z}, {5, 1.6f, 4.6f}, 1.2f);
  it.block({at.x, 11.6f, at.z - 5.2f}, {5, 6, 1.6f}, 2, 14);
  // Its front is at z - 2.7 and that of the backrest at z - 3.6, so it stands out by 0.9.
  it.block({at.x, 11.8f, at.z - 4}, {3.7f, 4.4f, 1.3f}, 2, 10);  // the cushion that one leans on
}

void addWindscreen(Sculptor& it, const Car& car) {
  const float front = car.cockpitFront();
  it.paint(kChrome);
  for (const float side : {-1.f, 1.f})
    it.limb({{10.6f * side, 12, front + 1.5f, 0.5f}, {9.6f * side, 20, front - 2, 0.5f}}, 1, 7);
  it.limb({{-9.6f, 20, front - 2, 0.5f}, {9.6f, 20, front - 2, 0.5f}}, 1, 7);
}

// Bars over the heads, with lamps on them.
void addCage(Sculptor& it, const Car& car) {
  constexpr float kHigh = 33;
  const float front = car.cockpitFront(), back = car.cockpitBack();
  it.paint(kDark);
  for (const float side : {-1.f, 1.f})
    it.limb({{11 * side, 11, front + 2, 0.8f},
             {10 * side, kHigh - 2, front - 3, 0.8f},
             {10 * side, kHigh, front - 6, 0.8f},
             {10 * side, kHigh, back + 2, 0.8f},
             {11 * side, 11, back - 5, 0.8f}},
            1, 8);
  for (const float z : {front - 6, back + 2}) it.limb({{-10, kHigh, z, 0.8f}, {10, kHigh, z, 0.8f}}, 1, 8);
  for (const float x : {-6.f, -2.f, 2.f, 6.f}) {
    it.paint(kDark).ball({x, kHigh + 1.6f, front - 5.6f}, {1.7f, 1.7f, 1.2f}, 10);
    // Ends 0.3 in front of its dark housing, and is smaller around, so that the housing shows as a
    // rim.
    it.paint(kLamp).ball({x, kHigh + 1.6f, front - 4.9f}, {1.4f, 1.4f, 0.8f}, 10);
  }
}

void addStripes(Sculptor& it, const Car& car) {
  const float front = car.cockpitFront(), back = car.cockpitBack(), end = car.front();
  for (const float side : {-1.f, 1.f}) {
    it.paint(kWhite);
    it.box({3.4f * side, 12.95f, (front + end) / 2}, {1.7f, 0.25f, (end - front) / 2 - 1}, 0.1f);
    // The bonnet and the boot are 13 high, and the stripes stick out of them by 0.2. These stop 5
    // before the rear end, where addWings puts the tilted wing of this shape.
    it.box({3.4f * side, 12.95f, (back - end) / 2 + 2}, {1.7f, 0.25f, (end + back) / 2 - 3}, 0.1f);
    it.paint(kChrome).limb({{13.4f * side, 3.6f, front, 1.1f}, {13.6f * side, 3.6f, back - 1, 1.2f}}, 1, 10);
  }
  it.paint(kDark).box({0, 14, front + 6}, {3.4f, 1.4f, 4.4f}, 0.9f);
}

void addSpareWheel(Sculptor& it, const Car& car, Vec3 place, float lean) {
  // A wheel's axle lies along x; the turn by 90 points it along the car.
  it.paint(kWhite).at(place, {lean, 90, 0}, Vec3(0.9f)).add(*wheelOf(car)).at();
}

void addJet(Sculptor& it, const Car& car) {
  // Turns the outline's downward direction to the rear: the mouth at -4 comes out 2 behind the
  // car's end, and the glowing disc lies deeper inside it.
  it.at({0, 8, 2 - car.front()}, {90, 0, 0});
  it.paint(kChrome).lathe({{2, 3}, {4.2f, 0}, {4.6f, -4}, {4.6f, -4}, {3.6f, -4}, {3, 0}}, 20);
  it.paint({1, 0.72f, 0.3f, 1}).lathe({{3.4f, -2.4f}, {0, -2.8f}}, 20).at();
}

void addPlate(Sculptor& it, Vec3 at) {
  // The white box is smaller but thicker than the dark one, which leaves a dark frame around it.
  // The signs reach 0.1 further back than the white.
  it.paint(kDark).box(at, {3.9f, 1.6f, 0.5f}, 0.3f, 1).paint(kWhite).box(at, {3.5f, 1.3f, 0.7f}, 0.3f, 1);
  it.paint(kDark);  // its signs
  for (const float x : {-2.3f, -1.1f, 0.9f, 2.1f})
    it.box(at + Vec3(x, 0, -0.6f), {0.36f, 0.7f, 0.2f}, 0.1f, 1);
}

void addTailLamps(Sculptor& it, const Car& car) {
  const float end = car.front();
  for (const float side : {-1.f, 1.f}) {
    // Round ends have no flat side to hold lamps, so there they sit on the wheel arches: with a
    // wheel of 5, a point 6.6 behind the axle and 4.2 above it is 7.8 away, within the arch's 5.4
    // to 8.
    const Vec3 tail =
        car.hasNose() ? Vec3(12 * side, 9.2f, -car.axle() - 6.6f) : Vec3(8.6f * side, 10, 0.4f - end);
    it.paint(kRed).ball(tail, {2, 1.5f, 1}, 10);
    if (car.hasNose()) continue;
    it.paint(kChrome).ball(tail + Vec3(0, 0, 0.2f), {2.5f, 2, 0.9f}, 12);
    it.limb({{4.6f * side, 5, 5 - end, 1}, {4.6f * side, 5, -0.6f - end, 1}}, 1, 8);  // a pipe
  }
  // The loop can end with red, as it does for round ends, and the parts below need chrome.
  // addPlate leaves dark paint behind, but a Classic has a nose and so never gets a plate before
  // its grille.
  it.paint(kChrome);
  if (!car.hasNose()) {
    it.box({0, 5, end}, {12.4f, 1.3f, 1}, 0.9f).box({0, 6.6f, -end}, {11, 1.1f, 1}, 0.8f);
    addPlate(it, {0, 10, -end});
  }
  if (car.shape == Car::Classic) it.ball({0, 7.8f, end - 1.2f}, {5, 2.4f, 2}, 18);
}

}  // namespace

MeshPtr paintedBody(const Car& car) {
  Sculptor it;
  const float front = car.cockpitFront(), back = car.cockpitBack(), end = car.front();
  const float low = car.shape == Car::Low ? 1.6f : 0;
  it.paint(kWhite);
  addEnds(it, car, low);
  for (const float side : {-1.f, 1.f}) {
    // Goes on for 3 beyond both ends of the cockpit, into the bonnet and the boot, so that no seam
    // opens there.
    it.box({11 * side, 7.2f, (front + back) / 2}, {1.2f, 4, (front - back) / 2 + 3}, 1, 3);
    for (const float z : {car.axle(), -car.axle()}) addWheelArch(it, {12 * side, car.wheel, z}, car.wheel);
  }
  addWings(it, car);
  const MeshPtr mesh = it.finish();
  // Has to come after finish(), when the number of positions is known, and before the decals,
  // which append their own.
  mesh->uvs.assign(mesh->positions.size(), Vec2(0));  // there no decal covers anything
  if (!car.hasNose()) {
    // Half the flat part of the bonnet: its box is 12 to each side and rounded by 2.6, which
    // leaves 9.4, and likewise along z. The doors below follow the same rule, with 3 - 1 = 2
    // beyond the cockpit and 4 - 1 = 3 in height.
    addDecal(*mesh, {0, 13 - low, (front + end) / 2}, {-1, 0, 0}, {0, 0, -1},
             {9.4f, (end - front) / 2 - 2.6f}, 5.6f);
    addDecal(*mesh, {0, 9 - low * 0.6f, end}, {-1, 0, 0}, {0, 1, 0}, {5.6f, 2.2f}, 2.2f);
  }
  for (const float side : {-1.f, 1.f})
    addDecal(*mesh, {12.2f * side, 7.2f, (front + back) / 2}, {0, 0, side}, {0, 1, 0},
             {(front - back) / 2 + 2, 3}, 3);
  for (const float side : {-1.f, 1.f}) addDoor(*mesh, side, back, front);
  return finished(std::move(*mesh));
}

MeshPtr headlamps(const Car& car) {
  Sculptor it;
  // Placed like the tail lamps: on the front wheel arches if the car has a nose, else in the flat
  // front, out of which they stand by 0.8.
  for (const float side : {-1.f, 1.f})
    if (car.hasNose())
      it.paint(kLamp).ball({12 * side, 9.4f, car.axle() + 6.4f}, {1.9f, 1.8f, 1.2f}, 12);
    else
      it.paint(kLamp).ball({8.4f * side, 9, car.front() - 0.4f}, {2.3f, 2.1f, 1.2f}, 12);
  return it.finish();
}

MeshPtr fittings(const Car& car) {
  constexpr float kFloor = 3.4f;
  Sculptor it;
  const float front = car.cockpitFront(), back = car.cockpitBack(), end = car.front();
  it.paint(kDark).box({0, kFloor, (front + back) / 2}, {11, 0.8f, (front - back) / 2 + 2}, 0.5f);
  it.box({0, 11.2f, front - 0.4f}, {10.4f, 1.8f, 1.6f}, 1);
  // The first row is 9 behind the cockpit's front and each further one 13 behind that.
  // cockpitBack() counts the same rows, so the floor and the sides grow with them.
  for (int row = 0; row < car.rows; ++row)
    for (const float side : {-Car::kSide, Car::kSide}) addSeat(it, {side, 0, car.row(row)});
  car.shape == Car::Buggy ? addCage(it, car) : addWindscreen(it, car);
  addTailLamps(it, car);
  it.paint(kChrome);  // the handles of the doors
  for (const float side : {-1.f, 1.f}) it.box({12.4f * side, 9, back + 2.4f}, {0.5f, 0.45f, 1.3f}, 0.4f, 1);
  // A ring of radius 2.6 and thickness 0.4 that stands upright, 6 in front of the first row's seat
  // at -kSide.
  it.paint(kDark).surface(18, 8, [&](float u, float v) {  // the steering wheel
    const float a = u * kTurn, b = v * kTurn, ring = 2.6f + 0.4f * std::cos(b);
    return Vec3(-Car::kSide + std::cos(a) * ring, 13.6f + std::sin(a) * ring, front - 3 + 0.4f * std::sin(b));
  });
  if (car.hasPet) it.paint(kCoral).box({0, 13.2f, 6 - end}, {6, 0.8f, 4.4f}, 0.7f);  // a cushion
  if (car.shape == Car::Striped) addStripes(it, car);
  // The pet's cushion would lie in the same place, so a car that has one goes without these.
  if (car.shape == Car::Plain && !car.hasPet)  // on the boot
    for (const float side : {-2.6f, 2.6f})
      it.paint(kLeather).box({side, 12.95f, (back - end) / 2}, {1.5f, 0.25f, (end + back) / 2 - 2}, 0.1f);
  if (car.shape == Car::Buggy) addSpareWheel(it, car, {0, 15.4f, 4 - end}, 0);
  if (car.shape == Car::Classic) addSpareWheel(it, car, {0, 11, 7 - end}, 76);
  if (car.shape == Car::Rocket) addJet(it, car);
  return it.finish();
}

MeshPtr wheelOf(const Car& car) {
  Sculptor it;
  it.paint(kDark).surface(20, 12, [&](float u, float v) {
    const float a = u * kTurn, b = v * kTurn;
    // The tyre's outside is at exactly car.wheel from the axle, so a wheel hung at that height
    // touches the ground. Its hole has a radius of wheel - 3.4, which the hub, at wheel - 2.1,
    // fills with some overlap.
    const float ring = car.wheel - 1.7f + 1.7f * std::cos(b);
    return Vec3(2.3f * std::sin(b), std::cos(a) * ring, std::sin(a) * ring);
  });
  const float hub = car.wheel - 2.1f;
  it.paint(kChrome).ball(Vec3(0), {2, hub, hub}, 14);
  // Longer along the axle than the hub, 2.3 against 2, so it sticks out on both faces and one mesh
  // serves both sides of the car.
  return it.paint(kCoral).ball({0, 1.7f, 0}, {2.3f, 0.6f, 0.6f}, 8).finish();  // so that one sees it turn
}

}  // namespace content
