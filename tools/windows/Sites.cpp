/*
 * Brings the client to the place where a given window belongs, by playing it there with the own
 * character and, where others are needed, up to three bots. goFor() picks a way by the window's
 * name, goes it, and notes the way, the screen and the map it ended in. A next call for the same
 * way stays put while these three still hold and no race is running. backFromWindow() leads back
 * to the noted screen, so it needs a goFor() before it. run() lets frames pass, and steers the own
 * car as long as race() has left a driver.
 */
#include "tools/windows/Sites.h"

#include <algorithm>

#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/chat/ChatTextField.h"
#include "client/dance/DanceService.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/home/FarmService.h"
#include "client/racing/RaceHud.h"
#include "client/racing/RaceRankEntry.h"
#include "client/racing/RaceResultDialog.h"
#include "client/racing/RaceScr.h"
#include "client/racing/RaceService.h"
#include "client/racing/RaceWaitingRoomScr.h"
#include "client/social/kinds.h"
#include "client/ui/Dialog.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Popup.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/AutoHidePopup.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "engine/render/Camera.h"
#include "tools/RaceDriver.h"
#include "tools/hour.h"

using namespace engine;

// The first one that fits.
const Sites::Site Sites::kSites[]{{"RaceHud.start", &Sites::countDown},
                                  {"RaceHud", &Sites::race},
                                  {"RaceResult", &Sites::race},
                                  {"RaceWaiting", &Sites::roomToRace},
                                  {"WaitingRoom", &Sites::roomToDance},
                                  {"SeetingRoom", &Sites::roomToDance},
                                  {"FilterMusic", &Sites::roomToDance},
                                  {"InviteFriend", &Sites::roomToDance},
                                  {"ScoreScreen", &Sites::roomToDance},
                                  {"WeddingScr", &Sites::wedding},
                                  {"PetRacing", &Sites::arena},
                                  {"HouseShop", &Sites::home},
                                  {"Storage", &Sites::home},
                                  {"FarmInven", &Sites::yard},
                                  {"FarmShop", &Sites::yard},
                                  {"Stable", &Sites::yard},
                                  {"", &Sites::park}};

// The order of kSites matters: "RaceHud.start" begins with "RaceHud" too, so the longer name has
// to stand first or its window would get race() instead of countDown().
void Sites::goFor(const std::string& window) {
  const Site* site = kSites;
  while (!window.starts_with(site->windows)) ++site;
  // Ways are compared, not rows of the table: from "WaitingRoom" to "FilterMusic" both are
  // roomToDance(), so the room and its guests are kept.
  const bool isThere =
      at_ && at_->go == site->go && Canvas::gI().currentScreen() == here_ && Load::gI().mapCurrent == map_;
  if (isThere && !RaceScr::running()) return;
  at_ = site;
  // Without this, run() would go on steering after the race is left, and waitForClearRace() would
  // still ask for cars apart.
  driver_.reset();
  server.command("sky 1 0");  // by day
  (this->*site->go)();
  // Noted only after the way is gone, since the way itself changes both.
  here_ = Canvas::gI().currentScreen();
  map_ = Load::gI().mapCurrent;
}

void Sites::backFromWindow() const {
  Canvas& canvas = Canvas::gI();
  if (MsgPopup::gI().isCurrent()) MsgPopup::gI().endNoWait();
  if (canvas.currentPopup) canvas.currentPopup->close();
  AutoHidePopup::gI().close();
  ChatTextField::gI().close();
  Hud::gI().closePanels();
  if (canvas.currentDialog) canvas.currentDialog->done();
  canvas.currentMenu = nullptr;
  // A window may be a screen of its own that took the place of here_, so closing what lies on top
  // isn't enough.
  if (canvas.currentScreen() != here_) here_->SetCurrent();
}

// The driver acts before each single frame, so its steering counts in that very frame. Zero or
// fewer frames do nothing.
void Sites::run(int frames) {
  for (; frames > 0; --frames) {
    if (driver_) driver_->frame();
    driver().runFrames(1);
  }
}

// --- The ways

Sites::Sites(const std::filesystem::path& data, const std::string& language) : Traveller(data, language) {
  setHour(12);
  GlobalService::gI().getQuest(questKinds::All, 0, 0);  // who knows the button isn't told of it
  tell("wait 60 screen=QuestSrc");
  nam_.clothes = {1, 351, 4, 353, 344};
  an_.clothes = {1, 2, 352, 343, 354};
  hoa_.gender = 2;
  hoa_.clothes = {10, 260, 213, 218, 219};
  for (Bot* each : {&nam_, &an_, &hoa_}) each->enter(server.gamePort());
}

