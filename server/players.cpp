// What is kept of the players between two runs of the server.
#include <filesystem>
#include <nlohmann/json.hpp>
#include <set>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/files/files.h"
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
  const std::string text = all.dump(1, ' ', false, nlohmann::json::error_handler_t::replace) + '\n';
  // Each device's id in it is a whole login: only the owner may read it.
  const auto write = [&] { engine::replaceFile(std::filesystem::absolute(keptIn_), engine::bytesOf(text)); };
  saveDue_ = !engine::guarded("saving the players", write);
  if (saveDue_) network.after(kSaveAfter, [this] { save(); });
}

void World::load() {
  if (keptIn_.empty()) return;
  const auto bytes = engine::readFile(keptIn_);
  if (!bytes) return;
  try {
    for (auto& each : nlohmann::json::parse(*bytes)) {
      auto player = std::make_unique<Player>(each.get<Player>());
      for (auto& [name, value] : each.items())
        if (!ownFields().contains(name)) player->kept[name] = std::make_unique<Unread>(value);
      const int32_t id = player->id;
      players_[id] = std::move(player);
    }
  } catch (const nlohmann::json::exception&) {  // whose message quotes what it read
    throw std::runtime_error(keptIn_ + " is damaged: the players cannot be read from it");
  }
}

}  // namespace server
