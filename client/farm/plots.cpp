// What is done with the plots of the yard, and what the server says of them.
#include "client/base/myReader.h"
#include "client/data/GameData.h"
#include "client/data/tables/TreeTable.h"
#include "client/farm/Warehouse.h"
#include "client/home/EditGoodsPopup.h"
#include "client/home/FarmService.h"
#include "client/home/FarmShopScr.h"
#include "client/home/HouseScr.h"
#include "client/home/HouseShopScr.h"
#include "client/home/tellPaid.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Taps.h"

namespace {

// --- Taps

void care(const CellFarm& plot) {
  // The cast keeps negative states out: -1 becomes 255 and so is not below Fed. The 0 is the first
  // request; a reply may answer with a question, and agreeing to that sends a 1.
  if (uint8_t(plot.statusHeal) < CellFarm::Fed) FarmService::gI().plusTree(0, plot.ID);
}

// One tap does what the plot is ready for: an empty one (idTree -1) opens the shop, a ripe one is
// harvested at once, and one that still grows gets a menu to clear or care for it. The plot is
// selected before that in each case.
void openMenuTree(CellFarm& plot) {
  HouseScr::gI().selectTree(&plot);
  if (plot.idTree == -1) return FarmShopScr::gI().startShopTreeFarm();
  if (plot.status == CellFarm::Ripe) return FarmService::gI().harvestTree(plot.ID);
  // The buttons can be pressed much later, when the plot may be gone, so each tests this reference
  // before using it.
  const engine::Ref<CellFarm> chosen = plot;
  EditGoodsPopup::gI().start(*plot.obj, {{"hd/ResImg/Home/icn_Menu10",
                                          [chosen] {
                                            if (chosen) FarmService::gI().clearTree(chosen->ID);
                                          }},
                                         {"hd/ResImg/Home/icn_Menu8", [chosen] {
                                            if (chosen) care(*chosen);
                                          }}});
}

// Owners work there, visitors help.
void tapPlot(const Taps::Tapped& tapped) {
  // The last part of the tapped name is the ID of the plot.
  const HouseScr& home = HouseScr::gI();
  CellFarm* const plot = home.getTree(tapped.number(tapped.parts.size() - 1));
  if (!plot) return;
  const TouchCheck touch;
  home.isOwner() ? openMenuTree(*plot) : care(*plot);
}

const Taps::ByTag taps{{"treeItem", tapPlot}};

// --- Replies. Those about plots that aren't there change nothing

CellFarm* plotOf(int id) { return HouseScr::gI().getTree(id); }

// The third byte is optional, and a plot counts as watered without it. The members are declared in
// the order in which their bytes arrive, because that is the order in which they are filled.
struct Planted {
  explicit Planted(myReader& in)
      : plot(in.ReadSByte()),
        tree(in.ReadSByte()),
        heal(in.available() ? in.ReadSByte() : int8_t(CellFarm::Watered)) {}
  void apply() const {
    CellFarm* const target = plotOf(plot);
    if (!target) return;
    target->plantTree(tree, heal);
    // A tree of -1 stands for an empty plot, which has no info and so no price.
    const auto info = tree == -1 ? nullptr : GameData::gI().trees->getTreeInfo(tree);
    // takeFirst comes last in the condition, so it isn't called for visitors or for unknown trees.
    if (info && HouseScr::gI().isOwner() && FarmShopScr::gI().takeFirst())
      info->cost().takeFrom(Canvas::gI().purse);
  }
  int8_t plot, tree, heal;
};

// A product or count of -1 means the usual one of the tree. With a productCount of 12, a count of
// -1 gives 12 and a count of 3 gives 3.
struct Harvested {
  explicit Harvested(myReader& in) : plot(in.ReadSByte()), product(in.ReadShort()), count(in.ReadShort()) {}
  void apply() const {
    CellFarm* const target = plotOf(plot);
    if (!target) return;
    // Looked up before harvestTree, while idTree still tells which tree was harvested.
    const auto info = GameData::gI().trees->getTreeInfo(target->idTree);
    const int number = count == -1 && info ? info->productCount : count;
    target->harvestTree(number);
    // The warehouse is that of the player's own farm, so a harvest seen on a visit adds nothing to
    // it.
    if (HouseScr::gI().isOwner())
      Warehouse::gI().addProduct(product == -1 && info ? info->IDProduct : product, number);
  }
  int8_t plot;
  int16_t product, count;
};

// The braces around the two shorts of the cell make sure that they are read from left to right,
// which parentheses would not.
struct Moved {
  explicit Moved(myReader& in)
      : plot(in.ReadSByte()), cell{in.ReadShort(), in.ReadShort()}, dir(in.ReadShort()) {}
  void apply() const { HouseScr::gI().onMoveTree(plot, cell, dir); }
  int8_t plot;
  Cell cell;
  int16_t dir;
};

struct CareStates {
  explicit CareStates(myReader& in) {
    for (int left = in.ReadSByte(); left > 0; --left) {
      // Read in a statement of its own, since the order in which the arguments of a call are
      // evaluated isn't fixed and the two bytes could be swapped.
      const int8_t plot = in.ReadSByte();
      all.emplace_back(plot, in.ReadSByte());
    }
  }
  void apply() const {
    for (const auto& [plot, heal] : all)
      if (CellFarm* const target = plotOf(plot)) target->statusHeal = heal;
  }
  std::vector<std::pair<int8_t, int8_t>> all;
};

// Tells what was paid for this plot and what the next one will cost. The currency of the next
// price is an optional last byte; without it, the currency of the price in the shop stays.
struct PlotBought {
  explicit PlotBought(myReader& in)
      : cell{in.ReadShort(), in.ReadShort()},
        direction(in.ReadShort()),
        plot(in.ReadSByte()),
        paid(in.ReadInt()),
        next(in.ReadInt()) {
    if (in.available()) money = in.ReadSByte();
  }
  void apply() const {
    HouseShopScr& shop = HouseShopScr::gI();
    HouseScr::gI().addTree(std::make_unique<CellFarm>(plot), cell, direction);
    // The payment is told in the currency that the shop holds now, so this goes before onPlotPrice
    // passes on the next price.
    if (HouseScr::gI().isOwner()) tellPaid({shop.priceCellFarm.money, paid});
    const Price price = money ? Price::fromZero(*money, next) : Price{shop.priceCellFarm.money, next};
    shop.onPlotPrice(price);
  }
  Cell cell;
  int16_t direction;
  int8_t plot;
  int32_t paid, next;
  std::optional<int8_t> money;
};

// Done, or to be agreed to first.
struct CaredFor {
  enum { Done, Asks };
  explicit CaredFor(myReader& in)
      : result(in.ReadSByte()), plot(in.ReadSByte()), time(in.ReadInt()), heal(in.ReadSByte()) {
    if (result == Asks) question = in.ReadUTF();
  }
  void apply() const {
    CellFarm* const target = plotOf(plot);
    // The question is asked even if the plot isn't there, as only the changes below need it. The
    // ID is copied into the answer, because this reply may be gone by then.
    if (result == Asks)
      InfoPopup::gI().ask(question, [id = plot] {
        const TouchCheck touch;
        FarmService::gI().plusTree(1, id);
      });
    // Results other than Done and Asks end here without a change.
    if (result != Done || !target) return;
    target->setTimeLive(time);
    target->statusHeal = heal;
  }
  int8_t result, plot;
  int32_t time;
  int8_t heal;
  std::string question;
};

constexpr int8_t kPlots = Cmd_Message::TREE_MSG;
const GlobalMessageHandler::Rows rows{
    {Cmd_Message::SUB_FARM, {kPlots, Cmd_Message::SUB_TREE_PLANT}, reads<Planted>},
    {Cmd_Message::SUB_FARM, {kPlots, Cmd_Message::SUB_TREE_HARVEST}, reads<Harvested>},
    {Cmd_Message::SUB_FARM, {kPlots, Cmd_Message::SUB_TREE_MOVE}, reads<Moved>},
    {Cmd_Message::SUB_FARM, {kPlots, Cmd_Message::SUB_TREE_BUY}, reads<PlotBought>},
    {Cmd_Message::SUB_FARM, {kPlots, Cmd_Message::SUB_TREE_HEAL}, reads<CareStates>},
    {Cmd_Message::SUB_FARM, {kPlots, Cmd_Message::SUB_TREE_PLUS}, reads<CaredFor>}};

}  // namespace
