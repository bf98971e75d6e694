#include "client/home/FarmService.h"

#include "client/net/Session.h"

FarmService::FarmService() : FarmService(Session::Game()) {}

void FarmService::getInfoHouse(int area, int32_t IDUser) {
  initSub(GET_INFO_HOUSE, area).writeInt(IDUser).writeTouch().send();
}
