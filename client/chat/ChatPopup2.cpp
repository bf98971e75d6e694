/*
 * Shows what somebody says, in a small bubble that follows its speaker or a large one at a fixed
 * place. For a small one SetInfo sizes it through prepare and activates it; frame then counts its
 * time down, places it over the speaker and lets it grow, or shrink at the end until it is
 * inactive. Small ones share the list in ChatPopups, where each compares its area with those of
 * newer ones and moves up out of their way. Their sizes are in units, drawn at twice that size,
 * while areas are in pixels.
 */
#include "client/chat/ChatPopup2.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/base/mSystem.h"
#include "client/characters/Mirel.h"
#include "client/characters/NameScript.h"
#include "client/chat/coloured.h"
#include "client/media/VoiceRecordManager.h"
#include "client/people/SubMenuChar.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/parts/FreeSpot.h"
#include "client/world/Show.h"
#include "engine/core/Loop.h"
#include "engine/render/Camera.h"
#include "engine/templates/Binding.h"
#include "engine/templates/Reader.h"
#include "engine/ui/spaces.h"

using namespace engine;

static const Registered<ChatPopup2> small("ChatPopup2", {}, {"Rect"});
static const Registered<ChatPopup3D> large("ChatPopup3D", {}, {"Rect"});

static const Binding<ChatPopup2> smallParts(
    {part("Tail", &ChatPopup2::tail), part("Bg", &ChatPopup2::bubble), part("Text", &ChatPopup2::rtText),
     part("Text", &ChatPopup2::text), part("Voice", &ChatPopup2::ObjVoice),
     part("Voice/Text", &ChatPopup2::Voice_Content), part("Voice/BtnVoice", &ChatPopup2::btnVoice)});
static const Binding<ChatPopup3D> largeParts({part("Text", &ChatPopup3D::textGUI)});

static std::string textOf(const ChatPopups::Line& line) {
  return line.color == 0 ? line.content : coloured(line.content, line.color);
}

// --- Small

static constexpr float kDrawn = 2;  // so many times as large as it says: its letters are small
static constexpr float kLift = 10.5f;

void ChatPopup2::created() {
  smallParts.bind(*this, object());
  btnVoice->setOnClick([this] { VoiceRecordManager::gI().playVoiceRecord(IDvoice_); });
}

// Also used by wouldCover on a free bubble, so it may change size, text and speaker but must not
// activate it or start its time.
void ChatPopup2::prepare(const ChatPopups::Line& line) {
  constexpr float kAround = 50, kWidest = 200, kLowest = 88, kHighest = 210;
  constexpr Vec2 kVoice{100, 113};                                  // its card is less high
  constexpr float kAbove = 27.5f, kAboveBadge = 32, kHalfName = 2;  // the hip, where the name ends
  IDvoice_ = line.IDvoice;
  const bool isVoice = IDvoice_ != -1;
  ObjVoice->setActive(isVoice);
  rtText->setActive(!isVoice);
  Rect& background = *object().rect();
  if (isVoice) {
    background.setSize(kVoice);
  } else {
    text->setText(textOf(line));
    background.setWidth(std::min(std::ceil(text->preferredWidth()) + kAround, kWidest));
    // Text 20 high gives 70 and is raised to 88; text 300 high gives 350 and is cut to 210.
    background.setHeight(std::clamp(text->preferredHeight() + kAround, kLowest, kHighest));
  }
  // The pivot lies kLift below the lower edge, whatever the height: at a height of 105 it is -0.1.
  // The bubble grows out of that point.
  background.setPivot({0.5f, -kLift / background.height()});
  offset_ = line.isVip ? kAboveBadge : kAbove;
  if (const NameScript* const name = line.follow ? NameScript::of(*line.follow) : nullptr)
    offset_ = std::max(offset_, name->overHip() + kHalfName);  // over a hat
  follow_ = line.follow;
  above_ = 0;
}

void ChatPopup2::SetInfo(const ChatPopups::Line& line) {
  prepare(line);
  time = line.time;
  countedAt_ = loop().seconds();
  scale_ = 0;
  // Set before the first frame, so that others can already compare themselves with it.
  area_ = place();
  // The number orders the bubbles by age, which makeRoom needs to tell who gives way.
  number_ = ++ChatPopups::gI().said;
  object().setLocalScale(0);
  object().setActive(true);
  object().setLast();
}

Area ChatPopup2::placeOver(Vec2 speaker) const {
  const Vec2 size = Vec2(bubble->rect()->width(), bubble->rect()->height()) * kDrawn * pixelsPerUnit();
  // At one pixel per unit, a bubble 88 high reaches (10.5 + 88) * 2 = 197 pixels over the given
  // point.
  const float top = speaker.y + (kLift + object().rect()->height()) * kDrawn * pixelsPerUnit();
  return {{speaker.x - size.x / 2, top - size.y}, {speaker.x + size.x / 2, top}};
}

Vec3 ChatPopup2::overSpeaker() const {
  constexpr float kTail = 88;  // so high above its place it begins
  Vec3 pixel = Main::gI().camera->toScreen(follow_->position() + Vec3(0, offset_, 0));
  pixel.y = std::max(pixel.y, SubMenuChar::topOver(*follow_)) - kTail * pixelsPerUnit();
  // A depth of 0 counts as not seen in place and followSpeaker.
  if (!follow_->active()) pixel.z = 0;  // hidden by a screen, and so is what is said
  return pixel;
}

Area ChatPopup2::place() const {
  if (!follow_ || !Main::gI().camera) return {};
  const Vec3 pixel = overSpeaker();
  const Area over = placeOver(pixel);
  const auto middle = middleBesideCards(over);
  return middle && pixel.z > 0 ? over.moved({*middle - pixel.x, 0}) : Area();
}

