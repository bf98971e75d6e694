/*
 * Plays a wedding on the player's screen. startWedding() keeps the script until both partners have
 * been built; then a Ceremony decides what happens when, and a WeddingStage shows cameras, items
 * and music. In each update() the Ceremony gets the time and the state of the couple, and
 * perform() carries out the News it returns. What is changed for the show is tied to borrowed:
 * giving it back also destroys ceremony_ and stage_, so code that may have run endWedding() must
 * check them before using them again.
 */
#include "client/wedding/WeddingScr.h"

#include <algorithm>

#include "client/base/MyMath.h"
#include "client/characters/DelayedActions.h"
#include "client/characters/Mirel.h"
#include "client/chat/ChatTextField.h"
#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"
#include "client/match/IconInDancePopup.h"
#include "client/media/ScreenshotManager.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/shell/StoredSettings.h"
#include "client/shell/endTap.h"
#include "client/sky/PixelEffect.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/Dialog.h"
#include "client/ui/Popup.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/AutoHidePopup.h"
#include "client/wedding/Wedding.h"
#include "client/wedding/WeddingStage.h"
#include "client/wedding/hall.h"
#include "client/world/CameraPlayer.h"
#include "client/world/ChairObj.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/borrow.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/render/Camera.h"
#include "engine/text/letters.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Window<WeddingScr> window(
    "/Scrs/WeddingScr", {part("Dark", &WeddingScr::dark), part("Plate", &WeddingScr::plate),
                         part("Plate/Names", &WeddingScr::txtCouple), part("BtnChat", &WeddingScr::btnChat),
                         part("BtnEmo", &WeddingScr::btnEmo), part("BtnName", &WeddingScr::btnName),
                         part("BtnShoot", &WeddingScr::btnShoot)});

// singleIfMade() keeps a restart from making the screen just to reset it.
static const At restart(Moment::RestartWedding, [] {
  if (auto* const screen = singleIfMade<WeddingScr>()) screen->borrowed.giveBack();
  Wedding::gI() = {};
});

// Tries again at each screen step while a script waits for its couple; without one the call
// returns early.
static const At step(Moment::ScreenStep, [] {
  if (auto* const screen = singleIfMade<WeddingScr>()) screen->beginIfCoupleIsThere();
});

// Both are looked up anew at each use and may be null, since either partner can leave during the
// ceremony.
static Mirel* groomOf() { return Load::gI().getMirel(Wedding::gI().idGroom); }
static Mirel* brideOf() { return Load::gI().getMirel(Wedding::gI().idBride); }

WeddingScr::WeddingScr() {
  IDscreen = 20;
  isEnableMenuRight = showsBubbles = true;
}

// Defined here, where Ceremony and WeddingStage are complete types, as deleting them requires.
WeddingScr::~WeddingScr() = default;

// --- Beginning and end

void WeddingScr::startWedding(WeddingScript script) {
  Wedding& wedding = Wedding::gI();
  // A script that arrives when the player is in no wedding is dropped.
  if (!wedding.isOnWedding) return;
  borrowed.giveBack();  // of one that goes on
  script_ = std::move(script);
  // The script's ids replace those known so far, because groomOf() and brideOf() look the couple
  // up by them.
  wedding.idGroom = script_.idGroom;
  wedding.idBride = script_.idBride;
  // Set before the first try: if somebody is still coming, the flag stays and the screen step
  // tries again.
  isAwaited_ = true;
  beginIfCoupleIsThere();
}

// It may come right behind the join, before the bodies of the two are built.
void WeddingScr::beginIfCoupleIsThere() {
  const Wedding& wedding = Wedding::gI();
  GameScr& world = GameScr::gI();
  isAwaited_ = isAwaited_ && wedding.isOnWedding;  // he may have left
  if (!isAwaited_ || world.isComing(wedding.idGroom) || world.isComing(wedding.idBride)) return;
  // Neither partner is still on the way, so one who is missing now won't turn up, and the wedding
  // ends instead of waiting.
  if (!groomOf() || !brideOf()) return endWedding();
  isAwaited_ = false;
  Load::gI().hideArrowTarget();
  // Comes before the ceremony and the stage are made, as borrow() registers in it the return that
  // destroys both.
  show();
  showPlate(groomOf()->name, brideOf()->name);
  DelayedActions::gI().startActionDelay();
  ceremony_ = std::make_unique<Ceremony>(script_.listWeddingInfo);
  stage_ = std::make_unique<WeddingStage>(script_);
  // The first step also comes through a cut: it begins in the dark, or at once if it is marked
  // kNoCut.
  perform(ceremony_->startCutscene());
}

