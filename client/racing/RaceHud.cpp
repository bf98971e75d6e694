/*
 * Shows a race to its driver: places, speed, nitro, clock, countdown and controls, and the prizes
 * at the end. The view is built on first need, and the methods check its bound parts or objHud_
 * before they touch it. show reduces it to the way out; showRaceScr and showRewards both start
 * from there and then open their own part. addRacer fills the list of places, and update carries
 * the state of the cars and the clock into the view. isEditMode is shared by the layout controls
 * and the countdown, where it keeps the start button away.
 */
#include "client/racing/RaceHud.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "client/racing/CustomButton.h"
#include "client/racing/RaceRankEntry.h"
#include "client/racing/RaceScr.h"
#include "client/shell/Main.h"
#include "client/texts/missions.h"
#include "client/texts/racing.h"
#include "client/ui/Window.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Window<RaceHud> window(
    "/Scrs/RaceScr",
    {part("BtnExit", &RaceHud::btnExit),
     part("ActionPhrase", &RaceHud::ActionPhrase),
     part("ActionPhrase/Layout", &RaceHud::Layout),
     part("ActionPhrase/Layout/Bg/Text", &RaceHud::layoutHint),
     part("ActionPhrase/Rank/Txt_Time", &RaceHud::Txt_Time),
     part("ActionPhrase/Rank/Txt_Rank", &RaceHud::Txt_Rank),
     part("ActionPhrase/Rank/Content/RankPos", &RaceHud::RankPos),
     part("ActionPhrase/Rank/Content/ListPlayer", &RaceHud::ListPlayer),
     part("ActionPhrase/Nitro/Nitro_Bar", &RaceHud::Nitro_Bar),
     part("ActionPhrase/Nitro/Nitro_Bar/NitroLight", &RaceHud::NitroLight),
     part("ActionPhrase/Nitro/Speed_BG/Txt_Speed", &RaceHud::Txt_Speed),
     part("ActionPhrase/Info/PingText", &RaceHud::PingText),
     part("ActionPhrase/Info/FpsText", &RaceHud::FpsText),
     part("ActionPhrase/LapInfo/LapText", &RaceHud::LapText),
     part("ActionPhrase/MiniMap/Road", &RaceHud::MiniMap),
     part("ActionPhrase/CountDown", &RaceHud::CountDown),
     part("ActionPhrase/CountDown/Txt_TimeWait", &RaceHud::Txt_TimeWait),
     part("ActionPhrase/CountDown/Hint", &RaceHud::hint),
     part("ActionPhrase/ActionControl/BoostBtn", &RaceHud::BoostBtn),
     part("ActionPhrase/ActionControl/BoostBtn/StartRaceBoostBtn", &RaceHud::StartRaceBoostBtn),
     part("ActionPhrase/ActionControl/BoostBtn/StartRaceBoostBtn/Image", &RaceHud::PerfectRing),
     part("ActionPhrase/ActionControl/NitroBtn", &RaceHud::NitroBtn),
     part("ActionPhrase/ActionControl", &RaceHud::ActionControl),
     part("ActionPhrase/ResetButton", &RaceHud::ResetButton),
     part("ActionPhrase/ConfigButton", &RaceHud::ConfigButton),
     part("Waiting", &RaceHud::Waiting),
     part("Waiting/Text", &RaceHud::waitingFor),
     part("RewardPhrase", &RaceHud::RewardPhrase),
     part("RewardPhrase/Title/TextBG/Text", &RaceHud::title),
     part("RewardPhrase/Body/RewardContent", &RaceHud::RewardContent),
     part("RewardPhrase/Body/OKBtn", &RaceHud::btnClose)});

void RaceHud::build() {
  // Both show and addRacer come through here, so whichever is first makes the view. If making it
  // fails, objHud_ stays null and the next call tries again.
  if (objHud_) return;
  objHud_ = window.make(*this, Main::gI().panelGeneral.get());
  if (!objHud_) return;
  btnExit.SetActionOnClick([] { RaceScr::gI().BtnExit_Click(); });
  btnClose.SetActionOnClick([this] {
    // Hidden first, so that isShowingRewards is already false when RaceScr hears of it.
    RewardPhrase->setActive(false);
    RaceScr::gI().rewardsClosed();
  });
}

// --- What shows

void RaceHud::show() {
  build();
  if (!objHud_) return;
  hint->setText(MyTT::howToRace);
  layoutHint->setText(MyTT::moveTheButtons);
  ActionPhrase->setActive(false);
  RewardPhrase->setActive(false);
  Waiting->setActive(false);
  objHud_->setActive(true);
}

