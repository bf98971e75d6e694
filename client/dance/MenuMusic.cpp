/*
 * Decides which of the player's own songs plays next and keeps the favourites, the chosen list and
 * the order between runs. The NextSong moment leads to playNextMusic, which takes a place in the
 * current list and hands its song to BackgroundMusic through play. That list is a copy of the
 * downloads or the favourites, and both the panels and the playing work from it. The places kept
 * for playing are plain indexes into this copy, so a change of list has to drop the shuffled ones
 * or rely on the range check in playNextMusic.
 */
#include "client/dance/MenuMusic.h"

#include <algorithm>
#include <numeric>

#include "client/base/RMS.h"
#include "client/base/myReader.h"
#include "client/base/myWriter.h"
#include "client/data/GameData.h"
#include "client/data/SongDownloads.h"
#include "client/shell/Moment.h"
#include "client/shell/endTap.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/display/MusicPanel.h"
#include "engine/core/Clock.h"
#include "engine/core/log.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/Theme.h"

using namespace engine;

static constexpr const char* kRecord = "W3DPlaylist";
static constexpr int kLastOwn = 4999;  // songs above are not for listening

static const At next(Moment::NextSong, [] { MenuMusic::gI().playNextMusic(); });

MenuMusic::MenuMusic() {
  IDmenu = 4;
  // The record comes first: getListMusic picks the favourites by the IDs read here and the list by
  // the stored type.
  guarded("the favourite songs", [this] { loadData(); });
  getListMusic();
}

// --- The lists

void MenuMusic::getListMusic() {
  constexpr size_t kFromEnd = 3;
  listMusicDownload.clear();
  listMusicFavorites.clear();
  listRandomMusic_.clear();
  const auto& all = GameData::gI().songs->listMusicInfo;
  // The test comes before the decrement, so the unsigned index stops after 0 instead of wrapping.
  // Going backwards puts the later songs of the catalogue first.
  for (size_t i = all.size(); i-- > 0;) {
    if (all[i]->ID > kLastOwn || !all[i]->isDownload()) continue;
    listMusicDownload.push_back(all[i]);
    if (isMusicFavorites(all[i]->ID)) listMusicFavorites.push_back(all[i]);
  }
  // Favourites of which none is downloaded fall back to the downloads. The changed type isn't
  // written here, so the record keeps the old one until the next saveData.
  if (typeListSong == TYPE_FAVORITES && !listMusicFavorites.empty()) return setInfo(listMusicFavorites);
  typeListSong = TYPE_DOWNLOAD;
  // The first song of a new player: it comes when it is to play.
  if (listMusicDownload.empty() && all.size() >= kFromEnd)
    listMusicDownload.push_back(all[all.size() - kFromEnd]);
  setInfo(listMusicDownload);
}

void MenuMusic::addMusicDownload(const std::shared_ptr<MusicInfo>& song) {
  if (!song || song->ID > kLastOwn || !song->isDownload()) return;
  const auto known = std::ranges::find(listMusicDownload, song->ID, &MusicInfo::ID);
  // The song may be listed already, because getListMusic can put one in before it is downloaded.
  // New ones go to the end, which keeps the places in listRandomMusic_ valid.
  if (known == listMusicDownload.end()) listMusicDownload.push_back(song);
  if (typeListSong == TYPE_DOWNLOAD) {
    list = listMusicDownload;
    // Not setInfo, which would scroll the panels back to the top.
    InitUI();
  }
  fetchAnother();
}