void WeddingScr::endWedding() {
  // Cleared first, so that the screen step can't begin a ceremony that has just been ended.
  isAwaited_ = false;
  // Destroys ceremony_ and stage_. Callers return right away or check ceremony_ afterwards, and a
  // step taken from the ceremony by reference is gone too.
  borrowed.giveBack();
  ParkService::gI().sendInfoWedding(99);
  Wedding::gI().stateWedding = Wedding::STATE_DANCE;
  danceInHall();
}

void WeddingScr::build() {
  objScreen = window.make(*this, Main::gI().panelGeneral.get());
  // Without a panel nothing is wired up, and the next show() tries to build it again.
  if (!objScreen) return;
  btnChat.SetActionOnClick([] { ChatTextField::gI().showTF(); });
  btnEmo.SetActionOnClick([] { IconInDancePopup::gI().show(); });
  btnName.SetActionOnClick([this] { doOnOffName(); });
  btnShoot.SetActionOnClick([] { ScreenshotManager::gI().captureScreenshot(); });
}

void WeddingScr::show() {
  if (!objScreen) build();
  IDmap = Wedding::gI().MapID;
  MyScreen::show();
  // The plate may still be hidden from last time, while showName_ starts as true again in
  // borrow().
  if (plate) plate->setActive(true);
  borrow();
}

// However it ends, the last one taken is given back first.
void WeddingScr::borrow() {
  borrowCamera(borrowed, CameraPlayer::Type_Map);
  if (CameraPlayer* const camera = CameraPlayer::gI())
    camera->lockCamera = true, camera->canRotateCamera = camera->canChangeCamera = false;
  // The speaker is taken from script_, so the script has to be stored before the screen is shown.
  show_.emplace(Show::Rules{.placesPeople = true,
                            .keeps = [](int32_t) { return true; },
                            .speaker = script_.idMC,
                            .isFilmed = true});
  // Cleared for each ceremony, so that the musicians are seated once and film() runs once in every
  // one.
  isSetListTavoer_ = isLoadCamComplete_ = false;
  showName_ = true;
  // Undoes what the ceremony changed, whichever way it ends: speeds, hidden names, stage, ceremony
  // and rules.
  borrowed.onReturn([this] {
    speedUp();
    Load::gI().showHideNamePlayer(true);
    stage_.reset();
    ceremony_.reset();
    show_.reset();
  });
}

// --- Each physics step

static void closeWindows() {
  Canvas& canvas = Canvas::gI();
  Popup* const popup = canvas.currentPopup;
  // Popups that stay open by their own rule and the one for emotes are spared, as the player may
  // use emotes during the ceremony.
  if (popup && !popup->staysOpen() && popup != &IconInDancePopup::gI()) popup->close();
  AutoHidePopup::gI().close();
  canvas.currentDialog = canvas.currentSystemDialog = nullptr;
}

void WeddingScr::update() {
  if (ceremony_) closeWindows();
  MyScreen::update();
  if (!ceremony_ && !isAwaited_ && Wedding::gI().isOnWedding)
    return endWedding();  // another screen has ended it
  if (!ceremony_) return;
  // Asked again in each step until the camera rig is loaded; the ceremony's clock runs on
  // meanwhile.
  if (!isLoadCamComplete_ && stage_->loadCamWedding()) film();
  stage_->update(groomOf());
  perform(ceremony_->update(kStepSeconds, couple()));
  // perform() may just have ended the wedding, hence the second look at ceremony_.
  if (ceremony_ && dark) dark->setOpacity(ceremony_->darkness());
}

void WeddingScr::film() {
  isLoadCamComplete_ = true;
  // Until this is set it is 0, and the Ceremony changes no cameras.
  ceremony_->timeCameraEnd = stage_->timeCameraEnd();
  pauseMusic(borrowed);
  Wedding::gI().stateWedding = Wedding::STATE_WEDDING;
}

