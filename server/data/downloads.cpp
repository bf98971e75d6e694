// The data and music connections: tables and assets, as the content's build made them.
#include "server/data/downloads.h"

#include <algorithm>
#include <cstdint>
#include <limits>

#include "client/data/AssetKind.h"
#include "client/data/kinds.h"
#include "client/data/tables/SongTable.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "content/Built.h"
#include "engine/core/log.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/data/languages.h"
#include "server/records.h"

namespace server {

namespace {

// Answers requests for tables, asset files, songs, sizes and versions out of world.content. A
// handler reads the kind or type from the request and passes it to one of the send functions;
// those whose reply depends on the connection begin it with replyTo. The music command serves
// tables, song lists, songs, poses and plain files alike, so answerMusicData tries them in a fixed
// order. Tables and their versions depend on peer.language, which must be set before they are
// sent.
constexpr int kNamed = int(AssetKind::Clip);

struct Name {
  int kind;
  std::string id;
};

// The kind comes first; clips have names, all else numbers.
Name readName(Request& in, int kind) {
  // Both sorts end up as text, so that lookups need one type of key: the number 7 becomes "7", and
  // writeId turns it back.
  return {kind, kind == kNamed ? in.u("name", Most::Name) : std::to_string(in.s("id"))};
}

Reply& writeId(Reply& reply, const Name& asset) {
  // std::stoi throws on text without digits, so a Name of an unnamed kind must hold a number, as
  // readName and sendSong make it.
  return asset.kind == kNamed ? reply.u(asset.id) : reply.s(std::stoi(asset.id));
}

// On the game connection another byte stands before the kind.
Reply replyTo(const Peer& peer, int8_t command) {
  Reply reply(command);
  if (peer.game && command == Cmd::GET_MUSIC_DATA) reply.b(0);
  return reply;
}

// Goes out as GET_MUSIC_DATA whatever command was asked. Missing comes first, then the kind and
// the id, so that the client can tell which asset is meant.
void sendMissing(Peer& peer, const Name& asset) {
  engine::log("nobody has made asset " + std::to_string(asset.kind) + "," + asset.id);
  Reply reply = replyTo(peer, Cmd::GET_MUSIC_DATA);
  peer.send(writeId(reply.b(assetKinds::Missing).b(asset.kind), asset));
}

void sendFile(const World& world, Peer& peer, int8_t command, const Name& asset) {
  const auto file = world.content.file(AssetKind(asset.kind), asset.id);
  if (!file) return sendMissing(peer, asset);
  Reply reply = replyTo(peer, command);
  peer.send(writeId(reply.b(asset.kind), asset).i(int32_t(file->size())).bytes(*file));
}

// --- Tables

// False when there is no such table.
bool sendTable(const World& world, Peer& peer, int8_t command, int type) {
  const auto tables = tableInfos();
  // The place in tableInfos() serves as the TableId, so the order of that list and of the enum
  // must agree.
  for (size_t i = 0; i < tables.size(); ++i) {
    if (tables[i].command != command || tables[i].type != type) continue;
    Reply reply = replyTo(peer, command);
    // A table without a type is known by its command alone, so no type byte goes out for it.
    if (type != TableInfo::kNoType) reply.b(type);
    peer.send(reply.bytes(world.content.table(TableId(i), peer.language)));
    return true;
  }
  return false;
}

void sendVersions(const World& world, Peer& peer) {
  Reply versions(Cmd::GET_VERSION_DATA);
  // No ids go with the versions: their order, that of TableId up to Versioned, is all that tells
  // them apart.
  for (int i = 0; i < int(TableId::Versioned); ++i)
    versions.s(world.content.version(TableId(i), peer.language));
  peer.send(versions);
}

}  // namespace

void sendTablesAnew(const World& world, Peer& peer, Language before) {
  // peer.language must be the new language already, since the loop below compares its versions
  // with those of before. A table with the same version in both is not sent again.
  sendVersions(world, peer);
  const auto tables = tableInfos();
  for (size_t i = 0; i < tables.size(); ++i)
    if (world.content.version(TableId(i), before) != world.content.version(TableId(i), peer.language))
      sendTable(world, peer, tables[i].command, tables[i].type);
}

namespace {

// What every client has before its first login.
void sendAssetList(const World& world, Peer& peer) {
  constexpr AssetKind kKinds[] = {AssetKind::Scene,      AssetKind::PartIcon,   AssetKind::HouseIcon,
                                  AssetKind::HouseModel, AssetKind::ActionIcon, AssetKind::Face,
                                  AssetKind::Picture,    AssetKind::ClanIcon};
  Reply reply(Cmd::GET_VERSION_DATA_ANIM_MUSIC);
  // The count stands before the ids, so they are gathered first. Of three assets of which two are
  // isFirst, it writes 2 and then those two ids.
  const auto writeIds = [&](AssetKind kind) {
    std::vector<int> ids;
    for (auto& [id, asset] : world.content.assets().of(kind))
      if (asset.isFirst) ids.push_back(std::stoi(id));
    reply.s(int(ids.size()));
    for (int id : ids) reply.s(id);
  };
  reply.b(tableKinds::Assets).b(int(std::size(kKinds)));
  for (AssetKind kind : kKinds) {
    reply.b(int(kind));
    writeIds(kind);
  }
  // Parts come last, without a kind byte, and are not among the eight kinds that the count above
  // announces.
  writeIds(AssetKind::Part);
  peer.send(reply);
}

// How many things a client asks about at once. Nobody asks for more than there are.
int countAsked(Request& in, size_t all) {
  // A negative count becomes 0 before the cast; as a size_t, -1 would be a huge number.
  const size_t count = size_t(std::max(0, in.s("count")));
  if (count > all) throw BadRecord("too many questions at once");
  return int(count);
}

void sendSize(const World& world, Peer& peer, Request& in) {
  size_t all = 0;
  // One request may mix kinds, so the limit is the sum over all that a signed byte can name from 0
  // up.
  for (int kind = 0; kind <= INT8_MAX; ++kind) all += world.content.assets().of(AssetKind(kind)).size();
  int64_t size = 0;
  for (int count = countAsked(in, all); count > 0; --count) {
    const int kind = in.b("kind");
    // Kind 0 means Part in this request.
    const Name asset = readName(in, kind == 0 ? int(AssetKind::Part) : kind);
    // What isn't found adds nothing, and the rest is still summed.
    if (const auto* file = world.content.assets().find(AssetKind(asset.kind), asset.id)) size += file->size;
  }
  // The sum has 64 bits and the field 32: 3,000,000,000 goes out as 2,147,483,647 instead of a
  // negative number.
  constexpr int64_t kMost = std::numeric_limits<int32_t>::max();  // strangers name the largest ever again
  peer.send(Reply(Cmd::GET_SIZE_DATA).i(int32_t(std::min(size, kMost))));
}

// --- Songs

using Song = SongTable::Answer;

const Song* findSong(const World& world, int id) {
  const auto& songs = world.content.songs();
  const auto found = std::ranges::find(songs, id, &Song::ID);
  return found == songs.end() ? nullptr : &*found;
}

// Leaves out sizeData, because its place differs: sendAboutSongs writes it right behind this,
// sendSong after the audio and the lyrics.
void writeAbout(Reply& reply, const Song& song) {
  reply.s(song.ID).u(song.name).u(song.nameSinger).s(song.bmp).s(song.time);
}

// The cameras that ride around dancers have a number among the songs, and come like any other file.
void sendSong(const World& world, Peer& peer, int id) {
  const std::string name = std::to_string(id);
  const Song* const song = findSong(world, id);
  const auto audio = world.content.file(AssetKind::Song, name);
  // Without an entry among the songs it is sent as a plain file under GET_OBJECT. Without audio,
  // sendFile finds nothing either and says that it is missing.
  if (!song || !audio) return sendFile(world, peer, Cmd::GET_OBJECT, {int(AssetKind::Song), name});
  // A song without lyrics still gets their length, 0, so that the fields behind it keep their
  // place.
  const Bytes lyrics = world.content.file(AssetKind::Lyrics, name).value_or(Bytes());
  Reply reply = replyTo(peer, Cmd::GET_MUSIC_DATA);
  writeAbout(reply.b(Cmd::DATA_TYPE_MUSIC), *song);
  reply.i(int32_t(audio->size())).bytes(*audio).i(int32_t(lyrics.size())).bytes(lyrics);
  peer.send(reply.i(song->sizeData));
}

void sendAboutSongs(const World& world, Peer& peer, Request& in) {
  const int count = countAsked(in, world.content.songs().size());
  Reply reply = replyTo(peer, Cmd::GET_MUSIC_DATA);
  reply.b(Cmd::DATA_TYPE_LIST_MUSIC_INFO).s(count);
  for (int i = 0; i < count; ++i) {
    const Song* const song = findSong(world, in.s("song"));
    if (!song) {
      // Stands in the place of the song's number with nothing behind it. The answers keep the
      // order of the questions and their count.
      reply.s(-1);
      continue;
    }
    writeAbout(reply, *song);
    reply.i(song->sizeData);
  }
  peer.send(reply);
}

void answerMusicData(const World& world, Peer& peer, Request& in) {
  const int kind = in.b("kind");
  // Tables come first: a kind that is a table's type is answered before more is read from the
  // request.
  if (sendTable(world, peer, in.command, kind)) return;
  if (kind == Cmd::DATA_TYPE_LIST_MUSIC_INFO) return sendAboutSongs(world, peer, in);
  // The list of songs has a count here instead of an id, so it had to be dealt with above. The
  // poses come with an id too, which is read and not used.
  const Name asset = readName(in, kind);
  if (kind == Cmd::DATA_TYPE_MUSIC) return sendSong(world, peer, std::stoi(asset.id));
  if (kind == Cmd::DATA_TYPE_DEFAULT_ACTION) return sendPoses(world, peer);
  sendFile(world, peer, in.command, asset);
}

}  // namespace

void sendPoses(const World& world, Peer& peer) {
  // The same on all connections.
  peer.send(Reply(Cmd::GET_MUSIC_DATA).b(Cmd::DATA_TYPE_DEFAULT_ACTION).bytes(world.content.defaultPoses()));
}

static const Feature downloads([](World& world) {
  world.onData(Cmd::GET_DIVICE_TYPE, [](Peer&, Request& in) {
    in.b("kind"), in.u("version", Most::Id), in.u("model", Most::Name), in.u("provider", Most::Name),
        in.u("agent", Most::Line);
  });
  world.onData(Cmd::GET_HANDLER, [&world](Peer& peer, Request& in) {
    const int kind = in.b("kind");
    in.secret("device", Most::Id);
    // Sets the language of the line from what is known of this installation, so that versions and
    // tables asked for afterwards come in that language.
    hearInstallation(world, peer, in.u("installation", Most::Id));
    in.u("text", Most::Line), in.touch();
    peer.send(Reply(Cmd::GET_HANDLER).b(kind));
  });

  // A table that has changed is asked for on the game connection.
  const auto on = [&world](int8_t command, void (*answer)(const World&, Peer&, Request&)) {
    // Runs long after on() has returned, so it holds its own copy of the function pointer.
    const auto answerPeer = [&world, answer](Peer& peer, Request& in) { answer(world, peer, in); };
    world.onData(command, answerPeer);
    world.onPeer(command, answerPeer);
  };
  on(Cmd::GET_VERSION_DATA, [](const World& world, Peer& peer, Request& in) {
    in.b("zero");
    sendVersions(world, peer);
  });
  on(Cmd::GET_MIREL_PART, [](const World& world, Peer& peer, Request& in) {
    sendTable(world, peer, in.command, TableInfo::kNoType);
  });
  on(Cmd::GET_VERSION_DATA_ANIM_MUSIC, [](const World& world, Peer& peer, Request& in) {
    const int type = in.b("table");
    // Some requests end after the type, so the byte is read only if it is there.
    if (in.left() > 0) in.b("zero");
    // The list of assets shares this command with the tables but isn't one, so it is picked out
    // before sendTable looks.
    if (type == tableKinds::Assets) return sendAssetList(world, peer);
    sendTable(world, peer, in.command, type);
  });
  on(Cmd::GET_SIZE_DATA, sendSize);
  on(Cmd::GET_OBJECT, [](const World& world, Peer& peer, Request& in) {
    sendFile(world, peer, in.command, readName(in, in.b("kind")));
  });
  on(Cmd::GET_MUSIC_DATA, answerMusicData);
});

}  // namespace server
