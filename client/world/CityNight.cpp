/*
 * On the first call for a map, gathers the materials of its parts into one list, then writes the
 * given opacity to that list whenever the value changes. Meshes with the same shader and texture,
 * far_view ones aside, are put on a common material on the way. The sea is kept apart, because its
 * colour follows the ambient light and is written even when the value stays the same.
 */
#include "client/world/CityNight.h"

#include "client/base/maps.h"
#include "client/sky/SkyBox.h"
#include "client/world/Load.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"

using namespace engine;

void CityNight::updateChangeCityMap(float index) {
  const auto& map = Load::gI().mapObject;
  if (!map || maps::isHome(Load::gI().mapCurrent)) return;
  surroundings().night = index;
  if (map_ != map) gather(*map);
  if (nuocBien_) {
    const Color light = surroundings().ambientColor;
    nuocBien_->set("_Color", Color(light.r, light.g, light.b, index));
  }
  // gather sets shown_ to -1, outside 0 to 1, so a new map's materials are written at least once.
  if (index == std::exchange(shown_, index)) return;
  for (const MaterialPtr& each : blend_) {
    Color color = each->color();
    color.a = index;
    each->set("_Color", color);
  }
}

void CityNight::gather(Object& map) {
  map_ = map;
  blend_.clear();
  shown_ = -1;
  if (SkyBox* const sky = SkyBox::current()) sky->resetSkyBox();
  std::vector<MaterialPtr> shared;
  for (const char* part : {"nha", "duong", "cay", "WaitRoomCollider"})
    if (Object* const found = map.find(part)) share(*found, shared);
  const auto materialOf = [&](const char* path) -> MaterialPtr {
    Object* const water = map.find(path);
    const auto* const renderer = water ? water->get<Renderer>() : nullptr;
    return renderer ? renderer->sharedMaterial() : nullptr;
  };
  if (auto river = materialOf("nuoc_ani/songbien")) blend_.push_back(std::move(river));
  nuocBien_ = materialOf("nuoc_ani/nuoc_bien");
}

void CityNight::share(Object& part, std::vector<MaterialPtr>& shared) {
  for (MeshRenderer* each : part.getBelow<MeshRenderer>()) {
    const MaterialPtr own = each->sharedMaterial();
    if (!own) continue;
    // Nothing but shader and texture is compared: the first material met stands for its equals,
    // whose other settings are dropped.
    const auto same = std::ranges::find_if(shared, [&](const MaterialPtr& known) {
      return known->shader() == own->shader() && known->texture() == own->texture();
    });
    if (each->object().name.find("far_view") != std::string::npos) {
      blend_.push_back(own);  // pictures of their own
    } else if (same == shared.end()) {
      blend_.push_back(shared.emplace_back(own));
    } else {
      each->setMaterial(*same);
    }
  }
}
