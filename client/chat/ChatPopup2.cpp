#include "client/chat/ChatPopup2.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/base/mSystem.h"
#include "client/characters/Mirel.h"
#include "client/chat/coloured.h"
#include "client/media/VoiceRecordManager.h"
#include "client/people/SubMenuChar.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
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

void ChatPopup2::created() {
  smallParts.bind(*this, object());
  btnVoice->setOnClick([this] { VoiceRecordManager::gI().playVoiceRecord(IDvoice_); });
}

void ChatPopup2::SetInfo(const ChatPopups::Line& line) {
  constexpr float kAround = 50, kWidest = 200, kLowest = 88, kHighest = 210;
  constexpr Vec2 kVoice{110, 116};
  constexpr float kAbove = 15, kAboveBadge = 20, kLift = 10.5f;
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
    background.setHeight(std::clamp(text->preferredHeight() + kAround, kLowest, kHighest));
  }
  background.setPivot({0.5f, -kLift / background.height()});
  offset_ = line.isVip ? kAboveBadge : kAbove;
  time = line.time;
  countedAt_ = loop().seconds();
  follow_ = line.follow;
  scale_ = above_ = 0;
  tail->setActive(true);
  object().setLocalScale(0);
  object().setActive(true);
  object().setLast();
}

void ChatPopup2::makeRoom(const ChatPopup2& newer) {
  constexpr float kBetween = 8;
  if (&newer == this || !object().activeSelf() || follow_ != newer.follow_) return;
  above_ += newer.bubble->rect()->height() * kDrawn + kBetween;
  tail->setActive(false);
}

void ChatPopup2::frame() {
  constexpr float kGone = 0.5f;
  time -= float(loop().seconds() - std::exchange(countedAt_, loop().seconds()));
  if (time > 0) {
    if (!followSpeaker()) {
      time = 0;
      object().setActive(false);
      return;
    }
    if (IDvoice_ != -1) Voice_Content->setText(VoiceRecordManager::gI().caption(IDvoice_));
    grow(1);
  } else if (scale_ > kGone) {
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
  constexpr float kFarthest = 150, kTail = 88;  // kTail: so high above its place it begins
  constexpr Vec3 kOutOfSight{0, -10000, 0};
  if (!follow_ || !Main::gI().camera) return false;
  Vec3 pixel = Main::gI().camera->toScreen(follow_->position() + Vec3(0, offset_, 0));
  const float lowest = SubMenuChar::topOver(*follow_) - kTail * pixelsPerUnit();
  pixel.y = std::max(pixel.y, lowest) + above_ * pixelsPerUnit();
  object().setPosition(pixel.z > 0 ? mSystem::positionToUISpace(pixel) : kOutOfSight);
  const auto& own = Canvas::gI().mirel;
  return !own || Show::now().isFilmed || glm::distance(follow_->position(), own->GetPosition()) <= kFarthest;
}

// --- Large

void ChatPopup3D::created() { largeParts.bind(*this, object()); }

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
