/*
 * Puts sculpted figures on pedestals on the maps they belong to and fades them according to where
 * the camera is. A message from the server replaces the whole list; after that each WorldThings
 * moment builds, updates or takes down every entry, depending on the current map. An entry comes
 * into being over several steps: first the pedestal, then the body, then pose and texture, and
 * only a dressed one is animated and faded. Leaving the place or restarting the map drops the
 * models but keeps the records, so the same list can be built again.
 */
#include "client/statues/Statues.h"

#include <algorithm>
#include <utility>

#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/ItemPart.h"
#include "client/data/tables/ActionTable.h"
#include "client/home/HouseScr.h"
#include "client/media/SeftfieScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shell/Moment.h"
#include "client/things/DynamicObject.h"
#include "client/world/CameraPlayer.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "engine/animation/Animation.h"
#include "engine/core/Loop.h"
#include "engine/physics/Collider.h"
#include "engine/render/WorldText.h"

using namespace engine;

namespace {

// What is written on a pedestal.
struct oSTScript : Behaviour {
  std::string newInfo = "THIS WEEK 1ST";

  void frame() override {
    // info_ holds what was last written, so the text is set only when it changes. A newInfo that
    // is empty from the start writes nothing.
    if (newInfo == info_) return;
    info_ = newInfo;
    if (auto* const tex = object().getFirstBelow<WorldText>()) tex->setText(info_);
  }

 private:
  std::string info_;
};

}  // namespace

static const At step(Moment::WorldThings, [] { Statues::gI().updateLoad1ST(); });
static const At left(Moment::PlaceLeft, [] { Statues::gI().clearModelList1ST(); });
static const At restart(Moment::RestartMap, [] { Statues::gI().clearModelList1ST(); });

void Statues::setList1STinfo(std::vector<oneSTinfo> list) {
  // The destructor of Statue calls remove(), so clearing the list also takes the old models out of
  // the world.
  list1STinfo_.clear();
  for (oneSTinfo& each : list) list1STinfo_.push_back(std::make_unique<Statue>(std::move(each)));
}

void Statues::clearModelList1ST() {
  for (const auto& each : list1STinfo_) each->remove();
}

void Statues::updateLoad1ST() {
  const bool isSeen = GameScr::gI().IsCurrent() || HouseScr::gI().IsCurrent() || SeftfieScr::isSeftfie();
  // On other screens nothing is built, faded or removed: what stands already stays as it is.
  if (list1STinfo_.empty() || !isSeen) return;
  for (const auto& each : list1STinfo_)
    each->info.IDmap == Load::gI().mapCurrent ? each->update() : each->remove();
}

// --- One of them

void Statues::Statue::remove() {
  // Runs each step for the statues of other maps, so it has to cope with nothing being built.
  // faded_ is the value last written to the materials; the next model has new ones and starts from
  // 0. The figure goes before the pedestal because it may hang below it.
  isDressed_ = false;
  faded_ = 0;
  if (mirel_) mirel_->removePlayer();
  mirel_.reset();
  if (modelObj_) modelObj_->destroy();
}

// What cannot be had is missing, and the rest stands there.
void Statues::Statue::update() {
  // A stage that isn't ready ends the step and is tried again in the next one, so the lines below
  // can count on modelObj_ and mirel_.
  if (!modelObj_ && !buildModel()) return;
  if (!mirel_) buildBody();
  if (!isDressed_) {
    mirel_->body.updateLoadObject();
    isDressed_ = mirel_->body.finishLoading() && dress();
    return;
  }
  // Without update() the figure rests in the pose that its clip has reached.
  if (info.type == 0 && info.action != 0) mirel_->update();
  giveWay();
}

// As all else that stands before the own character, but he bends, and is one thing with his pedestal.
void Statues::Statue::giveWay() {
  constexpr float kNear = 75, kAround = 14, kChest = 10, kAbove = 34, kThrough = 0.72f, kFade = 0.2f;
  constexpr double kRest = 0.4;
  const CameraPlayer* const rig = CameraPlayer::gI();
  if (!rig || !rig->target || !mirel_->gameObj) return;
  const Vec3 eye = rig->object().position(), way = rig->target->position() - kUp * kChest - eye,
             there = mirel_->GetPosition() - eye;
  // How far along the line from eye to chest the statue stands, seen from above: 0 at the eye, 1
  // at the chest. With way (100, 0, 0) and there (50, -30, 10) part is 0.5 and passed is (0, 30,
  // -10): the line runs 30 above his feet and 10 beside him, under both limits, so he hides the
  // character. An eye straight above the chest gives 0/0, and the comparison with NaN is false.
  const float part = (way.x * there.x + way.z * there.z) / (way.x * way.x + way.z * way.z);
  const Vec3 passed = way * part - there;
  const bool hides =
      part > 0 && part < 1 && passed.y < kAbove && glm::length(Vec2(passed.x, passed.z)) < kAround;
  if (hides) hid_ = loop().seconds();
  const bool isNear = !rig->isSeftfie && glm::length(there) < kNear;
  // Being near wins over hiding. The 0.4 seconds after the last hiding keep the value from
  // flickering when the line only grazes him.
  const float wanted = isNear ? 1 : hides || loop().seconds() - hid_ < kRest ? kThrough : 0;
  // A change from 0 to 1 is spread over 0.2 seconds, one to 0.72 over about 0.14.
  fade(std::clamp(wanted, faded_ - kStepSeconds / kFade, faded_ + kStepSeconds / kFade));
}

