/*
 * Follows assets from the first request through download, storage and decoding to their removal
 * from the cache, with the test in the server's role. Two local lines stand at the other end of
 * the data and music connections; keep() puts a file on the device, receive() hands one in as if
 * it had been downloaded, and asked() tells which requests went out. A file counts as current when
 * the version stored in RMS beside it matches the installed table. Decoding, retries and expiry
 * move on as frames pass, so the order of receiving, waiting and checking matters.
 */
#include "client/base/RMS.h"
#include "client/base/Res.h"
#include "client/data/AssetManager.h"
#include "client/data/DataDownloader.h"
#include "client/data/tables/IconTables.h"
#include "client/net/Cmd_Message.h"
#include "client/net/Session.h"
#include "engine/resources/images.h"
#include "tests/client/Catalogue.h"
#include "tools/Line.h"

using namespace engine;

namespace {

// These numbers open the storage keys, as in "3,7", and follow the command byte in requests, where
// 11 and 14 appear as 0B and 0E.
constexpr int8_t kScene = 3, kClip = 11, kPicture = 14;

Bytes modelPack(const std::string& id) {
  PackWriter pack;
  const auto add = [&](const std::string& name, std::string_view text) {
    const BytesView bytes = engine::bytesOf(text);
    pack.add(name, {bytes.begin(), bytes.end()});
  };
  add(id + ".xml", "<Object name=\"" + id + "\"/>");
  // Both entries hold the same four bytes, so a test can tell that map15 is read as it is while
  // map9 goes through Res::decodeData.
  add("map15", "grid");
  add("map9", "grid");
  return pack.write();
}

// The server's ends of the data and music connections.
struct Assets : Catalogue {
  Line dataLine, musicLine;
  AssetManager& cache = AssetManager::gI();

  Assets() {
    DataDownloader::data();  // makes the readers
    Session::Data().connect("127.0.0.1", dataLine.port());
    dataLine.shakeHands();
    Session::Music().connect("127.0.0.1", musicLine.port());
    musicLine.shakeHands();
    // Each table is a count followed by pairs of id and version: 7 and 8 have version 2, and 03E9
    // 589A is id 1001 with version 22682.
    install(TableId::Particles, "0003 0007 0002 0008 0002 03E9 589A");
    install(TableId::ParticleTextures, "0002 0007 0002 0008 0002");
    install(TableId::Animations, "0001 'g@wave' 0002");
  }
  // Counts 60 frames to the second, so 4.5 becomes 270.
  static void seconds(float count) { frames(int(count * 60)); }

