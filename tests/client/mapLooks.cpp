/*
 * Checks what changes the materials of a loaded map: the coverings of a house's rooms and the
 * darkness of the city. The fixture puts an empty map into Load, and part() hangs named objects
 * with renderers under it. The results are read from the materials of those renderers.
 */
#include "client/base/Res.h"
#include "client/world/CityNight.h"
#include "client/world/Load.h"
#include "client/world/houseLooks.h"
#include "engine/core/Loop.h"
#include "engine/core/Pool.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/resources/images.h"
#include "tests/client/Device.h"

using namespace engine;

namespace {

struct MapLooks : Device {
  MapLooks() {
    Load::gI().mapObject = Object::make("map");
    Load::gI().mapCurrent = 15;
  }
  static Object& part(const std::string& path, const char* shader = "Diffuse", Color color = Color(1)) {
    // Walks down the path and makes just what is missing, so the door and the wall end up below
    // the same tuongObj/1.
    Object* at = Load::gI().mapObject.get();
    for (size_t from = 0, to; from < path.size(); from = to + 1) {
      to = std::min(path.find('/', from), path.size());
      const std::string name = path.substr(from, to - from);
      Object* const found = at->find(name);
      at = found ? found : &Object::make(name, at);
    }
    auto material = std::make_shared<Material>(shader);
    material->set("_Color", color);
    at->add<MeshRenderer>().setMaterial(std::move(material));
    return *at;
  }
  static float night(const Object& of) { return of.get<Renderer>()->sharedMaterial()->color().a; }
};

TEST_F(MapLooks, roomsGetTheirCoverings) {
  Object &door = part("tuongObj/1/door"), &wall = part("tuongObj/1/wall"), &floor = part("sanObj/1"),
         &other = part("sanObj/2");
  // Entry 0 belongs to the objects named 1. The zeros of the second entry leave sanObj/2 without a
  // covering.
  const std::vector<Vec2> looks{{501, 502}, {0, 0}};
  for (const char* id : {"501", "502"}) Res::WriteData(id, int8_t(14), encodePng(Image(4, 4)));
  // The call fails as long as the pictures are not there, so it is repeated below, for 20 frames
  // at most.
  EXPECT_FALSE(setDataMapHouse(looks)) << "they are on their way";
  pool().waitEachFrame(true);  // pictures are read beside the loop
  for (int frame = 0; frame < 20 && !setDataMapHouse(looks); ++frame) loop().runFrame(false);
  const auto covering = [](Object& of) { return of.get<Renderer>()->material()->texture(); };
  EXPECT_TRUE(covering(door) && covering(door) == covering(wall));
  EXPECT_TRUE(covering(floor) && covering(floor) != covering(wall));
  EXPECT_FALSE(covering(other));
  EXPECT_TRUE(setDataRoomMapHouse(0, {502, 501}));
  // 0 names no picture, and there is no room 7, so neither call can succeed.
  EXPECT_FALSE(setDataRoomMapHouse(0, {502, 0}));
  EXPECT_FALSE(setDataRoomMapHouse(7, {502, 501}));
}

TEST_F(MapLooks, theCityGetsDarkAndForgetsTheMapBefore) {
  Object &house = part("nha/a", "DayNight", {1, 0, 0, 0}), &next = part("nha/b", "DayNight"),
         &far = part("nha/far_view", "DayNight"), &road = part("duong", "Diffuse"),
         &sea = part("nuoc_ani/nuoc_bien", "Water");
  surroundings().ambientColor = {0.5f, 0.25f, 1, 1};
  CityNight::gI().updateChangeCityMap(0.5f);
  // part() gave each its own material; the update makes house and next share one, which is why
  // next is not looked at below.
  EXPECT_EQ(house.get<Renderer>()->sharedMaterial(), next.get<Renderer>()->sharedMaterial());
  EXPECT_NE(house.get<Renderer>()->sharedMaterial(), far.get<Renderer>()->sharedMaterial());
  for (const Object* each : {&house, &far, &road, &sea}) EXPECT_EQ(night(*each), 0.5f) << each->name;
  EXPECT_EQ(sea.get<Renderer>()->sharedMaterial()->color(), Color(0.5f, 0.25f, 1, 0.5f));

  Load::gI().mapObject->destroy();
  Load::gI().mapObject = Object::make("map");
  Object& tree = part("cay", "Diffuse");
  // The same 0.5 as before must still reach the new map, so neither the unchanged value nor
  // anything kept from the destroyed map may stop it.
  CityNight::gI().updateChangeCityMap(0.5f);
  EXPECT_EQ(night(tree), 0.5f);
}

}  // namespace
