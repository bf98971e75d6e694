/*
 * Passes physics steps and frames on to the current dialogs, popup, menu and screen, and turns
 * pointer events into flags and coordinates. ScaleGUI has to be initialised before start(), which
 * takes w and h from it; update() repeats both when the window changes size. The window slots are
 * plain pointers that others set and clear, so they are tested anew at each use.
 */
#include "client/shell/Canvas.h"

#include "client/base/RMS.h"
#include "client/base/myReader.h"
#include "client/base/myWriter.h"
#include "client/shell/Moment.h"
#include "client/shell/ScaleGUI.h"
#include "client/shell/ScreenManager.h"
#include "client/shell/endTap.h"
#include "client/ui/Dialog.h"
#include "client/ui/MenuMain.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Popup.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/Clock.h"
#include "engine/core/Object.h"
#include "engine/core/log.h"
#include "engine/device/Device.h"
#include "engine/render/Camera.h"
#include "engine/render/Window.h"
#include "engine/ui/ScreenKeyboard.h"

static constexpr float kGuiDepth = 1;

static engine::Vec3 middleOfScreen() {
  return {engine::window().width() / 2, engine::window().height() / 2, 0};
}

void Canvas::start() {
  for (engine::Camera* each : engine::allCameras())
    if (each->depth == kGuiDepth) camGUI = each;
  // A window of 1280 by 720 gives size 360 at (640, 360, 0). update() compares this position with
  // the current middle of the window, so it also serves as the record of the size last set up.
  if (camGUI) {
    camGUI->size = float(engine::window().height() / 2);
    camGUI->object().setPosition(middleOfScreen());
  }
  engine::screenKeyboard().setOnHeight([](float height) { gI().keyboardMoved(int(height)); });
  // Truncated and then raised by one, so that a fraction is covered: 1137.8 gives 1138, but an
  // even 640 gives 641.
  w = int(ScaleGUI::gI().WIDTH) + 1;
  h = int(ScaleGUI::gI().HEIGHT) + 1;
  deviceModel = engine::device().model;
  Provider = isAppStore ? "-2" : "-1";
  getSubIMEI();
}

MyScreen* Canvas::currentScreen() const { return ScreenManager::gI().GetCurrent(); }

// What no longer belongs to anything current is hidden, one step later.
static void hide(engine::Ref<engine::Object>& object) {
  if (object && object->activeSelf()) object->setActive(false);
}

void Canvas::update() {
  if (camGUI && camGUI->object().position() != middleOfScreen()) {  // the window has another size
    ScaleGUI::gI().initScaleGUI();
    start();
  }
  reach(Moment::StepCatalogue);
  reach(Moment::StepMap);
  if (currentSystemDialog) currentSystemDialog->update();
  gameTick = gameTick == INT32_MAX ? 0 : gameTick + 1;
  // Clearing the slot is enough to close a dialog: the next step finds it empty and deactivates
  // the object left behind. The menu below works the same way.
  currentDialog ? currentDialog->update() : hide(Dialog::preObjDialog());
  if (currentPopup) currentPopup->update();
  currentMenu ? currentMenu->update() : hide(MenuMain::preObjMenu());
  reach(Moment::StepAds);
  reach(Moment::StepEmoticons);
}

void Canvas::updateKey() {
  // Whatever covered the loading view is gone.
  if (auto* view = engine::singleIfMade<MsgPopup>(); view && view->isOpen && !currentPopup)
    currentPopup = view;
  if (Popup* const popup = currentPopup)
    popup->updateKey();
  else if (currentMenu)
    currentMenu->updateKey();
  // The screen gets its input even under a popup or menu; updateFunction() is what holds back its
  // work while a popup is open.
  if (MyScreen* screen = currentScreen()) screen->updateKey();
}

void Canvas::updateFunction() {
  if (MyScreen* screen = currentScreen(); screen && !currentPopup) screen->updateFunction();
  if (currentDialog) currentDialog->updateFunction();
}

void Canvas::keyboardMoved(int height) {
  if (currentPopup) currentPopup->init(height);
  if (MyScreen* screen = currentScreen()) screen->init(height);
}

// --- Pointer

void Canvas::pointerPressed(engine::Vec2 at) {
  isPointerDown = true;
  isDrag = isPointerRelease = isPointerDrag = isPointerMove = false;
  movePointer(at);
  // After movePointer(), so that dx() and dy() start from 0 with each press.
  pxL = px;
  pyL = py;
}

void Canvas::pointerDragged(engine::Vec2 at) {
  // Has to precede movePointer(), which overwrites mousePosition and would leave a difference of
  // zero.
  mouseDelta = at - mousePosition;
  movePointer(at);
  isDrag = isPointerDrag = isPointerMove = true;
  isPointerClick = false;
}

void Canvas::pointerReleased(engine::Vec2 at) {
  isPointerDown = isPointerDrag = false;
  // A release during a zoom isn't reported. isDrag stays set, so whoever handles the release can
  // still tell that it ended a drag.
  if (!isZoom) isPointerRelease = true;
  movePointer(at);
}

void endTap() { Canvas::gI().isPointerClick = Canvas::gI().isPointerRelease = false; }

void Canvas::pointerReset() { isPointerClick = isPointerDown = isPointerDrag = isPointerRelease = false; }

void Canvas::movePointer(engine::Vec2 at) {
  mousePosition = at;
  px = int(at.x);
  // Turns y over: in a window 720 high, y = 700 becomes py = 20.
  py = int(float(engine::window().height()) - at.y);
}

int Canvas::toGui(int pixels) const { return int(float(pixels) / ScaleGUI::gI().scaleH); }

bool Canvas::isPointGui(int x, int y, int width, int height) const {
  // The rectangle is brought to pixels because isPoint() compares with px and py. At a scale of
  // 1.5, x = 101 becomes 151, the fraction being dropped.
  const auto pixels = [scale = ScaleGUI::gI().scaleH](int units) { return int(float(units) * scale); };
  return isPoint(pixels(x), pixels(y), pixels(width), pixels(height));
}

std::string Canvas::getSubIMEI() {
  static constexpr const char* kKey = "W3DsubIMEI";
  if (!subIMEI.empty()) return subIMEI;
  // A record that can't be read leaves subIMEI empty, so a new number is made below and saved over
  // it.
  if (auto record = RMS::loadRMS(kKey))
    engine::guarded("the stored identity", [&] { subIMEI = myReader(*record).ReadUTF(); });
  if (!subIMEI.empty()) return subIMEI;
  subIMEI = std::to_string(engine::gameClock().random(1'000'000'000, 2'000'000'000));
  myWriter record;
  record.writeUTF(subIMEI);
  RMS::saveRMS(kKey, record.getData());
  return subIMEI;
}