void RaceHud::hide() {
  if (!objHud_) return;
  // Leaving the mode here saves the layout, and keeps the next race from starting with movable
  // controls.
  if (isEditMode) changeEditMode();  // the race has ended meanwhile
  objHud_->setActive(false);
}

void RaceHud::showRaceScr() {
  // Called again while the display is up, it must not reach show, which would put away the waiting
  // note and reset the parts.
  if (ActionPhrase && ActionPhrase->active()) return;
  show();
  if (!ActionPhrase) return;
  ActionPhrase->setActive(true);
  showEditMode();
}

void RaceHud::showRewards(const std::vector<RewardItemInfo>& rewards, const std::string& result) {
  show();
  if (!RewardPhrase) return;
  title->setText(rewards.empty() ? result : toUpper(MyTT::reward));
  ::showRewards(*RewardContent, rewards);
  RewardPhrase->setActive(true);
  constexpr float kLeast = 640, kAround = 64, kCard = 232, kTitle = 450, kCards = 260;
  RewardContent->setActive(!rewards.empty());
  // Without prizes the row of cards is hidden, and the title moves by its 260, from 450 to 190.
  RewardPhrase->find("Title")->rect()->setAnchoredY(rewards.empty() ? kTitle - kCards : kTitle);
  // Two prizes would need 64 + 2 * 232 = 528, so the least width of 640 holds; three need 760 and
  // widen the view.
  RewardContent->parent()->rect()->setWidth(std::max(kLeast, kAround + kCard * float(rewards.size())));
}

bool RaceHud::isShowingRewards() const { return RewardPhrase && RewardPhrase->active(); }

void RaceHud::showWaiting() {
  if (!Waiting) return;
  waitingFor->setText(MyTT::chovedich);
  Waiting->setActive(true);
}

void RaceHud::changeEditMode() {
  isEditMode = !isEditMode;
  // The places are saved at both turns, on entering as on leaving, before showEditMode changes
  // whether the controls can be moved.
  for (const CustomButton* each : objHud_->getBelow<CustomButton>()) each->SaveButtonData();
  showEditMode();
}

void RaceHud::showEditMode() {
  Layout->setActive(isEditMode);
  ConfigButton->ButtonOnOff(isEditMode);
  for (CustomButton* each : objHud_->getBelow<CustomButton>()) each->showMovable(isEditMode);
}

// --- The list of places

void RaceHud::addRacer(const RacePlayer& player) {
  build();
  if (!objHud_) return;
  // Counted before the row is added, so in an empty list the first racer gets "0: " before the
  // name and the slot "Rank_0".
  const std::string place = std::to_string(ListPlayer->children().size());
  Object* const row = instantiate("NewUI/Prefabs/VX1/RacePlayer", ListPlayer.get());
  // The slot is made after this check, so that a failed row leaves no slot without an owner.
  if (!row) return;
  row->name = place + ": " + player.namePlayer;
  Object& slot = Object::make("Rank_" + place, RankPos.get());
  slot.add<Rect>().setSize(row->rect()->size());
  row->need<RaceRankEntry>().SetInfo(player, slot);
}

void RaceHud::removeRacers() {
  if (!objHud_) return;
  RankPos->destroyChildren();
  ListPlayer->destroyChildren();
}

void RaceHud::showPlaces(const RaceCarObj& own, const std::vector<Ref<RaceCarObj>>& cars) {
  std::vector<RaceRankEntry*> entries;
  for (RaceRankEntry* entry : ListPlayer->getBelow<RaceRankEntry>()) {
    // Matches by id, and a null Ref is passed over, so a car that no longer exists counts as
    // having left.
    const auto car = std::ranges::find_if(
        cars, [&](const auto& each) { return each && each->IDPlayer == entry->playerInfo.idPlayer; });
    if (car == cars.end()) {  // has left
      entry->posRank->destroy();
      entry->object().destroy();
      continue;
    }
    entry->playerInfo.rank = int8_t((*car)->rank);
    entries.push_back(entry);
  }
  // Stable, so that racers of equal rank keep their order and their rows do not swap from step to
  // step.
  std::ranges::stable_sort(entries, {}, [](const auto* entry) { return entry->playerInfo.rank; });
  for (size_t i = 0; i < entries.size(); ++i) {
    // Slot and row move to the same index together, since the row glides to wherever its slot
    // stands. Going upwards from 0, a move leaves the places before it as they are.
    if (entries[i]->object().index() == i) continue;
    entries[i]->posRank->setIndex(i);
    entries[i]->object().setIndex(i);
  }
  // Ranks count from 0, so rank 0 among six racers reads "1/6".
  Txt_Rank->setText("<size=80>" + std::to_string(own.rank + 1) + "<size=60>/" +
                    std::to_string(entries.size()));
}

