/*
 * Writes the requests of the shops. The type comes first and decides which fields follow, so order
 * and width of the fields are a contract with the server.
 */
#include <algorithm>

#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/shop/kinds.h"
#include "client/ui/kinds.h"

void GlobalService::noteShop(int type, int idShop, int idItem) {
  // The two ids are written only as the type needs them: Screen sends a byte and a short, Menu two
  // bytes. A type not named here sends neither.
  Request request = initSub(Cmd::ANALYTICS, type);
  if (type == noteKinds::Shop) request.writeByte(idShop);
  if (type == noteKinds::TriedOn) request.writeShort(idItem);
  if (type == noteKinds::Screen) request.writeByte(idShop).writeShort(idItem);
  if (type == noteKinds::Menu) request.writeByte(idShop).writeByte(idItem);
  request.eachCounts().send();
}

void GlobalService::getInfoShopSupItem(int type, int typeShop, int idItem) {
  Request request = initSub(Cmd::SHOP_SUPITEM, type);
  request.writeByte(typeShop);
  if (type == usefulKinds::Buy) request.writeShort(idItem);
  // Only a purchase is marked as costing something; other requests pass false.
  request.costs(type == usefulKinds::Buy).send();
}

void GlobalService::buySuportItem(std::span<const Count> list, int idShop, std::function<void()> paid) {
  Request request = initSub(Cmd::SUPORT_SHOP, idShop);
  request.writeByte(int(list.size()));
  // A count below 1 goes out as 1. Two entries make the number 2, then id, count, id, count.
  for (auto& each : list) request.writeShort(each.id).writeInt(std::max(each.count, 1));
  request.writeTouch().costs().whenPaid(std::move(paid)).send();
}

void GlobalService::sendVoucher(int type, int idItem, int time, int idVoucher) {
  Request request = initSub(Cmd::VOUCHER, type);
  request.writeShort(idItem);
  if (type == voucherKinds::Buy) request.writeByte(time).writeShort(idVoucher);
  request.costs(type == voucherKinds::Buy).send();
}