// One at a time, so that a song that somebody wants to dance to doesn't wait long for its turn.
void MenuMusic::fetchAnother() {
  constexpr size_t kEnough = 5;
  SongDownloads& downloads = *GameData::gI().songDownloads;
  const bool hasFirst = !listMusicDownload.empty() && listMusicDownload.front()->isDownload();
  if (!hasFirst || listMusicDownload.size() >= kEnough || !downloads.listMusicDownload.empty()) return;
  SongTable::List missing;
  for (const auto& song : GameData::gI().songs->listMusicInfo)
    if (song->ID <= kLastOwn && !song->isDownload()) missing.push_back(song);
  // The counter moves on with each request: with three songs missing, asked_ 4 picks place 1 and
  // the next request place 2.
  if (!missing.empty()) downloads.DownloadMusic(missing[asked_++ % missing.size()]);
}

bool MenuMusic::isMusicFavorites(int16_t ID) const {
  return std::ranges::find(listIDFavorites, ID) != listIDFavorites.end();
}

void MenuMusic::addRemoveMusicFavorites(int16_t ID) {
  // A removed ID means that the song was a favourite, so the same call switches it on and off.
  // Removing needs neither the catalogue nor the file.
  if (std::erase(listIDFavorites, ID) > 0) {
    // The list on show is a copy and isn't touched, so the row stays until setInfo runs again.
    std::erase_if(listMusicFavorites, [&](const auto& each) { return each->ID == ID; });
    return saveData();
  }
  const auto song = GameData::gI().songs->getMusicInfo(ID);
  if (!song || ID > kLastOwn || !song->isDownload()) return;
  listIDFavorites.push_back(ID);
  listMusicFavorites.push_back(song);
  saveData();
}

// --- The panel

void MenuMusic::show() {
  setInfo(typeListSong == TYPE_FAVORITES ? listMusicFavorites : listMusicDownload);
  MusicPanel::SetRectPanelMusic(false);
  MenuMain::show();
}

void MenuMusic::closeMusic() {
  endTap();
  MusicPanel::SetRectPanelMusic(true);
}

void MenuMusic::setInfo(const SongTable::List& songs) {
  list = songs;
  InitUI();
  MusicPanel::each([](MusicPanel& panel) { panel.Songs->scrollToRow(0); });
}

void MenuMusic::InitUI() {
  MusicPanel::each([this](MusicPanel& panel) {
    panel.BgPanelSong.SetActionOnClick([this] { closeMusic(); });
    // SetActiveUI shows one button of each pair at a time, so both can carry the same toggle.
    for (MyButton* each : {&panel.BtnFavorites, &panel.BtnUnFavorites})
      each->SetActionOnClick([this] { BtnFavorites_Click(); });
    for (MyButton* each : {&panel.BtnRandom, &panel.BtnUnRandom})
      each->SetActionOnClick([this] { BtnRandom_Click(); });
    panel.Songs->show(list, &MusicInfo::ID,
                      [this](Object& row, const std::shared_ptr<MusicInfo>& song) { fill(row, *song); });
    SetActiveUI(panel);
  });
}

void MenuMusic::SetActiveUI(MusicPanel& panel) const {
  panel.BtnFavorites.SetActive(typeListSong == TYPE_FAVORITES);
  panel.BtnUnFavorites.SetActive(typeListSong != TYPE_FAVORITES);
  panel.BtnRandom.SetActive(typePlayStyle == 1);
  panel.BtnUnRandom.SetActive(typePlayStyle != 1);
}

// Rows are reused for other songs, so everything is set for both cases, and the handlers keep the
// song's ID instead of its place.
void MenuMusic::fill(Object& row, const MusicInfo& shown) {
  constexpr Color kQuiet{0.71f, 0.69f, 0.82f, 1};
  const int16_t song = shown.ID;
  Label& title = row.find("Text")->need<Label>();
  title.setText(oneLine(shown.name));
  const bool isPlaying = song == BackgroundMusic::gI().idMusic;
  row.need<Picture>().setStyle(isPlaying ? "tab.selected" : "button.plain");
  title.setOwnColor(isPlaying ? theme::kPaper : theme::kInk);
  row.find("BtnStar/NoStar")->need<Picture>().setColor(isPlaying ? theme::kPaper : kQuiet);
  Object& star = *row.find("BtnStar/Star");
  star.setActive(isMusicFavorites(song));
  row.need<Button>().setOnClick([this, song] { BtnPlaySong_Click(song); });
  row.find("BtnStar")->need<Button>().setOnClick([this, song, star = Ref(star)] {
    addRemoveMusicFavorites(song);
    if (star) star->setActive(!star->activeSelf());
  });
}

