/*
 * Carries a car's paint from a message to its material: read() fills the record, change() lays a
 * newer one over it, and paint() sets what is known, to be called again while it answers false.
 */
#include "client/characters/CarInfo.h"

#include "client/base/Res.h"
#include "client/base/myReader.h"
#include "client/data/GameData.h"
#include "client/data/MyImage.h"
#include "client/data/tables/CarStyleTable.h"
#include "client/data/tables/IconTables.h"
#include "engine/core/Object.h"
#include "engine/render/Renderer.h"

using namespace engine;

CarInfo CarInfo::read(myReader& in) {
  CarInfo car;
  const int16_t id = in.ReadShort();
  // Color and decal stay unread here, so they may follow only a positive id.
  if (id <= 0) return car;
  car.idCar = id;
  car.idDecal = in.ReadShort();
  car.color = in.ReadInt();
  // The id just read is looked up as an item; its picture's id replaces it if found, else it
  // stays.
  const auto decal = GameData::gI().carStyles->getPart_Car(car.idDecal, ItemPart::XE_HOI_DECAL);
  if (decal) car.idDecal = decal->idImgDecalCar;
  return car;
}

void CarInfo::change(const CarInfo& to) {
  // {5, red, 7} changed by {6, -1, 3} gives {6, -1, 3}, while {5, -1, 3} would leave the red.
  if (to.idCar != -1 && to.idCar != idCar) *this = {.idCar = to.idCar};  // another one, as it was made
  if (to.color != -1) color = to.color;
  if (to.idDecal != -1) idDecal = to.idDecal;
}

bool CarInfo::paint(const Object* painted) const {
  auto* const renderer = painted ? painted->get<Renderer>() : nullptr;
  Material* const material = renderer ? renderer->material() : nullptr;
  if (!material) return true;
  if (color != -1) material->set("_Color", Res::intToColor(color));
  if (idDecal == -1) return true;
  const auto decal = IconTables::getTexturePar(idDecal);
  if (decal) material->set("_MainTex2", decal->texture);
  return decal != nullptr;
}
