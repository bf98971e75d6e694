#include "server/goods.h"

#include <algorithm>

#include "server/World.h"

namespace server {

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Goods::Owned, kind, id, count, until)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Goods, all)

static Goods firstGoods(const Player& player) {
  Goods goods;
  for (int part : player.parts) goods.give(Good::Part, part);
  for (int voucher : {kTenPercentOff, kQuarterOff}) goods.give(Good::Item, voucher);
  return goods;
}
static const Kept<Goods> kept("goods", firstGoods);

static auto find(auto& all, Good kind, int id) {
  return std::ranges::find_if(all, [=](const auto& each) { return each.kind == kind && each.id == id; });
}

int64_t Goods::count(Good kind, int id) const {
  const auto found = find(all, kind, id);
  return found == all.end() ? 0 : found->count;
}

void Goods::give(Good kind, int id, int64_t count, int64_t until) {
  if (count <= 0) return;
  const auto found = find(all, kind, id);
  if (found == all.end()) {
    all.push_back({kind, id, count, until});
    return;
  }
  found->count += count;
  const bool isForEver = found->until == kForEver || until == kForEver;
  found->until = isForEver ? kForEver : std::max(found->until, until);
}

bool Goods::take(Good kind, int id, int64_t count) {
  const auto found = find(all, kind, id);
  if (count <= 0 || found == all.end() || found->count < count) return false;
  found->count -= count;
  if (found->count == 0) all.erase(found);
  return true;
}

Goods& goodsOf(World& world, Player& player) {
  Goods& goods = kept(player);
  const int64_t now = world.network.clock.wallSeconds();
  std::erase_if(goods.all,
                [=](const auto& each) { return each.until != Goods::kForEver && each.until <= now; });
  return goods;
}

}  // namespace server
