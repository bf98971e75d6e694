/*
 * Runs the overlay of the doll's game, from joining its room to leaving it. Each physics step
 * looks for the ground and the doll until they are loaded, moves the clock on and steers the own
 * character. Calls from outside bring in the time, the doll's state and who is out. The phase lies
 * in isPlay_, isDead_ and isEnd_, and state_ says whether moving is allowed. The client itself
 * decides that its own player has lost or arrived, and reports it.
 */
#include "client/doll/SquidGameUI.h"

#include <array>
#include <string>

#include "client/base/layers.h"
#include "client/base/mSystem.h"
#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/characters/whenThere.h"
#include "client/chat/ChatTextField.h"
#include "client/doll/kinds.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/texts/doll.h"
#include "client/texts/times.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/display/Hud.h"
#include "client/ui/display/JoyStick.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "engine/animation/Animation.h"
#include "engine/audio/SoundSource.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Library.h"
#include "engine/templates/Reader.h"
#include "engine/templates/Template.h"
#include "engine/text/letters.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

// prepare() knows by kStand and kRun whether a character has already been made ready.
static constexpr int16_t kStand = 10000, kRun = 10001, kFall = 10002;
static constexpr Color kRedInk{1, 0, 0, 1};

static const Registered<SquidGameUI> registered("SquidGameUI", {});
// The names are paths below the overlay's object and must match its prefab.
static const Binding<SquidGameUI> parts(
    {part("JoyStick", &SquidGameUI::joyStick), part("Chat", &SquidGameUI::btnChat),
     part("Quit", &SquidGameUI::btnQuit), part("TimeWait", &SquidGameUI::imgTime),
     part("BGInfo", &SquidGameUI::bgInfo), part("BGInfo/InfoTimeWait", &SquidGameUI::infoTimeWait),
     part("Rules/Text", &SquidGameUI::rules), part("TimePlay", &SquidGameUI::timePlay),
     part("TimePlay/Time", &SquidGameUI::time)});

// --- Coming and going

namespace {
struct Game {
  Ref<SquidGameUI> overlay;
};
}  // namespace

// Null until open() has succeeded, so callers have to check it.
SquidGameUI* SquidGameUI::instance() { return single<Game>().overlay.get(); }

void SquidGameUI::open() {
  if (Object* const overlay = instantiate("NewUI/Prefabs/SquidGame", Main::gI().panelWorld.get()))
    single<Game>().overlay = overlay->need<SquidGameUI>();
}

// Does nothing where no game was opened, as both moments below also come in other places. before_
// is set only once prepare() has seen the own character, and must be read before the overlay is
// destroyed.
void SquidGameUI::Exit() {
  SquidGameUI* const game = instance();
  if (!game) return;
  Mirel* const own = Mirel::own();
  if (own && game->before_)
    own->SetDefaultAction(game->before_->standBase, game->before_->moveBase, game->before_->vBase);
  game->object().destroy();
  GameScr::gI().isPaintMoney = true;
  Hud::gI().SetActiveMainUI(true);
}

static const At left(Moment::PlaceLeft, SquidGameUI::Exit);
static const At restart(Moment::RestartMiniGames, SquidGameUI::Exit);

static void showIsland(const GameScr::Join&) {
  GameScr::gI().isPaintMoney = false;
  GameScr::gI().showWorld();
  BackgroundMusic::gI().isEnableMusic = false;
  SquidGameUI::open();
}
// The first function loads the map, the second shows the island with the overlay.
static const GameScr::Rooms island{
    {maps::kDollsGame, [](GameScr::Join& join) { MapLoader::gI().loadMapSV(join.room, join.kind); },
     showIsland}};

static void leaveIsland() { ParkService::gI().doJoin(maps::kOverview, -1, Vec3(0)); }

void SquidGameUI::created() {
  show_.emplace(Show::Rules{.goBack =
                                [this] {
                                  // Going back leaves only when the own player is out or has
                                  // arrived; during the game it does nothing but answer false.
                                  if (isDead_ || isEnd_) leaveIsland();
                                  return isDead_ || isEnd_;
                                },
                            .taps = Show::Taps::None});
  // Must come before any use of the parts, which are set by this.
  parts.bind(*this, object());
  rules->setText(MyTT::rulesOfTheDoll);
  btnQuit.SetText(MyTT::quitIsland);
  music_ = object().need<SoundSource>();
  btnChat.SetActionOnClick([] { ChatTextField::gI().showTF(); });
  btnQuit.SetActionOnClick(leaveIsland);
}

// --- Each physics step

