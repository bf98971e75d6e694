/*
 * Draws the key row of the current measure and the beat bar under it. `step` lays out the row anew
 * when the schedule moves to another measure, then moves the beat and refreshes each key from the
 * match's state. The match is only read here; what is kept is the pictures, the number of the
 * measure they were made for, and the pulse of the beat mark.
 */
#include "client/match/UIArrowBarDance.h"

#include <algorithm>
#include <cmath>

#include "client/data/CapchaImages.h"
#include "client/data/GameData.h"
#include "client/match/DanceMatch.h"
#include "client/match/KeyDanceImages.h"
#include "client/match/pictures.h"
#include "engine/core/Loop.h"
#include "engine/resources/Pictures.h"
#include "engine/templates/Binding.h"
#include "engine/ui/Picture.h"

using namespace engine;

static constexpr float scaleGui = 1.5f;

static const Binding<UIArrowBarDance> parts(
    {"NewUI/Prefabs/VX2/Scrs/DanceScr"},
    {part("4K/ArrowBar", &UIArrowBarDance::panel), part("4K/ArrowBar/Bg", &UIArrowBarDance::Bg),
     part("4K/ArrowBar/Bg/Arrow", &UIArrowBarDance::Arrow),
     part("4K/ArrowBar/PowerBar/Bg", &UIArrowBarDance::bar),
     part("4K/ArrowBar/PowerBar/Bg/Beat", &UIArrowBarDance::Beat),
     part("4K/ArrowBar/PowerBar/Bg/PowerPin", &UIArrowBarDance::PowerPin),
     part("4K/ArrowBar/Level/Lvl", &UIArrowBarDance::Lvl)});

UIArrowBarDance::UIArrowBarDance(Object& screen) {
  constexpr float kMark = 0.8f;  // of the bar
  parts.bind(*this, screen);
  // Counted from the middle of the bar: 0.8 - 0.5 puts the mark 0.3 of the width to the right.
  // `showBeat` must use the same share, or the pin would meet the mark at the wrong moment.
  if (Beat) Beat->rect().setAnchoredX((kMark - 0.5f) * bar->rect().width());
}

void UIArrowBarDance::step(const DanceMatch& match) {
  if (!panel || !Lvl) return;
  panel->setActive(true);
  // `measure_` starts at -1, so the first real measure also builds its row.
  if (measure_ != match.schedule.curAniPlayer) setKeyDance(match);
  showBeat(match);
  updateKeyDance(match);
}

// --- The beat

void UIArrowBarDance::showBeat(const DanceMatch& match) {
  constexpr float kStep = 0.1f;
  // The clamp yields exactly 0.1 or 1 at the ends, which is why the comparison below can use
  // equality to turn the pulse round.
  beatScale_ = std::clamp(beatScale_ + (isGrowing_ ? kStep : -kStep), kStep, 1.f);
  if (beatScale_ == 1 || beatScale_ == kStep) isGrowing_ = !isGrowing_;
  Beat->object().setLocalScale({beatScale_, 1, 1});

  // The mark stands at four fifths, so that one also sees what is too late.
  constexpr float kMark = 0.8f;
  const AnimateClip* const now = match.schedule.current();
  const float round = 4 * match.map.tempo, end = now ? now->timeEnd() : 0;
  // One pass of the pin takes four beats. At the end of the measure the share is 0.8, on the mark;
  // one beat earlier it is 0.55. Two beats late gives 1.3, and taking off the whole part brings
  // the pin back in from the left at 0.3. Without a measure the passes count from time 0.
  const float part = (match.schedule.musicTime - end) / round + kMark;
  PowerPin->rect().setAnchoredX((part - std::floor(part) - 0.5f) * bar->rect().width());
}

void UIArrowBarDance::showLevel(int keys) {
  // For couples the level is half the length of the row: 12 keys show as 6.
  if (isCouple_) keys /= 2;
  const auto digit = [](int value) {
    return loadSprite("hd/ResImg/Number/imgLevel_" + std::to_string(value));
  };
  constexpr float kDigit = 30;
  // The picture for the tens is made when first needed, and afterwards only hidden or shown.
  Object* tens = Lvl->object().find("Tens");
  if (keys >= 10 && !tens) {
    tens = &Object::make("Tens", &Lvl->object());
    auto& picture = tens->add<Picture>();
    picture.setTakesTaps(false);
    picture.rect().setSize(Lvl->rect().size());
    picture.rect().setAnchored({-kDigit, 0});
  }
  if (tens) tens->setActive(keys >= 10);
  if (keys >= 10) tens->need<Picture>().setSprite(digit(keys / 10 % 10));
  // The tens hang 30 to the left of the ones and move along with them. Shifting the ones 15 to the
  // right therefore centres both digits.
  Lvl->rect().setAnchoredX(keys >= 10 ? kDigit / 2 : 0);
  Lvl->setSprite(digit(keys % 10));
}

// --- The keys

Sprite UIArrowBarDance::look(int set, int frame) const {
  const std::string folder = "hd/ResImg/BoardDance/";
  const std::string name = isCouple_ ? "MiniKey/img_ArrowC" : "img_Arrow";
  return loadSprite(folder + name + std::to_string(set) + std::to_string(frame));
}

