#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>

#include "client/base/Bytes.h"

struct sqlite3;
struct sqlite3_stmt;

namespace server {

// A database with a row for each thing that is kept of a player. What was written is there however the server
// ends; only a power cut may lose the last seconds, since no single change waits for the disk itself. Throws
// when the file can't be read or written; a damaged one stays as it is.
class PlayersFile {
 public:
  explicit PlayersFile(const std::filesystem::path& path);  // made if there is none
  ~PlayersFile();

  void read(const std::function<void(int32_t player, std::string_view part, std::string_view value)>& take);
  void inOneGo(const std::function<void()>& change);  // all of it or, if it throws, nothing
  void write(int32_t player, const std::string& part, const std::string& value);  // unless it is there
  // Large things, which are read one at a time when somebody asks.
  void writeFile(int32_t player, const std::string& name, BytesView bytes);
  Bytes readFile(int32_t player, const std::string& name);  // empty when there is none
  void remove(int32_t player);
  void copyTo(const std::filesystem::path& path);  // where nothing is yet

 private:
  sqlite3_stmt* prepare(const char* text);
  void run(const char* text);
  void step(sqlite3_stmt* statement);
  void check(bool fine) const;
  void checkWhole();

  const std::string path_;
  // What was written last, as a hash: who got something to change has often only looked at it.
  std::map<int32_t, std::map<std::string, size_t>> last_;
  sqlite3* file_ = nullptr;
  sqlite3_stmt *write_ = nullptr, *remove_ = nullptr, *removeFiles_ = nullptr;
};

// Why the server doesn't start, and what to do about it.
std::runtime_error damaged(const std::string& path, const std::string& what = {});
std::runtime_error ofOtherVersion(const std::string& path, const std::string& what);

}  // namespace server