// Stands here because the header only declares RaceDriver, and unique_ptr needs the whole type to
// delete it.
Sites::~Sites() = default;

// All have come to rest by then.
void Sites::arrive(const std::string& where) {
  waitFor(where);
  driver().runFrames(200);
}

// Hides the inherited goTo() and adds the same rest as arrive() does.
void Sites::goTo(int room) {
  Traveller::goTo(room);
  driver().runFrames(200);
}

void Sites::park() { goTo(maps::kPark); }
void Sites::arena() { goTo(maps::kPetArena); }

// Both areas end in HouseScr, so the screen doesn't tell the house from the yard; goFor() does so
// by the way.
void Sites::goHome(int area) {
  GlobalService::gI().doGetHandler(Canvas::HOUSE_TYPE);
  FarmService::gI().getInfoHouse(area, -1);
  arrive("screen=HouseScr");
}

void Sites::home() { goHome(1); }
void Sites::yard() { goHome(0); }

// On both sides of the host.
void Sites::invite(int room, int board) {
  // With the host at x 300, nam_ comes to 260 and hoa_ to 340; an_ stays out.
  constexpr Vec3 kBeside{40, 0, 0};
  for (const auto& [who, side] : {std::pair(&nam_, -1.f), {&hoa_, 1.f}}) {
    who->join(maps::kSquare);
    who->park.doJoindDanceRoom(room, board, "", Mirel::own()->GetPosition() + side * kBeside);
    who->wait(Cmd_Message::ME_JOIN_PARK);
  }
  driver().runFrames(200);
}

void Sites::goToRaces() {
  goTo(maps::kSquare);
  GameScr::gI().doJoin("racing");
  arrive("screen=RaceFindRoomScreen");
}

void Sites::roomToDance() {
  goTo(maps::kSquare);
  DanceService::gI().doCreateRoom("Dance fever", 1, "", 0);
  arrive("screen=WaitingRoomScr");
  // Read only after the arrival, as the guests need the ids of the room just made.
  const RoomInfo& room = WaitingRoomScr::gI().InfoCurRoom;
  invite(room.IDRoom, room.IDBoard);
}

void Sites::roomToRace() {
  goToRaces();
  RaceService::gI().doCreateRoomRace("Sunday drivers", 1, "", 0);
  arrive("screen=RaceWaitingRoomScr");
  const RaceRoomInfo& room = RaceWaitingRoomScr::gI().InfoCurRoom;
  invite(room.IDRoom, room.IDBoard);
}

// Doesn't wait for the race: countDown() and race() each run on to the moment they need.
void Sites::practise() {
  goToRaces();
  RaceScr::gI().OnClickPractice();
}

void Sites::countDown() {
  constexpr float kLeft = 3.5f;
  practise();
  driver().runUntil(60, [] { return RaceScr::gI().clock.timeWait < kLeft; });
}

// A rival is near by and in sight, none hides another one or touches the own car, and none has faded right
// before the camera.
static bool areCarsApart() {
  // A car's width is taken to shrink with its depth. In a picture 720 high it is 137 pixels at the
  // own car's depth and 68 at twice that.
  constexpr float kWide = 0.19f;                            // of the picture's height, as the own one is seen
  // With the own car at depth 10, a car nearer than 6.2 spoils the view, a rival has to be within
  // 22, and one beyond 60 is ignored.
  constexpr float kNear = 0.62f, kBeside = 2.2f, kFar = 6;  // times as far away as that
  constexpr float kTouching = 65;
  const Camera& eye = CameraPlayer::gI()->object().need<Camera>();
  const Vec3 own = RaceScr::gI().currentCar->object().position();
  const float width = eye.pixels().z, height = eye.pixels().w, toOwn = eye.toScreen(own).z;
  std::vector<Vec3> seen;
  for (const auto& car : RaceScr::gI().raceCars) {
    const Vec3 place = car->object().position(), at = eye.toScreen(place);
    // Measured in the world and before the others are sorted out, so a car behind the camera
    // counts as touching too.
    if (!car->isMe && glm::distance(place, own) < kTouching) return false;
    // Cars a little outside still count, as part of them may show: at a width of 1280, x may go
    // from -128 to 1408.
    if (at.z <= 0 || at.z > kFar * toOwn || std::abs(at.x / width - 0.5f) > 0.6f) continue;
    if (at.z < kNear * toOwn) return false;
    seen.push_back(at);
  }
  // Sorted from left to right, so that comparing neighbours is enough.
  std::ranges::sort(seen, {}, &Vec3::x);
  // The own car is among those seen; its depth, reckoned from the same position, leaves it out.
  const auto isRival = [&](Vec3 at) { return at.z != toOwn && at.z < kBeside * toOwn; };
  return std::ranges::any_of(seen, isRival) &&
         std::ranges::adjacent_find(seen, [&](Vec3 one, Vec3 next) {
           // The nearer of two looks wider and sets the gap: at depths 10 and 20, with the own car
           // at 10, it is the full 137 pixels.
           return next.x - one.x < kWide * height * toOwn / std::min(one.z, next.z);
         }) == seen.end();
}

