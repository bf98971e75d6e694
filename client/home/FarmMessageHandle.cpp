#include "client/home/FarmMessageHandle.h"

#include "client/base/MyTT.h"
#include "client/base/myReader.h"
#include "client/data/GameData.h"
#include "client/data/HouseItemTable.h"
#include "client/home/HouseScr.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkMessageHandler.h"
#include "client/ui/InfoPopup.h"
#include "client/ui/MsgPopup.h"
#include "client/world/DynamicRecord.h"

namespace {

const GlobalMessageHandler::Rows home{{Cmd_Message::SUB_FARM, FarmMessageHandle::onSubMessage}};

// --- A home is entered

struct HomeJoin {
  explicit HomeJoin(myReader& in) {
    join.area = in.ReadSByte();
    join.owner = in.ReadInt();
    join.name = in.ReadUTF();
    join.houseType = in.ReadSByte();
    for (int left = in.ReadSByte(); left > 0; --left) join.players.push_back(PlayerJoin::readInRoom(in));
    for (int left = in.ReadShort(); left > 0; --left) readItem(in);
    if (join.area > 0)
      for (int left = in.ReadSByte(); left > 0; --left) join.rooms.push_back(in.ReadShort2());
    if (join.area == 0) readPlots(in);
    for (int left = in.ReadSByte(); left > 0; --left) DynamicRecord::readInHome(in);
  }
  void readItem(myReader& in) {
    const int8_t side = join.area > 0 ? HouseItemInfo::KIND_INSIDE : HouseItemInfo::KIND_OUTSIDE;
    const int16_t id = in.ReadShort(), info = in.ReadShort(), x = in.ReadShort(), y = in.ReadShort(),
                  direction = in.ReadShort();
    if (!GameData::gI().houseItems->getHouseItemInfo(info, side)) return;
    auto& item = join.items.emplace_back(std::make_unique<HouseItem>(id, info, side));
    item->setPosition({x, y}, direction);
  }
  void readPlots(myReader& in) {
    for (int left = in.ReadSByte(); left > 0; --left) {
      HouseScr::Plot& plot = join.plots.emplace_back();
      plot.cell = {in.ReadShort(), in.ReadShort()};
      plot.direction = in.ReadShort();
      plot.idTree = in.ReadSByte();
      plot.time = in.ReadInt();
    }
    in.ReadInt(), in.ReadSByte();  // what the next plot costs
  }
  HouseScr::Join join;
};

// The player stays where they are.
void refuse() {
  MsgPopup::gI().endNoWait();
  InfoPopup::gI().startOK(MyTT::yeucauthatbai);
}

void enter(Message& message) {
  try {
    HomeJoin reply(message.r);
    HouseScr::isKnown(reply.join) ? HouseScr::gI().onJoin(std::move(reply.join)) : refuse();
  } catch (const BadRecord&) {
    refuse();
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

std::vector<HouseScr::Stored> readStored(myReader& in) {
  std::vector<HouseScr::Stored> all;
  for (int left = in.ReadShort(); left > 0; --left) {
    const int16_t id = in.ReadShort();
    all.push_back({id, in.ReadShort()});
  }
  return all;
}

struct StoredInside {
  explicit StoredInside(myReader& in) : items(readStored(in)) {}
  void apply() { HouseScr::gI().listStoreItem = std::move(items); }
  std::vector<HouseScr::Stored> items;
};

struct StoredOutside {
  explicit StoredOutside(myReader& in) {
    for (int left = in.ReadSByte(); left > 0; --left) in.ReadSByte();  // plots
    items = readStored(in);
  }
  void apply() { HouseScr::gI().listStoreItem = std::move(items); }
  std::vector<HouseScr::Stored> items;
};

const FarmMessageHandle::Rows rows{
    {4, 3, reads<Moved>}, {6, 3, reads<Moved>}, {7, 2, reads<StoredInside>}, {5, 2, reads<StoredOutside>}};

// --- What the server tells of features to come: plants, the warehouse, purchases, animals. Their fields are
// b, s, i and u for bytes, shorts, ints and texts; a list stands in brackets behind its count, and from "?"
// on they may be missing.
struct Later {
  int kind, action;
  const char* fields;
};
constexpr Later kLater[]{
    {3, 1, "bb?b"},     {3, 2, "bss"},      {3, 3, "bsss"},       {3, 5, "sssbii?b"}, {3, 6, "b[bb]"},
    {3, 7, "bbib?u"},   {4, 1, "sssssi"},   {6, 1, "sssssi"},     {4, 2, "sib"},      {6, 2, "sib"},
    {4, 4, "sssssiui"}, {6, 4, "sssssiui"}, {6, 5, "sbi"},        {5, 1, "s[si]iis"}, {5, 3, "b[si]i"},
    {5, 4, "bb"},       {5, 5, "bbsss"},    {5, 6, "bbii"},       {5, 7, "ss?ss"},    {7, 4, "s"},
    {7, 5, "ssss?s"},   {7, 7, "ss"},       {8, 0, "s[ssbbbii]"}, {8, 1, "ssbbbii"},  {8, 2, "sb[s]"},
    {8, 3, "sb[ss]"},   {8, 4, "bssb?u"},   {8, 5, "ss"},         {8, 6, "ss"}};

void readWhole(myReader& in, std::string_view fields) {
  int count = 0;
  for (size_t i = 0; i < fields.size(); ++i) {
    if (fields[i] == '?' && in.available() == 0) return;
    if (fields[i] == 'b') count = in.ReadSByte();
    if (fields[i] == 's') count = in.ReadShort();
    if (fields[i] == 'i') in.ReadInt();
    if (fields[i] == 'u') in.ReadUTF();
    if (fields[i] != '[') continue;
    const size_t end = fields.find(']', i);
    for (; count > 0; --count) readWhole(in, fields.substr(i + 1, end - i - 1));
    i = end;
  }
}

}  // namespace

// --- Who reads what

std::map<std::pair<int, int>, MessageRows::Read>& FarmMessageHandle::table() {
  static std::map<std::pair<int, int>, MessageRows::Read> rows;
  return rows;
}

FarmMessageHandle::Rows::Rows(std::initializer_list<Row> rows) {
  for (const Row& row : rows) table().emplace(std::pair(row.kind, row.action), row.read);
}

void FarmMessageHandle::onSubMessage(Message& message) {
  const int kind = message.r.ReadSByte(), action = message.r.ReadSByte();
  if (const auto found = table().find({kind, action}); found != table().end()) return found->second(message);
  for (const Later& each : kLater)
    if (each.kind == kind && each.action == action) readWhole(message.r, each.fields);
}

void FarmMessageHandle::onMessage(Message& message) {
  message.command == Cmd_Message::GET_INFO_HOUSE ? enter(message)
                                                 : ParkMessageHandler::gI().onMessage(message);
}
