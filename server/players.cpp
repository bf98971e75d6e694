// What is kept of the players between two runs of the server.
#include <algorithm>
#include <chrono>
#include <filesystem>
#include <functional>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/files/files.h"
#include "server/PlayersFile.h"
#include "server/World.h"

namespace server {

using nlohmann::json;

// Keeps the players in a database between runs. A player is split into named parts: his own
// fields, and what features have registered with placeOfPart(), which has to happen before load().
// Changes gather in changes_ as pairs of player and part; keep() writes these and forgets them
// only once that has worked. load() reads everything back and stops if something stored would get
// lost. The field names listed here are the keys in the stored text, and a missing one takes its
// default.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Player, id, device, account, passwordHash, knownDevices, name,
                                                gender, parts, coins, gems, lockedGems, danceLevel,
                                                dancePercent, homeLevel, homePercent, intro, status, title,
                                                friends)

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(TownTime::Moment, calendar, now, open)

static std::string textOf(const json& value) {
  // Broken UTF-8 is replaced. By default dump() would throw, and one bad name would then stop the
  // writing of everybody in the same go.
  return value.dump(-1, ' ', false, json::error_handler_t::replace);
}

static constexpr const char* kOwnName = "player";  // the part with what is no feature's
static constexpr const char *kLastId = "last player", *kTime = "time", *kNote = "note ";  // of nobody

// A static inside the function exists as soon as somebody asks for it, even the constructor of a
// global object in another file.
std::vector<PartKind>& partKinds() {
  static std::vector<PartKind> kinds;
  return kinds;
}

// Gives the index of the part in partKinds(), which is also its index in Player::kept. It depends
// on the order of registration, so the database holds the name instead. Names of own fields are
// taken too, because loadOld() finds both side by side in one object.
size_t placeOfPart(const char* name, ReadPart read) {
  static const json ownFields = Player();
  auto& kinds = partKinds();
  if (name == std::string_view(kOwnName) || ownFields.contains(name) ||
      std::ranges::count(kinds, name, &PartKind::name))
    throw std::logic_error(std::string("two things of a player are kept as ") + name);
  kinds.push_back({name, read});
  return kinds.size() - 1;
}

// --- Writing

void World::changed(const Player& player) {
  // The pointer is null until load() is through, so reading a player doesn't mark him as changed.
  if (player.changes) player.changes->emplace(player.id, kOwn);
}

void World::storeFile(const Player& player, const std::string& name, Bytes bytes) {
  // The bytes wait here for keep(), and a second file of the same name replaces the first. Marking
  // the player is needed as well: keep() writes nothing while changes_ is empty.
  files_[{player.id, name}] = std::move(bytes);
  changed(player);
}

// What still waits to be written is newer than the database, so it is looked up first. Without
// either the result is empty.
Bytes World::storedFile(const Player& player, const std::string& name) const {
  const auto found = files_.find({player.id, name});
  if (found != files_.end()) return found->second;
  return file_ ? file_->readFile(player.id, name) : Bytes();
}

void World::note(const std::string& what) {
  // Each note is kept once; a known one causes no writing.
  if (!notes_.insert(what).second) return;
  newNotes_.push_back(what);
  changes_.emplace(kNobody, kOwn);
}

void World::write(int32_t id, int part) {
  if (id == kNobody) {
    file_->write(id, kLastId, std::to_string(lastId_));
    for (const std::string& each : newNotes_) file_->write(id, kNote + each, "true");
    return;
  }
  const auto found = players_.find(id);
  const Player* const player = found == players_.end() ? nullptr : &found->second;
  // Who is gone, or not to be kept, is removed from the database whichever part has changed.
  if (!player || !player->isKept()) return file_->remove(id);
  if (part == kOwn) return file_->write(id, kOwnName, textOf(*player));
  if (player->name.empty()) return;  // what features have begun to keep is nobody's yet
  const auto place = size_t(part);
  // The list may be shorter than partKinds(), or have a gap where this player has nothing of that
  // kind.
  if (place < player->kept.size() && player->kept[place])
    file_->write(id, partKinds()[place].name, player->kept[place]->text());
}

// True when nothing is left to write, false after a failure or in the pause behind it. If writing
// fails at 5000, calls before 6000 return at once. The changes stay in memory for the next
// attempt.
bool World::keep() {
  constexpr int kPause = 1000;  // milliseconds after a failure
  if (file_ && !changes_.empty()) {
    const int64_t now = network.clock.milliseconds();
    if (now < keepsAgainAt_) return false;
    const auto writeAll = [&] {
      file_->write(kNobody, kTime, textOf(time.moment()));
      for (auto [id, part] : changes_) write(id, part);
      for (auto& [key, bytes] : files_) file_->writeFile(key.first, key.second, bytes);
    };
    if (!engine::guarded("saving the players", [&] { file_->inOneGo(writeAll); })) {
      keepsAgainAt_ = now + kPause;
      return false;
    }
  }
  changes_.clear();
  newNotes_.clear();
  // Without a database this map is the only place where the files are, and storedFile() still
  // needs them.
  if (file_) files_.clear();
  return true;
}

