#pragma once
#include "client/data/AssetVersions.h"
#include "client/data/GameData.h"
#include "client/data/TableStore.h"
#include "engine/core/Loop.h"
#include "engine/core/Pool.h"
#include "tests/client/Device.h"
#include "tests/client/bytes.h"

// A client that gets its tables from the test.
struct Catalogue : Device {
  Catalogue() { engine::pool().waitEachFrame(true); }

  void nextRun() {
    Device::nextRun();
    engine::pool().waitEachFrame(true);
  }

  GameData& data() { return GameData::gI(); }
  static void frames(int count) {
    while (count-- > 0) engine::loop().runFrame(false);
  }
  // The server's answer, until it is read and saved.
  void install(TableId id, Bytes bytes) {
    const TableInfo& table = tableInfos()[size_t(id)];
    EXPECT_TRUE(data().tables->install(table.command, table.type, std::move(bytes)));
    frames(5);
  }
  void install(TableId id, std::string_view pattern) { install(id, bytesOf(pattern)); }

  // What the server announced, or 1 when it did not.
  int announced(int8_t kind, const std::string& id) {
    data().versions->UpdateVersion(kind, id);
    return data().versions->GetVersion(kind, id);
  }
};
