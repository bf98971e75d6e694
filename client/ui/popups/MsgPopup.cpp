/*
 * Runs the view that hides the world during loading, and offers a restart when the server stays
 * silent. Both ways to start go through open, which sets the flags and turns on the second camera.
 * While the view is up, end only marks it as finished, and update counts the delay before it calls
 * leave; endNoWait skips that delay. The download methods merely store byte counts, which the
 * keepProgress task turns into text and a bar frame by frame.
 */
#include "client/ui/popups/MsgPopup.h"

#include <array>
#include <string_view>
#include <utility>

#include "client/base/Res.h"
#include "client/base/mSystem.h"
#include "client/characters/Mirel.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/shell/ScreenManager.h"
#include "client/texts/connection.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/WaitHint.h"
#include "client/ui/templates.h"
#include "client/world/MapLoader.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/MeshRenderer.h"
#include "engine/templates/Binding.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

using namespace engine;

static const Binding<MsgPopup> parts({"NewUI/Prefabs/VX2/Popups/DownloadPopup"},
                                     {part("TxtLoading", &MsgPopup::txtLoading),
                                      part("Version", &MsgPopup::txtVersion),
                                      part("LoadingBar", &MsgPopup::loadingBar)});

static constexpr Vec3 kView{0, -1000, 0};  // far below the world

MsgPopup::MsgPopup() {
  buildView();
  // Behind the dialogs, which may open meanwhile.
  bgDownload_ = instantiate(newUI("/Popups/DownloadPopup"), Main::gI().panelOut.get());
  // Without the panel no hint is made either. showHint relies on this: it tests only hint_ before
  // it reads bgDownload_.
  if (!bgDownload_) return;
  parts.bind(*this, *bgDownload_);
  if (Object* const hint = instantiate(newUI("/Popups/WaitHint"), Main::gI().panelOut.get()))
    hint_ = hint->get<WaitHint>();
  if (txtVersion) txtVersion->setText("Version " + Canvas::gI().version + " - " + Canvas::gI().subVersion);
  run(bgDownload_, keepProgress());
}

void MsgPopup::buildView() {
  bgScreen_ = instantiate("ViewTD/ScreenView");
  objArm = Object::make("ObjArm");
  objArm->setPosition(kView + Vec3(10.2f, -11.4f, -40.8f));
  Object& lookAt = Object::make("objLookAt", objArm.get());
  lookAt.setPosition(kView + Vec3(0, 8, -34));

  Object& eye = Object::make("SecondCamera", &lookAt);
  // The eye stands at (0, -1000, 0) and looks at (0, -992, -34), so slightly upwards. The backdrop
  // is placed along this direction, which must therefore be set first.
  eye.setPosition(kView);
  eye.lookAt(lookAt.position());
  secondCam_ = eye.add<Camera>();
  secondCam_->depth = 0;
  secondCam_->fieldOfView = 30;
  secondCam_->ownLight = true;

  if (bgScreen_) {
    constexpr std::array<std::array<std::string_view, 2>, 4> kColors{{{"0x1cfff2", "0x4ea6ee"},
                                                                      {"0x1cffa7", "0xc6d459"},
                                                                      {"0xfffaae", "0xe74c64"},
                                                                      {"0xffaed2", "0x8037d4"}}};
    bgScreen_->setPosition(kView + eye.forward() * 145.f);
    bgScreen_->setForward(eye.forward());
    bgLogo_ = bgScreen_->find("Logo");
    // Drawn once, when the view is built, so later loadings keep the same pair of colors.
    auto& colors = kColors[size_t(gameClock().random(0, int(kColors.size())))];
    if (auto* wall = bgScreen_->children().empty() ? nullptr : bgScreen_->child(0).get<MeshRenderer>()) {
      wall->material()->set("_Color", Res::hexToColor(colors[0]));
      wall->material()->set("_Color2", Res::hexToColor(colors[1]));
    }
  }
  openCamera(false);
}

void MsgPopup::openCamera(bool on) {
  secondCam_->setEnabled(on);
  if (bgScreen_) bgScreen_->setActive(on);
}

// --- Opening

void MsgPopup::startLoading() {
  if (isCurrent()) return;  // a second start must not move the character twice
  open();
}

void MsgPopup::startWaiting() {
  if (!isCurrent()) {
    Canvas::gI().currentMenu = nullptr;
    reach(Moment::ViewWaits);
    open();
    Session::Game().orders.leadAway();
  }
  // Has to follow open, which clears it. A view that is already up isn't opened again and only
  // begins to watch for the answer.
  waitsForAnswer_ = true;
}

void MsgPopup::open() {
  reach(Moment::ViewOpens);
  isWaitingPopup = isOpen = true;
  isEndWaitingPopup = false;  // of a place that a restart has left
  waitsForAnswer_ = false;
  delayTime_ = silence_ = 0;
  typeLoading = 1;
  openCamera(true);
  // Reads isOpen, so the flags above must be set by now.
  showHint();
  show();
  Main::gI().isShowVersion = !bgDownload_ || !bgDownload_->activeSelf();  // the panel tells it too
}

void MsgPopup::show() {
  ScreenManager::gI().FadeOut();
  becomeCurrent();
  loadComplete = false;
}

// --- Ending

void MsgPopup::end() {
  takeOfferBack();
  Main::gI().isShowVersion = false;
  // With the view up, the rest is left to update. Otherwise only a panel that openLoading has
  // shown is to be hidden, and the camera stays as it is while there is no current screen.
  if (isWaitingPopup) {
    isEndWaitingPopup = true;
    return;
  }
  if (ScreenManager::gI().GetCurrent()) openCamera(false);
  showPanel(false);
}