// Throws the old pictures away and makes three for each key: the key, its focus frame and its
// tick. `showKey` uses places in `keys_` to index the match's rows, so these must not become
// shorter while the measure lasts.
void UIArrowBarDance::setKeyDance(const DanceMatch& match) {
  constexpr float kLeast = 756, kMargin = 20, kBetweenPads = 880;
  measure_ = match.schedule.curAniPlayer;
  isCouple_ = match.isCouple();
  const size_t count = match.keys.keyDance.size();
  const float gap = isCouple_ ? 4 : 8, width = isCouple_ ? 40 : 50;
  Arrow->destroyChildren();
  keys_.clear();
  Bg->object().setActive(count > 0);
  const float needed = float(count) * (gap + width) + kMargin;
  // Ten single keys need 10 * 58 + 20 = 600, and 880 / 600 gives a scale of about 1.47. Eight need
  // 484 and keep the full 1.5; their 726 is then widened to the least width, 756.
  const float scale = std::min(kBetweenPads / needed, scaleGui);
  // The keys are placed with `scaleGui` already in their distances, so only the rest of the scale
  // is applied here.
  Arrow->setLocalScale(scale / scaleGui);
  Bg->rect().setWidth(std::max(kLeast, scale * needed));
  for (size_t i = 0; i < count; ++i) {
    Key key;
    key.image = addPicture(*Arrow, "Key_" + std::to_string(i), look(0, 0));
    // Centres the row: of three keys the middles lie at -1, 0 and 1 steps.
    key.image->rect().setAnchoredX(scaleGui * (gap + width) * (float(i) + 0.5f - float(count) / 2));
    const char* const focus = isCouple_ ? "MiniKey/img_Arrow_C0" : "img_Arrow_0";
    key.focus =
        addPicture(key.image->object(), "Focus", loadSprite("hd/ResImg/BoardDance/" + std::string(focus)));
    key.check = addPicture(key.image->object(), "Check", loadSprite("hd/ResImg/BoardDance/img_T"));
    key.check->rect().setAnchored(key.image->rect().size() * 0.4f);
    keys_.push_back(key);
  }
  showLevel(int(count));
}

void UIArrowBarDance::updateKeyDance(const DanceMatch& match) {
  // Outside the time for keys the row is hidden, and its pictures are left as they were.
  const bool isShown = match.schedule.isKeyTime() && !keys_.empty();
  Bg->object().setActive(isShown);
  if (!isShown) return;
  for (size_t i = 0; i < keys_.size(); ++i) {
    showKey(i, match);
    keys_[i].focus->object().setActive(int(i) == match.keys.curPosKey);
  }
}

void UIArrowBarDance::showKey(size_t place, const DanceMatch& match) {
  constexpr int kCovered = 12, kFirstSent = 1000, kCoveredSent = 10000, kUncover = 9000;
  const KeyRow& row = match.keys;
  const AnimateClip* const measure = match.schedule.current();
  // Negative for keys already behind the cursor, 0 for the one that is due.
  const int code = row.keyDance[place], ahead = int(place) - row.curPosKey;
  auto& [image, focus, check] = keys_[place];
  check->object().setActive(false);

  const auto sent = [&, &image = image](const ImagePtr& picture, float turn) {
    image->setSprite(picture ? MyImage::createSprite(picture) : look(0, kCovered));
    image->object().setLocalEuler({0, 0, turn});
  };
  image->object().setLocalEuler(Vec3(0));
  // Keys that are passed over keep their usual look; the others behind the cursor show what was
  // pressed.
  if (ahead < 0 && !KeyRow::isPassedOver(code)) {
    int pressed = row.keyPressCur[place];
    const bool isWrong = pressed >= KeyRow::kWrong, isJudged = pressed >= KeyRow::kRight;
    // The stored value is the arrow, 1 to 4, plus an offset once it is judged. Without the offset
    // it picks frames 0 to 3 of set 3.
    pressed -= isWrong ? KeyRow::kWrong : isJudged ? KeyRow::kRight : 0;
    if (pressed >= 1 && pressed <= 4) image->setSprite(look(3, pressed - 1));
    check->object().setActive(isJudged);
    if (isJudged)
      check->setSprite(loadSprite(isWrong ? "hd/ResImg/BoardDance/img_F" : "hd/ResImg/BoardDance/img_T"));
  } else if (measure && row.isCheck(int(place))) {
    constexpr int kSmaller = 50;
    // Couples use the pictures 50 ids higher: 3 becomes 53. Each step of `cap_Dir` turns the
    // picture by -90 degrees.
    const auto id = int8_t(measure->cap_ID + (isCouple_ ? kSmaller : 0));
    sent(GameData::gI().capchaImages->getImgCapcha(0, id), float(measure->cap_Dir) * -90);
  } else if (code >= kCoveredSent) {
    // Covered until it is due. Code 10005 then shows picture 1005, since these ids begin at 1000
    // like those below.
    sent(ahead == 0 ? KeyDanceImages::gI().getKeyDanceImage(code - kUncover) : nullptr, 0);
  } else if (code >= kFirstSent) {
    sent(KeyDanceImages::gI().getKeyDanceImage(code), 0);
  } else if (code >= 13 && code <= 20) {
    // Only the due key and the one after it are uncovered: code 15 shows frame 2 there, and the
    // cover further ahead.
    image->setSprite(look(0, ahead > 1 ? kCovered : code - 13));
  } else if (code >= 1 && code <= 12) {
    image->setSprite(look(0, code - 1));
  }
  // Codes outside the ranges above, such as 0 or 21 to 999, leave a gap in the row.
  image->object().setActive(code >= 1 && (code <= 20 || code >= kFirstSent));
}
