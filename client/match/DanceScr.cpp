// The way in and out, and the buttons above the stage.
#include "client/match/DanceScr.h"

#include <utility>

#include "client/chat/ChatScreen.h"
#include "client/chat/ChatTextField.h"
#include "client/dance/DanceService.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/match/IconInDancePopup.h"
#include "client/match/ReadData.h"
#include "client/match/ScoreScreenPopUp.h"
#include "client/match/kinds.h"
#include "client/media/ScreenshotManager.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/texts/dance.h"
#include "client/texts/match.h"
#include "client/ui/Window.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/wedding/hall.h"
#include "client/world/CameraPlayer.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "engine/core/Loop.h"
#include "engine/core/log.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/spaces.h"

using namespace engine;

// Brings a match onto the screen, takes it down again and wires the buttons at its top.
// LoadDataDance reads the beat map, builds the objects, makes the DanceMatch and shows the screen;
// clearAllData undoes this, and both backToRoom and beKickByHost go through it for a live match,
// while a replay leaves by doBackReplay. The match pointer is the shared sign that somebody
// dances, so it is tested before use and may vanish in any call that leads out. The Moment hooks
// end the match when the place changes and keep it moving while the chat covers the screen.
static const Window<DanceScr> window(
    "/Scrs/DanceScr",
    {part("InviteButtonHolder", &DanceScr::goInvite), part("Bubble", &DanceScr::goBubble),
     part("Eff", &DanceScr::goEff), part("321go", &DanceScr::go321), part("321go/Count", &DanceScr::count),
     part("TopBtn", &DanceScr::goTopBtn), part("TopBtn/ScoreScrollView/Content", &DanceScr::Content),
     part("TopBtn/MusicBox/TxtTime", &DanceScr::txtTime), part("TopBtn/MusicBox/Txtbpm", &DanceScr::txtBpm),
     part("TopBtn/MusicBox/slider", &DanceScr::slider), part("TopBtn/ScoreTeamPanel", &DanceScr::goScoreTeam),
     part("TopBtn/ScoreTeamPanel/TeamRed/ScoreTextRed", &DanceScr::redScore),
     part("TopBtn/ScoreTeamPanel/TeamBlue/ScoreTextBlue", &DanceScr::blueScore),
     part("TopBtn/BtnBack", &DanceScr::btnBack), part("TopBtn/Right/BtnChat", &DanceScr::btnChat),
     part("TopBtn/Right/BtnMsg", &DanceScr::btnMsg), part("TopBtn/Right/BtnEmotion", &DanceScr::btnEmotion),
     part("TopBtn/Right/BtnScreenshot", &DanceScr::btnScreenshot),
     part("TopBtn/Right/BtnCamera", &DanceScr::btnCamera)});

static const Window<DanceScr> introBox("/Vok/MusicBoxIntro", {part("Song", &DanceScr::txtIntroSongName),
                                                              part("Hint", &DanceScr::txtIntroHint),
                                                              part("Bpm", &DanceScr::txtIntroBpm),
                                                              part("Khode", &DanceScr::txtIntroKhode),
                                                              part("casi", &DanceScr::txtIntroCasi)});

// Whatever else the client does next, nothing of a match stays behind.
static void endAll() {
  if (auto* const screen = singleIfMade<DanceScr>()) screen->clearAllData();
}
static const At anotherPlace(Moment::PlaceLeft, endAll);
static const At restart(Moment::RestartCamera, endAll);

// Behind the chat it goes on.
static DanceScr* covered() {
  // Null unless the chat lies over a running match. While the screen is current, its own update
  // and updateFunction call stepMatch and frameMatch, so without the IsCurrent test the song and
  // the timers would be moved on twice.
  auto* const screen = singleIfMade<DanceScr>();
  return screen && !screen->IsCurrent() && screen->isCurrentMatch() ? screen : nullptr;
}
static const At step(Moment::ScreenStep, [] {
  if (auto* const screen = covered()) screen->stepMatch();
});
static const At frame(Moment::ScreenFrame, [] {
  if (auto* const screen = covered()) screen->frameMatch();
});

DanceScr::DanceScr() {
  IDscreen = 9;
  kind = Kind::Dance;
  showsBubbles = loadsWithoutMessages = isEnableChatTab = true;
  coveredBelow = 280;  // the arrows, and below them the beat
}

