/*
 * Handles what is shown around a character: its name, chat, flying gains, level lights, shadow and
 * rings. The objects are made on demand and hang on the character, apart from the gain labels,
 * which go to the panel of the main screen. Gains of the own character wait in a shared map while
 * something covers the view or a Suspense is on, and addLater() shows them afterwards. The waiting
 * room's ring hangs on the shadow, so the shadow has to exist first.
 */
#include "client/characters/Tag.h"

#include <algorithm>
#include <map>
#include <utility>

#include "client/base/MyGraphics.h"
#include "client/base/MyTT.h"
#include "client/base/amounts.h"
#include "client/characters/Mirel.h"
#include "client/characters/NameScript.h"
#include "client/characters/ShadowScript.h"
#include "client/characters/Suspense.h"
#include "client/characters/UIAddMoney.h"
#include "client/chat/ChatPopups.h"
#include "client/chat/ChatTextField.h"
#include "client/chat/PublicChat.h"
#include "client/data/MyAsset.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/world/Load.h"
#include "client/world/Show.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/WorldText.h"
#include "engine/templates/Template.h"

using namespace engine;

// --- The name

void Tag::loadName(float offsetH) {
  constexpr int32_t kOwnColor = 0xFFFC00;
  constexpr float kBoy = 19, kGirl = 17;  // above the hip
  if (!who_.gameObj) return;
  // The old label goes before the name is tested, so an empty name removes it.
  if (nameObj_) nameObj_->destroy();
  if (who_.name.empty()) return;
  nameObj_ = instantiate("hd/ResImg/3d/playerName", who_.gameObj.get());
  if (!nameObj_) return;
  nameObj_->name = "name";
  nScript_ = nameObj_->need<NameScript>();
  // A colour that was set wins. The own character's default is stored as well, so a later load
  // takes this first branch.
  if (who_.nameColor)
    paintName(MyGraphics::getColor(who_.nameColor));
  else if (who_.isOwn())
    paintName({1, 1, 0, 1}), who_.nameColor = kOwnColor;
  else if (who_.isNPC())
    paintName({0, 1, 1, 1});
  nScript_->rootObj = who_.gameObj;
  nScript_->type = who_.gender;
  // The fraction is cut off: a boy with offsetH 1.2 gets 22, not 22.8. The label is placed at the
  // same whole number.
  nScript_->highText = int8_t(offsetH * (who_.gender == Mirel::BOY ? kBoy : kGirl));
  nameObj_->setLocalPosition({0, float(nScript_->highText), 0});
  hideForPictures();
  nScript_->LoadImg(who_);
}

// While the player's own character is hidden, nobody's name is in the way.
void Tag::hideForPictures() {
  const auto& main = Main::main();
  if (!main) return;
  if (!Load::gI().areNamesShown) showName(false);
  if (!main->HIDE_MAINCHAR) return;
  if (who_.isOwn())
    who_.body.hideModel();
  else
    showName(false);
}

void Tag::paintName(Color color) {
  if (nScript_ && nScript_->txtName) nScript_->txtName->setColor(color);
}

void Tag::loadNameImg() {
  if (nScript_) nScript_->LoadImg(who_);
}

void Tag::showName(bool isShow) {
  if (nameObj_) nameObj_->setActive(isShow);
}

void Tag::setNameColor(int32_t color) {
  if (color == who_.nameColor) return;
  who_.nameColor = color;
  // Zero asks for the default colour. loadName() knows how to choose it, so the label is built
  // anew, at the height for an offset of 1.
  color ? paintName(MyGraphics::getColor(color)) : loadName(1);
}

ImagePtr Tag::GetVipImg() const {
  return nScript_ && nScript_->imgVip ? nScript_->imgVip->GetImage() : nullptr;
}

// --- What it says by itself

void Tag::setAutoChat(std::vector<std::string> lines, int32_t timeChat, int32_t timeWaitChat) {
  autoChatText_ = std::move(lines);
  timeChat_ = timeChat;
  timeWaitChat_ = timeWaitChat;
}

// A ceremony, or what somebody else says: also what the server lets it say itself.
static bool talksOver(const Mirel& who, const std::string& text) {
  return Show::now().isFilmed ||
         ChatPopups::gI().wouldCover({.content = ChatTextField::convertIconString(text),
                                      .isVip = who.idImgVip > 0,
                                      .follow = who.hipObj});
}