static bool isLooping(const Mirel& who) {
  // An action that isn't in the table counts as one that ends.
  const auto info = GameData::gI().actions->getActionInfo(who.action);
  return info && info->loop == 1;
}

Ceremony::Couple WeddingScr::couple() const {
  const Mirel *const groom = groomOf(), *const bride = brideOf();
  const WeddingInfo* const step = ceremony_->currentStepInfo();
  // With a partner gone, both flags are true so that the step needn't wait out its longest time.
  // Once its lines are said, the next cut leads to startNextStep(), which finds the partner
  // missing and ends the wedding.
  if (!groom || !bride || !step) return {true, true};
  const auto does = [step](const Mirel& who) { return who.action == step->actionFollow && !who.isWaitMove; };
  // A bride attached to the groom counts as taking part, whatever her own action is.
  const bool isAlong = bride->parent.get() == groom || does(*bride);
  return {does(*groom) && isAlong, isLooping(*groom) && isLooping(*bride)};
}

// The order matters. Items and lines belong to the step that has been playing, so they go before
// the next one clears the stage. beginCut() gives the couple their old speeds back before
// startNextStep() may slow them anew; for a step without a cut both come in one News.
void WeddingScr::perform(const Ceremony::News& news) {
  for (const size_t item : news.items) stage_->playItem(*news.step, item);
  // A new item may hang where a name is shown, so the names are checked again.
  if (!news.items.empty()) showNamesOfCouple();
  for (const size_t line : news.lines) doOnChat(news.step->listChatInfo[line]);
  if (news.camera) stage_->takeCamera(*news.camera);
  if (news.isCutBegun) beginCut();
  if (news.begins) startNextStep(*news.begins);
  if (news.isOver) endWedding();
  // startNextStep() may have ended the wedding above, and endCut() needs the ceremony.
  if (news.isCutOver && ceremony_) endCut();
}

void WeddingScr::doOnChat(const WeddingChatInfo& line) const {
  constexpr int kSeconds = 5;
  Mirel* const speaker = Load::gI().getMirel(line.idPlayer);
  // A line whose speaker isn't in the hall is skipped, though the ceremony still leaves time to
  // read it.
  if (!speaker) return;
  const auto face = GameData::gI().actions->getActionInfo(line.actionFace);
  if (face && face->type == ActionInfo::Type_Face && face->IDTextureBefore > 0)
    speaker->face.playFaceAni(face->IDTextureBefore);
  speaker->tag.ChatPopup(kSeconds, ChatTextField::convertForeign(line.infoChat));
}

// --- Between two steps

static void showPixels(bool isOn) {
  if (!Main::gI().camera) return;
  Object& camera = Main::gI().camera->object();
  // The effect is added when first switched on and afterwards only enabled or disabled; switching
  // it off before that does nothing.
  auto* effect = camera.get<PixelEffect>();
  if (!effect && isOn) effect = &camera.add<PixelEffect>();
  if (effect) effect->setEnabled(isOn);
}

void WeddingScr::beginCut() {
  // Each step sets its own speeds, so those of the last one must not carry over.
  speedUp();
  showPixels(false);
}

// Of all effects only this one changes the picture.
void WeddingScr::endCut() {
  constexpr int8_t kPixels = 3;
  const WeddingInfo* const step = ceremony_->currentStepInfo();
  // Waits for the end of the cut, since beginCut() has switched the effect off.
  if (step && step->typeEffect == kPixels && StoredSettings::gI().realLevelGraphics > 1) showPixels(true);
}

void WeddingScr::seatMusicians() const {
  for (const tavoerInfo& each : script_.listTavoer) {
    Mirel* const who = Load::gI().getMirel(each.idTavoer);
    const DynamicObject* const instrument = DynamicObjects::gI().getDynamicObj(each.idItem);
    const ChairObj* const seats = instrument ? instrument->chair() : nullptr;
    // No instrument, or one without seats, gives kNoPlace, the same as no free seat, so one check
    // below covers them all.
    const int seat = seats ? seats->getSeatable() : ChairObj::kNoPlace;
    if (!who || seat == ChairObj::kNoPlace) continue;
    who->setPosition(seats->getPosJoin(seat));
    who->OnActionItem(instrument->idChair, int16_t(seat), -1);
  }
}

