// What the server says about purchases.
#include <optional>

#include "client/base/myReader.h"
#include "client/inventory/Inventory.h"
#include "client/net/Answer.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/TouchCheck.h"
#include "client/shop/FoodShopPopup.h"
#include "client/shop/ItemKitDiag.h"
#include "client/shop/SelectedTypeMoneyBuy.h"
#include "client/shop/ShopScr.h"
#include "client/shop/ShopToolKit.h"
#include "client/shop/SuportShopScr.h"
#include "client/shop/kinds.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/GameScr.h"

namespace {

// Takes the message apart in the order in which it was written: what is left, the parts, then what
// is worn. Values that nobody keeps must still be read, or the following ones would start at the
// wrong byte. A count of zero or below reads no entries.
struct BoughtClothes {
  explicit BoughtClothes(myReader& in) {
    bought.coins = in.ReadInt();
    bought.gems = in.ReadInt();
    for (int left = in.ReadSByte(); left > 0; --left) {
      bought.parts.push_back(in.ReadShort());
      in.ReadShort();  // for how many days
    }
    for (int left = in.ReadShort(); left > 0; --left) {
      bought.worn.push_back(in.ReadShort());
      in.ReadUTF();  // until when
    }
  }
  void apply() const { ShopScr::gI().onBuyPart(bought); }
  ShopScr::Bought bought;
};

struct Vouchers {
  explicit Vouchers(myReader& in) : item(in.ReadShort()) {
    // The id in the answer has been read by now even if it is replaced, so the reader stands at
    // the number of vouchers either way.
    if (const auto asked = itemAskedAbout()) item = *asked;  // which not every server repeats
    for (int left = in.ReadByte(); left > 0; --left) {
      SelectedTypeMoneyBuy::Voucher& each = all.emplace_back();
      each.ID = in.ReadShort();
      each.percent = in.ReadByte();
    }
  }
  // Reads the item back out of the request that is being answered, in the order in which
  // sendVoucher writes it: the kind, then the id as a short. If the request was for something
  // else, or was a purchase, this gives nothing and the answer's own id stays.
  static std::optional<int16_t> itemAskedAbout() {
    const Orders::Asked* const request = Answer::request();
    if (!request || request->message.command != Cmd_Message::VOUCHER) return {};
    myReader asked((BytesView(request->message.getData())));
    if (asked.ReadSByte() != voucherKinds::All) return {};
    return asked.ReadShort();
  }
  void apply() const { SelectedTypeMoneyBuy::gI().setVoucher(item, all); }
  int16_t item;
  std::vector<SelectedTypeMoneyBuy::Voucher> all;
};

// The server opens a shop of food or useful things, or one with a room of its own.
struct Opened {
  // The order matters, as the byte of the message is compared with these: 0 is Food, 1 OnTheSpot,
  // 2 OnTheStage, 3 WithRoom. Another value still stores the tabs and idShop, but opens nothing.
  enum Action { Food, OnTheSpot, OnTheStage, WithRoom };
  explicit Opened(myReader& in) {
    in.ReadByte();
    action = in.ReadByte();
    shop = in.ReadSByte();
    for (int left = in.ReadSByte(); left > 0; --left) tabs.push_back(in.ReadSByte());
  }
  void apply() const {
    if (Answer::isLate()) return;  // by now another shop may be open
    const TouchCheck touch;
    ItemKitDiag::gI().listIDTabSell = tabs;
    if (action == Food) FoodShopPopup::gI().start(shop, tabs);
    ShopToolKit::gI().idShop = shop;
    if (action == OnTheSpot) ShopToolKit::gI().show();
    // Behind a purchase it may open anew: what that has brought can still be read.
    if (action == OnTheStage && !tabs.empty() && !ShopHouseItemKit::gI().goesOn())
      GameScr::gI().doJoin("shopCustom");
    if (action != WithRoom) return;
    ShopScr::gI().isNewCarShop = shop == ShopGoods::Races;
    ShopScr::gI().setTypeShop(shop);
    // In a shop that is open already the new kind is enough, and no second join is sent.
    if (!ShopScr::gI().isOpen()) GameScr::gI().doJoin("shop");
  }
  int action = 0;
  int8_t shop = 0;
  std::vector<int8_t> tabs;
};

struct BoughtThing {
  explicit BoughtThing(myReader& in) {
    // The commas keep the reading order from left to right. Of the two texts only the second is
    // shown.
    in.ReadByte(), in.ReadShort(), in.ReadUTF();
    message = in.ReadUTF();
  }
  void apply() const {
    Inventory::gI().ask();  // whoever shops for a craft goes on with it
    InfoPopup::gI().startOK(message);
  }
  std::string message;
};

struct OpenedSupport {
  // The shop is read before the body runs, so the number of blocked items comes next, then an id
  // and a count for each.
  explicit OpenedSupport(myReader& in) : shop(in.ReadSByte()) {
    for (int left = in.ReadSByte(); left > 0; --left) {
      SuportShopScr::BlockItem& each = blocked.emplace_back();
      each.id = in.ReadShort();
      each.count = in.ReadShort();
    }
  }
  void apply() const { SuportShopScr::gI().OpenShop(shop, blocked); }
  int8_t shop;
  std::vector<SuportShopScr::BlockItem> blocked;
};

// Each struct reads its message in the constructor and changes screens only in apply. Where a
// command has several kinds, the second value tells them apart, as with Open and Buy of
// SHOP_SUPITEM.
const GlobalMessageHandler::Rows rows{{Cmd_Message::BUY_PART, reads<BoughtClothes>},
                                      {Cmd_Message::VOUCHER, voucherKinds::All, reads<Vouchers>},
                                      {Cmd_Message::SHOP_SUPITEM, usefulKinds::Open, reads<Opened>},
                                      {Cmd_Message::SHOP_SUPITEM, usefulKinds::Buy, reads<BoughtThing>},
                                      {Cmd_Message::SUPORT_SHOP, basketKinds::Open, reads<OpenedSupport>}};

}  // namespace
