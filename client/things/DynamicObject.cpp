/*
 * Gives a thing of the map its model and lets it behave by its type: walk between points, be
 * caught by touch, run as a ride, fly off or be picked from. Each update() first sees to the model
 * and does no more until it is there. Seats, clips and sound are set up together with the model;
 * destroy() takes it away but keeps the record and the seat number, so a later step can build it
 * again. isCatching holds back movement and further reports until move() or playAnim() clears it.
 */
#include "client/things/DynamicObject.h"

#include "client/base/MyMath.h"
#include "client/base/layers.h"
#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/net/ParkService.h"
#include "client/shell/StoredSettings.h"
#include "client/texts/answers.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/ChairObj.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/WorldSound.h"
#include "client/world/giveWay.h"
#include "engine/animation/Animation.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Loop.h"
#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"

using namespace engine;

DynamicObject::DynamicObject(DynamicRecord record) : info(std::move(record)) {
  ID = info.ID;
  type = info.type;
  position = info.position;
}

DynamicObject::~DynamicObject() { destroy(); }

// Also true for what will get no model: a failed asset, something already fetched, or a model
// number below 1. Otherwise loadModel() would go on trying and DynamicObjects::update() would
// never report everything as loaded.
bool DynamicObject::isReady() const { return gameObj || isError_ || isCollectItem_ || info.IDmodel < 1; }

ChairObj* DynamicObject::chair() const { return gameObj ? Load::gI().getChairObj(idChair) : nullptr; }

// --- Its model

Object& DynamicObject::hold() {
  struct Holder {
    Ref<Object> things;
  };
  auto& things = single<Holder>().things;
  if (!things) things = Object::make("DynamicObj");
  return *things;
}

void DynamicObject::loadModel() {
  if (isReady()) return;
  // The asset is asked for once and kept, so a rebuild after destroy() uses it again.
  if (!modelAsset_) modelAsset_ = AssetManager::gI().GetAsset(AssetKind::HouseModel, info.IDmodel, true);
  isError_ = modelAsset_->error;
  const TemplatePtr model = modelAsset_->HasData() ? modelAsset_->GetAsset() : nullptr;
  if (!model) return;
  gameObj = instantiate(*model, &hold());
  setUp();
}

void DynamicObject::setUp() {
  constexpr int kPlain = 2;
  Object& model = *gameObj;
  if (StoredSettings::gI().realLevelGraphics <= kPlain)
    for (Particles* each : model.getBelow<Particles>()) each->remove();
  const bool isRide =
      type == DynamicRecord::Type_ActionInteract || type == DynamicRecord::Type_ActionInteractOffline;
  // A plain thing with ID 12 becomes "Dynamic_Obj_12"; rides and things from kFirstToUse on have
  // the bare number as their name.
  model.name = (ID >= kFirstToUse || isRide ? "" : "Dynamic_Obj_") + std::to_string(ID);
  model.layer = layers::Thing;
  constexpr float kAsMade = 10;
  // The size is in tenths: 15 scales to 1.5. Zero or less leaves the model as it is.
  if (info.sizeModel > 0 && info.sizeModel != kAsMade) model.setLocalScale(float(info.sizeModel) / kAsMade);
  place();
  giveWay(model);
  addChair();
  listAnim_.clear();
  for (Animation* each : model.getBelow<Animation>()) listAnim_.emplace_back(each);
  au_ = model.getFirstBelow<SoundSource>();
  if (au_) WorldSound::giveTo(*au_);
  // Has to come after the seats, listAnim_ and au_ are set, because prepareRide() calls
  // stopAnim(), which uses them all.
  if (isRide) prepareRide();
  if (type == DynamicRecord::Type_CollectJob) job.prepare(*this);
}

void DynamicObject::place() {
  // Starts from the record and not from the last position, so a thing that had walked stands at
  // its first place after a rebuild.
  position = Base::RaycastToGround(info.position, 50, 60);
  gameObj->setPosition(position);
  const auto* const box = gameObj->get<BoxCollider>();
  if (Load::gI().mapCurrent == maps::kOverview && info.listMove.empty() && box)
    MapPath::gI().setItemMap(*box, position);
}

void DynamicObject::destroy() {
  // People get off first, since getOff() does nothing once the model is gone. The destructor and
  // repeated reloads come here too, so a missing model has to be fine.
  getOff(true);
  job.end();
  if (gameObj) {
    Load::gI().setFree(*gameObj);
    gameObj->destroy();
  }
  listAnim_.clear();
  isStartPlayAnim = false;
}

