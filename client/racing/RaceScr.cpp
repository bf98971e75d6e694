// The way in, each step, and all ways out.
#include "client/racing/RaceScr.h"

#include "client/dance/DanceService.h"
#include "client/data/GameData.h"
#include "client/data/tables/RaceCarTable.h"
#include "client/match/kinds.h"
#include "client/net/GlobalService.h"
#include "client/pets/PetManager.h"
#include "client/racing/RaceFindRoomScreen.h"
#include "client/racing/RaceHud.h"
#include "client/racing/RaceResultDialog.h"
#include "client/racing/RaceService.h"
#include "client/racing/RaceWaitingRoomScr.h"
#include "client/racing/kinds.h"
#include "client/racing/ranking.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/texts/answers.h"
#include "client/texts/racing.h"
#include "client/texts/refusals.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "engine/core/Loop.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

using namespace engine;

// Goes through running(), so a player who leaves while nobody races is ignored here.
static const At gone(Moment::PlayerGone, [](int32_t id) {
  if (RaceScr* const race = RaceScr::running()) race->playerGone(id);
});

RaceScr::RaceScr() { IDscreen = 37; }

RaceScr* RaceScr::running() {
  auto* const screen = singleIfMade<RaceScr>();
  // The track is the sign of a running race: begin makes it and cleanUp drops it.
  return screen && screen->track_ ? screen : nullptr;
}

// --- In

static void borrowGravity(Borrowed& by) {
  // The three settings belong to the one physics world that everything shares. They are copied
  // before setGravity runs; copied after it, the race's own values would be put back at the end.
  const Physics& world = physics();
  by.onReturn([before = std::tuple(world.gravity, world.sleepThreshold, world.contactOffset)] {
    std::tie(physics().gravity, physics().sleepThreshold, physics().contactOffset) = before;
  });
  RaceCarObj::setGravity();
}

void RaceScr::Start(const RaceStart& start) {
  // Undoes a race that may still run. begin replaces track_ and fillers_ without tidying up, and
  // cleanUp would otherwise come later and clear the new race.
  leave();
  start_ = start;
  isPractice_ = false;
  begin();
}

void RaceScr::OnClickPractice() {
  constexpr int32_t kMap = 1, kRoute = 1;
  constexpr float kCountDown = 5;
  Load::gI().removeAllPlayer();
  const RacingRoute map = GameData::gI().raceCars->getRacingMap(kMap);
  // An empty record means that the table has no such map. This is checked before the map is loaded
  // and the lobby is left.
  if (map == RacingRoute()) return InfoPopup::gI().startOK(MyTT::noTrackToPractice);
  MapLoader::gI().loadMap(map.idModelMap);
  GameScr::gI().show();
  RaceFindRoomScreen::gI().ExitRaceFindRoomScreen();
  // The empty list is completed by listRacers: it adds the characters that are present and, as no
  // filler is named, tops them up to six with the computer's drivers.
  start_ = {.idMap = kMap, .idRoute = kRoute, .racers = {}};
  isPractice_ = true;
  begin();
  // Practice sets its own countdown. It has to follow begin, because the phase and the clock must
  // be those of the new race for SetTimeWait to accept it.
  SetTimeWait(kCountDown);
  MsgPopup::gI().startLoading();
}

void RaceScr::begin() {
  const RacingRoute::Route route =
      GameData::gI().raceCars->getRacingMap(start_.idMap).getRoute(start_.idRoute);
  totalLap = route.lapRoute;
  // From here on running() returns this screen, and update does its work.
  track_ = std::make_unique<RaceTrack>(route.idModelRoute);
  show_.emplace(Show::Rules{.placesPeople = true});
  // Completes start_.racers and makes fillers_, on which BeginRace relies from the next step on.
  listRacers();
  show();
  borrowGravity(borrowed);
  if (Mirel* const own = Mirel::own(); own && own->gameObj)
    camera_ = CamRacing::borrow(borrowed, own->body.GetCameraTarget());
  // cleanUp is reached through giveBack, so leave undoes the settings and the race together.
  borrowed.onReturn([this] { cleanUp(); });
  PetManager::gI().showHideAllModelPet(false);
  RaceHud::gI().show();
}

// --- Each physics step

void RaceScr::update() {
  MyScreen::update();
  if (!track_) return;
  if (fillers_) fillers_->update();
  // BeginRace may give up and drop the track, so nothing else of the race is touched in this step.
  if (phase_ == Phase::Loading) return BeginRace();
  // While a popup still covers the screen the phase stays Placed, and this is tried again each
  // step. The server hears of it once, as the phase then moves on.
  if (phase_ == Phase::Placed && !MsgPopup::gI().isCurrent()) {
    DanceService::gI().doLoaded(loadedKinds::Loaded);
    phase_ = Phase::Loaded;
  }
  play();
  showResults();
}

