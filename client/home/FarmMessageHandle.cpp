/*
 * Reads the whole answer about a home into a HomeJoin before anything in the game changes, then
 * hands it on. enter checks the join, clears the old dynamic objects, lets HouseScr take over, and
 * after that sets the shop's values and the new objects. A bad record ends in the same refusal as
 * an unknown home. Other commands go on to the park handler, while moves of items arrive through
 * the rows registered here.
 */
#include "client/home/FarmMessageHandle.h"

#include "client/base/myReader.h"
#include "client/data/GameData.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/home/HouseScr.h"
#include "client/home/HouseShopScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkMessageHandler.h"
#include "client/texts/connection.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/DynamicRecord.h"

namespace {

// --- A home is entered

struct HomeJoin {
  explicit HomeJoin(myReader& in) {
    // Read first because it decides what follows: rooms come only for an area above 0, plots only
    // for area 0.
    join.area = in.ReadSByte();
    join.owner = in.ReadInt();
    join.name = in.ReadUTF();
    join.houseType = in.ReadSByte();
    // The counts are signed, and one of zero or less reads nothing.
    for (int left = in.ReadSByte(); left > 0; --left) join.players.push_back(PlayerJoin::readInRoom(in));
    for (int left = in.ReadShort(); left > 0; --left) readItem(in);
    if (join.area > 0)
      for (int left = in.ReadSByte(); left > 0; --left) join.rooms.push_back(in.ReadShort2());
    if (join.area == 0) readPlots(in);
    for (int left = in.ReadSByte(); left > 0; --left) {
      DynamicRecord thing = DynamicRecord::readInHome(in);
      const bool isCollected =
          thing.type == DynamicRecord::Type_CollectItem || thing.type == DynamicRecord::Type_CollectJob;
      // Collectibles and unknown things are dropped only after they were read in full, so the next
      // record starts at the right byte.
      if (thing.isKnown() && !isCollected) things.push_back(std::move(thing));
    }
    // The flag is taken only if exactly one byte is left; otherwise it stays false.
    isResaleTold = in.available() == 1 && in.ReadBool();
  }
  void readItem(myReader& in) {
    const int8_t side = join.area > 0 ? HouseItemInfo::KIND_INSIDE : HouseItemInfo::KIND_OUTSIDE;
    // All five numbers are read before the lookup, so that an unknown item is skipped without
    // shifting the rest.
    const int16_t id = in.ReadShort(), info = in.ReadShort(), x = in.ReadShort(), y = in.ReadShort(),
                  direction = in.ReadShort();
    if (!GameData::gI().houseItems->getHouseItemInfo(info, side)) return;
    auto& item = join.items.emplace_back(std::make_unique<HouseItem>(id, info, side));
    item->setPosition({x, y}, direction);
  }
  // Their numbers are their places in this list.
  void readPlots(myReader& in) {
    for (int left = in.ReadSByte(); left > 0; --left) {
      // The size is taken before the plot is added, so the first gets 0, the next 1.
      auto& plot = join.plots.emplace_back(std::make_unique<CellFarm>(int16_t(join.plots.size())));
      // Braces read column before row; arguments in parentheses would have no fixed order.
      const Cell cell{in.ReadShort(), in.ReadShort()};
      plot->setPosition(cell, in.ReadShort());
      plot->plantTree(in.ReadSByte(), CellFarm::Watered);
      // Has to follow plantTree, which sets the age back to zero.
      plot->setTimeLive(in.ReadInt());
    }
    // Read in a statement of its own, because the price comes before the byte that follows it and
    // the order of arguments isn't fixed.
    const int32_t price = in.ReadInt();
    nextPlot = Price::fromZero(in.ReadSByte(), price);
  }
  HouseScr::Join join;
  std::optional<Price> nextPlot;
  std::vector<DynamicRecord> things;
  bool isResaleTold = false;
};

// The player stays where they are.
void refuse() {
  MsgPopup::gI().endNoWait();
  InfoPopup::gI().startOK(MyTT::yeucauthatbai);
}

void enter(Message& message) {
  try {
    HomeJoin reply(message.r);
    if (!HouseScr::isKnown(reply.join)) return refuse();
    DynamicObjects::gI().clearListDynamicObj();
    HouseScr::gI().onJoin(std::move(reply.join));
    HouseShopScr& shop = HouseShopScr::gI();
    if (reply.nextPlot) shop.priceCellFarm = *reply.nextPlot;
    shop.isResaleTold = reply.isResaleTold;
    DynamicObjects::gI().setListDynamicObj(reply.things);
  } catch (const BadRecord&) {
    refuse();
    // The player has been told; the caller still gets the error.
    throw;
  }
}

// --- What happens there

struct Moved {
  explicit Moved(myReader& in)
      : id(in.ReadShort()), cell{in.ReadShort(), in.ReadShort()}, dir(in.ReadShort()) {}
  void apply() const { HouseScr::gI().onMoveItem(id, cell, dir); }
  int16_t id;
  Cell cell;
  int16_t dir;
};

const GlobalMessageHandler::Rows rows{
    {Cmd_Message::SUB_FARM, {Cmd_Message::ITEM_OUTSIDE_MSG, Cmd_Message::SUB_ITEM_MOVE}, reads<Moved>},
    {Cmd_Message::SUB_FARM, {Cmd_Message::ITEM_INSIDE_MSG, Cmd_Message::SUB_ITEM_MOVE}, reads<Moved>}};

}  // namespace

void FarmMessageHandle::onMessage(Message& message) {
  message.command == Cmd_Message::GET_INFO_HOUSE ? enter(message)
                                                 : ParkMessageHandler::gI().onMessage(message);
}
