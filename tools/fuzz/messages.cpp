// What the server of a player sends him, wherever he is.
#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/dance/DanceService.h"
#include "client/home/FarmService.h"
#include "client/media/WebcamScr.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/racing/RaceScr.h"
#include "client/racing/RaceService.h"
#include "client/shop/ShopScr.h"
#include "client/world/GameScr.h"
#include "server/racing/races.h"
#include "tools/fuzz/Playing.h"

using engine::Vec3;

namespace {

void goTo(int room) {
  GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
  ParkService::gI().doJoin(room, -1, Vec3(0));
}

// The first of three steps that build on each other: openRoom() starts with this one, and
// beginMatch() with openRoom(). Each can therefore be a place of its own in kPlaces.
void goToRooms() {
  goTo(maps::kSquare);
  DanceService::gI().getListRoom();
}

void openRoom() {
  goToRooms();
  DanceService::gI().doCreateRoom("Lights", 0, "", 2);
}

// The condition is never true, so all the frames are run.
void wait(int frames) {
  Play::runUntil([] { return false; }, frames);
}

// --- What goes on for a while

void beginMatch() {
  openRoom();
  // The room has to be there before a song is chosen in it and the dance begins.
  wait(600);
  DanceService::gI().doSelectedMusic(3, 1, 1, 2, 2);
  DanceService::gI().doStart();
  wait(600);
}

// The fade and the way to the race take time, so the practice is started only after the first
// wait. The second lets the race get going.
void beginRace() {
  GameScr::gI().doJoinFadeOut("racing");
  wait(600);
  RaceScr::gI().OnClickPractice();
  wait(600);
}

void beginWedding(Play& player) {
  // Static, so that she stays connected when this function returns: the wedding needs her for as
  // long as the player's turn lasts. The next wedding puts a new one in her place.
  static std::unique_ptr<Bot> hoa;
  hoa = std::make_unique<Bot>("Hoa");
  hoa->enter(player.server->gamePort());
  player.server->command("to Lan marry Hoa");
  // Both have to be at the wedding before it is begun, which is why the command for it comes after
  // the wait.
  ParkService::gI().getInfoWedding(0);
  hoa->park.getInfoWedding(0);
  wait(600);
  player.server->command("wedding Lan");
}

// Where a player can be. Each has its turn, and begins at home.
void (*const kPlaces[])() = {
    [] {},
    [] { goTo(maps::kPark); },
    [] { goTo(maps::kTownHouses); },
    [] { goTo(maps::kHall); },
    [] { ParkService::gI().getInfoWedding(0); },
    [] { ParkService::gI().requestProfileMirel(Mirel::own() ? Mirel::own()->ID : 0); },
    [] { goTo(maps::kDollsGame); },
    goToRooms,
    openRoom,
    beginMatch,
    beginRace,
    [] { GameScr::gI().doJoinFadeOut("racing"); },
    [] {
      goTo(maps::kSquare);
      RaceService::gI().getListRoomRace();
      RaceService::gI().doCreateRoomRace("Lights", 1, "", 1);
    },
    [] { ShopScr::gI().show(); },
    [] { WebcamScr::gI().loadWebcamPet({.IDpet = 1, .IDinfo = 4, .distance = 30}); },
};

// What a player says and does, as the others are told.
void act(Bot& player, int32_t other) {
  const Vec3 at{1, 0, 300};
  player.park.doMove(at, 90);
  player.global.doChatPublic("Hello", ":)");
  player.park.doAction(7, 90);
  player.park.setAction(4, 2, 90, {7, -2});
  player.park.setInteract(1, other, 3, at, 90, 5, 6, at, 80);
  // Ends what setInteract began above, so that the others are told of both.
  player.park.clearInteract(other);
  player.park.sendInvitePlayAction(8, other, 3, 4);
  player.park.CarMove(at, 90);
  player.global.SetActionInCar(false, player.id, 2, at, 90);
  player.park.requestUpdateCurPartItemMirel(std::array<int16_t, 2>{10, 260});
  player.park.requestChatToPlayer(other, "a", "b", 1);
  player.park.askToHome(other, 0, 1);
  player.park.requestAddFriend(other);
}

// What he wants to know of himself, of others and of their pets.
void ask(Bot& player, int32_t other) {
  // His own profile and that of somebody else, as the answers may differ.
  for (const int32_t id : {player.id, other}) player.park.requestProfileMirel(id);
  player.park.requestFriendList();
  player.park.openThanhTuu(0);
  player.global.searchFriend("n");
  for (const int list : {0, 1}) player.global.getListTop(list);
  for (const int kind : {0, 1}) player.global.getQuest(kind, 0, 0);
  player.global.getInfoNPC(1, 0);
  player.global.getStatusPet(other, 1);
  player.global.sendVoucher(0, 421, 0, 0);
  player.global.sendVoucher(1, 421, 2, -1);
  player.global.sendActionPet(other, 1, 5, 90, Vec3(1));
  player.global.callPet(player.id, 1, 90, Vec3(1));
  for (const int race : {0, 1}) player.global.getPetArenaInfo(race);
  player.global.getInfoTopPetRacing();
  constexpr int kFound = 0, kDetails = 1, kRanking = 2;
  for (const int step : {0, 1}) player.global.requestClan(kFound, step, 0, 0);
  for (const int kind : {kDetails, kRanking}) player.global.requestClan(kind, 0, 1, 0);
}

// Two in the first room to dance in.
void dance(Bot& host, Bot& guest) {
  // They only speak over the sessions of the two bots, so they need no connection of their own.
  DanceService hosts(host.session), guests(guest.session);
  for (DanceService* each : {&hosts, &guests}) each->getListRoom();
  hosts.doCreateRoom("Lights", 1, "", 2);
  host.park.doJoindDanceRoom(maps::kFirstWaitingRoom, 1, "", Vec3(0));
  hosts.doSelectedMusic(3, 1, 1, 2, 2);
  hosts.addPlayerToBoard();
  hosts.requestPlayerToBoard(std::array{guest.id});
  // Host and guest have separate connections, and nothing orders what is sent on one against the
  // other. Waiting for the host's answers makes sure that the room exists before the guest asks to
  // join it.
  listen(host.session);
  guests.joinByID(1);
  guests.doQuickPlay();
  guest.park.doJoindDanceRoom(maps::kFirstWaitingRoom, 1, "", Vec3(0));
  guest.park.sendStatusDownload(true, 0);
  guest.park.sendStatusDownload(false, 0);
  guests.changeStatusDance(true, 1);
  guests.doReady(true);
  // In the same way, the server has to know that the guest is ready before the host starts.
  listen(guest.session);
  hosts.changeStatusDance(true, 2);
  hosts.doStart();
  hosts.doLoaded(2);
  host.park.requestKickPlayer(guest.id);
  listen(host.session);
  listen(guest.session);
  guests.doQuickPlayArena();
  listen(guest.session);
  // Both leave for the park, so that race() finds them outside of any room to dance in.
  for (Bot* each : {&host, &guest}) each->park.doJoin(maps::kPark, -1, Vec3(10));
}

// The lobby of the races, and a room that is opened there.
void race(Bot& host, Bot& guest) {
  RaceService hosts(host.session), guests(guest.session);
  hosts.doCreateRoomRace("Lights", 1, "", 1);
  // The guest joins by number below, so the room has to be open by then.
  listen(host.session);
  guests.getListRoomRace();
  guests.joinByIDRace(1, "");
  guests.doQuickPlayRace();
  host.park.doJoinRaceRoom(server::kRaceRoom, 1, "", Vec3(0));
  DanceService(host.session).requestPlayerToBoard(std::array{guest.id});
  listen(host.session);
  listen(guest.session);
  guest.park.doJoinRaceRoom(server::kRaceRoom, 1, "", Vec3(0));
  guests.changeStatusRace(true, 1);
  guests.doReadyRace(true);
  listen(guest.session);
  hosts.doSelectRouteRace(1);
  hosts.doStartRace();
  for (Bot* each : {&host, &guest}) {
    DanceService(each->session).doLoaded(1);
    listen(each->session);
  }
  constexpr int kReady = 1, kLaps = 3;
  for (Bot* each : {&host, &guest}) {
    each->global.DoRaceScr(kReady, 0);
    listen(each->session);
  }
  // Each reports a car in lap 0 and then one with all three laps done. That takes the race from
  // its beginning to its end without driving it.
  for (const int lap : {0, kLaps})
    for (RaceService* each : {&hosts, &guests}) each->SendCarData({0, lap, 900}, Vec3(1), Vec3(2), Vec3(3));
  listen(host.session);
  host.park.requestKickPlayer(guest.id);
  listen(guest.session);
}

}  // namespace

