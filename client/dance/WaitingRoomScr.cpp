/*
 * Runs the waiting room for a dance: it gets the player in, keeps the song, stage, style, mode and
 * level in step with the server, and hands all of it to DanceScr when the match starts. join()
 * notes the expected room, the world's reply runs the handlers in `rooms`, and these enter the
 * room, load its map and show it. From then on the host's choice comes back through
 * onSelectedMusic(), which fetches a song that is not there yet, while update() watches for the
 * end of the download. What is common to waiting rooms, such as guests, marks and the fade before
 * a match, comes from WaitingRoom.
 */
#include "client/dance/WaitingRoomScr.h"

#include <algorithm>

#include "client/base/maps.h"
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
#include "client/net/Answer.h"
#include "client/net/ParkService.h"
#include "client/net/ReconnectInfo.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Main.h"
#include "client/texts/dance.h"
#include "client/texts/match.h"
#include "client/texts/waiting.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/ui/parts/ScrollTextManager.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/wedding/WeddingScr.h"
#include "client/wedding/hall.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Window<WaitingRoomScr> window(
    "/Vok/WaitRoomScr",
    {part("Top/BtnNextRoom", &WaitingRoomScr::btnNextRoom),
     part("Top/BtnProfile", &WaitingRoomScr::btnProfile),
     part("Bottom/BGMusicBox/4KTitle", &WaitingRoomScr::txtStyle),
     part("Bottom/BGMusicBox/TypeMode", &WaitingRoomScr::txtMode),
     part("Bottom/BGMusicBox/EasyHard", &WaitingRoomScr::txtLevel),
     part("Bottom/BGMusicBox/MusicTitle", &WaitingRoomScr::txtMusic),
     part("Bottom/BGMusicBox/Sannhay", &WaitingRoomScr::Sannhay),
     part("Bottom/BGMusicBox/panelStage", &WaitingRoomScr::panelStage),
     part("Bottom/BGMusicBox/panelStage/Text", &WaitingRoomScr::txtStatus),
     part("Bottom/BtnRecord", &WaitingRoomScr::btnRecord), part("Bottom/BtnChat", &WaitingRoomScr::btnChat)});

// --- What rooms of the world are such rooms

// Whoever has come through a gate to the list of rooms has been on that side since. Others are called there,
// and the number tells.
static void takeSide(int room) {
  const WaitingRoomScr& here = WaitingRoomScr::gI();
  // Both are asked before the room is entered and its map loaded, since those steps change what
  // they look at.
  const bool isToldAgain = here.isThere() && here.IsCurrent(),
             isKnown = Load::gI().mapCurrent == maps::kDanceLobby || isToldAgain;
  // The beach room's number settles it. For another room the old value is kept only if the player
  // comes from the lobby or is told again of the room he is in; someone called from elsewhere gets
  // the town, even if isBeachMap was still set.
  Load::gI().isBeachMap = room == maps::kBeachWaitingRoom || (isKnown && Load::gI().isBeachMap);
}

static void showWaitingRoom(const GameScr::Join&) { WaitingRoomScr::gI().show(); }

static const GameScr::Rooms rooms{{maps::kFirstWaitingRoom,
                                   [](GameScr::Join& join) {
                                     // Has to come before enter(), which by way of takeRoom()
                                     // builds the song list for the side that isBeachMap names.
                                     takeSide(join.room);
                                     WaitingRoomScr::gI().enter(join.room, join.board);
                                     MapLoader::gI().loadMapWait(WaitingRoomScr::gI().InfoCurRoom.Type);
                                   },
                                   [](const GameScr::Join& join) {
                                     showWaitingRoom(join);
                                     // Only in this kind of room is the player put on a mark; the
                                     // other handlers just show the screen.
                                     WaitingRoomScr::gI().standApart();
                                   }},
                                  {maps::kFirstOfServer,
                                   [](GameScr::Join& join) {
                                     WaitingRoomScr::gI().enter(join.room, join.board);
                                     MapLoader::gI().loadMapSV(join.room, join.kind);
                                   },
                                   showWaitingRoom, 1}};

