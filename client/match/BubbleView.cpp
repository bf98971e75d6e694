/*
 * Paints the bubbles, the one that ends the measure, and the combo, anew each frame from the state
 * of the match. frame() first rebuilds the bubbles if the schedule has moved to another measure,
 * since listBubble_, the measure's own list and the states are matched by index. The finishing
 * bubble is made once and kept across measures. showResult() only notes a result, which the
 * following frames then play.
 */
#include "client/match/BubbleView.h"

#include <algorithm>

#include "client/data/CapchaImages.h"
#include "client/data/GameData.h"
#include "client/match/DanceMatch.h"
#include "client/match/bubbleScale.h"
#include "client/match/pictures.h"
#include "client/ui/templates.h"
#include "engine/resources/Pictures.h"
#include "engine/templates/Binding.h"
#include "engine/ui/Picture.h"
#include "engine/ui/spaces.h"

using namespace engine;

using Parts = BubbleView::Parts;
static const Binding<Parts> parts({"NewUI/Prefabs/VX2/Bubble"},
                                  {part("Rimg1", &Parts::face), part("Rimg0", &Parts::centre),
                                   part("Rimg2", &Parts::ring), part("Eff", &Parts::label)});

static constexpr float scaleSize = 1.7f, kLargest = Bubbles::kLargest;

// The native size is set before scaling, so showing another sprite on the same picture does not
// enlarge it twice.
static void show(const Ref<Picture>& picture, const std::string& sprite) {
  picture->setSprite(loadSprite("hd/ResImg/BubbleDance/" + sprite));
  if (!picture->sprite()) return;
  picture->useNativeSize();
  picture->rect().setSize(picture->rect().size() * scaleSize);
}

// Callers may pass an opacity above 1, which keeps a picture full for a while before it fades. A
// hidden picture keeps its old scale and opacity.
static void set(const Ref<Picture>& picture, bool isShown, float scale = 1, float opacity = 1) {
  picture->object().setActive(isShown);
  if (!isShown) return;
  picture->object().setLocalScale({scale, scale, 1});
  picture->setOpacity(std::min(opacity, 1.f));
}

// Only the height is scaled, so the label unfolds from a flat line as high goes from 0 to 1.
static void setLabel(const Ref<Picture>& label, int result, float high, float opacity) {
  label->object().setActive(true);
  label->setSprite(loadSprite("hd/ResImg/BoardDance/text_Effect" + std::to_string(result)));
  label->useNativeSize();
  label->object().setLocalScale({1, high, 1});
  label->setOpacity(opacity);
}

// --- The measure

BubbleView::Bubble BubbleView::make(const std::string& name) const {
  // If the template gives no object, go stays null, and the callers have to check that before they
  // use the parts. A new bubble is hidden until it is drawn.
  Bubble bubble;
  bubble.go = instantiate(newUI("/Bubble"), goBubble_.get());
  if (!bubble.go) return bubble;
  bubble.go->name = name;
  parts.bind(bubble, *bubble.go);
  bubble.go->setActive(false);
  return bubble;
}

void BubbleView::makeMeasure(const DanceMatch& match) {
  measure_ = match.schedule.curAniPlayer;
  for (const Bubble& each : listBubble_)
    if (each.go) each.go->destroy();
  listBubble_.clear();
  const AnimateClip* const now = match.schedule.current();
  if (!now) return;
  for (const BubbleInfo& each : now->listBubble) {
    Bubble bubble = make("Bubble: " + std::to_string(each.ID));
    if (!bubble.go) return;
    const bool isBack = each.kind() == BubbleInfo::Type_SlideBack;
    const std::string pair = match.isCouple() ? "Couple" : "";
    const std::string kind = each.isHold() ? "Hold" : each.isSlide() ? "Slide" : "Touch";
    // A hold in a couple's dance gets HoldCouple1, HoldCouple0 and HoldCouple2. A slide has no
    // ring of its own and takes that of a touch, and a slide back looks the same with or without a
    // partner.
    show(bubble.face, isBack ? "Slide3" : kind + pair + "1");
    show(bubble.centre, isBack ? "Slide2" : kind + pair + "0");
    show(bubble.ring, (each.isHold() ? "Hold" : "Touch") + pair + "2");
    listBubble_.push_back(bubble);
  }
}

