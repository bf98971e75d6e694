#include "tests/client/Catalogue.h"

#include "client/base/RMS.h"
#include "client/base/Res.h"
#include "client/characters/ActionManager.h"
#include "client/data/CapchaImages.h"
#include "client/data/DataDownloader.h"
#include "client/data/tables/ActionTable.h"
#include "client/data/tables/AnimTable.h"
#include "client/data/tables/CarStyleTable.h"
#include "client/data/tables/EmotionTable.h"
#include "client/data/tables/HashtagTable.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/NickNameTable.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/ParticleTable.h"
#include "client/data/tables/PetTable.h"
#include "client/data/tables/RaceCarTable.h"
#include "client/data/tables/SongTable.h"
#include "client/data/tables/TreeTable.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/Session.h"
#include "engine/animation/Animation.h"
#include "engine/core/Object.h"
#include "engine/resources/Pack.h"
#include "engine/resources/images.h"
#include "tools/Line.h"

namespace {

using Requests = std::vector<Bytes>;  // each its command and payload

// The server's end of the data connection.
struct Versions : Catalogue {
  Line line;

  void connect() {
    Session::Data().connect("127.0.0.1", line.port());
    line.shakeHands();
  }
  // What the client has asked for by now.
  Requests asked() {
    DataDownloader::data().getVersionData();
    Requests requests;
    while (true) {
      Frame frame = line.read();
      if (frame.command == Cmd_Message::GET_VERSION_DATA) return requests;
      frame.payload.insert(frame.payload.begin(), uint8_t(frame.command));
      requests.push_back(std::move(frame.payload));
    }
  }
  void check(std::vector<int16_t> versions) {
    data().tables->LoadInfoVersion();
    data().tables->announce(versions);
    data().tables->update();
    frames(5);
  }
  // Each table, with nothing in it.
  void answer() {
    for (size_t i = 0; i < size_t(TableId::Count); ++i) install(TableId(i), Bytes(20));
  }
};

const std::vector<int16_t> kVersions(25, 3);
const Requests kEveryLogin = {{0xF2, 29}, {0xF2, 32}};

TEST_F(Versions, aNewDeviceAsksForAllTablesAndKeepsThem) {
  connect();
  check(kVersions);
  EXPECT_EQ(asked(), (Requests{{0xE4},        {0xF2, 11, 0}, {0xF2, 2, 0},  {0xF2, 3, 0},  {0xF2, 5, 0},
                               {0xF1, 6},     {0xF1, 7},     {0xF1, 8},     {0xF2, 9, 0},  {0xF2, 10, 0},
                               {0xF2, 12, 0}, {0xF2, 13, 0}, {0xF2, 14, 0}, {0xF2, 16, 0}, {0xF2, 18, 0},
                               {0xF2, 19, 0}, {0xF2, 20, 0}, {0xF2, 21, 0}, {0xF2, 22, 0}, {0xF2, 26},
                               {0xF2, 24},    {0xF2, 25},    {0xF2, 27, 0}, {0xF2, 30},    {0xF2, 33},
                               {0xF2, 29},    {0xF2, 32}}));
  EXPECT_FALSE(data().tables->isReady());
  answer();
  EXPECT_TRUE(data().tables->isReady());

  nextRun();
  connect();
  check(kVersions);
  EXPECT_EQ(asked(), kEveryLogin);
}

TEST_F(Versions, aNewVersionFetchesThatTableAlone) {
  check(kVersions);
  answer();
  nextRun();
  connect();
  std::vector<int16_t> versions = kVersions;
  versions[size_t(TableId::Trees)] = 4;
  Res::DeleteFile("W3DShopFull");
  check(versions);
  EXPECT_EQ(asked(), (Requests{{0xF1, 6}, {0xF2, 19, 0}, {0xF2, 29}, {0xF2, 32}}))
      << "and the one whose file is gone";
  versions.resize(10);
  check(versions);
  EXPECT_EQ(asked().size(), 15 + 1 + 2u) << "what the list leaves out counts as 0";
}

// Whether it is read at once or on the pool.
TEST_F(Versions, aBrokenTableChangesNothing) {
  check(kVersions);
  answer();
  install(TableId::Trees, "01 07 'Rice' 00000064 0000003C 0008 0009 000A 000B 02 000C 00000001");
  install(TableId::Particles, "0001 0007 0001");
  std::vector<int16_t> versions = kVersions;
  versions[size_t(TableId::Trees)] = versions[size_t(TableId::Particles)] = 4;
  check(versions);
  install(TableId::Trees, "01 08 'Corn' 00000064");
  install(TableId::Particles, "0002 0008 0001");
  install(TableId::Jobs, "0000"), install(TableId::Achievements, "0000");
  EXPECT_TRUE(data().tables->isReady()) << "it has come, though badly";

  for (bool restarted : {false, true}) {
    if (restarted) nextRun(), check(kVersions);
    EXPECT_TRUE(data().trees->getTreeInfo(7));
    EXPECT_TRUE(data().particles->getParticalInfo(7));
    EXPECT_FALSE(data().trees->getTreeInfo(8));
    EXPECT_FALSE(data().particles->getParticalInfo(8));
  }
}

TEST_F(Versions, aBrokenFileIsFetchedOnce) {
  check(kVersions);
  answer();
  nextRun();
  connect();
  Res::WriteFile("W3DTreeInfo", bytesOf("01 07"));
  Res::WriteFile("W3DPartical", bytesOf("0001 00"));
  check(kVersions);
  EXPECT_EQ(asked(), (Requests{{0xF2, 3, 0}, {0xF2, 29}, {0xF2, 32}, {0xF1, 6}}));
  EXPECT_EQ(Res::ReadFile("W3DTreeInfo"), std::nullopt);
  install(TableId::Trees, "01 07");
  EXPECT_TRUE(asked().empty());
}

struct Merging : Catalogue {
  const std::string kPrices = std::string(8 * 8, '0');
  // A part with this model and one effect (0: none).
  std::string part(const std::string& id, const std::string& name, const std::string& model,
                   const std::string& effect) {
    return id + "'" + name + "' 03 01 00 00" + kPrices + model + "0007 00" +
           (effect == "00" ? "00" : "01" + effect + "000000000000");
  }
};

TEST_F(Merging, aPartStaysTheSameObject) {
  install(TableId::Parts, "0002" + part("0005", " Old ", "0001", "09") + part("0004", "Stays", "0190", "00") +
                              "0000 0001 0005 01 02 0001 0005 0001 0002");
  const auto shirt = data().parts->getPart(5);
  EXPECT_EQ(shirt->name, "Old");
  install(TableId::Parts, "0002" + part("0005", "New", "000A", "00") + part("0003", "Added", "270F", "00") +
                              "0002 0005 01F4 0001 0063 01F5 0001");
  EXPECT_EQ(data().parts->getPart(5), shirt);
  EXPECT_EQ(shirt->name, "New");
  EXPECT_EQ(shirt->partical.size(), 1u) << "without effects in the table the old ones stay";
  EXPECT_EQ(shirt->idPart2, 500);
  EXPECT_FALSE(data().parts->GetFaceInfoPart(5)) << "the faces do not";
  EXPECT_FALSE(data().parts->getPart(99));

  const auto ids = [](const auto& parts) {
    std::vector<int> ids;
    for (const auto& part : parts) ids.push_back(part->ID);
    return ids;
  };
  EXPECT_EQ(ids(data().parts->getPartList(ItemPart::AO, -1)), (std::vector{5, 4, 3}));
  EXPECT_EQ(ids(data().parts->getPartList(ItemPart::AO, 1, std::vector{4})), (std::vector{5, 3}));
  EXPECT_TRUE(data().parts->getPartList(ItemPart::AO, 2).empty());

  for (const char* model : {"9997", "9998", "400", "3"}) EXPECT_EQ(announced(1, model), 7) << model;
  EXPECT_EQ(announced(1, "10"), 1) << "never";
}

TEST_F(Merging, petsKeepTheirActionsWhenTheOthersAreReadAgain) {
  const std::string actions =
      "0002 'Wave' 0007 04 'wave' 0008 01 '' 0000 0000 0000 '-1' 00 00 00000000 00000000 00000000 0000 0000 "
      "0010"
      "'Own' 03EE 04 'own' 0000 01 '' 0000 0000 0000 '' 00 00 00000000 00000000 00000000 0000 0000 0011"
      "0001 0063 00000001";
  const std::string pets =
      "0002 0005 0006 02 01 0064 01 'Beg' 'beg' '' 0007 0006 0006 02 01 0064 01 'Mine' 'mine' '' 0007"
      "0000 0000 0002 0005 01 0032 0006 01 0033";
  for (bool petsFirst : {true, false}) {
    if (petsFirst) install(TableId::Pets, pets);
    install(TableId::Actions, actions);
    if (!petsFirst) install(TableId::Pets, pets);
    const ActionTable& table = *data().actions;
    EXPECT_EQ(table.getActionInfo(7)->IDAnim2, "wave");
    EXPECT_EQ(table.getActionInfo(1005)->IDAnim, "beg");
    EXPECT_EQ(table.getActionInfo(1005)->listBabyCanPlay, (std::vector<int16_t>{50}));
    EXPECT_EQ(table.getActionInfo(1006)->name, "Own") << "who was there first";
    EXPECT_EQ(table.getActionInfo(1006)->listBabyCanPlay, (std::vector<int16_t>{51}));
    nextRun();
  }
  install(TableId::Actions, actions);
  EXPECT_EQ(announced(12, "7"), 16);
  EXPECT_EQ(announced(12, "8"), 16) << "the icon too";
  EXPECT_EQ(announced(12, "0"), 1) << "but not when there is none";
}

TEST_F(Merging, clipsOfActionsAndTheirVariants) {
  install(TableId::Animations, "0004 'b@wave_1' 0001 'g@wave_1' 0001 'g@wave_3' 0001 'b@bow' 0001");
  const std::string actions =
      "0002 'Wave' 0007 04 'wave' 0000 01 '' 0000 0000 0000 'bow' 00 00 00000000 00000000 00000000 0000 0000 "
      "0000"
      "'None' 0000 04 'none' 0000 01 '' 0000 0000 0000 '0' 00 00 00000000 00000000 00000000 0000 0000 0000";
  install(TableId::Actions, actions);
  AnimTable& anims = *data().anims;
  EXPECT_TRUE(anims.listAnim.empty());
  anims.AddAnim(false, true);
  anims.AddAnim(true, true);
  EXPECT_EQ(anims.listAnim.size(), 4 + 3u);
  EXPECT_TRUE(anims.GetAnim("g@bow")->loop);
  EXPECT_FALSE(anims.GetAnim("g@wave_3")->loop);
  EXPECT_EQ(anims.GetAnim("b@wave_1")->ID, "wave_1");
  EXPECT_EQ(data().actions->getActionInfo(7)->numAnimLoop, 2);
  install(TableId::Actions, actions);
  EXPECT_EQ(data().actions->getActionInfo(7)->numAnimLoop, 2) << "counted again for the new list";

  EXPECT_FALSE(anims.GetAnim("jump", GameData::BOY));
  EXPECT_EQ(anims.GetAnim("jump", GameData::BOY), anims.GetAnim("b@jump"));
}

struct Clips : Merging {
  // An archive on the device, in the announced version.
  void keep(const std::string& name, const std::string& clips) {
    engine::PackWriter pack;
    const std::string archive = "<Object name='" + name + "'><Animation>" + clips + "</Animation></Object>";
    pack.add(name + ".xml", Bytes(archive.begin(), archive.end()));
    Res::WriteData(name, 11, pack.write());
    data().versions->SetNewVersion(11, name, 1);
    data().versions->UpdateVersion(11, name);
  }
  engine::Animation& body = engine::Object::make("body").add<engine::Animation>();
};

TEST_F(Clips, areThereForACharacterOnceTheirArchiveIsRead) {
  keep("b@wave", "<clip name='any' wrap='loop' length='2'><scale keys='0 1'/></clip>");
  keep("b@bow",
       "<clip name='low' length='1'><scale keys='0 1'/></clip><clip name='bow' length='2'><scale keys='0 "
       "1'/></clip>");
  keep("b@none",
       "<clip name='low' length='1'><scale keys='0 1'/></clip><clip name='high' length='2'><scale keys='0 "
       "1'/></clip>");
  AnimTable& anims = *data().anims;
  int turns = 0;
  while (!anims.AddAnimTo(body.object(), "wave", GameData::BOY) && ++turns < 20) frames(1);
  EXPECT_GT(turns, 0);
  ASSERT_TRUE(body.clip("wave"));
  EXPECT_EQ(body.clip("wave")->length(), 2);
  EXPECT_EQ(body.clip("wave")->wrap(), engine::Wrap::Loop);
  for (int i = 0; i < 20; ++i, frames(1)) {
    anims.AddAnimTo(body.object(), "bow", GameData::BOY);
    anims.AddAnimTo(body.object(), "none", GameData::BOY);
  }
  ASSERT_TRUE(body.clip("bow"));
  EXPECT_EQ(body.clip("bow")->length(), 2) << "of several, the one with the name";
  EXPECT_EQ(body.clip("none"), nullptr);
  EXPECT_TRUE(anims.GetAnim("b@none")->error);
}

TEST_F(Clips, ofPetsHaveNoGender) {
  keep("purr", "<clip name='purr' length='2'><scale keys='0 1'/></clip>");
  for (int i = 0; i < 20; ++i, frames(1)) AnimTable::getAnimForPet(body.object(), "purr", true);
  ASSERT_TRUE(body.clip("purr"));
  EXPECT_EQ(body.clip("purr")->wrap(), engine::Wrap::Loop);
}

TEST_F(Merging, newerTablesAddToWhatTheyDoNotName) {
  install(TableId::Hashtags, "0003 'tet' 0001 0005 'tet' 0001 0006 'old' 0001 0007");
  install(TableId::Hashtags, "0001 'new' 0000");
  EXPECT_EQ(data().hashtags->listHashtag.find("tet")->IDitem, (std::vector<int16_t>{6}));
  EXPECT_EQ(data().hashtags->listHashtag.size(), 3u);

  const std::string color = "000000FF 00 0000000A 0001";
  install(TableId::CarStyles, "0001 0004 'Star' 0005 0006 01 00000064 0002" + color + color);
  const auto star = data().carStyles->getPart_Car(4, 16);
  install(TableId::CarStyles, "0001 0004 'Moon' 0005 0006 01 00000064 0001" + color);
  EXPECT_EQ(star->name, "Moon");
  EXPECT_TRUE(data().carStyles->getPart_Car(1, 17));

  // The stables stay when the table ends before them; the rest is new.
  const std::string chair =
      "0000 0002 0001 'Chair' 00000000 00000000 0000 0000 01 01 00 01 00"
      "0001 'Other' 00000000 00000000 0000 0000 01 01 00 01 00";
  install(TableId::HouseItems,
          chair + "0000 0001 0001 01 00000005 0000 0001 0065 'Corn' '' 00 00000001 0000 01 01");
  EXPECT_EQ(data().houseItems->getHouseItemInfo(1, 1)->name, "Chair") << "the first with this id";
  install(TableId::HouseItems, chair);
  EXPECT_EQ(data().houseItems->getHouseItemInfo(1, 1)->priceSale, 0);
  EXPECT_TRUE(data().houseItems->listStableFoodInfo.find(101));
  EXPECT_TRUE(data().houseItems->ownerCanBuff);

  install(TableId::RaceCars, "0000 0001 01 00000001 00000002 00 'Town' 0000");
  install(TableId::RaceCars, "0000");
  EXPECT_TRUE(data().raceCars->listRacingRouteMap.empty());
}

TEST_F(Merging, theLongerKeyOfTwoEmoticonsIsFoundFirst) {
  const auto emoticon = [](const std::string& id, const std::string& key) {
    return id + "'" + key + "' '' 01 '' 0000";
  };
  install(TableId::Emoticons, "01 0001 00 '' 00 00000000 0000 0000 0000 0004" + emoticon("0001", ":)") +
                                  emoticon("0002", " :)) ") + emoticon("0003", "Ạ") + emoticon("0004", ":D"));
  std::vector<std::string> keys;
  for (const auto& each : data().emotions->listEmotionInfo) keys.push_back(each->DeviceKey);
  EXPECT_EQ(keys, (std::vector<std::string>{"ạ", ":d", ":))", ":)"}));
}

TEST_F(Merging, danceFloorsCountUpToTheFirstGap) {
  EXPECT_EQ(ParticleTable::getNumberFloorDance(), 0);
  install(TableId::Particles, "0004 0064 0001 0065 0001 0067 0001 00C8 0001");
  EXPECT_EQ(ParticleTable::getNumberFloorDance(), 2);
  EXPECT_EQ(ParticleTable::getNumberFloorDanceBeach(), 1);
}

TEST_F(Merging, anIconWithoutARowHasARecordOfItsOwn) {
  install(TableId::PartIcons, "0002 0007 0001 0007 0002");
  EXPECT_EQ(data().icons->getIconPartInfo(7)->version, 1);
  EXPECT_EQ(announced(5, "7"), 2);
  EXPECT_EQ(data().icons->getIconPartInfo(8)->Type, 5);
  EXPECT_EQ(data().icons->getTextureParInfo(8)->Type, 14);
  EXPECT_EQ(data().icons->getTextureFaceInfo(8), nullptr);
}

struct Songs : Versions {
  Songs() {
    Session::Music().connect("127.0.0.1", music.port());
    music.shakeHands();
  }
  Line music;
  const SongTable::Answer one{1, "One", "Ann", 100, 60, 5000}, two{2, "Two", "Bob", 110, 70, 6000};
};

TEST_F(Songs, areAskedAboutOnceAndKeptWithWhatIsKnown) {
  check(kVersions);
  install(TableId::Songs, "0002 0002 0001 0001 0001 0001 0001 0000");
  EXPECT_EQ(music.read().payload, bytesOf("1C 0002 0002 0001"));
  EXPECT_EQ(RMS::Get("versionMusic"), -1) << "not before its file is there";
  data().songs->onListMusicnfo(
      bytesOf("0003 0001 'One' 'Ann' 0064 003C 00001388 FFFF 0002 'Two' 'Bob' 006E 0046 00001770"));
  frames(5);
  EXPECT_EQ(RMS::Get("versionMusic"), 3);

  // The first song's information is new, the second's is not; a third one comes.
  install(TableId::Songs, "0003 0001 0001 0002 0002 0005 0001 0003 0001 0001 0000");
  EXPECT_EQ(music.read().payload, bytesOf("1C 0002 0001 0003"));
  EXPECT_EQ(data().songs->getMusicInfo(2)->name, "Two");
  EXPECT_EQ(data().songs->getMusicInfo(2)->version, 5);
  data().songs->onListMusicnfo(bytesOf("0001 0003 'Three' '' 0000 0000 00000000"));
  data().songs->onMusicInfo(one);
  data().songs->onMusicInfo({9, "Unknown", "", 0, 0, 1});
  frames(5);

  nextRun();
  connect();
  check(kVersions);
  EXPECT_EQ(data().songs->getMusicInfo(3)->name, "Three");
  EXPECT_EQ(data().songs->getMusicInfo(9), nullptr);
  const Requests requests = asked();
  EXPECT_EQ(std::ranges::count(requests, Bytes{0xF2, 2, 0}), 1) << "the third has no size";
}

TEST_F(Songs, canBePlayedWhenTheirAudioLiesOnTheDevice) {
  install(TableId::Songs, "0001 0001 0004 0005 0000");
  engine::run(data().songs->onMusicData(one, {}, {}));
  frames(5);
  const auto song = data().songs->getMusicInfo(1);
  EXPECT_EQ(song->nameSinger, "Ann");
  EXPECT_EQ(song->percentDownload, 0);
  EXPECT_FALSE(song->isDownload());
  EXPECT_EQ(SongTable::getDataLyric(1), std::nullopt);

  SongTable::Answer again = one;
  again.sizeData = 0;
  engine::run(data().songs->onMusicData(again, Bytes(9), Bytes(2)));
  engine::run(data().songs->onMusicData(two, Bytes(9), Bytes(2)));
  frames(5);
  EXPECT_TRUE(song->isDownload());
  EXPECT_EQ(song->percentDownload, 1);
  EXPECT_EQ(song->sizeData, 5000) << "an answer without it keeps the old one";
  EXPECT_EQ(SongTable::getDataLyric(1), Bytes(2));
  EXPECT_EQ(data().songs->getMusicInfo(2)->name, "Two") << "one that no table named";
}

TEST_F(Songs, standInTheListsOfTheServer) {
  install(TableId::Songs, "0001 0001 0004 0005 0000");
  data().songs->onMusicInfo({1, "Đêm", "Ánh", 0, 0, 1});
  const auto receive = [](const char* payload) {
    Message message(Cmd_Message::TOP_MUSIC, bytesOf(payload));
    GlobalMessageHandler::gI().onMessage(message);
  };
  receive(
      "00 01 'Week' 0002 0001 01 'Hot' 0009 00 ''  01 05 0007 'Mood' 01 02 0008 'Sad'  0001 0001 02 02 03");
  const SongTable& songs = *data().songs;
  ASSERT_EQ(songs.listCityTopMusic.size(), 1u);
  EXPECT_EQ(songs.nameCityTopMusic.front(), "Week");
  const auto& [known, unknown] = std::tie(songs.listCityTopMusic[0][0], songs.listCityTopMusic[0][1]);
  EXPECT_EQ(known, songs.getMusicInfo(1));
  EXPECT_EQ(known->nameSongConvert + ' ' + known->nameSingerConvert + ' ' + known->infoEvent, "Dem Anh Hot");
  EXPECT_EQ(known->idFilter, (std::vector<int8_t>{2, 3}));
  EXPECT_EQ(unknown->ID, 9);
  EXPECT_EQ(songs.listTypeMusic.at(0).listFilter.at(0).nameType, "Sad");

  EXPECT_THROW(receive("01 01 'Week' 0002 0001 01 'Cut'"), BadRecord);
  EXPECT_EQ(known->infoEvent, "Hot");
  receive("02 0002 0001 0009");
  EXPECT_TRUE(known->isNewMusic);
}

TEST_F(Versions, ofAssetsCountAlsoBehindTheLastPositiveOne) {
  for (const bool restarted : {false, true}) {
    if (restarted) nextRun();
    install(TableId::Particles, "0001 0007 8000");
    if (!restarted) data().versions->UpdateVersion(3, "7");
    EXPECT_TRUE(data().versions->CheckVersion(3, "7", false)) << restarted;
  }
  install(TableId::Particles, "0001 0007 8001");
  EXPECT_FALSE(data().versions->CheckVersion(3, "7", false));
}

struct Pushed : Versions {
  void receive(int8_t command, std::string_view pattern) {
    Message message(command, bytesOf(pattern));
    GlobalMessageHandler::gI().onMessage(message);
    frames(2);
  }
};

TEST_F(Pushed, assetsAreKeptWithoutTheirVersion) {
  install(TableId::Particles, "0001 0007 0002");
  receive(Cmd_Message::GET_OBJECT, "03 0007 00000003 010203");
  EXPECT_EQ(Res::ReadData("7", 3), (Bytes{1, 2, 3}));
  EXPECT_FALSE(data().versions->CheckVersion(3, "7", false));
}

TEST_F(Pushed, tablesComeOnTheGameConnectionToo) {
  receive(Cmd_Message::GET_VERSION_DATA_ANIM_MUSIC, "03 0001 0007 0002");
  EXPECT_TRUE(data().particles->getParticalInfo(7));
  receive(Cmd_Message::GET_MUSIC_DATA,
          "00 06 01 07 'Rice' 00000064 0000003C 0008 0009 000A 000B 02 000C 00000001");
  EXPECT_TRUE(data().trees->getTreeInfo(7));
  // This kind is no table: it tells how characters move.
  receive(Cmd_Message::GET_MUSIC_DATA, "01 00 0001 0002 0001 07 0000");
  EXPECT_EQ(ActionManager::gI().listActionDefault.size(), 1u);
}

TEST_F(Pushed, aStaleTableIsAskedForOnTheSameConnection) {
  Session::Game().connect("127.0.0.1", line.port());
  line.shakeHands();
  receive(Cmd_Message::FRESH_VESION_DATA, "18");  // there is none
  receive(Cmd_Message::FRESH_VESION_DATA, "0F");
  EXPECT_EQ(line.read().payload, (Bytes{19, 0}));
}

struct Pictures : Merging {
  Bytes picture(int width, int height) {
    engine::Image image(width, height);
    for (size_t i = 3; i < image.rgba.size(); i += 4) image.rgba[i] = 255;
    image.rgba[0] = 255;  // one red pixel on black
    return engine::encodePng(image);
  }
};

TEST_F(Pictures, ofATitleFollowEachOther) {
  install(TableId::Nicknames, "02 07 'King' 0064 02 00C8 02 08 'Plain' 0064 00 00C8 00");
  for (int id : {100, 101}) {
    data().versions->SetNewVersion(14, id, 1);
    data().versions->UpdateVersion(14, std::to_string(id));
    Res::WriteData(std::to_string(id), 14, picture(id, 1));
  }
  const auto king = data().nickNames->getNickNameInfo(7), plain = data().nickNames->getNickNameInfo(8);
  EXPECT_EQ(king->GetNickNameImg(), nullptr);
  for (int i = 0; i < 20; ++i, frames(1)) king->loadImageProfile(), plain->loadImageProfile();
  std::string widths;
  for (int i = 0; i < 6; ++i, frames(6)) widths += std::to_string(king->GetNickNameImg()->w) + " ";
  EXPECT_TRUE(widths.find("100 100 101 101") != widths.npos || widths.find("101 101 100 100") != widths.npos)
      << widths;
  EXPECT_EQ(plain->GetNickNameImg()->w, 100);
}

TEST_F(Pictures, thatCheckPlayersAreThereInSmallToo) {
  CapchaImages& images = *data().capchaImages;
  images.onImgCapcha(0, 3, picture(80, 80));
  images.onImgCapcha(1, 3, picture(80, 80));
  images.onImgCapcha(1, 4, {});
  images.onImgCapcha(1, 5, Bytes(9));
  const auto shown = images.getImgCapcha(0, 3);
  EXPECT_EQ(shown->w, 80);
  EXPECT_EQ(shown->texture->image().rgba[0], 255);
  EXPECT_EQ(shown->texture->image().rgba[7], 0) << "black is clear";
  EXPECT_EQ(images.getImgCapcha(0, 53)->w, 40);
  for (int8_t id : {53, 4, 5}) EXPECT_EQ(images.getImgCapcha(1, id), nullptr) << int(id);
}

}  // namespace