void Statues::Statue::fade(float part) {
  if (std::exchange(faded_, part) == part) return;
  for (Object* const each : {modelObj_.get(), mirel_->gameObj.get()})
    for (Renderer* const seen : each->getBelow<Renderer>())
      for (size_t i = 0; i < seen->sharedMaterials().size(); ++i) seen->material(i)->set("_Faded", part);
}

bool Statues::Statue::buildModel() {
  const AssetPtr asset = AssetManager::gI().GetAsset(AssetKind::HouseModel, info.IDmodel, true);
  const TemplatePtr model = asset->GetAsset();
  // False only while the asset is still on its way. After an error an empty object takes the place
  // of the pedestal, so the figure still gets built.
  if (!model && !asset->error) return false;
  Object& things = DynamicObject::hold();
  modelObj_ = model ? instantiate(*model, &things) : Object::make("pedestal", &things);
  modelObj_->setPosition(info.position);
  modelObj_->setEuler({0, float(info.angle), 0});
  modelObj_->add<oSTScript>().newInfo = info.info;
  return true;
}

void Statues::Statue::buildBody() {
  mirel_ = std::make_unique<Mirel>();
  Mirel& who = *mirel_;
  who.isSculpture = true;
  who.gender = info.gender;
  who.lookAngle = info.angle;
  for (const int16_t part : info.listPart) who.clothes.addSeriPartFromSv(part, {});
  const auto* const box = modelObj_->get<BoxCollider>();
  who.body.createBody(false);
  // The collider's height lifts him onto the pedestal: at y 3 with a box 12 high he stands at 15.
  // Without a box he stands at the position itself.
  who.setPosition(info.position + kUp * (box ? box->size().y : 0.f));
  who.tag.clearShadow();
  who.showHideColliderRootObj(false);
  if (Object* const holder = modelObj_->find("AnimObj")) who.SetParentObj(holder);
  if (auto* const animation = modelObj_->get<Animation>()) animation->play();
}

bool Statues::Statue::dress() {
  // False makes update() try again in the next step. The texture is asked for only once the pose
  // is ready.
  if (!pose() || (info.IDTexture > 0 && !mirel_->body.changeTexture(info.IDTexture))) return false;
  mirel_->body.changeShaderAllPart("Mirel/DefaultNoLight");
  return true;
}

bool Statues::Statue::pose() {
  Mirel& who = *mirel_;
  const auto& actions = *GameData::gI().actions;
  auto action = info.action > 0 ? actions.getActionInfo(info.action) : nullptr;
  if (!action) action = actions.getActionInfo(who.standAction);
  // With neither the wanted action nor the standing one known there is nothing to wait for, and
  // false would hold up the dressing forever.
  if (!action) return true;
  if (!who.clips.ReadyAnim(action->IDAnim)) return false;
  who.action = action->ID;
  who.clips.PlayAnim(action->IDAnim);
  if (action->IDTextureBefore > 0) who.face.changeBlendShapeFace(action->IDTextureBefore, 100);
  if (info.type == 1 || info.action == 0) who.clips.GetAnimation()->setWrap(Wrap::Once);
  return true;
}

// --- From the server

namespace {

// The reads follow the order of the fields in the message; swapping two of them shifts everything
// after.
oneSTinfo readStatue(myReader& in) {
  oneSTinfo statue;
  statue.IDmap = in.ReadShort();
  statue.IDmodel = in.ReadShort();
  statue.info = in.ReadUTF();
  statue.angle = in.ReadShort();
  statue.action = in.ReadShort();
  statue.type = in.ReadSByte();
  statue.IDTexture = in.ReadShort();
  statue.position = in.ReadShort3();
  statue.gender = in.ReadSByte();
  // The count is a signed byte: zero or less reads no parts.
  for (int left = in.ReadSByte(); left > 0; --left) statue.listPart.push_back(in.ReadShort());
  return statue;
}

struct Champions {
  explicit Champions(myReader& in) {
    for (int left = in.ReadSByte(); left > 0; --left) list.push_back(readStatue(in));
  }
  // Moves the list out, so it can be applied only once.
  void apply() { Statues::gI().setList1STinfo(std::move(list)); }
  std::vector<oneSTinfo> list;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::INFO_1ST, reads<Champions>}};

}  // namespace
