#include <cmath>
#include <sstream>

#include "content/cars/Car.h"
#include "content/home/Furniture.h"
#include "content/models.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

constexpr float kWheel = 5;  // its radius
constexpr float kTop = 13, kFloor = 3.4f;
constexpr float kSide = 6.4f;  // of a seat, from the middle
constexpr float kRow = 13;     // from one to the next
const Color kChrome{0.86f, 0.87f, 0.9f, 1}, kLeather{0.96f, 0.88f, 0.74f, 1};

float frontOf(const Car& car) { return car.length / 2; }
float cockpitFront(const Car& car) { return frontOf(car) - 17; }
float rowAt(const Car& car, int row) { return cockpitFront(car) - 9 - kRow * float(row); }
float cockpitBack(const Car& car) { return rowAt(car, car.rows - 1) - 6; }
float axle(const Car& car) { return frontOf(car) - 9; }

// --- What is painted. A decal shows on the bonnet and on the doors.

void addPatch(Mesh& mesh, Vec3 middle, Vec3 right, Vec3 up, bool hasDecal) {
  const auto first = uint32_t(mesh.positions.size());
  const Vec3 normal = glm::normalize(glm::cross(up, right));
  for (const Vec2 at : {Vec2(0, 0), {1, 0}, {1, 1}, {0, 1}}) {
    mesh.positions.push_back(middle + right * (at.x * 2 - 1) + up * (at.y * 2 - 1));
    mesh.normals.push_back(normal);
    mesh.colors.emplace_back(1);
    mesh.uvs.push_back(hasDecal ? at : Vec2(0));
  }
  for (const uint32_t each : {0, 3, 2, 0, 2, 1}) mesh.indices.push_back(first + each);
}

// As large as the flat side that it covers, so that it can't be told from that.
void addDecal(Mesh& mesh, Vec3 middle, Vec3 right, Vec3 up, Vec2 half, float size) {
  constexpr float kAbove = 0.03f;
  const Vec3 out = glm::normalize(glm::cross(up, right)) * kAbove;
  addPatch(mesh, middle + out, right * half.x, up * half.y, false);
  addPatch(mesh, middle + out * 2.f, right * size, up * size, true);
}

MeshPtr paintedBody(const Car& car) {
  Sculptor it;
  const float front = cockpitFront(car), back = cockpitBack(car), end = frontOf(car);
  const float low = car.isFast ? 1.6f : 0;
  it.paint(kWhite);
  it.box({0, 8.2f - low / 2, (front + end) / 2}, {12, 4.8f - low / 2, (end - front) / 2}, 2.6f, 4);
  it.box({0, 8.2f, (back - end) / 2}, {12, 4.8f, (end + back) / 2}, 2.6f, 4);
  for (const float side : {-1.f, 1.f}) {
    it.box({11 * side, 7.2f, (front + back) / 2}, {1.2f, 4, (front - back) / 2 + 3}, 1, 3);
    for (const float z : {axle(car), -axle(car)}) it.ball({12 * side, 8.4f, z}, {2.7f, 3.6f, 7.2f}, 18);
    if (car.isFast) it.limb({{9 * side, 12, 4 - end, 0.8f}, {9 * side, 18, 2 - end, 0.8f}}, 1, 8);
  }
  if (car.isFast) it.box({0, 18.4f, 2 - end}, {13, 0.7f, 3.2f}, 0.6f);
  const MeshPtr mesh = it.finish();
  mesh->uvs.assign(mesh->positions.size(), Vec2(0));  // there no decal covers anything
  addDecal(*mesh, {0, 13 - low, (front + end) / 2}, {-1, 0, 0}, {0, 0, -1}, {9.4f, (end - front) / 2 - 2.6f},
           5.6f);
  for (const float side : {-1.f, 1.f})
    addDecal(*mesh, {12.2f * side, 7.2f, (front + back) / 2}, {0, 0, side}, {0, 1, 0},
             {(front - back) / 2 + 2, 3}, 3);
  mesh->parts = {{0, uint32_t(mesh->indices.size())}};
  mesh->findBounds();
  return mesh;
}

