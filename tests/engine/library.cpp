/*
 * Checks how resources are found, shared and dropped again. The first test takes what it needs
 * from files made up in the test and follows its lifetime, while the others use the folder of
 * damaged files on disk, once to ask for paths that lead out of it and once to read each entry.
 */
#include <filesystem>

#include "engine/resources/Folder.h"
#include "engine/resources/Texture.h"
#include "tests/engine/EngineTest.h"
#include "tests/engine/Files.h"
#include "tests/engine/readAnything.h"

using namespace engine;

namespace {

using LibraryTest = EngineTest;

TEST_F(LibraryTest, keepsWhatSomebodyHolds) {
  Files files;
  files.all = {{"a.txt", "first"}, {"b.txt", "second"}, {"a.bytes", "other kind"}};
  auto a = files.load<std::string>("a");
  std::weak_ptr<std::string> b = files.load<std::string>("b");
  EXPECT_EQ(*a, "first");
  EXPECT_EQ(files.load<std::string>("a"), a);
  EXPECT_EQ(files.load<Bytes>("a")->size(), 10u);
  // The first call spares b, which was loaded since, and the second drops it; a outlives both
  // because the test holds it.
  files.unloadUnused();
  EXPECT_FALSE(b.expired()) << "somebody asked a moment ago";
  files.unloadUnused();
  EXPECT_TRUE(b.expired());
  EXPECT_EQ(files.load<std::string>("a"), a);
  EXPECT_EQ(*files.load<std::string>("b"), "second");
}

TEST_F(LibraryTest, noPathLeadsOut) {
  Folder folder(std::filesystem::path(TEST_FOLDER) / "damaged");
  EXPECT_TRUE(folder.file("cycle.xml"));
  for (const char* path : {"../library.cpp", "/etc/hostname", "a/../../library.cpp", "", ".."})
    EXPECT_FALSE(folder.file(path) || folder.load<Template>(path)) << path;
}

// What a fuzzer found, and what looks worst. Nothing of it may crash, hang, or stay in memory.
TEST_F(LibraryTest, survivesDamagedFiles) {
  int count = 0;
  for (auto& entry : std::filesystem::directory_iterator(std::filesystem::path(TEST_FOLDER) / "damaged")) {
    SCOPED_TRACE(entry.path().filename());
    readAnything(*readFile(entry.path()));
    EXPECT_TRUE(scene().prototypes().children().empty());
    ++count;
  }
  EXPECT_GT(count, 10);
}

}  // namespace
