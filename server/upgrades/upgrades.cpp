// Better rocks, better clothes, and rocks set into clothes.
#include "server/texts/upgrades.h"

#include <algorithm>
#include <set>
#include <utility>

#include "client/data/tables/UpgradeTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "client/upgrades/kinds.h"
#include "content/Built.h"
#include "content/tables/pictureIds.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/characters/Wardrobe.h"
#include "server/goods.h"
#include "server/people/residents.h"
#include "server/records.h"
#include "server/texts/inventory.h"
#include "server/texts/jobs.h"
#include "server/texts/shop.h"
#include "server/trade.h"

namespace server {

namespace {

constexpr size_t kMostRocks = 3;
// kLast goes with an upgrade that was refused before anything was spent. kFailure there means that
// it was tried and paid for, but didn't work.
enum Status { kFailure, kSuccess, kLast };

Reply outcome(int kind, Status status, const Text& text) {
  return std::move(Reply(Cmd::UPGRADE_ITEM).b(kind).b(status).t(text));
}

// One of these serves all requests and holds the luck that the console sets. It keeps a reference
// to the world, which therefore has to outlive it.
class Smithy {
 public:
  explicit Smithy(World& world)
      : world_(world), table_(readTable<UpgradeTable::File>(world.content.table(TableId::Upgrades))) {}

  int luck = -1;  // percent of all upgrades; -1: as the table says

  // --- One becomes another

  template <class Formula>
  void upgrade(Player& player, Request& in, int kind, const std::vector<Formula>& formulas,
               int16_t Formula::*made) {
    const int id = in.s("made"), money = in.b("money");
    std::vector<FormulaMaterial> spent;
    for (size_t left = in.count("extras"); left > 0; --left) spent.push_back({int16_t(in.s("extra")), 1});
    std::set<int> kinds;  // one of each helps
    // Refuses an unknown id, a material that is no extra, and a second extra of the same type even
    // under another id. helpedBy relies on this: it uses what find returns without asking whether
    // there is anything.
    const bool helps = std::ranges::all_of(spent, [&](const FormulaMaterial& each) {
      const materialUpdateInfo* const extra = find(each.idMaterial);
      return extra && extra->isExtra() && kinds.insert(extra->type).second;
    });
    // made names the field that holds the result, so the same search works for rocks and for
    // clothes.
    const auto formula = std::ranges::find(formulas, id, made);
    if (formula == formulas.end()) return tell(player, kind, kLast, words::cannotBeMade, {});
    if (kind == upgradeKinds::UpgradeClothes && ownsForEver(world_, player, id))
      return tell(player, kind, kLast, words::yoursAlready, {});
    if (!helps) return tell(player, kind, kLast, words::ingredientsMissing, {});
    // When the luck is set by hand, helpedBy isn't called, and all extras are used up.
    const int chance = luck >= 0 ? luck : helpedBy(spent, formula->perSuccess);
    // Has to come after helpedBy, which would take these materials for helpers too.
    spent.insert(spent.end(), formula->materials.begin(), formula->materials.end());
    Cost cost{.price = priceOf(formula->priceXu, formula->priceGem, money),
              .missing = words::ingredientsMissing};
    // Only a negative price stops it here. An upgrade may cost nothing but its materials.
    if (cost.price.amount < 0) return tell(player, kind, kLast, words::ingredientsMissing, {});
    // Decided before the trade, because the cost depends on it: what is merely needed and what is
    // lost.
    const bool isSuccess = world_.network.clock.random(0, 100) < chance;
    // Clothes are lost only when they have become something else.
    for (const FormulaMaterial& each : spent) {
      // Rocks and extras are used up either way. Clothes in a failed try go into with: he must
      // have them, but keeps them.
      const auto [good, thing] = goodOf(each.idMaterial);
      (good == Good::Part && !isSuccess ? cost.with : cost.things).push_back({good, thing, each.number});
    }
    const Text why = tryTrade(world_, player, cost, [&] {
      if (isSuccess)
        goodsOf(world_, player).give(kind == upgradeKinds::UpgradeRock ? Good::Rock : Good::Part, id);
      // The order matters. The new clothes were given just above, so takeOver finds them; the old
      // ones are taken only after this giver returns, so their rocks can still be moved.
      if (isSuccess && kind == upgradeKinds::UpgradeClothes) takeOver(player, spent, id);
      return given;
    });
    // Nothing was taken, so the list of what was spent is empty.
    if (!why.empty()) return tell(player, kind, kLast, why, {});
    tell(player, kind, isSuccess ? kSuccess : kFailure,
         isSuccess ? Text(words::itWorked) : words::notThisTime(chance), spent);
  }
  void upgradeRock(Player& player, Request& in) {
    upgrade(player, in, upgradeKinds::UpgradeRock, table_.rockFormulas, &FormulaUpdateRockInfo::idRock);
  }
  void upgradeClothes(Player& player, Request& in) {
    upgrade(player, in, upgradeKinds::UpgradeClothes, table_.itemFormulas, &FormulaUpdateItemInfo::idItemEf);
  }

