#pragma once
#include <optional>

#include "client/base/Bytes.h"
#include "client/data/MusicInfo.h"
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

namespace engine {
class Task;
}

struct TypeMusicFilter {
  int8_t type = 0;
  int16_t idImgType = 0;
  std::string nameType;
};
struct TypeMusic {  // a group of songs and its categories
  int8_t idGroup = 0;
  int16_t idImgGroup = 0;
  std::string nameGroup;
  std::vector<TypeMusicFilter> listFilter;
};

// The songs. The server's table says which there are; what is known about each comes in answers of its own,
// and the client keeps both in one file.
class SongTable {
 public:
  using List = std::vector<std::shared_ptr<MusicInfo>>;
  struct Answer {  // what the server tells about a song; nothing if the id is -1
    int16_t ID = -1;
    std::string name, nameSinger;
    int16_t bmp = 0, time = 0;
    int32_t sizeData = 0;
    static void columns(auto& file, auto& answer) {
      file(answer.ID);
      if (answer.ID != -1) file(answer.name, answer.nameSinger, answer.bmp, answer.time, answer.sizeData);
    }
  };

  std::shared_ptr<MusicInfo> getMusicInfo(int16_t id) const { return listMusicInfo.find(id); }
  void setNewMusicDownload(int16_t IDmusic);
  static std::optional<Bytes> getDataLyric(int16_t id);

  // Songs that are in the list take what is told about them; the file is written.
  void onListMusicnfo(BytesView answers);
  void onMusicInfo(const Answer& answer);
  // A song has come; it can be played when the task ends, unless there is no audio.
  engine::Task onMusicData(Answer answer, Bytes arrMusic, Bytes arrLyric);
  void saveMusicInfo() const;
  bool askForUnknown() const;  // false when there is nothing to ask

  Records<&MusicInfo::ID> listMusicInfo;
  std::vector<int16_t> listBasicMusic;

  // The top lists of the town and of the beach, their titles, and which of the two is shown.
  std::vector<List> listCityTopMusic, listBeachTopMusic, listTopMusic;
  std::vector<std::string> nameCityTopMusic, nameBeachTopMusic;
  std::vector<TypeMusic> listTypeMusic;

  struct File {  // the server's
    struct Song {
      int16_t ID = 0, version = 0, versionInfo = 0;
      static void columns(auto& file, auto& song) { file(song.ID, song.version, song.versionInfo); }
    };
    std::vector<Song> songs;
    std::vector<int16_t> basic;

    static void columns(auto& file, auto& table) { file(table.songs, table.basic); }
    void publish();
  };
  struct OwnFile {
    std::vector<MusicInfo> songs;

    static void columns(auto& file, auto& table) {
      file(counted<int16_t>(table.songs, [](auto& file, auto& song) {
        file(trimmed(song.name), trimmed(song.nameSinger), song.bmp, song.time, song.ID, song.version,
             song.versionInfo, song.sizeData);
      }));
    }
    void publish();
  };

 private:
  void replace(Records<&MusicInfo::ID> songs, int16_t version);
  std::vector<int16_t> unknownSongs() const;

  int16_t version_ = -1;  // of the server's table that the list is made from
};