// --- What happens with it

void DynamicObject::update() {
  loadModel();
  if (!gameObj) return;
  switch (type) {
    case DynamicRecord::Type_CatchMove:
      updateMove();
      // What moves can be caught as well, so it shares the touch test.
      [[fallthrough]];
    case DynamicRecord::Type_CatchStand:
      return checkHitMainChar();
    case DynamicRecord::Type_ActionInteract:
    case DynamicRecord::Type_ActionInteractOffline:
      return updateRide();
    case DynamicRecord::Type_CollectItem:
      return updateCollected();
    case DynamicRecord::Type_CollectJob:
      return job.update(*this);
    default:
      return;
  }
}

void DynamicObject::checkHitMainChar() {
  constexpr float kReach = 2;
  const Mirel* const own = Mirel::own();
  if (isCatching || !own || !own->gameObj || MsgPopup::gI().isCurrent()) return;
  const bool touches = glm::distance(gameObj->position(), own->GetPosition()) < kReach;
  // The exchange notes the new state before either return, so the next report needs a step out of
  // reach first: at distances 3, 1.5 and 1 only 1.5 reports.
  if (std::exchange(isTouched_, touches) || !touches) return;  // once, whatever is answered
  isCatching = true;
  ParkService::gI().catchDynamicObj(ID, 0);
}

// --- Moving

void DynamicObject::setOut(Vec3 to) {
  newPos_ = Load::RayCastToY(to);
  timeMove_ = 0;
  isMove_ = true;
  if (gameObj) gameObj->setEuler({0, float(MyMath::Angle(newPos_ - gameObj->position())), 0});
}

void DynamicObject::move(Vec3 pos) {
  setOut(pos);
  isMoveFromSV_ = true;
  isCatching = false;
}

void DynamicObject::updateMove() {
  constexpr float kThere = 5, kRest = 2, kUsualSpeed = 1, kTenths = 10;
  // A target from the server is followed even without a list of points.
  if (isCatching || (!isMoveFromSV_ && info.listMove.size() < 2)) return;
  if (!isMove_) {
    timeMove_ += kStepSeconds;
    if (timeMove_ <= kRest) return;
    // The list has at least two points here: isMoveFromSV_ is set and cleared together with
    // isMove_, so the test above has checked the size and the modulo can't be by zero. With three
    // points 2 is followed by 0; the first walk goes to point 1.
    curPos_ = (curPos_ + 1) % info.listMove.size();
    setOut(info.listMove[curPos_]);
    return playAnim();
  }
  const Vec3 at = gameObj->position(), way = newPos_ - at;
  // Height is left out, so a target above or below still counts as reached.
  if (glm::length(Vec2(way.x, way.z)) < kThere) {
    isMove_ = isMoveFromSV_ = false;
    timeMove_ = 0;
    return stopAnim();
  }
  // Distance per step, in tenths: 15 moves it by 1.5.
  const float speed = info.v > 0 ? float(info.v) / kTenths : kUsualSpeed;
  Vec3 next = at + normalized(way) * speed;
  // The ground is looked up on every third step only; in between the height follows the straight
  // way to the target.
  if (++countUpdateY_ % 3 == 0) next = Load::RayCastToY(next);
  gameObj->setPosition(next);
  playAnim();
}

// --- Clips

void DynamicObject::playAnim() {
  // Comes before the return below, so the wait for the server ends even for a thing without clips.
  isCatching = false;
  const bool canPlay = std::ranges::any_of(
      listAnim_, [](const auto& each) { return each && (each->clip("run") || each->defaultClip()); });
  // updateMove() calls this on each step of a walk; isStartPlayAnim keeps clips and sound from
  // starting over.
  if (!gameObj || !canPlay || isStartPlayAnim) return;
  if (au_) {
    au_->playAtStart = true;  // again, when a screen has hidden it for a while
    au_->play();
  }
  isStartPlayAnim = true;
  timePlayAnim_ = 0;
  for (const auto& each : listAnim_) {
    if (!each) continue;
    // With "idle" but no "run" the clips are left as they are; the default one plays only when
    // both are missing.
    if (each->clip("run"))
      each->crossFade("run");
    else if (!each->clip("idle"))
      each->play();
  }
  if (ChairObj* const seats = chair()) seats->reset();
}

