/*
 * Registers furniture models by id and writes each into its asset pack. The build function fills a
 * Furniture with shapes, parts, seats and points laid around the middle of its cells; write then
 * shifts them all alike, so that the first cell's middle becomes the origin, and puts the
 * collider, markers and spots into the template beside the model. The free helpers draw the dark
 * spot, which write uses too, and a speech bubble.
 */
#include "content/home/Furniture.h"

#include <algorithm>
#include <cmath>

#include "content/models.h"
#include "content/xml.h"

using namespace engine;

namespace content {

void Furniture::add(Workshop& shop, int id, int width, int depth, std::function<void(Furniture&)> build) {
  shop.addPack(AssetKind::HouseModel, id, [=, build = std::move(build)](AssetPack& pack) {
    Furniture made;
    build(made);
    made.write(pack, width, depth);
  });
}

std::string spotBelow(Vec3 at, Vec2 size, float yaw) {
  return xml(
      R"(<SpriteRenderer name="shadow" sprite="Particle/spot" pixelsPerUnit="64" lies="true" position="{}" rotation="90 {} 0" scale="{} 1"><material shader="Mirel/AlphaNoLight" texture="Particle/spot" color="#1c163ac0"/></SpriteRenderer>)",
      at, yaw, size);
}

Vec3 addBubble(Sculptor& it, Vec3 over, float radius) {
  constexpr float kTip = 1.7f, kEdge = 0.12f;
  const Vec3 middle = over + Vec3(0, kTip * radius, 0);
  for (const auto& [color, wide] :
       {std::pair(Color(1.2f, 1.2f, 1.2f, 1), 1.f), {Color(0.55f, 0.5f, 0.72f, 1), 1 + kEdge}})
    it.paint(shining(color)).surface(18, 14, [&, wide = wide](float u, float v) {
      // b runs from 0 at the top to pi at the tip, and low is above 0 only in the lower half. Its
      // sixth power keeps the tail thin: at the very bottom, with wide 1, the height is -1 - 0.7 =
      // -1.7 radii from the middle, which is `over`.
      const float a = u * kTurn, b = v * glm::pi<float>(), low = std::max(-std::cos(b), 0.f),
                  out = radius * wide * std::sin(b);
      return middle + Vec3(std::sin(a) * out, radius * (wide * std::cos(b) - (kTip - 1) * std::pow(low, 6.f)),
                           std::cos(a) * out);
    });
  return middle;
}

void Furniture::write(AssetPack& pack, int width, int depth) {
  // A thing stands at the middle of its first cell; the others lie towards -x and +z.
  const Vec3 middle(float(1 - width) * kCell / 2, 0, float(depth - 1) * kCell / 2);
  constexpr int kFirstOfYard = 1000;
  const bool takesLight = std::stoi(pack.id()) >= kFirstOfYard;
  Model model;
  Bounds bounds;
  const auto addMesh = [&](const std::string& name, Sculptor& from) {
    const MeshPtr mesh = from.finish();
    if (mesh->positions.empty()) return;
    for (Vec3& each : mesh->positions) each += middle;
    mesh->findBounds();
    if (!takesLight) lightUp(*mesh);
    // The first mesh replaces the default bounds, so that these add nothing to the collider. The
    // test works only while the node is not yet pushed.
    if (model.nodes.empty()) bounds = mesh->bounds;
    bounds.add(mesh->bounds);
    Model one =
        modelOf(mesh, name, {.name = "paint", .shader = takesLight ? "Diffuse" : "Mirel/DefaultNoLight"});
    if (model.materials.empty()) model.materials = one.materials;
    model.nodes.push_back(std::move(one.nodes.front()));
  };
  addMesh("mesh", shape);
  for (auto& [name, part] : parts_) addMesh(name, part);
  pack.add(model);

  std::string all;
  if (isSolid) all += xml(R"(<BoxCollider center="{}" size="{}"/>)", bounds.center(), bounds.size());
  for (size_t i = 0; i < seats_.size(); ++i)
    all += xml(R"(<Object name="posS{}" position="{}" rotation="0 {} 0"/>)", i, seats_[i].place + middle,
               seats_[i].yaw);
  for (auto& [name, place] : points_)
    all += xml(R"(<Object name="{}" position="{}"/>)", name, place + middle);
  // The clip names just the main mesh, and its last key equals the first, so the loop has no jump.
  if (floats)
    all +=
        R"(<Animation><clip name="idle" wrap="loop"><position object="mesh" keys="0 0 0 0, 0.4 0 0.35 0, 0.8 0 0.9 0, 1.2 0 1.1 0, 1.6 0 0.9 0, 2 0 0.35 0, 2.4 0 0 0"/></clip></Animation>)";
  for (const auto& [at, size] : spots) all += spotBelow(middle + Vec3(at.x, 0.5f, at.y), size);
  pack.setTemplate(xml(R"(<Model file="{}" name="{}">{}</Model>)", pack.id(), pack.id(), all));
}

}  // namespace content
