// The lines for data and music, on servers that answer badly or not at all.
#include <functional>
#include <thread>

#include "client/data/AssetManager.h"
#include "client/data/DataDownloader.h"
#include "client/net/Cmd_Message.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "tests/client/Catalogue.h"
#include "tools/Line.h"

namespace {

constexpr AssetKind kKind = AssetKind::Scene;

// Plays the server's side of the music line by hand. The test reads the client's requests from the
// line and writes the answers, while frames drive the client's side.
struct DataLine : Catalogue {
  Line line;
  DataDownloader& music = DataDownloader::music();
  Session& session = Session::Music();

  DataLine() {
    Canvas::gI().IP[0] = "127.0.0.1";
    Canvas::gI().PORT[0] = line.port();
    data().currentStepLogin = GameData::STEP_LOGIN;
    // Only the flag is set, with no connection behind it. While Game() looks well, a silent music
    // line is held to be the line's own fault.
    Session::Game().connected = 2;  // and holds
    frames(2);                      // at 0 seconds no line has been up
    engine::run(session.update());
    music.Connect();
    accept();
  }
  // The session outlives the test, so the flag has to go back or the next test would start with
  // it.
  ~DataLine() override { Session::Game().connected = 0; }

  void accept() {
    line.shakeHands();
    while (session.connected != 2) hear();
  }
  void close() {
    line.close();
    while (session.connected == 2) hear();
  }
  // What the line's own thread has yet to tell. Meanwhile nobody's patience ends.
  void hear() {
    while (!session.hasNews()) std::this_thread::yield();
    frames(1);
  }
  // Counts at 60 frames a second, with watch() after each frame to see whether an answer is
  // overdue.
  void seconds(int count) {
    for (int left = count * 60; left > 0; --left) frames(1), music.watch();
  }
  static AssetPtr scene(int id) { return AssetManager::gI().GetAsset(kKind, id, true); }
  // Until now, scenes by their numbers and all else by its command.
  std::string asked() {
    // The version request serves as an end mark. Whatever is read before it had been asked for
    // earlier, so the loop needs no time limit. It is answered below so that the line doesn't owe
    // that answer too.
    music.getVersionData();
    std::string requests;
    while (true) {
      const Frame frame = line.read();
      if (frame.command == Cmd_Message::GET_VERSION_DATA) break;
      if (frame.command == Cmd_Message::GET_DIVICE_TYPE) continue;  // the greeting, whenever that comes
      const bool isScene = frame.command == Cmd_Message::GET_MUSIC_DATA;
      // The last byte of the payload is enough for the small scene numbers used here.
      requests += ' ' + std::to_string(isScene ? frame.payload.back() : frame.command);
    }
    answer(Cmd_Message::GET_VERSION_DATA, {});
    return requests;
  }
  void answer(int8_t command, BytesView payload) {
    line.write(command, payload);
    hear();
    frames(3);
  }
  // The text has room for a single digit, so ids go from 0 to 9.
  static Bytes file(int id) { return bytesOf("03 000" + std::to_string(id) + " 00000003 010203"); }
  void give(int id) { answer(Cmd_Message::GET_MUSIC_DATA, file(id)); }
};

TEST_F(DataLine, restsForHoursWithoutAWord) {
  const AssetPtr one = scene(1);
  EXPECT_EQ(asked(), " 1");
  give(1);
  EXPECT_TRUE(one->HasData());
  // Nothing is owed, so even 200 seconds of silence are no reason to end the line.
  seconds(200);
  EXPECT_EQ(session.connected, 2);
  EXPECT_EQ(asked(), "") << "nor pings, which such a line doesn't carry";
}

TEST_F(DataLine, isMadeAnewWhenItOwesAnAnswer) {
  const std::pair<const char*, std::function<void()>> ends[]{
      {"silent", [this] { seconds(21); }},
      {"slow, then silent in the middle of a file",
       [this] {
         // Patience counts from the last byte that came. After 15 seconds the half file starts the
         // count anew, 15 more are borne, and the 6 after those make 21 and end the line.
         seconds(15);
         Bytes half;
         appendFrame(half, Cmd_Message::GET_MUSIC_DATA, file(2));
         // Two bytes short, so the frame never becomes complete and the file stays owed.
         half.resize(half.size() - 2);
         const int64_t before = music.received();
         line.writeBytes(half);
         while (music.received() == before) std::this_thread::yield();
         seconds(15);
         EXPECT_EQ(session.connected, 2) << "something has come";
         seconds(6);
       }},
      {"closed",
       [this] {
         seconds(6);
         close();
       }},
  };
  for (int id = 1; const auto& [how, end] : ends) {
    const AssetPtr wanted = scene(id);
    EXPECT_EQ(asked(), " " + std::to_string(id)) << how;
    end();
    accept();
    // The new line has to carry the same request again without anyone calling GetAsset() a second
    // time.
    EXPECT_EQ(asked(), " " + std::to_string(id)) << how;
    give(id++);
    EXPECT_TRUE(wanted->HasData()) << how;
  }
}

TEST_F(DataLine, endsOnceForAFileThatNeverComes) {
  AssetPtr never = scene(1);
  const AssetPtr other = scene(2);
  EXPECT_EQ(asked(), " 1 2");
  give(2);
  seconds(21);
  accept();
  EXPECT_EQ(asked(), " 1");
  // One silent line is no proof against the file. After the second one it gets its error, and the
  // scene that did arrive is untouched.
  EXPECT_FALSE(never->error);
  seconds(21);
  EXPECT_TRUE(never->error);
  EXPECT_TRUE(other->HasData());

  // Removing the bundle lets GetAsset() ask anew. This time a single silence is enough for the
  // error, and the line stays up.
  AssetManager::gI().RemoveAssetBundle("3,1");
  never = scene(1);
  EXPECT_EQ(asked(), " 1") << "it may be there by now";
  seconds(21);
  EXPECT_TRUE(never->error) << "nobody waits for it without end";
  EXPECT_EQ(session.connected, 2);
}

TEST_F(DataLine, endsOnceForAKindOfFilesThatNeverComes) {
  for (const int id : {1, 2, 3}) {
    const AssetPtr never = scene(id);
    seconds(21);
    // The first scene costs a line and then a second silence. For 2 and 3 one silence is enough
    // and the line isn't closed, since nothing of this kind has ever come.
    if (id == 1) accept(), seconds(21);
    EXPECT_TRUE(never->error) << id;
    EXPECT_EQ(session.connected, 2) << id;
  }
  const AssetPtr one = scene(4);
  give(4);
  EXPECT_TRUE(one->HasData());
  scene(5);
  seconds(21);
  // Scene 4 has arrived, so silence about scene 5 speaks against the line again and not against
  // the kind.
  EXPECT_NE(session.connected, 2) << "this kind is given out after all";
}

// What was asked for first is owed by two lines, and what came later by the last one alone.
TEST_F(DataLine, isAskedAgainForAllWhenTheServerHasHung) {
  const AssetPtr first = scene(1);
  EXPECT_EQ(asked(), " 1");
  seconds(21);
  accept();
  scene(2);
  EXPECT_EQ(asked(), " 1 2");
  seconds(21);
  EXPECT_TRUE(first->error) << "nobody waits for it";
  accept();
  // Scene 2 was owed by one line only and comes first. Scene 1 already has its error but isn't
  // given up: it follows in the next round and can still be filled.
  EXPECT_EQ(asked(), " 2");
  EXPECT_EQ(asked(), " 1");
  give(1);
  EXPECT_TRUE(first->HasData());
}

// One that doesn't know a request may close the line for it, with all that was asked behind it.
TEST_F(DataLine, losesOnlyTheFileForWhichItIsClosed) {
  const AssetPtr bad = scene(1), good = scene(2);
  // Both scenes were on both lines, but 1 stood in front each time. It takes the blame, and 2
  // keeps its claim.
  for (int times = 0; times < 2; ++times) {
    EXPECT_EQ(asked(), " 1 2");
    seconds(6);
    close();
    accept();
  }
  EXPECT_TRUE(bad->error);
  EXPECT_EQ(asked(), " 2");
  give(2);
  EXPECT_TRUE(good->HasData());
}

// In a tunnel nothing comes at all.
TEST_F(DataLine, forgetsNothingWhileTheNetworkIsAway) {
  const AssetPtr one = scene(1);
  // Three silences would be more than enough for an error elsewhere. Here unanswered on Game()
  // shows that the other line hears nothing either, so they don't count against the file.
  for (int tunnel = 0; tunnel < 3; ++tunnel) {
    EXPECT_EQ(asked(), " 1");
    Session::Game().unanswered = 19;
    seconds(21);
    accept();
    Session::Game().unanswered = 0;
  }
  EXPECT_EQ(asked(), " 1");
  give(1);
  EXPECT_TRUE(one->HasData());
}

}  // namespace
