#include "client/match/IconInDancePopup.h"

#include "client/characters/OwnActions.h"
#include "client/people/MenuIcon.h"
#include "client/ui/Showcase.h"
#include "client/ui/templates.h"
#include "engine/ui/Rect.h"

using namespace engine;

static const Window<IconInDancePopup> window("/Popups/IconInDancePopup",
                                             {part("Bg/ScrollView/Content", &IconInDancePopup::tabContent)});

void IconInDancePopup::SetNewUI() { build(window); }

void IconInDancePopup::InitUI() {
  constexpr int kColumns = 4;
  constexpr float kCell = 106, kHalf = 48;
  tabContent->destroyChildren();
  int count = 0;
  for (const MyActionInfo& action : OwnActions::gI().getListMyAction()) {
    if (action.type != MyActionInfo::ACTION_FACE) continue;
    Object* const item = instantiate(newUI("/ObjEmoji"), tabContent.get());
    if (!item) return;
    item->name = "Item: " + std::to_string(count);
    item->rect()->setAnchored({kHalf + kCell * float(count % kColumns), -kCell * float(count / kColumns)});
    item->need<ObjEmojiCs>().SetInfo(action);
    ++count;
  }
  tabContent->rect()->setHeight(kCell * float((count + kColumns - 1) / kColumns));
  tabContent->rect()->setAnchored(Vec2(0));
}

static const Showcase showcase("IconInDancePopup", [] { IconInDancePopup::gI().show(); });
