/*
 * Drives the client from the engine's callbacks. started() prepares scaling, panels, texts and
 * connections in an order in which each part finds what it needs. After that frame() handles
 * input, status labels and the screen's per-frame work, while step() advances screens and windows
 * at the physics rate. The three sessions for game, data and music are started here and closed in
 * quit(), after the last messages have gone out.
 */
#include "client/shell/Main.h"

#include "client/base/MyTT.h"
#include "client/base/mSystem.h"
#include "client/net/Answer.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/shell/ScaleGUI.h"
#include "client/shell/ScreenManager.h"
#include "client/texts/answers.h"
#include "client/texts/menu.h"
#include "client/ui/Borrowed.h"
#include "client/ui/Dialog.h"
#include "client/ui/MyScreen.h"
#include "client/ui/display/Hud.h"
#include "client/ui/display/JoyStick.h"
#include "client/ui/parts/OutsidePanelClick.h"
#include "client/ui/popups/AutoHidePopup.h"
#include "client/ui/popups/FadeScreen.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/Loop.h"
#include "engine/device/Device.h"
#include "engine/device/Push.h"
#include "engine/render/Camera.h"
#include "engine/render/Window.h"
#include "engine/resources/Library.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"

using namespace engine;

static const Registered<Main> registered("Main",
                                         {field("text", &Main::text), field("version", &Main::version),
                                          field("txtFPS", &Main::txtFPS), field("joyStick", &Main::joyStick),
                                          field("joyStick2", &Main::joyStick2),
                                          field("camera", &Main::camera)});

namespace {
// single() keeps one instance for each type, so the reference gets a type of its own.
struct Only {
  Ref<Main> main;
};
}  // namespace

// Null until created() has run, and gI() dereferences it, so gI() must not be used earlier.
Ref<Main>& Main::main() { return single<Only>().main; }

// --- Start

void Main::created() { main() = this; }

void Main::started() {
  device().keepAwake(true);
  // Before Canvas::start(), which reads WIDTH and HEIGHT. The texts likewise come before
  // StartImages, whose features may count on them.
  ScaleGUI::gI().initScaleGUI();
  findPanels();
  Canvas::gI().start();
  reach(Moment::StartObjects);
  MyTT::gI().init();
  reach(Moment::StartImages);
  MsgPopup::gI().startLoading();
  Canvas::gI().updateIP();
  reach(Moment::StartBubbles);
  if (!MyTT::gI().isStartGame) reach(Moment::NoLanguage);
  // Run once, here: doRestartApp() closes the sessions and connects again without starting these
  // anew.
  for (Session* each : {&Session::Game(), &Session::Data(), &Session::Music()}) run(object(), each->update());
}

// 3:2 is 1.5 and counts as short; 16:9 is about 1.78 and doesn't.
bool Main::isShortScreen() { return float(window().width()) / float(window().height()) <= 1.7f; }

void Main::findPanels() {
  Object* canvas = scene().find("/Canvas");
  if (!canvas) throw std::logic_error("the start scene has no Canvas");
  panelWorld = canvas->find("PanelWorld");
  panelOut = canvas->find("PanelOut");
  panelGeneral = canvas->find("PanelGeneral");
  panelMoney = canvas->find("PanelMoney");
  panelDialog = canvas->find("PanelDialog");
  panelPopup = canvas->find("PanelPopup");
  panelPopupHolder = canvas->find("PanelPopup/PanelPopupHolder");
  chatpopupParent = canvas->find("ChatPopups");
}

// --- Each frame

void Main::frame() {
  countFrames();
  SendPing();
  showStatus();
  constexpr float kLongest = 2'000'000'000;
  Canvas& canvas = Canvas::gI();
  canvas.timeLogin += loop().frameSeconds() * 1000;
  if (canvas.timeLogin > kLongest) canvas.timeLogin = 0;
  // Input comes before the work, so that what a key or tap changes takes effect in the same frame.
  canvas.updateKey();
  canvas.updateFunction();
  reach(Moment::FramePurchases);
  reach(Moment::FrameProfilePictures);
  reach(Moment::FrameScreenshots);
  reach(Moment::FrameSound);
  if (input().pressed(Key::Escape)) goBack();
  if (input().pressed(Key::Enter)) InfoPopup::gI().confirm();
}

