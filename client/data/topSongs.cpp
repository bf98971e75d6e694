// The lists of the songs that players like, and the categories in which all songs are found.
#include "client/data/GameData.h"
#include "client/data/ResGame.h"
#include "client/data/kinds.h"
#include "client/data/tables/SongTable.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"

namespace {

// The constructor takes in the whole message and apply() then changes the catalogue, so a message
// that fails while it is read changes nothing.
struct TopSongs {
  struct Song {
    int16_t id;
    int8_t typeEvent;
    std::string infoEvent;
  };
  struct Top {
    std::string title;
    std::vector<Song> songs;
  };

  explicit TopSongs(myReader& in) : kind(in.ReadSByte()) {
    // The three parts follow each other without marks, so each count must be used up exactly.
    // Counts of one byte go up to 255; a short of 0 or less reads nothing.
    for (int count = in.ReadByte(); count > 0; --count) readTop(in);
    for (int count = in.ReadByte(); count > 0; --count) readGroup(in);
    for (int count = in.ReadShort(); count > 0; --count) {
      auto& [song, filters] = categories.emplace_back(in.ReadShort(), std::vector<int8_t>());
      for (int left = in.ReadByte(); left > 0; --left) filters.push_back(in.ReadSByte());
    }
  }
  void readTop(myReader& in) {
    Top& top = tops.emplace_back(Top{in.ReadUTF(), {}});
    for (int count = in.ReadShort(); count > 0; --count) {
      const int16_t id = in.ReadShort();
      const int8_t event = in.ReadSByte();
      top.songs.push_back({id, event, in.ReadUTF()});
    }
  }
  void readGroup(myReader& in) {
    TypeMusic& group = groups.emplace_back();
    group.idGroup = in.ReadSByte();
    group.idImgGroup = in.ReadShort();
    group.nameGroup = in.ReadUTF();
    for (int count = in.ReadByte(); count > 0; --count) {
      TypeMusicFilter& filter = group.listFilter.emplace_back();
      filter.type = in.ReadSByte();
      filter.idImgType = in.ReadShort();
      filter.nameType = in.ReadUTF();
    }
  }

  // Copies instead of moving, which leaves the message as it was. Groups and categories are taken
  // for every kind, the lists only for kinds 0 and 1.
  void apply() const {
    SongTable& table = *GameData::gI().songs;
    std::vector<SongTable::List> lists;
    std::vector<std::string> titles;
    for (const Top& top : tops) {
      titles.push_back(top.title);
      SongTable::List& list = lists.emplace_back();
      for (const Song& each : top.songs) list.push_back(tell(table, each));
    }
    table.listTypeMusic = groups;
    // Filters are set only on songs that the catalogue has; others are skipped.
    for (auto& [id, filters] : categories)
      if (const auto song = table.getMusicInfo(id)) song->idFilter = filters;
    // The comma joins both assignments under the one condition, so lists and titles change
    // together and keep the same indices.
    if (kind == 0) table.listCityTopMusic = lists, table.nameCityTopMusic = titles;
    if (kind == 1) table.listBeachTopMusic = lists, table.nameBeachTopMusic = titles;
  }
  // A list may name songs that the catalogue does not know.
  static std::shared_ptr<MusicInfo> tell(const SongTable& table, const Song& from) {
    // A known song is the catalogue's own object, so its event shows wherever that song is held.
    // For an unknown one a new object with only its ID stands in this list, and isn't added to the
    // catalogue.
    auto song = table.getMusicInfo(from.id);
    if (!song) song = std::make_shared<MusicInfo>(from.id);
    song->typeEvent = from.typeEvent;
    song->infoEvent = from.infoEvent;
    // Derived from the names, so they must be made again whenever those change.
    song->nameSingerConvert = ResGame::ConvertVN(song->nameSinger);
    song->nameSongConvert = ResGame::ConvertVN(song->name);
    return song;
  }

  int8_t kind;
  std::vector<Top> tops;
  std::vector<TypeMusic> groups;
  std::vector<std::pair<int16_t, std::vector<int8_t>>> categories;
};

// A short count, then that many IDs, which apply() hands on one by one.
struct NewSongs {
  explicit NewSongs(myReader& in) {
    for (int count = in.ReadShort(); count > 0; --count) ids.push_back(in.ReadShort());
  }
  void apply() const {
    for (int16_t id : ids) GameData::gI().songs->setNewMusicDownload(id);
  }
  std::vector<int16_t> ids;
};

// Both messages come under one command; the row with songKinds::New is for the new songs.
const GlobalMessageHandler::Rows rows{
    {Cmd_Message::TOP_MUSIC, reads<TopSongs>},
    {Cmd_Message::TOP_MUSIC, songKinds::New, reads<NewSongs>},
};

}  // namespace
