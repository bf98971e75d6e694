/*
 * Writes the requests for opening a gift box and for giving something from a shop.
 */
#include "client/inventory/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

void GlobalService::openGift(int type, int idItem) {
  initSub(Cmd::OPEN_GIFT, type).writeShort(idItem).costs(type == boxKinds::Open).send();
}

void GlobalService::sendGiftCustomShop(int idChar, int type, int idItem, int num) {
  Request request = init(Cmd::CUSTOM_SHOP_GIFT);
  request.writeInt(idChar).writeByte(type).writeShort(idItem);
  // With -1 the number is left out of the message, not sent as -1.
  if (num != -1) request.writeInt(num);
  request.costs().send();
}
