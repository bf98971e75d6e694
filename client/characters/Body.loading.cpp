// How a character gets its body: a plain figure at first, then one worn part each tenth of a second.
#include "client/characters/Body.h"

#include <algorithm>

#include "client/base/layers.h"
#include "client/base/maps.h"
#include "client/characters/ActionManager.h"
#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/characters/closeHand.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/shell/StoredSettings.h"
#include "client/world/ActionParticleAudio.h"
#include "engine/animation/Animation.h"
#include "engine/core/Loop.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/templates/Template.h"

using namespace engine;

// The longer pause is for models still awaited, the shorter one lies between two parts.
static constexpr float kLookAgain = 0.2f, kNextPart = 0.1f;  // seconds

// Some are in the water when they are first seen.
static void standOrSwim(Mirel& who) {
  // Works like checkGround, but tells the server nothing.
  const auto ground = Base::RaycastToGround(who.GetPosition());
  if (!ground) return;
  const std::string& tag = ground->object->tag;
  if (tag == "floor" && who.isSwimming()) who.SetDefaultAction(Base::TYPE_WALK);
  if (tag == "water" && !who.isSwimming()) who.SetDefaultAction(Base::TYPE_SWIM);
}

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
  // Worn models go under this object, so one switch exchanges them all for the plain figure.
  highModel_ = Object::make("high", model);
  if (who_.sizePlayer != Vec3(0)) model->setLocalScale(who_.sizePlayer);
  if (!who_.isOwn() && who_.hipObj && who_.headObj) {  // where one taps to meet them
    const std::string name = "mirel_" + std::to_string(who_.ID);
    Object::make(name, who_.hipObj.get(), layers::Thing).add<CapsuleCollider>(4.f, 30.f);
    Object::make(name, who_.headObj.get(), layers::Thing).add<CapsuleCollider>(5.5f, 11.f, Vec3(0, 6, 0));
  }

  // Has the next updateLoadObject start from the beginning, and without a pause, as wait_ is zero.
  isloadParticle = true;
  isReady_ = finishLoading_ = false;
  wait_ = 0;
  who_.currentY = 1000;
  who_.tag.loadName(1);
  who_.tag.loadShadow();
  who_.isShowModel = true;
  // An earlier body may have left this true, and then showLowModel would return without doing
  // anything.
  isShowLowModel_ = false;
  showLowModel();
  if (hide) {
    hideModel();
    who_.forceMove = true;
  }
  // Not from high above: there may be a roof.
  who_.setPosition(who_.position);
  who_.RayCastToY();
  if (Place::gI().mapCurrent() == maps::kBeach) standOrSwim(who_);
  who_.setAngle(who_.lookAngle);
  who_.action = who_.standAction;
}

void Body::setSizePlayer(Vec3 size) {
  if (size == who_.sizePlayer) return;
  // Kept even without a model, so that createBody can apply it later.
  who_.sizePlayer = size;
  if (!who_.gameObj) return;
  who_.gameObj->setLocalScale(size);
  who_.tag.clearShadow();
  who_.tag.loadShadow();
}

Object& Body::GetCameraTarget() {
  // Made on first demand. It goes with the model it hangs at, the Ref then reads as none, and the
  // next call makes another.
  if (!camTarget_) {
    camTarget_ = Object::make("camera_target", who_.gameObj.get());
    camTarget_->setLocalPosition({0, 25, 0});
  }
  return *camTarget_;
}

// --- The plain figure

void Body::showLowModel() {
  if (isShowLowModel_ || !lowModel_) return;
  isShowLowModel_ = true;
  lowModel_->setActive(true);
  highModel_->setActive(false);
}

void Body::hideLowModel() {
  // Before the main parts have come there is nothing whole to show in its place.
  if (!isShowLowModel_ || !who_.isLoadAllPart) return;
  isShowLowModel_ = false;
  lowModel_->setActive(false);
  highModel_->setActive(true);
}

// --- Staying whole

static bool isHead(const SeriPart& part) {
  return part.zOrder == ItemPart::DAU || part.zOrder == ItemPart::MAT || part.zOrder == ItemPart::NPC_PLAYER;
}

