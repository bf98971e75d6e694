#include "client/chat/TabChat.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/chat/Prefabs_ChatInfo.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/ui/MyScreen.h"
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
static const At shown(Moment::ScreenCharacter, clearLines);  // they belong to the last place

void TabChat::created() { basePosMenuChat_ = object().rect()->anchored(); }

void TabChat::DoChat(const ChatInfo& line) {
  const MyScreen* const screen = Canvas::gI().currentScreen();
  TabChat* const tab = tabOf(Main::gI().panelWorld);
  if (!screen || !tab) return;
  Vec2 place = tab->basePosMenuChat_ + Vec2(0, screen->coveredBelow);
  if (!screen->isEnableChatTab) {
    constexpr float kBelowTop = 448;
    if (screen->kind != MyScreen::Kind::Dance) return;
    place.y = screenSize().y / pixelsPerUnit() - kBelowTop;
  }
  tab->object().rect()->setAnchored(place);
  tab->object().setActive(true);
  tab->add(line);
}

// The oldest is used again for the new one.
void TabChat::add(const ChatInfo& line) {
  countDestroy_ = 0;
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
  constexpr float kHighest = 4 * 73, kBottom = 20;  // four lines of one row each
  float y = 0;
  for (auto each = lines_.rbegin(); each != lines_.rend(); ++each) {
    if (!*each) continue;
    Rect& item = *(*each)->object().rect();
    // Whole lines only, and always the latest.
    const bool fits = y == 0 || y + item.height() <= kHighest;
    item.object().setActive(fits);
    item.setAnchored({0, y + kBottom});
    y += fits ? item.height() : kHighest;
  }
  object().rect()->setHeight(std::min(y, kHighest) + kBottom);
}

void TabChat::late() {
  constexpr float kSeconds = 20;
  if ((countDestroy_ += loop().frameSeconds()) >= kSeconds) clear();
}

void TabChat::clear() {
  object().destroyChildren();
  object().rect()->setHeight(1);
  object().setActive(false);
}