void RaceScr::play() {
  constexpr float kRankEvery = 0.5f;
  // This reaches the cars that exist at this moment. Those of fillers that are dressed later take
  // the same flag from clock.isRun in CreateNewCar.
  if (clock.step(kStepSeconds))
    for (auto& each : raceCars) each->isBeginRace = true;
  const bool isOn = clock.beginCountDown() || clock.isRun;
  if (camera_ && isOn) camera_->isFollowing = true;  // also after the end
  loadFillers();
  if (!isOn) return;
  RaceHud::gI().showRaceScr();
  // The wait starts at 0, so the first step ranks at once and later ones every half second. Silent
  // cars are taken out first, so that they hold no rank.
  if ((sortWait_ -= kStepSeconds) < 0) {
    sortWait_ = kRankEvery;
    hideSilent();
    UpdateRank(raceCars);
  }
  if (!currentCar) return;
  RaceHud::gI().update(*currentCar, raceCars, clock, totalLap);
  if (camera_)
    for (const auto& each : raceCars)
      if (each && each != currentCar) each->clearView(Main::gI().camera->object(), *currentCar);
  if (isPractice_ && currentCar->isFinish) endPractice();
}

void RaceScr::onLoaded(int32_t idPlayer) {
  constexpr int32_t kEverybody = -1;
  if (idPlayer == kEverybody) GlobalService::gI().DoRaceScr(raceKinds::Ready, 0);
}

// A countdown is refused once the race runs or is over for the player, so a late message can't
// start it anew.
void RaceScr::SetTimeWait(float timewait) {
  if (phase_ != Phase::Over && !clock.isRun) clock.timeWait = timewait;
}

// --- Out

void RaceScr::BtnExit_Click() {
  // Over without standings to wait for, as after practice or after leaving on the way, there is
  // nothing to lose and no question is asked.
  if (phase_ == Phase::Over && !awaitsStandings_) return back();
  InfoPopup::gI().startYesNo(MyTT::exitRace, std::make_shared<Command>(MyTT::yes, [this] {
                               InfoPopup::gI().end();
                               // The race may have ended while the question was open.
                               if (!track_) return;
                               GlobalService::gI().DoRaceScr(raceKinds::Left, 0);
                               // Whoever has finished goes straight back. On the way, End shows
                               // the result view first, and while loading it goes back by itself.
                               phase_ == Phase::Over ? back() : End();  // whatever the server says to it
                             }));
}

bool RaceScr::goBack() {
  if (RaceResultDialog::gI().isShown())
    standingsClosed();
  else if (!MyScreen::goBack())
    BtnExit_Click();
  return true;
}

// Without the track or a car there is no race; the others go on.
void RaceScr::giveUp() {
  MsgPopup::gI().endNoWait();
  GlobalService::gI().DoRaceScr(raceKinds::Left, 0);
  back();
  InfoPopup::gI().startOK(MyTT::CoLoiXayRa);
}

void RaceScr::back() {
  leave();
  // cleanUp leaves isPractice_ as it was, so it can still be asked after leave.
  if (isPractice_) {
    RaceService::gI().getListRoomRace();  // with the list comes the lobby
    return MsgPopup::gI().startWaiting();
  }
  RaceWaitingRoomScr::gI().comeBack();
  MsgPopup::gI().end();
  DanceService::gI().doLoaded(loadedKinds::Back);
}

// Whatever comes next, another screen, another place or a restart, begins with this.
void RaceScr::leave() { borrowed.giveBack(); }

void RaceScr::cleanUp() {
  RaceHud::gI().removeRacers();
  RaceHud::gI().hide();
  RaceResultDialog::gI().destroy();
  // Silent cars are no longer in raceCars, so both lists must be emptied or the hidden ones would
  // outlive the race.
  for (auto* const cars : {&raceCars, &silent_}) {
    for (auto& each : *cars)
      if (each) each->DestroyCar(true);
    cars->clear();
  }
  // After the cars, which were given these drivers by setPlayer.
  fillers_.reset();
  track_.reset();
  known_.clear();
  clock = {};
  phase_ = Phase::Loading;
  awaitsStandings_ = isShowResult_ = false;
  timeLoading_ = sortWait_ = 0;
  for (Mirel* const each : Load::gI().everybody()) {
    if (!each->gameObj) continue;
    each->tag.destroyCircleWaitRoom();
    each->body.showModel();
  }
  show_.reset();
  PetManager::gI().showHideAllModelPet(true);
}