void WaitingRoomScr::join(const RoomInfo& room, const std::string& pass) {
  if (Answer::isLate()) return;  // he has gone back
  // The reply brings only numbers; takeRoom() puts them together with what is noted here.
  expected = room;
  ReconnectInfo::gI().JoinParkPass = pass;
  // Not used by name below: what it does lies in its making and its end, so it has to stand before
  // the request.
  const TouchCheck touch;
  ParkService::gI().doJoindDanceRoom(room.IDRoom, room.IDBoard, pass, Vec3(0));
}

void WaitingRoomScr::takeRoom(int32_t number, int32_t board) {
  InfoCurRoom = ::takeRoom(expected, number, board);
  // What was chosen in the last room does not hold here. toldSong_ above all must go, or Start()
  // could throw the player out for lacking a song of another room. musicSelected stays, and show()
  // checks it.
  selectedMap = newDoKho = 0;
  toldSong_ = nullptr;
  makeListMusic();  // one may be told before the room is shown
}

// --- Coming in

bool WaitingRoomScr::make() {
  // The window binds the parts of this screen and build() the common ones. If either template is
  // missing, show() gives up and tries again next time.
  if (!build(window.make(*this, Main::gI().panelGeneral.get()))) return false;
  btnNextRoom.SetActionOnClick([] {
    DanceService::gI().doQuickPlayArena();
    MsgPopup::gI().startWaiting();
    GGAnalyticsManager::LogEvent(GGAnalyticsManager::CATA_DANCE, GGAnalyticsManager::ACTION_NEXT_ROOM, "", 0);
  });
  return true;
}

void WaitingRoomScr::makeListMusic() {
  SongTable& songs = *GameData::gI().songs;
  // The choice goes into the shared table, so others who read listTopMusic get the same side. Its
  // first list is used; if there is none or it is empty, the whole table serves, last song first.
  songs.listTopMusic = Load::gI().isBeachMap ? songs.listBeachTopMusic : songs.listCityTopMusic;
  if (!songs.listTopMusic.empty() && !songs.listTopMusic.front().empty())
    listMusic = songs.listTopMusic.front();
  else
    listMusic.assign(songs.listMusicInfo.begin(), songs.listMusicInfo.end()), std::ranges::reverse(listMusic);
}

// Whatever the server says, there is a name for it.
static int8_t within(int value, size_t count) { return int8_t(std::clamp(value, 0, int(count) - 1)); }

void WaitingRoomScr::setModes(int style, int mode) {
  // InitUI() uses both as indexes, so they must lie within the names. With three names, 7 would
  // become 2 and -1 would become 0.
  InfoCurRoom.typeMode = within(style, danceStyles().size());
  InfoCurRoom.DanceMode = within(mode, danceModes().size());
}

void WaitingRoomScr::show() {
  if (!objScreen && !make()) return;
  setModes(InfoCurRoom.typeMode, InfoCurRoom.DanceMode);
  makeListMusic();
  // Starts as the full list, before the host's filter runs. The fallback for the song below takes
  // its first entry, or null if it is empty.
  listType = listMusic;
  if (isHost()) FilterMusicPopup::gI().doFilterListMusic();
  // The town and the beach dance to other songs.
  const auto isChosen = [this](const auto& each) { return musicSelected && each->ID == musicSelected->ID; };
  // A song kept from another room stays if this side has it too. Without any song nothing matches,
  // so the first one is taken here as well.
  if (std::ranges::none_of(listMusic, isChosen))
    musicSelected = listType.empty() ? nullptr : listType.front();
  if (selectedMap >= countOfStages()) selectedMap = 0;
  // Only after song and stage have been put right, so that the server gets what the screen will
  // show.
  if (isHost()) sendChoice(InfoCurRoom.DanceMode, InfoCurRoom.typeMode, newDoKho);
  WaitingRoom::show();
}

