/*
 * Keeps the client's copy of the stock in step with the server and handles the replies about it. A
 * full list replaces everything, while sales and harvests change single entries through
 * removeProduct and addProduct, which move the free room the opposite way. Buying more room raises
 * the free and the total room together. Each reply takes its bytes in its constructor and touches
 * the game only in apply.
 */
#include "client/farm/Warehouse.h"

#include <algorithm>

#include "client/base/Price.h"
#include "client/base/amounts.h"
#include "client/base/myReader.h"
#include "client/farm/FarmInvenScr.h"
#include "client/home/FarmService.h"
#include "client/home/tellPaid.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shell/Canvas.h"
#include "client/texts/buying.h"
#include "client/texts/inventory.h"
#include "client/texts/warehouse.h"
#include "client/ui/popups/InfoPopup.h"

// The pointer leads into the list itself, so it holds only until an entry is added or erased.
Warehouse::ProductItem* Warehouse::find(int16_t IDProduct) {
  const auto found = std::ranges::find(listStoreProduct, IDProduct, &ProductItem::IDProduct);
  return found == listStoreProduct.end() ? nullptr : &*found;
}

void Warehouse::addProduct(int16_t IDProduct, int32_t count) {
  ProductItem* const known = find(IDProduct);
  addWithin((known ? *known : listStoreProduct.emplace_back(ProductItem{IDProduct})).countProduct, count);
  // The count is negated in 64 bits, where even the lowest 32-bit value can't overflow.
  addWithin(emptyCapacity, -int64_t(count));
}

void Warehouse::removeProduct(int16_t IDProduct, int32_t count) {
  ProductItem* const known = find(IDProduct);
  if (!known) return;
  // The room comes first, while the old count is still known. With 3 in stock and 5 to remove,
  // only 3 places come free, and the entry is then erased.
  addWithin(emptyCapacity, std::min(known->countProduct, count));
  addWithin(known->countProduct, -int64_t(count));
  std::erase_if(listStoreProduct, [](const ProductItem& each) { return each.countProduct < 1; });
}

// --- Replies

namespace {

std::vector<Warehouse::ProductItem> readProducts(myReader& in, int left) {
  std::vector<Warehouse::ProductItem> all;
  for (; left > 0; --left) {
    const int16_t id = in.ReadShort();
    all.push_back({id, in.ReadInt()});
  }
  return all;
}

struct Products {
  // Members are filled in the order of their declaration below, so that order has to be the order
  // of the bytes.
  explicit Products(myReader& in)
      : all(readProducts(in, in.ReadShort())),
        empty(in.ReadInt()),
        sub(in.ReadInt()),
        level(in.ReadShort()) {}
  void apply() {
    Warehouse& own = Warehouse::gI();
    own.listStoreProduct = std::move(all);
    own.emptyCapacity = empty;
    own.subCapacity = sub;
    own.level = level;
    FarmInvenScr::gI().refresh();
  }
  std::vector<Warehouse::ProductItem> all;
  int32_t empty, sub;
  int16_t level;
};

struct Sold {
  // The number of entries is a single byte here, not a short as in the full list.
  explicit Sold(myReader& in) : all(readProducts(in, in.ReadSByte())), money(in.ReadInt()) {}
  void apply() const {
    for (const auto& each : all) Warehouse::gI().removeProduct(each.IDProduct, each.countProduct);
    addWithin(Canvas::gI().purse.money1, money);
    FarmInvenScr::gI().cancel();
    money < 1 ? InfoPopup::gI().startOK(MyTT::giaodichkothanhcong) : tellEarned(money);
  }
  std::vector<Warehouse::ProductItem> all;
  int32_t money;
};

// What more room costs, or that it has been bought.
struct Capacity {
  enum { Asks, Bought };
  explicit Capacity(myReader& in) : kind(in.ReadSByte()) {
    // For an unknown kind nothing more is read, and apply does nothing.
    if (kind != Asks && kind != Bought) return;
    money = in.ReadSByte();
    price = Price::coinsOrGems(money, in.ReadInt());
    capacity = in.ReadInt();
  }
  void apply() const {
    Warehouse& own = Warehouse::gI();
    // Nothing is paid yet: agreeing only sends a request, and the purse and the room change with a
    // reply of the kind Bought.
    if (kind == Asks)
      InfoPopup::gI().ask(MyTT::bancomuonnangcap + MyTT::theWarehouse + MyTT::lencapdo +
                              std::to_string(own.level + 1) + MyTT::cosucchua + std::to_string(capacity) +
                              MyTT::voigia + price.text() + "?",
                          [] { FarmService::gI().requestPriceFarmCapacity(1); });
    if (kind != Bought) return;
    Purse& purse = Canvas::gI().purse;
    if (price.money == Money::Coins) addWithin(purse.money1, -int64_t(price.amount));
    if (money == kGems) addWithin(purse.money2, -int64_t(price.amount));
    // Free room grows by the difference, so this must come before subCapacity is overwritten.
    // Going from 100 to 150 in all turns 30 free into 80.
    addWithin(own.emptyCapacity, int64_t(capacity) - own.subCapacity);
    own.subCapacity = capacity;
    ++own.level;
    FarmInvenScr::gI().refresh();
    FarmService::gI().getStoreProduct();
  }
  static constexpr int8_t kGems = 2;  // of another kind, the server takes them by itself
  int8_t kind, money = 0;
  Price price;
  int32_t capacity = 0;
};

using Cmd = Cmd_Message;
const GlobalMessageHandler::Rows rows{
    {Cmd::SUB_FARM, {Cmd::STORE_OUTSIDE_MSG, Cmd::SUB_GET_STORE_PRODUCT}, reads<Products>},
    {Cmd::SUB_FARM, {Cmd::STORE_OUTSIDE_MSG, Cmd::SUB_SELL_PRODUCT}, reads<Sold>},
    {Cmd::SUB_FARM, {Cmd::STORE_OUTSIDE_MSG, Cmd::SUB_FARM_CAPACITY}, reads<Capacity>}};

}  // namespace