void Body::letGo(SeriPart& part) {
  if (part.zOrder == ItemPart::XE_HOI) emptyCar();
  const bool isNeeded = isHead(part) || part.zOrder == ItemPart::DOBO ||
                        (part.zOrder >= ItemPart::TOC && part.zOrder <= ItemPart::GIAY);
  // The model moves on to old_ and stays visible until its successor is attached. Clearing the
  // links here keeps destroyModel below from taking it away. While the plain figure is shown no
  // gap can be seen, so the model goes at once.
  if (isNeeded && part.obj && !isShowLowModel_) {
    old_.push_back(part);
    part.obj = nullptr;
    part.moved.clear();
    part.listPartical.clear();
  }
  part.destroyModel();
  isloadParticle = true;
}

void Body::dropOld(int8_t slot) {
  std::erase_if(old_, [slot](SeriPart& each) {
    if (!Clothes::isSameSlot(each.zOrder, slot)) return false;
    // Since letGo cleared the part's own link, the entry in old_ is what still leads to this
    // model; it has to be destroyed before the entry is erased.
    each.destroyModel();
    return true;
  });
}

// Under a hat it lies flat, if it can: that is its only shape.
void Body::fitHair() {
  bool hasHat = false;
  // A hat counts once its model is attached and holds an object named "cover". As this runs after
  // each attaching step, it does not matter whether hair or hat comes first.
  for (const auto& part : who_.clothes.listPart)
    hasHat |= part->zOrder == ItemPart::FL_DAU && part->obj && part->obj->findDeep("cover");
  const SeriPartPtr hair = who_.clothes.getSeriByZorder(ItemPart::TOC);
  if (!hair || !hair->obj) return;
  for (SkinnedRenderer* mesh : hair->obj->getBelow<SkinnedRenderer>())
    if (mesh->shapeCount() > 0) mesh->setShapeWeight(0, hasHat ? 100 : 0);
}

void Body::keepWhole() {
  const auto hasHead = [](const SeriPart& part) { return part.obj && isHead(part); };
  // Until then an old part may still stand in for one on its way. Afterwards whatever is left in
  // old_ has no successor and is dropped.
  if (!mainPartsAreOn()) return;
  while (!old_.empty()) dropOld(old_.back().zOrder);
  // A head that failed to load does not hold up mainPartsAreOn, so the body can be complete
  // without one. Then the plain figure comes back.
  if (std::ranges::any_of(who_.clothes.listPart, [&](auto& each) { return hasHead(*each); }))
    hideLowModel();
  else
    showLowModel();
}

// --- One part after the other

static std::shared_ptr<ItemPart> itemOf(const SeriPart& part) {
  return GameData::gI().parts->getPart(part.idPart);
}

// The head and the clothes.
static bool isMain(const SeriPart& part) {
  constexpr int8_t kSlots[] = {ItemPart::DAU, ItemPart::TOC, ItemPart::AO,  ItemPart::QUAN,
                               ItemPart::GAY, ItemPart::MAT, ItemPart::DOBO};
  // The slot is taken from the item table. A part without an item there is no main part and holds
  // up nothing.
  const auto item = itemOf(part);
  return item && std::ranges::count(kSlots, item->zOrder) > 0;
}

std::shared_ptr<MyAsset> Body::modelOf(const ItemPart& part) {
  return AssetManager::gI().GetAsset(AssetKind::Part, part.model(StoredSettings::gI().realLevelGraphics),
                                     true);
}

// A plain part stands in for one that cannot be had, so that no head and no trousers are missing.
bool Body::hasModel(SeriPart& part) {
  constexpr int16_t kUndecided = -2;
  // Answers true when the part can be attached now. False with error set means that it is given
  // up, false without error that its model is still loading and should be asked for again.
  const auto item = itemOf(part);
  if (!item) part.error = true;
  if (part.error) return false;
  if (!part.asset) part.asset = modelOf(*item);
  // A value of -2 says that no replacement has been chosen. The choice overwrites it, so the
  // exchange is not repeated if the plain part fails too. The error is read after this, from
  // whichever asset is then in place.
  if (part.asset->error && part.idPartLoad == kUndecided) {
    part.idPartLoad = ActionManager::plainPart(item->zOrder, who_.gender == Base::GIRL);
    if (const auto plain = GameData::gI().parts->getPart(part.idPartLoad)) part.asset = modelOf(*plain);
  }
  part.error = part.asset->error;
  return !part.error && part.asset->GetAsset();
}

bool Body::mainPartsAreHere() {
  // The loop goes on after a missing part, because hasModel also requests the model: this way all
  // parts load side by side instead of one after the other.
  bool all = true;
  for (const auto& part : who_.clothes.listPart)
    if (!part->isGet && !hasModel(*part) && !part->error && isMain(*part)) all = false;
  return all;
}

