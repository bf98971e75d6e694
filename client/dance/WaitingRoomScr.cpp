#include "client/dance/WaitingRoomScr.h"

#include <algorithm>

#include "client/base/MyTT.h"
#include "client/base/maps.h"
#include "client/characters/DelayedActions.h"
#include "client/characters/Mirel.h"
#include "client/chat/ChatTextField.h"
#include "client/dance/DanceService.h"
#include "client/dance/FilterMusicPopup.h"
#include "client/dance/InviteFriendScr.h"
#include "client/dance/SeetingRoomScr.h"
#include "client/dance/danceNames.h"
#include "client/dance/stages.h"
#include "client/data/GameData.h"
#include "client/data/SongDownloads.h"
#include "client/match/DanceScr.h"
#include "client/media/GGAnalyticsManager.h"
#include "client/media/VoiceRecordManager.h"
#include "client/net/ParkService.h"
#include "client/net/ReconnectInfo.h"
#include "client/net/TouchCheck.h"
#include "client/people/MenuChar.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/ui/BackgroundMusic.h"
#include "client/ui/FadeScreen.h"
#include "client/ui/InfoPopup.h"
#include "client/ui/MsgPopup.h"
#include "client/ui/MusicPanel.h"
#include "client/ui/OutsidePanelClick.h"
#include "client/ui/Popup.h"
#include "client/ui/ScrollTextManager.h"
#include "client/ui/Showcase.h"
#include "client/ui/UIQuickMsgPopup.h"
#include "client/ui/Window.h"
#include "client/wedding/hall.h"
#include "client/world/CameraPlayer.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "client/world/Taps.h"
#include "client/world/loadingView.h"
#include "engine/core/Loop.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Window<WaitingRoomScr> window(
    "/Vok/WaitRoomScr", {part("Top/BackBtn", &WaitingRoomScr::btnBack),
                         part("Top/BtnNextRoom", &WaitingRoomScr::btnNextRoom),
                         part("Top/BGRoomTitle/RoomID", &WaitingRoomScr::txtRoomID),
                         part("Top/BGRoomTitle/RoomName", &WaitingRoomScr::txtRoomName),
                         part("Top/BtnProfile", &WaitingRoomScr::btnProfile),
                         part("Top/BtnMess", &WaitingRoomScr::btnMess),
                         part("Top/BtnQuest", &WaitingRoomScr::btnQuest),
                         part("Right/MenuEmoji", &WaitingRoomScr::ObjMenuEmoji2),
                         part("Right/BtnEmoji", &WaitingRoomScr::BtnEmoji2),
                         part("Bottom/BGMusicBox", &WaitingRoomScr::objMusicBox),
                         part("Bottom/BGMusicBox/4KTitle", &WaitingRoomScr::txtStyle),
                         part("Bottom/BGMusicBox/TypeMode", &WaitingRoomScr::txtMode),
                         part("Bottom/BGMusicBox/EasyHard", &WaitingRoomScr::txtLevel),
                         part("Bottom/BGMusicBox/MusicTitle", &WaitingRoomScr::txtMusic),
                         part("Bottom/BGMusicBox/Sannhay", &WaitingRoomScr::Sannhay),
                         part("Bottom/BGMusicBox/panelStage", &WaitingRoomScr::panelStage),
                         part("Bottom/BGMusicBox/panelStage/Text", &WaitingRoomScr::txtStatus),
                         part("Bottom/BGMusicBox/BtnPlay", &WaitingRoomScr::btnPlay),
                         part("Bottom/BGMusicBox/BtnGuest", &WaitingRoomScr::btnGuest),
                         part("Bottom/BGMusicBox/BtnSetting", &WaitingRoomScr::btnSetting),
                         part("Bottom/BGMusicBox/BtnInvite", &WaitingRoomScr::btnInvite),
                         part("Bottom/BGMusicBox/BtnChangeTeam", &WaitingRoomScr::btnChangeTeam),
                         part("Bottom/BtnRecord", &WaitingRoomScr::btnRecord),
                         part("Bottom/BtnChat", &WaitingRoomScr::btnChat)});

// --- What rooms of the world are such rooms

static void showWaitingRoom(const GameScr::Join&) { WaitingRoomScr::gI().show(); }

