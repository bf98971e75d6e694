// Players look for a room to dance or to race in, and agree there.
#include <algorithm>
#include <functional>

#include "client/base/maps.h"
#include "client/dance/DanceService.h"
#include "client/match/DanceStart.h"
#include "client/match/ReadData.h"
#include "client/match/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/racing/RaceService.h"
#include "client/racing/kinds.h"
#include "server/Server.h"
#include "tests/client/Device.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;

namespace {

// Plays guests against a real server in the same process and checks how rooms for dancing and
// racing are found, entered, made ready and started. WaitingRooms connects four bots; open()
// leaves number and board of the new room in the fixture, where enter() takes them from, so the
// order of calls decides which room is meant. Answers are read from each guest's incoming
// messages, so tests read old ones away before they look for new ones. OfBothKinds runs a test
// once for each kind of room, while Pairs starts a couple dance and follows who is paired with
// whom.
struct Guest : Bot {
  explicit Guest(const char* name, int gender = 1) : Bot(name) { this->gender = gender; }
  DanceService dances{session};
  RaceService races{session};
};

struct WaitingRooms : Device {
  static constexpr int16_t kSong = 3;
  server::Server server;
  Guest minh{"Minh"}, lan{"Lan", 2}, nam{"Nam"}, hoa{"Hoa", 2};
  bool isRace = false;
  int16_t number = 0, board = 0;  // of the last room

