/*
 * Builds each request of a home as one chain and sends it. init writes the kind and the action,
 * the method appends its fields in the order the message needs, and send ends the chain. Widths
 * belong to the format: plot numbers go as a byte, item and animal numbers as a short. Methods
 * with a step serve both halves of a deal: step 0 passes true to opens and false to costs, other
 * steps the reverse.
 */
#include "client/home/FarmService.h"

#include "client/characters/Mirel.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/farm/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"

// Three shorts, in this order wherever a place is sent. It returns the request it was given, so
// the chain can go on.
static Request& writePlace(Request& request, int x, int y, int dir) {
  return request.writeShort(x).writeShort(y).writeShort(dir);
}
static Request& writeStored(Request& request, FarmService::Stored type, int ID) {
  // The type goes first since it decides the width of the number: plot 3 takes two bytes in all,
  // item 3 takes three.
  request.writeByte(type);
  return type == FarmService::PLOT ? request.writeByte(ID) : request.writeShort(ID);
}

FarmService::FarmService() : FarmService(Session::Game()) {}

Request FarmService::init(int kind, int action) {
  // writeByte returns a reference to the temporary from initSub; the move carries the request into
  // the result before that temporary ends.
  return std::move(initSub(Cmd::SUB_FARM, kind).writeByte(action));
}

bool FarmService::getInfoHouse(int area, int32_t IDUser) {
  // Without an own character there is nothing to wait for, and the request goes out. If the
  // character can't stop yet, nothing is sent and the caller has to ask again.
  if (auto& own = Canvas::gI().mirel; own && !own->clearActionBeforeChangeMap()) return false;
  initSub(Cmd::GET_INFO_HOUSE, area).writeInt(IDUser).writeTouch().send();
  return true;
}

// --- Things

Request FarmService::initItem(int action, int KindInOut) {
  // A value other than KIND_OUTSIDE is taken as inside.
  return init(KindInOut == HouseItemInfo::KIND_OUTSIDE ? Cmd::ITEM_OUTSIDE_MSG : Cmd::ITEM_INSIDE_MSG,
              action);
}

void FarmService::buyItem(int ID, int X, int Y, int Dir, int KindInOut) {
  writePlace(initItem(Cmd::SUB_ITEM_BUY, KindInOut).writeShort(ID), X, Y, Dir).costs().send();
}
void FarmService::giftItem(int ID, int X, int Y, int Dir, int KindInOut) {
  writePlace(initItem(Cmd::SUB_ITEM_BUY_GIFT, KindInOut).writeShort(ID), X, Y, Dir).costs().send();
}
void FarmService::moveItem(int ID, int X, int Y, int Dir, int KindInOut) {
  writePlace(initItem(Cmd::SUB_ITEM_MOVE, KindInOut).writeShort(ID), X, Y, Dir).send();
}
void FarmService::SellItem(int ID, int KindInOut, bool InventOrOut) {
  initItem(Cmd::SUB_ITEM_SELL, KindInOut).writeShort(ID).writeByte(InventOrOut).send();
}
void FarmService::buyWallFloor(int ID, int roomID) {
  // Needs no place and no side, just the room; the kind is fixed to inside.
  init(Cmd::ITEM_INSIDE_MSG, Cmd::SUB_WALL_BUY).writeShort(ID).writeByte(roomID).costs().send();
}

// --- Plots and plants

void FarmService::plantTree(int IDCell, int idTree) {
  init(Cmd::TREE_MSG, Cmd::SUB_TREE_PLANT).writeByte(IDCell).writeByte(idTree).writeTouch().costs().send();
}
// Clearing is planting -1, so it also passes through costs, unlike harvesting.
void FarmService::clearTree(int IDCell) { plantTree(IDCell, -1); }
void FarmService::harvestTree(int IDCell) {
  init(Cmd::TREE_MSG, Cmd::SUB_TREE_HARVEST).writeByte(IDCell).writeTouch().send();
}
void FarmService::moveTree(int ID, int X, int Y, int Dir) {
  writePlace(init(Cmd::TREE_MSG, Cmd::SUB_TREE_MOVE).writeByte(ID), X, Y, Dir).writeTouch().send();
}
void FarmService::buyCellFarm(int X, int Y, int Dir) {
  // Named because writePlace takes a Request& and can't bind the temporary that init returns.
  // Where a write comes first, as in moveTree, its returned reference serves instead.
  Request request = init(Cmd::TREE_MSG, Cmd::SUB_TREE_BUY);
  writePlace(request, X, Y, Dir).writeTouch().costs().send();
}
void FarmService::plusTree(int step, int IDCell) {
  init(Cmd::TREE_MSG, Cmd::SUB_TREE_PLUS)
      .writeByte(step)
      .writeByte(IDCell)
      .writeTouch()
      .opens(step == 0)
      .costs(step != 0)
      .send();
}