  void buy(Player& player, Request& in) {
    const int id = in.s("rock"), count = in.s("count"), money = in.b("money");
    const materialUpdateInfo* const rock = find(id);
    // An unknown rock gets an empty price and is turned away below, like one that has no price in
    // this money. The client can't buy by sending an id that isn't in the table.
    const Price price = rock ? priceOf(rock->priceXu, rock->priceGem, money) : Price();
    if (price.total() <= 0 || count < 1)
      return player.send(outcome(upgradeKinds::BuyRock, kFailure, words::notForSale));
    trade(world_, player, {.price = price, .times = count}, [&] {
      goodsOf(world_, player).give(Good::Rock, id, count);
      const Text text = words::itIsYours(nameOf(world_, Good::Rock, id, count));
      player.send(outcome(upgradeKinds::BuyRock, kSuccess, text).s(id).b(0).s(count));
      return given;
    });
  }

  // --- Rocks in clothes

  Reply inlayList(Player& player) const {
    std::vector<int> parts;
    // Collected first, because their number is written before them. canBeInlaid is asked here and
    // in inlay, so the list offers what inlay accepts.
    for (const auto& each : goodsOf(world_, player).all)
      if (each.kind == Good::Part && canBeInlaid(each)) parts.push_back(each.id);
    Reply reply(Cmd::UPGRADE_ITEM);
    reply.b(upgradeKinds::Inlays).s(int(parts.size()));
    for (const int part : parts) {
      reply.s(part);
      writeMarks(reply, player, part);
    }
    return reply;
  }

  void inlay(Player& player, Request& in) {
    const int part = in.s("part"), id = in.s("rock"), money = in.b("money");
    Goods::Owned* const owned = goodsOf(world_, player).find(Good::Part, part);
    const materialUpdateInfo* const rock = find(id);
    // The order keeps this from using a null pointer: canBeInlaid is reached only when he owns the
    // part.
    const bool fits = owned && rock && rock->isRock() && canBeInlaid(*owned);
    // If it doesn't fit, the price stays empty and the trade still begins. So he hears first that
    // the rock or the clothes are missing, if they are, and only then that the stone can't be set.
    const Cost cost{.price = fits ? priceOf(rock->priceXuGhep, rock->priceGemGhep, money) : Price(),
                    .things = {{Good::Rock, id, 1}},
                    .with = {{Good::Part, part, 1}}};
    const Text why = tryTrade(world_, player, cost, [&]() -> Text {
      // A price above 0 also proves that all of it fits, so owned can be used from here on.
      if (cost.price.amount <= 0) return words::stoneCannotBeSet;
      // The rock is put into the clothes first; the trade takes it from his things after this
      // giver has returned.
      owned->rocks.push_back(id);
      Reply reply = outcome(upgradeKinds::Inlay, kSuccess, words::itSparkles);
      reply.s(0).b(0).s(id).s(part);
      // Clothes that he isn't wearing change nothing in how he looks, so nothing more is sent
      // about them.
      const bool isWorn = std::ranges::count(player.parts, part) > 0;
      if (isWorn) writeMarks(reply, player, part);
      player.send(reply);
      if (isWorn) tellClothes(world_, player);
      return given;
    });
    // Has the same fields as the good answer, with -1 in place of the rock.
    if (!why.empty()) player.send(outcome(upgradeKinds::Inlay, kFailure, why).s(0).b(0).s(-1).s(part));
  }

 private:
  static Price priceOf(int32_t coins, int32_t gems, int money) {
    // 1 means coins, and any other number means gems.
    return money == 1 ? Price{Money::Coins, coins} : Price{Money::Gems, gems};
  }

  const materialUpdateInfo* find(int id) const {
    const auto found = std::ranges::find(table_.materials, id, &materialUpdateInfo::ID);
    return found == table_.materials.end() ? nullptr : &*found;
  }

  // Some materials are clothes.
  std::pair<Good, int> goodOf(int id) const {
    // A material of the type CLOTHING stands for the clothes whose id is in idImg. All others,
    // unknown ones too, count as rocks under their own id.
    const materialUpdateInfo* const material = find(id);
    const bool isClothing = material && material->type == materialUpdateInfo::CLOTHING;
    return isClothing ? std::pair(Good::Part, int(material->idImg)) : std::pair(Good::Rock, id);
  }

  // The chance with those who help. Where the others make it certain already, one isn't used up.
  int helpedBy(std::vector<FormulaMaterial>& helpers, int chance) const {
    constexpr int8_t kByALot = 11;
    constexpr int kCertain = 100;
    // Type 11 adds 20 percent, any other extra 10.
    const auto help = [this](const FormulaMaterial& each) {
      return find(each.idMaterial)->type == kByALot ? 20 : 10;
    };
    for (const FormulaMaterial& each : helpers) chance += help(each);
    // An extra is left out if the chance stays at 100 or more without it. With 85, a 20 and a 10
    // make 115: the 10 can go, which leaves 105, but the 20 can't, as 85 would remain. With 75
    // they make 105 and both are used. Going from the back, an erase doesn't move those still to
    // be looked at. What is erased here is neither taken nor told as spent.
    for (size_t i = helpers.size(); i-- > 0;) {
      if (chance - help(helpers[i]) < kCertain) continue;
      chance -= help(helpers[i]);
      helpers.erase(helpers.begin() + long(i));
    }
    return chance;
  }

