// What is kept of the players between two runs of the server.
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "server/World.h"

namespace server {

static constexpr int kSaveAfter = 2000;  // milliseconds from the first change

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Thing, id, item, area, x, y, direction)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Player, id, device, account, passwordHash, name, gender,
                                                parts, coins, gems, lockedGems, danceLevel, dancePercent,
                                                homeLevel, homePercent, intro, status, title, friends, things)

void World::changed() {
  if (keptIn_.empty() || saveDue_) return;
  saveDue_ = true;
  network.after(kSaveAfter, [this] { save(); });
}

void World::save() {
  if (!saveDue_) return;
  nlohmann::json all = nlohmann::json::array();
  for (auto& [id, player] : players_) all.push_back(*player);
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
    const int32_t id = player->id;
    players_[id] = std::move(player);
  }
}

}  // namespace server
