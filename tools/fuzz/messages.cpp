// What the server of a player sends him, wherever he is.
#include "client/home/FarmService.h"
#include "client/net/GlobalMessageHandler.h"
#include "tools/fuzz/Playing.h"

using engine::Vec3;

namespace {

// Where a player can be. Each has its turn, and begins at home.
void (*const kPlaces[])() = {
    [] {},
    [] {
      GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
      ParkService::gI().doJoin(13, -1, Vec3(0));
    },
};

// What a player says and does, as the others are told.
void act(Bot& player, int32_t other) {
  const Vec3 at{1, 0, 300};
  player.park.doMove(at, 90);
  player.global.doChatPublic("Hello", ":)");
  player.park.doAction(7, 90);
  player.park.setAction(4, 2, 90, {7, -2});
  player.park.setInteract(1, other, 3, at, 90, 5, 6, at, 80);
  player.park.clearInteract(other);
  player.park.sendInvitePlayAction(8, other, 3, 4);
  player.park.CarMove(at, 90);
  player.global.SetActionInCar(false, player.id, 2, at, 90);
  player.park.requestUpdateCurPartItemMirel(std::array<int16_t, 2>{10, 260});
  player.park.requestChatToPlayer(other, "a", "b", 1);
  player.park.askToHome(other, 0, 1);
  player.park.requestAddFriend(other);
}

}  // namespace

void addSeeds(const Seeds& seeds) {
  const Outside<Device> device;
  server::Server server;
  Listener listener(seeds);
  Bot lan("Lan"), minh("Minh");
  for (Bot* each : {&lan, &minh}) {
    each->enter(server.gamePort());
    each->session.setMessageHandler(&listener);
    each->global.loginWithEmei();
    each->global.doGetHandler(Canvas::HOUSE_TYPE);
    FarmService(each->session).getInfoHouse(1, each->id);
    each->global.getInfoAdminHouse(1);
    each->park.doJoin(13, -1, Vec3(10));
    listen(each->session);
  }
  act(minh, lan.id);
  listen(minh.session);
  // Every line of the console, with words that suit many.
  std::istringstream lines(server.command("help"));
  for (std::string line; std::getline(lines, line);)
    for (const char* words : {" 0 7 5 Hello", " 1 7 5 Hello", " 2 7 5 Hello", " 3 7 5 Hello", " 1001 1 7 5"})
      engine::guarded("a line", [&] { server.command("to Lan " + line.substr(0, line.find(' ')) + words); });
  server.command("sleep 0");
  listen(lan.session);
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static auto& playing = *new Playing([](size_t turn) { kPlaces[turn % std::size(kPlaces)](); });
  playing.hear([]() -> IMessageHandler& { return GlobalMessageHandler::gI(); }, {data, size});
  return 0;
}
