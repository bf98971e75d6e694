#include "client/ui/MenuMain.h"

#include "client/net/Answer.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"

namespace {
struct Remembered {
  engine::Ref<engine::Object> object;
};
}  // namespace

engine::Ref<engine::Object>& MenuMain::preObjMenu() { return engine::single<Remembered>().object; }

void MenuMain::end() {
  if (preObjMenu()) preObjMenu()->setActive(false);
}

void MenuMain::show() {
  if (!Answer::mayOpen()) return;
  end();
  Canvas::gI().currentMenu = this;
  InitUI();
  preObjMenu() = objMenu;
  note(Shown);
}

void MenuMain::note(Use use) const {
  constexpr int kMenu = 11;
  GlobalService::gI().noteShop(kMenu, IDmenu, use);
}
