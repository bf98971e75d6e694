/*
 * Holds a name with its badges over a model and redraws it when name or pictures change. LoadImg()
 * and SetName() only store values and raise a flag; late() calls Setup() once all wanted pictures
 * are there. After that, each frame measures the height above the bone, moves the name there,
 * turns and scales it for the first enabled perspective camera, and hides it where a card covers
 * it. Without txtName a frame does nothing, and rootObj has to be set before setRoof() is called.
 */
#include "client/characters/NameScript.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/shell/Canvas.h"
#include "client/ui/parts/FreeSpot.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/WorldText.h"
#include "engine/templates/Reader.h"
#include "engine/text/letters.h"

using namespace engine;

static const Registered<NameScript> registered("NameScript", {field("nameOwner", &NameScript::txtName),
                                                              field("raise", &NameScript::raise)});

void NameScript::LoadImg(const Mirel& mir) {
  constexpr int16_t kNone = -1;
  const auto load = [](AssetKind kind, int16_t id, int16_t none) {
    return id > none ? AssetManager::gI().GetAsset(kind, id, true) : nullptr;
  };
  imgClan = load(AssetKind::ClanIcon, mir.idImgClan, kNone);
  imgRank = load(AssetKind::Picture, mir.idImgRank, kNone);
  // For ring and VIP 0 also means none, while 0 is a valid id for clan and rank.
  imgRing = load(AssetKind::Picture, mir.idImgRing, 0);
  imgVip = load(AssetKind::Picture, mir.idImgVip, 0);
  SetName(Canvas::gI().isAdminBuild ? mir.name + "-" + std::to_string(mir.ID) : mir.name);
}

void NameScript::SetName(std::string st) {
  myName_ = oneLine(st);
  isUpdIconName_ = true;
}

// --- Names with their badges

static void show(Object& tag, const char* name, MyAsset* image, Ref<SpriteRenderer>& icon) {
  constexpr float kHeight = 2.3f;
  // An icon without a picture is only switched off, and used again when a picture comes.
  if (icon) icon->object().setActive(image != nullptr);
  if (!image) return;
  if (!icon) icon = Object::make(name, &tag, tag.layer).add<SpriteRenderer>();
  const ImagePtr picture = image->GetImage();
  if (!picture || !picture->texture) return;
  icon->sprite = MyImage::createSprite(picture->texture);
  // Makes pictures of any height equally tall: 46 pixels give 20 per unit, which is 2.3 units. The
  // 1 keeps the value above zero.
  icon->pixelsPerUnit = std::max(float(picture->texture->height()), 1.f) / kHeight;
}

void NameScript::Setup() {
  object().setEuler(Vec3(0));
  show(object(), "iconRank", imgRank.get(), iconRank_);
  show(object(), "iconRing", imgRing.get(), iconRing_);
  show(object(), "iconVip", imgVip.get(), iconVip_);
  show(object(), "iconClan", imgClan.get(), iconClan_);
  txtName->setText(myName_);
  // Before arrange(), which places the badges by the final width.
  fitName();
  arrange();
}

// A long one would hide the names of all beside.
void NameScript::fitName() {
  constexpr float kWidest = 9;  // times the height of its letters
  // Taken once, from the template's size; otherwise each call would start from letters that were
  // already shrunk.
  if (letters_ == 0) letters_ = txtName->size();
  txtName->setSize(letters_);
  // With letters of 2 the limit is 18, so a name 24 wide gets 2 * 18 / 24 = 1.5. The 0.1 avoids
  // dividing by zero for an empty name.
  txtName->setSize(letters_ * std::min(1.f, kWidest * letters_ / std::max(txtName->preferredWidth(), 0.1f)));
}

void NameScript::arrange() {
  constexpr float kLift = 0.3f, kAbove = 2.4f;
  const float half = txtName->preferredWidth() / 2;
  const auto widthOf = [](const Ref<SpriteRenderer>& icon) { return icon->size().x; };
  const auto place = [](const Ref<SpriteRenderer>& icon, Vec3 at) {
    if (icon) icon->object().setLocalPosition(at);
  };
  float text = 0, left = 0, right = 0;
  // With both badges the name stays in the middle: at a half width of 5 they stand at -7 and 7.
  // With only one, the name shifts by half of that icon's width to make up for it. The rank shares
  // the clan's x, so without a clan it stands over the middle.
  if (imgRing && imgClan) {
    left = -2 - half;
    right = half + 2;
  } else if (imgRing) {
    text = -0.2f - widthOf(iconRing_) / 2;
    right = half + 0.2f;
  } else if (imgClan) {
    text = widthOf(iconClan_) / 2;
    left = -0.4f - half;
  }
  txtName->object().setLocalPosition({text, 0, 0});
  place(iconClan_, {left, kLift, 0});
  place(iconRank_, {left, kAbove, 0});
  place(iconRing_, {right, kLift, 0});
  place(iconVip_, {0, txtName->preferredHeight(), 0});
}

// --- Each frame

void NameScript::late() {
  if (!txtName) return;
  const auto isThere = [](const AssetPtr& image) { return !image || image->GetImage(); };
  if (isUpdIconName_ && isThere(imgClan) && isThere(imgRank) && isThere(imgRing) && isThere(imgVip)) {
    Setup();
    isUpdIconName_ = false;
  }
  // A new name shows at once, without its pictures if need be. The flag then stays up, and Setup()
  // runs again when they have come.
  if (txtName->text() != myName_) Setup();
  follow();
}

