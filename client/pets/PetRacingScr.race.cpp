// The race itself: to the line, three seconds of waiting, the script, and the winner.
#include "client/pets/PetRacingScr.h"

#include <algorithm>
#include <utility>

#include "client/characters/Mirel.h"
#include "client/characters/PetOnShow.h"
#include "client/characters/Suspense.h"
#include "client/data/AssetManager.h"
#include "client/data/ResGame.h"
#include "client/net/Session.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/stalls/ShopTradeScr.h"
#include "client/texts/pets.h"
#include "client/ui/Popup.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/whenFree.h"
#include "client/world/borrow.h"
#include "engine/core/Loop.h"
#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rect.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static constexpr float kWaits = 3, kResult = 10;  // seconds

// Asks without making the screen, so it is false until the race has been opened once.
static const Suspense untilOneSeesOneself([] {
  const auto* const race = singleIfMade<PetRacingScr>();
  return race && race->IsCurrent();
});

void PetRacingScr::takeCamera() {
  // The camera is borrowed once, even if the screen is shown again. When it goes back, the player
  // stops watching.
  if (!borrowed.isAny()) {
    borrowCamera(borrowed, CameraPlayer::Type_RewardRace);
    borrowed.onReturn([this] { lookAway(); });
  }
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->lockCamera = true;
  updateCamera();
}

// A race goes on without him.
void PetRacingScr::lookAway() {
  // Only the view ends here. phase_ is left alone, so goOn keeps moving the race.
  if (isRacing()) state_ = State::Closed;
  show_.reset();
  chosen_ = -1;
  PetManager::gI().clearPetShowInfo();
}

void PetRacingScr::startRacing(const Result& result) {
  // Comes before result_ is replaced, because the bill of the race before is still read from it.
  tellResult();  // of the one before
  result_ = result;
  phase_ = Phase::ToTheLine;
  for (Racer& each : listPetInfo)
    if (each.takesPart) each.ready();
  const auto* const stall = singleIfMade<ShopTradeScr>();
  // phase_ is already set, so goOn runs the race unwatched and tells the bill once the winner is
  // there.
  if (stall && stall->isOpen()) return;   // who sells stays there, and reads how it ends
  if (Show::isOn()) return tellResult();  // so does whoever dances, drives or marries, and sees no pets
  isOverBoard_ = IsCurrent();
  if (!isOverBoard_) {
    interruptLast();
    // What had borrowed the camera and the people would come back without them.
    for (const MyScreen* each = lastScr; each; each = each->lastScr)
      if (each->borrowed.isAny()) lastScr = each->lastScr;
    showNoResetMirel();
  }
  setState(State::Racing);
  show_.emplace(Show::Rules{.isFilmed = true});
  updateCamera();
}

void PetRacingScr::update() {
  const bool isBoard = state_ != State::Racing && state_ != State::Result;
  if (isBoard && state_ != State::Closed) {
    timeCountdown = std::max(timeCountdown - kStepSeconds, 0.f);
    showTimes();
    // A bet still being set is not sent when the time runs out.
    if (timeCountdown <= 0) setState(State::Closed);
  }
  // Set to true before the refresh, so that cells still without a picture can make it false again
  // and are asked for once more.
  if (isBoard && !std::exchange(hasPictures_, true)) pets->refresh();
  showChosen();
  if (state_ == State::Result) {
    if (const auto& winner = PetManager::gI().petInfo) {
      winner->updateAction();
      // Starts the action again each time the winner has fallen back to standing.
      if (result_.actionWin != 0 && winner->action == winner->standAction)
        winner->playAction(result_.actionWin);  // as long as one looks
    }
    updateCamera();
    // Here timeStart_ counts down from kResult, whereas during the race advance counts it up.
    timeStart_ -= kStepSeconds;
    if (timeStart_ < 0) return closeScr();
  }
  MyScreen::update();
}

void PetRacingScr::goOn() {
  if (phase_ != Phase::None) updateRacing();
}

// Only the winner has to be done, not the whole field. If no racer bears the number PetWin, this
// is true as soon as the running begins.
bool PetRacingScr::isDecided() const {
  return phase_ == Phase::Running && std::ranges::all_of(listPetInfo, [this](const Racer& each) {
           return each.IDpet != result_.PetWin || each.isDone();
         });
}

// Moves the race by one physics step and needs nobody watching, so tellResult can call it in a
// loop.
void PetRacingScr::advance() {
  timeStart_ += kStepSeconds;
  for (Racer& each : listPetInfo) {
    if (!each.takesPart) continue;
    // Comes before update, so that a new step of the script already moves the racer in this
    // physics step.
    if (phase_ == Phase::Running) each.runScript();
    each.update();
    // The race runs towards smaller x, so this keeps the foremost place reached and never goes
    // back.
    if (phase_ == Phase::Running) result_.posCamera.x = std::min(result_.posCamera.x, each.place().x);
  }
  // Who takes no part stands from the start and does not hold up the others.
  if (phase_ == Phase::ToTheLine && std::ranges::all_of(listPetInfo, &Racer::stands)) {
    phase_ = Phase::Waiting;
    timeStart_ = 0;
  } else if (phase_ == Phase::Waiting && timeStart_ >= kWaits) {
    phase_ = Phase::Running;
  }
}

