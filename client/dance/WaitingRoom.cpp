/*
 * Keeps what all waiting rooms share: which room the player is in, who is there with what state,
 * and the way into a match and out again. enter() makes a room the current one and hands it the
 * news that hear() has kept; after that, server messages change guests_, and refeshStatusMirel()
 * carries that over to the people's marks and the buttons. One WaitingRooms record, reached
 * through single, links the rooms with the events for a restart, a change of place and a player's
 * leaving. A start passes through begin(), which waits for the fade and can still be called off by
 * BtnBack_Click().
 */
#include "client/dance/WaitingRoom.h"

#include <algorithm>

#include "client/characters/DelayedActions.h"
#include "client/characters/Mirel.h"
#include "client/characters/whenThere.h"
#include "client/chat/ChatTextField.h"
#include "client/media/VoiceRecordManager.h"
#include "client/net/ParkService.h"
#include "client/net/Session.h"
#include "client/people/MenuChar.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/texts/chat.h"
#include "client/texts/dance.h"
#include "client/ui/Popup.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/display/MusicPanel.h"
#include "client/ui/parts/OutsidePanelClick.h"
#include "client/ui/parts/onSwitch.h"
#include "client/ui/popups/FadeScreen.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/ui/templates.h"
#include "client/world/Arrival.h"
#include "client/world/CameraPlayer.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/Show.h"
#include "client/world/Taps.h"
#include "client/world/standAlone.h"
#include "engine/core/Loop.h"
#include "engine/resources/Pictures.h"
#include "engine/ui/Label.h"

using namespace engine;

// Only the parts that both templates have are listed here. What a dance room has besides, such as
// btnRecord and btnChat, its own Window binds.
static const Binding<WaitingRoom> parts(
    {newUI("/Vok/WaitRoomScr"), newUI("/Vok/RaceWaitRoomScr")},
    {part("Top/BackBtn", &WaitingRoom::btnBack), part("Top/BGRoomTitle/RoomID", &WaitingRoom::txtRoomID),
     part("Top/BGRoomTitle/RoomName", &WaitingRoom::txtRoomName), part("Top/BtnMess", &WaitingRoom::btnMess),
     part("Top/BtnQuest", &WaitingRoom::btnQuest), part("Right/MenuEmoji", &WaitingRoom::ObjMenuEmoji2),
     part("Right/BtnEmoji", &WaitingRoom::BtnEmoji2), part("Bottom/BGMusicBox", &WaitingRoom::objMusicBox),
     part("Bottom/BGMusicBox/BtnPlay", &WaitingRoom::btnPlay),
     part("Bottom/BGMusicBox/BtnGuest", &WaitingRoom::btnGuest),
     part("Bottom/BGMusicBox/BtnSetting", &WaitingRoom::btnSetting),
     part("Bottom/BGMusicBox/BtnInvite", &WaitingRoom::btnInvite),
     part("Bottom/BGMusicBox/BtnChangeTeam", &WaitingRoom::btnChangeTeam)});

// --- Which rooms there are

struct WaitingRooms {
  // Not owned: each room adds itself when it is constructed and takes itself out when it is
  // destroyed, so no pointer here outlives its room.
  std::vector<WaitingRoom*> all;
  WaitingRoom* here = nullptr;  // as long as the world has the same numbers
  int32_t number = 0, board = 0;
  std::vector<std::function<void(WaitingRoom&)>> early;  // for the one that he is about to enter
};

WaitingRoom::WaitingRoom() {
  single<WaitingRooms>().all.push_back(this);
  kind = Kind::Dance;
  IDscreen = 8;
  showsBubbles = isEnableChatTab = isMeeting = true;
  coveredBelow = 172;
}

// Whoever closes the game in a match ends the rooms before it.
WaitingRoom::~WaitingRoom() {
  WaitingRooms& rooms = single<WaitingRooms>();
  std::erase(rooms.all, this);
  if (rooms.here == this) rooms.here = nullptr;
}

// Nobody has to reset `here` when the player goes elsewhere. It counts only while the numbers of
// the world are those noted by enter(), so a change of place makes this null by itself.
WaitingRoom* WaitingRoom::there() {
  const WaitingRooms& rooms = single<WaitingRooms>();
  const GameScr& world = GameScr::gI();
  return world.roomID == rooms.number && world.boardID == rooms.board ? rooms.here : nullptr;
}