void SquidGameUI::step() {
  if (Hud::gI().getActiveMainUI()) Hud::gI().SetActiveMainUI(false);
  // Repeated in each step because characters may join at any time; those that are ready return at
  // once.
  for (Mirel* each : Load::gI().everybody()) prepare(*each);
  findFields();
  countDown();
  findDoll();
  if (Mirel::own() && Mirel::own()->gameObj) steer(*Mirel::own());
  if (!isSinging_ || music_->playing()) return;
  // When the song has ended the client turns to Red by itself, without waiting for a message.
  // checkState() clears isSinging_ then, so this happens once per song.
  checkState(Red, 0);
}

void SquidGameUI::prepare(Mirel& who) {
  if (who.standAction == kStand && who.moveAction == kRun) return;
  // Kept for Exit(), and taken before the next line overwrites it. Only the own character gets its
  // actions back.
  if (who.isOwn()) before_ = {who.standAction, who.moveAction, who.v};
  who.SetDefaultAction(kStand, kRun, 1);
  who.clips.ReadyAnim("death_squidgame");
}

// Each of them is the ground that one may walk on.
void SquidGameUI::findFields() {
  const auto& map = Load::gI().mapObject;
  // The map may load later than the overlay, so this is tried in each step until the start field
  // is found.
  if (colBegin_ || !map) return;
  colBegin_ = map->find("col/col_batdau");
  colEnd_ = map->find("col/col_dich");
  colSquid_ = map->find("col/colider");
  // The game may have begun before the map was there. Otherwise the field and the finish stay
  // hidden until the start, which leaves only the start field to walk on.
  if (isPlay_) return showField();
  for (const auto& each : {colEnd_, colSquid_})
    if (each) each->setActive(false);
}

void SquidGameUI::showField() {
  // After the arrival the field stays hidden, so that a later turn of the doll doesn't open the
  // way back.
  if (colSquid_ && !isEnd_) colSquid_->setActive(true);
  if (colEnd_) colEnd_->setActive(true);
}

// --- The clock

void SquidGameUI::setInfo(int timeWait) {
  timeWait_ = timeWait;
  currentTime_ = mSystem::currentTimeSecond();
}

void SquidGameUI::countDown() {
  const int64_t now = mSystem::currentTimeSecond();
  // With 40 seconds told at second 100, 33 are left at second 107. Below 0 neither the countdown
  // nor the clock is touched.
  const auto left = int(timeWait_ + currentTime_ - now);
  if (left >= 0) isPlay_ ? showClock(left) : showStart(left);
  rules->object().parent()->setActive(!isPlay_);
  if (!isPlay_) return;
  // Takes the last picture of the countdown away once the second in which the game began is over.
  if (now > currentTime_) imgTime->object().setActive(false);
  if (left < 1 && (isDead_ || isEnd_)) btnQuit.SetActive(true);
}

void SquidGameUI::showStart(int left) {
  // The index is the number of seconds left: 3 shows CD_3, 0 shows CD_GO. countDown() lets no
  // negative number through.
  constexpr std::array kPictures{"CD_GO", "CD_1", "CD_2", "CD_3"};
  const bool isNear = left < int(kPictures.size());
  bgInfo->object().setActive(!isNear);
  imgTime->object().setActive(isNear);
  if (!isNear) {
    infoTimeWait->setText(toUpper(MyTT::gameStartsIn + std::to_string(left) + " " + MyTT::giay));
    constexpr int kQuieter = 15;
    // In the last 15 seconds the tune fades by 0.01 a step, so full volume takes about a hundred
    // steps. The limit at 0 makes the comparison below exact.
    if (left > kQuieter || !music_->playing()) return;
    music_->setVolume(std::max(music_->volume() - 0.01f, 0.f));
    if (music_->volume() == 0) music_->stop();
    return;
  }
  imgTime->setTexture(
      resources().load<Texture>(std::string("NewUI/VX2/image/RaceScr/") + kPictures[size_t(left)]));
  if (left > 0) return;
  // At 0 the game starts here even if no message has come.
  isPlay_ = true;
  currentTime_ = mSystem::currentTimeSecond();
  timeWait_ = -1;  // until the server tells how long the game takes
  showField();
}

void SquidGameUI::showClock(int left) {
  constexpr int kHurry = 30;
  timePlay->setActive(true);
  // 65 seconds read 1:05; the zero is added for seconds below ten.
  time->setText(std::to_string(left / 60) + (left % 60 < 10 ? ":0" : ":") + std::to_string(left % 60));
  time->setColor(left <= kHurry ? kRedInk : Color(1));
}

void SquidGameUI::tellPlayer(const std::string& text, bool isLost) {
  bgInfo->object().setActive(true);
  if (isLost) bgInfo->setColor(kRedInk);
  infoTimeWait->setText(text);
}

// --- The own character