constexpr Vec3 kPlaces[] = {{0, 0, 10}, {-40, 0, 10}, {40, 0, 10}, {-24, 0, -36}, {24, 0, -36}, {0, 0, -74}};
static Vec3 placeOf(size_t mark) {
  const auto& room = Load::gI().mapObject;
  return (room ? room->position() : Vec3(0)) + kPlaces[mark % std::size(kPlaces)];
}

// Where nobody else has his mark.
static void standApart(const GameScr::Join& join) {
  constexpr float kApart = 30;
  if (!Load::gI().mapObject || !Mirel::own()) return;
  for (size_t i = 0; i < std::size(kPlaces); ++i) {
    const Vec3 at = placeOf(i);
    const auto isHere = [&](const PlayerJoin& each) {
      return glm::distance(each.record.position, at) < kApart;
    };
    if (std::ranges::any_of(join.players, isHere)) continue;
    Mirel::own()->setAngle(0);
    placeOwn(at);
    return ParkService::gI().doMove(at, 0);
  }
}

static const GameScr::Rooms rooms{
    {maps::kFirstWaitingRoom,
     [](GameScr::Join&) { MapLoader::gI().loadMapWait(WaitingRoomScr::gI().InfoCurRoom.Type); },
     [](const GameScr::Join& join) {
       showWaitingRoom(join);
       standApart(join);
     }},
    {maps::kFirstOfServer,
     [](GameScr::Join& join) {
       RoomInfo& room = WaitingRoomScr::gI().InfoCurRoom = {};  // the host comes with the status
       room.IDRoom = int16_t(join.room);
       room.IDBoard = int16_t(join.board);
       MapLoader::gI().loadMapSV(join.room, join.kind);
     },
     showWaitingRoom, 1}};

static const At restart(Moment::RestartScreens, [] {
  if (auto* const room = singleIfMade<WaitingRoomScr>()) room->clearData();
});

WaitingRoomScr::WaitingRoomScr() {
  kind = Kind::Dance;
  IDscreen = 8;
  showsBubbles = isEnableChatTab = true;
}

void WaitingRoomScr::join(const RoomInfo& room, const std::string& pass) {
  InfoCurRoom = room;
  ReconnectInfo::gI().JoinParkPass = pass;
  const TouchCheck touch;
  ParkService::gI().doJoindDanceRoom(room.IDRoom, room.IDBoard, pass, Vec3(0));
}

bool WaitingRoomScr::isThere() const {
  return InfoCurRoom.IDRoom != 0 && GameScr::gI().roomID == InfoCurRoom.IDRoom;
}

bool WaitingRoomScr::isHost() const { return Mirel::own() && Mirel::own()->ID == InfoCurRoom.IDOwner; }

void WaitingRoomScr::clearData() {
  InfoCurRoom = {};
  dancers_.clear();
  isStartDance_ = false;
}

// --- Coming in

void WaitingRoomScr::build() {
  objScreen = window.make(*this, Main::gI().panelGeneral.get());
  if (objScreen) bindButtons();
}

void WaitingRoomScr::makeListMusic() {
  SongTable& songs = *GameData::gI().songs;
  songs.listTopMusic = Load::gI().isBeachMap ? songs.listBeachTopMusic : songs.listCityTopMusic;
  if (!songs.listTopMusic.empty())
    listMusic = songs.listTopMusic.front();
  else
    listMusic.assign(songs.listMusicInfo.begin(), songs.listMusicInfo.end()), std::ranges::reverse(listMusic);
}

void WaitingRoomScr::show() {
  if (!objScreen) build();
  if (!objScreen) return;
  makeListMusic();
  dancers_.clear();
  isStartDance_ = false;
  timeCountDown_ = 0;
  listType = listMusic;
  if (isHost()) FilterMusicPopup::gI().doFilterListMusic();
  if (!musicSelected && !listType.empty()) musicSelected = listType.front();
  if (selectedMap >= countOfStages()) selectedMap = 0;
  if (CameraPlayer* const camera = CameraPlayer::gI()) {
    camera->setCamera(CameraPlayer::Type_WaitRom);
    camera->lockCamera = false;
  }
  if (isHost()) sendChoice(InfoCurRoom.DanceMode, InfoCurRoom.typeMode, newDoKho);
  BackgroundMusic::gI().isEnableMusic = true;
  BackgroundMusic::gI().randomMusic();
  MusicPanel::closeAll();
  MyScreen::show();
  MsgPopup::gI().end();
  DelayedActions::gI().startActionDelay();
  if (Mirel::own()) Mirel::own()->resetAction();
}

