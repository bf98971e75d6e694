/*
 * Brings together the server's table of song ids and versions, the client's own file and the
 * answers about songs. A new server table takes over the details whose information version is
 * unchanged and asks for what is still unknown; answers fill the records in place, and the own
 * file is saved. A finished download writes its files before it marks their versions. Throughout,
 * a sizeData of 0 means that a song's details are not known yet.
 */
#include "client/data/tables/SongTable.h"

#include <algorithm>

#include "client/base/Res.h"
#include "client/data/AssetVersions.h"
#include "client/data/DataDownloader.h"
#include "client/data/GameData.h"
#include "client/data/TableStore.h"
#include "client/data/tables/files.h"
#include "client/net/Cmd_Message.h"

namespace {

constexpr int8_t kAudio = 2, kInformation = 15, kLyrics = -15;

void announce(const MusicInfo& song) {
  AssetVersions& versions = *GameData::gI().versions;
  versions.SetNewVersion(kAudio, song.ID, song.version);
  versions.SetNewVersion(kInformation, song.ID, song.versionInfo);
}

template <class From>
void tell(MusicInfo& song, const From& from) {
  song.name = from.name;
  song.nameSinger = from.nameSinger;
  song.bmp = from.bmp;
  song.time = from.time;
  // A size of 0 must not replace a known one, or unknownSongs would list the song again.
  if (from.sizeData > 0) song.sizeData = from.sizeData;
}

}  // namespace

bool MusicInfo::isDownload() {
  // Only a yes is remembered. While the answer is no, each call checks again, so a later download
  // is noticed.
  if (!isDownloadMusic)
    isDownloadMusic = GameData::gI().versions->CheckVersion(kAudio, std::to_string(ID), false);
  return isDownloadMusic;
}

void SongTable::File::publish() {
  SongTable& table = *GameData::gI().songs;
  Records<&MusicInfo::ID> fresh;
  for (const Song& row : songs) {
    MusicInfo song(row.ID);
    song.version = row.version;
    song.versionInfo = row.versionInfo;
    const auto known = table.getMusicInfo(row.ID);
    // Details are reused only for the same information version: known with 3 and listed with 4, a
    // song starts without them. This has to happen before replace, which drops the old list.
    if (known && known->versionInfo == row.versionInfo) tell(song, *known);
    fresh.add(std::move(song));
  }
  table.listBasicMusic.insert(table.listBasicMusic.end(), basic.begin(), basic.end());
  table.replace(std::move(fresh), GameData::gI().tables->announcedVersion(TableId::Songs));

  // The file is written once all songs are known.
  if (!table.askForUnknown()) table.saveMusicInfo();
}

void SongTable::OwnFile::publish() {
  GameData& data = GameData::gI();
  Records<&MusicInfo::ID> fresh;
  for (MusicInfo& song : songs) fresh.add(std::move(song));
  // The own file counts as the installed version, whereas the server's table counts as the
  // announced one.
  data.songs->replace(std::move(fresh), data.tables->installedVersion(TableId::Songs));
  // Publishing the server's table is what asks for missing details, so it is requested again if
  // some were saved unknown.
  if (!data.songs->unknownSongs().empty()) data.tables->request(TableId::Songs);
}

// The list and its version change together, because saveMusicInfo stores both.
void SongTable::replace(Records<&MusicInfo::ID> songs, int16_t version) {
  listMusicInfo = std::move(songs);
  version_ = version;
  for (const auto& song : listMusicInfo) announce(*song);
}

std::vector<int16_t> SongTable::unknownSongs() const {
  std::vector<int16_t> unknown;
  for (const auto& song : listMusicInfo)
    if (song->sizeData == 0) unknown.push_back(song->ID);
  return unknown;
}

// One request covers all unknown songs. If it returns true, publish leaves the saving to the
// methods that take the answers.
bool SongTable::askForUnknown() const {
  const std::vector<int16_t> unknown = unknownSongs();
  if (!unknown.empty()) DataDownloader::music().GetMusicData(Cmd_Message::DATA_TYPE_LIST_MUSIC_INFO, unknown);
  return !unknown.empty();
}

void SongTable::saveMusicInfo() const {
  if (version_ == -1 && listMusicInfo.empty()) return;  // no table has been read yet
  OwnFile file;
  for (const auto& song : listMusicInfo) file.songs.push_back(*song);
  GameData::gI().tables->save(TableId::Songs, version_, writeTable(file));
}

void SongTable::onListMusicnfo(BytesView answers) {
  // An answer about a song that is not in the list is dropped. The file is written once, after the
  // whole batch.
  for (const Answer& answer : readTable<std::vector<Answer>>(answers))
    if (const auto song = getMusicInfo(answer.ID)) tell(*song, answer);
  saveMusicInfo();
}

void SongTable::onMusicInfo(const Answer& answer) {
  if (const auto song = getMusicInfo(answer.ID)) tell(*song, answer);
  saveMusicInfo();
}

// The arguments are taken by value because the coroutine goes on after the caller's own may be
// gone.
engine::Task SongTable::onMusicData(Answer answer, Bytes arrMusic, Bytes arrLyric) {
  AssetVersions& versions = *GameData::gI().versions;
  const std::string id = std::to_string(answer.ID);
  auto song = getMusicInfo(answer.ID);
  if (!song) {
    song = listMusicInfo.add(MusicInfo(answer.ID));
    // These versions come from the store, so that the saved row has them although no table listed
    // the song.
    song->version = versions.GetVersion(kAudio, id);
    song->versionInfo = versions.GetVersion(kInformation, id);
  }
  tell(*song, answer);
  // The top lists may hold records of their own, so the song is updated there too, in the first
  // list of each place.
  for (const auto* top : {&listCityTopMusic, &listBeachTopMusic}) {
    if (top->empty()) continue;
    const auto shown = std::ranges::find(top->front(), answer.ID, &MusicInfo::ID);
    if (shown != top->front().end()) tell(**shown, answer);
  }

  // The files come before the notes that they are there.
  const auto music = std::make_shared<const Bytes>(std::move(arrMusic));
  // The audio is shared, so copying this function does not copy it.
  const auto write = [id, music, lyrics = arrLyric.empty() ? Bytes{0} : arrLyric] {  // one byte: it has none
    // Without new audio an earlier file stays, and the check below can still find it.
    if (!music->empty()) Res::WriteData(id, kAudio, *music);
    Res::WriteData(id, kLyrics, lyrics);
  };
  // The list may be replaced during this wait; the shared pointer keeps the song's record alive.
  co_await engine::inBackground(write);
  const bool isPlayable = Res::CheckData(id, kAudio);
  song->percentDownload = isPlayable;
  // The details have come even if there is no audio, so their version is marked in either case.
  versions.UpdateVersion(kInformation, id);
  if (isPlayable) versions.UpdateVersion(kAudio, id);
  saveMusicInfo();
}

void SongTable::setNewMusicDownload(int16_t IDmusic) {
  if (const auto song = getMusicInfo(IDmusic)) song->isNewMusic = true;
}

// Undoes the marker of onMusicData: a single byte gives no lyrics, just as a missing file does.
std::optional<Bytes> SongTable::getDataLyric(int16_t id) {
  auto lyrics = Res::ReadData(std::to_string(id), kLyrics);
  if (lyrics && lyrics->size() <= 1) lyrics.reset();
  return lyrics;
}
