/*
 * Keeps the players in one SQLite database: small values in the table kept, by player and part,
 * and large blobs in files. The constructor opens, locks and checks the database before it sets up
 * tables and the three statements that live as long as the object; other queries are prepared for
 * one use. Failed steps end in check, which throws. write skips a value whose hash is in last_, so
 * inOneGo and remove must clear those hashes whenever rows vanish.
 */
#include "server/PlayersFile.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <memory>

namespace server {

std::runtime_error damaged(const std::string& path, const std::string& what) {
  return std::runtime_error(
      path + " is damaged" + (what.empty() ? "" : " (" + what + ")") + ". Move it away, with " + path +
      "-wal if there is one; then put a backup in its place, or begin without players.");
}

std::runtime_error ofOtherVersion(const std::string& path, const std::string& what) {
  return std::runtime_error(
      path + " was written by another version of the server" +
      (what.empty() ? "" : ": this one would lose " + what) +
      ". The file stays as it is. Start that version, or keep the players in another file.");
}

using Statement = std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>;

// The view points into SQLite's own memory and lasts only until the statement is stepped, reset or
// finalized. NULL becomes an empty view.
static std::string_view textOf(sqlite3_stmt* row, int column) {
  const auto* const begin = reinterpret_cast<const char*>(sqlite3_column_text(row, column));
  return begin ? std::string_view(begin, size_t(sqlite3_column_bytes(row, column))) : std::string_view();
}

// Each device's id in it is a whole login: only the owner may read it.
static bool make(const std::filesystem::path& path, int flags = 0) {
  // The mode counts only when the file is created here; one that exists keeps its permissions.
  // With O_EXCL an existing file makes this fail.
  const int made = ::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC | flags, 0600);
  if (made >= 0) ::close(made);
  return made >= 0;
}

PlayersFile::PlayersFile(const std::filesystem::path& path) : path_(path) {
  std::error_code ignored;  // the next lines tell
  std::filesystem::create_directories(std::filesystem::absolute(path).parent_path(), ignored);
  make(path);
  try {
    // Without SQLITE_OPEN_CREATE, so SQLite never makes the file with wider permissions. An empty
    // file counts as a new database.
    check(sqlite3_open_v2(path.c_str(), &file_, SQLITE_OPEN_READWRITE, nullptr) == SQLITE_OK);
    // Two servers would write over each other's players.
    run("PRAGMA locking_mode = EXCLUSIVE");
    // Before the journal mode and the tables, which would already write into a damaged file.
    checkWhole();
    run("PRAGMA journal_mode = WAL");
    run("PRAGMA synchronous = NORMAL");      // or a power cut could tear the file
    run("PRAGMA wal_autocheckpoint = 100");  // pages: often and little, so that nobody waits for it
    run("CREATE TABLE IF NOT EXISTS kept"
        " (player INTEGER, part TEXT, value TEXT, PRIMARY KEY (player, part)) WITHOUT ROWID");
    run("CREATE TABLE IF NOT EXISTS files (player INTEGER, name TEXT, bytes BLOB, PRIMARY KEY (player, "
        "name))");
    write_ = prepare("INSERT OR REPLACE INTO kept VALUES (?, ?, ?)");
    remove_ = prepare("DELETE FROM kept WHERE player = ?");
    removeFiles_ = prepare("DELETE FROM files WHERE player = ?");
  } catch (...) {
    // No destructor runs after a constructor has thrown. Unlike sqlite3_close, this one accepts
    // statements that are still open.
    sqlite3_close_v2(file_);
    throw;
  }
}

PlayersFile::~PlayersFile() {
  // The statements go first: sqlite3_close refuses while one of them is left.
  sqlite3_finalize(write_);
  sqlite3_finalize(remove_);
  sqlite3_finalize(removeFiles_);
  sqlite3_close(file_);
}

void PlayersFile::check(bool fine) const {
  if (fine) return;
  // This is the error of the latest call on file_, so nothing else may use the database between a
  // failure and its check.
  const int error = sqlite3_errcode(file_);
  if (error == SQLITE_CORRUPT || error == SQLITE_NOTADB) throw damaged(path_);
  throw std::runtime_error(path_ + ": " + sqlite3_errmsg(file_));
}

void PlayersFile::checkWhole() {
  const auto writeAtClose = [this](int isOff) {
    sqlite3_db_config(file_, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, isOff, nullptr);
  };
  // Closing would otherwise move a leftover write-ahead log into the file. This stays off if the
  // check throws, and so a damaged file isn't touched on the way out.
  writeAtClose(1);
  const Statement all(prepare("PRAGMA quick_check(1)"), sqlite3_finalize);
  check(sqlite3_step(all.get()) == SQLITE_ROW);
  if (textOf(all.get(), 0) != "ok") throw damaged(path_);
  writeAtClose(0);
}

void PlayersFile::run(const char* text) {
  check(sqlite3_exec(file_, text, nullptr, nullptr, nullptr) == SQLITE_OK);
}

