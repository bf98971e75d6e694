/*
 * Hands ModelShower the function that gives an object the renderer for one node of a model. It
 * picks the kind of renderer by bones and blend shapes; addRenderer then attaches it and fills in
 * mesh and materials, which materialOf makes on first use and keeps in the model for later nodes.
 */
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/templates/ModelShower.h"

namespace engine {

// The first flag that holds wins: a lit material that is both blended and double-sided gets
// Transparent/Diffuse, and an unlit one ignores doubleSided.
static const char* shaderFor(const Model::Material& material) {
  if (material.unlit)
    return material.blended  ? "Mirel/AlphaNoLight"
           : material.cutOut ? "Mirel/MirelTreeNoLight"
                             : "Mirel/DefaultNoLight";
  return material.blended       ? "Transparent/Diffuse"
         : material.cutOut      ? "CutOut"
         : material.doubleSided ? "TwoSided"
                                : "Diffuse";
}

// All that is made from one model shares its materials.
static MaterialPtr materialOf(const Model& model, int index) {
  // A negative index gets a new material that nothing shares; one past the end throws in at().
  if (index < 0) return std::make_shared<Material>();
  const Model::Material& from = model.materials.at(size_t(index));
  if (!from.shown) {
    auto material = std::make_shared<Material>(from.shader.empty() ? shaderFor(from) : from.shader);
    material->set("_Color", from.color);
    if (from.texture) material->set("_MainTex", from.texture);
    from.shown = material;
  }
  // The cast is unchecked, so shown must hold nothing but a Material.
  return std::static_pointer_cast<Material>(from.shown);
}

template <class T>
static T& addRenderer(Object& object, const Model& model, const Model::Node& node) {
  auto made = newComponent<T>();
  T& renderer = *made;
  object.attach(std::move(made));
  renderer.setMesh(node.mesh);
  std::vector<MaterialPtr> materials;
  for (int index : node.materials) materials.push_back(materialOf(model, index));
  renderer.setMaterials(materials);
  return renderer;
}

static const ModelShower shower([](Object& object, const Model& model, const Model::Node& node,
                                   std::vector<Ref<Object>> bones) {
  // Blend shapes need the kind of renderer that can bend, even without bones.
  if (bones.empty() && node.mesh->shapes.empty()) {
    addRenderer<MeshRenderer>(object, model, node);
    return;
  }
  auto& renderer = addRenderer<SkinnedRenderer>(object, model, node);
  renderer.setBones(bones);
  renderer.setShapeWeights(node.shapes);
});

}  // namespace engine
