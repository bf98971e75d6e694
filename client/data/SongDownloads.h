#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <vector>

#include "client/base/Bytes.h"
#include "client/data/MusicInfo.h"

// Songs that players want, one after another: each with its beat map, and the dances that this names.
class SongDownloads {
 public:
  using Song = std::shared_ptr<MusicInfo>;

  void DownloadMusic(Song song);  // unless it is there or on its way
  void onDataAnimMusicDownload(int16_t idMusic, BytesView beatMap);
  void leave(int16_t idMusic);  // it is there, or cannot be had
  void update();                // each physics step
  void clear();

  std::vector<Song> listMusicDownload;  // the first one is under way
  float waitDownloadMusic = 0;          // seconds until its turn is over, unless more comes in

 private:
  void start();

  int64_t received_ = 0;                  // bytes on the connection by now
  int64_t dlSize_ = 0, dlSizeCount_ = 0;  // what the first song takes, and what has come of it
};