  WaitingRooms() {
    for (Guest* each : {&minh, &lan, &nam, &hoa}) each->enter(server.gamePort());
  }
  // Waits for the list to come, so that a later wait does not meet it. Tests also call it to take
  // a guest out of a room, as with Minh before Lan starts alone.
  void look(Guest& who) const {
    isRace ? who.races.getListRoomRace() : who.dances.getListRoom();
    who.wait(isRace ? Cmd::GET_LIST_ROOM_RACE : Cmd::GET_LIST_ROOM_DANCE);
  }
  void open(Guest& host, int mode, const char* password = "") {
    look(host);
    if (isRace)
      host.races.doCreateRoomRace("Lights", 1, password, mode);
    else
      host.dances.doCreateRoom("Lights", 0, password, mode);
    // The answer to a new race room bears the same command as the list of rooms. look() has taken
    // the list already, so this is the room itself, with one byte more in front than for a dance.
    Message opened = host.wait(isRace ? Cmd::GET_LIST_ROOM_RACE : Cmd::CREATE_ROOM);
    if (isRace) opened.r.ReadSByte();
    number = opened.r.ReadShort();
    board = opened.r.ReadShort();
    EXPECT_EQ(enter(host), "");
    if (!isRace) host.dances.doSelectedMusic(kSong, 0, Dance::STYLE_4K, 0, mode);
  }
  // What keeps him out; empty when he is in.
  std::string enter(Guest& who, const char* password = "") const {
    if (isRace)
      who.park.doJoinRaceRoom(number, board, password, {});
    else
      who.park.doJoindDanceRoom(number, board, password, {});
    Message reply = who.wait(Cmd::ME_JOIN_PARK);
    reply.r.ReadShort();
    // After a first short, -1 means that he was refused and the reason follows as text; with
    // another value he is in, and nothing more is read.
    return reply.r.ReadShort() == -1 ? reply.r.ReadUTF() : "";
  }
  // All that he reads, and whether the play begins.
  struct Told {
    std::string texts;
    bool begins = false;
  };
  static Told told(Guest& who) {
    Told all;
    for (Message& each : who.heard()) {
      all.begins = all.begins || each.command == Cmd::START_DANCE;
      if (each.command == Cmd::SERVER_POPUP) all.texts += each.r.ReadUTF();
    }
    return all;
  }
  // The number of the room that is found; 0: none.
  int16_t quickPlay(Guest& who) const {
    look(who);
    // Whatever came before must go: in a race the list and the room that is found come under the
    // same command, and the loop below takes the first that fits.
    who.heard();
    isRace ? who.races.doQuickPlayRace() : who.dances.doQuickPlay();
    for (Message& each : who.heard()) {
      if (each.command != (isRace ? Cmd::GET_LIST_ROOM_RACE : Cmd::QUICK_PLAY)) continue;
      if (isRace) each.r.ReadSByte();
      each.r.ReadShort();
      return each.r.ReadShort();
    }
    return 0;
  }
};

// Host, and whether she plays.
std::pair<int32_t, bool> statusOf(Guest& who) {
  std::pair<int32_t, bool> status;
  // Goes through all of them, so the last message decides. Each holds the host's id and a count,
  // then for each person an id and two flags; the second flag is read though unused, or the next
  // id would begin a byte too early.
  for (Message& each : who.heard()) {
    if (each.command != Cmd::CHANGE_STATUS_DANCE) continue;
    status.first = each.r.ReadInt();
    for (int left = each.r.ReadByte(); left > 0; --left) {
      const bool isShe = each.r.ReadInt() == who.id, plays = each.r.ReadBool();
      if (isShe) status.second = plays;
      each.r.ReadBool();
    }
  }
  return status;
}

struct OfBothKinds : WaitingRooms, testing::WithParamInterface<bool> {
  OfBothKinds() { isRace = GetParam(); }
};
INSTANTIATE_TEST_SUITE_P(Rooms, OfBothKinds, testing::Bool(),
                         [](const auto& info) { return info.param ? "Race" : "Dance"; });

TEST_P(OfBothKinds, whoHasLeftARoomFindsItAgainAfterAllOthers) {
  open(minh, 0);
  const int16_t first = board;
  EXPECT_EQ(enter(lan), "");
  // Not by quickPlay(), which looks at the list first and so would take her out of the room.
  isRace ? lan.races.doQuickPlayRace() : lan.dances.doQuickPlay();
  EXPECT_EQ(told(lan).texts, "") << "she has tapped the room just before";
  EXPECT_EQ(quickPlay(lan), first) << "the only one";
  open(hoa, 0);
  EXPECT_EQ(enter(nam), "");
  const int16_t second = board;
  EXPECT_EQ(quickPlay(lan), second);
  EXPECT_EQ(enter(lan), "");
  // Without Lan the second room holds Hoa and Nam and the first just Minh, yet she gets the first:
  // having just left the second counts for more than its two players.
  EXPECT_EQ(quickPlay(lan), first) << "the fuller one is the one that she has just left";
  hoa.park.requestKickPlayer(nam.id);
  hoa.heard();
  EXPECT_EQ(quickPlay(nam), first);
  look(minh);
  EXPECT_EQ(quickPlay(nam), 0) << "its host has put him out";
}

TEST_P(OfBothKinds, twoTeamsBothNeedSomebody) {
  constexpr int kRed = 1, kBlue = 2;
  open(minh, isRace ? 1 : 2);
  EXPECT_EQ(enter(lan), "");
  const auto changes = [](Guest& who, int team) {
    who.dances.changeStatusDance(true, team);
    who.dances.doReady(true);
    who.heard();
  };
  changes(minh, kRed);
  changes(lan, kRed);
  minh.dances.doStart();
  const Told refused = told(minh);
  EXPECT_FALSE(refused.begins);
  EXPECT_EQ(refused.texts, "Both teams need somebody.");
  EXPECT_EQ(told(lan).texts, refused.texts) << "she waits, too";
  changes(lan, kBlue);
  minh.dances.doStart();
  EXPECT_TRUE(told(minh).begins);
}

TEST_P(OfBothKinds, whoIsAlonePractisesInATeam) {
  open(minh, isRace ? 1 : 2);
  minh.dances.changeStatusDance(true, 1);
  minh.dances.doStart();
  EXPECT_TRUE(told(minh).begins);
}

TEST_P(OfBothKinds, whoWatchesPlaysOnceHeIsReadyOrTakesATeam) {
  open(minh, isRace ? 1 : 2);
  EXPECT_EQ(enter(lan), "");
  const auto plays = [](Guest& who) { return statusOf(who).second; };
  lan.dances.changeStatusDance(false, -1);
  EXPECT_FALSE(plays(lan));
  lan.dances.changeStatusDance(false, 1);
  EXPECT_TRUE(plays(lan));
  lan.dances.changeStatusDance(false, -1);
  EXPECT_FALSE(plays(lan));
  lan.dances.doReady(true);
  EXPECT_TRUE(plays(lan));
  // She goes to watch and comes back. That costs her the readiness of before, so she plays again
  // but holds up the start.
  for (const bool again : {false, true}) lan.dances.changeStatusDance(again, -1);
  EXPECT_TRUE(plays(lan));
  minh.heard();
  minh.dances.doStart();
  EXPECT_EQ(told(minh).texts, "Not everybody is ready yet.") << "she was, before she watched";
}

TEST_P(OfBothKinds, whoHasBeenInvitedComesInHoweverMuchWasGuessed) {
  open(minh, 0, "moon");
  look(lan);
  for (const char* guess : {"sun", "star", "sky", "rain", "wind"})
    EXPECT_EQ(enter(lan, guess), "The password is wrong.");
  // The five wrong guesses block even the right password. Nam's entry shows that they are counted
  // against her alone, and the invitation lets her in all the same.
  EXPECT_EQ(enter(lan, "moon"), "Too many wrong passwords. Please try again in a minute.");
  EXPECT_EQ(enter(nam, "moon"), "") << "who is behind the same address";
  minh.dances.requestPlayerToBoard(std::vector{lan.id});
  lan.wait(Cmd::REQUEST_PLAYER_TO_BOARD);
  EXPECT_EQ(enter(lan, "moon"), "");
}

// Guests read the keys of a match by its style.
TEST_F(WaitingRooms, aHostChoosesOnlyWhatThereIs) {
  open(minh, 99);
  minh.heard();
  // Song 3 is kept, but 99, 77, 9 and 99 come back as 0, 1, 2 and 2.
  minh.dances.doSelectedMusic(kSong, 99, 77, 9, 99);
  Message chosen = minh.wait(Cmd::SELECTED_MUSIC_DANCE);
  EXPECT_EQ(chosen.r.ReadShort(), kSong);
  for (const int wanted : {0, 1, 2, 2}) EXPECT_EQ(chosen.r.ReadSByte(), wanted);
}

TEST_F(WaitingRooms, whoHasOpenedARoomIsItsHostHoweverSlowHisLineIs) {
  look(minh);
  // Not by open(), which would let Minh in at once: Lan has to be the first inside for the test to
  // tell the creator from the first comer.
  minh.dances.doCreateRoom("Lights", 0, "", Dance::MODE_NORMAL);
  minh.wait(Cmd::CREATE_ROOM);
  board = quickPlay(lan);
  number = maps::kFirstWaitingRoom;
  for (Guest* each : {&lan, &minh, &nam}) EXPECT_EQ(enter(*each), "");
  EXPECT_EQ(statusOf(nam).first, minh.id);
}

TEST_F(WaitingRooms, whoWatchesPlaysAsLongAsSheIsTheHost) {
  open(minh, Dance::MODE_NORMAL);
  EXPECT_EQ(enter(lan), "");
  lan.dances.changeStatusDance(false, -1);
  EXPECT_EQ(statusOf(lan), std::pair(minh.id, false));
  server.command("silence 31 Minh");
  // Lan's wish to watch is overruled while she is the host, not forgotten: once the role goes back
  // to Minh she watches again.
  EXPECT_EQ(statusOf(lan), std::pair(lan.id, true));
  minh.heard();
  server.command("silence 31 Lan");
  EXPECT_EQ(statusOf(lan), std::pair(minh.id, false));
  look(minh);
  lan.dances.doStart();
  EXPECT_TRUE(told(lan).begins);
}

struct Pairs : WaitingRooms {
  BeatMap song;
  std::vector<int32_t> pairs;  // boys first

