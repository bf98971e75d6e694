/*
 * Puts one line of text on the dialog panel for a given number of seconds. start() makes the
 * object on first use, sizes and places it, and sets itself as the Canvas's current system dialog;
 * update() counts the time down and then hides the object. A new start() takes over the same
 * object with its own text and time.
 */
#include "client/ui/popups/SystemDiaLog.h"

#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/texts/chat.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Showcase.h"
#include "client/ui/templates.h"
#include "engine/core/Loop.h"
#include "engine/templates/Binding.h"
#include "engine/ui/Label.h"

using namespace engine;

static const Binding<SystemDiaLog> parts({"NewUI/Prefabs/VX2/Popups/SystemDialog"},
                                         {part("Text", &SystemDiaLog::text)});

void SystemDiaLog::SetNewUI() {
  // Made once only, so start() may call this each time.
  if (objDialog) return;
  objDialog = instantiate(newUI("/Popups/SystemDialog"), Main::gI().panelDialog.get());
  if (objDialog) parts.bind(*this, *objDialog);
}

void SystemDiaLog::start(const std::string& info, float timeShow) {
  constexpr float kAround = 40;
  time = timeShow;
  SetNewUI();
  if (!objDialog || !text) return;
  objDialog->setActive(true);
  text->setText(info);
  Rect& background = *objDialog->rect();
  // The background follows the text: a text 60 high gives 100.
  background.setHeight(text->preferredHeight() + kAround);
  const MyScreen* screen = Canvas::gI().currentScreen();
  y = screen && screen->hasLinesAbove ? 350 : -350;
  background.setAnchoredY(float(y));
  show();
}

void SystemDiaLog::show() { Canvas::gI().currentSystemDialog = this; }

void SystemDiaLog::update() {
  // Takes off one fixed step per call, so the seconds are right only if this is called once per
  // step.
  if (time > 0)
    time -= kStepSeconds;
  else if (objDialog)
    objDialog->setActive(false);
}

static const Showcase showcase("SystemDiaLog",
                               [] { SystemDiaLog::gI().start("Lan " + MyTT::guibuzzdenban, 3); });
