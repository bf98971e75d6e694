// The three best dancers of the week stand in the park, until others take their places.
#include <stdexcept>

#include "client/base/maps.h"
#include "client/net/Cmd_Message.h"
#include "content/places/parkThings.h"
#include "content/tables/modelIds.h"
#include "content/tables/pictureIds.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/characters/actionIds.h"
#include "server/texts/idols.h"

namespace server {

namespace {

struct Champion {
  Text caption;
  int angle, action, kind, gender;
  std::vector<int> parts;
};
const std::vector<Champion> kChampions{{words::miraMoon, 0, kCheer, 1, 2, {31, 413, 432, 451, 220}},
                                       {words::djBao, 10, kWave, 1, 1, {22, 2, 422, 441, 8}},
                                       {words::linhStar, 350, kClap, 1, 2, {32, 260, 213, 218, 219}}};

// Each champion is written as two records: first the model on its pedestal with caption, angle and
// action, then the metal with position, gender and clothes. The clothes follow their own number.
// count must not exceed the size of kChampions, because nothing is checked here.
Reply statues(size_t count) {
  Reply reply(Cmd::INFO_1ST);
  reply.b(int(count));
  for (size_t i = 0; i < count; ++i) {
    const Champion& each = kChampions[i];
    const int place = int(i);
    reply.s(maps::kPark)
        .s(content::kPedestals + place)
        .t(each.caption)
        .s(each.angle)
        .s(each.action)
        .b(each.kind);
    reply.s(content::kMetals + place)
        .s3(content::park::inWorld(content::park::kChampionsAt[i]))
        .b(each.gender)
        .b(int(each.parts.size()));
    for (const int part : each.parts) reply.s(part);
  }
  return reply;
}

const Feature champions([](World& world) {
  // Shared by the request and the console command below, so whoever asks later hears the same
  // number. It begins at three with each start of the server.
  const auto count = std::make_shared<size_t>(kChampions.size());
  world.on(Cmd::INFO_1ST, [count](Player& player, Request&) { player.send(statues(*count)); });
  world.console("statues", "COUNT (0 to 3 stand in the park)", [&world, count](engine::Arguments& in) {
    // A negative number becomes a huge size_t, so the one comparison below refuses -1 as well as
    // 4.
    const auto wanted = size_t(in.number());
    if (wanted > kChampions.size()) throw std::invalid_argument("there are three of them");
    *count = wanted;
    // Goes to everybody connected, not only to those in the park.
    for (const Player* each : world.connected()) each->send(statues(wanted));
    return "so many stand there now";
  });
});

}  // namespace

}  // namespace server
