/*
 * Recognizes words that come a second time because the connection broke before the speaker's
 * client knew they had arrived. Each speaker has a list of what he said, with the number of the
 * connection, the time and a hash. An entry goes once its arrival is certain, once it is too old,
 * or once later words show that it won't be repeated. What is left from an earlier connection is
 * compared with what comes now.
 */
#include "server/chat/comesAgain.h"

#include <algorithm>
#include <functional>
#include <map>
#include <vector>

#include "server/Peer.h"
#include "server/Single.h"
#include "server/Timer.h"

namespace server {

namespace {

class Said {
 public:
  explicit Said(World& world) : world_(world) {}
  bool comesAgain(Player& speaker, const std::string& words);

 private:
  struct Words {
    int64_t line, at;  // its number, milliseconds
    size_t hash;
  };
  struct Unproven {
    std::vector<Words> all = {};
    Timer end = {};
  };
  World& world_;
  std::map<int32_t, Unproven> unproven_;  // by speaker: his client may not have heard that it came
};

// It comes before he is anywhere, in its order: nobody could have typed it anew by then.
bool Said::comesAgain(Player& speaker, const std::string& words) {
  constexpr int64_t kPatience = 2 * 60'000;
  const int64_t line = speaker.peer->number, now = world_.network.clock.milliseconds();
  const size_t hash = std::hash<std::string>()(words);
  const auto isEarlier = [line](const Words& each) { return each.line != line; };
  auto& [all, end] = unproven_[speaker.id];
  // Starts anew with each of his words, so the whole entry goes two minutes after the last.
  end = world_.network.timer(kPatience, [this, id = speaker.id] { unproven_.erase(id); });
  std::erase_if(all, [now](const Words& each) { return each.at + kPatience < now; });
  if (speaker.hasArrived) std::erase_if(all, isEarlier);
  const auto before =
      std::ranges::find_if(all, [&](const Words& each) { return isEarlier(each) && each.hash == hash; });
  const bool isAgain = before != all.end();
  const auto known = isAgain ? before + 1 : before;
  all.erase(std::remove_if(all.begin(), known, isEarlier), known);
  all.push_back({line, now, hash});
  world_.whenCertain(speaker, [this, line](Player& hearer, bool hasCome) {
    const auto own = unproven_.find(hearer.id);
    if (!hasCome || own == unproven_.end()) return;
    auto& open = own->second.all;
    // Each call takes one entry of its line, the oldest. If the words haven't come, the entry
    // stays to be compared.
    const auto oldest = std::ranges::find(open, line, &Words::line);
    if (oldest != open.end()) open.erase(oldest);
  });
  return isAgain;
}

const Single<Said> said;

}  // namespace

bool comesAgain(World& world, Player& speaker, const std::string& words) {
  return said(world).comesAgain(speaker, words);
}

}  // namespace server
