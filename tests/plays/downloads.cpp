// From the start of a client to its login, whatever happens to the downloads.
#include "client/base/MyTT.h"
#include "client/base/RMS.h"
#include "client/base/Res.h"
#include "client/data/AssetManager.h"
#include "client/data/DataDownloader.h"
#include "client/data/LoginDownloads.h"
#include "client/data/TableStore.h"
#include "client/data/kinds.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/TreeTable.h"
#include "client/net/Cmd_Message.h"
#include "client/texts/connection.h"
#include "client/texts/waiting.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "content/Built.h"
#include "engine/files/DataFolder.h"
#include "engine/ui/Slider.h"
#include "tests/client/bytes.h"
#include "tests/plays/Play.h"
#include "tests/plays/Relay.h"
#include "tests/plays/SmallContent.h"

using namespace engine;

namespace {

// The kind of the scenes in this content. It is the 3 in "15 3 2", in "14 3 0" and in the server
// command "withhold -15 3 0 2".
constexpr int8_t kScene = 3;
// A table with the tree 7, which the usual content lacks. Tests look for that tree to learn
// whether this table has reached the client.
const Bytes kRice = ::bytesOf("01 07 'Rice' 00000064 0000003C 0008 0009 000A 000B 02 000C 00000001");

// Each test changes content, calls start(), lets fetchAll() run the downloads and then compares
// files, versions or the requests from asked(). What the device has stored outlives start(), so a
// second start shows what is fetched again. throwDeviceAway() makes the next start a first one.
struct Downloads : Play {
  SmallContent content;
  const std::filesystem::path built = folder / "server";

  Downloads() : Play(nullptr) {
    // Sizes of 1000, 2000 and 3000 bytes, each filled with its own id, so a mixed-up or shortened
    // scene shows. Scene 4 isn't part of the first download and serves tests that ask for an asset
    // later.
    for (int id : {1, 2, 3}) content.scenes[id].file = Bytes(size_t(1000 * id), uint8_t(id));
    content.scenes[4] = {.file = Bytes(10), .isFirst = false};
  }
  // A server with the content as it is now, and a client that has just been started.
  void start(const std::string& language = "en") {
    // The content has to be in the folder before the server is created from it. Tests that write
    // it again later change what the running server gives. An empty language leaves the choice
    // open.
    nextRun();
    content.write(built);
    server = std::make_unique<server::Server>(0, 0, "", built);
    startClient(language);
  }
  void throwDeviceAway() {
    nextRun();
    Res::DeleteAll();
    RMS::deleteAll();
  }

  // Which tables and assets were asked for: "14 29" is the table 29, "15 3 2" the second scene.
  std::string asked() const {
    // Takes the server's log of downloads and keeps the lines of three commands, in the order in
    // which they came.
    std::istringstream log(server->command("downloads 500"));
    std::string requests;
    for (std::string line; std::getline(log, line);) {
      const bool isFile = line.find("GET_VERSION_DATA_ANIM_MUSIC") != line.npos ||
                          line.find("GET_MUSIC_DATA") != line.npos || line.find("GET_MIREL") != line.npos;
      if (!isFile) continue;
      requests += requests.empty() ? "" : ", ";
      // Picks the number behind the first '-' and then the value behind each '=', up to the next
      // space. A line with -15, =3 and =2 becomes "15 3 2", and one without values becomes "15".
      for (size_t at = line.find('-'); at != line.npos; at = line.find('=', at + 1))
        requests += (line[at] == '=' ? " " : "") + line.substr(at + 1, line.find(' ', at) - at - 1);
    }
    return requests;
  }