void MenuMusic::BtnFavorites_Click() {
  typeListSong = typeListSong == TYPE_FAVORITES ? TYPE_DOWNLOAD : TYPE_FAVORITES;
  // These places were drawn for the other list.
  listRandomMusic_.clear();
  setInfo(typeListSong == TYPE_FAVORITES ? listMusicFavorites : listMusicDownload);
  saveData();
}

void MenuMusic::BtnRandom_Click() {
  // Whatever isn't 1 plays in order, also an unexpected number from the record, and turns to 1
  // here.
  typePlayStyle = typePlayStyle == 1 ? 0 : 1;
  listRandomMusic_.clear();
  MusicPanel::each([this](MusicPanel& panel) { SetActiveUI(panel); });
  saveData();
}

// --- Playing

void MenuMusic::play(int16_t song) {
  BackgroundMusic& music = BackgroundMusic::gI();
  // Set before the refresh below, since fill marks the row whose ID equals idMusic.
  music.idMusic = song;
  music.doActionMusic(BackgroundMusic::LOAD);
  MusicPanel::each([](MusicPanel& panel) { panel.Songs->refresh(); });
}

void MenuMusic::BtnPlaySong_Click(int16_t song) {
  // Playing in order goes on behind the tapped song. One that isn't in the list gives a place past
  // the end, which playNextMusic turns into 0.
  indexPlayMusic_ = int(std::ranges::find(list, song, &MusicInfo::ID) - list.begin()) + 1;
  play(song);
}

void MenuMusic::playNextMusic() {
  fetchAnother();
  if (list.empty()) return;
  if (typePlayStyle == 1) {
    if (listRandomMusic_.empty()) randomListMusic();
    indexPlayMusic_ = listRandomMusic_.back();
    listRandomMusic_.pop_back();
  }
  // Catches the end of the list, and places that were kept while the list became shorter. In a
  // list of three, place 3 starts again at 0.
  if (indexPlayMusic_ >= int(list.size())) indexPlayMusic_ = 0;
  const int16_t song = list[size_t(indexPlayMusic_)]->ID;
  if (typePlayStyle != 1) ++indexPlayMusic_;
  play(song);
}

void MenuMusic::randomListMusic() {
  listRandomMusic_.resize(list.size());
  std::iota(listRandomMusic_.begin(), listRandomMusic_.end(), 0);
  // Each pass settles place left - 1 by swapping it with a drawn one, so every song gets one turn
  // before the next shuffle.
  for (int left = int(list.size()); left > 1; --left)
    std::swap(listRandomMusic_[size_t(left - 1)], listRandomMusic_[size_t(gameClock().random(0, left))]);
}

// --- What the next run finds: the favourites, the list and the order

void MenuMusic::loadData() {
  // Without a record the defaults of the fields stay. The reads must match the order and widths in
  // saveData: a count, that many IDs, then one byte each for list and order.
  const auto record = RMS::loadRMS(kRecord);
  if (!record) return;
  myReader in(*record);
  for (int left = in.ReadShort(); left > 0; --left) listIDFavorites.push_back(in.ReadShort());
  typeListSong = in.ReadSByte();
  typePlayStyle = in.ReadSByte();
}

void MenuMusic::saveData() const {
  myWriter out;
  out.writeShort(int(listIDFavorites.size()));
  for (const int16_t id : listIDFavorites) out.writeShort(id);
  out.writeByte(typeListSong);
  out.writeByte(typePlayStyle);
  RMS::saveRMS(kRecord, out.getData());
}
