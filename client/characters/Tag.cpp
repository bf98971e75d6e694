#include "client/characters/Tag.h"

#include "client/base/MyTT.h"
#include "client/characters/Mirel.h"
#include "client/characters/NameScript.h"
#include "client/shell/Canvas.h"
#include "client/ui/MyScreen.h"
#include "engine/core/Loop.h"
#include "engine/render/MeshRenderer.h"
#include "engine/templates/Template.h"

using namespace engine;

// --- The name

static Color colorOf(int32_t rgb) {
  return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1};
}

void Tag::loadName(float offsetH) {
  constexpr float kHeight = 33;  // above the feet; the head ends at 30
  constexpr int32_t kOwnColor = 0xFFFC00;
  if (!who_.gameObj) return;
  if (nameObj_) nameObj_->destroy();
  if (who_.name.empty()) return;
  nameObj_ = instantiate("hd/ResImg/3d/playerName", who_.gameObj.get());
  if (!nameObj_) return;
  nameObj_->name = "name";
  nameObj_->setLocalPosition({0, kHeight * offsetH, 0});
  nScript_ = nameObj_->get<NameScript>();
  if (!nScript_) return;
  if (!who_.nameColor && who_.isOwn()) who_.nameColor = kOwnColor;
  const Color npc{0, 1, 1, 1}, others{1, 1, 1, 1};
  nScript_->show(who_.name, who_.nameColor ? colorOf(who_.nameColor) : who_.isNPC() ? npc : others);
}

void Tag::showName(bool isShow) {
  if (nameObj_) nameObj_->setActive(isShow);
}

void Tag::setNameColor(int32_t color) {
  if (color == who_.nameColor) return;
  who_.nameColor = color;
  if (nScript_) nScript_->show(who_.name, colorOf(color));
}

// --- What it says by itself

void Tag::AutoChat() {
  constexpr float kNear = 100;
  if (autoChatText.empty()) return;
  for (float* wait : {&autoChatWait_, &autoChatDelay_}) {
    if (*wait <= 0) continue;
    *wait -= kStepSeconds;
    return;
  }
  const auto& own = Canvas::gI().mirel;
  if (!own || glm::distance(own->GetPosition(), who_.GetPosition()) >= kNear) return;
  autoChatWait_ = float(timeChat);
  ChatPopup(timeChat, autoChatText[autoChatIndex_ % autoChatText.size()]);
  if (++autoChatIndex_ % autoChatText.size() == 0) autoChatDelay_ = float(timeWaitChat);
}

void Tag::ShowChatPopup(int, const std::string&, int32_t, int, int time, bool) {
  if (!who_.body.isShowLowModel()) who_.face.chat = float(time);
}

// --- Shadow and rings

void Tag::loadShadow() {
  if (shadow_ || !who_.gameObj) return;
  shadow_ = instantiate("Particle/charShadow", who_.gameObj.get());
  if (!shadow_) return;
  shadow_->name = "shadow";
  shadow_->setLocalPosition({0, 0.2f, 0});
}

void Tag::clearShadow() {
  if (shadow_) shadow_->destroy();
}

void Tag::createCirleDance() {
  if (circleDance || !who_.gameObj) return;
  circleDance = instantiate("CirclePlayer/CircleChar", who_.gameObj.get());
}

void Tag::destroyCircleDance() {
  if (circleDance) circleDance->destroy();
}

void Tag::createCircleWaitRoom() {
  if (!circleWaitRoom) {
    loadShadow();
    if (!shadow_) return;
    circleWaitRoom =
        instantiate("hd/ResImg/3d/3dText" + std::to_string(MyTT::gI().getTypePathLange()), shadow_.get());
    if (!circleWaitRoom) return;
    circleWaitRoom->name = "3dText";
    const auto mark = [this](const char* name) -> Object* {
      Object* const holder = circleWaitRoom->find(name);
      return holder && !holder->children().empty() ? &holder->child(0) : nullptr;
    };
    oSS = mark("SS");
    oHost = mark("Host");
    oWatch = mark("Watch");
    oChangeCloth = mark("ChangeCloth");
    oLoading = mark("Loading");
    oDownload = mark("Download");
    oTeam = mark("Team");
  }
  setTeamCircle(who_.team);
}

void Tag::destroyCircleWaitRoom() {
  if (circleWaitRoom) circleWaitRoom->destroy();
}

void Tag::setTeamCircle(int32_t type) {
  auto* const ring = oTeam ? oTeam->get<MeshRenderer>() : nullptr;
  if (type == -1 || !ring) return;
  constexpr const char* kTextures[] = {"hd/ResImg/3d/langViet/focusred", "hd/ResImg/3d/langViet/focusblue"};
  auto material = std::make_shared<Material>("Legacy Shaders/Particles/Alpha Blended");
  if (type == 0 || type == 1) material->set("_MainTex", resources().load<Texture>(kTextures[type]));
  ring->setMaterial(std::move(material));
}
