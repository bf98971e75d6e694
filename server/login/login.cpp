// Who a client is: device, login, a new character, and what it asks for right after.
#include "server/login/login.h"

#include "engine/core/utf8.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/cars/cars.h"
#include "server/characters/clothes.h"
#include "server/family/family.h"
#include "server/names.h"
#include "server/records.h"
#include "server/social/clans.h"
#include "server/social/profiles.h"

namespace server {

static constexpr size_t kLongestName = 20;  // characters
static constexpr int kBoy = 1, kGirl = 2;

// --- Login

void refuseLogin(Peer& peer, LoginBy by) { peer.send(Reply(Cmd::LOGIN).b(int(by)).i(-1).u("")); }

void welcome(World& world, Peer& peer, Player& player, LoginBy by) {
  world.enter(player, peer);
  sendPoses(world, peer);
  Reply reply(Cmd::LOGIN);
  reply.b(int(by)).i(player.id).u(player.name);
  if (player.name.empty()) return peer.send(reply);  // the client then creates a character
  reply.i(player.coins)
      .i(player.gems)
      .i(player.lockedGems)
      .s(player.danceLevel)
      .b(player.dancePercent)
      .s(player.homeLevel)
      .b(player.homePercent)
      .b(player.gender);
  writeParts(reply, player);
  reply.b(0);
  writeClan(reply, player);
  reply.b(founded(player).id != 0).s(ringOf(player)).s(-1);  // VIP
  peer.send(reply);
  world.begin(player);
}

static void loginWithDevice(World& world, Peer& peer, Request& in) {
  const std::string device = in.secret("device");
  in.u("installation"), in.u("text");
  for (auto& [id, player] : world.players())
    if (!device.empty() && player.device == device)
      return welcome(world, peer, *world.find(id), LoginBy::Device);
  Player& made = world.add();
  made.device = device;
  welcome(world, peer, made, LoginBy::Device);
}

// --- A new character

static void create(World& world, Player& player, Request& in, const std::set<int>& offered) {
  const std::string name = in.u("name");
  const int gender = in.b("gender");
  const int day = in.b("day"), month = in.b("month"), year = in.s("year");
  std::vector<int16_t> parts = readParts(in);
  std::erase_if(parts, [&](int16_t part) { return !offered.contains(part); });
  in.u("gift code"), in.secret("full name"), in.secret("address"), in.secret("card"), in.secret("card date"),
      in.secret("card place"), in.secret("contact");

  const char* fault = !player.name.empty()                           ? "You have a character already."
                      : visible(name).empty()                        ? "A character needs a name."
                      : !isOnOneLine(name)                           ? "A name stands on one line."
                      : engine::countCharacters(name) > kLongestName ? "This name is too long."
                      : isNameTaken(world, name)                     ? "This name is taken."
                      : gender != kBoy && gender != kGirl            ? "A character is a boy or a girl."
                                                                     : nullptr;
  if (fault) return player.send(Reply(Cmd::SERVER_POPUP).u(fault));
  player.name = name;
  player.gender = gender;
  parts.push_back(kFirstCar);
  player.parts = parts;
  player.kept.clear();  // what features have begun to keep was nobody's yet
  about(player).day = day, about(player).month = month, about(player).year = year;
  world.changed();

  Reply reply(Cmd::CREATE_CHAR);
  reply.i(player.id).u(name).b(gender).b(int(parts.size()));
  for (int16_t part : parts) reply.s(part).u("");
  player.send(reply.i(player.coins).i(player.gems).i(player.lockedGems));
  world.begin(player);
}

// --- What every client asks for after the login

static void answerLimits(Player& player, Request& in) {
  const int kind = in.b("kind");
  if (kind == 10)
    player.send(Reply(Cmd::LIMIT_TIME)
                    .b(10)
                    .u("https://example.org")
                    .u("https://example.org/fans")
                    .u("https://example.org/forum"));
}

static const Feature login([](World& world) {
  world.onPeer(Cmd::GET_DIVICE_TYPE, [](Peer&, Request& in) {
    in.b("kind"), in.u("version"), in.u("model"), in.u("provider"), in.u("agent");
    in.i("memory"), in.i("cores"), in.u("processor"), in.u("system");
    in.z("vibrates"), in.z("accelerometer"), in.z("gyroscope"), in.b("language"), in.u("sub-version");
    in.secret("device"), in.z("flag"), in.z("flag"), in.u("installation"), in.u("text"),
        in.b("old interface");
  });
  world.onPeer(Cmd::LOGIN_WITH_EMEI, [&](Peer& peer, Request& in) { loginWithDevice(world, peer, in); });
  world.on(Cmd::CREATE_CHAR,
           [offered = partsOfEverybody(world, true)](World& world, Player& player, Request& in) {
             create(world, player, in, offered);
           });
  world.whenBeginning.push_back([&](Player& player) { sendTouchValue(world, player); });

  world.on(Cmd::SET_DATA_TYPE, [](Player&, Request& in) { in.b("kind"); });
  world.on(Cmd::LIMIT_TIME, answerLimits);
});

}  // namespace server