void DynamicObject::stopAnim() {
  timePlayAnim_ = 0;
  isStartPlayAnim = false;
  if (!gameObj) return;
  if (au_) {
    au_->playAtStart = false;
    au_->stop();
  }
  getOff(false);
  for (const auto& each : listAnim_) {
    if (!each) continue;
    if (ClipState* const idle = each->clip("idle")) {
      idle->setWrap(Wrap::Loop);
      each->crossFade("idle");
    } else {
      each->stop();
    }
  }
}

// --- Rides

void DynamicObject::prepareRide() {
  stopAnim();
  auto* const clips = gameObj->get<Animation>();
  if (!clips) return;
  if (const ClipState* const usual = clips->defaultClip()) timeAnimRun_ = usual->length();
  const ClipState* const run = clips->clip("run");
  if (!run) return;
  // The length of "run" replaces that of the default clip, and only its wrap can make the ride
  // endless.
  timeAnimRun_ = run->length();
  isLoopAnim_ = run->wrap() == Wrap::Loop;
}

// One without an end goes on while somebody sits there, or until the server stops it.
void DynamicObject::updateRide() {
  if (!isStartPlayAnim) return;
  timePlayAnim_ += kStepSeconds;
  const auto sitsHere = [this](const Mirel* who) { return who->IDChair == idChair && who->isOnDynamicObj; };
  const bool isLeft = type == DynamicRecord::Type_ActionInteractOffline &&
                      std::ranges::none_of(Load::gI().everybody(), sitsHere);
  // An endless ride looks only at isLeft; any other stops when its clip is over, whoever still
  // sits there.
  if (isLoopAnim_ ? isLeft : timePlayAnim_ > timeAnimRun_) stopAnim();
}

// Those who sit there, or also those on their way.
void DynamicObject::getOff(bool all) {
  // -1 also marks a character without a seat, so without this test a thing without seats would
  // match all of those.
  if (idChair == -1 || !gameObj) return;
  for (Mirel* each : Load::gI().everybody())
    if (each->IDChair == idChair && (all || each->isOnDynamicObj)) each->LeaveDynamicObj();
}

void DynamicObject::askInviteInteract(const Mirel& guest) const {
  Mirel* const own = Mirel::own();
  if (!own || !own->isOnDynamicObj || own->IDChair == -1) return;
  // Copies the numbers, because the answer may come when the guest or the own seat has changed.
  const auto invite = [thing = own->IDObjInteract, guest = guest.ID, chair = own->IDChair,
                       seat = own->IDSeat] {
    ParkService::gI().sendInvitePlayAction(thing, guest, chair, seat);
  };
  if (info.inviteInfo.empty()) return invite();
  constexpr std::string_view kName = "@NAME";
  std::string question = info.inviteInfo;
  // Goes on behind the inserted name: a name that itself contains "@NAME" would otherwise be
  // replaced again without end.
  for (size_t at = 0; (at = question.find(kName, at)) != question.npos; at += guest.name.size())
    question.replace(at, kName.size(), guest.name);
  const auto yes = [invite] {
    invite();
    InfoPopup::gI().end();
  };
  const auto no = [] { InfoPopup::gI().end(); };
  InfoPopup::gI().start(question, std::make_shared<Command>(MyTT::yes, yes),
                        std::make_shared<Command>(MyTT::no, no));
}

// --- Things to fetch

void DynamicObject::setCollectItem() {
  isCollectItem_ = true;
  // The next flight takes its goal from where the thing is then.
  flyTo_.reset();
  if (!gameObj) return;
  for (const auto& part : gameObj->children())
    if (part->name != "5") part->setActive(false);
}

void DynamicObject::updateCollected() {
  constexpr float kHigh = 50;
  if (!isCollectItem_) return;
  const Vec3 at = gameObj->position();
  if (!flyTo_) flyTo_ = at + kUp * kHigh;
  const Vec3 way = *flyTo_ - at;
  // It rises by 1 each step and goes after about 50. isCollectItem_ stays set, which keeps
  // loadModel() from bringing it back.
  if (glm::length(way) <= 1) return destroy();
  gameObj->setPosition(at + normalized(way));
}

void DynamicObject::revive() {
  destroy();
  // isReady() can now be false again, so the next step loads the model.
  isCollectItem_ = false;
}