// Needs a ListPlayer, which waitForClearRace() checks first. Rows without a posRank count as in
// place.
static bool areRowsInPlace() {
  return std::ranges::none_of(RaceHud::gI().ListPlayer->getBelow<RaceRankEntry>(), [](const auto* row) {
    return row->posRank && glm::distance(row->posRank->localPosition(), row->object().localPosition()) > 1;
  });
}

void Sites::waitForClearRace() {
  // Holds for each of the two rounds, so it gives up after 1800 frames at most. Without a race
  // there is no wait.
  constexpr int kLongest = 900;
  const auto isOver = [] {
    return !RaceHud::gI().ListPlayer || Canvas::gI().currentDialog || RaceResultDialog::gI().isShown() ||
           RaceHud::gI().isShowingRewards();
  };
  // Cars may never be apart. Rows of the ranking soon are in their places.
  for (const bool needsCarsApart : {driver_ != nullptr, false})
    for (int i = 0; i < kLongest && !isOver(); ++i) {
      // Leaves only the inner loop; the second round then finds the rows in place and ends at
      // once.
      if (areRowsInPlace() && (!needsCarsApart || areCarsApart())) break;
      run(1);
    }
}

void Sites::race() {
  constexpr int kUnderWay = 60;
  // The first three rivals are set 190, 380 and 570 ahead; then the limit is reached and the rest
  // stay where they are.
  constexpr float kBetween = 190, kFarthest = 570;
  practise();
  driver().runUntil(60, [] { return RaceScr::gI().clock.isRun; });
  float ahead = 0;  // some are, so that one sees them
  for (const auto& car : RaceScr::gI().raceCars)
    if (!car->isMe && ahead < kFarthest) {
      Object& each = car->object();
      each.setPosition(each.position() + each.forward() * (ahead += kBetween));
    }
  // From here on run() steers the own car along the waypoints.
  driver_ = std::make_unique<RaceDriver>(
      *RaceScr::gI().currentCar,
      scene().findByName("RaceMapCollider")->find("Waypoints")->child(0).need<WayPoint>(),
      RaceDriver::Habits{.drifts = true});
  run(kUnderWay);
}

void Sites::dressForWedding() {
  constexpr int16_t kSuit = 483, kShoes = 465, kDress = 493, kFlats = 475, kVeil = 506;
  for (const int16_t part : {kSuit, kShoes}) {
    server.command("to Lan give part " + std::to_string(part));
    // Put on in the client as well, because the list sent below is read from there.
    Mirel::own()->clothes.addNewSeriPart(*GameData::gI().parts->getPart(part));
  }
  std::vector<int16_t> groom;
  for (const auto& part : Mirel::own()->clothes.listPart) groom.push_back(part->idPart);
  ParkService::gI().requestUpdateCurPartItemMirel(groom);
  for (const int16_t part : {kDress, kFlats, kVeil})
    server.command("to Hoa give part " + std::to_string(part));
  // 10 and 260 are kept from what she wore on entering; the other three give way to the wedding's
  // parts.
  hoa_.park.requestUpdateCurPartItemMirel(std::vector<int16_t>{10, 260, kDress, kFlats, kVeil});
}

void Sites::wedding() {
  constexpr int kHandInHand = 1600;  // frames from the beginning
  dressForWedding();
  server.command("to Lan marry Hoa");
  tell("wait 20 popup=InfoPopup");
  Canvas::gI().currentPopup->close();
  goTo(maps::kWeddingGarden);
  for (Bot* each : {&nam_, &an_, &hoa_}) each->park.getInfoWedding(0);
  GameScr::gI().doJoin("wedding2");
  // The wedding is begun only once the own character is in the room.
  arrive("room=200");
  server.command("wedding Hoa");
  arrive("screen=WeddingScr");
  driver().runFrames(kHandInHand);
}
