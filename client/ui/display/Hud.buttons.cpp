// The buttons of the head-up display: which of them show, and what they do.
#include "client/ui/display/Hud.h"

#include <algorithm>
#include <span>

#include "client/characters/Mirel.h"
#include "client/shell/Canvas.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/OutsidePanelClick.h"
#include "client/world/Bus.h"

static RowTable<int, void (*)()>& table() {
  static RowTable<int, void (*)()> rows;
  return rows;
}

Hud::Buttons::Buttons(std::initializer_list<Row> rows) {
  for (const Row& row : rows) table().add(row.type, "button " + std::to_string(row.type), row.act, row.when);
}

namespace {

struct Use {
  MyButton Hud::*button;
  int type;
};
constexpr Use kTop[]{{&Hud::BtnMess, MyScreen::BT_MSG},       {&Hud::BtnQuest, MyScreen::BT_QUEST},
                     {&Hud::BtnRank, MyScreen::BT_TOPSV},     {&Hud::BtnConfig, MyScreen::BT_EDIT_HOUSE},
                     {&Hud::BtnWareHouse, MyScreen::BT_FARM}, {&Hud::BtnShopTrade, MyScreen::BT_SHOPTRADE},
                     {&Hud::BtnJob, MyScreen::BT_JOB}};
constexpr Use kLeft[]{{&Hud::BtnFam, MyScreen::BT_FAM},           {&Hud::BtnProfile, MyScreen::BT_PROFILE},
                      {&Hud::BtnThanhTuu, MyScreen::BT_THANHTUU}, {&Hud::BtnDeals, MyScreen::BT_DEALS},
                      {&Hud::BtnSetting, MyScreen::BT_SETTING},   {&Hud::BtnExit, MyScreen::BT_EXIT}};
constexpr Use kRight[]{{&Hud::BtnAction, MyScreen::BT_ACTION}, {&Hud::BtnEmoji, MyScreen::BT_EMOJI}};
constexpr Use kBottom[]{{&Hud::btnChat, MyScreen::BT_CHAT},
                        {&Hud::BtnRecord, MyScreen::BT_RECORD},
                        {&Hud::BtnInCar, MyScreen::BT_Incar},
                        {&Hud::BtnInCarOther, MyScreen::BT_Incar_Other},
                        {&Hud::BtnModCar, MyScreen::BT_Shop_Mod_Car}};

// Whoever rides the bus can talk and leave.
bool rests(int type) {
  const Mirel* const own = Mirel::own();
  const bool isOnStage = own && own->isControlByAction && !own->parent;  // a scene moves it
  if (isOnStage && type <= MyScreen::BT_JOB && type != MyScreen::BT_CHAT) return true;
  const auto* const bus = engine::singleIfMade<Bus>();
  const auto is = [type](const Use& each) { return each.type == type; };
  return bus && bus->isJoinBus &&
         (std::ranges::any_of(kTop, is) || std::ranges::any_of(kRight, is) || type == MyScreen::BT_Incar ||
          type == MyScreen::BT_Incar_Other);
}

// Those that show close up.
int arrange(Hud& hud, std::span<const Use> buttons, int columns, engine::Vec2 first, engine::Vec2 step) {
  int place = 0;
  for (const Use& each : buttons) {
    MyButton& button = hud.*each.button;
    button.SetActive(table().find(each.type) != nullptr);
    if (!button.activeSelf()) continue;
    const engine::Vec2 cell{place % columns, place / columns};
    button.button->rect().setAnchored(first + cell * step);
    ++place;
  }
  return place;
}

}  // namespace

void Hud::doPerformButton(int type) {
  const auto act = table().find(type);
  if (act && !rests(type)) (*act)();
}

void Hud::showButtons() {
  arrange(*this, kTop, int(std::size(kTop)), {30, 0}, {122, 0});
  constexpr int kInRow = 3;
  const int entries = arrange(*this, kLeft, kInRow, {24, -24}, {174, -188});
  if (engine::Object* const panel = ObjPanelLeft ? ObjPanelLeft->find("Bg") : nullptr)
    panel->rect()->setHeight(36 + 188 * float((entries + kInRow - 1) / kInRow));
  arrange(*this, kRight, 1, {-28, -154}, {0, -110});
  for (const Use& each : kBottom)
    if (each.type < MyScreen::BT_Incar || each.type > MyScreen::BT_Shop_Mod_Car)
      (this->*each.button).SetActive(table().find(each.type) != nullptr);
}

void Hud::bindButtons() {
  const auto perform = [](int type) {
    if (MyScreen* const screen = Canvas::gI().currentScreen()) screen->doPerformButton(type);
  };
  for (const std::span<const Use> group : {std::span<const Use>(kTop), {kRight}, {kBottom}})
    for (const Use& each : group) (this->*each.button).SetActionOnClick([=] { perform(each.type); });
  for (const Use& each : kLeft)
    (this->*each.button).SetActionOnClick([=, this] {
      toggleLeft();
      perform(each.type);
    });
  BtnLeft.SetActionOnClick([this] { toggleLeft(); });

  // A tap beside a window closes it.
  for (auto& panel : {ObjPanelLeft, ObjMenuEmoji})
    MyButton(panel.get()).SetActionOnClick([this, panel] {
      OutsidePanelClick(panel, Beside::Menu);
      SetFocusPanel();
    });
}

void Hud::toggleLeft() {
  BtnLeft.SetUndoFocus();
  if (ObjPanelLeft) ObjPanelLeft->setActive(BtnLeft.isFocus);
}