bool ChatPopup2::wouldCover(const ChatPopups::Line& line) {
  prepare(line);
  // This bubble is free and so inactive, which keeps it from being compared with itself.
  return std::ranges::any_of(ChatPopups::gI().chatPopups, [area = place()](const Ref<ChatPopup2>& other) {
    return other && other->time > 0 && other->object().activeSelf() && other->area_.overlaps(area);
  });
}

// Newer ones stand right over their speakers, who may be neighbours. What they would cover moves up, and goes
// when there is no more room.
void ChatPopup2::makeRoom(Vec2 speaker) {
  constexpr float kBetween = 8, kQuick = 10, kButtons = 115;  // at the top of the picture
  area_ = placeOver(speaker);
  const float top = area_.max.y;
  const auto covers = [this](const Ref<ChatPopup2>& other) {
    // Only newer ones push older ones, so two bubbles can't push each other in turn.
    return other && other->number_ > number_ && other->time > 0 && other->object().activeSelf() &&
           other->area_.overlaps(area_);
  };
  const auto& all = ChatPopups::gI().chatPopups;
  // Each move sets the lower edge just over the newer bubble, which may lead into another one, so
  // the search begins again until none is covered. At one pixel per unit, a newer one reaching up
  // to 300 lifts this one to 308.
  for (auto newer = std::ranges::find_if(all, covers); newer != all.end();
       newer = std::ranges::find_if(all, covers))
    area_ = area_.moved({0, (*newer)->area_.max.y + kBetween * pixelsPerUnit() - area_.min.y});
  const float wanted = area_.max.y - top;
  // Goes a part of the way in each frame: half of it at 0.05 seconds, and no more than all of it
  // after a long frame.
  above_ += (wanted - above_) * std::min(kQuick * loop().frameSeconds(), 1.f);
  tail->setActive(wanted == 0);
  // One that has nothing to avoid stays, however high its speaker is.
  if (wanted > 0 && area_.max.y > screenSize().y - kButtons * pixelsPerUnit()) time = 0;
}

void ChatPopup2::frame() {
  constexpr float kGone = 0.5f;
  // Takes off the time on the clock since the last call, so a pause between frames counts too.
  time -= float(loop().seconds() - std::exchange(countedAt_, loop().seconds()));
  if (time > 0) {
    // Without a speaker near enough it goes at once, without shrinking, and is free again.
    if (!followSpeaker()) {
      time = 0;
      object().setActive(false);
      return;
    }
    if (IDvoice_ != -1) Voice_Content->setText(VoiceRecordManager::gI().caption(IDvoice_));
    grow(1);
  } else if (scale_ > kGone) {
    // It shrinks towards 0 but would only come near it, so it ends at half its size.
    grow(0);
  } else {
    object().setActive(false);
  }
}

void ChatPopup2::grow(float to) {
  scale_ += (to - scale_) * std::min(10 * loop().frameSeconds(), 1.f);
  object().setLocalScale(scale_ * kDrawn);
}

bool ChatPopup2::followSpeaker() {
  constexpr float kFarthest = 150, kEdge = 8, kCorner = 24;
  constexpr Vec3 kOutOfSight{0, -10000, 0};
  if (!follow_ || !Main::gI().camera) return false;
  Vec3 pixel = overSpeaker();
  const auto middle = middleBesideCards(placeOver(pixel).moved({0, above_}));
  const bool isSeen = middle && pixel.z > 0;
  // Cleared first, so that an unseen bubble leaves no old area for others to avoid.
  area_ = {};
  if (isSeen) {
    // The bubble may stand beside its speaker; the tail then moves back towards him. With the
    // speaker 40 pixels to the right and one pixel per unit, it moves by 20, as the bubble is
    // drawn twice as large.
    const float speaker = std::exchange(pixel.x, *middle);
    const float farthest = object().rect()->width() / 2 - kCorner;
    tail->rect()->setAnchoredX(
        std::clamp((speaker - pixel.x) / kDrawn / pixelsPerUnit(), -farthest, farthest));
    makeRoom(pixel);
  }
  constexpr float kFrame = 7;  // of the bubble, around its place
  const float top = pixel.y + (kLift + object().rect()->height() + kFrame) * kDrawn * pixelsPerUnit();
  // The upper edge stays kEdge under the top of the screen. With the place at 500, the edge at 800
  // and a screen 900 high, it can rise to 592 at most.
  pixel.y = std::min(pixel.y + above_, pixel.y + screenSize().y - kEdge - top);
  // Out of sight it is moved away and not made inactive, since inactive would mean free.
  object().setPosition(isSeen ? mSystem::positionToUISpace(pixel) : kOutOfSight);
  const auto& own = Canvas::gI().mirel;
  // The distance doesn't count while filming, nor without an own character.
  return !own || Show::now().isFilmed || glm::distance(follow_->position(), own->GetPosition()) <= kFarthest;
}

// --- Large

void ChatPopup3D::created() { largeParts.bind(*this, object()); }

// There is just one of these, so a new line takes the place of the one before and starts the time
// again.
void ChatPopup3D::SetInfo(const ChatPopups::Line& line) {
  constexpr float kAround = 30, kLowest = 100, kSeconds = 5, kBelow = 100;
  textGUI->setText(textOf(line));
  Rect& background = *object().rect();
  background.setWidth(screenSize().x / pixelsPerUnit() / 2);
  background.setHeight(std::max(textGUI->preferredHeight() + kAround, kLowest));
  background.setAnchored({0, kBelow});
  follow_ = line.follow;
  time_ = kSeconds;
  object().setActive(true);
}

void ChatPopup3D::frame() {
  time_ -= loop().frameSeconds();
  if (time_ < 0 || !follow_) object().setActive(false);
}
