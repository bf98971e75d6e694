// What the server answers on the data and music connections.
#include "client/dance/MenuMusic.h"
#include "client/data/AssetFile.h"
#include "client/data/AssetManager.h"
#include "client/data/DataDownloader.h"
#include "client/data/GameData.h"
#include "client/data/LoginDownloads.h"
#include "client/data/SongDownloads.h"
#include "client/data/TableStore.h"
#include "client/data/kinds.h"
#include "client/data/tables/SongTable.h"
#include "client/data/tables/files.h"
#include "client/match/DanceScr.h"
#include "client/net/GlobalLogicHandler.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/Task.h"

namespace {

using Cmd = Cmd_Message;

struct Handler {
  explicit Handler(myReader& in) : kind(in.ReadSByte()) {}
  void apply() const { GlobalLogicHandler::gI().onHandler(kind); }
  int8_t kind;
};

// --- Tables

struct Versions {
  // Reads to the end of the message, as no count comes first. An odd byte at the end is left over:
  // 5 bytes give 2 versions.
  explicit Versions(myReader& in) {
    while (in.available() >= sizeof(int16_t)) all.push_back(in.ReadShort());
  }
  void apply() const { GameData::gI().loginDownloads->onCheckVersionData(all); }
  std::vector<int16_t> all;
};

// Takes all that is left of the message as the table, so whatever stands before it must have been
// read by then.
void install(Message& message, int8_t type) {
  GameData::gI().tables->install(message.command, type, message.r.ReadBytes(int64_t(message.r.available())));
}
void parts(Message& message) { install(message, TableInfo::kNoType); }
// The type is read as an argument, before install() takes the rest, so it does not end up in the
// table's bytes.
void anyTable(Message& message) { install(message, message.r.ReadSByte()); }
// The row already names the type, so it comes in as a template argument and not from the message.
template <int8_t type>
void homeTable(Message& message) {
  install(message, type);
}

// --- Assets

struct AssetList {
  // Each group is its kind, a count and that many numbers; the last group has no kind byte. One
  // group of kind 5 with 10 and 11, followed by a count of 1 and the number 7, gives two objects
  // of kind 5 and one of kind 1.
  explicit AssetList(myReader& in) {
    for (int groups = in.ReadByte(); groups > 0; --groups) addGroup(in, in.ReadSByte());
    addGroup(in, 1);  // what can be worn
  }
  void addGroup(myReader& in, int8_t kind) {
    for (int count = in.ReadShort(); count > 0; --count)
      all.push_back({.type = kind, .ID = std::to_string(in.ReadShort())});
  }
  void apply() { GameData::gI().loginDownloads->onAssetList(std::move(all)); }
  std::vector<DownloadObject> all;
};

struct TotalSize {
  explicit TotalSize(myReader& in) : bytes(in.ReadInt()) {}
  void apply() const { MsgPopup::gI().setDownloadSize(bytes); }
  int32_t bytes;
};

struct Asset : AssetFile {
  using AssetFile::AssetFile;
  void apply() { engine::run(AssetManager::gI().OnPartData(kind, std::move(id), std::move(data))); }
};

// The kind must be read first, since it decides whether a name or a number follows. The order of
// the fields below ensures that, as members are initialised in the order of their declaration.
struct Missing {
  explicit Missing(myReader& in)
      : kind(in.ReadSByte()), id(AssetFile::isNamed(kind) ? in.ReadUTF() : std::to_string(in.ReadShort())) {}
  void apply() const {
    // Without its audio or beat map a song cannot be finished, so it gives up its place in the
    // queue at once instead of waiting for the time to run out.
    if (kind == Cmd::DATA_TYPE_MUSIC || kind == Cmd::DATA_TYPE_ANIM_FOR_MUSIC)
      GameData::gI().songDownloads->leave(int16_t(std::stoi(id)));
    AssetManager::gI().notAvailable(kind, id);
  }
  int8_t kind;
  std::string id;
};

// How characters stand and move: the same bytes as on the game connection, where their reader is.
void passToGame(Message& message) {
  // A new message over all the bytes lets the other reader begin at the front, whatever has been
  // read of this one.
  const BytesView all = message.r.getData();
  Message whole(message.command, Bytes(all.begin(), all.end()));
  GlobalMessageHandler::gI().onMessage(whole);
}

// --- Songs

// They may stand on the list of what is needed before it.
void tellLogin(int8_t kind, int16_t song) {
  GameData::gI().loginDownloads->checkListDownload(kind, std::to_string(song));
}

// The parameters are taken by value, because the coroutine goes on after the message is gone. The
// song is handed to the song table first and announced afterwards: leave() checks whether it is
// downloaded, and the last line looks it up in that table.
engine::Task keep(SongTable::Answer about, Bytes audio, Bytes lyrics) {
  // Copied now, as about is moved away in the next statement.
  const int16_t id = about.ID;
  co_await GameData::gI().songs->onMusicData(std::move(about), std::move(audio), std::move(lyrics));
  AssetManager::gI().arrived(Cmd::DATA_TYPE_MUSIC, std::to_string(id));
  tellLogin(Cmd::DATA_TYPE_MUSIC, id);
  GameData::gI().songDownloads->leave(id);
  DanceScr::downloadMusicComplete(id);
  MenuMusic::gI().addMusicDownload(GameData::gI().songs->getMusicInfo(id));
}

struct Song {
  // The reads follow the order in the message, where the size comes last, behind the audio and the
  // lyrics.
  explicit Song(myReader& in) {
    about.ID = in.ReadShort();
    about.name = in.ReadUTF();
    about.nameSinger = in.ReadUTF();
    about.bmp = in.ReadShort();
    about.time = in.ReadShort();
    audio = AssetFile::whole(in);
    lyrics = AssetFile::whole(in);
    about.sizeData = in.ReadInt();
  }
  void apply() { engine::run(keep(std::move(about), std::move(audio), std::move(lyrics))); }
  SongTable::Answer about;
  Bytes audio, lyrics;
};

// Parsed right here, while AboutSongs below keeps the raw bytes and leaves the reading to the song
// table.
struct AboutSong {
  explicit AboutSong(myReader& in)
      : about(readTable<SongTable::Answer>(in.ReadBytes(int64_t(in.available())))) {}
  void apply() const {
    GameData::gI().songs->onMusicInfo(about);
    tellLogin(Cmd::DATA_TYPE_MUSIC_INFO_ONLY, about.ID);
  }
  SongTable::Answer about;
};

struct AboutSongs {
  explicit AboutSongs(myReader& in) : all(in.ReadBytes(int64_t(in.available()))) {}
  void apply() const { GameData::gI().songs->onListMusicnfo(all); }
  Bytes all;
};

// A map goes to both places that may have asked for it. The song queue ignores one that is not for
// its front song, so a map fetched for the login list does no harm there.
struct BeatMap {
  explicit BeatMap(myReader& in) : song(in.ReadShort()), data(AssetFile::whole(in)) {}
  void apply() const {
    GameData::gI().songDownloads->onDataAnimMusicDownload(song, data);
    tellLogin(Cmd::DATA_TYPE_ANIM_FOR_MUSIC, song);
  }
  int16_t song;
  Bytes data;
};

// Where a command has several rows, those with a second value handle that kind alone, and the row
// without one takes the remaining kinds. So a GET_MUSIC_DATA reply becomes a plain asset unless
// its kind is listed here.
const DataDownloader::Rows rows{
    {Cmd::GET_HANDLER, reads<Handler>},
    {Cmd::GET_VERSION_DATA, reads<Versions>},
    {Cmd::GET_MIREL_PART, parts},
    {Cmd::GET_VERSION_DATA_ANIM_MUSIC, anyTable},
    {Cmd::GET_VERSION_DATA_ANIM_MUSIC, tableKinds::Assets, reads<AssetList>},
    {Cmd::GET_SIZE_DATA, reads<TotalSize>},
    {Cmd::GET_OBJECT, reads<Asset>},
    {Cmd::GET_MUSIC_DATA, reads<Asset>},
    {Cmd::GET_MUSIC_DATA, assetKinds::Missing, reads<Missing>},
    {Cmd::GET_MUSIC_DATA, Cmd::DATA_TYPE_DEFAULT_ACTION, passToGame},
    {Cmd::GET_MUSIC_DATA, Cmd::DATA_TYPE_MUSIC, reads<Song>},
    {Cmd::GET_MUSIC_DATA, Cmd::DATA_TYPE_FARM_TREE, homeTable<Cmd::DATA_TYPE_FARM_TREE>},
    {Cmd::GET_MUSIC_DATA, Cmd::DATA_TYPE_FARM_PRODUCT, homeTable<Cmd::DATA_TYPE_FARM_PRODUCT>},
    {Cmd::GET_MUSIC_DATA, Cmd::DATA_TYPE_FARM_DECORATE, homeTable<Cmd::DATA_TYPE_FARM_DECORATE>},
    {Cmd::GET_MUSIC_DATA, Cmd::DATA_TYPE_MUSIC_INFO_ONLY, reads<AboutSong>},
    {Cmd::GET_MUSIC_DATA, Cmd::DATA_TYPE_ANIM_FOR_MUSIC, reads<BeatMap>},
    {Cmd::GET_MUSIC_DATA, Cmd::DATA_TYPE_LIST_MUSIC_INFO, reads<AboutSongs>},
};

}  // namespace
