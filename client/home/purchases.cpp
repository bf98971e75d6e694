// Furniture that is bought: it appears for everybody who is in that home.
#include "client/base/MyTT.h"
#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/characters/UIAddMoney.h"
#include "client/chat/ChatScreen.h"
#include "client/data/GameData.h"
#include "client/data/HouseItemTable.h"
#include "client/home/HouseScr.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shell/Canvas.h"
#include "client/ui/InfoPopup.h"

namespace {

// The balances come by themselves.
void tellBuyer(Mirel& buyer, const HouseItemInfo& info) {
  const Price cost = info.cost();
  const auto kind = cost.money == Money::Gems ? UIAddMoney::Gems : UIAddMoney::Coins;
  // Negative, as the amount was spent.
  buyer.tag.AddMoney(kind, -cost.amount);
  ChatScreen::gI().addPlayer(ChatScreen::ID_ADMIN, "", MyTT::bandamua + info.name + " " + MyTT::thanhcong,
                             false, 0);
  InfoPopup::gI().startOK(MyTT::giaodichthanhcong);
}

// The side comes from the row below, not from the message.
template <int8_t side>
struct Bought {
  explicit Bought(myReader& in)
      : item(in.ReadShort()),
        cell{in.ReadShort(), in.ReadShort()},
        direction(in.ReadShort()),
        id(in.ReadShort()),
        buyer(in.ReadInt()) {}
  void apply() const {
    HouseScr& home = HouseScr::gI();
    // The list owns the thing. The reference stays good when the list grows, since only the
    // pointers move.
    HouseItem& bought = *home.listItem.emplace_back(std::make_unique<HouseItem>(id, item, side));
    // The place must be set before the grid enters the thing, and itemsMoved() comes once both are
    // done.
    bought.setPosition(cell, direction);
    home.grid.setPosItemToMap(bought);
    home.itemsMoved();
    const auto info = GameData::gI().houseItems->getHouseItemInfo(item, side);
    const auto& own = Canvas::gI().mirel;
    // The thing appears for everybody, but only the buyer is told of the price.
    if (info && own && own->ID == buyer) tellBuyer(*own, *info);
  }
  // The declared order is the order of reading, so it has to match the message.
  int16_t item;
  Cell cell;
  int16_t direction, id;
  int32_t buyer;
};

// The first sub-command tells the side, 4 for outside and 6 for inside; the second is 1 for both.
const GlobalMessageHandler::Rows rows{
    {Cmd_Message::SUB_FARM, {4, 1}, reads<Bought<HouseItemInfo::KIND_OUTSIDE>>},
    {Cmd_Message::SUB_FARM, {6, 1}, reads<Bought<HouseItemInfo::KIND_INSIDE>>}};

}  // namespace
