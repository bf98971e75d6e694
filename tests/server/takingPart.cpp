// What people take part in together: who may say something about it, and when.
#include <algorithm>

#include "client/base/maps.h"
#include "client/dance/DanceService.h"
#include "client/data/AssetKind.h"
#include "client/match/Dance.h"
#include "client/match/kinds.h"
#include "client/racing/RaceService.h"
#include "client/shell/Canvas.h"
#include "content/Built.h"
#include "server/Server.h"
#include "server/people/residents.h"
#include "server/racing/races.h"
#include "tests/client/Device.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;
using engine::Vec3;

namespace {

// Bots play against a real server here and check who may carry, put out, invite or pay whom, in a
// dance room, at a wedding and in a race. One bot asks through its own session, and what another
// bot then receives shows whether the server let it pass. Since each bot has its own line, the
// helpers put an answered request behind every question, so that a missing message means a refusal
// and not a delay. The races build on the same three bots and add a driver that follows the
// course.
struct TakingPart : Device {
  static constexpr int kOnBack = 126, kForLong = 2;
  TakingPart() {
    Canvas::gI().CLIENT_TYPE = Canvas::PARK_TYPE;
    for (Bot* each : {&nam, &lan, &foe}) each->enter(server.gamePort());
  }

  // How often such a message has come until now.
  static int heard(Bot& bot, int8_t command) {
    // The request for the top list is a marker: its answer comes behind all that the server sent
    // before, so the count ends there without any waiting time.
    bot.global.getListTop(5);
    for (int count = 0;;) {
      while (bot.received.empty()) bot.session.deliver(1000);
      // What is counted is also taken out of the queue, so a later wait can't find it. With
      // command 0 this serves just to empty the queue.
      const int8_t next = bot.received.front().command;
      bot.received.pop_front();
      if (next == Cmd::REQUEST_TOP_INFO) return count;
      count += next == command;
    }
  }
  static std::string refusal(Bot& bot) { return bot.wait(Cmd::SERVER_POPUP).r.ReadUTF(); }
  // Why not; empty when he is in.
  static std::string enter(Bot& bot, int room, int board) {
    bot.park.doJoindDanceRoom(room, board, "", {});
    Message joined = bot.wait(Cmd::ME_JOIN_PARK);
    joined.r.ReadShort();
    // A second number of -1 means that he was refused, and the reason follows as text.
    return joined.r.ReadShort() == -1 ? joined.r.ReadUTF() : "";
  }
  static void carry(Bot& bot, const Bot& other) {
    bot.park.setInteract(kForLong, other.id, kOnBack, {}, 0, 7, 1, {}, 0);
  }
  // Whether the second one hears of what the first one asks for.
  static bool does(Bot& one, Bot& other, int8_t command, const std::function<void()>& ask) {
    // Old messages go first, or they would count as an answer. The marker on the line of the one
    // who asks then makes sure that the server has handled the request before the other line is
    // counted; the two lines have no common order.
    heard(other, 0);
    ask();
    heard(one, 0);
    return heard(other, command) > 0;
  }