float NameScript::overHip() const {
  constexpr float kHalf = 2.4f;  // of a name, with room below it
  // The higher one counts: with highText 5, raise 0, hats up to 4 and no roof, 4 + 2.4 = 6.4 wins
  // over 5.
  return std::max(float(highText) + raise, std::max(hats_, overRoof()) + kHalf);
}

float NameScript::top() const {
  constexpr float kAir = 1;
  if (!txtName) return object().position().y;
  return txtName->object().toWorld({0, txtName->preferredHeight() / 2 + kAir, 0}).y;
}

float NameScript::overRoof() const {
  // The roof counts only while the model still hangs on what it hung on at setRoof(); after
  // getting out it is 0 without any reset.
  if (!seat_ || !boneTrans_ || rootObj->parent() != seat_.get()) return 0;
  return seat_->toWorld({0, roof_, 0}).y - boneTrans_->position().y;
}

NameScript* NameScript::of(const Object& hip) {
  // The hip lies at root/hip, so two steps up is the model, which has the name as its child.
  const Object* const model = hip.parent() ? hip.parent()->parent() : nullptr;
  const Object* const name = model ? model->find("name") : nullptr;
  return name ? name->get<NameScript>() : nullptr;
}

// However the head is held just now.
void NameScript::measureHats() {
  if (!head_) return;
  const auto& worn = head_->children();
  Object* const last = worn.empty() ? nullptr : worn.back().get();
  // Going through all meshes is costly, so it is done only when the number of things on the head
  // or the last of them has changed.
  if (worn.size() == onHead_ && last == last_.get()) return;
  onHead_ = worn.size();
  last_ = last;
  float top = 0;
  for (const MeshRenderer* each : head_->getBelow<MeshRenderer>()) {
    if (!each->mesh()) continue;
    const Bounds& its = each->mesh()->bounds;
    // Measured along the head's own axis, from 0 upwards, so what hangs below the head adds
    // nothing.
    for (const Vec3 corner : {its.min, its.max})
      top = std::max(top, head_->toLocal(each->object().toWorld(corner)).y);
  }
  // From the head's height to one above the hip, as overHip() needs it. With nothing above the
  // head it is 0.
  hats_ = top > 0 ? top + glm::distance(head_->position(), boneTrans_->position()) : 0;
}

void NameScript::follow() {
  // Tried again each frame until the bone is found. A pet's name follows the model itself.
  if (!boneTrans_ && rootObj) {
    boneTrans_ = type == kPet ? rootObj.get() : rootObj->find("root/hip");
    head_ = rootObj->find("root/hip/spine1/spine2/spine3/neck/head");
  }
  measureHats();
  if (boneTrans_) {
    const Vec3 place = boneTrans_->position() + kUp * overHip();
    if (place != lastPos_) object().setPosition(lastPos_ = place);
  }
  // It grows no more when one is near, as it would fill a selfie, and can still be read from afar.
  constexpr float kNear = 170, kFar = 230, kLargest = 1.6f;
  const auto& cameras = allCameras();
  const auto eye = std::ranges::find_if(
      cameras, [](const Camera* each) { return each->enabled() && !each->orthographic; });
  // Without such a camera, rotation, size and visibility stay as they were.
  if (eye == cameras.end()) return;
  object().setRotation((*eye)->object().rotation());
  constexpr float kUsualZoom = 3.73f;  // a wide angle makes all smaller, as distance does
  const float away = glm::distance((*eye)->object().position(), object().position()) * kUsualZoom /
                     (*eye)->projection()[1][1];
  // At 85 away the size is 0.5 and at 170 it is 1, so nearer than that it looks equally large on
  // the screen. It stays 1 up to 230, is 1.3 at 299, and stops at 1.6 from 368 on.
  const Vec3 size(std::min(away / kNear, std::clamp(away / kFar, 1.f, kLargest)));
  if (object().localScale() != size) object().setLocalScale(size);
  makeRoom(**eye);
}

Area NameScript::place(const Camera& eye) const {
  const Vec3 half(txtName->preferredWidth() / 2, txtName->preferredHeight() / 2, 0);
  const Vec2 one(eye.toScreen(txtName->object().toWorld(-half))),
      other(eye.toScreen(txtName->object().toWorld(half)));
  // Sorted by axis, as either corner may come out lower on the screen.
  return {glm::min(one, other), glm::max(one, other)};
}

// A window would leave half a name, which reads as another one.
void NameScript::makeRoom(const Camera& eye) {
  const Area name = place(eye);
  const auto covers = [&](const Area& card) { return card.overlaps(name); };
  // givesWay is read and cleared in one go, so another name has to claim the room anew in each
  // frame.
  const bool isShown = !std::exchange(givesWay, false) && std::ranges::none_of(openCards(), covers);
  txtName->setEnabled(isShown);
  // Only the renderers are switched here; whether an icon is active at all remains up to show(),
  // so a missing badge does not come back.
  for (const auto& icon : {iconClan_, iconRank_, iconRing_, iconVip_})
    if (icon) icon->setEnabled(isShown);
}