bool DanceScr::isCurrentMatch() const {
  if (!match) return false;
  const auto* const chat = singleIfMade<ChatScreen>();
  // The chat counts only if lastScr points back to this screen; a chat opened over another one
  // does not keep the match current.
  return IsCurrent() || (chat && chat->IsCurrent() && chat->lastScr == this);
}

// The pointer belongs to the screen and dies in clearAllData, so use it at once and do not keep
// it.
DanceMatch* DanceScr::running() {
  auto* const screen = singleIfMade<DanceScr>();
  return screen && screen->isCurrentMatch() ? screen->match.get() : nullptr;
}

bool DanceScr::isStartDance() {
  const auto* const room = singleIfMade<WaitingRoomScr>();
  return running() || (room && room->isStartDance());
}

void DanceScr::downloadMusicComplete(int16_t IDmusic) {
  DanceMatch* const match = running();
  // A download can end after its match is gone or belong to another song, so both are checked
  // before the music is loaded again.
  if (match && match->start.idM == IDmusic) match->reloadMusic();
}

// --- In

void DanceScr::LoadDataDance(DanceStart start, std::unique_ptr<Replay> replay) {
  // The old match must go first, or build would make a second set of objects while the first still
  // stands.
  clearAllData();
  std::optional<BeatMap> map;
  // A replay is read for its own screen size and not for this window, because its recorded presses
  // carry x and y.
  const Vec2 screen = replay ? replay->screen() : screenSize();
  const auto read = [&] {
    return guarded("the beat map of a match", [&] {
      // A new reader is made at start.rest for each try, so a first try that fails halfway does
      // not shift the second.
      myReader rest(BytesView(start.msg).subspan(start.rest));
      map = ReadData::Loading(start.arr, rest, start.DanceStyle, screen);
    });
  };
  if (!read() && !replay) {  // the room may not have said whether keys or bubbles are danced
    // STYLE_4K turns into STYLE_BUBBLE, and any other value into STYLE_4K. The change stays in
    // start, so the match is then danced in the style that could be read. A replay gets no second
    // try.
    start.DanceStyle = start.DanceStyle == Dance::STYLE_4K ? Dance::STYLE_BUBBLE : Dance::STYLE_4K;
    read();
  }
  if (!map) {
    // The local replay decides here because replay_ is not set yet; beKickByHost alone would take
    // a replay for a live match.
    replay ? doBackReplay() : beKickByHost();
    return InfoPopup::gI().startOK(MyTT::nhacChuaCapNhat);
  }
  if (map->isCouple) start.DanceMode = Dance::MODE_COUPLE;  // the room may not have said it
  // The parts must be bound before the views below are made, since those take goInvite and goEff.
  build();
  // start and map are moved away here, so later code must read match->start and match->map. The
  // replay is still needed for its dancers and is handed to replay_ only afterwards.
  match = std::make_unique<DanceMatch>(std::move(start), std::move(*map), replay != nullptr,
                                       replay ? replay->dancers : std::vector<Ref<Mirel>>());
  replay_ = std::move(replay);
  if (match->isCouple() && goInvite)
    couplesView_ = std::make_unique<CouplesView>(*goInvite, *match, replay_.get());
  effDance_ = std::make_unique<UIEffectDance>(*goEff, match->isGroup());
  bindBubbles();
  show();
}

void DanceScr::build() {
  objScreen = window.make(*this, Main::gI().panelOut.get());
  BoxmusicIntro = introBox.make(*this, Main::gI().panelDialog.get());
  if (!objScreen) return;
  bindButtons();
  rows_ = std::make_unique<ScoreRows>(*Content);
  arrowBar_ = std::make_unique<UIArrowBarDance>(*objScreen);
  bubbleView_ = std::make_unique<BubbleView>(*goBubble);
  // A key of the pad takes the same way as other presses, with no position and with kPadFinger as
  // its finger.
  pad_ = std::make_unique<PadView>(*objScreen, [this](int key) { CommandAction(key, 0, 0, kPadFinger); });
}

