// What the server tells of stalls.
#include <algorithm>

#include "client/base/myReader.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/stalls/ShopTradeScr.h"
#include "client/stalls/kinds.h"

namespace {

// Reads in the order of the message; even what is not used must be read, or all that follows
// shifts.
void readTerms(myReader& in, ItemShopSell& item) {
  in.ReadByte();  // for whom: the server sees to that
  item.typeMoneySell = int8_t(in.ReadByte());
  item.typeMoneyFee = int8_t(in.ReadByte());
  item.percentFee = in.ReadInt();
  item.outDate = in.ReadUTF();
}

// Kinds that are not known make the whole list worthless.
void check(const ItemShopSell& item) {
  // Thrown from a constructor, it leaves nothing to apply, so the screen keeps its lists.
  if (item.typeItem > ItemShopSell::ROCK) throw std::runtime_error("a stall sells something unknown");
}

// First come the things with their prices, then the counts: one list for items and one for stones.
// Clothes get none.
struct Sellable {
  explicit Sellable(myReader& in) {
    for (int left = in.ReadShort(); left > 0; --left) {
      ItemShopSell& item = items.emplace_back();
      item.typeItem = in.ReadByte();
      item.idItem = in.ReadShort();
      item.minPrice = in.ReadInt();
      item.maxPrice = in.ReadInt();
      item.normalPrice = in.ReadInt();
      readTerms(in, item);
      check(item);
    }
    for (const int kind : {ItemShopSell::ITEM, ItemShopSell::ROCK})
      for (int left = in.ReadShort(); left > 0; --left) {
        const int16_t id = in.ReadShort();
        const int32_t count = in.ReadInt();
        // A count goes to the first match that still has 1. If an id is there twice and comes with
        // counts 5 and 3, the first entry gets 5 and the second 3. An id without an entry is read
        // and passed over.
        const auto item = std::ranges::find_if(items, [=](const ItemShopSell& each) {
          return each.typeItem == kind && each.idItem == id && each.numberItem == 1;
        });
        if (item != items.end()) item->numberItem = count;
      }
  }
  void apply() { ShopTradeScr::gI().setListItemSell(std::move(items)); }
  ShopTradeScr::Items items;
};

// Carries no fee terms or price limits, unlike Sellable; in each record the slot comes first.
struct Stall {
  explicit Stall(myReader& in) : player(in.ReadInt()) {
    for (int left = in.ReadShort(); left > 0; --left) {
      ItemShopSell& item = items.emplace_back();
      item.indexItemStore = in.ReadShort();
      item.typeItem = in.ReadByte();
      item.idItem = in.ReadShort();
      item.numberItem = in.ReadInt();
      item.normalPrice = in.ReadInt();
      item.typeMoneySell = int8_t(in.ReadByte());
      item.outDate = in.ReadUTF();
      check(item);
    }
    slogan = in.ReadUTF();
  }
  void apply() { ShopTradeScr::gI().getInfoShopSell(player, std::move(items), slogan); }
  int32_t player;
  ShopTradeScr::Items items;
  std::string slogan;
};

struct Offered {
  explicit Offered(myReader& in) {
    item.typeItem = in.ReadByte();
    item.idItem = in.ReadShort();
    item.numberItem = in.ReadInt();
    item.normalPrice = in.ReadInt();
    item.indexItemStore = in.ReadShort();
    fee = in.ReadInt();
    // The terms are optional. Without them addListShopTrade() still gets the currencies from the
    // matching sellable thing.
    if (in.available() > 0) readTerms(in, item);
    check(item);
  }
  void apply() const { ShopTradeScr::gI().addListShopTrade(item, fee); }
  ItemShopSell item;
  int32_t fee;
};

// The slot is the indexItemStore that removeItemShopTrade() looks for.
struct TakenBack {
  explicit TakenBack(myReader& in) : slot(in.ReadShort()) {}
  void apply() const { ShopTradeScr::gI().removeItemShopTrade(slot); }
  int16_t slot;
};

struct Opened {
  explicit Opened(myReader& in) : player(in.ReadInt()), isOpen(in.ReadBool()) {
    // Only an opened stall has a slogan; the text comes either way.
    if (isOpen) slogan = in.ReadUTF();
    text = in.ReadUTF();
  }
  void apply() const { ShopTradeScr::gI().ActiveShop(player, isOpen, slogan, text); }
  // Members are initialised in the order of their declaration, so player must stay before isOpen,
  // as they come in the message.
  int32_t player;
  bool isOpen;
  std::string slogan, text;
};

struct Sold {
  explicit Sold(myReader& in) {
    in.ReadInt();
    id = in.ReadShort();
    kind = in.ReadByte();
    count = in.ReadInt();
    text = in.ReadUTF();
    slot = in.ReadShort();
  }
  void apply() const { ShopTradeScr::gI().updateShopSeller(id, kind, count, slot, text); }
  int16_t id, slot;
  uint8_t kind;
  int32_t count;
  std::string text;
};

constexpr int8_t kStall = Cmd_Message::SHOP_TRADE;
// Pairs each kind with the type that reads it. Slogan has no row, as it is only sent here.
const GlobalMessageHandler::Rows rows{
    {kStall, stallKinds::Sellable, reads<Sellable>},  {kStall, stallKinds::Show, reads<Stall>},
    {kStall, stallKinds::Offer, reads<Offered>},      {kStall, stallKinds::TakeBack, reads<TakenBack>},
    {kStall, stallKinds::OpenOrClose, reads<Opened>}, {kStall, stallKinds::Buy, reads<Sold>}};

}  // namespace
