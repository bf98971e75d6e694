// Shops, gifts, upgrades and trade.
#include "client/net/GlobalService.h"

#include <algorithm>
#include <iterator>

#include "client/net/Cmd_Message.h"

// The type decides what follows it. Type 10 with shop 3 and item 500 sends 3 as a byte and 500 as
// a short; type 11 sends both as bytes, so its idItem must fit one. Types other than these four
// send the type alone.
void GlobalService::noteShop(int type, int idShop, int idItem) {
  Request request = initSub(Cmd::ANALYTICS, type);
  if (type == 0) request.writeByte(idShop);
  if (type == 1) request.writeShort(idItem);
  if (type == 10) request.writeByte(idShop).writeShort(idItem);
  if (type == 11) request.writeByte(idShop).writeByte(idItem);
  request.eachCounts().send();
}

// Only type 2 sends idItem and is marked as costing something; for other types the argument is
// ignored.
void GlobalService::getInfoShopSupItem(int type, int typeShop, int idItem) {
  Request request = initSub(Cmd::SHOP_SUPITEM, type);
  request.writeByte(typeShop);
  if (type == 2) request.writeShort(idItem);
  request.costs(type == 2).send();
}

void GlobalService::buySuportItem(std::span<const Count> list, int idShop) {
  Request request = initSub(Cmd::SUPORT_SHOP, idShop);
  // The number of entries goes out as one byte, which limits how long the list may be.
  request.writeByte(int(list.size()));
  // A count below 1 is raised to 1, so an entry {7, 0} is sent as one piece of item 7.
  for (auto& each : list) request.writeShort(each.id).writeInt(std::max(each.count, 1));
  request.writeTouch().costs().send();
}

// --- Gifts, wheels

void GlobalService::openGift(int type, int idItem) {
  initSub(Cmd::OPEN_GIFT, type).writeShort(idItem).costs(type == 0).send();
}

// Step 1 sends just its number, step 0 also the chosen gift. With another step the command goes
// out bare, and idGiftSelect is ignored.
void GlobalService::requestRotateRandomGift(int step, int idGiftSelect) {
  Request request = init(Cmd::GET_INFO_ROTATE_GIFT);
  if (step == 1) request.writeByte(1);
  if (step == 0) request.writeByte(0).writeShort(idGiftSelect);
  request.send();
}

// Shares its command with requestRotateRandomGift; the 4 stands where that one writes its step.
void GlobalService::requestRotateRandomGiftNew(std::span<const engine::Vec2> listItem) {
  Request request = initSub(Cmd::GET_INFO_ROTATE_GIFT, 4);
  request.writeByte(int(listItem.size()));
  // x is the kind and y the id, cut to whole numbers: (2, 315) is sent as the byte 2 and the short
  // 315.
  for (auto& each : listItem) request.writeByte(int(each.x)).writeShort(int(each.y));
  request.costs().send();
}

void GlobalService::sendRoulet() { initSub(Cmd::ROULET, 2).writeByte(1).costs().send(); }

void GlobalService::sendGiftCustomShop(int idChar, int type, int idItem, int num) {
  Request request = init(Cmd::CUSTOM_SHOP_GIFT);
  request.writeInt(idChar).writeByte(type).writeShort(idItem);
  // -1 leaves the number out and makes the message shorter, whereas 0 would be sent as a number.
  if (num != -1) request.writeInt(num);
  request.costs().send();
}

void GlobalService::sendVoucher(int type, int idItem, int time, int idVoucher) {
  Request request = initSub(Cmd::VOUCHER, type);
  request.writeShort(idItem);
  // Only type 1 adds the time and the voucher, and only it is marked as costing something.
  if (type == 1) request.writeByte(time).writeShort(idVoucher);
  request.costs(type == 1).send();
}

void GlobalService::DoBuyModCar(int type, int idItem) {
  Request request = initSub(Cmd::MIREL_CAR, type);
  // The width depends on the type: a decal is a short, everything else an int. A new type with a
  // short id needs its own case here.
  type == TYPE_CAR_BUY_DECAL ? request.writeShort(idItem) : request.writeInt(idItem);
  request.costs().send();
}

// --- Rocks and upgrades

void GlobalService::doBuyRock(int type, int idRock, int count, int typeMoney) {
  // The type is the sub-command. The upgrade requests below use the same command with the fixed
  // numbers 4 and 14, which have other layouts, so neither may be passed as the type here.
  initSub(Cmd::UPGRADE_ITEM, type).writeShort(idRock).writeShort(count).writeByte(typeMoney).costs().send();
}

void GlobalService::doUpdateRock(int type, int id, int typeMoney, std::span<const int16_t> listSubMat) {
  std::vector<int16_t> filled;
  // Empty slots are left out, not sent as gaps: {5, -1, 8} becomes {5, 8}. The order stays, but
  // which slot was empty is lost.
  std::ranges::copy_if(listSubMat, std::back_inserter(filled), [](int16_t each) { return each != -1; });
  initSub(Cmd::UPGRADE_ITEM, type).writeShort(id).writeByte(typeMoney).writeShorts(filled).costs().send();
}

void GlobalService::doRefreshGhepDa() { initSub(Cmd::UPGRADE_ITEM, 4).send(); }

void GlobalService::doGhepDa(int id, int idRock, int typeMoney) {
  initSub(Cmd::UPGRADE_ITEM, 14).writeShort(id).writeShort(idRock).writeByte(typeMoney).costs().send();
}

// --- Trade stall

void GlobalService::sendShopTrade() { initSub(Cmd::SHOP_TRADE, 0).opens().send(); }

// The overloads differ by sub-command: 0 without an argument, 1 with a user's id, 2 with a text.
void GlobalService::sendShopTrade(int userId) { initSub(Cmd::SHOP_TRADE, 1).writeInt(userId).opens().send(); }

void GlobalService::sendShopTrade(std::string_view callSell) {
  initSub(Cmd::SHOP_TRADE, 2).writeUTF(callSell).send();
}

void GlobalService::sendShopTrade(int sub, const StallItem& item, int userId) {
  Request request = initSub(Cmd::SHOP_TRADE, sub);
  // Each sub-command has its own layout. This one describes the item with its number and price,
  // and sends neither userId nor a place in the stall.
  if (sub == 3)
    request.writeByte(item.typeItem)
        .writeShort(item.idItem)
        .writeInt(item.numberItem)
        .writeInt(item.normalPrice);
  if (sub == 4) request.writeShort(item.indexItemStore).writeShort(item.idItem).writeByte(item.typeItem);
  // The same fields as for 4, with userId in front to say whose stall is meant.
  if (sub == 6)
    request.writeInt(userId).writeShort(item.indexItemStore).writeShort(item.idItem).writeByte(item.typeItem);
  // Sub-command 4 is the one that is not marked as costing something.
  request.costs(sub != 4).send();
}

void GlobalService::activeShopTrade() { initSub(Cmd::SHOP_TRADE, 5).send(); }
