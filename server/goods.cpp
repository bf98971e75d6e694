#include "server/goods.h"

#include <algorithm>

#include "server/World.h"

namespace server {

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Goods::Owned, kind, id, count, until, rocks)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Goods, all)

// Something to try everything out with.
static Goods firstGoods(const Player& player) {
  constexpr int kBoy = 1, kJacket = 421, kPompomHat = 502, kStrawHat = 503, kSchoolBag = 518;
  static constexpr int kBoys[]{kJacket, 424, 443, 463, 481}, kGirls[]{433, 434, 453, 473, 142};
  constexpr int kFirework = 4, kFlowers = 5, kBagOfCoins = 7;
  constexpr int kLittleStarStone = 1, kPolish = 101, kLuckyCoin = 102, kStardust = 103;
  Goods goods;
  for (int part : player.parts) goods.give(Good::Part, part);
  for (int part : player.gender == kBoy ? kBoys : kGirls) goods.give(Good::Part, part);
  for (int part : {kPompomHat, kStrawHat, kSchoolBag}) goods.give(Good::Part, part);
  for (int voucher : {kTenPercentOff, kQuarterOff}) goods.give(Good::Item, voucher);
  for (auto [item, count] : {std::pair(kFirework, 3), {kFlowers, 2}, {kBagOfCoins, 3}})
    goods.give(Good::Item, item, count);
  for (auto [rock, count] : {std::pair(kLittleStarStone, 30), {kPolish, 5}, {kLuckyCoin, 3}, {kStardust, 20}})
    goods.give(Good::Rock, rock, count);
  return goods;
}
static const Kept<Goods> kept("goods", firstGoods);

static auto find(auto& all, Good kind, int id) {
  return std::ranges::find_if(all, [=](const auto& each) { return each.kind == kind && each.id == id; });
}

Goods::Owned* Goods::find(Good kind, int id) {
  const auto found = server::find(all, kind, id);
  return found == all.end() ? nullptr : &*found;
}

int64_t Goods::count(Good kind, int id) const {
  const auto found = server::find(all, kind, id);
  return found == all.end() ? 0 : found->count;
}

void Goods::give(Good kind, int id, int64_t count, int64_t until) {
  if (count <= 0) return;
  const auto found = server::find(all, kind, id);
  if (found == all.end()) {
    all.push_back({kind, id, count, until});
    return;
  }
  found->count += count;
  const bool isForEver = found->until == kForEver || until == kForEver;
  found->until = isForEver ? kForEver : std::max(found->until, until);
}

bool Goods::take(Good kind, int id, int64_t count) {
  const auto found = server::find(all, kind, id);
  if (count <= 0 || found == all.end() || found->count < count) return false;
  found->count -= count;
  if (found->count == 0) all.erase(found);
  return true;
}

void writeMarks(Reply& reply, const Player& player, int part) {
  constexpr int kRock = 0;
  const auto& all = kept(player).all;
  const auto owned = find(all, Good::Part, part);
  const std::vector<int> rocks = owned == all.end() ? std::vector<int>() : owned->rocks;
  reply.b(int(rocks.size()));
  for (const int rock : rocks) reply.b(kRock).s(rock);
}

Goods& goodsOf(World& world, Player& player) {
  Goods& goods = kept(player);
  const int64_t now = world.network.clock.wallSeconds();
  std::erase_if(goods.all,
                [=](const auto& each) { return each.until != Goods::kForEver && each.until <= now; });
  return goods;
}

}  // namespace server
