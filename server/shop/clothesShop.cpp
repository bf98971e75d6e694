// The shop of clothes.
#include <algorithm>

#include "client/data/tables/PartTable.h"
#include "client/net/Cmd_Message.h"
#include "client/shop/kinds.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/characters/Wardrobe.h"
#include "server/chat/letters.h"
#include "server/goods.h"
#include "server/popups.h"
#include "server/social/privacy.h"
#include "server/texts/inventory.h"
#include "server/texts/shop.h"
#include "server/texts/social.h"
#include "server/trade.h"

namespace server {

struct Rent {
  // Also the index into a part's prices, so it must fit the table's columns.
  size_t price;  // its place in the table
  int days;
};

struct Voucher {
  int item, percent;
};
static constexpr Voucher kAllVouchers[]{{kTenPercentOff, 10}, {kQuarterOff, 25}};

// Code 2 gives the second price and 7 days, code 3 the third and 30 days. Any other code means for
// ever at the fourth price, so an unknown one never gets the cheaper rent.
static Rent rentOf(int code) {
  constexpr int kWeek = 2, kMonth = 3;
  return code == kWeek ? Rent{1, 7} : code == kMonth ? Rent{2, 30} : Rent{3, kForEverDays};
}

// Answers with the vouchers that somebody has, and sells parts for himself or as presents. Both
// sales check everything first and then hand trade a function that delivers the goods and returns
// given.
class ClothesShop {
 public:
  explicit ClothesShop(World& world) : world_(world) {}

  void tellVouchers(Player& player, Request& in) const {
    const int part = in.s("part");
    std::vector<Voucher> own;
    for (const Voucher& each : kAllVouchers)
      if (goodsOf(world_, player).count(Good::Item, each.item) > 0) own.push_back(each);
    Reply reply(Cmd::VOUCHER);
    reply.b(voucherKinds::All).s(part).b(int(own.size()));
    for (const Voucher& each : own) reply.s(each.item).b(each.percent);
    player.send(reply);
  }

  // Locked gems don't pay for presents.
  void gift(Player& player, Request& in) {
    Player* const receiver = world_.find(in.i("to"));
    // Each present is a trade of its own. The first that is refused or fails ends the loop, and
    // those before it stay given and paid.
    for (size_t left = in.count("parts"); left > 0; --left) {
      const int id = in.s("part");
      const Wardrobe::Part* const part = world_.wardrobe->find(id);
      const Rent rent = rentOf(in.b("time"));
      const int32_t amount = part ? part->price[rent.price] : 0;
      // An amount of 0 stands for an unknown part as well as for one without a price for this
      // time. It must be checked before part is used below.
      if (amount <= 0 || !receiver) return refuse(player, words::cannotBeGiven);
      if (refusesToHear(*receiver, player)) return refuse(player, words::wantsNoPresents(receiver->name));
      if (ownsForEver(world_, *receiver, id)) return refuse(player, words::hasThisAlready(receiver->name));
      const Price price = Price::fromZero(part->moneytype != 0, amount);
      const Cost cost{.price = price, .isPresent = true, .isSeenAlready = true};
      const bool isGiven = trade(world_, player, cost, [&] {
        server::give(world_, *receiver, id, rent.days);
        Reply reply(Cmd::GIFT_CLOTH);
        reply.i(player.id).u(player.name).i(receiver->id).u(receiver->name);
        writePaid(reply, price);
        reply.b(1).s(part->ID).s(rent.days);
        player.send(reply);
        // Giver and receiver get the same message, which names both.
        receiver->send(reply);
        writeOfPresent(world_, player, *receiver, nameOf(world_, Good::Part, id));
        return given;
      });
      if (!isGiven) return;
    }
  }

  void buy(Player& player, Request& in) {
    const int id = in.s("part"), code = in.b("time"), item = in.s("voucher");
    const Wardrobe::Part* const part = world_.wardrobe->find(id);
    const Rent rent = rentOf(code);
    int32_t amount = part ? part->price[rent.price] : 0;
    // Keeps a missing part from being used further down, since its amount is 0.
    if (amount <= 0) return refuse(player, words::notForSale);
    if (ownsForEver(world_, player, id)) return refuse(player, words::yoursAlready);
    const auto voucher = std::ranges::find(kAllVouchers, item, &Voucher::item);
    const bool hasVoucher = voucher != std::end(kAllVouchers);
    // An item of -1 means that no voucher is used. Any other must be one of the known ones and in
    // the player's possession.
    if (item != -1 && !(hasVoucher && goodsOf(world_, player).count(Good::Item, item) > 0))
      return refuse(player, words::noSuchVoucher);
    // A quarter off 1,000 takes 250 and leaves 750. Ten percent of 5 rounds down to 0, so 1 is
    // taken instead. The product is made in 64 bits, as a high price times the percentage could
    // overflow 32.
    if (hasVoucher) amount -= std::max(int32_t(int64_t(amount) * voucher->percent / 100), 1);
    Cost cost{.price = Price::fromZero(part->moneytype != 0, amount), .isSeenAlready = true};
    // The voucher is part of the cost, so it is settled in the same trade as the price.
    if (hasVoucher) cost.things = {{Good::Item, item, 1}};
    trade(world_, player, cost, [&] {
      server::give(world_, player, id, rent.days);
      // What was bought is put on at once.
      std::vector<int16_t> parts = player.parts;
      parts.push_back(part->ID);
      wear(world_, player, parts);
      // Comes after wear, because the reply lists what the player has on.
      tell(player, cost.price, id, rent.days);
      return given;
    });
  }

 private:
  // Both sums are written, and the money that wasn't used is 0: 300 gems become 0 and 300.
  static void writePaid(Reply& reply, const Price& price) {
    const auto paid = [&](Money money) { return price.money == money ? price.amount : 0; };
    reply.i(paid(Money::Coins)).i(paid(Money::Gems));
  }

  static void tell(const Player& player, const Price& price, int part, int days) {
    Reply reply(Cmd::BUY_PART);
    writePaid(reply, price);
    reply.b(1).s(part).s(days);
    reply.s(int(player.parts.size()));
    for (const int16_t worn : player.parts) reply.s(worn).u();
    player.send(reply);
  }

  World& world_;
};

static const Feature clothesShop([](World& world) {
  // The handlers share the shop, which lives as long as one of them does.
  const auto shop = std::make_shared<ClothesShop>(world);
  world.on(Cmd::VOUCHER, {voucherKinds::All},
           [shop](Player& player, Request& in) { shop->tellVouchers(player, in); });
  world.on(Cmd::VOUCHER, {voucherKinds::Buy}, [shop](Player& player, Request& in) { shop->buy(player, in); });
  world.on(Cmd::GIFT_CLOTH, [shop](Player& player, Request& in) { shop->gift(player, in); });
});

}  // namespace server