void DanceScr::show() {
  // The flag also tells playSongOn later that music has to be started again.
  BackgroundMusic::gI().isEnableMusic = false;
  BackgroundMusic::gI().deleteCurrentMusic();
  MyScreen::show();
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->lockCamera = true;
  Load::gI().hideArrowTarget();
}

// --- Out

void DanceScr::clearAllData() {
  // Comes before the test of match, so that results are closed even when no match is left.
  if (auto* const results = singleIfMade<ScoreScreenPopUp>()) results->done();
  if (!match) return;
  // The couples view was given the match and the replay by reference or pointer, so it goes before
  // both.
  couplesView_.reset();
  match.reset();
  replay_.reset();
  rows_.reset();
  effDance_.reset();
  arrowBar_.reset();
  bubbleView_.reset();
  pad_.reset();
  // The views built on this object are already gone by now.
  if (objScreen) objScreen->destroy();
  if (BoxmusicIntro) BoxmusicIntro->destroy();
  // No remaining time is ever -1, so the next match writes its first second at once.
  shownSecond_ = -1;
}

void DanceScr::backToRoom(bool isAlone) {
  if (!match) return;
  if (replay_) return doBackReplay();
  // Copied now, because clearAllData frees the match that holds it. playSongOn reads the match too
  // and so also stands before it.
  const int room = match->start.waitMapIndex;
  playSongOn();
  clearAllData();
  if (!stayInHall()) MapLoader::gI().loadMapWait(room, true);
  WaitingRoomScr::gI().comeBack();
  if (isAlone) addQuickMsg(MyTT::koconnguoichoitrongphong);
  DanceService::gI().doLoaded(loadedKinds::Back);
}

// Behind the results, and then in the room.
void DanceScr::playSongOn() const {
  BackgroundMusic& music = BackgroundMusic::gI();
  // Only the first call after show has cleared the flag starts the song. stepMatch may call this
  // at every step during the results, and backToRoom once more, without starting it anew.
  if (std::exchange(music.isEnableMusic, true)) return;
  music.idMusic = match->start.idM;
  music.doActionMusic(BackgroundMusic::LOAD);
}

void DanceScr::beKickByHost() {
  if (replay_) return doBackReplay();
  clearAllData();
  WaitingRoomScr::gI().BtnBack_Click();
}

void DanceScr::BtnBack_Click() { beKickByHost(); }

bool DanceScr::goBack() {
  if (MyScreen::goBack() || !match) return true;
  // A dancer cannot walk out of a running dance. Only a replay, a watcher, or a wait longer than
  // kPatience leads out here; after the dance, it takes more than kCheering without results.
  const bool waitsInVain =
      match->phase == DanceMatch::Phase::Waiting && match->timeLoading > DanceMatch::kPatience;
  if (replay_ || !match->isPlay || waitsInVain)
    BtnBack_Click();
  else if (match->phase == DanceMatch::Phase::Over && match->timeReturn > DanceMatch::kCheering)
    backToRoom();  // no results have come
  // Given on every path, so the press counts as handled even when nobody leaves.
  return true;
}

// --- Buttons

void DanceScr::bindButtons() {
  // The match is looked up at the click and not at binding, because build runs before the match is
  // made. The wrapped actions may therefore use match without a test of their own.
  const auto whileShown = [this](auto action) {
    return [this, action] {
      if (match && match->phase != DanceMatch::Phase::Intro) action();
    };
  };
  btnBack.SetActionOnClick([this] { BtnBack_Click(); });
  btnMsg.SetActionOnClick([] { ChatScreen::gI().start(); });
  btnScreenshot.SetActionOnClick([] { ScreenshotManager::gI().captureScreenshot(); });
  btnChat.SetActionOnClick(whileShown([] { ChatTextField::gI().showTF(); }));
  btnEmotion.SetActionOnClick(whileShown([] { IconInDancePopup::gI().show(); }));
  btnCamera.SetActionOnClick(whileShown([this] {
    const bool isFixed = match->camera.typeCamera == DanceCamera::NOMOTIONCAMERA;
    match->camera.SwitchCamera(isFixed ? DanceCamera::MOTIONCAMERA : DanceCamera::NOMOTIONCAMERA);
  }));
  // Stays hidden until showPanels knows whether the player dances or only watches.
  btnBack.SetActive(false);
}
