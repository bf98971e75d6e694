// Who stands in the park and in the street, and the radio at home: what they have to say and to do.
#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <utility>

#include "client/base/maps.h"
#include "client/net/Cmd_Message.h"
#include "client/people/kinds.h"
#include "content/tables/pictureIds.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/characters/actionIds.h"
#include "server/people/residents.h"
#include "server/popups.h"
#include "server/texts/characters.h"
#include "server/texts/people.h"

namespace server {

static constexpr int kRadio = 45;

static const Residents people{{.id = kGardener,
                               .name = words::gardenerTam,
                               .gender = genders::Boy,
                               .parts = {21, 341, 184, 8, 503},
                               .room = maps::kPark,
                               .position = {212, 0, -62},
                               .angle = 120,
                               .lines = {words::tulipsLikeSun, words::walkAroundBeds}},
                              {.id = kSmith,
                               .name = words::smithBao,
                               .gender = genders::Boy,
                               .parts = {22, 2, 422, 441, 8},
                               .room = maps::kStreet,
                               .position = {255, 0, -386},
                               .angle = 10,
                               .lines = {words::ironHasToBeHot}}};

// --- What they say

static void tellNews(World& world, Player& player, int32_t) {
  openPage(player, words::news,
           {words::newsIceCream, words::newsTulips, words::newsPeopleOnline(world.online().size())});
}

// --- What they do together with a player: both walk to where they meet

static void meet(Player& player, int32_t resident) {
  constexpr int kAhead = 1, kFar = 0;
  // Nothing is staged here: this only puts the question to the player's client. The meeting itself
  // is made by act, which handles requests of the same kind.
  player.send(
      Reply(Cmd::NPC_INTERACT).b(interactKinds::Ask).i(player.id).i(resident).b(kAhead).b(kFar).z(true));
}

// Until when each of them is busy, on each board of his place.
using Busy = std::map<std::pair<int32_t, int>, Timer>;

// A meeting does not change the position kept on the server, so sending that again is enough to
// bring the resident back for those who are at the place by now.
static void goHome(World& world, const Player& who, const Place& place) {
  for (const Player* const each : world.at(place))
    each->send(Reply(Cmd::MOVE_PARK).i(who.id).s3(who.position).b(0).s(who.angle));
}

static void act(World& world, Busy& busy, Player& player, Request& in) {
  constexpr float kApart = 5;
  constexpr int kBack = 8'000;
  const int32_t id = in.i("who");
  const engine::Vec3 place = in.s3("place");
  // Read and dropped: the angles and the action that are sent out are worked out below.
  in.s("angle"), in.s("action");
  const auto who = std::ranges::find(world.residents, id, &Player::id);
  const bool isAsked = id == kGardener || id == kSmith;  // see `entries`
  // Stands before the first use of who, which may be the end iterator. A resident of another room
  // is passed over silently, while a place too far from him gets an answer.
  if (!isAsked || who == world.residents.end() || who->place.room != player.place.room) return;
  if (!who->isNear(place)) return refuse(player, words::tooFarAway(who->shownName()));
  // They end up 5 units to either side of the middle, so 10 apart. With the resident at z 0 and
  // the place at z 20, the middle is 10, the step 5, and they stand at z 5 and z 15.
  const engine::Vec3 way = place - who->position, middle = (place + who->position) / 2.f;
  const float length = glm::length(way);
  // A place exactly at the resident has no direction, and dividing by its length of 0 would spoil
  // the coordinates; the step then goes along z.
  const engine::Vec3 step = length > 0 ? way / length * kApart : engine::Vec3(0, 0, kApart);
  // The resident looks along the step and the player the other way: a step along x gives 90 and
  // 270.
  const int angle = int(glm::degrees(std::atan2(step.x, step.z)) + 360) % 360;
  Reply reply(Cmd::NPC_INTERACT);
  reply.b(interactKinds::Staged)
      .i(id)
      .i(player.id)
      .s(id == kSmith ? kShakeHands : kHighFive)
      .s3(middle - step)
      .s3(middle + step);
  reply.s(angle).s((angle + 180) % 360).s(0).s(0).s(0).s(0).z(false).z(false).s(0);
  world.tellAll(player, reply);
  // The place is copied because the player may be elsewhere after these 8 seconds, and those at
  // the place of the meeting have to see the resident return. There is one entry for a resident
  // and a board, so another meeting there replaces it, and other boards keep theirs. The resident
  // is held by address, so world.residents must not move its elements meanwhile.
  busy[{id, player.place.board}] =
      world.network.timer(kBack, [&world, who = &*who, place = player.place] { goHome(world, *who, place); });
}

static const MenuEntries entries{
    {MenuOf::Person, kGardener, content::kMenuFlowers, words::flowers,
     [](World&, Player& player, int32_t) { say(player, words::tulipsInSpring); }},
    {MenuOf::Person, kGardener, content::kMenuHighFive, words::highFive,
     [](World&, Player& player, int32_t resident) { meet(player, resident); }},
    {MenuOf::Person, kGardener, content::kMenuNews, words::whatIsNew, tellNews},
    {MenuOf::Person, kSmith, content::kMenuIron, words::iron,
     [](World&, Player& player, int32_t) { say(player, words::anythingOfIron); }},
    {MenuOf::Person, kSmith, content::kMenuHandshake, words::shakeHands,
     [](World&, Player& player, int32_t resident) { meet(player, resident); }},
    {MenuOf::Furniture, kRadio, content::kMenuNews, words::news, tellNews},
    {MenuOf::Furniture, kRadio, content::kMenuWeather, words::weather,
     [](World&, Player& player, int32_t) { say(player, words::sunnyWithWind); }}};

static const Feature townspeople([](World& world) {
  world.reachesOthers(Cmd::NPC_INTERACT, {interactKinds::Ask});
  world.countsWhenFree(Cmd::NPC_INTERACT, {interactKinds::Ask});
  // The map lives as long as this handler, and copies of the handler share it through the pointer.
  world.on(Cmd::NPC_INTERACT, {interactKinds::Ask},
           [busy = std::make_shared<Busy>()](World& world, Player& player, Request& in) {
             act(world, *busy, player, in);
           });
});

}  // namespace server