static const At restart(Moment::RestartScreens, [] {
  WaitingRooms& rooms = single<WaitingRooms>();
  rooms.here = nullptr;
  rooms.early.clear();
  for (WaitingRoom* const each : rooms.all) each->clearData();
});
// News kept for a room that was never entered must not reach the next one.
static const At elsewhere(Moment::PlaceLeft, [] { single<WaitingRooms>().early.clear(); });
static const At gone(Moment::PlayerGone, [](int32_t id) {
  for (WaitingRoom* const each : single<WaitingRooms>().all) each->onLeave(id);
});

void WaitingRoom::clearData() {
  guests_.clear();
  isStarting_ = isLeaving_ = false;
}

// False as long as there is no own character, whatever IDOwner() holds.
bool WaitingRoom::isHost() { return Mirel::own() && Mirel::own()->ID == IDOwner(); }

void WaitingRoom::tellThatHeIsBusy() {
  WaitingRoom* const room = there();
  if (room && !room->isHost()) room->tellReady(false);
}

// --- Coming in

void WaitingRoom::enter(int32_t number, int32_t board) {
  // Going on here would empty guests_, and with it all that has been told since he came.
  if (isThere() && IsCurrent()) return;  // told again: he is in it
  WaitingRooms& rooms = single<WaitingRooms>();
  rooms.here = this;
  rooms.number = number;
  rooms.board = board;
  // The order matters: first the old guests go, then takeRoom() sets the room and resets its
  // choices, and only then does the early news apply. Were it applied sooner, these steps would
  // wipe it out again. The exchange empties the list before the loop, so news that calls hear()
  // cannot change what is being walked through.
  guests_.clear();
  takeRoom(number, board);
  for (const auto& news : std::exchange(rooms.early, {})) news(*this);
}

// False if there is no template to build from. The parts are bound first, since bindButtons() sets
// actions on them.
bool WaitingRoom::build(Object* made) {
  objScreen = made;
  if (!made) return false;
  parts.bind(*this, *made);
  bindButtons();
  return true;
}

void WaitingRoom::show() {
  // Flags left over from an earlier stay would block the play button or make begin() ignore a
  // start. The countdown at 0 makes the first updateFunction() refresh the marks.
  isStarting_ = isLeaving_ = false;
  timeCountDown_ = 0;
  if (CameraPlayer* const camera = CameraPlayer::gI()) {
    camera->setCamera(CameraPlayer::Type_WaitRom);
    camera->lockCamera = false;
  }
  BackgroundMusic::gI().isEnableMusic = true;
  BackgroundMusic::gI().randomMusic();
  MusicPanel::closeAll();
  MyScreen::show();
  MsgPopup::gI().end();
  DelayedActions::gI().startActionDelay();
  if (Mirel::own()) Mirel::own()->resetAction();
}

constexpr Vec3 kPlaces[] = {{0, 0, 10}, {-40, 0, 10}, {40, 0, 10}, {-33, 0, -36}, {33, 0, -36}, {20, 0, -74}};
// The six places repeat, each further round moved by kNextSix. Mark 7 is place 1 in round 1: (-40,
// 0, 10) + (-18, 0, -14) = (-58, 0, -4), counted from the map's position, or from the origin
// without a map.
static Vec3 placeOf(size_t mark) {
  const auto& room = Load::gI().mapObject;
  constexpr Vec3 kNextSix{-18, 0, -14};
  const Vec3 at = kPlaces[mark % std::size(kPlaces)] + float(mark / std::size(kPlaces)) * kNextSix;
  return (room ? room->position() : Vec3(0)) + at;
}

void WaitingRoom::standApart() {
  // Four rounds of six places, so 24 marks to choose from. Arrival finds the free one; without a
  // map or an own character nothing happens.
  constexpr size_t kMarks = 4 * std::size(kPlaces);
  if (!Load::gI().mapObject || !Mirel::own()) return;
  std::vector<Vec3> marks;
  for (size_t i = 0; i < kMarks; ++i) marks.push_back(placeOf(i));
  Mirel::own()->setAngle(0);
  Arrival::gI().standOn(std::move(marks));
}

