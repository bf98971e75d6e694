#include "client/world/houseLooks.h"

#include "client/data/IconTables.h"
#include "client/data/MyAsset.h"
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
  Object* const all = map ? map->find(kind) : nullptr;
  return all ? all->find(std::to_string(room + 1)) : nullptr;
}

static void cover(Renderer& surface, const TexturePtr& covering) {
  if (Material* const material = surface.material()) material->set("_MainTex", covering);
}

// Walls are of several pieces.
static bool coverWalls(int room, int covering) {
  Object* const walls = covering > 0 ? partOf("tuongObj", room) : nullptr;
  const TexturePtr texture = walls ? loadTextureHouse(covering) : nullptr;
  if (!texture) return false;
  for (Renderer* each : walls->getBelow<Renderer>()) cover(*each, texture);
  return true;
}

static bool coverFloor(int room, int covering) {
  Object* const floor = covering > 0 ? partOf("sanObj", room) : nullptr;
  const TexturePtr texture = floor ? loadTextureHouse(covering) : nullptr;
  if (!texture || !floor->get<Renderer>()) return false;
  cover(*floor->get<Renderer>(), texture);
  return true;
}

bool setDataRoomMapHouse(int room, Vec2 infoH) {
  const bool hasWalls = coverWalls(room, int(infoH.x));
  return coverFloor(room, int(infoH.y)) && hasWalls;
}

static bool isLoading(float covering) {
  return covering > 0 && !loadTextureHouse(int(covering)) &&
         !IconTables::getTextureParAsset(int(covering))->error;
}

bool setDataMapHouse(const std::vector<Vec2>& infoHouse) {
  bool isDone = true;
  for (int room = 0; room < int(infoHouse.size()); ++room) {
    const Vec2 look = infoHouse[size_t(room)];
    setDataRoomMapHouse(room, look);
    if (isLoading(look.x) || isLoading(look.y)) isDone = false;
  }
  return isDone;
}
