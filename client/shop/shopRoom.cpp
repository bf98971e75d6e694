#include "client/shop/shopRoom.h"

#include "client/characters/Mirel.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/Borrowed.h"
#include "client/world/Figure.h"
#include "client/world/MapLoader.h"
#include "client/world/borrow.h"
#include "client/world/loadingView.h"

void borrowShopRoom(Borrowed& by, int shop) {
  DynamicObjects::gI().clearListDynamicObj();
  MapLoader::gI().shopType = shop;
  borrowStage(by, CameraPlayer::Type_Shop);
  by.onReturn([] { MapLoader::gI().shopType = 0; });
  hidePeople(by);
  // What is paid is seen over the own head: that stands where the figure does.
  placeOwn(kStage);
}

std::unique_ptr<Figure> standOnStage(std::unique_ptr<Mirel> who) {
  return std::make_unique<Figure>(std::move(who), kStage, kTowardsCamera);
}