static bool isOwnDressed() {
  const Mirel* const own = Canvas::gI().mirel.get();
  // No character, or one without a gameObj, counts as dressed, so the view doesn't wait for
  // clothes that have nobody to wear them.
  return !own || !own->gameObj || !own->body.isShowLowModel();
}

void MsgPopup::offerRestart() {
  InfoPopup::gI().startMustAnswer(MyTT::yeucauthatbai, [] { Main::gI().doRestartApp(); });
}

// The answer has come all the same. Without a line there is no way on but that.
void MsgPopup::takeOfferBack() {
  // Doesn't make the popup just to take something back. The text names the message, so it must be
  // the one that offerRestart shows.
  auto* const info = singleIfMade<InfoPopup>();
  if (info && Session::Game().connected == 2) info->takeBack(MyTT::yeucauthatbai);
}

// What still comes in isn't missing. A line that is down tells it by itself, and one for data is tried once
// more.
void MsgPopup::watchForAnswer() {
  constexpr float kForAnswer = 20, kForMap = 30;
  const int64_t loaded = Session::downloaded;
  const Session& game = Session::Game();
  const bool isLoading = std::exchange(loaded_, loaded) != loaded;
  silence_ = isLoading || game.connected != 2 ? 0 : silence_ + kStepSeconds;
  const float longest = MapLoader::gI().isWaiting() ? kForMap : kForAnswer;
  // This return keeps silence_, so once unanswered is down to 1 the offer can come at the next
  // step. After an offer the count begins anew, and the next one needs another 20 or 30 seconds of
  // silence.
  if (silence_ <= longest || game.unanswered > 1) return;
  silence_ = 0;
  offerRestart();
}

void MsgPopup::update() {
  constexpr float kDelay = 1, kForClothes = 2, kReady = 0.8f;
  if (waitsForAnswer_ && !isEndWaitingPopup) watchForAnswer();
  if (!isEndWaitingPopup) return;
  // True in a single step, the one that crosses 0.8, for instance from 0.78 to 0.83, so the
  // preparation runs once for each ending.
  if (delayTime_ < kReady && delayTime_ + kStepSeconds >= kReady) drawing().prepareHidden();
  delayTime_ += kStepSeconds;
  // After 1 second the view goes if the character is dressed; at 1.5 seconds it still waits for
  // clothes, and past 2 it goes without them.
  if (delayTime_ <= kDelay || (delayTime_ <= kForClothes && !isOwnDressed())) return;
  leave();
  openCamera(false);
  reach(Moment::ViewEnds);
  loadComplete = true;
}

void MsgPopup::endNoWait() {
  takeOfferBack();
  leave();
  if (ScreenManager::gI().GetCurrent()) openCamera(false);
  reach(Moment::ViewEndsNow);
  Main::gI().isShowVersion = false;
}

void MsgPopup::leave() {
  // isOpen must fall before showPanel, which ends in showHint: with the panel hidden and isOpen
  // still true, the hint would come up.
  isOpen = isWaitingPopup = isEndWaitingPopup = false;
  delayTime_ = 0;
  if (isCurrent()) close();
  typeLoading = 0;
  showPanel(false);
}

// --- Progress

void MsgPopup::showPanel(bool shown) {
  if (bgDownload_) bgDownload_->setActive(shown);
  if (bgLogo_) bgLogo_->setActive(shown);
  showHint();
}

void MsgPopup::showHint() {
  if (hint_) hint_->show(isOpen && !bgDownload_->activeSelf());
}

// Now it is the player who is waited for.
void MsgPopup::closeLoading() {
  // While the view is open this brings the hint up, so the hint is taken down afterwards and not
  // before.
  showPanel(false);
  if (hint_) hint_->show(false);
}

void MsgPopup::openLoading() {
  showPanel(true);
  // The task ends when the panel is hidden, so it has to be started again each time the panel is
  // shown.
  if (bgDownload_) run(bgDownload_, keepProgress());
}

void MsgPopup::setDownloadSize(int32_t size) {
  totalSizeDownload_ = size;
  sizeDownload_ = 0;
  isShowSize_ = size > 0;
  reach(Moment::DownloadBegins);
  if (bgDownload_) run(bgDownload_, keepProgress());
}

void MsgPopup::checkDownloadSize(int32_t size) { sizeDownload_ += size; }

Task MsgPopup::keepProgress() {
  constexpr int kMebibyte = 1048576;
  const int own = ++progressTask_;  // a newer one takes over
  // A newer task has raised progressTask_, so the older one stops at its next frame and two never
  // write the same label in turn.
  while (own == progressTask_ && bgDownload_->activeSelf()) {
    const int received = sizeDownload_;
    std::string text = isShowSize_ ? "DOWNLOADING" : "LOADING";
    text += std::string(size_t(mSystem::currentTimeSecond() % 3) + 1, '.') + " ";
    // Whole mebibytes, rounded down: 5767168 of 10485760 bytes reads "5/10 MB" while the bar
    // stands at 0.55. A total below one mebibyte shows no numbers.
    if (isShowSize_ && totalSizeDownload_ >= kMebibyte)
      text +=
          std::to_string(received / kMebibyte) + "/" + std::to_string(totalSizeDownload_ / kMebibyte) + " MB";
    if (txtLoading) txtLoading->setText(text);
    if (loadingBar)
      loadingBar->setValue(totalSizeDownload_ ? float(received) / float(totalSizeDownload_) : 0);
    co_await nextFrame();
  }
}

static const Showcase showcase("MsgPopup", [] {
  // The panel comes first, so that open finds it active and leaves the hint hidden.
  MsgPopup::gI().openLoading();
  MsgPopup::gI().startLoading();
});