void BubbleView::draw(const Bubble& bubble, const BubbleInfo& info, const Bubbles::State& state,
                      Vec2 screen) {
  constexpr float kEighth = 45;
  bubble.go->setActive(state.isPaint);
  if (!state.isPaint) return;
  // Where it is touched, also while announcements push all down.
  bubble.go->setPosition(Vec3(Vec2(info.x, info.y) * screenSize() / screen, 0));
  // The ring grows twice as fast as the face, so it reaches kLargest, where it is hidden, when
  // curScale is only half of that.
  const float size = std::min(state.curScale, kLargest), ring = std::min(2 * state.curScale, kLargest);
  // Full up to a size of about 73, then fading: 80 gives 0.8, and from 100 on it stays at 0.2.
  const float opacity = std::max(0.2f, (1 - size / 100) * 3 + 0.2f);
  // Once touched, a bubble loses its face, except a hold, which keeps it a little enlarged until
  // it is judged.
  const bool isWaiting = !state.isHeld() && !state.isJudged(), isHolding = info.isHold() && state.isHeld();
  set(bubble.face, isWaiting || (isHolding && !state.isJudged()), isHolding ? 1.2f : size / 100, opacity);
  set(bubble.centre, !state.isJudged());
  set(bubble.ring, state.isHeld() && ring < kLargest, ring / 100);
  if (info.isSlide()) {
    // A direction above kAnyDirection is used as degrees as it stands; others count eighths, so 2
    // turns the arrow by 90.
    const bool isAny = info.dir > BubbleInfo::kAnyDirection;
    bubble.centre->object().setLocalEuler({0, 0, isAny ? float(info.dir) : float(info.dir) * kEighth});
  }
  if (!state.isJudged()) return bubble.label->object().setActive(false);
  if (state.touchResult != Dance::MISS) {
    // The label is still hidden only in the first frame after the judgement, so the burst is
    // loaded once. That needs setLabel(), which shows the label, to come later.
    if (!bubble.label->object().activeSelf()) show(bubble.face, "Burst");
    set(bubble.face, true, 1.4f * size / kLargest, 1.6f * (1 - size / kLargest));
  }
  setLabel(bubble.label, state.touchResult, std::min(size / 100, 1.f), opacity);
  bubble.label->rect().setAnchoredY(size * 2 / 3);
}

// The pictures by which the server checks that a person plays, as soon as they are there.
void BubbleView::showCheck(const Bubble& bubble, const AnimateClip& measure) {
  constexpr int kOfBubbles = 1;
  constexpr float kEighth = 45;
  // Without an image yet, the picture keeps its usual sprite, and the next frame asks again.
  const auto show = [](const Ref<Picture>& picture, int8_t id) {
    const ImagePtr image = GameData::gI().capchaImages->getImgCapcha(kOfBubbles, id);
    if (image) picture->setSprite(MyImage::createSprite(image));
  };
  show(bubble.centre, measure.cap_ID);
  show(bubble.face, measure.cap_ID_Pass);
  bubble.centre->object().setLocalEuler({0, 0, float(measure.cap_Dir) * kEighth});
}

void BubbleView::frame(DanceMatch& match) {
  if (!goBubble_) return;
  if (measure_ != match.schedule.curAniPlayer) makeMeasure(match);
  ShowCombo(match);
  ShowBubblePerKey(match);
  const AnimateClip* const now = match.schedule.current();
  for (size_t i = 0; now && i < listBubble_.size(); ++i) {
    draw(listBubble_[i], now->listBubble[i], match.bubbles.of(measure_)[i], match.map.screen);
    // This follows draw(), because it replaces the turn that draw() has given the centre.
    if (now->listBubble[i].isSlide() && now->isCheck(int(i))) showCheck(listBubble_[i], *now);
  }
}

// --- The end of the measure

float BubbleView::perScale(const DanceMatch& match) {
  // Falls from 3, four beats before the measure's end, to 0 at the end, and below 0 after it. With
  // a tempo of 0.5 the lead is 2 seconds, so one second before the end gives 1.5. A measure
  // without keys and the last one stay at 3, at which the finishing bubble is hidden.
  constexpr float kFar = 3, kBeats = 4;
  const AnimateClip* const now = match.schedule.current();
  const bool isLast = match.schedule.curAniPlayer >= match.map.count() - 1;
  if (!now || now->numberOfKey == 0 || isLast) return kFar;
  const float lead = kBeats * match.map.tempo;
  return std::min((now->timeEnd() - match.schedule.musicTime) * kFar / lead, kFar);
}

Vec2 BubbleView::finishPlace() {
  constexpr float kHigh = 100;
  const Vec2 screen = screenSize();
  return {std::trunc(screen.x / 2), kHigh * bubbleScale(screen.y)};
}

// Growth starts again from nothing, also when an earlier result still shows.
void BubbleView::showResult(int result) {
  resultPer_ = result;
  curScalePer_ = 0;
}

