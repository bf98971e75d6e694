// How a character gets its body: a plain figure at first, then one worn part each tenth of a second.
#include "client/characters/Body.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/PartTable.h"
#include "engine/animation/Animation.h"
#include "engine/core/Loop.h"
#include "engine/physics/Collider.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/templates/Template.h"

using namespace engine;

static constexpr int8_t kPartAsset = 1;
static constexpr float kLookAgain = 1, kNextPart = 0.1f;  // seconds

void Body::createBody(bool hide) {
  if (who_.gameObj) {
    showModel();
    who_.CancelAction();
    return;
  }
  Object* model = instantiate(who_.gender == Base::GIRL ? "Data/gbone" : "Data/bbone", &who_.hold());
  if (!model) throw std::runtime_error("the base body is missing");
  who_.gameObj = model;
  model->name = std::to_string(who_.ID) + "_" + who_.name;
  who_.rootObj = model->find("root");
  who_.hipObj = model->find("root/hip");
  who_.headObj = model->find("root/hip/spine1/spine2/spine3/neck/head");
  lowModel_ = model->find("low");
  highModel_ = Object::make("high", model);
  if (who_.sizePlayer != Vec3(0)) model->setLocalScale(who_.sizePlayer);
  if (!who_.isOwn() && who_.hipObj) {  // where one taps to meet them
    constexpr int kTapLayer = 13;
    Object::make("mirel_" + std::to_string(who_.ID), who_.hipObj.get(), kTapLayer)
        .add<CapsuleCollider>(4.f, 30.f);
  }

  isloadParticle = true;
  isReady_ = finishLoading_ = false;
  wait_ = 0;
  who_.currentY = 1000;
  who_.tag.loadName(1);
  who_.tag.loadShadow();
  who_.isShowModel = true;
  isShowLowModel_ = false;
  showLowModel();
  if (hide) {
    hideModel();
    who_.forceMove = true;
  }
  who_.setPosition(Base::RaycastToGround(who_.position, 500, 1000));
  who_.setAngle(who_.lookAngle);
  who_.action = who_.standAction;
}

void Body::setSizePlayer(Vec3 size) {
  if (size == who_.sizePlayer) return;
  who_.sizePlayer = size;
  if (!who_.gameObj) return;
  who_.gameObj->setLocalScale(size);
  who_.tag.clearShadow();
  who_.tag.loadShadow();
}

Object& Body::GetCameraTarget() {
  if (!camTarget_) {
    camTarget_ = Object::make("camera_target", who_.gameObj.get());
    camTarget_->setLocalPosition({0, 25, 0});
  }
  return *camTarget_;
}

// --- The plain figure

void Body::showLowModel() {
  if (isShowLowModel_) return;
  isShowLowModel_ = true;
  if (lowModel_) lowModel_->setActive(true);
  if (highModel_) highModel_->setActive(false);
}

void Body::hideLowModel() {
  if (!isShowLowModel_ || !who_.isLoadAllPart) return;
  isShowLowModel_ = false;
  if (lowModel_) lowModel_->setActive(false);
  if (highModel_) highModel_->setActive(true);
}

// --- One part after the other

// Where the head and the clothes are missing, the plain figure stays.
static bool isMain(int8_t slot) {
  constexpr int8_t kSlots[] = {ItemPart::DAU, ItemPart::TOC, ItemPart::AO,  ItemPart::QUAN,
                               ItemPart::GAY, ItemPart::MAT, ItemPart::DOBO};
  return std::ranges::count(kSlots, slot) > 0;
}

std::shared_ptr<MyAsset> Body::modelOf(const ItemPart& part) {
  constexpr int kOwn = 9999;
  const int id = part.idData == kOwn ? part.ID
                 : part.idData == 10 ? 9998  // the first heads
                 : part.idData == 1  ? 9997
                                     : part.idData;
  return AssetManager::gI().GetAsset(kPartAsset, id, true);
}

bool Body::hasModel(SeriPart& part) {
  const auto item = GameData::gI().parts->getPart(part.idPart);
  if (!item) part.error = true;
  if (part.error) return false;
  if (!part.asset) part.asset = modelOf(*item);
  if (part.asset->error) part.error = true;
  return !part.error && part.asset->GetAsset() != nullptr;
}

bool Body::mainPartsAreHere() {
  bool all = true;
  for (const auto& part : who_.clothes.listPart)
    if (!part->isGet && !hasModel(*part) && !part->error && isMain(part->zOrder)) all = false;
  return all;
}

