// What is put away and taken out again, and how much there is room for.
#include <algorithm>
#include <optional>

#include "client/base/myReader.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/home/FarmService.h"
#include "client/home/HouseScr.h"
#include "client/home/HouseShopScr.h"
#include "client/home/StorageScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"

namespace {

using Stored = StorageScr::Stored;

// --- The lists

std::vector<Stored> readThings(myReader& in) {
  std::vector<Stored> all;
  for (int left = in.ReadShort(); left > 0; --left) {
    const int16_t id = in.ReadShort();
    all.push_back({id, in.ReadShort()});
  }
  return all;
}

struct StoredInside {
  explicit StoredInside(myReader& in) : things(readThings(in)) {}
  void apply() {
    StorageScr::gI().listStoreItem = std::move(things);
    StorageScr::gI().refresh();
  }
  std::vector<Stored> things;
};

struct StoredOutside {
  explicit StoredOutside(myReader& in) {
    for (int left = in.ReadSByte(); left > 0; --left) plots.push_back({in.ReadSByte(), HouseItem::PLOT});
    things = readThings(in);
    if (!in.available()) return;
    hasFood = true;
    for (int left = in.ReadShort(); left > 0; --left) {
      const int16_t id = in.ReadShort();
      food.push_back({id, id, in.ReadShort()});
    }
  }
  void apply() {
    StorageScr& storage = StorageScr::gI();
    storage.listStoreTree = std::move(plots);
    storage.listStoreItem = std::move(things);
    if (hasFood) storage.listStableFood = std::move(food);
    storage.refresh();
  }
  std::vector<Stored> plots, things, food;
  bool hasFood = false;
};

// --- Away

void putThing(int16_t id) {
  HouseScr& home = HouseScr::gI();
  const HouseItem* const thing = home.getHouseItem(id);
  if (home.isOwner()) StorageScr::gI().listStoreItem.push_back({id, thing ? thing->IDInfo : int16_t(0)});
  home.removeItem(id);
}

struct PutInside {
  explicit PutInside(myReader& in) : id(in.ReadShort()) {}
  void apply() const { putThing(id); }
  int16_t id;
};

struct PutOutside {
  explicit PutOutside(myReader& in) : kind(in.ReadSByte()) {
    if (kind == FarmService::PLOT) id = in.ReadSByte();
    if (kind == FarmService::ITEM) id = in.ReadShort();
  }
  void apply() const {
    if (kind == FarmService::ITEM) putThing(id);
    if (kind != FarmService::PLOT) return;
    if (HouseScr::gI().isOwner()) StorageScr::gI().listStoreTree.push_back({id, HouseItem::PLOT});
    HouseScr::gI().removeTree(id);
  }
  int8_t kind;
  int16_t id = 0;
};

// --- And out again

struct Taken {
  explicit Taken(myReader& in)
      : id(in.ReadShort()),
        cell{in.ReadShort(), in.ReadShort()},
        direction(in.ReadShort()),
        item(in.available() ? in.ReadShort() : int16_t(0)) {}
  void apply() const {
    StorageScr& storage = StorageScr::gI();
    HouseScr& home = HouseScr::gI();
    const auto known = std::ranges::find(storage.listStoreItem, id, &Stored::ID);
    const bool isKnown = home.isOwner() && known != storage.listStoreItem.end();
    const int16_t info = isKnown ? known->IDInfo : item;
    const int8_t side = home.isInside() ? HouseItemInfo::KIND_INSIDE : HouseItemInfo::KIND_OUTSIDE;
    home.addItem(std::make_unique<HouseItem>(id, info, side), cell, direction);
    storage.forget(id, false);
  }
  int16_t id;
  Cell cell;
  int16_t direction, item;
};

struct TakenPlot {
  explicit TakenPlot(myReader& in)
      : id(in.ReadSByte()),
        cell{in.ReadShort(), in.ReadShort()},
        direction(in.ReadShort()),
        tree(in.ReadSByte()) {
    if (tree != -1) time = in.ReadInt();
  }
  void apply() const {
    auto plot = std::make_unique<CellFarm>(id);
    plot->plantTree(tree, CellFarm::Watered);
    plot->setTimeLive(time);
    HouseScr::gI().addTree(std::move(plot), cell, direction);
    StorageScr::gI().forget(id, true);
  }
  int8_t id;
  Cell cell;
  int16_t direction;
  int8_t tree;
  int32_t time = 0;
};

struct TakenOutside {
  explicit TakenOutside(myReader& in) {
    const int kind = in.ReadSByte();
    if (kind == FarmService::PLOT) plot.emplace(in);
    if (kind == FarmService::ITEM) thing.emplace(in);
  }
  void apply() const {
    if (plot) plot->apply();
    if (thing) thing->apply();
  }
  std::optional<TakenPlot> plot;
  std::optional<Taken> thing;
};

// --- Room

struct Space {
  explicit Space(myReader& in) {
    space.usedSpace = in.ReadShort();
    space.subSpace = in.ReadShort();
    if (!in.available()) return;
    space.usedSpaceStable = in.ReadShort();
    space.subSpaceStable = in.ReadShort();
  }
  void apply() const { HouseShopScr::gI().space = space; }
  HouseShopScr::Space space;
};

using Cmd = Cmd_Message;
constexpr int8_t kInside = Cmd::STORE_INSIDE_MSG, kOutside = Cmd::STORE_OUTSIDE_MSG;
const GlobalMessageHandler::Rows rows{
    {Cmd::SUB_FARM, {kInside, Cmd::SUB_GET_STORE_ITEM}, reads<StoredInside>},
    {Cmd::SUB_FARM, {kOutside, Cmd::SUB_GET_STORE_ITEM}, reads<StoredOutside>},
    {Cmd::SUB_FARM, {kInside, Cmd::SUB_PUT_ITEM_TO_STORE}, reads<PutInside>},
    {Cmd::SUB_FARM, {kOutside, Cmd::SUB_PUT_ITEM_TO_STORE}, reads<PutOutside>},
    {Cmd::SUB_FARM, {kInside, Cmd::SUB_GET_ITEM_IN_STORE}, reads<Taken>},
    {Cmd::SUB_FARM, {kOutside, Cmd::SUB_GET_ITEM_IN_STORE}, reads<TakenOutside>},
    {Cmd::SUB_FARM, {kInside, Cmd::SUB_FARM_STORE_INFO_SPACE}, reads<Space>},
    {Cmd::SUB_FARM, {kOutside, Cmd::SUB_FARM_STORE_INFO_SPACE}, reads<Space>}};

}  // namespace
