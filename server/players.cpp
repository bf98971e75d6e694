// What is kept of the players between two runs of the server.
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <set>
#include <stdexcept>

#include "server/World.h"

namespace server {

static constexpr int kSaveAfter = 2000;  // milliseconds from the first change

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Player, id, device, account, passwordHash, name, gender,
                                                parts, coins, gems, lockedGems, danceLevel, dancePercent,
                                                homeLevel, homePercent, intro, status, title, friends)

// A feature's part as it was read, until that feature asks for it.
struct Unread : KeptPart {
  explicit Unread(const nlohmann::json& value) : value(value) {}
  nlohmann::json json() const override { return value; }
  const nlohmann::json value;
};

static const nlohmann::json& ownFields() {
  static const nlohmann::json fields = Player();
  return fields;
}

void claimName(const char* name) {
  static std::set<std::string> claimed;
  if (ownFields().contains(name) || !claimed.insert(name).second)
    throw std::logic_error(std::string("two things of a player are kept as ") + name);
}

void World::changed() {
  if (keptIn_.empty() || saveDue_) return;
  saveDue_ = true;
  network.after(kSaveAfter, [this] { save(); });
}

void World::save() {
  if (!saveDue_) return;
  nlohmann::json all = nlohmann::json::array();
  for (auto& [id, player] : players_) {
    nlohmann::json& row = all.emplace_back(*player);
    for (auto& [name, part] : player->kept) row[name] = part->json();
  }
  // A crash in between leaves the file of before.
  const std::string next = keptIn_ + ".new";
  std::ofstream file(next);
  file << all.dump(1, ' ', false, nlohmann::json::error_handler_t::replace) << std::endl;
  if (!file) throw std::runtime_error("cannot write " + next);
  file.close();
  std::filesystem::rename(next, keptIn_);
  saveDue_ = false;
}

void World::load() {
  if (keptIn_.empty() || !std::filesystem::exists(keptIn_)) return;
  std::ifstream file(keptIn_);
  for (auto& each : nlohmann::json::parse(file)) {
    auto player = std::make_unique<Player>(each.get<Player>());
    for (auto& [name, value] : each.items())
      if (!ownFields().contains(name)) player->kept[name] = std::make_unique<Unread>(value);
    const int32_t id = player->id;
    players_[id] = std::move(player);
  }
}

}  // namespace server
