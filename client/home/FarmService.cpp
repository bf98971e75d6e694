#include "client/home/FarmService.h"

#include "client/characters/Mirel.h"
#include "client/data/HouseItemTable.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"

FarmService::FarmService() : FarmService(Session::Game()) {}

void FarmService::getInfoHouse(int area, int32_t IDUser) {
  if (auto& own = Canvas::gI().mirel; own && !own->clearActionBeforeChangeMap()) return;
  initSub(GET_INFO_HOUSE, area).writeInt(IDUser).writeTouch().send();
}

void FarmService::moveItem(int ID, int X, int Y, int Dir, int KindInOut) {
  constexpr int kOutside = 4, kInside = 6, kMove = 3;
  initFarm(KindInOut == HouseItemInfo::KIND_OUTSIDE ? kOutside : kInside)
      .writeByte(kMove)
      .writeShort(ID)
      .writeShort(X)
      .writeShort(Y)
      .writeShort(Dir)
      .send();
}

void FarmService::getStoreItemInSide() { initFarm(7).writeByte(2).send(); }
void FarmService::getStoreItemOutSide() { initFarm(5).writeByte(2).send(); }
void FarmService::getStoreProduct() { initFarm(5).writeByte(1).send(); }

void FarmService::plusTree(int step, int IDCell) {
  initFarm(3).writeByte(7).writeByte(step).writeByte(IDCell).writeTouch().send();
}

void FarmService::requestPriceFarmCapacity(int step) { initFarm(5).writeByte(6).writeByte(step).send(); }

void FarmService::Stable_Heal(int step, int IDparent, int IDpet) {
  initFarm(8).writeByte(4).writeByte(step).writeShort(IDparent).writeShort(IDpet).writeTouch().send();
}

void FarmService::Stable_BuyFood(int IDfood, int count) {
  initFarm(8).writeByte(6).writeShort(IDfood).writeShort(count).writeTouch().send();
}
