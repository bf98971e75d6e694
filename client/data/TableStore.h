#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "client/data/tables/tables.h"
#include "engine/core/Task.h"

// Keeps the tables that the server defines on the device, and brings them up to date. A broken one is never
// kept: the table that was there stays.
class TableStore {
 public:
  TableStore();

  // The versions on the device, from the stored settings.
  void LoadInfoVersion();
  // The server's version list. What it leaves out counts as 0.
  void announce(std::span<const int16_t> versions);
  // Reads the tables that are current from their files, and asks the server for the others.
  void update();
  // Each table that was asked for has come and has been read, well or badly.
  bool isReady() const;
  // What was asked for and hasn't come isn't given out.
  void goOnWithout();

  void request(TableId id);
  // A reply of the server, without its command and type. False when that is no table.
  bool install(int8_t command, int8_t type, Bytes bytes);
  // Writes the cached file, then notes its version.
  void save(TableId id, int16_t version, Bytes bytes);

  int16_t installedVersion(TableId id) const { return tables_[size_t(id)].version; }
  int16_t announcedVersion(TableId id) const { return tables_[size_t(id)].newVersion; }

 private:
  struct Table {
    const TableInfo* info;
    int16_t version = -1, newVersion = 0;
    bool isAwaited = false;  // the server was asked for it
    bool isRead = false;     // in this run
    bool isBusy = false;     // it is being read or written; what comes meanwhile waits its turn
  };
  using SharedBytes = std::shared_ptr<const Bytes>;

  void request(Table& table);
  static engine::Task takeTurn(Table& table);
  static engine::Task publish(Table& table, TableInfo::Read read, SharedBytes bytes);
  static engine::Task write(Table& table, int16_t version, SharedBytes bytes);
  engine::Task readFile(Table& table, SharedBytes bytes);
  engine::Task readReply(Table& table, SharedBytes bytes);
  void readOld(Table& table);
  static engine::Task saveInTurn(Table& table, int16_t version, SharedBytes bytes);

  std::vector<Table> tables_;  // by TableId
};