void WaitingRoomScr::InitUI() {
  isReadyOrNot_ = false;
  txtRoomID->setText("P. " + std::to_string(InfoCurRoom.IDBoard));
  txtRoomName->setText(oneLine(InfoCurRoom.name));
  txtStyle->setText(danceStyles()[size_t(InfoCurRoom.typeMode)]);
  txtMode->setText(danceModes()[size_t(InfoCurRoom.DanceMode)]);
  txtLevel->setText(danceLevels()[size_t(newDoKho)]);
  txtMusic->SetText(musicSelected ? oneLine(musicSelected->name) : "");
  showButtons();
}

// --- Who is there

WaitingRoomScr::Dancer& WaitingRoomScr::own() { return dancers_[Mirel::own() ? Mirel::own()->ID : 0]; }

void WaitingRoomScr::onChangeStatusDance(const Status& status) {
  InfoCurRoom.IDOwner = status.owner;
  std::map<int32_t, Dancer> now;
  for (const auto& each : status.players) {
    Dancer& dancer = now[each.id] = dancers_[each.id];
    dancer.isPlay = each.isPlay;
    dancer.isReady = each.isReady;
    if (status.hasTeams) dancer.team = -1;
  }
  for (int team = 0; team < 2; ++team)
    for (const int32_t id : status.teams[team])
      if (const auto found = now.find(id); found != now.end()) found->second.team = team;
  dancers_ = std::move(now);
  refeshStatusMirel();
}

void WaitingRoomScr::onReady(int32_t idUser, bool isReady) {
  dancers_[idUser].isReady = isReady;
  refeshStatusMirel();
}

void WaitingRoomScr::onChangeStatusDownload(int32_t idUser, bool isDownload) {
  if (Mirel::own() && Mirel::own()->ID == idUser) return;
  dancers_[idUser].isDownload = isDownload;
  refeshStatusMirel();
}

void WaitingRoomScr::refeshStatusMirel() {
  if (!IsCurrent()) return;
  for (Mirel* const each : Load::gI().everybody())
    if (each->gameObj) showMarks(*each);
  showButtons();
}

void WaitingRoomScr::showMarks(Mirel& mirel) {
  const Dancer& dancer = dancers_[mirel.ID];
  const bool isHost = mirel.ID == InfoCurRoom.IDOwner;
  mirel.isPlay = isHost || dancer.isPlay;
  mirel.isDownload = dancer.isDownload;
  mirel.isReady = !isHost && dancer.isReady && dancer.isPlay && !dancer.isDownload;
  mirel.team = isGroup() && mirel.isPlay ? dancer.team : -1;

  Tag& tag = mirel.tag;
  tag.destroyCircleDance();
  tag.createCircleWaitRoom();
  const auto show = [](const Ref<Object>& mark, bool isShown) {
    if (mark) mark->setActive(isShown);
  };
  show(tag.oHost, isHost);
  show(tag.oDownload, !isHost && dancer.isDownload);
  show(tag.oSS, mirel.isReady);
  show(tag.oWatch, !isHost && !dancer.isDownload && !dancer.isPlay);
  show(tag.oTeam, mirel.team != -1);
  show(tag.oChangeCloth, false);
  show(tag.oLoading, false);
}

// --- Song, stage and mode

void WaitingRoomScr::sendChoice(int mode, int style, int level) const {
  if (musicSelected) DanceService::gI().doSelectedMusic(musicSelected->ID, selectedMap, style, level, mode);
}

void WaitingRoomScr::onSelectedMusic(int16_t song, int stage, int style, int level, int mode) {
  const auto found = std::ranges::find(listMusic, song, [](const auto& each) { return each->ID; });
  if (found != listMusic.end()) {
    musicSelected = *found;
    if (musicSelected->isDownload())
      changeStatusDownload(false);
    else
      askDownloadMusic();
  }
  const auto within = [](int value, size_t count) { return int8_t(std::clamp(value, 0, int(count) - 1)); };
  selectedMap = stage;
  newDoKho = within(level, danceLevels().size());
  InfoCurRoom.typeMode = within(style, danceStyles().size());
  InfoCurRoom.DanceMode = within(mode, danceModes().size());
  if (objScreen) InitUI();
  refeshStatusMirel();
}