// Some are back earlier, and stay where they are. All others get the marks that these leave, by their ids.
// Whoever has missed their moves tells by where they stand. After a match that would mislead: the own
// character has just been put on a mark.
void WaitingRoom::comeBack(bool mayHaveMissedMoves) {
  constexpr float kNear = 15, kOnIt = 2;  // places are told in whole units
  std::vector<Mirel*> people = Load::gI().everybody();
  std::erase_if(people, [](const Mirel* each) { return each->isNPC(); });
  // Sorted by id, so that clients who see the same people late give them the same marks.
  std::ranges::sort(people, {}, &Mirel::ID);
  std::vector<Vec3> marks;
  // Twice as many marks as people, so marks[i] below is always there: with 3 people there are 6,
  // and each person takes at most one, by standing on it or by being late.
  for (size_t i = 0; i < 2 * people.size(); ++i) marks.push_back(placeOf(i));
  const auto markOf = [&](const Mirel& who, float near) {
    return std::ranges::find_if(
        marks, [&](Vec3 mark) { return who.gameObj && glm::distance(mark, who.GetPosition()) < near; });
  };
  std::vector<Mirel*> late;
  for (Mirel* const each : people) {
    const bool hasMoved = Show::hasMoved(each->ID);
    // Whoever has moved may have stopped a little beside a mark and still takes it, up to 15 away.
    // Whoever has not must stand within 2 of it, and even that counts only if moves may have been
    // missed.
    const auto mark = markOf(*each, hasMoved ? kNear : kOnIt);
    // Three cases: who stands on a mark stays and uses it up; who has moved but is near none stays
    // too, and uses up nothing; the rest are late and are placed below.
    if ((hasMoved || mayHaveMissedMoves) && mark != marks.end())
      marks.erase(mark);
    else if (!hasMoved)
      late.push_back(each);
  }
  for (size_t i = 0; i < late.size(); ++i) late[i]->setPosition(marks[i]);
  for (Mirel* const each : people) {
    each->body.showModel();
    if (each->gameObj) each->setAngle(0);
    if (!each->isOwn()) continue;
    // Sent only now, after the late ones have been placed, so the server hears the final position.
    ParkService::gI().doMove(each->GetPosition(), 0);
    standAlone();  // another client may have thought that mark free
  }
  for (const auto& pet : PetManager::gI().listPet) pet->resetPos();
  show();
}

// --- Who is there

WaitingRoom::Guest& WaitingRoom::own() { return guests_[Mirel::own() ? Mirel::own()->ID : 0]; }

// With a room the news is applied at once. Otherwise it waits until enter() takes it, or until a
// change of place or a restart drops it.
void WaitingRoom::hear(std::function<void(WaitingRoom&)> news) {
  if (WaitingRoom* const room = there()) return news(*room);
  single<WaitingRooms>().early.push_back(std::move(news));
}

void WaitingRoom::onChangeStatus(const Status& status) {
  IDOwner() = status.owner;
  // A status that has teams but names nobody clears them all. One that names some changes only
  // those: if it lists just id 7 as blue, 7 gets team 1 and the others keep theirs.
  if (status.hasTeams && !status.namesTeams())
    for (auto& [id, guest] : guests_) guest.team = -1;
  for (int team = 0; team < 2; ++team)
    for (const int32_t id : status.teams[team]) guests_[id].team = team;
  for (const auto& each : status.players) {
    Guest& guest = guests_[each.id];
    guest.isPlay = each.isPlay;
    guest.isReady = each.isReady;
    // Comes after the teams have been read, so somebody who only watches ends up without one even
    // if the lists name him. The host is exempt, and counts as playing below whatever his entry
    // says.
    if (!each.isPlay && each.id != status.owner) guest.team = -1;
  }
  guests_[status.owner].isPlay = true;
  refeshStatusMirel();
  // A match that goes on begins here before the next refresh.
  for (const auto& [id, guest] : guests_)
    if (!Load::gI().getMirel(id))
      whenThere(id, [this](Mirel& who) {
        // Asked when the body arrives, not now: by then another screen may have taken over.
        if (IsCurrent()) showMarks(who);
      });
}

void WaitingRoom::onReady(int32_t idUser, bool isReady) {
  guests_[idUser].isReady = isReady;
  refeshStatusMirel();
}

void WaitingRoom::onChangeStatusDownload(int32_t idUser, bool isDownload) {
  // His own state is set where his download starts and ends; an echo from the server could arrive
  // late and turn it back.
  if (Mirel::own() && Mirel::own()->ID == idUser) return;
  guests_[idUser].isDownload = isDownload;
  refeshStatusMirel();
}

