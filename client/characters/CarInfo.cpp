#include "client/characters/CarInfo.h"

#include "client/base/myReader.h"
#include "client/data/CarStyleTable.h"
#include "client/data/GameData.h"

CarInfo CarInfo::read(myReader& in) {
  CarInfo car;
  const int16_t id = in.ReadShort();
  if (id <= 0) return car;
  car.idCar = id;
  car.idDecal = in.ReadShort();
  car.color = in.ReadInt();
  const auto decal = GameData::gI().carStyles->getPart_Car(car.idDecal, ItemPart::XE_HOI_DECAL);
  if (decal) car.idDecal = decal->idImgDecalCar;
  return car;
}

void CarInfo::change(const CarInfo& to) {
  if (to.idCar != -1) idCar = to.idCar;
  if (to.color != -1) color = to.color;
  if (to.idDecal != -1) idDecal = to.idDecal;
}
