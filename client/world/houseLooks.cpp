/*
 * Lays loaded pictures on the walls and floors of a house's rooms. setDataMapHouse() is meant to
 * be repeated: each call covers what is ready and tells whether a picture is still on its way. The
 * look that came with the map is kept in the material itself, so a covering of 0 can bring it back
 * without other records.
 */
#include "client/world/houseLooks.h"

#include "client/data/MyAsset.h"
#include "client/data/tables/IconTables.h"
#include "client/world/Load.h"
#include "engine/render/Renderer.h"

using namespace engine;

TexturePtr loadTextureHouse(int IDImg) {
  TexturePtr texture = IconTables::getTextureParAsset(IDImg)->GetTexture();
  if (texture) texture->repeat = texture->mipmaps = true;  // a wall is longer than its pattern
  return texture;
}

static Object* partOf(const char* kind, int room) {
  const auto& map = Load::gI().mapObject;
  // A missing map, kind or room gives null, which the callers turn into false.
  Object* const all = map ? map->find(kind) : nullptr;
  return all ? all->find(std::to_string(room + 1)) : nullptr;
}

static bool cover(const std::vector<Renderer*>& surfaces, int covering) {
  constexpr const char *kShown = "_MainTex", *kFirst = "_FirstTex";
  const TexturePtr texture = covering > 0 ? loadTextureHouse(covering) : nullptr;
  // Checked before the loop, so that a picture which isn't there yet leaves all the pieces as they
  // were.
  if (surfaces.empty() || (covering > 0 && !texture)) return false;
  for (Renderer* each : surfaces) {
    Material* const material = each->material();
    if (!material) continue;
    // Saved just once: at a second covering the shown picture is the first covering, and saving
    // that would lose the map's own.
    if (!material->picture(kFirst)) material->set(kFirst, material->texture(kShown));
    material->set(kShown, covering > 0 ? texture : material->texture(kFirst));
  }
  return true;
}

// They are of several pieces.
bool coverWalls(int room, int covering) {
  const Object* const walls = partOf("tuongObj", room);
  return walls && cover(walls->getBelow<Renderer>(), covering);
}

bool coverFloor(int room, int covering) {
  const Object* const floor = partOf("sanObj", room);
  auto* const surface = floor ? floor->get<Renderer>() : nullptr;
  return surface && cover({surface}, covering);
}

bool setDataRoomMapHouse(int room, Vec2 infoH) {
  // Worked out ahead of the return, where a floor that fails would otherwise skip the walls.
  const bool hasWalls = infoH.x > 0 && coverWalls(room, int(infoH.x));
  return infoH.y > 0 && coverFloor(room, int(infoH.y)) && hasWalls;
}

static bool isLoading(float covering) {
  // A picture that failed to load doesn't count as loading, or the caller would be told to ask
  // again without end.
  return covering > 0 && !loadTextureHouse(int(covering)) &&
         !IconTables::getTextureParAsset(int(covering))->error;
}

bool setDataMapHouse(const std::vector<Vec2>& infoHouse) {
  bool isDone = true;
  for (int room = 0; room < int(infoHouse.size()); ++room) {
    const Vec2 look = infoHouse[size_t(room)];
    // The result can't tell whether to ask again: a look of (12, 0) gives false even when its
    // walls are covered. isLoading() decides that instead.
    setDataRoomMapHouse(room, look);
    if (isLoading(look.x) || isLoading(look.y)) isDone = false;
  }
  return isDone;
}
