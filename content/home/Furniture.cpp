#include "content/home/Furniture.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "content/models.h"

using namespace engine;

namespace content {

void Furniture::add(Workshop& shop, int id, int width, int depth, std::function<void(Furniture&)> build) {
  shop.addPack(AssetKind::HouseModel, id, [=, build = std::move(build)](AssetPack& pack) {
    Furniture made;
    build(made);
    made.write(pack, width, depth);
  });
}

static std::string words(Vec3 v) {
  std::ostringstream text;
  text << v.x << ' ' << v.y << ' ' << v.z;
  return text.str();
}

std::string spotBelow(Vec3 at, Vec2 size, float yaw) {
  std::ostringstream xml;
  xml << R"(<SpriteRenderer name="shadow" sprite="Particle/spot" pixelsPerUnit="64" lies="true" position=")"
      << words(at) << "\" rotation=\"90 " << yaw << " 0\" scale=\"" << size.x << ' ' << size.y << " 1\">"
      << R"(<material shader="Mirel/AlphaNoLight" texture="Particle/spot" color="#1c163ac0"/></SpriteRenderer>)";
  return xml.str();
}

Vec3 addBubble(Sculptor& it, Vec3 over, float radius) {
  constexpr float kTip = 1.7f, kEdge = 0.12f;
  const Vec3 middle = over + Vec3(0, kTip * radius, 0);
  for (const auto& [color, wide] :
       {std::pair(Color(1.2f, 1.2f, 1.2f, 1), 1.f), {Color(0.55f, 0.5f, 0.72f, 1), 1 + kEdge}})
    it.paint(shining(color)).surface(18, 14, [&, wide = wide](float u, float v) {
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
  Bounds bounds{middle, middle};
  const auto addMesh = [&](const std::string& name, Sculptor& from) {
    const MeshPtr mesh = from.finish();
    if (mesh->positions.empty()) return;
    for (Vec3& each : mesh->positions) each += middle;
    mesh->findBounds();
    if (!takesLight) lightUp(*mesh);
    bounds.add(mesh->bounds);
    Model one =
        modelOf(mesh, name, {.name = "paint", .shader = takesLight ? "Diffuse" : "Mirel/DefaultNoLight"});
    if (model.materials.empty()) model.materials = one.materials;
    model.nodes.push_back(std::move(one.nodes.front()));
  };
  addMesh("mesh", shape);
  for (auto& [name, part] : parts_) addMesh(name, part);
  pack.add(model);

  std::ostringstream xml;
  xml << "<Model file=\"" << pack.id() << "\" name=\"" << pack.id() << "\">";
  if (isSolid)  // a tap reads name and tag of what it hits, so the box is the top's own
    xml << "<BoxCollider center=\"" << words(bounds.center()) << "\" size=\"" << words(bounds.size())
        << "\"/>";
  for (size_t i = 0; i < seats_.size(); ++i)
    xml << "<Object name=\"posS" << i << "\" position=\"" << words(seats_[i].place + middle)
        << "\" rotation=\"0 " << seats_[i].yaw << " 0\"/>";
  for (auto& [name, place] : points_)
    xml << "<Object name=\"" << name << "\" position=\"" << words(place + middle) << "\"/>";
  for (const auto& [at, size] : spots) xml << spotBelow(middle + Vec3(at.x, 0.5f, at.y), size);
  xml << "</Model>";
  pack.setTemplate(xml.str());
}

}  // namespace content