bool Body::mainPartsAreOn() const {
  return isReady_ && std::ranges::none_of(who_.clothes.listPart, [](auto& each) {
           return !each->isGet && !each->error && isMain(*each);
         });
}

void Body::updateEffects() {
  // Worn models are hidden behind the plain figure, so their effects wait as well.
  if (isShowLowModel_ || !who_.gameObj) return;
  for (const auto& part : who_.clothes.listPart) {
    if (part->isGet && !part->isAddParticle) part->addParticleUpdgrade(*who_.gameObj);
    part->LoadPartical();
  }
}

// Runs in stages. A change of clothes restarts it, isReady_ stays false until the main models have
// come, and from then on each round attaches one part until finishLoading_ ends it. The face and
// the effects are updated in each step, also after that.
void Body::updateLoadObject() {
  who_.face.updateFace();
  updateEffects();
  wait_ -= kStepSeconds;
  if (isloadParticle) {
    isloadParticle = isReady_ = finishLoading_ = false;
    // Shortens a running pause but never lengthens it: 0.15 becomes 0.1, and 0.02 stays. After
    // loading has ended wait_ keeps falling below zero, so a later change is taken up in this same
    // step.
    wait_ = std::min(wait_, kNextPart);
  }
  if (finishLoading_ || wait_ > 0) return;
  who_.isDone = true;
  if (!isReady_) who_.isLoadAllPart = isReady_ = mainPartsAreHere();
  wait_ = isReady_ ? kNextPart : kLookAgain;
  if (!isReady_) return;
  attachNext();
  // Hair and hand are fitted after attaching, so that they take the new part into account;
  // keepWhole then judges the result.
  fitHair();
  if (who_.gameObj) closeHand(*who_.gameObj);
  keepWhole();
}

// The head and the clothes come first.
SeriPart* Body::nextPart() {
  // Takes the first main part whose model is here, or else the first other one. With a lesser A, a
  // main B and a lesser C all loaded, B goes first, then A, then C.
  SeriPart* next = nullptr;
  for (const auto& part : who_.clothes.listPart) {
    if (part->isGet || !hasModel(*part)) continue;
    if (isMain(*part)) return part.get();
    if (!next) next = part.get();
  }
  return next;
}

void Body::attachNext() {
  if (SeriPart* const part = nextPart()) return attach(*part);
  // Nothing to attach can mean finished or still loading. It is finished when each part is
  // attached or has failed, which an empty list fulfils too; otherwise it looks again after 0.2
  // seconds.
  finishLoading_ =
      std::ranges::all_of(who_.clothes.listPart, [](auto& each) { return each->isGet || each->error; });
  if (!finishLoading_) wait_ = kLookAgain;
}

// How many others a piece is worn over.
static float layerOf(int8_t slot) {
  switch (slot) {
    case ItemPart::DAU:
    case ItemPart::MAT:
      return 0;
    case ItemPart::TOC:
    case ItemPart::QUAN:
    case ItemPart::GIAY:
      return 1;
    case ItemPart::AO:
    case ItemPart::DOBO:
      return 2;
    default:
      return 3;
  }
}

void Body::attach(SeriPart& part) {
  // Needs a part for which hasModel has just answered true, since item and asset are used
  // unchecked.
  const int8_t slot = itemOf(part)->zOrder;
  part.isGet = true;
  part.obj = instantiate(*part.asset->GetAsset(), highModel_.get());
  part.obj->name = std::to_string(slot) + "_" + std::to_string(part.idPart);
  part.obj->visit([](Object& each) {
    each.tag = "Player";
    each.layer = layers::Worn;
  });
  for (SkinnedRenderer* mesh : part.obj->getBelow<SkinnedRenderer>()) {
    mesh->over = layerOf(slot);
    if (who_.isOwn()) mesh->coarser = 1.4f;           // one looks at oneself most
    if (slot == ItemPart::TOC) mesh->coarser = 0.7f;  // it lies close upon the head
  }
  put(part, slot);
  who_.clothes.DeleteOthers(part);
  // The former model goes only now that the new one is in place, so the body has no gap in
  // between.
  dropOld(slot);
}

