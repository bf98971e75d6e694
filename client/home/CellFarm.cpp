/*
 * Grows what is planted from a stored start time, so its age is computed whenever needed instead
 * of being counted. Each update takes one of two paths, chosen by timeUp_: grow derives the stage
 * and touches the model or the mark when what is shown differs, while rise lifts a harvested tree
 * and then removes it. plantTree starts the age at zero, so setTimeLive has to come after it for
 * an older plant. The two texts hang in the world panel and not under the plot, so destroy has to
 * end them too.
 */
#include "client/home/CellFarm.h"

#include <algorithm>
#include <array>

#include "client/base/timeTexts.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/assetIds.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/data/tables/TreeTable.h"
#include "client/shell/Main.h"
#include "client/texts/home.h"
#include "client/ui/parts/OverObject.h"
#include "client/ui/templates.h"
#include "engine/animation/Animation.h"
#include "engine/core/Clock.h"
#include "engine/ui/Label.h"

using namespace engine;

CellFarm::CellFarm(int16_t ID) : HouseItem(ID, PLOT, HouseItemInfo::KIND_OUTSIDE) {}

// --- What grows there

void CellFarm::plantTree(int8_t tree, int8_t heal) {
  removeTree();
  idTree = tree;
  // A cleared plot counts as watered whatever heal was passed, so no care state stays behind.
  statusHeal = tree == -1 ? int8_t(Watered) : heal;
  setTimeLive(0);
  // makeTree fetches a model only when this is empty; without the reset the new plant would wear
  // the old one's model.
  treeAsset_.reset();
  lifeTime_ = 0;
  if (const auto info = GameData::gI().trees->getTreeInfo(idTree)) lifeTime_ = info->lifeTime;
}

// Keeps the start, not the age: 90 seconds told at second 1000 give 910, and at second 1030
// timeLive returns 120.
void CellFarm::setTimeLive(int32_t seconds) { plantedAt_ = gameClock().withSleep() / 1000 - seconds; }
int64_t CellFarm::timeLive() const { return gameClock().withSleep() / 1000 - plantedAt_; }

int CellFarm::stageOf(int64_t grown, int32_t lifeTime) {
  if (lifeTime <= 0) return 1;
  // With a lifeTime of 100, ages 0 to 24 give stage 1, 25 to 49 give 2, 50 to 99 give 3, and 100
  // gives Ripe. The clamp holds the last quarter at 3 and lifts a negative age to 1.
  return grown >= lifeTime ? int(Ripe) : int(std::clamp<int64_t>(grown * 4 / lifeTime + 1, 1, Ripe - 1));
}

void CellFarm::update() {
  HouseItem::update();
  timeUp_ >= 0 ? rise() : grow();
  if (goTime_) showTime();
}

void CellFarm::grow() {
  // An id of 0 counts as empty here, just like -1.
  if (idTree < 1) return removeTree();
  status = stageOf(timeLive(), lifeTime_);
  if (!treeObj_) return makeTree();
  if (status != shownStage_) {
    showStage(status);
    showMark();
  } else if (statusHeal != shownHeal_) {
    showMark();
  }
}

// --- How that looks

void CellFarm::makeTree() {
  const auto info = GameData::gI().trees->getTreeInfo(idTree);
  if (!obj || !info) return;
  if (!treeAsset_) treeAsset_ = AssetManager::gI().GetAsset(AssetKind::HouseModel, info->IDModel, true);
  const TemplatePtr model = treeAsset_->HasData() ? treeAsset_->GetAsset() : nullptr;
  // treeObj_ stays empty, so grow comes back here at the next update until the model has its data.
  if (!model) return;
  const Object* const place = obj->find("posJ");
  treeObj_ = instantiate(*model, obj.get());
  takeLamplight(*treeObj_);
  treeObj_->setPosition((place ? place : obj.get())->position());
  // Until the next step it is shown by its time alone, also as ripe.
  const int64_t quarter = lifeTime_ > 0 ? timeLive() * 4 / lifeTime_ + 1 : 1;
  // At 80 of 100 seconds this gives 4 where stageOf gives 3; the next grow sees the difference and
  // corrects both stage and mark.
  showStage(int(std::clamp<int64_t>(quarter, 1, Ripe)));
}

void CellFarm::showStage(int stage) {
  shownStage_ = stage;
  const std::string name = std::to_string(stage);
  // Parts are chosen by name, so a child not named after the stage is hidden; ripe shows "4" and
  // "5" together.
  for (const auto& part : treeObj_->children())
    part->setActive(part->name == name || (stage == Ripe && part->name == "5"));
}

