// Making a thing.
#include "client/jobs/NgheNghiepScr.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/characters/UIAddMoney.h"
#include "client/data/LatePicture.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/texts/inventory.h"
#include "client/texts/jobs.h"
#include "client/texts/money.h"
#include "client/ui/parts/UIMoveItem.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/core/Loop.h"
#include "engine/templates/Template.h"
#include "engine/ui/Picture.h"

using namespace engine;

// Checks whether the chosen recipe can be made, plays the making and takes in the server's answer.
// build asks fault first, which tests recipe, materials, extras and purse in that order and gives
// the first reason found, or null when nothing stands in the way. craft then animates, waits and
// sends the request, and setLevelUpBuild handles the reply. craft_ numbers the runs, so that an
// older run notices it is no longer the newest and ends without sending.
const std::string* NgheNghiepScr::fault() const {
  if (!itemSelect_) return &MyTT::NoRecipeBuildJob;
  const bool hasAll =
      std::ranges::all_of(itemSelect_->listMat,
                          [&](const MatItemCreateJob& each) { return owned(each.IDMat) >= each.numAdd; }) &&
      std::ranges::all_of(IdSub_, [&](int16_t id) { return id == -1 || owned(id) > 0; });
  if (!hasAll) return &MyTT::KoDuNguyenLieu;
  const Purse& purse = Canvas::gI().purse;
  const bool canPay = Price{Money::Coins, itemSelect_->priceXu}.canPay(purse) &&
                      Price{Money::Gems, itemSelect_->priceGem}.canPay(purse);
  return canPay ? nullptr : &MyTT::bankodutien;
}

void NgheNghiepScr::build() {
  // Set below and cleared when the reply arrives, so a second tap in between starts nothing.
  if (isBuildJob_) return;
  if (const std::string* const why = fault()) return InfoPopup::gI().startOK(*why);
  isBuildJob_ = true;
  run(objScreen, craft(++craft_));
}

// Given up when the player leaves.
Task NgheNghiepScr::craft(int number) {
  constexpr double kLength = 5;
  const Ref<Object> result = imgJob->object();
  const UIMoveItem::Pictures extras = UIMoveItem::iconsIn(btnSubs), materials = UIMoveItem::iconsIn(btnRocks);
  co_await UIMoveItem::beginMove(extras, result, UIMoveItem::ZOOM_OUT);
  co_await UIMoveItem::beginMove(materials, result, UIMoveItem::ZOOM_IN);
  // Taken after both moves, so the five seconds start once these are over. With 2 seconds left the
  // fill is 2 / 5 = 0.4.
  const double end = loop().seconds() + kLength;
  while (number == craft_ && loop().seconds() < end) {
    delay->setFill(float((end - loop().seconds()) / kLength));
    co_await nextFrame();
  }
  if (number != craft_) co_return;
  delay->setFill(0);
  GlobalService::gI().createItemJob(itemSelect_->ID, IdSub_);
  askForMaterials();
}

void NgheNghiepScr::setLevelUpBuild(const Made& made) {
  InfoPopup::gI().startOK(made.text);
  isBuildJob_ = false;
  // Compared before job_ takes the new level, or the two would be equal and no rise would ever be
  // seen.
  const bool hasRisen = made.isMade && made.level > job_.LevelJob;
  if (made.isMade) {
    job_.LevelJob = made.level;
    job_.StageJob = made.stage;
    if (Mirel::own()) Mirel::own()->tag.AddMoney(UIAddMoney::Experience, made.experience);
  }
  // The job's numbers are kept even if another screen shows by now; only the drawing is skipped.
  if (!IsCurrent()) return;
  if (made.isMade) instantiate("UI Particle System/Career", imgJob->object().parent());
  if (!hasRisen) {
    paint();
    return paintMaterials(true);
  }
  // The new stage shows, with the same recipe if it is there.
  const Recipe chosen = itemSelect_;
  indexStateJob_ = -1;
  showStage(made.stage);
  if (chosen && std::ranges::count(listItemContain_, *chosen) > 0) setCreateWorkingJob(chosen);
}
