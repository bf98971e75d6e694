// What the server sends of the catalogue by itself, on the game connection.
#include "client/base/Res.h"
#include "client/data/DataDownloader.h"
#include "client/data/tables.h"
#include "client/net/GlobalMessageHandler.h"
#include "engine/core/Pool.h"
#include "engine/core/log.h"

namespace {

// The file of an asset. Its version is not noted: the table that names it decides whether it is fetched.
struct PushedAsset {
  explicit PushedAsset(myReader& in) : kind(in.ReadSByte()), id(std::to_string(in.ReadShort())) {
    const int32_t size = in.ReadInt();
    data = in.ReadBytes(size);
    if (data.size() != size_t(size)) throw BadRecord("the file is cut short");
  }
  void apply() {
    engine::pool().run([kind = kind, id = id, data = std::move(data)] {
      engine::guarded("a pushed asset", [&] { Res::WriteData(id, kind, data); });
    });
  }
  int8_t kind;
  std::string id;
  Bytes data;
};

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
};

}  // namespace