// Says the next line when the wait is over and the own character is within 100. While nobody is
// near no wait is set, so the first line comes as soon as somebody approaches.
void Tag::AutoChat() {
  constexpr float kNear = 100, kAgain = 0.5f;
  if (autoChatText_.empty()) return;
  if (autoChatWait_ > 0) {
    autoChatWait_ -= kStepSeconds;
    return;
  }
  const auto& own = Canvas::gI().mirel;
  if (!own || glm::distance(own->GetPosition(), who_.GetPosition()) >= kNear) return;
  // setAutoChat() doesn't reset the index; the remainder keeps it valid when the new list is
  // shorter.
  const std::string& text = autoChatText_[autoChatIndex_ % autoChatText_.size()];
  if (talksOver(who_, text)) {
    // The index hasn't moved, so the same line is tried again after half a second.
    autoChatWait_ = kAgain;
    return;
  }
  PublicChat::onChatPublic(who_.ID, text);
  // With three lines, timeChat_ follows the first two and timeWaitChat_ the third, before the
  // round starts again.
  const bool isLast = ++autoChatIndex_ % autoChatText_.size() == 0;
  autoChatWait_ = float(isLast ? timeWaitChat_ : timeChat_);
}

void Tag::ShowChatPopup(int, const std::string& content, int32_t color, int IDvoice, int time,
                        bool isFullChat) {
  if (who_.body.isShowLowModel()) return;
  const ChatPopups::Line line{content, color, IDvoice, who_.idImgVip > 0, who_.hipObj, float(time)};
  ChatPopups::gI().ShowChatPopup(line, isFullChat);
  who_.face.chat = float(time);
}

// --- What it gains

void Tag::fly(const std::string& name, const std::function<void(UIAddMoney&, Vec2)>& fill) {
  // Makes a label above the head and lets fill set its content. Without a head, a panel or a
  // camera, nothing appears and nobody is told.
  constexpr float kAboveHead = 10;
  const auto& main = Main::main();
  const auto& head = figure ? figure->headObj : who_.headObj;
  if (!head || !main || !main->panelWorld || !main->camera) return;
  const Vec3 pixel = main->camera->toScreen(head->position() + kUp * kAboveHead);
  if (pixel.z <= 0) return;  // behind whoever looks
  Object* const label =
      instantiate("NewUI/Prefabs/" + std::string(Canvas::pathVX) + "/AddMoney", main->panelWorld.get());
  if (!label) return;
  label->name = name;
  fill(label->need<UIAddMoney>(), Vec2(pixel));
}

static std::vector<bool (*)()>& secrets() {
  // Created at first use, because Suspense objects are static in several source files, and the
  // order in which those are initialised isn't fixed.
  static std::vector<bool (*)()> all;
  return all;
}
Suspense::Suspense(bool (*isOn)()) { secrets().push_back(isOn); }
bool Suspense::isOn() {
  return std::ranges::any_of(secrets(), [](auto isOn) { return isOn(); });
}

// A message blurs what flies behind it.
static bool isSeen() { return !Suspense::isOn() && !Canvas::gI().currentPopup; }

namespace {
struct OwnGains {
  std::map<int8_t, int32_t> waiting;  // each kind in one sum
};
}  // namespace

static Task addLater() {
  co_await until(isSeen);
  // The map is emptied before the labels are made, so that AddMoney() finds it empty and could
  // start a new wait. Without an own character the sums are dropped.
  for (const auto& [typeMoney, addMoney] : std::exchange(single<OwnGains>().waiting, {}))
    if (Mirel* const own = Mirel::own()) own->tag.AddMoney(typeMoney, addMoney);
}

