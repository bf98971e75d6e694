#include <thread>
#include <vector>

#include "client/base/Res.h"
#include "tests/client/Device.h"

namespace {

struct Cache : Device {
  std::filesystem::path place = folder / "files";
  Bytes bytes(size_t count) {
    Bytes made(count);
    for (size_t i = 0; i < count; ++i) made[i] = uint8_t(i * 7);
    return made;
  }
};

TEST_F(Cache, filesOutliveARunUnderTheirNames) {
  const Bytes data = bytes(40);
  Res::WriteData("12", 5, data);
  Res::WriteFile("/short", bytes(10));
  Res::WriteFile("plain", data, false);
  nextRun();
  EXPECT_TRUE(Res::CheckData("12", -6)) << "both codes of a kind name one file";
  EXPECT_EQ(Res::ReadFile("IconPart12"), data);
  EXPECT_EQ(Res::ReadFile("/short"), bytes(10));

  const Bytes stored = *engine::readFile(place / "IconPart12.bytes");
  EXPECT_NE(Bytes(stored.begin(), stored.begin() + 16), Bytes(data.begin(), data.begin() + 16));
  EXPECT_EQ(Bytes(stored.begin() + 16, stored.end()), Bytes(data.begin() + 16, data.end()));
  EXPECT_EQ(engine::readFile(place / "plain.bytes"), data);

  Res::DeleteData("12", 5);
  Res::DeleteData("12", 5);
  EXPECT_FALSE(Res::CheckData("12", 5));
  Res::DeleteAll();
  EXPECT_EQ(Res::ReadFile("/short"), std::nullopt);
}

TEST_F(Cache, namesOfKinds) {
  EXPECT_EQ(Res::GetPath("7", 11), "/Anim_7");
  EXPECT_EQ(Res::GetPath("7", -1), "/Anim_7");
  EXPECT_EQ(Res::GetPath("7", -15), "/Lyric7");
  EXPECT_EQ(Res::GetPath("7", -7), "");
  EXPECT_EQ(Res::ReadData("7", -7), std::nullopt);
  EXPECT_THROW(Res::WriteData("7", -7, bytes(1)), std::invalid_argument);
}

TEST_F(Cache, noNameFromOutsideLeavesTheFolder) {
  engine::replaceFile(folder / "secret.bytes", bytes(3));
  const std::string zero("a\0b", 3);
  for (const std::string& id : {std::string("/../secret"), std::string("a/b"), std::string("a\\b"),
                                std::string("x."), std::string("a\nb"), zero, std::string(201, 'a')}) {
    EXPECT_FALSE(Res::CheckData(id, 11)) << id;
    EXPECT_EQ(Res::ReadData(id, 11), std::nullopt) << id;
    EXPECT_THROW(Res::WriteData(id, 11, bytes(3)), std::invalid_argument) << id;
    EXPECT_NO_THROW(Res::DeleteData(id, 11)) << id;
  }
  EXPECT_EQ(Res::ReadFile("../secret"), std::nullopt);
  EXPECT_THROW(Res::WriteFile("/../secret", bytes(9)), std::invalid_argument);
  EXPECT_EQ(engine::readFile(folder / "secret.bytes"), bytes(3));
}

TEST_F(Cache, twoWritersLeaveOneWholeFile) {
  const Bytes one(300'000, 1), two(200'000, 2);
  std::vector<std::thread> writers;
  for (const Bytes* data : {&one, &two})
    writers.emplace_back([data] {
      for (int i = 0; i < 20; ++i) Res::WriteData("1", 2, *data);
    });
  const auto isWhole = [&] {
    const auto read = Res::ReadData("1", 2);
    return !read || read == one || read == two;
  };
  for (int i = 0; i < 50; ++i) EXPECT_TRUE(isWhole());
  for (std::thread& writer : writers) writer.join();
  EXPECT_TRUE(Res::CheckData("1", 2) && isWhole());
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(place), {}), 1) << "no temporary file stays";
}

TEST_F(Cache, aFailedWriteIsToldAndKeepsTheOldFile) {
  Res::WriteData("1", 2, bytes(5));
  std::filesystem::rename(place, folder / "away");
  engine::replaceFile(place, bytes(1));  // a file where the folder should be
  EXPECT_THROW(Res::WriteData("1", 2, bytes(9)), std::exception);
  std::filesystem::remove(place);
  std::filesystem::rename(folder / "away", place);
  EXPECT_EQ(Res::ReadData("1", 2), bytes(5));
}

// What the program brings along lies scrambled like a cached file, but for the pictures of the maps.
TEST_F(Cache, builtInFilesStandBehindTheCachedOnes) {
  const std::filesystem::path builtIn =
      std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "assets/Data";
  const auto plain = bytes(20);
  Bytes scrambled = plain;
  Res::encodeData(scrambled);
  engine::replaceFile(builtIn / "Android/Test.bytes", scrambled);
  engine::replaceFile(builtIn / "Android/ImgMapTest.bytes", plain);
  engine::replaceFile(builtIn / "mapTest.bytes", scrambled);
  for (const char* name : {"Test", "/ImgMapTest", "/mapTest"}) EXPECT_EQ(Res::ReadFile(name), plain) << name;

  Res::WriteFile("/Test", {});
  EXPECT_EQ(Res::ReadFile("/Test"), Bytes()) << "an empty cached file counts too";
  for (const char* name : {"Android/Test", "Android/ImgMapTest", "mapTest"})
    std::filesystem::remove(builtIn / (std::string(name) + ".bytes"));
}

TEST(Res, colours) {
  EXPECT_EQ(Res::hexToColor("0xFF0033") * 255.f, engine::Color(255, 0, 51, 255));
  EXPECT_EQ(Res::hexToColor("ff003300").a, 0);
  for (const char* bad : {"", "FF00", "GG0000", "FF00+3"})
    EXPECT_THROW(Res::hexToColor(bad), std::invalid_argument);
  EXPECT_EQ(Res::intToColor(0x330000FF) * 255.f, engine::Color(0, 0, 255, 51));
}

}  // namespace