  server::Server server;
  Bot nam{"Nam"}, lan{"Lan"}, foe{"Foe"};
};

TEST_F(TakingPart, nobodyIsPulledOutOfADance) {
  constexpr int kStage = 99, kNearEnd = 40, kEnd = 60;
  DanceService host(foe.session);
  host.getListRoom();
  host.doCreateRoom("Lights", 1, "", Dance::MODE_NORMAL);
  Message opened = foe.wait(Cmd::CREATE_ROOM);
  const int16_t room = opened.r.ReadShort(), board = opened.r.ReadShort();
  for (Bot* each : {&foe, &nam, &lan}) EXPECT_EQ(enter(*each, room, board), "");
  host.doSelectedMusic(1, kStage, Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  Message chosen = lan.wait(Cmd::SELECTED_MUSIC_DANCE);
  chosen.r.ReadShort();
  EXPECT_EQ(chosen.r.ReadSByte(), 0) << "they would dance in the empty sky";
  // Carrying works before the start, so the refusal during the dance comes from the dance.
  EXPECT_TRUE(does(nam, lan, Cmd::SET_INTERACT, [&] { carry(nam, lan); })) << "not yet";
  // Waiting for each guest's marker lets the server handle both before the host starts on another
  // line.
  for (Bot* each : {&nam, &lan}) DanceService(each->session).doReady(true), heard(*each, 0);
  host.doStart();
  foe.wait(Cmd::START_DANCE);
  for (Bot* each : {&foe, &nam, &lan}) DanceService(each->session).doLoaded(loadedKinds::Loaded);
  foe.wait(Cmd::LOADED_DANCE);

  const auto kick = [&] { foe.park.requestKickPlayer(lan.id); };
  EXPECT_FALSE(does(foe, lan, Cmd::SET_INTERACT, [&] { carry(foe, lan); }));
  EXPECT_FALSE(does(foe, lan, Cmd::KICK_PLAYER, kick));
  // This ends the carrying that began before the start. The other one hears of it by the same
  // command that is held back for a new one.
  EXPECT_TRUE(does(nam, lan, Cmd::SET_INTERACT, [&] { nam.park.clearInteract(lan.id); })) << "an end counts";

  // Each one misses the measures 40 to 59, and the host then hears the result.
  for (Bot* each : {&foe, &nam, &lan})
    for (int measure = kNearEnd; measure < kEnd; ++measure)
      DanceService(each->session).doState(Dance::MISS, measure, {});
  foe.wait(Cmd::FINISH_INFO);
  EXPECT_TRUE(does(foe, lan, Cmd::KICK_PLAYER, kick)) << "she hasn't come back";
  // Being put out also bars her from coming back.
  EXPECT_EQ(enter(lan, room, board), "The host has just put you out. Come back in a few minutes.");
  for (Bot* each : {&foe, &nam}) DanceService(each->session).doLoaded(loadedKinds::Back), heard(*each, 0);
  DanceService guest(lan.session);
  guest.getListRoom();
  guest.doCreateRoom("Hers", 1, "", Dance::MODE_NORMAL);
  opened = lan.wait(Cmd::CREATE_ROOM);
  const int16_t ownRoom = opened.r.ReadShort(), ownBoard = opened.r.ReadShort();
  EXPECT_EQ(enter(lan, ownRoom, ownBoard), "");
  guest.getListRoom();
  heard(lan, 0);
  // Her own room and the host's are both there, but she has just been in the first and is barred
  // from the second, so neither is offered.
  guest.doQuickPlay();
  EXPECT_EQ(refusal(lan), "No room is free just now. Create one!") << "she would be refused each time";
  // An invitation by the host lifts the bar at once; no time passes between this and her entry.
  host.requestPlayerToBoard(std::array{lan.id});
  lan.wait(Cmd::REQUEST_PLAYER_TO_BOARD);
  EXPECT_EQ(enter(lan, room, board), "");
}

TEST_F(TakingPart, aWeddingIsTheCouples) {
  constexpr int kOver = 99;
  const auto comeIn = [](Bot& bot) {
    bot.park.getInfoWedding(0);
    Message joined = bot.wait(Cmd::ME_JOIN_PARK);
    joined.r.ReadShort();
    return joined.r.ReadShort() == -1 ? joined.r.ReadUTF() : "";
  };
  server.command("to Nam marry Lan");
  Bot gus("Gus");
  gus.enter(server.gamePort());
  // The guests come before the couple, so that being first in the place can be told apart from
  // being its host.
  for (Bot* each : {&foe, &gus}) EXPECT_EQ(comeIn(*each), "");
  const auto sends = [](Bot& one, Bot& other) {
    return does(one, other, Cmd::KICK_PLAYER, [&] { one.park.requestKickPlayer(other.id); });
  };
  EXPECT_FALSE(sends(foe, gus)) << "he only was the first";
  for (Bot* each : {&nam, &lan}) EXPECT_EQ(comeIn(*each), "");
  // Neither of the couple can put out the other, though either is more than a guest.
  EXPECT_FALSE(sends(nam, lan));
  EXPECT_TRUE(sends(lan, gus));
  EXPECT_EQ(comeIn(gus), "The host has just put you out. Come back in a few minutes.");
  const auto asksBack = [&] {
    server.command("pass 4");  // it stays for a while
    // Other popups are read and dropped until the right one comes. Behind its text a byte and a
    // number are skipped; the next number has to go back with the answer.
    Message offer = lan.wait(Cmd::SERVER_POPUP);
    while (offer.r.ReadUTF() != "Gus is outside now.") offer = lan.wait(Cmd::SERVER_POPUP);
    offer.r.ReadSByte(), offer.r.ReadInt();
    lan.global.sendSVPopup(offer.r.ReadInt(), 1, true);
  };
  EXPECT_TRUE(does(lan, gus, Cmd::SERVER_POPUP, asksBack)) << "her finger has slipped";
  EXPECT_EQ(comeIn(gus), "");
  EXPECT_TRUE(sends(lan, gus));

  const auto ends = [&](Bot& bot) {
    // Whether the end was granted is seen by the object that Nam hears of.
    return does(bot, nam, Cmd::ADD_DYNAMIC_OBJ, [&] { bot.park.sendInfoWedding(kOver); });
  };
  EXPECT_FALSE(ends(lan)) << "it hasn't begun";
  server.command("wedding Nam");
  EXPECT_FALSE(does(foe, nam, Cmd::SET_INTERACT, [&] { carry(foe, lan); }));
  EXPECT_FALSE(ends(foe));
  EXPECT_FALSE(ends(lan)) << "others still look at the altar";
  server.command("pass 60");
  // Nobody asks again after the last refusal: once the time has passed, the message comes by
  // itself.
  EXPECT_GT(heard(nam, Cmd::ADD_DYNAMIC_OBJ), 0) << "the cake";
  gus.join(maps::kWeddingGarden);
  EXPECT_TRUE(does(lan, gus, Cmd::SERVER_POPUP, [&] {
    DanceService(lan.session).requestPlayerToBoard(std::array{gus.id});
  })) << "he is asked back";
  EXPECT_EQ(comeIn(gus), "");
  gus.join(maps::kWeddingGarden);
  for (Bot* each : {&nam, &lan}) each->join(maps::kPark);
  server.command("pass 400");
  EXPECT_EQ(comeIn(gus), "");
  // The same guest was refused this at the beginning, when the couple still had its wedding ahead.
  EXPECT_TRUE(sends(foe, gus)) << "they have celebrated and gone";
}

struct Racing : TakingPart {
  // The first two are equal but belong to different directions: one is sent by the driver, the
  // other is read from the server's message.
  static constexpr int kReady = 1, kCountDown = 1, kLaps = 3;

  // The first in the list opens the room. It has to be foe, since the waiting below is done on his
  // line and he alone sends no ready.
  void start(std::initializer_list<Bot*> all) {
    RaceService host((*all.begin())->session);
    host.doCreateRoomRace("Lights", 1, "", 1);
    foe.wait(Cmd::GET_LIST_ROOM_RACE);
    for (Bot* each : all) {
      each->park.doJoinRaceRoom(server::kRaceRoom, 1, "", Vec3(0));
      each->wait(Cmd::ME_JOIN_PARK);
      if (each != &foe) RaceService(each->session).doReadyRace(true), heard(*each, 0);
    }
    host.doSelectRouteRace(1);
    host.doStartRace();
    for (Bot* each : all) DanceService(each->session).doLoaded(loadedKinds::Loaded), heard(*each, 0);
    server.command("pass 50");  // all lines hang, but nobody waits
    for (Bot* each : all) each->global.DoRaceScr(kReady, 0);
    while (foe.wait(Cmd::RACE_SCR).r.ReadSByte() != kCountDown) continue;
    server.command("haste 20");
    server.command("pass 50");  // and once more
  }
  static void report(Bot& bot, int lap, Vec3 place) {
    RaceService(bot.session).SendCarData({0, lap, 900}, place, Vec3(0), Vec3(0));
  }
  void driveToTheEnd(Bot& bot) const {
    constexpr float kStep = 80;  // in a tenth of a second
    const float length = course.length();
    // The lap number changes 200 before the line: on a course of 1000, the report at 800 already
    // says lap 1. So the last reports say lap 3, although the way stays below three lengths. The
    // car keeps 150 to one side in the first lap and 300 to the other afterwards, so it needn't
    // hit the middle.
    for (float way = 0; way < float(kLaps) * length; way += kStep)
      report(bot, int((way + 200) / length), course.spot(way).beside(way < length ? 150 : -300));
    // All reports have to be handled before anyone looks at the coins.
    heard(bot, 0);
  }
  // Just the first five characters are kept, which fits sums from 10000 to 99999.
  std::string coins(const Bot& bot) { return server.command("owns " + bot.name).substr(0, 5); }

  // It has to stand before the course, which is read from it; members are built in the order of
  // their declaration.
  const content::Built content;
  const server::Course course{*content.file(AssetKind::Scene, "811"), "811"};
};

TEST_F(Racing, onlyWhoDrivesRoundWins) {
  start({&foe});
  // The lap numbers alone run up to 3 from one and the same spot, and that must pay nothing.
  for (int lap = 1; lap <= kLaps; ++lap) report(foe, lap, Vec3(0));
  heard(foe, 0);
  EXPECT_EQ(coins(foe), "50000") << "he stands";
  driveToTheEnd(foe);
  EXPECT_EQ(coins(foe), "50600");
}

TEST_F(Racing, friendsWhoseLinesHangAtTheFinishBothWin) {
  start({&foe, &lan});
  // This comes after the start, so both are already in the race when their lines fall silent.
  for (const Bot* each : {&foe, &lan}) server.command("silence 18 " + each->name);
  driveToTheEnd(foe);
  driveToTheEnd(lan);
  // He reports after foe has driven the whole way, and is still paid.
  EXPECT_EQ(coins(lan), "50400");
}

}  // namespace