// --- A step begins

static void makeReady(Mirel& who, const WeddingInfo::Partner& part) {
  // The old walk and action are dropped before the partner is moved, so that neither goes on from
  // the new place. A zero posFrom leaves the partner standing where they are.
  who.resetMove();
  who.resetAction();
  if (part.posFrom != Vec3(0)) who.setPosition(Load::RayCastToY(part.posFrom));
}

static void invite(const WeddingInfo& step) {
  const auto& actions = step.listWeddingActionGuest;
  const auto& corners = step.listRandomPosMapObj;
  // Two corners make a place, and a single one left over is ignored: 5 corners give 2 places.
  const int places = int(corners.size() / 2);
  for (Mirel* guest : Load::gI().everybody()) {
    if (Wedding::gI().isOfCouple(guest->ID)) continue;
    if (!actions.empty())
      guest->SetNextAction(actions[size_t(gameClock().random(0, int(actions.size())))], -1);
    if (places == 0) continue;
    // Place 1 has corners 2 and 3. The corners may be told in any order, so the smaller and larger
    // value of each axis are sorted out below; y of a corner is z in the world.
    const auto pair = 2 * size_t(gameClock().random(0, places));
    const Vec2 a = corners[pair], b = corners[pair + 1];
    guest->setPosition(Load::RayCastToY({gameClock().random(std::min(a.x, b.x), std::max(a.x, b.x)), 0,
                                         gameClock().random(std::min(a.y, b.y), std::max(a.y, b.y))}));
  }
  // Comes after the draw, so that guests named in the script get their own action and place
  // instead of the drawn ones.
  for (const WeddingCustomGuest& each : step.listWeddingCustomGuest) {
    Mirel* const guest = Load::gI().getMirel(each.idGuest);
    if (!guest) continue;
    guest->SetNextAction(each.actionGuest, each.angleGuest);
    if (each.posGuest != Vec3(0)) guest->setPosition(each.posGuest);
  }
}

void WeddingScr::startNextStep(const WeddingInfo& step) {
  // Done with the first step of a ceremony only.
  if (!std::exchange(isSetListTavoer_, true)) seatMusicians();
  stage_->clearItems();
  Mirel *const groom = groomOf(), *const bride = brideOf();
  // The return is needed: step lies inside the ceremony that endWedding() destroys.
  if (!groom || !bride) return endWedding();
  // Only the partners themselves report the step. The count has already moved on to the following
  // one, so 1 is taken off: the first step is reported as 0.
  if (groom->isOwn() || bride->isOwn())
    ParkService::gI().sendInfoWedding(int(ceremony_->currentStepWedding()) - 1);
  makeReady(*groom, step.groom);
  makeReady(*bride, step.bride);
  stage_->showCameras(step);
  walk(step, *groom, *bride);
  stage_->showItems(step);
  // Comes after showItems(), because it looks for items above the couple.
  showNamesOfCouple();
  invite(step);
  stage_->playMusic(step.MusicID);
}

void WeddingScr::walk(const WeddingInfo& step, Mirel& groom, Mirel& bride) {
  constexpr Vec3 kBeside{10, 0, 0};
  const auto act = [](Mirel& who, const WeddingInfo::Partner& part) {
    who.SetNextAction(part.action, part.angle);
  };
  // Nobody walks here: both just act, and those with a body are turned at once.
  if (!step.isWalked()) {
    act(groom, step.groom);
    act(bride, step.bride);
    for (auto& [who, part] : {std::pair(&groom, &step.groom), {&bride, &step.bride}})
      if (who->gameObj) who->setAngle(part->angle);
    bride.isPlayer2 = step.actionFollow != -1;
    return;
  }
  // The speeds are set before any walk begins.
  slowDown(groom, step.groom.vMove);
  slowDown(bride, step.bride.vMove);
  // The couple walks as one: only the groom gets a target, and the bride follows him. Without both
  // bodies, or with actionFollow 0, each walks alone further down.
  if (step.actionFollow != 0 && groom.gameObj && bride.gameObj) {
    // He looks ahead before she takes his arm.
    groom.setAngle(MyMath::Angle(step.groom.posTo - groom.GetPosition()));
    bride.setAngle(step.bride.angle);
    // She starts 10 units beside her own starting point, set down on the ground there.
    bride.setPosition(Load::RayCastToY(step.bride.posFrom + kBeside));
    bride.SetFollow(groom, step.actionFollow);
    bride.isPlayer2 = true;
    groom.IDInteract = bride.ID;
    groom.SetMoveTo(step.groom.posTo, step.groom.angle, false);
    return;
  }
  for (auto& [who, part] : {std::pair(&groom, &step.groom), {&bride, &step.bride}}) {
    // One whose target is zero stays and only acts, while the other walks.
    if (part->posTo != Vec3(0)) who->SetMoveTo(part->posTo, -1, false);
    act(*who, *part);
  }
}