// Needs the built screen, and relies on setModes() and within() having kept the three indexes in
// range.
void WaitingRoomScr::InitUI() {
  txtRoomID->setText("P. " + std::to_string(InfoCurRoom.IDBoard));
  txtRoomName->setText(oneLine(InfoCurRoom.name));
  txtStyle->setText(danceStyles()[size_t(InfoCurRoom.typeMode)]);
  txtMode->setText(danceModes()[size_t(InfoCurRoom.DanceMode)]);
  txtLevel->setText(danceLevels()[size_t(newDoKho)]);
  txtMusic->SetText(musicSelected ? oneLine(musicSelected->name) : "");
  showButtons();
}

// --- Song, stage and mode

void WaitingRoomScr::sendChoice(int mode, int style, int level) const {
  // Without a song nothing is sent, not even a new stage. Mind the order: here the mode comes
  // first, for the service it comes last.
  if (musicSelected) DanceService::gI().doSelectedMusic(musicSelected->ID, selectedMap, style, level, mode);
}

// Takes over what the server has settled, for the host as well. A number that is not in listMusic
// leaves musicSelected and toldSong_ alone, while stage, level, style and mode are still set.
void WaitingRoomScr::onSelectedMusic(int16_t song, int stage, int style, int level, int mode) {
  own().isReady = false;  // until he says so again, or the server does
  const auto found = std::ranges::find(listMusic, song, [](const auto& each) { return each->ID; });
  if (found != listMusic.end()) {
    musicSelected = toldSong_ = *found;
    // Before a wedding party the song is only fetched. askDownloadMusic() would also report the
    // download and could make a watching guest a player.
    isBeforeParty() ? GameData::gI().songDownloads->DownloadMusic(toldSong_) : askDownloadMusic();
  }
  selectedMap = stage;
  newDoKho = within(level, danceLevels().size());
  setModes(style, mode);
  // Early news arrives from enter(), when the screen may not have been built; show() comes later.
  if (objScreen) InitUI();
  refeshStatusMirel();
}