// Each in its own time, so that a field doesn't nod as one.
static void sway(Object& mark) {
  constexpr float kFade = 0.5f;
  auto* const clips = mark.getFirstBelow<Animation>();
  if (!clips || clips->clips().empty()) return;
  ClipState& clip = *clips->clips().front();
  clip.setWrap(Wrap::Loop);
  clips->crossFade(clip.name, kFade);
  clip.setTime(gameClock().random(0.1f, clip.length()));
  clip.setSpeed(gameClock().random(0.8f, 1.2f));
}

// Thirst, or that it has been fed: once it is large enough to stand out, and until it is ripe.
void CellFarm::showMark() {
  // Noted before the early return, so that a state without a mark also counts as shown and grow
  // doesn't ask again at each step.
  shownHeal_ = statusHeal;
  if (healObj_) healObj_->destroy();
  constexpr int kLarge = 3;  // the first stage that stands out
  if (shownStage_ != kLarge || (statusHeal != Thirsty && statusHeal != Fed)) return;
  const auto asset = AssetManager::gI().GetAsset(
      AssetKind::HouseModel, statusHeal == Thirsty ? assetIds::kThirst : assetIds::kFed, true);
  const TemplatePtr model = asset->HasData() ? asset->GetAsset() : nullptr;
  if (!model) {
    // No Care has the value -1, so grow finds a difference and tries again.
    shownHeal_ = -1;  // it is on its way
    return;
  }
  healObj_ = instantiate(*model, treeObj_.get());
  healObj_->setLocalEuler({0, float(gameClock().random(0, 360)), 0});
  sway(*healObj_);
}

void CellFarm::removeTree() {
  if (treeObj_) treeObj_->destroy();
  if (goTreeText_) goTreeText_->destroy();
  timeUp_ = -1;
  shownStage_ = -1;
}

// --- The harvest

// So many counts fly at a time.
static Ref<Object>* freeText() {
  // The slots are shared by all plots. One is free when its Ref tests empty; with five taken the
  // result is null and that harvest shows no count.
  struct Texts {
    std::array<Ref<Object>, 5> all;
  };
  auto& all = single<Texts>().all;
  const auto found = std::ranges::find_if(all, [](const auto& each) { return !each; });
  return found == all.end() ? nullptr : &*found;
}

static Object* makeText(const char* name, Object& over, const std::string& text) {
  Object* const made = instantiate(newUI("/TextFlyFarm"), Main::gI().panelWorld.get());
  if (!made) return nullptr;
  made->name = name;
  made->need<Label>().setText(text);
  made->add<OverObject>().target = over;
  return made;
}

void CellFarm::harvestTree(int count) {
  const Ref<Object> gift = treeObj_;
  // grow would remove the tree for this id, but timeUp_ becomes 0 below, which sends update to
  // rise instead.
  idTree = -1;
  statusHeal = Watered;
  if (!gift) return;
  if (healObj_) healObj_->destroy();
  showStage(Ripe);
  timeUp_ = 0;
  if (Ref<Object>* const text = freeText()) {
    Object& beside = Object::make("count", treeObj_.get());
    beside.setLocalPosition({10, 10, 0});
    *text = goTreeText_ = makeText("GoTextTree", beside, "+" + std::to_string(count));
  }
}

void CellFarm::rise() {
  constexpr int kSteps = 71;
  // Calls 1 to 70 lift the tree by 0.5 each, 35 in all; call 71 removes it and sets timeUp_ back
  // to -1.
  if (!treeObj_ || ++timeUp_ == kSteps) return removeTree();
  treeObj_->setPosition(treeObj_->position() + kUp * 0.5f);
}

// --- The time that is left

void CellFarm::AddTextTime() {
  RemoveTextTime();
  if (obj) goTime_ = makeText("GoTextTime", *obj, "");
  if (goTime_) showTime();
}

void CellFarm::RemoveTextTime() {
  if (goTime_) goTime_->destroy();
}

void CellFarm::showTime() {
  if (!treeObj_ || timeUp_ >= 0) return RemoveTextTime();
  // The text stands higher over a larger plant: 10 at stage 1, 25 when ripe.
  goTime_->need<OverObject>().raise = float(status) * 5 + 5;
  goTime_->need<Label>().setText(status == Ripe ? std::string(MyTT::dathuhoachduoc)
                                                : getTimeFromSecond(lifeTime_ - timeLive()));
}

void CellFarm::destroy() {
  removeTree();
  RemoveTextTime();
  HouseItem::destroy();
}
