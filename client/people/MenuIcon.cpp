/*
 * Shows the player's faces and gestures as a grid in a panel, and performs the one that is
 * clicked. toggle() opens or closes the panel, InitUI() finds the one that belongs to the current
 * screen, and update() does the rest once it is open. Two flags keep update() from repeating
 * itself: isGetIconAction for filling the grid, isPlaced_ for scrolling it.
 */
#include "client/people/MenuIcon.h"

#include <algorithm>
#include <array>

#include "client/characters/Mirel.h"
#include "client/characters/OwnActions.h"
#include "client/data/ActionInfo.h"
#include "client/data/ResGame.h"
#include "client/shell/Canvas.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Popup.h"
#include "client/ui/display/Hud.h"
#include "client/ui/templates.h"
#include "client/world/Bus.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

static const Registered<ObjEmojiCs> registered("ObjEmojiCs", {operation("Click", &ObjEmojiCs::Click)},
                                               {"Rect"});

static const Hud::Buttons buttons{{MyScreen::BT_ACTION, [] { MenuIcon::gI().toggle(true); }},
                                  {MyScreen::BT_EMOJI, [] { MenuIcon::gI().toggle(); }}};

// --- The panel

// Waiting rooms have one of their own.
static Object* panel() {
  const MyScreen* const screen = Canvas::gI().currentScreen();
  Object* const own = screen && screen->objScreen ? screen->objScreen->find("Right/MenuEmoji") : nullptr;
  return own ? own : Hud::gI().ObjMenuEmoji.get();
}

static bool isOpen() { return panel() && panel()->activeSelf(); }

void MenuIcon::toggle(bool atGestures) {
  if (Bus::gI().isAboard()) return;
  // Either button closes an open panel, also when the other one opened it.
  if (isOpen()) return close();
  atGestures_ = atGestures;
  isPlaced_ = false;
  show();
}

void MenuIcon::show() {
  IDmenu = 2;
  MenuMain::show();
}

void MenuIcon::InitUI() {
  Hud& hud = Hud::gI();
  // Compared before objMenu is overwritten: another panel has a grid of its own, which has to be
  // filled anew.
  if (objMenu != panel()) isGetIconAction = false;
  objMenu = panel();
  if (objMenu) objMenu->setActive(true);
  if (hud.ObjMenuRecord) hud.ObjMenuRecord->setActive(false);
  hud.SetFocusPanel();
}

void MenuIcon::close() {
  if (objMenu) objMenu->setActive(false);
  // A menu that has become the current one in the meantime is left in place.
  if (Canvas::gI().currentMenu == this) Canvas::gI().currentMenu = nullptr;
  Hud::gI().SetFocusPanel();
}

void MenuIcon::update() {
  if (!isOpen()) return close();  // something has covered it
  Object* const content = objMenu->find("Bg/ScrollView/Content");
  if (!content) return;
  OwnActions::gI().getListMyAction();  // in water it becomes another one
  // exchange() sets the flag and gives its former value, so the grid is filled once until somebody
  // clears the flag. Filling moves the content back to its start, hence the new scrolling.
  if (!std::exchange(isGetIconAction, true)) {
    fill(*content);
    isPlaced_ = false;
  }
  if (!std::exchange(isPlaced_, true)) scroll(*content);
}

void MenuIcon::scroll(Object& content) const {
  const auto isGesture = [](const std::unique_ptr<Object>& cell) {
    // Relies on fill(), which gives each cell an ObjEmojiCs with its action set.
    const auto& action = cell->get<ObjEmojiCs>()->action();
    return action->type == ActionInfo::Type_Anim || action->type == ActionInfo::Type_Anim_SV;
  };
  const auto& cells = content.children();
  const auto first = std::ranges::find_if(cells, isGesture);
  const bool isThere = atGestures_ && first != cells.end();
  // Cells lie at negative heights, so the sign is turned: after 10 faces the first gesture is in
  // the third row, at -212, and the list scrolls to 212. Without gestures it goes to the top.
  content.parent()->need<ScrollView>().scrollTo({0, isThere ? -(*first)->rect()->anchored().y : 0.f});
}

// --- The grid

void MenuIcon::fill(Object& content) {
  using Info = ActionInfo;
  fill(content, {Info::Type_Face_SV, Info::Type_Face, Info::Type_Anim_SV, Info::Type_Anim});
}

void MenuIcon::fill(Object& content, std::initializer_list<int8_t> types) {
  constexpr float kCell = 106, kHalf = 48;
  constexpr int kColumns = 4;
  content.destroyChildren();
  int count = 0;
  for (const int8_t type : types)
    for (const MyActionInfo& action : OwnActions::gI().getListMyAction()) {
      if (action.type != type) continue;
      Object* const cell = instantiate(newUI("/ObjEmoji"), &content);
      if (!cell) return;
      cell->name = "Item: " + std::to_string(count);
      // The sixth cell, count 5, lies in the second column and row, at (154, -106).
      cell->rect()->setAnchored({kHalf + kCell * float(count % kColumns), -kCell * float(count / kColumns)});
      cell->need<ObjEmojiCs>().SetInfo(action);
      ++count;
    }
  // Rounds up to whole rows: 9 cells take 3 rows and a height of 318, none take 0.
  content.rect()->setHeight(kCell * float((count + kColumns - 1) / kColumns));
  content.rect()->setAnchored(Vec2(0));
}

void ObjEmojiCs::SetInfo(const MyActionInfo& action) {
  act_ = action;
  hasPicture_ = false;
  Object* const badge = object().find("Circle");
  badge->setActive(action.count > 0);
  badge->find("Text")->need<Label>().setText(std::to_string(action.count));
  frame();
}

void ObjEmojiCs::frame() {
  if (!act_ || hasPicture_) return;
  const ImagePtr icon = act_->image();
  // Until the icon is there the loading picture stands in, and each frame asks again.
  hasPicture_ = icon != nullptr;
  object().need<Picture>().setTexture((icon ? icon : ResGame::gI().imgLoading)->texture);
}

void ObjEmojiCs::Click() {
  if (!act_ || !Mirel::own()) return;
  Mirel::own()->doFeelingAction(act_->IDAction);
  // fill() also serves other lists, so a cell may sit in a popup, which closes along with the
  // panel.
  if (Popup* const popup = Canvas::gI().currentPopup) popup->close();
  MenuIcon::gI().close();
}
