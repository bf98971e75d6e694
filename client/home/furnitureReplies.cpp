// Furniture that is bought, given, sold and painted over: everybody who is in that home sees it.
#include <algorithm>

#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/characters/UIAddMoney.h"
#include "client/chat/ChatScreen.h"
#include "client/data/GameData.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/farm/StableManager.h"
#include "client/home/HouseScr.h"
#include "client/home/HouseShopScr.h"
#include "client/home/StorageScr.h"
#include "client/home/tellPaid.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shell/Canvas.h"
#include "client/texts/buying.h"
#include "client/texts/captions.h"
#include "client/texts/gifts.h"
#include "client/texts/warehouse.h"
#include "client/ui/popups/InfoPopup.h"

// Shown as a negative amount above the player. Whatever is not paid in gems counts as coins, and a
// free thing shows nothing.
void tellPaid(Price price) {
  const auto kind = price.money == Money::Gems ? UIAddMoney::Gems : UIAddMoney::Coins;
  if (Mirel::own() && price.total() > 0) Mirel::own()->tag.AddMoney(kind, -price.amount);
}

void tellEarned(int32_t coins) {
  InfoPopup::gI().startOK(MyTT::giaodichthanhcong + ", " + MyTT::sotienthuduoc + ": " +
                          Price{Money::Coins, coins}.text());
}

namespace {

// Buyer and receiver are the same unless it is a present; only then is there a name.
struct Deal {
  int32_t buyer = 0, receiver = 0;
  std::string nameOfBuyer = {};
};

void tell(const std::string& line, const std::string& message) {
  ChatScreen::gI().addPlayer(ChatScreen::ID_ADMIN, "", line, true, 0);
  InfoPopup::gI().startOK(message);
}

// The balances come by themselves. Others only see the thing appear.
void tellOf(const Deal& deal, const HouseItemInfo& info) {
  const int32_t own = Mirel::own() ? Mirel::own()->ID : 0;
  const std::string& owner = HouseScr::gI().nameOwer;
  // With buyer 7 and receiver 9, player 7 reads that the present was given, player 9 reads from
  // whom, and others read nothing. With 7 as both, player 7 reads of a plain purchase.
  if (deal.buyer == own) {
    tellPaid(info.cost());
    const std::string line = MyTT::bandamua + info.name + " ";
    if (deal.receiver == own)
      tell(line + MyTT::thanhcong, MyTT::giaodichthanhcong);
    else
      tell(line + MyTT::tangcho + owner + " " + MyTT::thanhcong,
           MyTT::tangquacho + owner + " " + MyTT::thanhcong + ".");
  } else if (deal.receiver == own) {
    const std::string line = deal.nameOfBuyer + " " + MyTT::tangchoban + " " + info.name + ". ";
    ChatScreen::gI().addPlayer(ChatScreen::ID_ADMIN, "", line, false, 0);
    InfoPopup::gI().tellOfOther(line);
  }
}

// The side is not in the message: it follows from the row in the table below that the message came
// by.
template <int8_t side, bool isPresent>
struct Bought {
  explicit Bought(myReader& in)
      : item(in.ReadShort()),
        cell{in.ReadShort(), in.ReadShort()},
        direction(in.ReadShort()),
        id(in.ReadShort()) {
    // Read after the members above, as it comes later in the message. For a plain purchase the
    // buyer is also the receiver and nothing more follows.
    deal.buyer = deal.receiver = in.ReadInt();
    if (!isPresent) return;
    deal.nameOfBuyer = in.ReadUTF();
    deal.receiver = in.ReadInt();
  }
  void apply() const {
    // Happens for everybody in the home, whoever bought it. If the table has no such item, it is
    // still added and only the telling is left out.
    HouseScr::gI().addItem(std::make_unique<HouseItem>(id, item, side), cell, direction);
    const auto info = GameData::gI().houseItems->getHouseItemInfo(item, side);
    if (info) tellOf(deal, *info);
    // The new thing takes up room, so the server is asked for the used space again.
    HouseShopScr::askSpace();
  }
  // Members are initialized in the order in which they are declared, so this must stay the order
  // of the message.
  int16_t item;
  Cell cell;
  int16_t direction, id;
  Deal deal;
};

struct Covered {
  explicit Covered(myReader& in) : item(in.ReadShort()), room(in.ReadSByte()), buyer(in.ReadInt()) {}
  void apply() const {
    const auto info = GameData::gI().houseItems->getHouseItemInfo(item, HouseItemInfo::KIND_INSIDE);
    // Model and kind come from the table, so without an entry nothing is painted.
    if (!info) return;
    // Coverings are not given as presents here, so the buyer stands for both.
    tellOf({buyer, buyer}, *info);
    HouseScr::gI().onCover(room, info->tab == HouseItemInfo::GACH, info->IDModel);
  }
  int16_t item;
  int8_t room;
  int32_t buyer;
};

// Serves both sides of the home. The members follow the order of the message here too.
struct Sold {
  explicit Sold(myReader& in) : id(in.ReadShort()), money(in.ReadInt()), isStored(in.ReadBool()) {}
  void apply() const {
    HouseScr& home = HouseScr::gI();
    if (home.isOwner()) {
      // Earnings are taken as a negative price: 500 coins become -500 to take. A negative number
      // counts as 0.
      Price{Money::Coins, -std::max(money, 0)}.takeFrom(Canvas::gI().purse);
      tellEarned(money);
    }
    // What was sold from the storage leaves its list, anything else leaves the home. False stands
    // for no plot.
    isStored ? StorageScr::gI().forget(id, false) : home.removeItem(id);
    // The message does not say whether it was a stable, so this is called for whatever was sold.
    StableManager::gI().removeStable(id);
  }
  int16_t id;
  int32_t money;
  bool isStored;
};

using Cmd = Cmd_Message;
constexpr int8_t kInside = HouseItemInfo::KIND_INSIDE, kOutside = HouseItemInfo::KIND_OUTSIDE;
// Each row joins a command and its two sub-commands to the type that reads the message and applies
// it.
const GlobalMessageHandler::Rows rows{
    {Cmd::SUB_FARM, {Cmd::ITEM_OUTSIDE_MSG, Cmd::SUB_ITEM_BUY}, reads<Bought<kOutside, false>>},
    {Cmd::SUB_FARM, {Cmd::ITEM_INSIDE_MSG, Cmd::SUB_ITEM_BUY}, reads<Bought<kInside, false>>},
    {Cmd::SUB_FARM, {Cmd::ITEM_OUTSIDE_MSG, Cmd::SUB_ITEM_BUY_GIFT}, reads<Bought<kOutside, true>>},
    {Cmd::SUB_FARM, {Cmd::ITEM_INSIDE_MSG, Cmd::SUB_ITEM_BUY_GIFT}, reads<Bought<kInside, true>>},
    {Cmd::SUB_FARM, {Cmd::ITEM_OUTSIDE_MSG, Cmd::SUB_ITEM_SELL}, reads<Sold>},
    {Cmd::SUB_FARM, {Cmd::ITEM_INSIDE_MSG, Cmd::SUB_ITEM_SELL}, reads<Sold>},
    {Cmd::SUB_FARM, {Cmd::ITEM_INSIDE_MSG, Cmd::SUB_WALL_BUY}, reads<Covered>}};

}  // namespace