// Needs a song; both callers have made sure of one. A guest who was watching asks to play, without
// a team, and is told as not ready, so that nobody counts on him while he loads.
void WaitingRoomScr::askDownloadMusic() {
  if (musicSelected->isDownload()) return changeStatusDownload(false);
  if (!isHost()) {
    if (!own().isPlay) DanceService::gI().changeStatusDance(true, -1);
    tellReady(false);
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
  // Looked at with every update. It ends if the song is gone, has arrived, or is no longer being
  // fetched, which covers a download that stopped halfway. changeStatusDownload() clears the flag,
  // so the end is reported once.
  if (own().isDownload && (!musicSelected || musicSelected->isDownload() || !musicSelected->isStartDownload))
    changeStatusDownload(false);
}

// --- Buttons

void WaitingRoomScr::showButtons() {
  if (!objScreen) return;
  WaitingRoom::showButtons();
  const bool host = isHost(), hasSong = musicSelected && musicSelected->isDownload();
  objMusicBox->setActive(musicSelected != nullptr);
  btnNextRoom.SetActive(InfoCurRoom.isArena());
  constexpr float kBesideInvite = -464, kBesideGuest = -344;
  // The button moves to stand beside the one that is visible: a host has the invite button, a
  // guest the one for watching.
  btnChangeTeam.button->rect().setAnchoredX(host ? kBesideInvite : kBesideGuest);
  // Covers the stage while the chosen song is missing; the text tells whether it is loading or
  // still has to be asked for.
  panelStage->setActive(musicSelected && !hasSong);
  txtStatus->setText(own().isDownload ? MyTT::dangtai : MyTT::BanMuonTaiBaiHat);
  showStage(*Sannhay, selectedMap);
}

// The checks go from what he must do himself to what can be done for him. With a missing song the
// first tap only starts the download, and a later one starts the match or says he is ready. The
// host's choice goes out before doStart(), so the server begins with what he sees.
void WaitingRoomScr::doplay_click() {
  if (isGroup() && own().team == -1) return InfoPopup::gI().startOK(MyTT::errorPickTeam);
  if (!musicSelected) return;
  if (isHost()) sendChoice(InfoCurRoom.DanceMode, InfoCurRoom.typeMode, newDoKho);
  if (!musicSelected->isDownload()) return askDownloadMusic();
  if (isHost()) return DanceService::gI().doStart();
  switchReady();
}

// Switches between playing and watching, in both cases without a team. The screen changes when the
// server's status arrives.
void WaitingRoomScr::doguest_click() { changeStatus(!own().isPlay, -1); }

void WaitingRoomScr::doSetting_click() { SeetingRoomScr::gI().show(); }

void WaitingRoomScr::doInviteFriend() {
  InviteFriendScr::gI().show();
  DanceService::gI().addPlayerToBoard();
}

void WaitingRoomScr::sendReady(bool isReady) { DanceService::gI().doReady(isReady); }

void WaitingRoomScr::changeStatus(bool plays, int team) { DanceService::gI().changeStatusDance(plays, team); }

// --- The match

void WaitingRoomScr::Start(DanceStart start) {
  // Judged by the song the server has named, not by one that show() may have picked itself. If
  // none was named, nothing is lacking.
  const bool lacksSong = toldSong_ && !toldSong_->isDownload();
  if (isBeforeParty()) {  // he still watches the ceremony, and all others would wait for him
    // Whoever lacks the song or is not among the dancers just goes on watching the ceremony. In an
    // ordinary room, lacking it means leaving, as the match cannot be played without it.
    if (lacksSong || std::ranges::count(start.idUser, Mirel::own()->ID) == 0) return;
    WeddingScr::gI().endWedding();
  }
  if (lacksSong) return BtnBack_Click();
  // Shared, because std::function needs something it can copy, and because the data can then be
  // moved out although the lambda's own captures are const. The choices are filled in once the
  // screen is black, so they are those of that moment.
  begin([this, start = std::make_shared<DanceStart>(std::move(start))] {
    start->danceMapIndex = selectedMap;
    start->waitMapIndex = InfoCurRoom.Type;
    start->DanceStyle = InfoCurRoom.typeMode;
    start->DanceMode = InfoCurRoom.DanceMode;
    start->level = newDoKho;
    start->isBeachMap = Load::gI().isBeachMap;
    DanceScr::gI().LoadDataDance(std::move(*start));
  });
}

// While somebody reads the results, the others may dance again.
bool WaitingRoomScr::isPlaying() const {
  // This decides in WaitingRoom whether news is played or dropped: once the results are in, what
  // is told no longer belongs to this match.
  const DanceMatch* const match = DanceScr::gI().match.get();
  return match && !match->isGetResult;
}

void WaitingRoomScr::endPlay() {
  if (DanceScr::running()) DanceScr::gI().clearAllData();
}

void WaitingRoomScr::beKickByHost() {
  WaitingRoom::beKickByHost();
  GGAnalyticsManager::LogEvent(GGAnalyticsManager::CATA_DANCE, GGAnalyticsManager::ACTION_KICK_OUT, "", 0);
}

// To the list of rooms, or from the arena to the square.
void WaitingRoomScr::leave() {
  // If leaveHall() has dealt with it, nothing else is sent. From an arena the way leads to the
  // beach or the square, which is why takeSide() must have kept the right side.
  if (leaveHall()) return;
  if (!InfoCurRoom.isArena()) return DanceService::gI().getListRoom();
  const TouchCheck touch;
  ParkService::gI().doJoin(Load::gI().isBeachMap ? maps::kBeach : maps::kSquare, -1, Vec3(0));
}

void WaitingRoomScr::update() {
  WaitingRoom::update();
  watchDownload();
}

static const Showcase showcase("WaitingRoomScr", [] {
  WaitingRoomScr& screen = WaitingRoomScr::gI();
  // The sample number and name would overwrite those of the room he is in.
  if (screen.isThere()) return;  // in a real one
  screen.InfoCurRoom.IDBoard = 12;
  screen.InfoCurRoom.name = "Dance fever";
  screen.show();
});
