/*
 * Writes the stall messages that the client sends. Each starts with its kind, and the fields after
 * it must keep their order and width, as they carry no names.
 */
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/stalls/kinds.h"

void GlobalService::sendShopTrade() { initSub(Cmd::SHOP_TRADE, stallKinds::Sellable).opens().send(); }

void GlobalService::sendShopTrade(int userId) {
  initSub(Cmd::SHOP_TRADE, stallKinds::Show).writeInt(userId).opens().send();
}

void GlobalService::sendShopTrade(std::string_view callSell) {
  initSub(Cmd::SHOP_TRADE, stallKinds::Slogan).writeUTF(callSell).send();
}

// Type and id come in a different order for an offer than for the other two kinds. Buying sends no
// count, as it takes the whole entry; taking back is the one kind marked as costing nothing.
void GlobalService::sendShopTrade(int sub, const StallItem& item, int userId, std::function<void()> paid) {
  Request request = initSub(Cmd::SHOP_TRADE, sub);
  if (sub == stallKinds::Offer)
    request.writeByte(item.typeItem)
        .writeShort(item.idItem)
        .writeInt(item.numberItem)
        .writeInt(item.normalPrice);
  if (sub == stallKinds::TakeBack)
    request.writeShort(item.indexItemStore).writeShort(item.idItem).writeByte(item.typeItem);
  if (sub == stallKinds::Buy)
    request.writeInt(userId).writeShort(item.indexItemStore).writeShort(item.idItem).writeByte(item.typeItem);
  request.costs(sub != stallKinds::TakeBack).whenPaid(std::move(paid)).send();
}

void GlobalService::activeShopTrade() { initSub(Cmd::SHOP_TRADE, stallKinds::OpenOrClose).opens().send(); }
