// Presents that lie about in the real city: players look for them with the compass.
#include <algorithm>
#include <cmath>
#include <memory>
#include <string>
#include <vector>

#include "client/compass/kinds.h"
#include "client/net/Cmd_Message.h"
#include "content/tables/modelIds.h"
#include "content/tables/pictureIds.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/money.h"
#include "server/texts/things.h"

namespace server {

namespace {

struct Present {
  int32_t id;
  int kind, picture;  // below 10 it is a model
  Text name;
  double latitude, longitude;
};
// All within 300 m of where the device of a desktop is.
const Present kPresents[]{{1, 1, content::kPresentsToFind, words::musicBox, 10.77735, 106.70095},
                          {2, 1, content::kPresentsToFind + 1, words::snowGlobe, 10.7765, 106.7026},
                          {3, 1, content::kPresentsToFind + 2, words::magicScarf, 10.7752, 106.7005},
                          {4, 11, content::kTeddyToFind, words::teddy, 10.7781, 106.69935}};
constexpr int kQuest = 7, kStep = 1, kRemoved = -1;
constexpr double kReach = 40;  // metres; what clients tell of their place is rough

// What one player still has to find. The presents are copies, so taking one away changes nothing
// for the others. His place is 0, 0 until his device tells one.
struct Hunt {
  std::vector<Present> left;
  double latitude = 0, longitude = 0;  // of the player
};
using Hunts = std::map<int32_t, Hunt>;  // by player

// The kind is passed by itself, because a present that was found is written once more with
// kRemoved in its place. All other fields stay the same.
Reply& write(Reply& reply, const Present& each, int kind) {
  return reply.i(each.id)
      .b(kind)
      .s(each.picture)
      .t(each.name)
      .u(std::to_string(each.latitude))
      .u(std::to_string(each.longitude));
}

Reply begin(Hunts& hunts, const Player& player) {
  constexpr int kRadius = 300, kLeast = 30;
  // Who begins again gets a new hunt with all presents, even in the middle of an old one.
  hunts[player.id] = {{std::begin(kPresents), std::end(kPresents)}};
  Reply reply(Cmd::LOCATION);
  reply.b(locationKinds::Begin).s(kQuest).b(kStep).t(words::presentsInTheCity).t(words::goAndTouch).z(true);
  reply.s(kRadius).s(kLeast).b(int(std::size(kPresents)));
  for (const Present& each : kPresents) write(reply, each, each.kind);
  return reply;
}

void tellWhatIsLeft(const Player& player, const Hunt& hunt) {
  Reply reply(Cmd::LOCATION);
  reply.b(locationKinds::Things).b(int(hunt.left.size()));
  for (const Present& each : hunt.left) write(reply, each, each.kind);
  player.send(reply);
}

// Treats the ground as flat, which is near enough for some hundred metres. A degree of longitude
// is shorter than one of latitude by the cosine of the latitude: at 10.7765 degrees, 0.001 degrees
// to the east are about 109 m, to the north about 111 m.
double metresTo(const Hunt& hunt, const Present& present) {
  constexpr double kMetres = 111'195;  // a degree
  const double east = (present.longitude - hunt.longitude) * std::cos(glm::radians(hunt.latitude));
  return std::hypot(present.latitude - hunt.latitude, east) * kMetres;
}

// Between these, whatever it says.
double degrees(const std::string& text, double most) {
  // atof makes 0 of what is no number. With "nan", fmax takes its other argument, so that the
  // result is -most and the distance can still be reckoned with. "200" with a most of 180 gives
  // 180.
  return std::fmin(std::fmax(std::atof(text.c_str()), -most), most);
}

void touch(World& world, Player& player, Hunt& hunt, int32_t id) {
  const auto found = std::ranges::find(hunt.left, id, &Present::id);
  if (found == hunt.left.end()) return;
  // Fractions are cut off: 40.9 m count as 40 and are still within reach.
  const int metres = int(metresTo(hunt, *found));
  if (metres > kReach)
    return player.send(Reply(Cmd::SERVER_POPUP).t(words::isStillAway(found->name, metres)));
  // Paid before anything is taken from the list: if earn says no, the present stays and can be
  // touched again. Once it is gone from the list, a second touch finds nothing and pays nothing.
  if (!earn(world, player, {Money::Coins, 100})) return;
  Reply news(Cmd::LOCATION);
  // Has to be written before the erase below, after which found no longer points to this present.
  player.send(write(news.b(locationKinds::Things).b(1), *found, kRemoved));
  hunt.left.erase(found);
  if (hunt.left.empty())
    player.send(Reply(Cmd::LOCATION).b(locationKinds::End).t(words::foundAllPresents).b(0));
}

const Feature presents([](World& world) {
  const auto hunts = std::make_shared<Hunts>();
  world.push("presents", "(a quest in the real city, with the compass)",
             [hunts](Player& player, engine::Arguments&) { return begin(*hunts, player); });
  world.push("locate", "(asks whether the device knows where it is)", [](Player&, engine::Arguments&) {
    return std::move(Reply(Cmd::LOCATION).b(locationKinds::Status));
  });
  world.on(Cmd::LOCATION, {locationKinds::Status},
           [](Player&, Request& in) { in.z("allowed"), in.b("state"), in.b("mock"); });
  world.on(Cmd::LOCATION, {locationKinds::Place}, [](Player&, Request& in) {
    in.u("latitude", Most::Line), in.u("longitude", Most::Line), in.u("address", Most::Line), in.b("mock");
  });
  // Both kinds bring the same fields and get the same answer: the new place is stored, then all
  // that is left is sent.
  for (const int kind : {locationKinds::Begin, locationKinds::Things})
    world.on(Cmd::LOCATION, {kind}, [hunts](Player& player, Request& in) {
      in.s("quest"), in.b("step");
      const std::string latitude = in.u("latitude", Most::Line), longitude = in.u("longitude", Most::Line);
      in.u("address", Most::Line), in.b("mock");
      // Who has no hunt gets an empty one here, and hears that no presents are left.
      Hunt& hunt = (*hunts)[player.id];
      hunt.latitude = degrees(latitude, 90);
      hunt.longitude = degrees(longitude, 180);
      tellWhatIsLeft(player, hunt);
    });
  world.on(Cmd::LOCATION, {locationKinds::End}, [hunts](Player& player, Request& in) {
    in.s("quest"), in.b("step");
    // Also clears away a hunt that was finished: touch leaves it in the map with an empty list.
    hunts->erase(player.id);
  });
  world.on(Cmd::LOCATION, {locationKinds::Touch}, [&world, hunts](Player& player, Request& in) {
    in.s("quest"), in.b("step");
    touch(world, player, (*hunts)[player.id], in.i("present"));
  });
});

}  // namespace

}  // namespace server