// --- The rest

void addSeat(Sculptor& it, Vec3 at) {
  it.paint(kLeather).box({at.x, 6.6f, at.z}, {5, 1.6f, 4.6f}, 1.2f);
  it.box({at.x, 12, at.z - 5}, {5, 5.4f, 1.3f}, 1.1f);
}

MeshPtr fittings(const Car& car) {
  Sculptor it;
  const float front = cockpitFront(car), back = cockpitBack(car), end = frontOf(car);
  it.paint(kDark).box({0, kFloor, (front + back) / 2}, {11, 0.8f, (front - back) / 2 + 2}, 0.5f);
  it.box({0, 11.2f, front - 0.4f}, {10.4f, 1.8f, 1.6f}, 1);
  for (int row = 0; row < car.rows; ++row)
    for (const float side : {-kSide, kSide}) addSeat(it, {side, 0, rowAt(car, row)});
  it.paint(kChrome);
  for (const float side : {-1.f, 1.f})
    it.limb({{10.6f * side, 12, front + 1.5f, 0.5f}, {9.6f * side, 20, front - 2, 0.5f}}, 1, 7);
  it.limb({{-9.6f, 20, front - 2, 0.5f}, {9.6f, 20, front - 2, 0.5f}}, 1, 7);
  for (const float z : {end, -end}) it.box({0, 5, z}, {12.4f, 1.3f, 1}, 0.9f);
  for (const float side : {-8.4f, 8.4f}) {
    it.paint({1, 0.97f, 0.75f, 1}).ball({side, 9, end - 0.4f}, {2.3f, 2.1f, 1.2f}, 12);
    it.paint({0.88f, 0.14f, 0.17f, 1}).ball({side, 9, 0.4f - end}, {2, 1.5f, 1}, 10);
  }
  it.paint(kDark).surface(18, 8, [&](float u, float v) {  // the steering wheel
    const float a = u * 2 * glm::pi<float>(), b = v * 2 * glm::pi<float>(), ring = 2.6f + 0.4f * std::cos(b);
    return Vec3(-kSide + std::cos(a) * ring, 13.6f + std::sin(a) * ring, front - 3 + 0.4f * std::sin(b));
  });
  if (car.hasPet) it.paint(kCoral).box({0, 13.2f, 6 - end}, {6, 0.8f, 4.4f}, 0.7f);  // a cushion
  return it.finish();
}

MeshPtr wheel() {
  Sculptor it;
  it.paint(kDark).surface(20, 12, [](float u, float v) {
    const float a = -u * 2 * glm::pi<float>(), b = v * 2 * glm::pi<float>();
    const float ring = kWheel - 1.7f + 1.7f * std::cos(b);
    return Vec3(1.9f * std::sin(b), std::cos(a) * ring, std::sin(a) * ring);
  });
  it.paint(kChrome).ball(Vec3(0), {1.6f, 2.9f, 2.9f}, 14);
  return it.paint(kCoral).ball({0, 1.7f, 0}, {1.9f, 0.6f, 0.6f}, 8).finish();  // so that one sees it turn
}

// Soft at its edge.
MeshPtr shadow(const Car& car) {
  constexpr uint32_t kAround = 28;
  auto mesh = std::make_shared<Mesh>();
  const auto add = [&](Vec3 at, float dark) {
    mesh->positions.push_back(at);
    mesh->normals.push_back(kUp);
    mesh->colors.emplace_back(0, 0, 0, dark);
  };
  add(Vec3(0), 0.42f);
  for (const float far : {0.72f, 1.f})
    for (uint32_t i = 0; i < kAround; ++i) {
      const float a = float(i) / kAround * 2 * glm::pi<float>();
      add({std::sin(a) * 17 * far, 0, std::cos(a) * (frontOf(car) + 4) * far}, far == 1 ? 0 : 0.36f);
    }
  for (uint32_t i = 0; i < kAround; ++i) {
    const uint32_t next = (i + 1) % kAround, a = 1 + i, b = 1 + next, c = a + kAround, d = b + kAround;
    mesh->indices.insert(mesh->indices.end(), {0, a, b, a, c, b, b, c, d});
  }
  mesh->parts = {{0, uint32_t(mesh->indices.size())}};
  mesh->findBounds();
  return mesh;
}

