// The hall: three idols on a stage, to whom players bring flowers. The guests don't see each other.
#include "server/idols/idols.h"

#include <algorithm>
#include <vector>

#include "client/base/maps.h"
#include "client/idols/kinds.h"
#include "client/net/Cmd_Message.h"
#include "content/tables/modelIds.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/characters/actionIds.h"
#include "server/people/residents.h"
#include "server/texts/idols.h"

namespace server {

namespace {

constexpr int kAside = 70;  // how the idol then stands, so that one sees both
const engine::Vec3 kComes{150, 0, 46}, kGoes{-150, 0, 46};
constexpr int32_t kFirstIdol = 1'000'000'031;

const Residents idols{{.id = kFirstIdol,
                       .name = words::miraMoon,
                       .gender = 2,
                       .parts = {31, 413, 432, 451, 220},
                       .room = maps::kHall,
                       .position = {42, 0, -30},
                       .lines = {words::thanksForComing},
                       .action = kWaveArms},
                      {.id = kFirstIdol + 1,
                       .name = words::djBao,
                       .gender = 1,
                       .parts = {22, 2, 422, 441, 8},
                       .room = maps::kHall,
                       .position = {0, 0, -46},
                       .action = kSideStep},
                      {.id = kFirstIdol + 2,
                       .name = words::linhStar,
                       .gender = 2,
                       .parts = {31, 260, 213, 218, 219},
                       .room = maps::kHall,
                       .position = {-42, 0, -30},
                       .action = kRobot}};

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

void tellHall(World& world, const Reply& reply) {
  for (const Player* each : world.connected())
    if (each->place.room == maps::kHall) each->send(reply);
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
  write(news.b(idolKinds::NewIdol), idol).i(old).s3(kComes).s3(idol.position).s3(kGoes);
  tellHall(world, news);
  for (const Player* each : world.connected())
    if (each->place.room == maps::kHall) tellRanking(world, *each);
  return idol.name;
}

const Feature hall([](World& world) {
  world.add({.room = maps::kHall, .isAudience = true});
  world.whenJoining.push_back([&](Player& player) {
    if (player.place.room == maps::kHall) tellRanking(world, player);
  });
  world.console("idol", "[NAME] (takes the place of another)",
                [&](engine::Arguments& in) { return changeIdol(world, in); });
});

}  // namespace

static void tellLine(World& world, const Player& speaker, const Text& text) {
  tellHall(world, Reply(Cmd::TOP_GIFT).b(idolKinds::Line).i(speaker.id).t(speaker.shownName()).s(-1).t(text));
}

bool sayInHall(World& world, const Player& player, const std::string& text) {
  if (player.place.room != maps::kHall) return false;
  tellLine(world, player, Text::plain(text));
  return true;
}

// When the flowers have been brought.
static void thank(World& world, int32_t idol, const std::string& giver) {
  constexpr int kBrought = 7'000;
  world.network.after(kBrought, [=, &world] {
    const auto found = std::ranges::find(world.residents, idol, &Player::id);
    if (found != world.residents.end()) tellLine(world, *found, words::thankYou(giver));
  });
}

bool givePresent(World& world, Player& player, int32_t idol, int action) {
  const auto all = idolsOf(world);
  const auto found = std::ranges::find(all, idol, &Player::id);
  if (player.place.room != maps::kHall || found == all.end() || action != kGiveFlowers) return false;
  ++presents(player).given;
  Reply reply(Cmd::TOP_GIFT);
  reply.b(idolKinds::Present).i(idol).s(action).s(content::kBouquet).s(kAside);
  reply.s3(kComes).s3((*found)->position).s3(kGoes).z(true);
  tellHall(world, write(reply, player).b(0).s(0));
  thank(world, idol, player.name);
  return true;
}

}  // namespace server