void WaitingRoom::refeshStatusMirel() {
  // Changes made while another screen covers the room stay in guests_ and show with the next
  // refresh after it is current again.
  if (!IsCurrent()) return;
  for (Mirel* const each : Load::gI().everybody()) {
    if (!each->gameObj) break;
    showMarks(*each);
  }
  showButtons();
}

void WaitingRoom::showMarks(Mirel& mirel) {
  const Guest& guest = guests_[mirel.ID];
  const bool isHost = mirel.ID == IDOwner();
  mirel.isPlay = isHost || guest.isPlay;
  mirel.isDownload = guest.isDownload;
  // Being ready counts only for a guest who plays and has finished loading. If he said he was
  // ready and then starts a download, his mark goes out although guest.isReady stays true.
  mirel.isReady = !isHost && guest.isReady && guest.isPlay && !guest.isDownload;
  mirel.team = isGroup() && mirel.isPlay ? guest.team : -1;

  Tag& tag = mirel.tag;
  tag.destroyCircleDance();
  tag.createCircleWaitRoom();
  const auto show = [](const Ref<Object>& mark, bool isShown) {
    if (mark) mark->setActive(isShown);
  };
  // Of host, download, ready and watching at most one is lit. A guest who plays, has loaded and is
  // not ready shows none of the four.
  show(tag.oHost, isHost);
  show(tag.oDownload, !isHost && guest.isDownload);
  show(tag.oSS, mirel.isReady);
  show(tag.oWatch, !isHost && !guest.isDownload && !guest.isPlay);
  show(tag.oTeam, mirel.team != -1);
  show(tag.oChangeCloth, false);
  show(tag.oLoading, false);
}

// --- Buttons

// Who taps twice means what he has said first.
void WaitingRoom::switchReady() {
  constexpr double kDoubleTap = 0.4;
  const double now = loop().seconds();
  // The time is noted for ignored taps too, so each one starts the wait anew: of taps at 1.0, 1.3
  // and 1.6 seconds only the first counts. saidAt_ begins at -1, which lets even a tap at time 0
  // through.
  if (now - std::exchange(saidAt_, now) >= kDoubleTap) tellReady(!own().isReady);
}

void WaitingRoom::tellReady(bool isReady) {
  own().isReady = isReady;
  sendReady(isReady);
  refeshStatusMirel();
}

void WaitingRoom::bindButtons() {
  btnBack.SetActionOnClick([this] { BtnBack_Click(); });
  btnPlay.SetActionOnClick([this] {
    // Between a start and its black screen a second tap would ask for another.
    if (!isStarting_) doplay_click();
  });
  onSwitch(btnGuest, [this] { doguest_click(); });
  btnSetting.SetActionOnClick([this] { doSetting_click(); });
  btnInvite.SetActionOnClick([this] { doInviteFriend(); });
  onSwitch(btnChangeTeam, [this] { dochangeteam_click(); });
  btnChat.SetActionOnClick([] { ChatTextField::gI().showTF(); });
  const auto performs = [this](MyButton& button, int type) {
    onSwitch(button, [this, type] { doPerformButton(type); });
  };
  performs(btnProfile, BT_PROFILE);
  performs(btnMess, BT_MSG);
  performs(btnQuest, BT_QUEST);
  performs(btnRecord, BT_RECORD);
  performs(BtnEmoji2, BT_EMOJI);
  addPanel(ObjMenuEmoji2);
}

void WaitingRoom::showButtons() {
  const bool host = isHost();
  btnSetting.SetActive(host);
  btnInvite.SetActive(host);
  btnGuest.SetActive(!host);
  btnRecord.SetActive(VoiceRecordManager::gI().serverChatVoice);
  // A guest who has said he is ready must take that back before he can change his team.
  btnChangeTeam.SetActive(isGroup() && (host || !own().isReady));
  const char* const look = host ? "Bt_Play" : own().isReady ? "Bt_Play_4" : "Bt_Play_3";
  btnPlay.SetSprite(loadSprite("NewUI/VX2/image/RoomDance/" + std::string(look)));
  btnPlay.SetText(host || own().isReady ? "" : MyTT::Sansang);
}

void WaitingRoom::addPanel(const Ref<Object>& panel) {
  // Kept for goBack(), which closes an open panel before it leaves the room.
  panels_.push_back(panel);
  MyButton(panel.get()).SetActionOnClick([panel] { OutsidePanelClick(panel, Beside::Menu); });
}