  void begin(int16_t id = kSong, int style = Dance::STYLE_4K, int level = 0) {
    open(minh, Dance::MODE_COUPLE);
    minh.dances.doSelectedMusic(id, 0, style, level, Dance::MODE_COUPLE);
    for (Guest* each : {&lan, &nam, &hoa}) {
      EXPECT_EQ(enter(*each), "");
      each->dances.doReady(true);
      each->heard();
    }
    minh.dances.doStart();
    Message start = minh.wait(Cmd::START_DANCE);
    const DanceStart read(start.r);
    pairs = read.idUser;
    // Goes on where DanceStart has stopped in the same message, so the two must read in this
    // order.
    song = ReadData::Loading(read.arr, start.r, style, {1920, 1080});
  }
  int32_t partnerOf(const Guest& who) const {
    // Partners lie side by side, so flipping the lowest bit finds the other: 0 and 1, 2 and 3. The
    // guest must be in the list, or the index lies behind its end.
    return pairs[size_t(std::ranges::find(pairs, who.id) - pairs.begin()) ^ 1];
  }
  // Whether the pairs were told anew.
  bool areTold() {
    bool areTold = false;
    for (Message& each : minh.heard()) {
      if (each.command != Cmd::COUBLE_DANCE || each.r.ReadSByte() != coupleKinds::Changed) continue;
      areTold = true;
      pairs.resize(each.r.ReadByte());
      for (int32_t& id : pairs) id = each.r.ReadInt(), each.r.ReadInt();
    }
    return areTold;
  }
};

TEST_F(Pairs, areChosenBeforeTheSongAndLast) {
  begin();
  // The woman whom he doesn't dance with yet, so that a granted wish shows as a change.
  Guest& wanted = partnerOf(minh) == lan.id ? hoa : lan;
  minh.dances.inviteDance(wanted.id);
  server.command("pass 4");
  EXPECT_FALSE(areTold()) << "the others still load";
  for (Guest* each : {&minh, &lan, &nam, &hoa}) each->dances.doLoaded(loadedKinds::Loaded), each->heard();
  minh.dances.inviteDance(wanted.id);
  minh.heard();
  server.command("pass 4");
  EXPECT_TRUE(areTold());
  EXPECT_EQ(partnerOf(minh), wanted.id);

  // In mid-song clients line up as at the start, and nobody asks anybody.
  const auto isChange = std::mem_fn(&AnimateClip::isKeyChangeCouble);
  const auto change = int(std::ranges::find_if(song.listAni, isChange) - song.listAni.begin());
  server.command("pass 60");
  // Minh reports the clip just before the first change of pairs. From then on 3 pass without news,
  // and with 2 more the pairs are told.
  minh.dances.doState(Dance::MISS, change - 1, {});
  minh.heard();
  server.command("pass 3");
  EXPECT_FALSE(areTold()) << "somebody may still choose";
  server.command("pass 2");
  EXPECT_TRUE(areTold());
  EXPECT_EQ(partnerOf(minh), wanted.id);
  nam.dances.inviteDance(wanted.id);
  nam.heard();
  server.command("pass 4");
  EXPECT_TRUE(areTold());
  EXPECT_EQ(partnerOf(nam), wanted.id);
}

TEST_F(Pairs, areChosenWhereNothingElseIsGoingOn) {
  for (const int16_t id : {1, 2, 3, 4, 5}) {
    begin(id);
    bool isChanged = false;
    for (int i = 1; i < song.count(); ++i) {
      const AnimateClip &now = song.listAni[size_t(i)], &before = song.listAni[size_t(i - 1)];
      isChanged = isChanged || now.isKeyChangeCouble;
      EXPECT_TRUE(!now.isKeyFn || now.numberOfKey > 0) << "a finish move of nothing in song " << id;
      EXPECT_FALSE(now.isKeyChangeCouble && before.isKeyFn) << "a show in which one looks away in " << id;
    }
    EXPECT_EQ(isChanged, id != 5) << id;
    for (Guest* each : {&minh, &lan, &nam, &hoa}) look(*each);
  }
}

}  // namespace
