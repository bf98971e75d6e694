/*
 * Builds the body of a pet or baby and keeps it up to date: model, tap collider, shadow, name,
 * texture and effect. While there is no body, update only tries to load one; afterwards it sees to
 * clothes, paint, car and following, and then to the base class. deleteData takes the body down
 * and leaves a state from which update can build it again. What is seen depends on two flags,
 * isShown_ and isLoadAllPart, which refreshShown joins.
 */
#include "client/pets/Pet.h"

#include "client/base/layers.h"
#include "client/characters/Mirel.h"
#include "client/characters/NameScript.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/tables/AnimTable.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/PetTable.h"
#include "client/net/GlobalService.h"
#include "client/pets/PetManager.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/Load.h"
#include "engine/animation/Animation.h"
#include "engine/core/Clock.h"
#include "engine/physics/Collider.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/WorldText.h"
#include "engine/templates/Template.h"

using namespace engine;

Pet::Pet(int32_t IDPlayer, int16_t IDpet) : IDPlayer(IDPlayer), IDpet(IDpet) {
  standAction = STAND;
  moveAction = MOVE;
  action = standAction;
  clips.timeFadeAnim = 0.2f;
}

Pet::~Pet() { deleteData(); }

Object& Pet::petHold() {
  struct Pets {
    Ref<Object> hold;
  };
  auto& hold = single<Pets>().hold;
  // One parent holds the bodies of all pets; it is made at first use and again when it is gone.
  if (!hold) hold = Object::make("Pets");
  return *hold;
}

bool Pet::isMine() const { return Mirel::own() && Mirel::own()->ID == IDPlayer; }

void Pet::setOwner(int32_t id) {
  IDPlayer = id;
  // The remembered owner must be dropped, or owner() would go on giving the old one. The name is
  // made anew because its colour depends on whose pet it is.
  mirel_ = nullptr;
  loadName(name);
}

Mirel* Pet::owner() {
  // Looked up again at each call until the person is there. Ids of 0 and below mean nobody, and
  // mayLoad then waits for no owner.
  if (!mirel_ && IDPlayer > 0) mirel_ = Load::gI().getMirel(IDPlayer);
  return mirel_.get();
}

std::shared_ptr<PetInfo> Pet::info() const { return GameData::gI().pets->getPetInfo(IDinfo); }

// --- Its model

// Bodies appear one after the other: not before its owner's is whole, and stands where it belongs.
bool Pet::mayLoad() {
  if (!isBaby() && MsgPopup::gI().isCurrent()) return false;
  return !owner() || (owner()->isLoadAllPart && owner()->isShowModel);
}

void Pet::loadModel() {
  const auto what = info();
  if (!what) return;
  // Set before the wait, so that the type is known while there is still no body.
  type = what->type;
  if (!mayLoad()) return;
  if (!asset_) asset_ = AssetManager::gI().GetAsset(AssetKind::Scene, what->IDmodel, true);
  if (!asset_->HasData()) return;
  const TemplatePtr model = asset_->GetAssetNow();
  if (model) build(*what, instantiate(*model, &petHold()));
}

bool Pet::cannotLoad() const { return !info() || (asset_ && asset_->error); }

void Pet::build(const PetInfo& what, Object& model) {
  if (name.empty()) name = what.name;
  // A zero position means that none was given.
  if (position == Vec3(0) && owner() && owner()->gameObj) position = besideOwner();
  if (owner()) lookAngle = angleAtRest(position);
  gameObj = model;
  // Taps read this name, "Baby_12_3_Tom" for owner 12 and pet 3, so its order must stay.
  model.name =
      (isBaby() ? "Baby_" : "Pet_") + std::to_string(IDPlayer) + "_" + std::to_string(IDpet) + "_" + name;
  if (size > 0) model.setLocalScale(size);
  addTapCollider();
  setPosition(position);
  // Must come before the position is cleared in the next step.
  if (isMine() && isUse) GlobalService::gI().sendPetMove(IDpet, 0, -1, position);
  // It has been handed to the body; zero lets a later build find a place beside the owner again.
  position = Vec3(0);
  setAngle(lookAngle);
  if (what.sizeShadow > 0)
    if (Object* const shadow = instantiate("Particle/charactorShadow", &model)) {
      shadow->setLocalPosition({0, 0.2f, 0});
      shadow->setLocalScale(what.sizeShadow);
    }
  if (isBaby()) loadName(name);
  // These three belong to the old body: the clip must start anew and the paint must be put on
  // again.
  clips.animPlaying.clear();
  curAction_ = -1;
  isPainted_ = false;
  // Kinds without clothes are complete at once; the others stay hidden until BabyClothes has put
  // everything on.
  isLoadAllPart = type < kFirstDressed;
  isShown_ = !owner() || owner()->isShowModel;
  refreshShown();
  if (isUse && owner()) comeAlong();
}