void PetRacingScr::updateRacing() {
  // The message of a lost connection stays, and ends the race.
  if (!Session::Game().isConnected()) {
    // Cleared along with the race, so that the next close leaves the screen. No bill is told in
    // this case.
    isOverBoard_ = false;
    clearData();
    return setState(State::Closed);
  }
  const bool isWatched = state_ == State::Racing;
  if (Popup* const popup = Canvas::gI().currentPopup; isWatched && popup && !popup->staysOpen()) {
    popup->interrupted();
    popup->close();
  }
  advance();
  countdown->setActive(isWatched && phase_ == Phase::Waiting);
  // The floor of 0.1 keeps the count from showing 0: it reads 3, 2, 1 and stays at 1 until the
  // running begins.
  txtCountdown->setText(std::to_string(int(std::ceil(std::max(kWaits - timeStart_, 0.1f)))));
  // Who watches sees all of them come in; who does not is told as soon as the winner is done.
  if (isWatched && phase_ == Phase::Running && std::ranges::all_of(listPetInfo, &Racer::isDone))
    showResult();
  else if (!isWatched && isDecided())
    tellResult();
  // After showResult the state is Result, so this already places the camera before the winner.
  if (isWatched) updateCamera();
}

void PetRacingScr::updateCamera() {
  constexpr float kBehind = 30;
  const auto& main = Main::gI().camera;
  if (!main) return;
  Object& camera = main->object();
  if (camera.parent()) camera.setParent(nullptr);
  if (state_ == State::Result) {
    camera.setPosition(result_.posShowInfo + Vec3(0, 20, 65));
    camera.setEuler({20, 180, 0});
    return;
  }
  const Vec3 at = state_ == State::Racing ? result_.posCamera : Vec3(0);
  // The camera waits 30 ahead of the line and stays until the foremost is more than 30 past it.
  // From x = 100 it stands at 70; with the foremost at 39 it starts to follow, at 69.
  const bool isRunning = state_ == State::Racing && phase_ == Phase::Running,
             isFollowing = isRunning && camera.position().x > at.x + kBehind;
  if (isRunning && !isFollowing) return;
  camera.setPosition(Vec3(at.x, 0, at.z) + Vec3(isFollowing ? kBehind : -kBehind, 110, 170));
  camera.setEuler({30, 180, 0});
}

static std::string line(const std::string& label, int32_t amount) {
  return "\n" + label + ": " + ResGame::convertMoneyToString(amount);
}

std::string PetRacingScr::bill() const {
  return line(MyTT::TienCuoc, result_.TienCuoc) + line(MyTT::TienThang, result_.TienThang) +
         line(MyTT::TienThue, result_.TienThue) + line(MyTT::TienNhanDuoc, result_.TienNhanDuoc);
}

static void showGain(int8_t money, int32_t won) {
  if (Mirel* const own = Mirel::own()) own->tag.AddMoney(money, won);
}

// To whoever has turned away from a race that runs. The rest of it runs out at once, unseen: he reads how it
// has ended when it would have.
void PetRacingScr::tellResult() {
  constexpr float kLongest = 600;
  // Read before clearData, which sets phase_ to None. Without a bet there is nothing to tell.
  const bool isOpen = phase_ != Phase::None && result_.TienCuoc != 0;
  // The models go first, so the rest of the race runs on numbers alone.
  for (Racer& each : listPetInfo) each.hide();
  float left = 0;
  // left adds up how long the rest would have lasted. kLongest ends the loop even if the winner's
  // script never does.
  for (; isOpen && !isDecided() && left < kLongest; left += kStepSeconds) advance();
  const Racer* const winner = getPetRacingInfo(result_.PetWin);
  const std::string how = winner ? winner->name + MyTT::hasWonPetRace + "\n" : "";
  clearData();
  if (!isOpen) return;
  // Text, money and gain are copied, because the next race may have replaced result_ by the time
  // this is told.
  const auto tell = [text = how + bill(), money = TypeMoney, won = result_.TienNhanDuoc] {
    InfoPopup::gI().tellOfOther(text, [=] { showGain(money, won); });
  };
  if (left <= 0) return tell();
  const std::string race = "race " + std::to_string(IDracing);
  const auto tellThen = [=] { isAnswered(race), tell(); };
  whenFree(race, tellThen, nullptr, overIn(left));
}

void PetRacingScr::showResult() {
  // Must come before setState: lookAway inside it would turn Result back into Closed. It also
  // clears petInfo, which is to hold the winner.
  clearData();
  setState(State::Result);
  showGain(TypeMoney, result_.TienNhanDuoc);
  timeStart_ = kResult;
  const Racer* const winner = getPetRacingInfo(result_.PetWin);
  txtWinner->setText(winner ? winner->name : "");
  constexpr float kWithBet = 480, kWithout = 220;
  txtResult->object().parent()->rect()->setHeight(result_.TienCuoc == 0 ? kWithout : kWithBet);
  // Each line of the bill begins with a line break; the first one is dropped.
  txtResult->setText(result_.TienCuoc == 0 ? "" : bill().substr(1));
  if (!winner) return;
  Pet& pet = *PetManager::gI().loadPetShowInfo({.IDpet = winner->IDpet,
                                                .IDinfo = winner->IDinfo,
                                                .IDtexture = winner->IDtexture,
                                                .IDParticle = result_.IDparticleWin},
                                               result_.posShowInfo);
  if (result_.actionWin != 0) pet.playAction(result_.actionWin);
  if (pet.gameObj) pet.createParticle();
}
