#include "client/home/FarmService.h"

#include "client/net/Session.h"

FarmService::FarmService() : FarmService(Session::Game()) {}

void FarmService::getInfoHouse(int area, int32_t IDUser) {
  initSub(GET_INFO_HOUSE, area).writeInt(IDUser).writeTouch().send();
}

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