// --- Storage

void FarmService::getStoreItemInSide() { init(Cmd::STORE_INSIDE_MSG, Cmd::SUB_GET_STORE_ITEM).send(); }
void FarmService::getStoreItemOutSide() { init(Cmd::STORE_OUTSIDE_MSG, Cmd::SUB_GET_STORE_ITEM).send(); }
void FarmService::putItemToStoreInSide(int ID) {
  init(Cmd::STORE_INSIDE_MSG, Cmd::SUB_PUT_ITEM_TO_STORE).writeShort(ID).send();
}
void FarmService::putItemToStoreOutSide(Stored type, int ID) {
  Request request = init(Cmd::STORE_OUTSIDE_MSG, Cmd::SUB_PUT_ITEM_TO_STORE);
  writeStored(request, type, ID).send();
}
void FarmService::getItemInStoreInSide(int ID, int x, int y, int dir) {
  writePlace(init(Cmd::STORE_INSIDE_MSG, Cmd::SUB_GET_ITEM_IN_STORE).writeShort(ID), x, y, dir).send();
}
void FarmService::getItemInStoreOutSide(Stored type, int ID, int x, int y, int dir) {
  Request request = init(Cmd::STORE_OUTSIDE_MSG, Cmd::SUB_GET_ITEM_IN_STORE);
  // Type and number stand before the place, so the width chosen in writeStored shifts the three
  // shorts after it.
  writePlace(writeStored(request, type, ID), x, y, dir).send();
}
void FarmService::requestStoreInfoSpaceInSide() {
  init(Cmd::STORE_INSIDE_MSG, Cmd::SUB_FARM_STORE_INFO_SPACE).send();
}
void FarmService::requestStoreInfoSpaceOutSide() {
  init(Cmd::STORE_OUTSIDE_MSG, Cmd::SUB_FARM_STORE_INFO_SPACE).send();
}
void FarmService::getStoreProduct() { init(Cmd::STORE_OUTSIDE_MSG, Cmd::SUB_GET_STORE_PRODUCT).send(); }

void FarmService::sellProduct(std::span<const Product> listProductSell) {
  // An empty list sends nothing, not even a count of 0.
  if (listProductSell.empty()) return;
  Request request = init(Cmd::STORE_OUTSIDE_MSG, Cmd::SUB_SELL_PRODUCT);
  // The count has one byte, so the list must be short enough to fit it. Each product then adds six
  // bytes: three products make 1 + 18.
  request.writeByte(int(listProductSell.size()));
  for (const Product& each : listProductSell) request.writeShort(each.ID).writeInt(each.count);
  request.send();
}
void FarmService::requestPriceFarmCapacity(int step) {
  init(Cmd::STORE_OUTSIDE_MSG, Cmd::SUB_FARM_CAPACITY)
      .writeByte(step)
      .opens(step == 0)
      .costs(step != 0)
      .send();
}

// --- Animals

void FarmService::Stable_BuyStablePet(int IDparent) {
  init(Cmd::STABLE, stableKinds::Buy).writeShort(IDparent).writeTouch().costs().send();
}
void FarmService::Stable_Addfood(int IDparent, int IDpet) {
  init(Cmd::STABLE, stableKinds::Feed).writeShort(IDparent).writeShort(IDpet).writeTouch().costs().send();
}
// Takes the same two numbers as feeding, but nothing is paid, so costs is left out.
void FarmService::Stable_Harvest(int IDparent, int IDpet) {
  init(Cmd::STABLE, stableKinds::Harvest).writeShort(IDparent).writeShort(IDpet).writeTouch().send();
}
void FarmService::Stable_Heal(int step, int IDparent, int IDpet) {
  // The step stands before both numbers, as in plusTree; both steps must name the same stable and
  // animal.
  init(Cmd::STABLE, stableKinds::Heal)
      .writeByte(step)
      .writeShort(IDparent)
      .writeShort(IDpet)
      .writeTouch()
      .opens(step == 0)
      .costs(step != 0)
      .send();
}
void FarmService::Stable_BuyFood(int IDfood, int count) {
  // Food is bought for no particular stable, so no parent is sent. The count travels as a short,
  // which limits one purchase.
  init(Cmd::STABLE, stableKinds::BuyFood).writeShort(IDfood).writeShort(count).writeTouch().costs().send();
}
