// The hall: three idols on a stage, to whom players bring flowers. The guests don't see each other.
#include "server/idols/idols.h"

#include <algorithm>
#include <map>
#include <set>
#include <utility>
#include <vector>

#include "client/base/maps.h"
#include "client/idols/kinds.h"
#include "client/net/Cmd_Message.h"
#include "content/tables/modelIds.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/Single.h"
#include "server/World.h"
#include "server/characters/actionIds.h"
#include "server/people/residents.h"
#include "server/popups.h"
#include "server/texts/idols.h"

namespace server {

namespace {

constexpr int kAside = 70;  // how the idol then stands, so that one sees both
constexpr engine::Vec3 kCarpet{150, 0, 46}, kDoor{95, 0, -96}, kCurtain{-95, 0, -112};
constexpr int32_t kFirstIdol = 1'000'000'031;

const Residents idols{{.id = kFirstIdol,
                       .name = words::miraMoon,
                       .gender = genders::Girl,
                       .parts = {31, 413, 432, 451, 220},
                       .room = maps::kHall,
                       .position = {42, 0, -30},
                       .lines = {words::thanksForComing},
                       .action = kWaveArms},
                      {.id = kFirstIdol + 1,
                       .name = words::djBao,
                       .gender = genders::Boy,
                       .parts = {22, 2, 422, 441, 8},
                       .room = maps::kHall,
                       .position = {0, 0, -46},
                       .action = kSideStep},
                      {.id = kFirstIdol + 2,
                       .name = words::linhStar,
                       .gender = genders::Girl,
                       .parts = {31, 260, 213, 218, 219},
                       .room = maps::kHall,
                       .position = {-42, 0, -30},
                       .action = kRobot}};

// Nobody walks through another idol: one comes to the outer ones past the audience, and to the one in the
// middle from behind. Whoever gives his place to somebody new leaves at the back.
engine::Vec3 wayTo(engine::Vec3 idol) { return idol.x == 0 ? kDoor : kCarpet; }
engine::Vec3 wayOutOf(engine::Vec3 idol) { return idol.x > 0 ? kDoor : kCurtain; }

struct Presents {
  int given = 0;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Presents, given)
const Kept<Presents> presents("presentsForIdols");

std::vector<Player*> idolsOf(World& world) {
  std::vector<Player*> all;
  for (Player& each : world.residents)
    if (each.place.room == maps::kHall) all.push_back(&each);
  return all;
}

Reply& write(Reply& reply, const Player& player) {
  reply.i(player.id).t(player.shownName()).b(player.gender).b(player.motion).b(int(player.parts.size()));
  for (const int16_t part : player.parts) reply.s(part);
  for (int i = 0; i < 5; ++i) reply.s(-1);  // neither clan nor badges
  return reply.i(0).i(0);
}

void tellRanking(World& world, const Player& player) {
  Reply reply(Cmd::TOP_GIFT);
  const auto all = idolsOf(world);
  reply.b(idolKinds::Ranking).b(int(all.size()));
  for (const Player* each : all) reply.i(each->id);
  constexpr size_t kMost = 10;
  std::vector<const Player*> best;
  for (const auto& [id, each] : world.players())
    if (presents(each).given > 0) best.push_back(&each);
  std::ranges::sort(best, std::greater(), [](const Player* each) { return presents(*each).given; });
  best.resize(std::min(best.size(), kMost));
  reply.t(words::friendsOfIdols).b(int(best.size()));
  for (const Player* each : best) reply.i(each->id).u(each->name).i(presents(*each).given);
  player.send(reply);
  player.send(Reply(Cmd::TOP_GIFT).b(idolKinds::Score).i(presents(player).given).z(false));
}

std::vector<Player*> guestsOf(World& world) {
  std::vector<Player*> all = world.connected();
  std::erase_if(all, [](const Player* each) { return each->place.room != maps::kHall; });
  return all;
}

void tellHall(World& world, const Reply& reply) {
  for (const Player* each : guestsOf(world)) each->send(reply);
}

// Clients show one after the other what happens on the stage, and nothing that was begun before they came.
struct Stage {
  explicit Stage(World&) {}
  int64_t freeFrom = 0;                               // milliseconds
  std::map<int32_t, std::set<int32_t>> brought = {};  // who brings flowers, and who sees it
};
const Single<Stage> stages;

// So many milliseconds until this begins.
int64_t takeTurn(World& world, int64_t length) {
  constexpr int kDressing = 2'500;  // whoever comes has to get his clothes first
  const int64_t now = world.network.clock.milliseconds();
  int64_t& freeFrom = stages(world).freeFrom;
  const int64_t begins = std::max(now, freeFrom);
  freeFrom = begins + (length + kDressing) / world.network.haste;
  return begins - now;
}

constexpr int kHandOver = 3'000;
int64_t timeTo(engine::Vec3 idol) {
  constexpr float kWalked = 0.035f;  // in a millisecond
  return int64_t(glm::distance(wayTo(idol), idol) / kWalked);
}

// Somebody new comes up, and the one who has been there longest goes.
std::string changeIdol(World& world, engine::Arguments& in) {
  const auto all = idolsOf(world);
  Player& idol = **std::ranges::min_element(all, {}, &Player::id);
  const int32_t old = idol.id;
  idol.id = (*std::ranges::max_element(all, {}, &Player::id))->id + 1;
  idol.called = in.empty() ? words::newStar : Text::plain(in.rest());
  idol.name = idol.called.in(Language::English);
  Reply news(Cmd::TOP_GIFT);
  write(news.b(idolKinds::NewIdol), idol)
      .i(old)
      .s3(wayTo(idol.position))
      .s3(idol.position)
      .s3(wayOutOf(idol.position));
  tellHall(world, news);
  takeTurn(world, timeTo(idol.position));
  for (const Player* each : guestsOf(world)) tellRanking(world, *each);
  return idol.name;
}

const Feature hall([](World& world) {
  world.add({.room = maps::kHall, .isAudience = true});
  world.whenJoining.push_back([&](Player& player) {
    if (player.place.room != maps::kHall) return;
    tellRanking(world, player);
    for (auto& [giver, guests] : stages(world).brought) guests.erase(player.id);
  });
  world.console("idol", "[NAME] (takes the place of another)",
                [&](engine::Arguments& in) { return changeIdol(world, in); });
});

}  // namespace

static Reply lineOf(const Player& speaker, const Text& text) {
  return std::move(
      Reply(Cmd::TOP_GIFT).b(idolKinds::Line).i(speaker.id).t(speaker.shownName()).s(-1).t(text));
}

bool sayInHall(World& world, const Player& player, const std::string& text) {
  if (player.place.room != maps::kHall) return false;
  tellHall(world, lineOf(player, Text::plain(text)));
  return true;
}

// When the flowers have come.
static void thank(World& world, int32_t idol, int32_t giver) {
  const auto brought = stages(world).brought.extract(giver);
  const auto speaker = std::ranges::find(world.residents, idol, &Player::id);
  const Player* const thanked = world.find(giver);
  if (!thanked || speaker == world.residents.end()) return;
  for (const Player* const each : guestsOf(world))
    if (brought.mapped().contains(each->id)) each->send(lineOf(*speaker, words::thankYou(thanked->name)));
}

// Whoever has flowers on their way waits with the next ones, so that others get their turn.
bool givePresent(World& world, Player& player, int32_t idol, int action) {
  const auto all = idolsOf(world);
  const auto found = std::ranges::find(all, idol, &Player::id);
  if (player.place.room != maps::kHall || found == all.end() || action != kGiveFlowers) return false;
  const auto [brought, isNew] = stages(world).brought.try_emplace(player.id);
  if (!isNew) return tellAside(player, words::flowersOnTheirWay), true;
  for (const Player* const each : guestsOf(world)) brought->second.insert(each->id);
  ++presents(player).given;
  Reply reply(Cmd::TOP_GIFT);
  reply.b(idolKinds::Present).i(idol).s(action).s(content::kBouquet).s(kAside);
  const engine::Vec3 place = (*found)->position, way = wayTo(place);
  reply.s3(way).s3(place).s3(way).z(true);
  tellHall(world, write(reply, player).b(0).s(0));
  const int64_t comes = timeTo(place) + kHandOver;
  world.network.after(takeTurn(world, comes + timeTo(place)) + comes / world.network.haste,
                      [&world, idol, giver = player.id] { thank(world, idol, giver); });
  return true;
}

}  // namespace server
