/*
 * Builds materials from template elements, whether they stand inside a template or are the root of
 * a file of their own; both take the same path through Value<MaterialPtr>::read. Short attributes
 * are applied first and the "set" elements after them, so a "set" wins where both name the same
 * property.
 */
#include "engine/render/readMaterial.h"

#include "engine/core/Object.h"
#include "engine/templates/TemplateFile.h"

namespace engine {

namespace {
// One "set" element. Color and number are optional so that a given 0 differs from none.
struct Setting {
  std::string name;
  std::optional<Color> color;
  std::optional<float> number;
  TexturePtr texture;
  Vec2 tiling{1}, offset{0};
};
}  // namespace

// On surfaces textures mostly repeat, and are seen from afar.
static TexturePtr surfaceTexture(const Reader& element, std::string_view name) {
  auto texture = element.get<TexturePtr>(name, nullptr);
  if (!texture) return texture;
  // Both flags belong to the texture and not to the material, so they hold for whoever shares it.
  texture->repeat = element.get<bool>("repeat", true);
  texture->mipmaps = true;
  return texture;
}

// Must stand before the first use of a list of Settings below, as a specialization has to be
// declared before it is needed.
template <>
struct Value<Setting> {
  static Setting read(const Reader& element) {
    Setting setting;
    setting.name = element.get<std::string>("name");
    if (element.has("color")) setting.color = element.get<Color>("color");
    if (element.has("number")) setting.number = element.get<float>("number");
    setting.texture = surfaceTexture(element, "texture");
    setting.tiling = element.get<Vec2>("tiling", Vec2(1));
    setting.offset = element.get<Vec2>("offset", Vec2(0));
    return setting;
  }
};

MaterialPtr Value<MaterialPtr>::read(const Reader& element) {
  auto material = std::make_shared<Material>(element.get<std::string>("shader", "Diffuse"));
  // Only what the element names is set; the rest stays as the Material was constructed.
  if (element.has("color")) material->set("_Color", element.get<Color>("color"));
  if (element.has("color2")) material->set("_Color2", element.get<Color>("color2"));
  if (element.has("tint")) material->set("_TintColor", element.get<Color>("tint"));
  if (element.has("texture")) material->set("_MainTex", surfaceTexture(element, "texture"));
  if (element.has("tiling")) material->setTiling(element.get<Vec2>("tiling"));
  if (element.has("offset")) material->setOffset(element.get<Vec2>("offset"));
  for (auto& each : element.get<std::vector<Setting>>("set")) {
    if (each.color) material->set(each.name, *each.color);
    if (each.number) material->set(each.name, *each.number);
    // Tiling and offset of a "set" count only together with its texture.
    if (!each.texture) continue;
    material->set(each.name, each.texture);
    material->setTiling(each.tiling, each.name);
    material->setOffset(each.offset, each.name);
  }
  return material;
}

MaterialPtr Loader<Material>::load(Library& library, const std::string& path) {
  auto bytes = library.file(path, {".xml"});
  if (!bytes) return nullptr;
  // The reader points into this file's document, so the file has to live until the material is
  // read.
  TemplateFile file(library, path + ".xml", *bytes);
  auto root = file.document.document_element();
  return Value<MaterialPtr>::read(Reader(file, root.internal_object(), scene().prototypes()));
}

}  // namespace engine