std::string World::backUp(const std::string& path) {
  if (!file_) throw std::invalid_argument("the players are not kept");
  if (path.empty()) throw std::invalid_argument("needs the name of a file");
  // First, so that the copy has the latest changes too.
  if (!keep()) throw std::runtime_error("the players can't be written");
  file_->copyTo(path + ".db");
  return "all players are in " + path + ".db";
}

// --- Reading

// Now, and not when first asked for: lists go through those of all players. Gives what is written of it.
static std::string takeKept(Player& player, std::string_view name, std::string_view text) {
  const auto& kinds = partKinds();
  const auto kind = std::ranges::find(kinds, name, &PartKind::name);
  // For a part that nobody has registered, whatIsLost() then finds the whole value replaced by
  // null and names the part.
  if (kind == kinds.end()) return "null";
  const auto place = size_t(kind - kinds.begin());
  if (player.kept.size() <= place) player.kept.resize(place + 1);
  player.kept[place] = kind->read(text);
  return player.kept[place]->text();
}

static std::string take(Player& player, std::string_view part, std::string_view text) {
  if (part != kOwnName) return takeKept(player, part, text);
  json::parse(text).get_to(player);
  return textOf(player);
}

// What has another name or type now would be gone with the next change. Empty: nothing.
static std::string whatIsLost(std::string_view part, std::string_view text, std::string_view again) {
  // Earlier versions have kept these, and nobody misses them.
  static constexpr std::string_view kGone[]{"presents", "membership/outOf", "membership/outUntil",
                                            "petRaces/staked", "stall/isOpen"};
  // Usually the text comes back as it was, and nothing needs to be parsed.
  if (text == again) return {};
  // If {"a":1,"b":2} comes back as {"a":1,"c":0}, the diff removes /b and adds /c. The new field
  // is no loss, but part + "/b" is returned.
  for (const json& change : json::diff(json::parse(text), json::parse(again))) {
    const std::string what = std::string(part) + change["path"].get<std::string>();
    if (change["op"] != "add" && std::ranges::count(kGone, what) == 0) return what;
  }
  return {};
}

// A parse_error is also a json::exception, so it has to be caught first. The second catch gets,
// for example, a field that now has another type.
static void orWhyNot(const std::string& path, const std::string& what, const std::function<void()>& read) {
  try {
    read();
  } catch (const json::parse_error&) {  // whose message quotes what it read
    throw damaged(path, what);
  } catch (const json::exception&) {
    throw ofOtherVersion(path, what);
  }
}

void World::load(const std::string& path) {
  const std::string database = path + ".db";
  // Earlier versions kept no time, but the file says when they wrote it.
  std::error_code isNew;
  // Asked before the database is opened. With an error code a missing file doesn't throw, and the
  // time is then not used.
  const auto written = std::filesystem::last_write_time(database, isNew);
  if (const auto at = std::chrono::file_clock::to_sys(written).time_since_epoch(); !isNew) {
    const int64_t seconds = std::chrono::duration_cast<std::chrono::seconds>(at).count();
    time.goOnFrom({seconds, seconds, seconds});
  }
  file_ = std::make_unique<PlayersFile>(database);
  file_->read([&](int32_t id, std::string_view part, std::string_view text) {
    const std::string ofPlayer = "\" of player " + std::to_string(id);
    orWhyNot(database, '"' + std::string(part) + ofPlayer, [&] {
      if (id == kNobody && part.starts_with(kNote))
        return void(notes_.emplace(part.substr(std::string_view(kNote).size())));
      if (id == kNobody && part == kTime) return time.goOnFrom(json::parse(text).get<TownTime::Moment>());
      // Whatever else is stored under nobody is taken for the last id.
      if (id == kNobody) return void(json::parse(text).get_to(lastId_));
      // The parts of a player may come in any order: the first one creates him, and his own part
      // sets only the listed fields, not what features keep.
      const std::string lost = whatIsLost(part, text, take(players_[id], part, text));
      if (!lost.empty()) throw ofOtherVersion(database, '"' + lost + ofPlayer);
    });
  });
  if (players_.empty()) orWhyNot(path, {}, [&] { loadOld(path); });
  for (auto& [id, player] : players_) player.changes = &changes_;
}

// All were kept in one text once. It is read when the database is new, and lies there unchanged.
void World::loadOld(const std::string& path) {
  const auto bytes = engine::readFile(path);
  if (!bytes) return;
  for (auto& each : json::parse(*bytes)) {
    auto player = each.get<Player>();
    if (!player.isKept()) continue;
    // This passes his own fields too. They match no registered name and are skipped.
    for (auto& [name, value] : each.items()) takeKept(player, name, textOf(value));
    // Marked by hand, since player.changes isn't set yet. All parts have to be written, as the
    // database has none of them.
    changes_.emplace(player.id, kOwn);
    for (size_t part = 0; part < player.kept.size(); ++part) changes_.emplace(player.id, int(part));
    players_[player.id] = std::move(player);
  }
  if (!keep()) throw std::runtime_error("the players of " + path + " can't be written anew");
}

}  // namespace server
