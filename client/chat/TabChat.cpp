/*
 * Stacks up to four of the latest lines over the world and clears them once 20 seconds pass
 * without a new one. DoChat wakes the tab, has it checked against the current screen, places it
 * and adds the line; late repeats the check and counts the time. place sets highest_, which both
 * SetSize and the items' own sizing read, so it has to come before add.
 */
#include "client/chat/TabChat.h"

#include <algorithm>
#include <utility>

#include "client/chat/ChatTextField.h"
#include "client/chat/Prefabs_ChatInfo.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/ui/MyScreen.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/templates.h"
#include "engine/core/Loop.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Rect.h"
#include "engine/ui/spaces.h"

using namespace engine;

static const Registered<TabChat> registered("TabChat", {}, {"Rect"});

static const At start(Moment::StartObjects,
                      [] { instantiate(newUI("/MenuChat"), Main::gI().panelWorld.get()); });

static TabChat* tabOf(const Ref<Object>& world) {
  Object* const menu = world ? world->find("MenuChat") : nullptr;
  return menu ? menu->get<TabChat>() : nullptr;
}

static void clearLines() {
  if (TabChat* const tab = tabOf(Main::gI().panelWorld)) tab->clear();
}
static const At restart(Moment::RestartScreens, clearLines);
static const At left(Moment::PlaceLeft, clearLines);

static bool hasRoomOn(const MyScreen& screen) {
  return screen.isEnableChatTab || screen.kind == MyScreen::Kind::Dance;
}

// The position from the template is kept, since place moves the tab away from it and needs it to
// return.
void TabChat::created() { basePosMenuChat_ = object().rect()->anchored(); }

void TabChat::DoChat(const ChatInfo& line) {
  TabChat* const tab = tabOf(Main::gI().panelWorld);
  if (!tab) return;
  tab->object().setActive(true);
  tab->followScreen();
  // followScreen places the tab only when it comes back into view. A change between two screens
  // that both have room goes unnoticed there, as does the very first line, since isHidden_ starts
  // as false.
  if (!tab->isHidden_) tab->place(*Canvas::gI().currentScreen());
  tab->add(line);
}

// Before another view the lines wait, also those that are said meanwhile: whoever comes back reads them.
void TabChat::followScreen() {
  const MyScreen* const screen = Canvas::gI().currentScreen();
  const bool isHidden = !screen || !hasRoomOn(*screen) || MsgPopup::gI().isOpen;
  if (std::exchange(isHidden_, isHidden) == isHidden) return;
  if (!isHidden) place(*screen);
  SetSize();
}

float TabChat::coveredBelow() {
  const TabChat* const tab = tabOf(Main::gI().panelWorld);
  if (!tab || !tab->object().active() || tab->isHidden_) return 0;
  const Rect& lines = *tab->object().rect();
  // In the upper half the lines cover nothing at the lower edge, so they count as 0.
  const bool isAbove = lines.anchored().y > lines.object().parent()->rect()->height() / 2;  // in a match
  return isAbove ? 0 : lines.anchored().y + lines.height();
}

// Where people are there to be looked at, only the latest line has room: above the box of a waiting room, and
// in a match beside the song.
void TabChat::place(const MyScreen& screen) {
  constexpr float kWide = 760, kBox = 1250, kBesideBack = 128, kSong = 230, kBelowTop = 116;
  constexpr Vec2 kLeftOfBox{-691, -14};
  const Vec2 size = screenSize() / pixelsPerUnit();
  const bool isMany = screen.kind != MyScreen::Kind::Dance, isWaiting = screen.isMeeting;
  Vec2 at = basePosMenuChat_;
  float wide = kWide;
  if (!isMany && isWaiting) {
    at = kLeftOfBox + Vec2(size.x / 2, screen.coveredBelow);
    wide = kBox;
  } else if (!isMany) {
    // On a view of 1920 by 1080 the line stands at 128, 964 and is 960 - 230 - 128 = 602 wide.
    at = {kBesideBack, size.y - kBelowTop};
    wide = size.x / 2 - kSong - kBesideBack;
  }
  highest_ = isMany ? 4 * kRow : kRow;
  typing_ = ChatTextField::gI().coveredBelow();  // the answer hides nothing that is said
  at.y = std::max(at.y, typing_);
  object().rect()->setAnchored(at);
  object().rect()->setWidth(wide);
}

// The oldest is used again for the new one.
void TabChat::add(const ChatInfo& line) {
  countDestroy_ = 0;
  // Slots a, b, c, d become b, c, d, a, so the oldest item, or a slot still empty, stands last and
  // takes the new line.
  std::ranges::rotate(lines_, lines_.begin() + 1);
  auto& item = lines_.back();
  if (!item) {
    Object* const made = instantiate(newUI("/ChatInfo"), &object());
    item = made ? made->get<Prefabs_ChatInfo>() : nullptr;
  }
  if (!item) return;
  item->SetInfo(line);
  SetSize();
}

void TabChat::SetSize() {
  constexpr float kBottom = 20;
  float y = 0;
  // Once a line doesn't fit, all older ones stay out too, so no gap appears. With heights 73, 132,
  // 132, 73 from the latest on and a limit of 292, the third would reach 337 and is hidden, and so
  // is the fourth, though 205 + 73 would fit.
  bool isFull = false;
  for (auto each = lines_.rbegin(); each != lines_.rend(); ++each) {
    if (!*each) continue;
    Rect& item = *(*each)->object().rect();
    // Whole lines only, and always the latest.
    isFull = isFull || (y > 0 && y + item.height() > highest_);
    item.object().setActive(!isFull && !isHidden_);
    item.setAnchored({0, y + kBottom});
    if (!isFull) y += item.height();
  }
  object().rect()->setHeight(y + kBottom);
}

void TabChat::late() {
  constexpr float kSeconds = 20;
  followScreen();
  // The field to type into can open, close or grow while the lines stand, and they have to move
  // with it.
  if (!isHidden_ && typing_ != ChatTextField::gI().coveredBelow()) place(*Canvas::gI().currentScreen());
  if ((countDestroy_ += loop().frameSeconds()) >= kSeconds) clear();
}

void TabChat::clear() {
  // The items go with the children, so add has to make new ones for the next lines.
  object().destroyChildren();
  object().rect()->setHeight(1);
  object().setActive(false);
}
