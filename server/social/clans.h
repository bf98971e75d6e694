#pragma once
#include <map>
#include <string>
#include <vector>

#include "server/Kept.h"
#include "server/Reply.h"

namespace server {

class World;

// A clan lives with its owner.
struct Clan {
  int id = 0;  // 0: the player has founded none
  std::string name, notice;
  int badge = 1;
  int64_t coins = 0, gems = 0;
  int cups = 0;
  std::map<int32_t, int64_t> out = {};  // who was put out, and until when: seconds
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Clan, id, name, notice, badge, coins, gems, cups, out)
extern const Kept<Clan> founded;

struct Membership {
  static constexpr int kOwner = 9, kDeputy = 8;
  int clan = -1, badge = -1;  // -1: in none
  int position = 0;
  int64_t coins = 0, gems = 0;  // what the player has given
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Membership, clan, badge, position, coins, gems)
extern const Kept<Membership> memberships;

const Clan* clanOf(World& world, const Player& player);  // none without one
void writeClan(Reply& reply, const Player& player);      // its id, its badge, the badge of the rank
std::vector<Player*> membersOf(World& world, int clan);  // the highest first
void sayToClan(World& world, const Player& speaker, const std::string& text, int kind);

}  // namespace server
