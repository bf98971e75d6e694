// What the server sends of the catalogue by itself, on the game connection.
#include "client/base/Res.h"
#include "client/data/AssetFile.h"
#include "client/data/DataDownloader.h"
#include "client/data/tables/tables.h"
#include "client/net/GlobalMessageHandler.h"
#include "engine/core/Pool.h"
#include "engine/core/log.h"

namespace {

// Its version is not noted: the table that names it decides whether it is fetched.
struct PushedAsset : AssetFile {
  using AssetFile::AssetFile;
  void apply() {
    engine::pool().run([kind = kind, id = id, data = std::move(data)] {
      engine::guarded("a pushed asset", [&] { Res::WriteData(id, kind, data); });
    });
  }
};

// The same replies as on the data connection.
void passOn(Message& message) { DataDownloader::data().onMessage(message); }
// Behind a byte of no use. After a 1 comes something else, which has a row of its own.
void passOnRest(Message& message) {
  if (message.r.ReadSByte() == Cmd_Message::DATA_TYPE_DEFAULT_ACTION) return;
  Message rest(message.command, message.r.ReadBytes(int64_t(message.r.available())));
  passOn(rest);
}

// A table is to be fetched again. Its new version has been announced before.
struct StaleTable {
  explicit StaleTable(myReader& in) : index(in.ReadByte()) {}
  void apply() const {
    if (index < size_t(TableId::Hashtags)) DataDownloader::game().getTable(tableInfos()[index]);
  }
  size_t index;
};

const GlobalMessageHandler::Rows rows{
    {Cmd_Message::GET_OBJECT, reads<PushedAsset>},
    {Cmd_Message::FRESH_VESION_DATA, reads<StaleTable>},
    {Cmd_Message::GET_VERSION_DATA, passOn},
    {Cmd_Message::GET_MIREL_PART, passOn},
    {Cmd_Message::GET_VERSION_DATA_ANIM_MUSIC, passOn},
    {Cmd_Message::GET_SIZE_DATA, passOn},
    {Cmd_Message::GET_MUSIC_DATA, passOnRest},
};

}  // namespace
