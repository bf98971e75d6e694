/*
 * Writes the requests about cars, getting in or out and buying paint, all as kinds of MIREL_CAR.
 */
#include "client/cars/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

using engine::Vec3;

void GlobalService::SetActionInCar(bool isOut, int carId, int seat, Vec3 pos, int angle) {
  initSub(Cmd::MIREL_CAR, carKinds::InOrOut)
      .writeByte(isOut ? CAR_OUT : CAR_IN)
      .writeInt(carId)
      .writeByte(seat)
      .writeShort3(pos)
      .writeShort(angle)
      .send();
}

void GlobalService::DoBuyModCar(int type, int idItem) {
  Request request = initSub(Cmd::MIREL_CAR, type);
  // A decal's id is written as a short, a colour's as an int, so the type decides the length.
  type == TYPE_CAR_BUY_DECAL ? request.writeShort(idItem) : request.writeInt(idItem);
  request.costs().send();
}
