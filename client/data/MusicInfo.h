#pragma once
#include <cstdint>
#include <string>
#include <vector>

// One song. What the table does not tell about it comes with an answer of its own.
struct MusicInfo {
  static constexpr int8_t NORMAL = 0, HOT = 1, NEW = 2, XP = 3, GOLD = 4;

  explicit MusicInfo(int16_t id = 0) : ID(id) {}

  // Its audio lies on the device in the announced version. A yes is kept.
  bool isDownload();

  int16_t ID;
  int16_t version = -1, versionInfo = -1;  // announced: of the audio, and of what is told about it
  std::string name, nameSinger;
  int16_t bmp = 0;       // beats a minute
  int16_t time = 0;      // seconds
  int32_t sizeData = 0;  // of the audio, in bytes; 0: nothing is known about the song yet

  bool isDownloadMusic = false, isStartDownload = false, isNewMusic = false;
  float percentDownload = 0;  // 0..1

  int8_t typeEvent = NORMAL;  // its label in the lists
  std::string infoEvent;
  std::string nameSingerConvert, nameSongConvert;  // without accents, for the search
  std::vector<int8_t> idFilter;                    // the categories it belongs to
};