sqlite3_stmt* PlayersFile::prepare(const char* text) {
  sqlite3_stmt* statement = nullptr;
  check(sqlite3_prepare_v2(file_, text, -1, &statement, nullptr) == SQLITE_OK);
  return statement;
}

void PlayersFile::step(sqlite3_stmt* statement) {
  const bool fine = sqlite3_step(statement) == SQLITE_DONE;
  // Resets even after a failure, so that the statement can be used again. The reset reports the
  // error of the step once more, and check still finds it.
  sqlite3_reset(statement);
  check(fine);
}

void PlayersFile::read(const std::function<void(int32_t, std::string_view, std::string_view)>& take) {
  const Statement all(prepare("SELECT player, part, value FROM kept"), sqlite3_finalize);
  int found;
  // Both views are gone with the next step: take has to copy what it wants to keep.
  while ((found = sqlite3_step(all.get())) == SQLITE_ROW)
    take(sqlite3_column_int(all.get(), 0), textOf(all.get(), 1), textOf(all.get(), 2));
  // The loop ends at an error too; only SQLITE_DONE means that all rows were read.
  check(found == SQLITE_DONE);
}

void PlayersFile::inOneGo(const std::function<void()>& change) {
  // Outside the try, since there is nothing to roll back if it fails. A nested call throws here:
  // SQLite has no transaction within another.
  run("BEGIN IMMEDIATE");
  try {
    change();
    run("COMMIT");
  } catch (...) {
    // The result is ignored: SQLite may have rolled back by itself, and the first error is the one
    // to pass on.
    sqlite3_exec(file_, "ROLLBACK", nullptr, nullptr, nullptr);
    // The hashes may belong to rows that were just undone; writing the same value again would be
    // skipped.
    last_.clear();
    throw;
  }
}

void PlayersFile::write(int32_t player, const std::string& part, const std::string& value) {
  // read doesn't fill last_, so an unchanged value is recognized only after it has been written
  // once in this run.
  size_t& last = last_[player][part];
  const size_t now = std::hash<std::string>()(value);
  if (last == now) return;
  sqlite3_bind_int(write_, 1, player);
  // SQLITE_STATIC makes no copy: the strings must stay as they are until the step is done.
  sqlite3_bind_text(write_, 2, part.data(), int(part.size()), SQLITE_STATIC);
  sqlite3_bind_text(write_, 3, value.data(), int(value.size()), SQLITE_STATIC);
  step(write_);
  // Only after the step: if that throws, the old hash stays and the next attempt writes again.
  last = now;
}

static void bindName(sqlite3_stmt* statement, int32_t player, const std::string& name) {
  sqlite3_bind_int(statement, 1, player);
  sqlite3_bind_text(statement, 2, name.data(), int(name.size()), SQLITE_STATIC);
}

void PlayersFile::writeFile(int32_t player, const std::string& name, BytesView bytes) {
  const Statement write(prepare("INSERT OR REPLACE INTO files VALUES (?, ?, ?)"), sqlite3_finalize);
  bindName(write.get(), player, name);
  sqlite3_bind_blob(write.get(), 3, bytes.data(), int(bytes.size()), SQLITE_STATIC);
  step(write.get());
}

Bytes PlayersFile::readFile(int32_t player, const std::string& name) {
  const Statement one(prepare("SELECT bytes FROM files WHERE player = ? AND name = ?"), sqlite3_finalize);
  bindName(one.get(), player, name);
  const int found = sqlite3_step(one.get());
  check(found == SQLITE_ROW || found == SQLITE_DONE);
  if (found == SQLITE_DONE) return {};
  const auto* const begin = static_cast<const uint8_t*>(sqlite3_column_blob(one.get(), 0));
  // A stored file of no bytes gives a null pointer and length 0, and so the same empty result as a
  // missing one.
  return {begin, begin + sqlite3_column_bytes(one.get(), 0)};
}

void PlayersFile::remove(int32_t player) {
  for (sqlite3_stmt* const each : {remove_, removeFiles_}) {
    sqlite3_bind_int(each, 1, player);
    step(each);
  }
  // Otherwise the same values, written for this player again, would count as unchanged although
  // their rows are gone.
  last_.erase(player);
}

void PlayersFile::copyTo(const std::filesystem::path& path) {
  if (!make(path, O_EXCL)) throw std::runtime_error(path.string() + " can't be made, or is there already");
  try {
    // VACUUM INTO accepts an existing file if it is empty, so the copy keeps the narrow
    // permissions from make. It fails within a transaction, hence not inside inOneGo.
    const Statement copy(prepare("VACUUM INTO ?"), sqlite3_finalize);
    sqlite3_bind_text(copy.get(), 1, path.c_str(), -1, SQLITE_STATIC);
    check(sqlite3_step(copy.get()) == SQLITE_DONE);
  } catch (...) {
    // This can only be the file made above: one that was there before has thrown ahead of the try.
    std::filesystem::remove(path);
    throw;
  }
}

}  // namespace server