std::string point(const std::string& name, Vec3 at) {
  std::ostringstream text;
  text << "<Object name=\"" << name << "\" position=\"" << at.x << ' ' << at.y << ' ' << at.z << "\"/>\n";
  return text.str();
}

// Each part is a node of its own.
Model modelOf(const Car& car) {
  Model model;
  const auto add = [&](const char* name, MeshPtr mesh, Vec3 at, Color color) {
    model.nodes.push_back(
        {.name = name, .position = at, .mesh = std::move(mesh), .materials = {int(model.materials.size())}});
    model.materials.push_back({.name = name, .shader = "Diffuse", .color = color});
  };
  add("paint", paintedBody(car), Vec3(0), car.paint);
  add("fittings", fittings(car), Vec3(0), Color(1));
  const MeshPtr round = wheel();
  for (const auto& [name, side, end] :
       {std::tuple("wLF", -1.f, 1.f), {"wRF", 1.f, 1.f}, {"wLR", -1.f, -1.f}, {"wRR", 1.f, -1.f}})
    add(name, round, {12.2f * side, kWheel, axle(car) * end}, Color(1));
  return model;
}

const Adds cars([](Workshop& shop) {
  const auto add = [&](int part, const Car& car) {
    shop.addPack(AssetKind::Part, part, [car](AssetPack& pack) { makeCar(pack, car); });
  };
  add(3898, {.paint = {0.95f, 0.42f, 0.38f, 1}});
  add(3899, {.length = 62, .rows = 2, .hasPet = true, .paint = {0.45f, 0.78f, 0.72f, 1}});
  add(3900, {.length = 54, .isFast = true, .paint = {0.36f, 0.5f, 0.95f, 1}});
});

}  // namespace

void makeCar(AssetPack& pack, const Car& car) {
  constexpr float kSitting = 5.5f, kCushion = 8.2f, kBeside = 22;  // the first: how far the pose lifts people
  pack.add(modelOf(car));
  pack.add(content::modelOf(shadow(car), "mesh", {.name = "shadow", .shader = "Transparent/Diffuse"}),
           "shadow");
  std::string points, joins, seats;
  for (int row = 0; row < car.rows; ++row)
    for (const float side : {-1.f, 1.f}) {
      const std::string number = std::to_string(row * 2 + (side > 0));
      const float z = rowAt(car, row);
      points += point("seat" + number, {kSide * side, kCushion - kSitting, z}) +
                point("join" + number, {kBeside * side, 0, z});
      seats += (seats.empty() ? "seat" : ", seat") + number;
      joins += (joins.empty() ? "join" : ", join") + number;
    }
  if (car.hasPet) points += point("pet", {0, 14, 6 - frontOf(car)});
  const auto part = [&](const std::string& name) {
    return "<Model file=\"" + pack.id() + "\" node=\"" + name + "\" name=\"" + name + "\"/>\n";
  };
  pack.setTemplate(
      "<Object name=\"" + pack.id() + "\">\n" +
      R"(<CarObj body="body" paintbody="body/paint" shadow="shadow" wLF="wLF" wRF="wRF" wLR="wLR" wRR="wRR")" +
      " listPosJoin=\"" + joins + "\" listPosSeat=\"" + seats + "\" listPosPet=\"" +
      (car.hasPet ? "pet" : "") + "\"/>\n<Object name=\"body\">" + part("fittings") + part("paint") +
      "</Object>\n" + R"(<Model file="shadow" name="shadow" position="0 1 0"/>)" + part("wLF") + part("wRF") +
      part("wLR") + part("wRR") + points + "</Object>");
}

}  // namespace content
