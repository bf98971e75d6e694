// Packs of gems and coins: by card, by text message, or from the phone's store. The store's purchases are
// reported to a page of the server's own, which gives what was paid for.
#include <algorithm>
#include <cctype>
#include <stdexcept>
#include <string>
#include <vector>

#include "client/base/amounts.h"
#include "client/login/kinds.h"
#include "client/money/kinds.h"
#include "client/net/Cmd_Message.h"
#include "server/Allowance.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/money.h"
#include "server/popups.h"
#include "server/texts/money.h"
#include "server/texts/social.h"

namespace server {

namespace {

// The order carries a rule: gems have odd numbers and coins even ones, and `give` tells the money
// by that. A new type has to keep to it.
enum : int { kCardGems = 1, kCardCoins, kSmsGems, kSmsCoins, kStoreGems, kStoreCoins };

struct Pack {
  int type;
  Text name;
  std::string_view product;
  int32_t amount, lockedGems;
  std::string_view price;
};
// A card gives the first pack of its type, so the order counts if a type comes twice. An empty
// product marks packs that the page for purchases can't be asked for.
const Pack kPacks[]{{kStoreGems, words::handfulOfGems, "gems.small", 100, 0, "22.000 ₫"},
                    {kStoreGems, words::chestOfGems, "gems.large", 550, 50, "99.000 ₫"},
                    {kStoreCoins, words::bagOfCoins, "coins.bag", 20'000, 0, "22.000 ₫"},
                    {kCardGems, words::cardForGems, "", 100, 0, "20.000 ₫"},
                    {kCardCoins, words::cardForCoins, "", 20'000, 0, "20.000 ₫"},
                    {kSmsGems, words::gemsBySms, "8098@GEM 50", 50, 0, "15.000 ₫"}};

// What has been paid for is noted, so that nothing counts twice, whoever brings it.
std::string cardNote(const std::string& serial) { return "card " + serial; }
std::string orderNote(const std::string& order) { return "order " + order; }

// It was kept with the players once, and went with them.
struct Payments {
  std::vector<std::string> orders, cards;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Payments, orders, cards)
const Kept<Payments> payments("payments");

// Copies the old lists into the world's notes before it empties them, so no payment is forgotten
// on the way. A second run finds the lists empty and does nothing.
void takeOver(World& world) {
  for (const auto& [id, player] : world.players()) {
    const Payments& old = payments(player);
    if (old.orders.empty() && old.cards.empty()) continue;
    for (const std::string& each : old.orders) world.note(orderNote(each));
    for (const std::string& each : old.cards) world.note(cardNote(each));
    payments(*world.find(id)) = {};
  }
}

// Zero becomes an empty text, as for the locked gems of most packs.
std::string textOf(int32_t amount) { return amount ? amountInFull(amount) : ""; }

void sendPacks(Player& player, Request&) {
  Reply reply(Cmd::ADD_MONEY);
  reply.b(int(std::size(kPacks)));
  for (const Pack& each : kPacks)
    reply.b(each.type)
        .t(each.name)
        .u(each.product)
        .u(textOf(each.amount))
        .u(textOf(each.lockedGems))
        .u(each.price);
  player.send(reply);
}

// Looks for room for both parts before it gives one. Otherwise "gems.large" could pay its 550 gems
// and then fail on the 50 locked ones, and when the store told it again, the 550 would be paid
// twice.
bool give(World& world, Player& player, const Pack& pack) {
  // By the numbers of the types: 2 and 6 are even and give coins, 1 and 5 are odd and give gems.
  const Price bought{pack.type % 2 == 0 ? Money::Coins : Money::Gems, pack.amount};
  if (!hasRoomFor(player, bought.amount, bought.money) || !hasRoomForLockedGems(player, pack.lockedGems)) {
    tellAside(player, words::purseIsFull);
    return false;
  }
  return earn(world, player, bought) && earnLockedGems(world, player, pack.lockedGems);
}

// --- Cards

// However it was typed.
std::string plain(const std::string& serial) {
  // "ab 12c" and "AB12C" both become "AB12C", and so share one note. The casts are needed because
  // the character functions of C don't take negative values, which bytes above 0x7F can be in a
  // plain char.
  std::string text;
  for (const char each : serial)
    if (!std::isspace(uint8_t(each))) text += char(std::toupper(uint8_t(each)));
  return text;
}

// A PIN has eight digits, and each card is worth something once.
Text refusal(const World& world, const std::string& serial, const std::string& pin) {
  // This is true for an empty PIN as well; the check of the size turns that one away.
  const bool isNumber = std::ranges::all_of(pin, [](char digit) { return digit >= '0' && digit <= '9'; });
  if (serial.empty()) return words::typeTheSerial;
  if (pin.size() != 8 || !isNumber) return words::cardNotKnown;
  // An empty text means that nothing stands against the card.
  return world.isNoted(cardNote(serial)) ? words::cardAlreadyUsed : Text();
}

// Each is noted for ever: from one address come only so many.
void takeCard(World& world, Player& player, Request& in, int type, Allowance<>& cards) {
  // The two are read from left to right, so the serial comes before the PIN, as in the request.
  const std::string serial = plain(in.u("serial", Most::Id)), pin = plain(in.secret("PIN", Most::Id));
  const uint32_t from = player.peer->address;
  const int64_t now = world.network.clock.milliseconds();
  const Text why = cards.isLeft(from, now) ? refusal(world, serial, pin) : words::notSoFast;
  if (!why.empty()) return player.send(Reply(Cmd::SERVER_POPUP).t(why));
  // Counted before the pack is given: a card that finds no room in the purse uses up a part of the
  // allowance too.
  cards.use(from, now);
  // Noted only once the pack has been given, so a card that met a full purse can be brought again.
  // The result of the search is used unchecked: a type registered for cards needs a pack in
  // kPacks.
  if (give(world, player, *std::ranges::find(kPacks, type, &Pack::type))) world.note(cardNote(serial));
}

// --- The page for purchases

constexpr const char *kCredited = "1", *kRefused = "2", *kLater = "3";  // later: the store tells it again

// Answers what the store has to know. An unknown player or product, or a purchase without a usable
// name, is refused; one that was noted before is credited again in word only; one that finds no
// room is put off.
std::string credit(World& world, const WebForm& form) {
  const auto field = [&](const char* name) {
    const auto found = form.find(name);
    return found == form.end() ? std::string() : found->second;
  };
  Player* const player = world.findByName(field("username"));
  // A missing field reads as empty and would otherwise match the first card, whose product is
  // empty too.
  const auto pack = std::ranges::find_if(kPacks, [product = field("product")](const Pack& each) {
    return !each.product.empty() && each.product == product;
  });
  // A purchase is told with its order, with its receipt, or with both.
  constexpr size_t kLongest = 1000;
  std::vector<std::string> names;
  for (const char* const each : {"orderid", "token"})
    if (const std::string name = field(each); !name.empty() && name.size() <= kLongest) names.push_back(name);
  if (!player || player->name.empty() || pack == std::end(kPacks) || names.empty()) return kRefused;
  // One known name is enough to make it an old purchase, even if the other name is new.
  const bool isNew =
      std::ranges::none_of(names, [&](const std::string& each) { return world.isNoted(orderNote(each)); });
  // Leaves before anything is noted, so that the purchase still counts as new when the store tells
  // it again.
  if (isNew && !give(world, *player, *pack)) return kLater;
  // Old purchases pass here too. If one came first with its order alone and then with order and
  // receipt, the receipt is noted now, and a third report with only the receipt is known as well.
  for (const std::string& each : names) world.note(orderNote(each));
  return kCredited;
}

// For faults.
std::string answerAs(const std::string& mode, World& world, const WebForm& form) {
  // A mode that is none of the four words is itself sent as the answer, which lets the console try
  // out whatever reply it likes.
  if (mode == "broken") throw std::runtime_error("the page for purchases is out of order");
  if (mode == "silent") return "";
  if (mode == "works") return credit(world, form);
  if (mode != "late") return mode;
  credit(world, form);
  return "";
}

const Feature topUp([](World& world) {
  takeOver(world);
  world.on(Cmd::ADD_MONEY, {moneyKinds::Packs}, sendPacks);
  constexpr int kMostCards = 300, kHour = 60 * 60 * 1000;
  // Shared by the handlers of both card types, so 300 cards an hour from one address is the limit
  // for gems and coins together.
  const auto cards = std::make_shared<Allowance<>>(kMostCards, kHour);
  for (const int type : {kCardGems, kCardCoins})
    world.on(Cmd::ADD_MONEY, {int8_t(type)}, [type, cards](World& world, Player& player, Request& in) {
      takeCard(world, player, in, type, *cards);
    });
  world.on(Cmd::LIMIT_TIME, {limitKinds::Purchase}, [](Player&, Request& in) {
    in.u("product", Most::Id), in.secret("token", Most::Line), in.b("status");
  });
  // The first word is the product, and the rest of the line is the text, blanks included.
  world.push("purchased", "PRODUCT TEXT (the game has noted a purchase)", [](Player&, engine::Arguments& in) {
    const std::string product = in.word();
    return std::move(Reply(Cmd::INAPP_PURCHASE).u(product).u().u(in.rest()));
  });

  world.network.posted = [&world](const WebForm& form) { return credit(world, form); };
  world.console("billing",
                "works | silent | late | broken | ANSWER (late: gives what was paid for, but is silent)",
                [&world](engine::Arguments& in) {
                  // Replaces the usual handler until the command is given again; "works" brings
                  // back the usual answers. The mode is copied, as the arguments belong to this
                  // one command.
                  world.network.posted = [&world, mode = in.rest()](const WebForm& form) {
                    return answerAs(mode, world, form);
                  };
                  return "from now on";
                });
});

}  // namespace

}  // namespace server
