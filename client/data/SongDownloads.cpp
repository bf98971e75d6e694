/*
 * Fetches the wanted songs one at a time over the music connection. The song at the front of the
 * list is the one under way: its beat map is asked for first, and when that comes, the missing
 * dance clips and the audio are asked for. Once a song leaves the front, the next one starts. The
 * regular step counts incoming bytes, which both drive the progress shown and keep a slow song
 * from losing its turn.
 */
#include "client/data/SongDownloads.h"

#include <algorithm>

#include "client/data/DataDownloader.h"
#include "client/data/GameData.h"
#include "client/data/tables/AnimTable.h"
#include "client/match/DanceScr.h"
#include "client/match/ReadData.h"
#include "client/net/Cmd_Message.h"
#include "client/net/Session.h"
#include "client/shell/Moment.h"
#include "engine/core/Loop.h"

static constexpr int8_t kAudio = Cmd_Message::DATA_TYPE_MUSIC, kClips = Cmd_Message::DATA_TYPE_ANIM_NEW,
                        kBeatMap = Cmd_Message::DATA_TYPE_ANIM_FOR_MUSIC;
static constexpr float kPatience = 3;

static const At step(Moment::StepCatalogue, [] { GameData::gI().songDownloads->update(); });

void SongDownloads::DownloadMusic(Song song) {
  if (song->isDownload() || song->isStartDownload) return;
  song->isStartDownload = true;
  listMusicDownload.push_back(std::move(song));
  // With more than one on the list, the front one is already being fetched, and leave() starts the
  // next.
  if (listMusicDownload.size() == 1) start();
}

void SongDownloads::start() {
  if (listMusicDownload.empty()) return;
  dlSize_ = dlSizeCount_ = 0;
  waitDownloadMusic = kPatience;
  DataDownloader::music().Download(kBeatMap, std::to_string(listMusicDownload.front()->ID));
}

void SongDownloads::onDataAnimMusicDownload(int16_t idMusic, BytesView beatMap) {
  if (listMusicDownload.empty() || listMusicDownload.front()->ID != idMusic) return;
  if (DanceScr::isStartDance()) return leave(idMusic);  // a match needs the line
  DataDownloader& music = DataDownloader::music();
  int64_t size = listMusicDownload.front()->sizeData;
  // A dance has a clip for each gender: number 12 becomes g@12 and b@12. Clips that are already
  // here are not asked for and add nothing to the size.
  for (int16_t id : ReadData::getListAnimDance(beatMap))
    for (const char* gender : {"g@", "b@"}) {
      const std::string name = gender + std::to_string(id);
      if (AnimTable::isAnimDownload(name, kClips)) continue;
      if (const auto archive = GameData::gI().anims->getAnimInfo(name)) size += archive->sizeData;
      music.Download(kClips, name);
    }
  music.Download(kAudio, std::to_string(idMusic));
  dlSize_ = size;
  dlSizeCount_ = 0;
}

void SongDownloads::leave(int16_t idMusic) {
  const auto found = std::ranges::find(listMusicDownload, idMusic, &MusicInfo::ID);
  if (found == listMusicDownload.end()) return;
  // Keeps the song alive past the erase, which also makes the iterator invalid.
  const Song song = *found;
  const bool wasFirst = found == listMusicDownload.begin();
  listMusicDownload.erase(found);
  song->percentDownload = song->isDownload();
  if (!song->isDownload()) song->isStartDownload = false;
  if (wasFirst) start();
}

void SongDownloads::update() {
  // Noted even while the list is empty, so that earlier bytes are not credited to the next song.
  const int64_t received = DataDownloader::music().received(), fresh = received - received_;
  received_ = received;
  if (Session::Music().connected != 2) waitDownloadMusic = kPatience;  // the next line is asked again
  if (listMusicDownload.empty() || Session::Music().connected != 2) return;
  const Song song = listMusicDownload.front();
  if (fresh == 0) {
    waitDownloadMusic -= engine::kStepSeconds;
    if (waitDownloadMusic < 0) leave(song->ID);
    return;
  }
  waitDownloadMusic = kPatience;
  dlSizeCount_ += fresh;
  // The size is 0 until the beat map has come, and there is no share to work out before that.
  if (dlSize_) song->percentDownload = float(dlSizeCount_) / float(dlSize_);
}

void SongDownloads::clear() {
  for (const Song& song : listMusicDownload) song->isStartDownload = false;
  listMusicDownload.clear();
}