  // Lies on the device, in this version.
  void keep(int8_t kind, const std::string& id, const Bytes& file, int16_t version) {
    Res::WriteData(id, kind, file);
    RMS::Set(AssetVersions::key(kind, id), version);
  }
  void receive(int8_t kind, const std::string& id, Bytes file) {
    run(cache.OnPartData(kind, id, std::move(file)));
    frames(3);
  }
  // What was asked for since the last time.
  static std::vector<Bytes> asked(DataDownloader& connection, Line& line) {
    connection.getVersionData();
    std::vector<Bytes> requests;
    while (true) {
      Frame frame = line.read();
      if (frame.command == Cmd_Message::GET_VERSION_DATA) return requests;
      frame.payload.insert(frame.payload.begin(), uint8_t(frame.command));
      requests.push_back(std::move(frame.payload));
    }
  }
  std::vector<Bytes> askedOnMusic() { return asked(DataDownloader::music(), musicLine); }
  std::vector<Bytes> askedOnData() { return asked(DataDownloader::data(), dataLine); }
  using Requests = std::vector<Bytes>;
};

TEST_F(Assets, areAskedForOnceAndShowWhenTheyAreThere) {
  const auto icon = GameData::gI().icons->getTextureParInfo(7);
  EXPECT_FALSE(icon->image());
  // Asking twice, and once more through the cache, must lead to a single request. The picture's
  // goes over the music connection and the clip's over the data connection.
  EXPECT_FALSE(icon->image());
  EXPECT_EQ(cache.GetAsset(AssetKind(kPicture), 7, true), icon->myAsset);
  cache.GetAssetAsync(AssetKind(kClip), "g@wave", true);
  EXPECT_EQ(askedOnMusic(), (Requests{{0xF1, 14, 0, 7}}));
  EXPECT_EQ(askedOnData(), (Requests{::bytesOf("F1 0B 'g@wave'")}));

  receive(kPicture, "7", encodePng(Image(12, 8)));
  // The decoding starts with this call and not with the arrival, so the frames inside receive()
  // have not made the picture ready.
  EXPECT_FALSE(icon->image()) << "a worker decodes it";
  frames(2);
  ASSERT_TRUE(icon->image());
  EXPECT_EQ(icon->image()->w, 12);
  EXPECT_EQ(icon->image(), icon->image());

  // After a restart the stored file still matches version 2 in the table, so it is found even
  // though downloading is not allowed.
  nextRun();
  install(TableId::ParticleTextures, "0001 0007 0002");
  const auto again = AssetManager::gI().GetAsset(AssetKind(kPicture), 7, false);
  EXPECT_FALSE(again->error);
  EXPECT_TRUE(again->HasDataCheckVer());
}

TEST_F(Assets, manyLargePicturesAppearOverSeveralFrames) {
  // The size is that of the decoded picture, 1024 x 512 pixels of 4 bytes; the encoded bytes held
  // here are far fewer.
  const Bytes twoMegabytes = encodePng(Image(1024, 512));
  std::vector<AssetPtr> pictures;
  for (int id = 1; id <= 5; ++id) {
    Res::WriteData(std::to_string(id), kPicture, twoMegabytes);
    pictures.push_back(cache.GetAsset(AssetKind(kPicture), id, true));
  }
  const auto countShown = [&] {
    return std::ranges::count_if(pictures, [](auto& each) { return each->GetImage() != nullptr; });
  };
  // This first look also starts the loading of all five. After that at most two become visible per
  // frame: 2, 4, then 5.
  EXPECT_EQ(countShown(), 0);
  for (int shown : {2, 4, 5}) {
    frames(1);
    EXPECT_EQ(countShown(), shown);
  }
}

TEST_F(Assets, anOldFileServesUntilTheNextEntry) {
  // The table says 2, so a file of version 1 is old.
  keep(kScene, "7", modelPack("7"), 1);
  EXPECT_TRUE(cache.GetAsset(AssetKind(kScene), 7, false)->error) << "it may not be downloaded";
  EXPECT_EQ(askedOnMusic(), Requests());
  // Without this the failed entry would be returned again below instead of a new one that may
  // download.
  cache.RemoveAssetBundle("3,7");

  const AssetPtr used = cache.GetAsset(AssetKind(kScene), 7, true);
  EXPECT_EQ(askedOnMusic(), (Requests{{0xF1, 3, 0, 7}}));
  const Bytes old = *used->GetBytes();
  // The new file is stored, but an asset in use keeps its old bytes. They change when the entry is
  // made anew.
  receive(kScene, "7", Bytes(9));
  EXPECT_EQ(*used->GetBytes(), old);
  cache.RemoveAssetBundle("3,7");
  EXPECT_EQ(*cache.GetAsset(AssetKind(kScene), 7, true)->GetBytes(), Bytes(9));
}

TEST_F(Assets, modelsAndOtherEntriesComeOutOfTheirPack) {
  keep(kScene, "7", modelPack("7"), 2);
  keep(29, "WD3", modelPack("3"), -1);  // built in, so that versions do not matter
  const AssetPtr asset = cache.GetAsset(AssetKind(kScene), 7, true);
  // The first call starts building the model and returns nothing yet; GetAssetNow further down
  // returns the same finished object.
  EXPECT_FALSE(asset->GetAsset());
  frames(2);
  ASSERT_TRUE(asset->GetAsset());
  EXPECT_EQ(asset->GetAsset()->object().name, "7");
  EXPECT_EQ(asset->GetAsset(), asset->GetAssetNow());
  EXPECT_EQ(cache.LoadAsset(AssetKind::Place, "WD3", true)->object().name, "3");

  Bytes grid{'g', 'r', 'i', 'd'};
  EXPECT_EQ(asset->GetBytes("map15"), grid);
  // Changes grid in place, so the comparison with map15 has to come before it.
  Res::decodeData(grid);
  EXPECT_EQ(asset->GetBytes("map9"), grid);
  EXPECT_EQ(asset->GetBytes("map8"), std::nullopt);
}

// Whether the server sends the same rubbish again, or mends it at last.
TEST_F(Assets, whatCannotBeUsedIsFetchedAgainAndNotKept) {
  for (bool isMended : {false, true}) {
    const std::string id = isMended ? "8" : "7";
    // The version matches, so the rubbish counts as current and nothing is requested until
    // GetAssetNow tries to open it. Then the file is deleted, its version becomes -1 and a new one
    // is asked for at once.
    keep(kScene, id, Bytes(100), 2);
    const AssetPtr asset = cache.GetAsset(AssetKind(kScene), id, true);
    const Requests one{{0xF1, 3, 0, uint8_t(id[0] - '0')}};
    EXPECT_FALSE(asset->GetAssetNow());
    EXPECT_EQ(askedOnData(), one) << "at once";
    EXPECT_FALSE(Res::CheckData(id, kScene));
    EXPECT_EQ(RMS::Get("3," + id), -1);

    for (int time = 2; time <= 3; ++time) {
      receive(kScene, id, Bytes(100));
      // The version is stored on arrival, because the content is not examined before someone opens
      // it.
      EXPECT_EQ(RMS::Get("3," + id), 2) << "who could know";
      EXPECT_FALSE(asset->GetAssetNow());
      // After a failed download the next request waits about five seconds: none after 4.5, one
      // after 5.5. It is the call of HasData that sends it.
      seconds(4.5f);
      EXPECT_FALSE(asset->HasData());
      EXPECT_EQ(askedOnData(), Requests());
      seconds(1);
      asset->HasData();
      EXPECT_EQ(askedOnData(), one) << "time " << time;
    }
    // This is the third download. If it is unusable too, the asset fails for good and nothing more
    // is requested.
    receive(kScene, id, isMended ? modelPack(id) : Bytes(100));
    EXPECT_EQ(asset->GetAssetNow() != nullptr, isMended);
    EXPECT_EQ(asset->error, !isMended);
    EXPECT_EQ(Res::CheckData(id, kScene), isMended);
    EXPECT_EQ(RMS::Get("3," + id), isMended ? 2 : -1);
    EXPECT_EQ(askedOnData(), Requests());
  }
}

TEST_F(Assets, aPictureThatIsNoneFails) {
  keep(kPicture, "7", Bytes(100), 2);
  const AssetPtr asset = cache.GetAsset(AssetKind(kPicture), 7, true);
  asset->GetImage();
  // Undecodable bytes show up once the worker is done. The asset then fails without the repeated
  // attempts a model gets, and both file and version are cleared.
  frames(2);
  EXPECT_FALSE(asset->GetImage());
  EXPECT_TRUE(asset->error);
  EXPECT_FALSE(Res::CheckData("7", kPicture));
  EXPECT_EQ(RMS::Get("14,7"), -1);
}

TEST_F(Assets, whatTheServerDoesNotHaveFails) {
  const AssetPtr picture = cache.GetAsset(AssetKind(kPicture), 7, true),
                 clip = cache.GetAsset(AssetKind(kClip), "g@wave", true);
  // The reply names the kind and then the id, as a number for the picture and as text for the
  // clip.
  for (const char* reply : {"FF 0E 0007", "FF 0B 'g@wave'"}) {
    Message message(Cmd_Message::GET_MUSIC_DATA, ::bytesOf(reply));
    DataDownloader::music().onMessage(message);
  }
  EXPECT_TRUE(picture->error && clip->error);
  // The failed entry stays in the cache, which is what stops further requests.
  EXPECT_EQ(cache.GetAsset(AssetKind(kPicture), 7, true), picture) << "it is not asked for again";
  receive(kPicture, "7", encodePng(Image(1, 1)));
  EXPECT_TRUE(picture->HasData() && !picture->error) << "but it may come for another reason";
}

TEST_F(Assets, namesThatLeadElsewhereArriveNowhere) {
  const auto files = [this] {
    std::vector<std::filesystem::path> all;
    for (auto& each : std::filesystem::recursive_directory_iterator(folder)) all.push_back(each.path());
    return all;
  };
  const auto before = files();
  const std::string name = "../../evil";
  const AssetPtr asset = cache.GetAsset(AssetKind(kClip), name, true);
  // The name would lead out of the folder, so nothing is written, yet the waiting asset still gets
  // its bytes in memory.
  receive(kClip, name, Bytes(9));
  EXPECT_EQ(files(), before);
  EXPECT_EQ(*asset->GetBytes(), Bytes(9)) << "like anything that cannot be stored";
}

TEST_F(Assets, areDroppedThreeMinutesAfterTheirLastUse) {
  for (const char* id : {"1001", "7", "8"}) cache.GetAsset(AssetKind(kScene), id, false);
  const AssetPtr held = cache.GetAsset(AssetKind(kScene), 7, true);
  const auto left = [this] {
    std::string ids;
    // GetAssetBundle does not count as a use. If it did, this very check would keep the assets
    // alive.
    for (const char* id : {"1001", "7", "8"})
      if (cache.GetAssetBundle(std::string("3,") + id)) ids += std::string(id) + " ";
    return ids;
  };
  seconds(100);
  // Renews 7 at 100 s. At 181 s just 8 has been idle for over 180 s; 7 follows at 281 s, 181 s
  // after this use.
  held->HasData();
  // Many checks in a row age nothing; what counts is the time since the last use.
  for (int step = 0; step < 79 * 50; ++step) cache.checkTimeAssetManager();
  EXPECT_EQ(left(), "1001 7 8 ");
  seconds(81);
  cache.checkTimeAssetManager();
  EXPECT_EQ(left(), "1001 7 ");
  seconds(100);
  cache.checkTimeAssetManager();
  cache.checkTimeAssetManager();
  EXPECT_EQ(left(), "1001 ") << "the town stays";
  // Holding a pointer does not keep the cache entry, so a new asset is made.
  EXPECT_NE(cache.GetAsset(AssetKind(kScene), 7, true), held);
}

TEST_F(Assets, theTownCountsAsThereAndComesByItself) {
  EXPECT_TRUE(data().versions->CheckVersion(kScene, "1001", false));
  // The second check must not send a second request. The version is already noted as 22682
  // although no file has come.
  EXPECT_TRUE(data().versions->CheckVersion(kScene, "1001", false));
  EXPECT_EQ(askedOnMusic(), (Requests{{0xF1, 3, 3, 0xE9}}));
  EXPECT_EQ(RMS::Get("3,1001"), 22682);
}

}  // namespace