// --- The read-outs

void RaceHud::update(const RaceCarObj& own, const std::vector<Ref<RaceCarObj>>& cars, const RaceClock& clock,
                     int totalLap) {
  if (!ActionPhrase) return;
  showCar(own);
  showPlaces(own, cars);
  showClock(clock, own.raceTime);
  LapText->setText(std::to_string(own.lap) + "/" + std::to_string(totalLap));
  PingText->setText(Main::gI().GetPing());
  FpsText->setText(Main::gI().GetFPS());
  ResetButton->object().setActive(isEditMode);
}

void RaceHud::showCar(const RaceCarObj& own) {
  constexpr float kInHour = 3.6f;  // km, of a metre a second
  Nitro_Bar->setFill(own.nitroFill());
  // An empty or a full bar has no edge within it for the light to mark.
  NitroLight->setActive(Nitro_Bar->fill() > 0 && Nitro_Bar->fill() < 1);
  // These two lines switch on but not off: while a condition is false, its button stays as it is.
  if (own.isFullNitro()) NitroBtn->ButtonOnOff(true);
  if (own.canBoost) BoostBtn->ButtonOnOff(true);
  // Rounded to tenths before it is split, so that the carry reaches the whole number: 27.77 metres
  // a second are 99.972 km an hour, which gives 1000 tenths and reads "100.0", not 99 and ten
  // tenths.
  const long tenths = std::lround(glm::length(own.velocity) * kInHour * 10);
  if (MiniMap->texture() != own.miniMap()) MiniMap->setTexture(own.miniMap());
  MiniMap->object().parent()->setActive(own.miniMap() != nullptr);
  Txt_Speed->setText(std::to_string(tenths / 10) + "<size=50%>." + std::to_string(tenths % 10));
}

void RaceHud::showClock(const RaceClock& clock, float raceTime) {
  const int left = clock.shown();
  CountDown->setActive(clock.beginCountDown());
  if (clock.beginCountDown()) {
    Txt_TimeWait->setSprite(
        loadSprite("NewUI/VX2/image/RaceScr/CD_" + (left > 0 ? std::to_string(left) : "GO")));
    // Makes each figure start large and shrink fast. With left at 2 and timeWait at 2.5, passed is
    // 0 and the scale 1.5; at 2.0 the scale is down to about 1.03, and at 1.5 it is 1.
    const float passed = float(left) + 0.5f - clock.timeWait;  // of this second
    Txt_TimeWait->object().setLocalScale(1 + 0.5f * std::pow(1 - passed, 4.f));
  }
  Txt_Time->object().setActive(clock.isRun);
  Txt_Time->setText(timeCount(raceTime));

  // The start button comes up while the figure 1 shows, unless the boost has been used, and stays
  // up as long as perfectBoost holds. It can be pressed only in that second part.
  const bool isNext = clock.beginCountDown() && left == 1 && !clock.perfectBoosted;
  StartRaceBoostBtn->object().setActive((isNext || clock.perfectBoost()) && !isEditMode);
  StartRaceBoostBtn->ButtonOnOff(clock.perfectBoost());
  // Asks for the button's own switch, set just above, so that a hidden parent does not bring the
  // other controls back.
  showAroundStart(!StartRaceBoostBtn->object().activeSelf());
  // The ring closes in on the button: at a timeWait of 1.5 or more it is twice as wide, at 1.0 one
  // and a half times, and from 0.5 down it has its plain size.
  PerfectRing->setLocalScale(std::clamp(clock.timeWait + 0.5f, 1.f, 2.f));
}

// The ring of the start button is wide, and nothing around it is of use yet.
void RaceHud::showAroundStart(bool isShown) {
  // isShown turns into an opacity of 1 or 0, so the controls vanish from sight without being
  // switched off. The names must match those in the template.
  for (const char* name : {"BrakeBtn", "NitroBtn", "Item_1", "Item_1/Number", "Item_2", "Item_2/Number",
                           "DriftBtn", "DriftBtn/Text"})
    ActionControl->find(name)->get<Graphic>()->setOpacity(isShown);
}