// There is nothing else to go back from, but for a banner. While something that was tapped is under way, Back
// is for that, and not for the whole game.
static void leave() {
  if (AutoHidePopup::gI().isShown()) return AutoHidePopup::gI().goBack();
  // If recall() returns true, this press has been used up on the pending question, and the player
  // isn't asked about quitting.
  if (!Answer::place() || Session::Game().orders.recall(Orders::Kind::Question)) return;
  InfoPopup::gI().startYesNo(MyTT::BanMuonThoatGame,
                             std::make_shared<Command>(MyTT::yes, [] { loop().quit(); }));
}

// The phone's back key.
void Main::goBack() {
  Popup* popup = Canvas::gI().currentPopup;
  Dialog* dialog = Canvas::gI().currentDialog;
  MyScreen* screen = Canvas::gI().currentScreen();
  // A popup goes before a dialog; with neither, tapBesideInner() is given null.
  const Ref<Object> window = popup ? popup->objPopup : dialog ? dialog->objDialog : nullptr;
  // One press takes one branch at most, and the order is the priority. The tests act as well:
  // closeMenu() and the screen's goBack() return true once they have dealt with the press, and
  // leave() is reached only if both return false. A popup that stays open swallows the press.
  if (CAMERA_MODE)
    setCameraMode(!HIDE_GUI);
  else if (Session::Game().orders.recall(Orders::Kind::Opens))
    screen->onRecalled();
  else if (tapBesideInner(window.get()))
    return;
  else if (!popup && dialog)
    dialog->goBack();
  else if (!popup && !Hud::gI().closeMenu() && !(screen && screen->goBack()))
    leave();
  else if (popup && !popup->staysOpen())
    popup->goBack();
}

void Main::countFrames() {
  frameTime_ += loop().frameSeconds();
  ++frames_;
  if (frameTime_ < 1) return;
  // The surplus is dropped and not carried over: with frames of 0.4 s, the third reaches 1.2 s and
  // fps becomes "3".
  frameTime_ = 0;
  fps = std::to_string(frames_);
  frames_ = 0;
}

void Main::SendPing() { Session::Game().watch(); }

std::string Main::GetPing() const { return std::to_string(Session::Game().ping) + " ms"; }

void Main::showStatus() {
  Canvas& canvas = Canvas::gI();
  if (text) {
    const std::string data = Session::Data().status(), music = Session::Music().status();
    std::string status;
    // With isSVTest and isDisSVTest both set, status stays empty and clears the label.
    if (!canvas.isSVTest)
      status = data.empty() && music.empty() ? "" : data + " " + music;
    else if (!canvas.isDisSVTest)
      status = "SV TEST!\nFPS: " + fps + " Ping: " + std::to_string(Session::Game().ping) + " " + data + " " +
               music;
    text->setText(status);
  }
  if (txtFPS) txtFPS->setText("fps " + fps);
  if (version) {
    if (isShowVersion) version->setText("Version: " + canvas.version + " - " + canvas.subVersion);
    version->object().setActive(isShowVersion);
  }
}

// --- Each physics step

void Main::step() {
  reach(Moment::StepStables);
  ScreenManager::gI().step();
  // Reaches the catalogue, map, ads and emoticon moments itself, which places them between
  // StepStables and StepMoney.
  Canvas::gI().update();
  FadeScreen::gI().step();
  reach(Moment::StepMoney);
  reach(Moment::StepAssets);
}

// What the screens tell as they end still goes out.
void Main::quit() {
  Borrowed::endAll();
  Session::Game().flush();
  for (Session* each : {&Session::Game(), &Session::Data(), &Session::Music()}) each->close();
  // Empty handlers, so that a push arriving from now on calls nothing in the client.
  push().listen({}, {});
}

void Main::UnloadUnusedAssets() {
  constexpr int kPause = 3;
  // Outside the pause: the screen is told on every call, even when nothing is unloaded.
  if (MyScreen* screen = ScreenManager::gI().GetCurrent()) screen->sendChangeScreen();
  const int64_t now = mSystem::currentTimeSecond();
  // After an unload at 100, a call at 102 returns and one at 103 unloads. The first test is for a
  // clock that was set back: at 50 it unloads at once, instead of waiting until 103.
  if (now >= lastTimeUnload_ && now - lastTimeUnload_ < kPause) return;
  lastTimeUnload_ = now;
  resources().unloadUnused();
}
