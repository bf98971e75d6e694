#include "client/home/FarmService.h"

#include "client/characters/Mirel.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/net/Cmd_Message.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"

// What a request is about, and what happens to it.
enum { TREE = 3, ITEM_OUTSIDE, STORE_OUTSIDE, ITEM_INSIDE, STORE_INSIDE, STABLE };
enum { BUY = 1, SELL, MOVE, GIFT, COVER };                                // things
enum { PLANT = 1, HARVEST, MOVE_PLOT, BUY_PLOT = 5, PLUS = 7 };           // plots
enum { PRODUCTS = 1, ITEMS, SELL_PRODUCTS, PUT, TAKE, CAPACITY, SPACE };  // storage
enum { BUY_PET = 1, FEED, HARVEST_PETS, HEAL, BUY_FOOD = 6 };             // stables

static Request& writePlace(Request& request, int x, int y, int dir) {
  return request.writeShort(x).writeShort(y).writeShort(dir);
}
static Request& writeStored(Request& request, FarmService::Stored type, int ID) {
  request.writeByte(type);
  return type == FarmService::PLOT ? request.writeByte(ID) : request.writeShort(ID);
}

FarmService::FarmService() : FarmService(Session::Game()) {}

Request FarmService::init(int kind, int action) {
  return std::move(initSub(Cmd::SUB_FARM, kind).writeByte(action));
}

bool FarmService::getInfoHouse(int area, int32_t IDUser) {
  if (auto& own = Canvas::gI().mirel; own && !own->clearActionBeforeChangeMap()) return false;
  initSub(Cmd::GET_INFO_HOUSE, area).writeInt(IDUser).writeTouch().send();
  return true;
}

// --- Things

Request FarmService::initItem(int action, int KindInOut) {
  return init(KindInOut == HouseItemInfo::KIND_OUTSIDE ? ITEM_OUTSIDE : ITEM_INSIDE, action);
}

void FarmService::buyItem(int ID, int X, int Y, int Dir, int KindInOut) {
  writePlace(initItem(BUY, KindInOut).writeShort(ID), X, Y, Dir).costs().send();
}
void FarmService::giftItem(int ID, int X, int Y, int Dir, int KindInOut) {
  writePlace(initItem(GIFT, KindInOut).writeShort(ID), X, Y, Dir).costs().send();
}
void FarmService::moveItem(int ID, int X, int Y, int Dir, int KindInOut) {
  writePlace(initItem(MOVE, KindInOut).writeShort(ID), X, Y, Dir).send();
}
void FarmService::SellItem(int ID, int KindInOut, bool InventOrOut) {
  initItem(SELL, KindInOut).writeShort(ID).writeByte(InventOrOut).send();
}
void FarmService::buyWallFloor(int ID, int roomID) {
  init(ITEM_INSIDE, COVER).writeShort(ID).writeByte(roomID).costs().send();
}

// --- Plots and plants

void FarmService::plantTree(int IDCell, int idTree) {
  init(TREE, PLANT).writeByte(IDCell).writeByte(idTree).writeTouch().costs().send();
}
void FarmService::clearTree(int IDCell) { plantTree(IDCell, -1); }
void FarmService::harvestTree(int IDCell) { init(TREE, HARVEST).writeByte(IDCell).writeTouch().send(); }
void FarmService::moveTree(int ID, int X, int Y, int Dir) {
  writePlace(init(TREE, MOVE_PLOT).writeByte(ID), X, Y, Dir).writeTouch().send();
}
void FarmService::buyCellFarm(int X, int Y, int Dir) {
  Request request = init(TREE, BUY_PLOT);
  writePlace(request, X, Y, Dir).writeTouch().costs().send();
}
void FarmService::plusTree(int step, int IDCell) {
  init(TREE, PLUS).writeByte(step).writeByte(IDCell).writeTouch().opens(step == 0).costs(step != 0).send();
}

// --- Storage

void FarmService::getStoreItemInSide() { init(STORE_INSIDE, ITEMS).send(); }
void FarmService::getStoreItemOutSide() { init(STORE_OUTSIDE, ITEMS).send(); }
void FarmService::putItemToStoreInSide(int ID) { init(STORE_INSIDE, PUT).writeShort(ID).send(); }
void FarmService::putItemToStoreOutSide(Stored type, int ID) {
  Request request = init(STORE_OUTSIDE, PUT);
  writeStored(request, type, ID).send();
}
void FarmService::getItemInStoreInSide(int ID, int x, int y, int dir) {
  writePlace(init(STORE_INSIDE, TAKE).writeShort(ID), x, y, dir).send();
}
void FarmService::getItemInStoreOutSide(Stored type, int ID, int x, int y, int dir) {
  Request request = init(STORE_OUTSIDE, TAKE);
  writePlace(writeStored(request, type, ID), x, y, dir).send();
}
void FarmService::requestStoreInfoSpaceInSide() { init(STORE_INSIDE, SPACE).send(); }
void FarmService::requestStoreInfoSpaceOutSide() { init(STORE_OUTSIDE, SPACE).send(); }
void FarmService::getStoreProduct() { init(STORE_OUTSIDE, PRODUCTS).send(); }

void FarmService::sellProduct(std::span<const Product> listProductSell) {
  if (listProductSell.empty()) return;
  Request request = init(STORE_OUTSIDE, SELL_PRODUCTS);
  request.writeByte(int(listProductSell.size()));
  for (const Product& each : listProductSell) request.writeShort(each.ID).writeInt(each.count);
  request.send();
}
void FarmService::requestPriceFarmCapacity(int step) {
  init(STORE_OUTSIDE, CAPACITY).writeByte(step).opens(step == 0).costs(step != 0).send();
}

// --- Animals

void FarmService::Stable_BuyStablePet(int IDparent) {
  init(STABLE, BUY_PET).writeShort(IDparent).writeTouch().costs().send();
}
void FarmService::Stable_Addfood(int IDparent, int IDpet) {
  init(STABLE, FEED).writeShort(IDparent).writeShort(IDpet).writeTouch().costs().send();
}
void FarmService::Stable_Harvest(int IDparent, int IDpet) {
  init(STABLE, HARVEST_PETS).writeShort(IDparent).writeShort(IDpet).writeTouch().send();
}
void FarmService::Stable_Heal(int step, int IDparent, int IDpet) {
  init(STABLE, HEAL)
      .writeByte(step)
      .writeShort(IDparent)
      .writeShort(IDpet)
      .writeTouch()
      .opens(step == 0)
      .costs(step != 0)
      .send();
}
void FarmService::Stable_BuyFood(int IDfood, int count) {
  init(STABLE, BUY_FOOD).writeShort(IDfood).writeShort(count).writeTouch().costs().send();
}