  // It is worn in their place, with the rocks that were in them.
  void takeOver(Player& player, const std::vector<FormulaMaterial>& materials, int made) {
    for (const FormulaMaterial& each : materials) {
      const auto [kind, id] = goodOf(each.idMaterial);
      if (kind != Good::Part) continue;
      Goods& goods = goodsOf(world_, player);
      // Both parts have to be there: the trade has checked the old one, and the new one was given
      // just before. The exchange empties the old part, so no rock is in two places.
      for (const int rock : std::exchange(goods.find(kind, id)->rocks, {})) {
        // Looked up again for each rock, so that no reference is held across a give. Up to three
        // rocks go into the new clothes and the rest back among his things: of two parts with two
        // rocks each, the fourth rock comes back.
        auto& rocks = goods.find(kind, made)->rocks;
        rocks.size() < kMostRocks ? rocks.push_back(rock) : goods.give(Good::Rock, rock);
      }
      // What he wasn't wearing is not put on him, but its rocks have been moved all the same.
      if (std::ranges::count(player.parts, id) == 0) continue;
      std::ranges::replace(player.parts, int16_t(id), int16_t(made));
      world_.changed(player);
      tellClothes(world_, player);
    }
  }

  bool canBeInlaid(const Goods::Owned& owned) const {
    const Wardrobe::Part* const part = world_.wardrobe->find(owned.id);
    // Clothes must be owned for ever, have room for another rock, and lie in one of the slots that
    // the table names.
    return part && owned.until == Goods::kForEver && owned.rocks.size() < kMostRocks &&
           std::ranges::count(table_.slots, part->zOrder) > 0;
  }

  static void tell(const Player& player, int kind, Status status, const Text& text,
                   const std::vector<FormulaMaterial>& spent) {
    Reply reply = outcome(kind, status, text);
    // The number of materials comes before them and is 0 after a refusal.
    reply.s(0).b(0).b(int(spent.size()));
    for (const FormulaMaterial& each : spent) reply.s(each.idMaterial).b(each.number);
    player.send(reply.s(0));
  }

  World& world_;
  // Must not change, since find hands out pointers into it.
  const UpgradeTable::File table_;
};

void open(const Player& player, int kind) { player.send(Reply(Cmd::UPGRADE_ITEM).b(kind)); }

// The list of inlays is the only entry that needs the table. It makes a Smithy just for that
// moment; the luck set on the console isn't known to it, but the list doesn't use it.
const MenuEntries entries{
    {MenuOf::Person, kSmith, content::kMenuStones, words::betterStones,
     [](World&, Player& player, int32_t) { open(player, upgradeKinds::Rocks); }},
    {MenuOf::Person, kSmith, content::kMenuClothes, words::betterClothes,
     [](World&, Player& player, int32_t) { open(player, upgradeKinds::Clothes); }},
    {MenuOf::Person, kSmith, content::kMenuSetStone, words::setStone,
     [](World& world, Player& player, int32_t) { player.send(Smithy(world).inlayList(player)); }},
    {MenuOf::Person, kSmith, content::kMenuBuyStones, words::buyStones,
     [](World&, Player& player, int32_t) { open(player, upgradeKinds::Shop); }}};

const Feature upgrades([](World& world) {
  // All handlers below share it, so a new luck counts from the next upgrade on, for everybody.
  const auto smithy = std::make_shared<Smithy>(world);
  world.on(Cmd::UPGRADE_ITEM, {upgradeKinds::Inlays},
           [smithy](Player& player, Request&) { player.send(smithy->inlayList(player)); });
  world.on(Cmd::UPGRADE_ITEM, {upgradeKinds::UpgradeRock},
           [smithy](Player& player, Request& in) { smithy->upgradeRock(player, in); });
  world.on(Cmd::UPGRADE_ITEM, {upgradeKinds::UpgradeClothes},
           [smithy](Player& player, Request& in) { smithy->upgradeClothes(player, in); });
  world.on(Cmd::UPGRADE_ITEM, {upgradeKinds::BuyRock},
           [smithy](Player& player, Request& in) { smithy->buy(player, in); });
  world.on(Cmd::UPGRADE_ITEM, {upgradeKinds::Inlay},
           [smithy](Player& player, Request& in) { smithy->inlay(player, in); });
  world.console("luck", "PERCENT (of all upgrades; -1: as usual)", [smithy](engine::Arguments& in) {
    smithy->luck = int(in.number());
    return "ok";
  });
  world.push("smith", "KIND (0 rocks, 1 clothes, 2 the shop of rocks, 4 inlays)",
             [smithy](Player& player, engine::Arguments& in) {
               const int kind = int(in.number());
               // Only the inlays need a list with them; every other kind is sent as a bare number,
               // just as open does.
               return kind == upgradeKinds::Inlays ? smithy->inlayList(player)
                                                   : std::move(Reply(Cmd::UPGRADE_ITEM).b(kind));
             });
});

}  // namespace

}  // namespace server