void Tag::AddMoney(int8_t typeMoney, int32_t addMoney) {
  if (addMoney == 0) return;
  // Only the own character's gains wait; losses and what others gain are shown at once. Gains of
  // 50 and 30 of one kind during the wait become a single label of 80.
  if (addMoney > 0 && &who_ == Mirel::own() && !isSeen()) {
    auto& waiting = single<OwnGains>().waiting;
    // The first waiting gain starts the task; a second task would find nothing left to show.
    if (waiting.empty()) run(addLater());
    addWithin(waiting[typeMoney], addMoney);
    return;
  }
  fly("GoAddMoney_" + std::to_string(typeMoney) + "_" + std::to_string(addMoney),
      [=](UIAddMoney& label, Vec2 pixel) { label.setInfo(addMoney, typeMoney, pixel); });
}

void Tag::addInfoFly(const std::string& info) {
  // Capturing by reference is enough, as fly() calls fill before it returns.
  if (!info.empty()) fly("InfoFly", [&](UIAddMoney& label, Vec2 pixel) { label.setText(info, pixel); });
}

void Tag::CreateLevelUpParticle(int8_t type, int8_t onOff) {
  constexpr int8_t kAgain = 0, kEnd = 1, kKinds = 2;
  if (!who_.gameObj || !who_.hipObj || type > kKinds) return;  // the others tell of gains: nothing to see
  // A type that isn't in the set yet enters it and gets its light. For one that is there, kAgain
  // makes another light, kEnd takes it out so that the next call counts as new, and other values
  // do nothing.
  const bool isNew = listParticleExp_.insert(type).second;
  if (!isNew && onOff == kEnd) listParticleExp_.erase(type);
  if (!isNew && onOff != kAgain) return;
  Object* const light = instantiate("Particle/lvUp" + std::to_string(type), who_.hipObj.get());
  // Made below the hip, but brought down to the height of the character's position.
  if (light) light->setPosition({light->position().x, who_.GetPosition().y, light->position().z});
}

// --- Shadow and rings

void Tag::loadShadow() {
  if (shadow_ || !who_.gameObj) return;
  shadow_ = instantiate("Particle/charShadow", who_.gameObj.get());
  if (!shadow_) return;
  shadow_->name = "shadow";
  shadow_->setLocalPosition({0, 0.2f, 0});
  shadow_->add<ShadowScript>().obj = who_.hipObj;
}

void Tag::clearShadow() {
  if (shadow_) shadow_->destroy();
}

void Tag::createCirleDance() {
  if (circleDance || !who_.gameObj) return;
  circleDance = instantiate("CirclePlayer/CircleChar", who_.gameObj.get());
  if (circleDance) circleDance->name = "CircleChar";
}

void Tag::destroyCircleDance() {
  if (circleDance) circleDance->destroy();
}

void Tag::createCircleWaitRoom() {
  if (!circleWaitRoom) {
    loadShadow();
    if (!shadow_) return;
    constexpr int kEnglish = 1, kLanguages = 3;
    const int language = MyTT::gI().getTypePathLange();
    // A language outside 0 to 2 has no model of its own here and takes the English one.
    const bool isThere = language >= 0 && language < kLanguages;
    circleWaitRoom =
        instantiate("hd/ResImg/3d/3dText" + std::to_string(isThere ? language : kEnglish), shadow_.get());
    if (!circleWaitRoom) return;
    circleWaitRoom->name = "3dText";
    // The marks are the first children of named holders. One that is absent becomes null, so users
    // have to test it, as setTeamCircle() does.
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
  // Also runs when the ring was there already, so calling this again brings the team up to date.
  setTeamCircle(who_.team);
}

void Tag::destroyCircleWaitRoom() {
  if (circleWaitRoom) circleWaitRoom->destroy();
}

// 0 is red, 1 blue; -1 leaves the ring as it is, and other numbers hide it.
void Tag::setTeamCircle(int32_t type) {
  auto* const ring = oTeam ? oTeam->get<MeshRenderer>() : nullptr;
  if (type == -1 || !ring) return;
  constexpr const char* kTextures[] = {"hd/ResImg/3d/langViet/focusred", "hd/ResImg/3d/langViet/focusblue"};
  // A material of its own for this ring, so its picture doesn't change those of others.
  auto material = std::make_shared<Material>("Legacy Shaders/Particles/Alpha Blended");
  const bool isTeam = type == 0 || type == 1;
  oTeam->setActive(isTeam);
  if (isTeam) material->set("_MainTex", resources().load<Texture>(kTextures[type]));
  ring->setMaterial(std::move(material));
}