void WaitingRoomScr::askDownloadMusic() {
  if (!isHost()) {
    if (!own().isPlay) DanceService::gI().changeStatusDance(true, -1);
    DanceService::gI().doReady(false);
  }
  GameData::gI().songDownloads->DownloadMusic(musicSelected);
  changeStatusDownload(true);
}

void WaitingRoomScr::changeStatusDownload(bool isDownload) {
  own().isDownload = isDownload;
  ParkService::gI().sendStatusDownload(isDownload, 0);
  refeshStatusMirel();
}

// It ends with the song, or without.
void WaitingRoomScr::watchDownload() {
  if (own().isDownload && (!musicSelected || musicSelected->isDownload() || !musicSelected->isStartDownload))
    changeStatusDownload(false);
}

// --- Buttons

void WaitingRoomScr::bindButtons() {
  btnBack.SetActionOnClick([this] { BtnBack_Click(); });
  btnNextRoom.SetActionOnClick([] {
    DanceService::gI().doQuickPlayArena();
    MsgPopup::gI().startWaiting();
    GGAnalyticsManager::LogEvent(GGAnalyticsManager::CATA_DANCE, GGAnalyticsManager::ACTION_NEXT_ROOM, "", 0);
  });
  btnPlay.SetActionOnClick([this] { doplay_click(); });
  btnGuest.SetActionOnClick([this] { DanceService::gI().changeStatusDance(!own().isPlay, -1); });
  btnChangeTeam.SetActionOnClick([this] { dochangeteam_click(); });
  btnSetting.SetActionOnClick([] { SeetingRoomScr::gI().show(); });
  btnInvite.SetActionOnClick([] { InviteFriendScr::gI().start(); });
  btnChat.SetActionOnClick([] { ChatTextField::gI().showTF(); });
  const auto performs = [this](MyButton& button, int type) {
    button.SetActionOnClick([this, type] { doPerformButton(type); });
  };
  performs(btnProfile, BT_PROFILE);
  performs(btnMess, BT_MSG);
  performs(btnQuest, BT_QUEST);
  performs(btnRecord, BT_RECORD);
  performs(BtnEmoji2, BT_EMOJI);
  MyButton(ObjMenuEmoji2.get()).SetActionOnClick([this] { OutsidePanelClick(ObjMenuEmoji2, Beside::Menu); });
}

void WaitingRoomScr::showButtons() {
  if (!objScreen) return;
  const bool host = isHost(), hasSong = musicSelected && musicSelected->isDownload();
  objMusicBox->setActive(musicSelected != nullptr);
  btnSetting.SetActive(host);
  btnInvite.SetActive(host);
  btnGuest.SetActive(!host);
  btnNextRoom.SetActive(InfoCurRoom.isArena());
  btnRecord.SetActive(VoiceRecordManager::gI().serverChatVoice);
  btnChangeTeam.SetActive(isGroup() && (host || !isReadyOrNot_));
  constexpr float kBesideInvite = -464, kBesideGuest = -344;
  btnChangeTeam.button->rect().setAnchoredX(host ? kBesideInvite : kBesideGuest);
  const char* const look = host ? "Bt_Play" : own().isReady ? "Bt_Play_4" : "Bt_Play_3";
  btnPlay.SetSprite(loadSprite("NewUI/VX2/image/RoomDance/" + std::string(look)));
  panelStage->setActive(musicSelected && !hasSong);
  txtStatus->setText(own().isDownload ? MyTT::dangtai : MyTT::BanMuonTaiBaiHat);
  showStage(*Sannhay, selectedMap);
}

void WaitingRoomScr::doplay_click() {
  if (isGroup() && own().team == -1) return InfoPopup::gI().startOK(MyTT::errorPickTeam);
  if (!musicSelected) return;
  if (isHost()) sendChoice(InfoCurRoom.DanceMode, InfoCurRoom.typeMode, newDoKho);
  if (!musicSelected->isDownload()) return askDownloadMusic();
  if (isHost()) return DanceService::gI().doStart();
  isReadyOrNot_ = !isReadyOrNot_;
  DanceService::gI().doReady(isReadyOrNot_);
}

// On the wire the teams are 1 and 2.
void WaitingRoomScr::dochangeteam_click() {
  constexpr int kMost = 3;
  const auto isFull = [this](int team) {
    return std::ranges::count(dancers_, team, [](const auto& each) { return each.second.team; }) >= kMost;
  };
  int wanted = own().team == 0 ? 2 : 1;
  if (own().team == -1 && isFull(0)) wanted = isFull(1) ? -1 : 2;
  DanceService::gI().changeStatusDance(own().isPlay, wanted);
}

