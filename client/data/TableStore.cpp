/*
 * Chooses for each table between its cached file and a request to the server, then reads and
 * writes it in coroutines that take turns per table. The versions from the settings and from the
 * server must both be in place before update() compares them. A reply passes through install() to
 * readReply(), which makes it current and usually caches it. Whatever fails on the way is logged,
 * and the game falls back on an older file or a new request.
 */
#include "client/data/TableStore.h"

#include <algorithm>

#include "client/base/RMS.h"
#include "client/base/Res.h"
#include "client/data/DataDownloader.h"
#include "engine/core/log.h"

using engine::Task;

static std::string nameOf(const TableInfo& info) {
  return "the table " + std::to_string(info.command) + " " + std::to_string(info.type);
}

TableStore::TableStore() {
  for (const TableInfo& info : tableInfos()) tables_.push_back({&info});
}

void TableStore::LoadInfoVersion() {
  for (Table& table : tables_)
    if (table.info->file) table.version = RMS::Get(table.info->versionKey);
}

void TableStore::announce(std::span<const int16_t> versions) {
  for (size_t i = 0; i < size_t(TableId::Versioned); ++i)
    tables_[i].newVersion = i < versions.size() ? versions[i] : int16_t(0);
}

void TableStore::update() {
  for (Table& table : tables_) {
    table.isAwaited = false;  // an earlier request may have gone down with its connection
    std::optional<Bytes> file;
    // A matching version is not enough: when the file is gone, the table is requested like an
    // outdated one.
    if (table.info->file && table.version == table.newVersion) file = Res::ReadFile(table.info->file);
    if (file)
      engine::run(readFile(table, std::make_shared<const Bytes>(std::move(*file))));
    else
      request(table);
  }
}

bool TableStore::isReady() const {
  return std::ranges::none_of(tables_, [](const Table& table) { return table.isAwaited || table.isBusy; });
}

void TableStore::goOnWithout() {
  for (Table& table : tables_) {
    // A busy table is left alone, since its reply may be the very thing being read.
    if (!table.isAwaited || table.isBusy) continue;
    table.isAwaited = false;
    engine::log("the server does not give out " + nameOf(*table.info));
    readOld(table);
  }
}

void TableStore::request(TableId id) { request(tables_[size_t(id)]); }

void TableStore::request(Table& table) {
  table.isAwaited = true;
  DataDownloader::data().getTable(*table.info);
}

bool TableStore::install(int8_t command, int8_t type, Bytes bytes) {
  const auto table = std::ranges::find_if(tables_, [&](const Table& table) {
    return table.info->command == command && table.info->type == type;
  });
  if (table == tables_.end()) return false;
  engine::run(readReply(*table, std::make_shared<const Bytes>(std::move(bytes))));
  // True only says that there is such a table. Its bytes are read later and may still turn out
  // broken.
  return true;
}

void TableStore::save(TableId id, int16_t version, Bytes bytes) {
  Table& table = tables_[size_t(id)];
  engine::run(saveInTurn(table, version, std::make_shared<const Bytes>(std::move(bytes))));
}

// Several coroutines may wait for the same table, so each looks again every frame. Whoever takes
// the turn must clear isBusy afterwards, also when something throws; that is why the callers catch
// errors before they do so.
Task TableStore::takeTurn(Table& table) {
  while (table.isBusy) co_await engine::nextFrame();
  table.isBusy = true;
}

// Works in two steps: read() parses the bytes and returns a function, and only that function puts
// the result in place. If parsing throws, the table in use is untouched and isRead stays as it
// was.
Task TableStore::publish(Table& table, TableInfo::Read read, SharedBytes bytes) {
  const auto readAll = [=] { return read(*bytes); };
  std::function<void()> makeCurrent;
  if (table.info->reading == TableInfo::InBackground)
    makeCurrent = co_await engine::inBackground(readAll);
  else
    makeCurrent = readAll();
  makeCurrent();
  table.isRead = true;
}

// The version comes last: after a crash in between, the table is fetched again.
Task TableStore::write(Table& table, int16_t version, SharedBytes bytes) {
  const auto writeAll = [file = table.info->file, bytes] { Res::WriteFile(file, *bytes); };
  co_await engine::inBackground(writeAll);
  table.version = version;
  RMS::Set(table.info->versionKey, version);
}

Task TableStore::readFile(Table& table, SharedBytes bytes) {
  co_await takeTurn(table);
  bool isBroken = false;
  try {
    co_await publish(table, table.info->read, bytes);
  } catch (const std::exception& error) {
    engine::log(std::string("the cached table ") + table.info->file + ": " + error.what());
    isBroken = true;
  }
  table.isBusy = false;
  if (!isBroken) co_return;
  // The version still matches, so a broken file left here would be read again by update() or
  // readOld().
  Res::DeleteFile(table.info->file);
  request(table);
}

Task TableStore::readReply(Table& table, SharedBytes bytes) {
  const TableInfo& info = *table.info;
  const int16_t version = table.newVersion;  // another list may come before it is read
  co_await takeTurn(table);
  try {
    co_await publish(table, info.readReply ? info.readReply : info.read, bytes);
    // A reply with a reader of its own is not cached here, because readFile() reads files with
    // info.read. For those, save() writes the file.
    if (info.file && !info.readReply) co_await write(table, version, bytes);
  } catch (const std::exception& error) {
    engine::log(nameOf(info) + ": " + error.what());
  }
  // Cleared after a failure too, or isReady() would wait for this table until someone gave up on
  // it.
  table.isBusy = table.isAwaited = false;
  readOld(table);
}

// What is out of date is better than nothing.
void TableStore::readOld(Table& table) {
  if (table.isRead || !table.info->file) return;
  if (auto old = Res::ReadFile(table.info->file))
    engine::run(readFile(table, std::make_shared<const Bytes>(std::move(*old))));
}

Task TableStore::saveInTurn(Table& table, int16_t version, SharedBytes bytes) {
  co_await takeTurn(table);
  try {
    co_await write(table, version, bytes);
  } catch (const std::exception& error) {
    engine::log(std::string("the cached table ") + table.info->file + ": " + error.what());
  }
  table.isBusy = false;
}
