/*
 * Keeps a renderer's materials and enters it in the shared list of enabled ones. own_ runs beside
 * materials_ and marks private copies, so material() copies a shared one just once and setColor()
 * works on that copy. Each listed renderer knows its place_, so leaving needs no search.
 */
#include "engine/render/Renderer.h"

#include "engine/core/Singles.h"

namespace engine {

MaterialPtr Renderer::sharedMaterial(size_t index) const {
  return index < materials_.size() ? materials_[index] : nullptr;
}

MaterialPtr Renderer::materialFor(size_t part) const {
  return materials_.empty() ? nullptr : materials_[std::min(part, materials_.size() - 1)];
}

void Renderer::setMaterials(const std::vector<MaterialPtr>& materials) {
  materials_ = materials;
  own_.assign(materials.size(), false);
}

void Renderer::setMaterial(MaterialPtr material, size_t index) {
  // Places skipped over hold null, for which material() returns null.
  if (index >= materials_.size()) materials_.resize(index + 1);
  own_.resize(materials_.size());
  materials_[index] = std::move(material);
  own_[index] = false;
}

Material* Renderer::material(size_t index) {
  if (index >= materials_.size() || !materials_[index]) return nullptr;
  if (!own_[index]) {
    materials_[index] = std::make_shared<Material>(*materials_[index]);
    own_[index] = true;
  }
  return materials_[index].get();
}

void Renderer::setColor(Color color) {
  if (Material* own = material()) own->set("_Color", color);
}

void Renderer::becameEnabled() {
  auto& all = single<Renderers>().all_;
  place_ = all.size();
  all.push_back(this);
}

void Renderer::becameDisabled() {
  auto* renderers = singleIfMade<Renderers>();
  if (!renderers) return;  // at the very end it may be gone first
  auto& all = renderers->all_;
  // The last one fills the gap and learns its new place: A B C without A becomes C B.
  all[place_] = all.back();
  all[place_]->place_ = place_;
  all.pop_back();
}

float largestScale(const Mat4& matrix) {
  // Compares squared lengths, to take one root at the end; the result is at least 1e-6.
  float largest = 1e-12f;
  for (int i = 0; i < 3; ++i) largest = std::max(largest, glm::dot(Vec3(matrix[i]), Vec3(matrix[i])));
  return std::sqrt(largest);
}

Bounds transformed(const Bounds& bounds, const Mat4& matrix) {
  Vec3 center = Vec3(matrix * Vec4(bounds.center(), 1)), half = bounds.size() * 0.5f;
  // Absolute values add up the farthest corner: half sizes of 1, turned 45 degrees about z, reach
  // 1.41 along x.
  Vec3 reach = glm::abs(Vec3(matrix[0])) * half.x + glm::abs(Vec3(matrix[1])) * half.y +
               glm::abs(Vec3(matrix[2])) * half.z;
  return {center - reach, center + reach};
}

}  // namespace engine
