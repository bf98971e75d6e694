#include "client/ui/Dialog.h"

#include "client/shell/Canvas.h"
#include "client/ui/MenuMain.h"

namespace {
struct Remembered {
  engine::Ref<engine::Object> object;
};
}  // namespace

engine::Ref<engine::Object>& Dialog::preObjDialog() { return engine::single<Remembered>().object; }

void Dialog::show() {
  if (preObjDialog()) preObjDialog()->setActive(false);
  Canvas::gI().currentDialog = this;
  MenuMain::end();
  InitUI();
  preObjDialog() = objDialog;
}

void Dialog::done() { Canvas::gI().currentDialog = nullptr; }
