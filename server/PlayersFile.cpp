#include "server/PlayersFile.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <memory>
#include <stdexcept>

namespace server {

PlayersFile::PlayersFile(const std::filesystem::path& path) : path_(path) {
  std::error_code ignored;  // the next line tells
  std::filesystem::create_directories(std::filesystem::absolute(path).parent_path(), ignored);
  // Each device's id in it is a whole login: only the owner may read it.
  const int made = ::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  if (made >= 0) ::close(made);
  try {
    check(sqlite3_open_v2(path.c_str(), &file_, SQLITE_OPEN_READWRITE, nullptr) == SQLITE_OK);
    // Two servers would write over each other's players.
    run("PRAGMA locking_mode = EXCLUSIVE");
    run("PRAGMA journal_mode = WAL");
    run("PRAGMA synchronous = OFF");
    run("PRAGMA wal_autocheckpoint = 100");  // pages: often and little, so that nobody waits for it
    run("CREATE TABLE IF NOT EXISTS kept"
        " (player INTEGER, part TEXT, value TEXT, PRIMARY KEY (player, part)) WITHOUT ROWID");
    write_ = prepare("INSERT OR REPLACE INTO kept VALUES (?, ?, ?)");
    remove_ = prepare("DELETE FROM kept WHERE player = ?");
  } catch (...) {
    sqlite3_close_v2(file_);
    throw;
  }
}

PlayersFile::~PlayersFile() {
  sqlite3_finalize(write_);
  sqlite3_finalize(remove_);
  sqlite3_close(file_);
}

void PlayersFile::check(bool fine) const {
  if (!fine) throw std::runtime_error(path_ + ": " + sqlite3_errmsg(file_));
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
  sqlite3_reset(statement);
  check(fine);
}

void PlayersFile::read(const std::function<void(int32_t, std::string_view, std::string_view)>& take) {
  const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> all(
      prepare("SELECT player, part, value FROM kept"), sqlite3_finalize);
  const auto text = [&](int column) {
    const auto* begin = reinterpret_cast<const char*>(sqlite3_column_text(all.get(), column));
    return begin ? std::string_view(begin, size_t(sqlite3_column_bytes(all.get(), column)))
                 : std::string_view();
  };
  int found;
  while ((found = sqlite3_step(all.get())) == SQLITE_ROW)
    take(sqlite3_column_int(all.get(), 0), text(1), text(2));
  check(found == SQLITE_DONE);
}

void PlayersFile::inOneGo(const std::function<void()>& change) {
  run("BEGIN IMMEDIATE");
  try {
    change();
    run("COMMIT");
  } catch (...) {
    sqlite3_exec(file_, "ROLLBACK", nullptr, nullptr, nullptr);
    last_.clear();
    throw;
  }
}

void PlayersFile::write(int32_t player, const std::string& part, const std::string& value) {
  size_t& last = last_[player][part];
  const size_t now = std::hash<std::string>()(value);
  if (last == now) return;
  sqlite3_bind_int(write_, 1, player);
  sqlite3_bind_text(write_, 2, part.data(), int(part.size()), SQLITE_STATIC);
  sqlite3_bind_text(write_, 3, value.data(), int(value.size()), SQLITE_STATIC);
  step(write_);
  last = now;
}

void PlayersFile::remove(int32_t player) {
  sqlite3_bind_int(remove_, 1, player);
  step(remove_);
  last_.erase(player);
}

}  // namespace server
