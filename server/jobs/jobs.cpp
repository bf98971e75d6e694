// Crafts: what players have learned, and what they make of materials.
#include "server/jobs/jobs.h"

#include <algorithm>
#include <map>
#include <utility>

#include "client/data/tables/ItemTable.h"
#include "client/data/tables/JobTable.h"
#include "client/data/tables/ProductTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/jobs/kinds.h"
#include "client/net/Cmd_Message.h"
#include "content/Built.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/farm/farm.h"
#include "server/goods.h"
#include "server/social/deeds.h"
#include "server/texts/jobs.h"
#include "server/trade.h"

namespace server {

// `level()` is worked out from experience, so only experience needs keeping: 0 to 39 is level 1,
// 40 is level 2, and from 3960 on it stays at 100.
struct Craft {
  int job = 0;  // from 1; 0: none
  int experience = 0;
  int level() const { return std::min(1 + experience / 40, 100); }
};
// A record that lacks a field still loads, and the field keeps its default from the struct.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Craft, job, experience)
static const Kept<Craft> crafts("craft");

bool isCook(const Player& player) {
  constexpr int kCook = 1;
  return crafts(player).job == kCook;
}

using Recipes = std::vector<ItemCreateJob>;

// The highest `stateRequire` among this craft's recipes that the level already allows, so their
// order in the table doesn't matter. It is 0 when none is open yet.
static int stageOf(const Recipes& all, const Craft& craft) {
  int stage = 0;
  for (const auto& each : all)
    if (each.typeJob == craft.job && each.lvlJobRequire <= craft.level())
      stage = std::max<int>(stage, each.stateRequire);
  return stage;
}

// Answers with the player's recipes, or asks for a choice while there is no craft. Recipes above
// the level are listed too; `make` is what holds them back.
static void tellRecipes(Player& player, const Recipes& all) {
  const Craft& craft = crafts(player);
  if (craft.job == 0) return player.send(Reply(Cmd::JOB).b(jobKinds::Ask).b(0));
  Reply reply(Cmd::JOB);
  reply.b(jobKinds::Recipes).b(craft.job).b(craft.level()).b(stageOf(all, craft));
  // The count goes ahead of the IDs, so both must pick recipes by the same condition.
  reply.s(int(std::ranges::count(all, craft.job, &ItemCreateJob::typeJob)));
  for (const auto& each : all)
    if (each.typeJob == craft.job) reply.s(each.ID);
  player.send(reply);
}

// With what the first three recipes need.
static void learn(World& world, Player& player, Request& in, const Recipes& all) {
  const int job = in.b("job");
  // A craft is chosen once. A number outside 1 to 5, or a second choice, changes nothing and only
  // gets the present state again, so the gifts below can't be had twice.
  if (job < 1 || job > 5 || crafts(player).job != 0) return tellRecipes(player, all);
  crafts(player) = {job, 0};
  int recipes = 3;
  for (const auto& recipe : all) {
    // `recipes` goes down only for recipes of this craft, because the first condition skips the
    // others before it is reached. It reads 3, 2 and 1 for those that give something.
    if (recipe.typeJob != job || recipes-- <= 0) continue;
    for (const auto& each : recipe.listMat) goodsOf(world, player).give(Good::Item, each.IDMat, each.numAdd);
    for (const auto& each : recipe.listSub) goodsOf(world, player).give(Good::Item, each.IDMat);
  }
  tellRecipes(player, all);
}

// The 1 after `Make` marks a refusal; `make` sends 0 there when it succeeds.
static void refuse(const Player& player, const Text& why) {
  player.send(Reply(Cmd::JOB).b(jobKinds::Make).b(1).t(why));
}

// What the farm gives lies in its warehouse, under the same name as the material.
static std::map<int, int> productsByMaterial(const World& world) {
  std::map<int, int> all;
  const auto products = readTable<ProductTable::File>(world.content.table(TableId::Products)).products;
  for (const auto& item : readTable<ItemTable::File>(world.content.table(TableId::Items)).items)
    if (const auto found = std::ranges::find(products, item.name, &ProductInfo::name);
        found != products.end())
      all[item.IDInfo] = found->IDProduct;
  return all;
}

// Everything is checked and reckoned on copies first; goods, harvest and experience change only
// from the trade on, so each refusal before it leaves the player as he was.
static void make(World& world, Player& player, Request& in, const Recipes& all,
                 const std::map<int, int>& products) {
  constexpr uint8_t kClothes = 4;
  constexpr int kForRecipe = 20, kForExtra = 10;
  Craft& craft = crafts(player);
  const int id = in.s("recipe");
  std::vector<int> extras;
  // -1 stands for an empty place among the extras. It is still read, as the count includes it.
  for (size_t left = in.count("extras"); left > 0; --left)
    if (const int extra = in.s("extra"); extra != -1) extras.push_back(extra);
  // The craft must match as well as the ID, else a player could make what another craft knows.
  const auto recipe = std::ranges::find_if(
      all, [&](const ItemCreateJob& each) { return each.ID == id && each.typeJob == craft.job; });
  if (recipe == all.end() || recipe->lvlJobRequire > craft.level())
    return refuse(player, words::cannotMakeYet);
  // Extras are counted before the basic materials are added, so a count above 1 can only mean that
  // an extra was named twice. Afterwards both add up: a material needed twice that is also chosen
  // as an extra is needed three times.
  std::map<int, int> needs;
  for (const int extra : extras) {
    const bool isMeant = std::ranges::count(recipe->listSub, extra, &MatItemCreateJob::IDMat) > 0;
    if (!isMeant || ++needs[extra] > 1) return refuse(player, words::doesNotBelongInIt);  // each goes in once
  }
  for (const auto& each : recipe->listMat) needs[each.IDMat] += each.numAdd;
  Cost cost{.price = {Money::Coins, recipe->priceXu}, .more = {Money::Gems, recipe->priceGem}};
  // A copy, from which the loop takes what it needs. Two materials that lead to the same product
  // draw on the same stock here.
  auto harvest = std::as_const(farmOf(world, player)).products;
  for (const auto& [material, count] : needs) {
    // The player's own goods go first, and the farm fills the gap. With 5 needed and 3 owned, the
    // cost takes 3 and the harvest 2; if only 1 lies there, it falls to -1 and the recipe is
    // refused. A product that isn't there starts at 0 and so fails too.
    const int64_t own = std::min<int64_t>(usable(world, player, Good::Item, material), count);
    if (own > 0) cost.things.push_back({Good::Item, material, own});
    if (own == count) continue;
    const auto product = products.find(material);
    if (product == products.end() || (harvest[product->second] -= int(count - own)) < 0)
      return refuse(player,
                    whyNotUsable(world, player, Good::Item, material, count, words::ingredientsMissing));
  }
  const Text why = tryTrade(world, player, cost, [&] {
    // Clothes are worn and so are given as a part, all else as an item, both under the recipe's
    // own ID.
    goodsOf(world, player).give(recipe->typeItem == kClothes ? Good::Part : Good::Item, recipe->ID);
    // Products that were used up leave no entry with 0 behind in the warehouse.
    std::erase_if(harvest, [](const auto& each) { return each.second == 0; });
    farmOf(world, player).products = std::move(harvest);
    return given;
  });
  // An empty text means that the trade went through. Experience and the deed are counted only
  // after that.
  if (!why.empty()) return refuse(player, why);
  // With two extras this is 20 + 2 * 10 = 40, just enough for a level. It is added before the
  // reply is built, so level and stage in it are the new ones.
  const int experience = kForRecipe + int(extras.size()) * kForExtra;
  craft.experience += experience;
  ++deeds(player).crafted;
  player.send(Reply(Cmd::JOB)
                  .b(jobKinds::Make)
                  .b(0)
                  .t(words::wellDone(world.named(recipe->nameItem)))
                  .s(experience)
                  .b(craft.level())
                  .b(stageOf(all, craft)));
}

// The tables are read once, at the start. The handlers outlive this function, so they share the
// recipes through a pointer that each of them holds.
static const Feature jobs([](World& world) {
  const auto all =
      std::make_shared<const Recipes>(readTable<JobTable::File>(world.content.table(TableId::Jobs)).items);
  world.on(Cmd::JOB, {jobKinds::Ask}, [all](Player& player, Request&) { tellRecipes(player, *all); });
  world.on(Cmd::JOB, {jobKinds::Learn},
           [all](World& world, Player& player, Request& in) { learn(world, player, in, *all); });
  world.on(Cmd::JOB, {jobKinds::Make},
           [all, products = productsByMaterial(world)](World& world, Player& player, Request& in) {
             make(world, player, in, *all, products);
           });
});

}  // namespace server