void Pet::addTapCollider() {
  constexpr float kFinger = 12;  // as wide as one covers from the usual distance
  if (isBaby()) {
    gameObj->layer = layers::Thing;
    // A ball of radius 7 with its centre 7 up reaches from the ground to 14.
    gameObj->add<SphereCollider>(7.f, Vec3(0, 7, 0));
    return;
  }
  for (const auto& child : gameObj->children()) {
    if (child->name.find("root") != std::string::npos || !child->get<SkinnedRenderer>()) continue;
    child->layer = layers::Thing;
    auto& box = child->add<BoxCollider>();
    // Small pets are widened for the finger: a box of 5 by 20 by 8 becomes 12 by 20 by 12.
    box.setSize(glm::max(box.size(), Vec3(kFinger)));
    return;
  }
}

void Pet::showHideBoxCollPet(bool isTapped) {
  if (!gameObj) return;
  for (Collider* each : gameObj->getBelow<Collider>()) each->setEnabled(isTapped);
}

// Its own texture and effect may come late.
void Pet::paint() {
  const auto what = info();
  if (isPainted_ || isBaby() || !what) return;
  // Taken as done first and withdrawn below when the texture or the effect is not there yet, so
  // that the next step tries again.
  isPainted_ = true;
  // The pet's own texture goes before that of its kind, and 0 means none; the effect follows the
  // same rule.
  if (const int16_t texture = IDtexture ? IDtexture : what->IDtexture) {
    const auto image = IconTables::getTexturePar(texture);
    auto* const renderer = gameObj->getFirstBelow<Renderer>();
    if (image && renderer) renderer->material()->set("_MainTex", image->texture);
    isPainted_ = image != nullptr;
  }
  const int16_t particle = IDParticle ? IDParticle : what->IDParticle;
  // While the texture is retried, an effect already there must not be added twice.
  if (!particle || gameObj->find("effect")) return;
  const AssetPtr effect = AssetManager::gI().GetAsset(AssetKind::Scene, particle, true);
  if (const TemplatePtr model = effect->GetAsset())
    instantiate(*model, gameObj.get()).name = "effect";
  else if (!effect->error)
    isPainted_ = false;
}

void Pet::deleteData() {
  // Needs the position, so it comes while the body still stands.
  leaveCar(GetPosition());
  resetPath();  // it would go on in the next place
  action = standAction;
  // The clothes hang on the body and go before it.
  clothes.deleteAllPartModel();
  if (gameObj) gameObj->destroy();
  gameObj = nullptr;
  position = Vec3(0);
  isLoadAllPart = false;
}

void Pet::setSize(float value) {
  if (value != size && gameObj) gameObj->setLocalScale(value);
  // Kept without a body too; build applies it when it is above 0.
  size = value;
}

void Pet::showModel(bool isShown) {
  isShown_ = isShown;
  refreshShown();
}

// Nobody sees it half dressed.
void Pet::refreshShown() {
  if (gameObj) gameObj->setActive(isShown_ && isLoadAllPart);
}

void Pet::loadName(const std::string& text) {
  constexpr int kBaby = 13;
  constexpr float kSmall = 1.9f;  // else it would hide the faces of the parents
  // Without a body the new name is not stored either.
  if (!gameObj) return;
  name = text;
  if (nameObj_) nameObj_->destroy();
  if (name.empty() || name == "0") return;
  nameObj_ = instantiate("hd/ResImg/3d/playerName", gameObj.get());
  if (!nameObj_) return;
  nameObj_->name = "name";
  auto& script = nameObj_->need<NameScript>();
  script.SetName(name);
  script.rootObj = gameObj;
  script.type = NameScript::kPet;
  const auto what = info();
  // A pet of size 2 with nameHigh 15 gets 30, and size 0 counts as 1. The result must fit into
  // int8_t, so it may not pass 127.
  script.highText = int8_t(isBaby() ? kBaby : (size > 0 ? size : 1) * float(what ? what->nameHigh : 15));
  if (isBaby() && script.txtName) script.txtName->setSize(kSmall);
  if (isMine() && script.txtName) script.txtName->setColor({1, 1, 0, 1});
}

void Pet::createParticle() {
  if (gameObj) instantiate("Particle/lvUp1", gameObj.get());
}

bool Pet::fetchClip(const std::string& name) {
  AnimTable::getAnimForPet(*gameObj, name, false);
  // False when the clip has not come; playAnim then takes another.
  return gameObj->need<Animation>().clip(name) != nullptr;
}

// --- Each physics step

void Pet::update() {
  if (!gameObj) return loadModel();
  // Without its owner the pet keeps its body but does nothing.
  if (!owner()) return;
  clothes.updateLoadClothes();
  paint();
  getInCar();
  if (isMine() && !isIncar) followWhom();
  Base::update();
}