void WeddingScr::slowDown(Mirel& who, int16_t vMove) {
  constexpr float kSpeeds = 17;  // are told so many times
  if (vMove == 0) return;
  // The usual speed is noted before it is overwritten, so that speedUp() can restore it.
  speeds_.emplace_back(who, who.v);
  // A told speed of 34 gives 2; 0 has returned above and keeps the usual speed.
  who.v = float(vMove) / kSpeeds;
}

void WeddingScr::speedUp() {
  // The list is emptied as it is used, so a second call, as when a cut is followed by the end,
  // changes nothing. Those who have left meanwhile are skipped.
  for (const auto& [who, speed] : std::exchange(speeds_, {}))
    if (who) who->v = speed;
}

// --- The player

void WeddingScr::doOnOffName() {
  showName_ = !showName_;
  Load::gI().showHideNamePlayer(showName_);
  plate->setActive(showName_);
  // The switch above covers everybody, so the couple's names are then hidden again where an item
  // takes their place.
  showNamesOfCouple();
}

void WeddingScr::showPlate(const std::string& groom, const std::string& bride) const {
  if (txtCouple) txtCouple->setText(oneLine(groom) + " & " + oneLine(bride));
}

// What hangs over them, as rings do, takes the place of their names.
void WeddingScr::showNamesOfCouple() const {
  constexpr Vec3 kName{0, 38, 0};
  constexpr float kNear = 12;
  // Looks for an item within 12 units of the point 38 above each partner, about where the name
  // hangs.
  for (Mirel* const each : {groomOf(), brideOf()})
    if (each && stage_)
      each->tag.showName(Load::gI().areNamesShown &&
                         !stage_->hasItemNear(each->GetPosition() + kName, kNear));
}

// A tap into the upper right corner goes on to the next step, here alone.
void WeddingScr::updateKey() {
  constexpr int kCorner = 100;
  Canvas& canvas = Canvas::gI();
  // A square of 100 by 100: on a canvas 800 wide it starts at x = 700.
  const bool isCorner = canvas.isPointGui(canvas.w - kCorner, 0, kCorner, kCorner);
  if (ceremony_ && canvas.isPointerClick && isCorner) {
    // The tap is used up before the base class looks at the keys below, so that it doesn't count
    // twice.
    endTap();
    perform(ceremony_->startCutscene());
  }
  MyScreen::updateKey();
}

bool WeddingScr::isFreeChatGuest() const {
  // Before the first step and without a ceremony the answer is false.
  const WeddingInfo* const step = ceremony_ ? ceremony_->currentStepInfo() : nullptr;
  return step && step->isFreeChatGuest;
}

// What the master of ceremonies says stands in the script.
void WeddingScr::onChatFromMe(const std::string& text) {
  if (Mirel::own() && Mirel::own()->ID != Show::now().speaker) MyScreen::onChatFromMe(text);
}

// Shows the bare screen with sample names and no ceremony, so update() finds nothing to play.
static const Showcase showcase("WeddingScr", [] {
  if (WeddingScr::gI().IsCurrent()) return;  // a real one
  WeddingScr::gI().show();
  WeddingScr::gI().showPlate("Nguyễn Hoàng Nam", "Thảo Vy");
});