// --- The match

void WaitingRoomScr::Start(DanceStart start) {
  if (!musicSelected || !musicSelected->isDownload()) return leave();
  isStartDance_ = true;
  start_ = std::make_shared<DanceStart>(std::move(start));
  if (!IsCurrent()) SetCurrent();  // from the chat, for example
  FadeScreen::gI().startFadeIn([this] { endStart(); });
}

void WaitingRoomScr::endStart() {
  FadeScreen::gI().startFadeOut();
  if (!isStartDance_) return;
  start_->danceMapIndex = selectedMap;
  start_->waitMapIndex = InfoCurRoom.Type;
  start_->DanceStyle = InfoCurRoom.typeMode;
  start_->DanceMode = InfoCurRoom.DanceMode;
  start_->level = newDoKho;
  start_->isBeachMap = Load::gI().isBeachMap;
  MsgPopup::gI().startLoading();
  DanceScr::gI().LoadDataDance(std::move(*start_));
  isStartDance_ = false;
}

// Each to a mark of his own, the same for all.
void WaitingRoomScr::comeBack(bool isAlone) {
  std::vector<Mirel*> people = Load::gI().everybody();
  std::ranges::sort(people, {}, &Mirel::ID);
  for (size_t i = 0; i < people.size(); ++i) {
    const Vec3 at = placeOf(i);
    people[i]->body.showModel();
    people[i]->setPosition(at);
    if (!people[i]->isOwn()) continue;
    people[i]->setAngle(0);
    ParkService::gI().doMove(at, 0);
  }
  const auto known = dancers_;
  show();
  dancers_ = known;
  if (isAlone) addQuickMsg(MyTT::koconnguoichoitrongphong);
}

// --- Leaving

// To the list of rooms, or from the arena to the square.
void WaitingRoomScr::leave() {
  isStartDance_ = false;
  Popup* const popup = Canvas::gI().currentPopup;
  if (popup && !popup->staysOpen()) popup->close();
  if (leaveHall()) return;
  if (!InfoCurRoom.isArena()) return DanceService::gI().getListRoom();
  const TouchCheck touch;
  ParkService::gI().doJoin(Load::gI().isBeachMap ? maps::kBeach : maps::kSquare, -1, Vec3(0));
}

void WaitingRoomScr::BtnBack_Click() {
  leave();
  MsgPopup::gI().startWaiting();
}

void WaitingRoomScr::beKickByHost() {
  Load::gI().removePlayer();
  BtnBack_Click();
  addQuickMsg(MyTT::banbichuphongmoirangoai);
  GGAnalyticsManager::LogEvent(GGAnalyticsManager::CATA_DANCE, GGAnalyticsManager::ACTION_KICK_OUT, "", 0);
}

bool WaitingRoomScr::goBack() {
  if (!MyScreen::goBack()) BtnBack_Click();
  return true;
}

static const MenuChar::Entries kick{{5, "hd/menuIcon/ic_50",
                                     [](Mirel& who) { ParkService::gI().requestKickPlayer(who.ID); },
                                     [] {
                                       const auto* const room = singleIfMade<WaitingRoomScr>();
                                       return room && room->IsCurrent() && room->isHost();
                                     }}};

// --- While it is current

void WaitingRoomScr::update() {
  MyScreen::update();
  DelayedActions::gI().updateActionDelay();
  watchDownload();
}

void WaitingRoomScr::updateFunction() {
  constexpr float kEvery = 2;
  MyScreen::updateFunction();
  BtnEmoji2.SetFocus(ObjMenuEmoji2->activeSelf());
  if ((timeCountDown_ -= loop().frameSeconds()) > 0) return;
  timeCountDown_ = kEvery;
  refeshStatusMirel();
}

void WaitingRoomScr::updateKey() {
  MyScreen::updateKey();
  updateKeyChatButton();
  Taps::updateKey();
}

static const Showcase showcase("WaitingRoomScr", [] {
  WaitingRoomScr& screen = WaitingRoomScr::gI();
  screen.InfoCurRoom.IDBoard = 12;
  screen.InfoCurRoom.name = "Dance fever";
  screen.show();
});