void SquidGameUI::steer(Mirel& own) {
  constexpr float kAhead = 20, kAbove = 10, kDeep = 1000;
  constexpr int kEvery = 10;
  if (isDead_) return joyStick->SetActive(false);
  // Standing still is never punished, so this must come before the check for Red.
  if (joyStick->delta == Vec2(0)) return;
  if (state_ == Red && isPlay_ && !isEnd_) return lose();
  const Vec3 to = own.GetPosition() + joyStick->way() * kAhead;
  // Looks down from above a point ahead. Without ground there he isn't moved, which keeps him
  // within the fields that are active.
  const auto ground = rayCast({to + kUp * kAbove, -kUp}, kDeep, layerMask(layers::Ground));
  if (!ground) return;
  // With the stick held, only one step in ten gives a new goal and tells the server.
  timeMove_ = (timeMove_ + 1) % kEvery;
  if (timeMove_ == 0) {
    own.SetMoveTo(to, -1, false);
    ParkService::gI().doMove(to, own.GetAngle());
  }
  // Once the point ahead lies on the field the start is closed behind him.
  if (ground->object == colSquid_ && colBegin_) colBegin_->setActive(false);
  // The point ahead counts, not the character, so he arrives up to kAhead before the finish.
  if (ground->object == colEnd_ && !isEnd_) arrive();
}

// Where he has run to, as he sees it himself.
static void fall(Mirel& who) {
  // Others are drawn on their way to the last goal that was told, so they fall at that goal.
  const Vec3 there = who.isOwn() ? who.GetPosition() : who.GetGoal();
  who.setPosition(Load::RayCastToY(there));
  who.setAngle(who.GetAngle());
  who.CancelWaitAction();
  who.nextAction = kFall;
}

void SquidGameUI::lose() {
  // Moves are sent only now and then, so the exact place goes out before the news that he is out.
  // Needs an own character, which step() has checked.
  ParkService::gI().doMove(Mirel::own()->GetPosition(), Mirel::own()->GetAngle());
  GlobalService::gI().statePlayerSquid(dollKinds::IsOut, Mirel::own()->ID);
  checkPlayer(Mirel::own()->ID);
}

void SquidGameUI::arrive() {
  // Set at once, so that the arrival is reported once and Red no longer counts for him.
  isEnd_ = true;
  if (colSquid_) colSquid_->setActive(false);
  GlobalService::gI().statePlayerSquid(dollKinds::HasArrived, Mirel::own()->ID);
  tellPlayer(MyTT::youWin, false);
}

void SquidGameUI::checkPlayer(int32_t idPlayer) {
  whenThere(idPlayer, fall);
  // Anyone may be out, but only the own player loses the joystick and gets the text. The shot is
  // heard for all, once the doll is found.
  if (Mirel::own() && idPlayer == Mirel::own()->ID) {
    isDead_ = true;
    tellPlayer(MyTT::youLose, true);
  }
  if (gunSound_) gunSound_->play();
}

// --- The doll

void SquidGameUI::findDoll() {
  // Tried in each step until the doll's object is there; -1 means that no model is known yet.
  if (npc_ || idModel_ == -1) return;
  const DynamicObject* const doll = DynamicObjects::gI().getModelDynamicObj(idModel_);
  if (doll && doll->gameObj) setNPC(*doll->gameObj);
}

static SoundSource* soundOf(const Object& doll, const std::string& name) {
  Object* const found = doll.find("sound/" + name);
  return found ? found->get<SoundSource>() : nullptr;
}

void SquidGameUI::setNPC(Object& doll) {
  npc_ = doll;
  gunSound_ = soundOf(doll, "gun");
  const SoundSource* const tune = soundOf(doll, "music");
  // The tune belongs to the wait. During the game music_ plays the doll's songs, which it would
  // cut off.
  if (!tune || isPlay_) return;
  music_->setSound(tune->sound());
  music_->setVolume(1);
  music_->setLoop(true);
  music_->play();
}

void SquidGameUI::turnDoll(const std::string& clip) {
  if (auto* const clips = npc_ ? npc_->get<Animation>() : nullptr) clips->crossFade(clip);
}

// A song that she doesn't have never ends: nobody is out by it.
void SquidGameUI::checkState(State state, int idPlay) {
  // One name serves for both the sound and the clip: an idPlay of 3 gives "turn3".
  const std::string turn = "turn" + std::to_string(idPlay);
  const SoundSource* const song = state == Green && npc_ ? soundOf(*npc_, turn) : nullptr;
  state_ = state;
  // Only the change into the game hides the text. Otherwise each turn of the doll would wipe out
  // the news of having won or lost.
  if (!std::exchange(isPlay_, true)) bgInfo->object().setActive(false);
  music_->stop();
  isSinging_ = song && song->sound();
  if (isSinging_) {
    music_->setSound(song->sound());
    music_->setVolume(1);
    music_->setLoop(false);
    music_->play();
  }
  turnDoll(state == Red ? "idle" : turn);
  // A message may start the game before the countdown ends, so the field has to be opened here
  // too.
  showField();
}