void Body::put(SeriPart& part, int8_t slot) {
  Object& model = *part.obj;
  auto* const animation = model.get<Animation>();
  // The slot and the presence of clips decide how a model is joined: it plays along, becomes the
  // car, hangs at one bone, or is fitted into the skeleton by AddEquipment. A GAY part, for one,
  // plays along only if it has clips.
  const bool moves = animation && !animation->clips().empty();
  if (slot == ItemPart::XE || (slot == ItemPart::GAY && moves)) return playAlong(model);
  if (slot == ItemPart::XE_HOI) return who_.AddCar(model, part.idPart);

  const bool hangs = slot == ItemPart::CANH || slot == ItemPart::DITHEO ||
                     (slot >= ItemPart::FL_DAU && slot <= ItemPart::FL_END) ||
                     (moves && (slot == ItemPart::DAYCHUYEN || slot == ItemPart::NHAN));
  if (hangs)
    hang(model);
  else
    part.moved = AddEquipment(model);
  if (animation) {
    const bool isStill = hangs && who_.isSculpture;
    animation->setEnabled(!isStill);
    animation->setWrap(isStill ? Wrap::Once : Wrap::Loop);
  }
  if (slot != ItemPart::DAU && slot != ItemPart::MAT) return;
  who_.face.wear(model);
  // The table may ask for another face; that has to follow wear, which first hands over the new
  // head model.
  if (const auto change = GameData::gI().parts->GetFaceInfoPart(part.idPart))
    who_.face.changeFace(change->IDface, change->IDtextureFace);
}

// The first of its objects that has a bone's name tells which one it follows: "spine3", "prefix:spine3".
void Body::hang(Object& model) {
  // Without a colon find gives npos, and npos + 1 wraps to 0, so the whole name is kept: "spine3"
  // and "prefix:spine3" both look for "spine3".
  const auto boneOf = [this](const Object& each) { return bone(each.name.substr(each.name.find(':') + 1)); };
  const Object* const named = model.findDeep([&](const Object& each) { return boneOf(each) != nullptr; });
  // With no bone to follow, the model stays under "high", where attach made it.
  if (!named) return;
  model.setParent(boneOf(*named), Keep::Local);
  // Clears the model's own offset, turn and scale, so it sits exactly at the bone.
  model.setLocalPose(Vec3(0), Quat(1, 0, 0, 0), Vec3(1));
}

// What one rides or waves has clips for the same actions, and plays them along.
void Body::playAlong(Object& model) {
  if (auto* const effect = model.get<ActionParticleAudio>()) effect->remove();
  auto* const animation = model.get<Animation>();
  if (!animation) return;
  animation->autoPlay = false;
  who_.clips.animParts.emplace_back(model);
  const std::string& playing = who_.clips.animPlaying;
  const ClipState* const own = who_.gameObj->need<Animation>().clip(playing);
  // Something put on in the middle of a clip joins at the same share of it: if the body is at 0.5,
  // this starts at 0.5, even if the two clips differ in length. Where either lacks the clip, the
  // model is hidden.
  if (own && animation->play(playing))
    animation->clip(playing)->setNormalizedTime(own->normalizedTime());
  else
    model.setActive(false);
}

// --- Statues, and screens that show other clips

void Body::showRenderer() {
  for (Renderer* each : who_.gameObj->getBelow<Renderer>()) each->setEnabled(true);
}

bool Body::changeTexture(int type) {
  const auto asset = AssetManager::gI().GetAsset(AssetKind::Picture, type, true);
  const TexturePtr texture = asset->GetTexture();
  // A picture that failed also answers true, so the caller stops asking; false means that it is
  // still loading.
  if (!texture) return asset->error;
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
  // A name that is already there keeps its clip, so adding it twice changes nothing.
  if (!clipa || !animation || animation->clip(nameA)) return;
  ClipState& state = animation->add(std::move(clipa), nameA);
  // The given speed is a duration: a clip of 3 seconds with 2 runs at 1.5 times its pace. Zero
  // leaves the pace alone and avoids the division.
  if (speed != 0) state.setSpeed(state.length() / speed);  // it lasts so many seconds
}

void Body::removeAllAnim() {
  auto* animation = who_.gameObj ? who_.gameObj->get<Animation>() : nullptr;
  if (!animation) return;
  // The names are gathered first, because removing a clip changes the list that the loop walks
  // through. The clip "idle_dung" stays.
  std::vector<std::string> names;
  for (const auto& clip : animation->clips())
    if (clip->name != "idle_dung") names.push_back(clip->name);
  for (const auto& name : names) animation->removeClip(name);
}