// Lets two bots do and ask much of what players can, with a listener on both sessions that keeps
// what the server tells them. The order of declaration matters: the bots are destroyed first,
// while the listener and the server that they use still exist.
void addSeeds(const Seeds& seeds) {
  const Outside<Device> device;
  server::Server server;
  Listener listener(seeds);
  Bot lan("Lan"), minh("Minh");
  for (Bot* each : {&lan, &minh}) {
    each->enter(server.gamePort());
    // Only what is delivered after this line becomes a seed, so it stands before the requests.
    each->session.setMessageHandler(&listener);
    each->global.loginWithEmei();
    each->global.doGetHandler(Canvas::HOUSE_TYPE);
    FarmService(each->session).getInfoHouse(1, each->id);
    each->global.getInfoAdminHouse(1);
    each->park.doJoin(maps::kPark, -1, Vec3(10));
    listen(each->session);
  }
  act(minh, lan.id);
  ask(minh, lan.id);
  // What lan was told of all this is collected later, when dance() listens to the guest.
  listen(minh.session);
  dance(minh, lan);
  race(minh, lan);
  // Every line of the console, with words that suit many.
  std::istringstream lines(server.command("help"));
  for (std::string line; std::getline(lines, line);)
    for (const char* words : {" 0 7 5 Hello", " 1 7 5 Hello", " 2 7 5 Hello", " 3 7 5 Hello", " 1001 1 7 5"})
      engine::guarded("a line", [&] { server.command("to Lan " + line.substr(0, line.find(' ')) + words); });
  server.command("sleep 0");
  // The commands were all aimed at Lan, so their messages wait in this session.
  listen(lan.session);
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static auto& playing = *new Playing([](size_t turn, Play& player) {
    // There are 15 places and the wedding, which stands apart because it needs the player. Turns 0
    // to 14 take the places in order, turn 15 is the wedding, and turn 16 begins at home again.
    const size_t place = turn % (std::size(kPlaces) + 1);
    place < std::size(kPlaces) ? kPlaces[place]() : beginWedding(player);
  });
  playing.hear([]() -> IMessageHandler& { return GlobalMessageHandler::gI(); }, {data, size});
  return 0;
}