// On the wire the teams are 1 and 2.
void WaitingRoom::dochangeteam_click() {
  constexpr int kMost = 3;
  const auto isFull = [this](int team) {
    return std::ranges::count(guests_, team, [](const auto& each) { return each.second.team; }) >= kMost;
  };
  // From red (0) he asks for 2, which is blue, and from blue for 1. Whoever has no team gets red,
  // or blue if three are in red already, or -1 if both are full. Only in this last case are the
  // teams counted; for a change from one to the other the server decides.
  int wanted = own().team == 0 ? 2 : 1;
  if (own().team == -1 && isFull(0)) wanted = isFull(1) ? -1 : 2;
  changeStatus(own().isPlay, wanted);
}

static const MenuChar::Entries kick{{5, "hd/menuIcon/ic_50",
                                     [](Mirel& who) { ParkService::gI().requestKickPlayer(who.ID); },
                                     [] {
                                       auto* const room = WaitingRoom::there();
                                       return room && room->IsCurrent() && room->isHost();
                                     }}};

// --- Out

void WaitingRoom::begin(std::function<void()> play) {
  // A start that crosses with his leaving must not pull him into the match.
  if (isLeaving_) return;  // it began before the server knew
  isStarting_ = true;
  early_.clear();
  // Being ready is used up by the start; for the next round everybody says so again.
  for (auto& [id, guest] : guests_) guest.isReady = false;
  if (!IsCurrent()) SetCurrent();  // from the chat, for example
  FadeScreen::gI().startFadeIn([this, play = std::move(play)] {
    // Asked again because the fade takes time: BtnBack_Click() clears isStarting_, and isThere()
    // fails once the world has other numbers.
    isStarting_ = isStarting_ && isThere();  // he may have left as it began, or was taken elsewhere
    if (!isStarting_) return;
    Canvas::gI().currentDialog = nullptr;  // the recorder would lie over the controls
    MsgPopup::gI().startLoading();
    play();
    isStarting_ = false;
    // What tell() has kept is played in the order it came. isPlaying() is asked before each piece,
    // since one of them may end the match.
    for (const auto& news : std::exchange(early_, {}))
      if (isPlaying()) news();
  });
}

void WaitingRoom::tell(std::function<void()> news) {
  if (isPlaying())
    news();
  else if (isStarting_)
    early_.push_back(std::move(news));
}

void WaitingRoom::BtnBack_Click() {
  // This calls off a start that is still fading in. isLeaving_ then makes begin() refuse new ones
  // until the function given to mark() has run, or show() or clearData() resets it.
  isStarting_ = false;
  Popup* const popup = Canvas::gI().currentPopup;
  if (popup && !popup->staysOpen()) popup->close();
  leave();
  isLeaving_ = true;
  Session::Game().mark([this] { isLeaving_ = false; });
  MsgPopup::gI().startWaiting();
}

void WaitingRoom::beKickByHost() {
  if (IsCurrent()) Load::gI().removePlayer();  // else something may go on with them
  BtnBack_Click();
  addQuickMsg(MyTT::banbichuphongmoirangoai);
}

// One press does one thing: it closes the first open panel, or else does what MyScreen does, or
// else leaves the room. The result is always true, so the press counts as used.
bool WaitingRoom::goBack() {
  const auto open = std::ranges::find_if(panels_, [](auto& each) { return each->activeSelf(); });
  if (open != panels_.end())
    OutsidePanelClick(*open, Beside::Menu);
  else if (!MyScreen::goBack())
    BtnBack_Click();
  return true;
}

// --- While it is current

void WaitingRoom::update() {
  MyScreen::update();
  DelayedActions::gI().updateActionDelay();
}

void WaitingRoom::updateFunction() {
  constexpr float kEvery = 2;
  MyScreen::updateFunction();
  // Followed each time instead of set on a tap, as the panel can also be closed by the back key or
  // a tap beside it.
  BtnEmoji2.SetFocus(ObjMenuEmoji2->activeSelf());
  // Every two seconds the marks are set afresh, which also covers people whose bodies have
  // appeared without any news about them.
  if ((timeCountDown_ -= loop().frameSeconds()) > 0) return;
  timeCountDown_ = kEvery;
  refeshStatusMirel();
}

void WaitingRoom::updateKey() {
  MyScreen::updateKey();
  updateKeyChatButton();
  Taps::updateKey();
}