void Body::updateLoadObject() {
  who_.face.updateFace();
  wait_ -= kStepSeconds;
  if (wait_ > 0) return;
  if (isloadParticle) {
    isloadParticle = isReady_ = finishLoading_ = false;
    next_ = 0;
  }
  if (finishLoading_) return;
  if (!isReady_) {
    who_.isDone = true;
    who_.isLoadAllPart = isReady_ = mainPartsAreHere();
    if (!isReady_) {
      wait_ = kLookAgain;
      return;
    }
    hideLowModel();
  }
  wait_ = kNextPart;
  attachNext();
}

void Body::attachNext() {
  const auto& parts = who_.clothes.listPart;
  for (; next_ < parts.size(); ++next_) {
    const SeriPartPtr part = parts[next_];
    if (part->isGet || !hasModel(*part)) continue;
    ++next_;
    attach(*part, *GameData::gI().parts->getPart(part->idPart));
    return;
  }
  finishLoading_ = std::ranges::all_of(parts, [](auto& each) { return each->isGet || each->error; });
  if (finishLoading_) return;
  wait_ = kLookAgain;
  next_ = 0;
}

void Body::attach(SeriPart& part, const ItemPart& item) {
  constexpr int kWornLayer = 15;
  const int8_t slot = item.zOrder;
  part.isGet = true;
  part.obj = instantiate(*part.asset->GetAsset(), highModel_.get());
  part.obj->name = std::to_string(slot) + "_" + std::to_string(item.ID);
  part.obj->visit([](Object& each) {
    each.tag = "Player";
    each.layer = kWornLayer;
  });
  for (SkinnedRenderer* mesh : part.obj->getBelow<SkinnedRenderer>()) mesh->shadows = true;

  const auto* animation = part.obj->get<Animation>();
  const bool moves = animation && !animation->clips().empty();
  const bool hangs = slot == ItemPart::CANH || slot == ItemPart::DITHEO ||
                     (slot >= ItemPart::FL_DAU && slot <= ItemPart::FL_END) ||
                     (moves && (slot == ItemPart::DAYCHUYEN || slot == ItemPart::NHAN));
  const bool isVehicle = slot == ItemPart::XE || slot == ItemPart::XE_HOI;
  if (hangs)
    hang(part);
  else if (!isVehicle)
    part.moved = AddEquipment(*part.obj);
  if (slot == ItemPart::DAU || slot == ItemPart::MAT) {
    who_.face.wear(*part.obj);
    if (const auto change = GameData::gI().parts->GetFaceInfoPart(part.idPart))
      who_.face.changeFace(change->IDface, change->IDtextureFace);
  }
  who_.clothes.DeleteOthers(part);
  next_ = 0;  // the list may have changed
}

// The first of its objects that has a bone's name tells which one it follows: "spine3", "prefix:spine3".
void Body::hang(SeriPart& part) {
  const auto boneOf = [this](const Object& each) { return bone(each.name.substr(each.name.find(':') + 1)); };
  const Object* const named = part.obj->findDeep([&](const Object& each) { return boneOf(each) != nullptr; });
  if (!named) return;
  part.obj->setParent(boneOf(*named), Keep::Local);
  part.obj->setLocalPose(Vec3(0), Quat(1, 0, 0, 0), Vec3(1));
}

// --- Statues, and screens that show other clips

void Body::showRenderer() {
  for (Renderer* each : who_.gameObj->getBelow<Renderer>()) each->setEnabled(true);
}

bool Body::changeTexture(int type) {
  constexpr int8_t kTexture = 14;
  const TexturePtr texture = AssetManager::gI().GetAsset(kTexture, type, true)->GetTexture();
  if (!texture) return false;
  for (const auto& part : who_.clothes.listPart)
    if (part->obj)
      for (SkinnedRenderer* mesh : part->obj->getBelow<SkinnedRenderer>())
        mesh->material()->set("_MainTex", texture);
  return true;
}

void Body::changeShaderAllPart(std::string_view name) {
  for (const auto& part : who_.clothes.listPart) {
    if (!part->obj) continue;
    for (SkinnedRenderer* mesh : part->obj->getBelow<SkinnedRenderer>()) {
      mesh->material()->setShader(name);
      mesh->material()->set("_Color", Color(1));
    }
  }
}

void Body::AddClip(ClipPtr clipa, const std::string& nameA, float speed) {
  auto* animation = who_.gameObj ? who_.gameObj->get<Animation>() : nullptr;
  if (!clipa || !animation || animation->clip(nameA)) return;
  ClipState& state = animation->add(std::move(clipa), nameA);
  if (speed != 0) state.setSpeed(state.length() / speed);  // it lasts so many seconds
}

void Body::removeAllAnim() {
  auto* animation = who_.gameObj ? who_.gameObj->get<Animation>() : nullptr;
  if (!animation) return;
  std::vector<std::string> names;
  for (const auto& clip : animation->clips())
    if (clip->name != "idle_dung") names.push_back(clip->name);
  for (const auto& name : names) animation->removeClip(name);
}
