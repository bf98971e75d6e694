#pragma once
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/templates/Reader.h"

namespace engine {

// In a template, a material is the path of one, or an element of its own:
//
//   <material shader="Transparent/Diffuse" color="#ffffff80" texture="map/leaf"/>
//   <material shader="Water" texture="map/sea" tiling="4 4">
//     <set name="_BumpMap" texture="map/waves"/>  <set name="_Color2" color="#80c0ff"/>
//     <set name="_GlowIntensity" number="1.5"/>
//   </material>
//
// As a file of its own, "LineRender/Trail.xml" holds the same element.
template <>
struct Value<MaterialPtr> {
  static MaterialPtr parse(const Reader& reader, const std::string& path) {
    return reader.resource<Material>(path);
  }
  static MaterialPtr read(const Reader& element);
};

template <>
struct Loader<Material> {
  static MaterialPtr load(Library& library, const std::string& path);
};

// What every renderer has.
inline Field<Renderer> materialField() {
  return field("material", &Renderer::sharedMaterials, &Renderer::setMaterials);
}

}  // namespace engine