  static bool isLoggingIn() { return GameData::gI().currentStepLogin == GameData::STEP_LOGIN; }
  void expectAllToBeThere(const std::string& when = {}) {
    const TableStore& tables = *GameData::gI().tables;
    for (size_t i = 0; i < size_t(TableId::Versioned); ++i) {
      // The version is compared for the songs as well, and their bytes are left out below.
      EXPECT_EQ(tables.installedVersion(TableId(i)), tables.announcedVersion(TableId(i))) << i << when;
      if (TableId(i) == TableId::Songs) continue;  // the client keeps a file of its own
      EXPECT_EQ(Res::ReadFile(tableInfos()[i].file), content.tables[TableId(i)]) << i << when;
    }
    for (int id : {1, 2, 3})
      EXPECT_EQ(Res::ReadData(std::to_string(id), kScene), content.scenes[id].file) << id << when;
  }
};

// 30 s at 60 frames a second are 1800 frames.
constexpr int kHalfAMinute = 30 * 60;  // frames
// These three tables are asked for at each start, even if nothing has changed, so expected
// requests are written around them.
const std::string kEveryTime = "14 29, 14 32, 14 99";

TEST_F(Downloads, happenOnceAndThenForWhatIsNew) {
  start();
  float progress = 0;
  EXPECT_TRUE(runUntil([&] {
    // The highest value seen is kept, since the bar may have been reset by the time the login
    // begins.
    progress = std::max(progress, MsgPopup::gI().loadingBar->value());
    return isLoggingIn();
  }));
  EXPECT_GT(progress, 0.3f);
  EXPECT_LE(progress, 1.1f);
  expectAllToBeThere();
  EXPECT_FALSE(Res::CheckData("4", kScene)) << "nobody needs it yet";

  // Nothing is new, so no other table and no scene may be asked for.
  start();
  fetchAll();
  EXPECT_EQ(asked(), kEveryTime);

  content.tables[TableId::Trees] = kRice;
  start();
  fetchAll();
  EXPECT_EQ(asked(), "15 6, " + kEveryTime);

  // A changed scene also changes the list of assets, so "14 3 0" comes first and then scene 2
  // alone. Scenes 1 and 3 stay as they are on the device.
  content.scenes[2].file = Bytes(5);
  start();
  fetchAll();
  EXPECT_EQ(asked(), "14 3 0, " + kEveryTime + ", 15 3 2") << "with the table that says so";
  expectAllToBeThere();
}

TEST_F(Downloads, aTableThatChangesMeanwhileIsReplaced) {
  start();
  fetchAll();
  enter();
  content.tables[TableId::Trees] = kRice;
  content.write(built);
  // Writing the content isn't enough for a client that is logged in. The refresh below makes it
  // fetch the table.
  EXPECT_FALSE(GameData::gI().trees->getTreeInfo(7));
  server->command("refresh " + std::to_string(int(TableId::Trees)));
  waitFor("the tree", [] { return GameData::gI().trees->getTreeInfo(7) != nullptr; });
}

TEST_F(Downloads, survivesALostConnectionAtAnyPoint) {
  // Requests: greetings and handler, version list, 27 tables, asset list, size, assets.
  for (int answered : {0, 2, 3, 4, 15, 30, 31, 32, 33, 34, 35}) {
    // An empty device makes all requests again, so the numbers fit: 2 + 1 + 27 is 30, list and
    // size make 32, and the three scenes end at 35. A cut is thus tried in each stage and after
    // the last answer.
    throwDeviceAway();
    start();
    server->command("cut " + std::to_string(answered));
    fetchAll();
    expectAllToBeThere(" when cut after " + std::to_string(answered));
    EXPECT_EQ(driver().state("popup"), "none");
    EXPECT_FALSE(InfoPopup::gI().objPopup->active()) << "the message about it";
  }
}

TEST_F(Downloads, whatWasOnItsWayIsAskedForAgain) {
  start();
  fetchAll();
  server->command("ignore -15");
  const AssetPtr onMusic = AssetManager::gI().GetAsset(AssetKind(kScene), 4, true);
  // The connection may be dropped only after the request has left, or nothing would be on its way.
  // The bytes are kind 3 and id 4. The server is told to answer again before the drop, so that the
  // repeated request succeeds.
  waitFor("the request",
          [&] { return server->command("downloads 5").find("| 03 00 04") != std::string::npos; });
  server->command("ignore 0");
  server->command("drop data");
  EXPECT_TRUE(runUntil([&] { return onMusic->HasData(); }));
}

// As behind a router that has forgotten it.
TEST_F(Downloads, aLineThatHasDiedInSilenceIsReplaced) {
  start();
  fetchAll();
  server->command("dead data");
  leaveDownloadsDead();
  const AssetPtr model = AssetManager::gI().GetAsset(AssetKind(kScene), 4, true);
  // Nobody closes the connection, so the client has to notice the silence by itself, and within
  // this time.
  EXPECT_TRUE(runUntil([&] { return model->HasData(); }, kHalfAMinute));
}

TEST_F(Downloads, sayWhenTheServerIsSilentAndGoOnWhenItIsNot) {
  // The first round leaves the message alone and the second taps its button. The downloads have to
  // go on either way once the server answers.
  for (bool isAskedAgain : {false, true}) {
    throwDeviceAway();
    start();
    server->command("ignore -13");
    EXPECT_TRUE(runUntil([] { return driver().state("popup") == "InfoPopup"; }));
    EXPECT_EQ(expect("text /Canvas/PanelPopup/InfoPopup/Bg/Info"), MyTT::MatKetNoi);
    server->command("ignore 0");
    if (isAskedAgain) expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
    fetchAll();
    expectAllToBeThere();
  }
}

TEST_F(Downloads, sayWhenTheLineIsDeadAndLeaveNothingOut) {
  // 95 more scenes keep the downloads busy, so that the line dies in the middle of them.
  for (int id = 5; id < 100; ++id) content.scenes[id].file = Bytes(10);  // enough for some time
  start();
  const LoginDownloads& login = *GameData::gI().loginDownloads;
  ASSERT_TRUE(runUntil([&] { return login.isWaitCheck; }));
  sleep(true);
  EXPECT_TRUE(runUntil([] { return driver().state("popup") == "InfoPopup"; }));
  EXPECT_EQ(expect("text /Canvas/PanelPopup/InfoPopup/Bg/Info"), MyTT::MatKetNoi);
  // The line stays dead long after the message has come up. Whatever was under way must still be
  // complete in the end.
  expect("step 3000");
  sleep(false);
  fetchAll();
  expectAllToBeThere();
}

TEST_F(Downloads, aTableThatCannotBeReadIsFetchedAgain) {
  content.tables[TableId::Trees] = kRice;
  start();
  fetchAll();
  const auto file = DataFolder().path(tableInfos()[size_t(TableId::Trees)].file + std::string(".bytes"));
  // Proves that the path is the one the client wrote. With a wrong path the directory would
  // disturb nothing and the test would mean little.
  ASSERT_TRUE(std::filesystem::remove(file));
  std::filesystem::create_directory(file);  // opens and cannot be read, also for root
  start();
  fetchAll();
  // The version on the server is unchanged, so the request comes from the failed reading alone.
  // The new file must also take the place of the directory.
  EXPECT_EQ(asked(), "15 6, " + kEveryTime);
  expectAllToBeThere();
}

TEST_F(Downloads, nobodyIsCreatedBeforeThereAreClothes) {
  const Bytes whole = content.tables[TableId::Parts] = content::Built().table(TableId::Parts);
  start();
  // The server has started with the whole table. Its file is cut to three bytes before the client
  // fetches it, so the client logs in without clothes.
  content.tables[TableId::Parts] = Bytes(3, 1);  // ends early
  content.write(built);
  fetchAll();
  waitFor("the login", [this] { return server->command("players") != ""; });
  const std::string creation = "/Canvas/PanelGeneral/CreateCharScr/Bg", button = "/BgBot/CreatePlayerBtn";
  expect("wait 10 active " + creation);
  expect("tap " + creation + "/Name");
  expect("type Lan");
  expect("tap " + creation + button);
  // The tap must be answered with a message and create nobody, as there are no parts to dress a
  // body with.
  EXPECT_EQ(expect("text /Canvas/PanelPopup/InfoPopup/Bg/Info"), MyTT::pleaseWait);
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");

  content.tables[TableId::Parts] = whole;
  content.write(built);
  // The client gets the whole table without a new start or a refresh. The name is still in its
  // field, so a second tap on the button is enough.
  EXPECT_TRUE(runUntil([] { return !GameData::gI().parts->listPart.empty(); }));
  expect("step 10");
  expect("tap " + creation + button);
  waitFor("Lan", [] { return Canvas::gI().mirel && !Canvas::gI().mirel->clothes.listPart.empty(); });
}

TEST_F(Downloads, aTableThatIsCutShortIsFetchedAgainNextTime) {
  content.tables[TableId::Trees] = kRice;
  start();
  fetchAll();
  // Three bytes less leave one byte of the last number. Such a table must neither replace the old
  // one nor count as installed, so both starts ask for it again.
  content.tables[TableId::Trees] = Bytes(kRice.begin(), kRice.end() - 3);
  for (int time = 0; time < 2; ++time) {
    start();
    fetchAll();
    EXPECT_EQ(asked(), "15 6, " + kEveryTime);
    EXPECT_TRUE(GameData::gI().trees->getTreeInfo(7)) << "the old one is still there";
  }
}

TEST_F(Downloads, doNotWaitForWhatTheServerDoesNotGive) {
  content.scenes[2].isMissing = true;
  start();
  fetchAll();
  // Scene 2 is asked for three times in all, and the repeats come after scene 3, so a missing
  // asset doesn't hold up the others.
  EXPECT_TRUE(asked().ends_with("15 3 1, 15 3 2, 15 3 3, 15 3 2, 15 3 2")) << asked();
  EXPECT_TRUE(Res::CheckData("3", kScene));
  EXPECT_TRUE(AssetManager::gI().GetAsset(AssetKind(kScene), 2, true)->error);

  start();
  // Tables such as "15 6" use the same command as assets. The silence starts after they are ready,
  // so that it hits scene 2 alone.
  runUntil([] { return GameData::gI().tables->isReady(); });
  server->command("ignore -15");  // says nothing at all about it
  fetchAll();
  EXPECT_TRUE(AssetManager::gI().GetAsset(AssetKind(kScene), 2, true)->error);
}

// Neither as one of many nor as the only one that is new.
TEST_F(Downloads, anAssetThatNeverComesKeepsNobodyOut) {
  // The device is kept between the rounds. In the second one scenes 1 and 3 are already there, and
  // the withheld scene is the only new one.
  for (const bool isLast : {false, true}) {
    start();
    runUntil([] { return GameData::gI().tables->isReady(); });
    server->command("withhold -15 3 0 2");
    fetchAll();
    if (!isLast) {
      // The bare 15 stands for a request that was withheld, as its line has no values. Scene 2 is
      // tried again at the end and then given up.
      EXPECT_TRUE(asked().ends_with("15 3 1, 15, 15 3 3, 15")) << asked();
    }
    EXPECT_TRUE(Res::CheckData("3", kScene));
    EXPECT_TRUE(AssetManager::gI().GetAsset(AssetKind(kScene), 2, true)->error);
  }
}

// A table, the list of assets or their size.
TEST_F(Downloads, whatIsNeverAnsweredKeepsNobodyOut) {
  content.tables[TableId::Trees] = kRice;
  for (const char* fault :
       {"withhold -14 33", "withhold -14 32", "withhold -14 99", "ignore -4", "ignore -14"}) {
    SCOPED_TRACE(fault);
    // With an empty device the tree table has to be fetched under each fault, so finding tree 7
    // proves that the rest went on.
    throwDeviceAway();
    start();
    server->command(fault);
    fetchAll();
    EXPECT_TRUE(GameData::gI().trees->getTreeInfo(7));
  }
  // A new version is announced but never arrives. The table from the round before must stay in
  // use.
  content.tables[TableId::Trees] = Bytes(20);
  start();
  server->command("withhold -15 6");
  fetchAll();
  EXPECT_TRUE(GameData::gI().trees->getTreeInfo(7)) << "the old table is still there";
}

// Others have been answered behind it, or it is the only one. Where all is missing, the line is dead.
TEST_F(Downloads, goOnWithoutATableWhereVersionsAreToldOnce) {
  for (const char* fault : {"withhold -14 29", "withhold -14 99", "ignore -4", "withhold -14"}) {
    SCOPED_TRACE(fault);
    throwDeviceAway();
    start();
    Relay data(Session::Data, []() -> IMessageHandler& { return DataDownloader::data(); });
    int lists = 0;
    // Lets the first list of versions through and swallows later ones, so the client can't rely on
    // a second list to get past the missing table.
    data.says[Cmd_Message::GET_VERSION_DATA] = [&](BytesView said) {
      return ++lists == 1 ? Relay::Said{{Cmd_Message::GET_VERSION_DATA, said}} : Relay::Said{};
    };
    server->command(fault);
    if (fault == std::string("withhold -14")) {
      // With no table answered at all, the client must not log in. Afterwards the count starts
      // again at 0, or the relay would swallow the next list too.
      EXPECT_FALSE(runUntil(isLoggingIn, kHalfAMinute));
      server->command("ignore 0");
      lists = 0;
    }
    fetchAll();
  }
}

// What isn't a file of its own on the device, or none at all: that is given up.
TEST_F(Downloads, takeWhateverIsOnTheList) {
  // Each answer begins with its own kind in hex, such as 0F for 15. The last one breaks off after
  // two bytes.
  const std::pair<uint8_t, const char*> cases[]{
      {2, "02 0001 'A song' 'Lan' 0064 00B4 00000001 01 00000000 00000001"},
      {15, "0F 0001 'A song' 'Lan' 0064 00B4 00000001"},
      {17, "11 0001 00000000"},
      {6, "06 01"}};
  for (const auto& [kind, answer] : cases) {
    SCOPED_TRACE(int(kind));
    start();
    Relay data(Session::Data, []() -> IMessageHandler& { return DataDownloader::data(); });
    Relay music(Session::Music, []() -> IMessageHandler& { return DataDownloader::music(); });
    data.says[Cmd_Message::GET_VERSION_DATA_ANIM_MUSIC] = [kind = kind](BytesView said) {
      Bytes list(said.begin(), said.end());
      if (list[0] == tableKinds::Assets) {
        // Raises the number of entries and puts a new one in front: the kind, then 0001 twice. The
        // client now wants an asset of which the server knows nothing.
        ++list[1];
        list.insert(list.begin() + 2, {kind, 0, 1, 0, 1});
      }
      return Relay::Said{{Cmd_Message::GET_VERSION_DATA_ANIM_MUSIC, list}};
    };
    int answers = 0;
    music.says[Cmd_Message::GET_MUSIC_DATA] = [&, kind = kind, answer = answer](BytesView said) {
      // The server's reply about the added asset, be it of that kind or a report that it is
      // missing, is exchanged for the prepared answer and counted. Others pass unchanged.
      const bool isAboutIt = said[0] == kind || (said[0] == uint8_t(assetKinds::Missing) && said[1] == kind);
      answers += isAboutIt;
      return Relay::Said{
          {Cmd_Message::GET_MUSIC_DATA, isAboutIt ? ::bytesOf(answer) : Bytes(said.begin(), said.end())}};
    };
    fetchAll();
    // The cut answer of kind 6 is asked for three times before the client gives up. The others are
    // settled by the first answer.
    EXPECT_EQ(answers, kind == 6 ? 3 : 1);
  }
}

TEST_F(Downloads, leaveAssetsForTheSecondStartWhileALanguageIsChosen) {
  start("");
  const auto isReady = [] {
    return GameData::gI().currentStepLogin == GameData::STEP_LOAD_DATA && GameData::gI().tables->isReady();
  };
  EXPECT_TRUE(runUntil(isReady));
  // The condition is never true, so this just lets half a minute pass. Without a language the
  // client must stay before the login, though its tables are ready.
  runUntil([] { return false; }, 30 * 60);
  EXPECT_FALSE(isLoggingIn());
  // Stands in for the choice on the screen. The login then follows at once, without the scenes.
  MyTT::gI().saveLange(MyTT::LANGE_ENG);
  MyTT::gI().isStartGame = true;
  fetchAll();
  EXPECT_FALSE(Res::CheckData("1", kScene));

  // The language has been saved on the device, so an empty one no longer stops this start, and now
  // the scenes are fetched too.
  start("");
  fetchAll();
  expectAllToBeThere();
}

}  // namespace
