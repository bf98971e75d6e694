// What the server sends of packs of money and of purchases.
#include "client/money/MoneyScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/ui/popups/InfoPopup.h"

namespace {

// Reads the packs into one list in the order sent, and apply() splits it by way of payment.
struct PackList {
  explicit PackList(myReader& in) {
    // A count of zero or less reads nothing.
    for (int count = in.ReadSByte(); count > 0; --count) {
      MoneyItem& pack = packs.emplace_back();
      pack.type = in.ReadSByte();
      for (std::string* const text :
           {&pack.name, &pack.productID, &pack.numItemAdd, &pack.bonusItemAdd, &pack.price})
        *text = in.ReadUTF();
    }
  }
  // Keeps the order of the message, on which the drawing of a pack depends: the first of its type
  // looks smaller. A type that no call names is left out.
  MoneyScr::Packs of(int8_t gems, int8_t coins) const {
    MoneyScr::Packs some;
    for (const MoneyItem& each : packs)
      if (each.type == gems || each.type == coins) some.push_back(each);
    return some;
  }
  void apply() const {
    // An empty list doesn't open the screen or touch what it shows.
    if (packs.empty()) return;
    MoneyScr::gI().setListMoney(of(MoneyItem::TYPE_CARD_L, MoneyItem::TYPE_CARD_X),
                                of(MoneyItem::TYPE_SMS_L, MoneyItem::TYPE_SMS_X),
                                of(MoneyItem::TYPE_STORE_L, MoneyItem::TYPE_STORE_X));
  }
  MoneyScr::Packs packs;
};

// The game has noted a purchase.
struct PurchaseNoted {
  explicit PurchaseNoted(myReader& in) : product(in.ReadUTF()), token(in.ReadUTF()), message(in.ReadUTF()) {}
  void apply() const {
    // Without a text the player isn't disturbed.
    if (!message.empty()) InfoPopup::gI().startOK(message);
  }
  // The declared order is also the order of reading, so it must match the message.
  std::string product, token, message;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::ADD_MONEY, reads<PackList>},
                                      {Cmd_Message::INAPP_PURCHASE, reads<PurchaseNoted>}};

}  // namespace