void BubbleView::ShowBubblePerKey(const DanceMatch& match) {
  constexpr float kFar = 3, kCloses = 280, kGrowth = 20 * scaleSize;
  if (!finish_.go) {
    finish_ = make("Bubble PerKey");
    if (!finish_.go) return;
    const std::string kind = match.isCouple() ? "PerCouple" : "Per";
    show(finish_.centre, kind + "0");
    show(finish_.face, kind + "1");
    show(finish_.ring, kind + "3");
  }
  finish_.go->setPosition(Vec3(finishPlace(), 0));
  const float scale = perScale(match), width = finish_.face->rect().width();
  const bool isResult = resultPer_ != Dance::NORESULT;
  finish_.go->setActive(isResult || scale < kFar);
  if (isResult) {
    // Growth and width both contain scaleSize, so the number of frames depends on the sprite
    // alone: a native width of 100 becomes 170 and is reached in five steps of 34.
    curScalePer_ = std::min(curScalePer_ + kGrowth, width);
    const float part = curScalePer_ / width;
    set(finish_.centre, false);
    set(finish_.face, resultPer_ != Dance::MISS, part);
    set(finish_.ring, resultPer_ != Dance::MISS, part * 1.5f, 1.1f - part);
    setLabel(finish_.label, resultPer_, part, 1);
    // A full-grown result stays until the end of the current measure is more than a third of the
    // lead, 4/3 beats, away.
    if (curScalePer_ >= width && scale > 1) resultPer_ = Dance::NORESULT;
    return;
  }
  // Without a result the face is the closing ring: twice its size and faint at scale 3, smaller
  // and fully opaque towards 0, where it keeps at least 0.4 of its size.
  finish_.label->object().setActive(false);
  set(finish_.ring, false);
  set(finish_.centre, true);
  // A ring that closes in on the centre.
  set(finish_.face, true, std::max((width + (1 - scale / kFar) * -kCloses) / width, 0.4f) + scale / kFar,
      1.3f - scale / kFar);
}

// --- The run

void BubbleView::ShowCombo(DanceMatch& match) {
  constexpr float kStep = 0.25f;
  constexpr int kFull = 30;  // all stars are lit, and later all in the other colour
  Object* const group = goBubble_->find("Combo");
  if (!group) return;
  // The shown number climbs by one in four frames, but a broken run drops at once, as the smaller
  // value wins.
  paintCombo_ = std::min(paintCombo_ + kStep, match.numCombo);
  const int combo = int(paintCombo_);
  group->setActive(combo >= 1);
  const int full = std::min(combo / kFull, 2);
  // The stage is stored each frame, so the sound plays once on reaching 30 and once on 60, and can
  // play again after the run has broken.
  if (std::exchange(soundCombo_, full) < full) match.sounds.PlayTouch(DanceSoundControl::TouchFullStar);
  if (combo < 1 || std::exchange(lastCurPaintCombo_, combo) == combo) return;
  showDigits(combo);
  showStars(combo);
}

void BubbleView::showDigits(int combo) {
  constexpr float kApart = 56;
  constexpr int kMost = 999;
  Object* const holder = goBubble_->find("Combo/Num");
  if (!holder) return;
  holder->destroyChildren();
  const std::string digits = std::to_string(std::min(combo, kMost));
  // Names count from the right and places from the middle: 120 gives Num2 at -56, Num1 at 0 and
  // Num0 at 56.
  for (size_t i = 0; i < digits.size(); ++i)
    addPicture(*holder, "Num" + std::to_string(digits.size() - 1 - i), spriteOfDigit(digits[i]))
        .rect()
        .setAnchored({kApart * (float(i) - float(digits.size() - 1) / 2), 0});
}

// One for each three in a row, and after ten of them the same again in another colour.
void BubbleView::showStars(int combo) {
  constexpr int kSlots = 10, kForOne = 3;
  constexpr float kApart = 50;
  const int count = std::min(combo / kForOne, 2 * kSlots), lit = count <= kSlots ? count : count - kSlots;
  Object* const holder = goBubble_->find("Combo/Star");
  // Three combos in a row share one count, so the stars are rebuilt only when it changes.
  if (!holder || std::exchange(lastNumStar_, count) == count) return;
  holder->destroyChildren();
  const bool isAgain = count > kSlots;
  for (int slot = 0; slot < kSlots; ++slot) {
    // The last lit star has a look of its own. A combo of 12 lights four: looks 1, 1, 1, 2, then 0
    // for the rest. A combo of 36 is two into the second round: 3, 4, then 1 for the rest.
    const int look = slot >= lit ? (isAgain ? 1 : 0) : (isAgain ? 3 : 1) + (slot == lit - 1);
    addPicture(*holder, "Star " + std::to_string(slot),
               loadSprite("hd/ResImg/BubbleDance/Star" + std::to_string(look)))
        .rect()
        .setAnchored({kApart * (float(slot) - float(kSlots - 1) / 2), 0});
  }
}
