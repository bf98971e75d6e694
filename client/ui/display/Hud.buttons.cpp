// The buttons of the head-up display: which of them show, and what they do.
#include "client/ui/display/Hud.h"

#include <algorithm>
#include <map>
#include <span>

#include "client/characters/Mirel.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/ui/MenuMain.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/OutsidePanelClick.h"
#include "client/ui/parts/onSwitch.h"
#include "client/world/Bus.h"
#include "engine/resources/Pictures.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rect.h"

// Made on the first call, because rows come from static Hud::Buttons objects in other source
// files, and the order in which static objects of different files are initialised is not fixed.
static RowTable<int, void (*)()>& table() {
  static RowTable<int, void (*)()> rows;
  return rows;
}

// The types of the buttons that rows have brought, by their pictures.
static std::map<std::string, int>& broughtTypes() {
  // The map is sorted by picture, so makeBrought adds the buttons in the order of their picture
  // names, however their rows were registered.
  static std::map<std::string, int> types;
  return types;
}
// Types from here up belong to brought buttons, and rests() tells them apart by this bound alone.
// The kinds of MyScreen have to stay below it.
static constexpr int kFirstBrought = 1000;

Hud::Buttons::Buttons(std::initializer_list<Row> rows) {
  for (const Row& row : rows) table().add(row.type, "button " + std::to_string(row.type), row.act, row.when);
}

Hud::Buttons::Buttons(std::initializer_list<Brought> rows) {
  for (const Brought& row : rows) {
    // Counted before the insertion: the first picture gets 1000, the second 1001. Another row with
    // the first picture finds 1000 again and its own number is dropped, so rows with different
    // conditions can share one button.
    const int next = kFirstBrought + int(broughtTypes().size());
    const int type = broughtTypes().try_emplace(row.picture, next).first->second;
    table().add(type, std::string("button ") + row.picture, row.act, row.when);
  }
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
  const bool isBrought = type >= kFirstBrought;
  // This goes by the numeric order of the MyScreen kinds: while an action moves the player's own
  // character, whatever lies up to BT_JOB rests, except the chat. A kind inserted before BT_JOB
  // rests too.
  if (isOnStage && (type <= MyScreen::BT_JOB || isBrought) && type != MyScreen::BT_CHAT) return true;
  const auto* const bus = engine::singleIfMade<Bus>();
  const auto is = [type](const Use& each) { return each.type == type; };
  return bus && bus->isAboard() &&
         (isBrought || std::ranges::any_of(kTop, is) || std::ranges::any_of(kRight, is) ||
          type == MyScreen::BT_Incar || type == MyScreen::BT_Incar_Other);
}

void showIfItCounts(MyButton& button, int type) {
  // Showing and reacting are separate: without a row that counts the button disappears, while a
  // resting one stays visible and keeps its place.
  button.SetActive(table().find(type) != nullptr);
  button.Interactable(!rests(type));
}

void perform(int type) {
  if (MyScreen* const screen = Canvas::gI().currentScreen()) screen->doPerformButton(type);
}

// Those that show close up.
int arrange(Hud& hud, std::span<const Use> buttons, int columns, engine::Vec2 first, engine::Vec2 step) {
  // Only visible buttons advance the place, so hidden ones leave no gap. With 3 columns, a first
  // position of {24, -24} and steps of {174, -188}, place 4 is cell {1, 1} and lands at {198,
  // -212}.
  int place = 0;
  for (const Use& each : buttons) {
    MyButton& button = hud.*each.button;
    showIfItCounts(button, each.type);
    if (!button.activeSelf()) continue;
    const engine::Vec2 cell{place % columns, place / columns};
    button.button->rect().setAnchored(first + cell * step);
    ++place;
  }
  return place;
}

}  // namespace

void Hud::doPerformButton(int type) {
  // Both conditions are asked again at the tap, since they may have changed after the button was
  // last drawn, and callers can come here without any button.
  const auto act = table().find(type);
  if (act && !rests(type)) (*act)();
}

static const At step(Moment::ScreenStep, [] { Hud::gI().showButtons(); });

engine::Button& Hud::addToTopRow(const std::string& name) {
  engine::Object& object = engine::Object::make(name, ObjMenuHouseScr.get());
  object.add<engine::Picture>().setStyle("button.hud");
  object.rect()->setSize(engine::Vec2(92));
  return object.add<engine::Button>();
}

// Needs ObjMenuHouseScr to be bound already, and adds a new set of buttons with each call, so the
// constructor calls it once, after SetNewUI.
void Hud::makeBrought() {
  for (auto& [picture, type] : broughtTypes()) {
    // "hd/ice" gives "ice". Without a slash rfind returns npos, which wraps to 0 when 1 is added,
    // and the whole name is used.
    engine::Button& button = addToTopRow(picture.substr(picture.rfind('/') + 1));
    button.object().need<engine::Picture>().setSprite(engine::loadSprite(picture));
    button.setOnClick([type] { perform(type); });
    brought_.emplace_back(type, &button.object());
  }
}

void Hud::showButtons() {
  // Where the money is nearer, the top row is smaller.
  if (ObjMenuHouseScr) ObjMenuHouseScr->setLocalScale(Main::isShortScreen() ? 0.8f : 1.f);
  for (const Use& each : kTop) showIfItCounts(this->*each.button, each.type);
  for (auto& [type, button] : brought_) showIfItCounts(button, type);
  constexpr int kInRow = 3;
  // The panel grows by whole rows, rounded up: 4 entries make (4 + 2) / 3 = 2 rows and a height of
  // 36 + 376 = 412. With no entries 36 remains.
  const int entries = arrange(*this, kLeft, kInRow, {24, -24}, {174, -188});
  if (engine::Object* const panel = ObjPanelLeft ? ObjPanelLeft->find("Bg") : nullptr)
    panel->rect()->setHeight(36 + 188 * float((entries + kInRow - 1) / kInRow));
  arrange(*this, kRight, 1, {-28, -154}, {0, -110});
  // The car buttons are skipped by the range of their kinds, so this step leaves their visibility
  // as it was set elsewhere.
  for (const Use& each : kBottom)
    if (each.type < MyScreen::BT_Incar || each.type > MyScreen::BT_Shop_Mod_Car)
      showIfItCounts(this->*each.button, each.type);
}

void Hud::bindButtons() {
  for (const std::span<const Use> group : {std::span<const Use>(kTop), {kRight}, {kBottom}})
    for (const Use& each : group) onSwitch(this->*each.button, [=] { perform(each.type); });
  for (const Use& each : kLeft)
    (this->*each.button).SetActionOnClick([=, this] {
      // The button lies inside the left panel, so this closes the panel before the action runs; an
      // action that opens something finds it already shut.
      toggleLeft();
      perform(each.type);
    });
  onSwitch(BtnLeft, [this] { toggleLeft(); });

  // A tap beside a window closes it.
  for (auto& panel : {ObjPanelLeft, ObjMenuEmoji})
    MyButton(panel.get()).SetActionOnClick([this, panel] {
      OutsidePanelClick(panel, Beside::Menu);
      SetFocusPanel();
    });
}

void Hud::toggleLeft() {
  const bool opens = ObjPanelLeft && !ObjPanelLeft->activeSelf();
  // Only opening ends the current menu. SetFocusPanel has to come last, as it reads the panel's
  // new state.
  if (opens) MenuMain::end();
  if (ObjPanelLeft) ObjPanelLeft->setActive(opens);
  SetFocusPanel();
}
