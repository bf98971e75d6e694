/*
 * Checks what reaches the disk: preferences, the data folders and the choice of the user's picture
 * folder. Each test gets its own temporary folder, to which keepAllIn() directs the engine.
 * Calling endSingles() plays the end of a run: it saves what is pending, and the next call of
 * preferences() starts again from the files. Tests that look at a file themselves do so after
 * endSingles(), save() or enough frames.
 */
#include "engine/files/files.h"

#include <gtest/gtest.h>
#include <stdlib.h>
#include <sys/stat.h>

#include <filesystem>
#include <fstream>

#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Pool.h"
#include "engine/files/DataFolder.h"
#include "engine/files/Preferences.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

struct FilesTest : testing::Test {
  fs::path folder;

  FilesTest() {
    // mkdtemp() writes the final name over the X characters, so it needs a buffer of its own that
    // can be changed.
    std::string name = (fs::temp_directory_path() / "files-XXXXXX").string();
    folder = mkdtemp(name.data());
    keepAllIn(folder);
    gameClock().useVirtualTime();
  }
  ~FilesTest() override {
    // Ending the singles may still write preferences, so it has to come before the folder is
    // deleted.
    endSingles();
    fs::remove_all(folder);
  }
  // A file that does not exist reads as "", just like an empty one.
  std::string content(const fs::path& path) const {
    auto bytes = readFile(path);
    return bytes ? std::string(textOf(*bytes)) : "";
  }
  std::string settings() const { return content(folder / "preferences.json"); }
};

TEST_F(FilesTest, preferencesOutliveARun) {
  std::string record;  // one character a byte, as the client keeps its records
  // Writes the codes as UTF-8: one byte below 0x80, two from there on. For example 0xE9 becomes
  // 0xC3 0xA9, and the last code, 0x100, becomes 0xC4 0x80. Control characters, quotes and
  // backslashes are among them, so the file must escape them properly.
  for (int code = 1; code <= 0x100; ++code) {
    if (code < 0x80)
      record += char(code);
    else
      record += {char(0xC0 | code >> 6), char(0x80 | (code & 0x3F))};
  }
  preferences().setText("record", record);
  preferences().setText("Tên", "Tiếng Việt 🙂");
  preferences().setInt("number", -2'000'000'000);
  preferences().setFloat("volume", 1);
  preferences().setInt("gone", 1);
  preferences().remove("gone");
  endSingles();
  EXPECT_EQ(preferences().getText("record"), record);
  EXPECT_EQ(preferences().getText("Tên"), "Tiếng Việt 🙂");
  EXPECT_EQ(preferences().getInt("number"), -2'000'000'000);
  EXPECT_EQ(preferences().getFloat("volume"), 1);
  // The volume was set as a float of exactly 1, and its kind must survive the file even though the
  // number is whole.
  EXPECT_EQ(preferences().getInt("volume", 7), 7) << "another kind gives the fallback";
  EXPECT_EQ(preferences().getText("number", "none"), "none");
  EXPECT_EQ(preferences().getInt("gone", -1), -1);
  preferences().removeAll();
  endSingles();
  EXPECT_EQ(preferences().getText("record", "none"), "none");
}

TEST_F(FilesTest, preferencesAreSavedWithinASecondOfAChange) {
  // Waiting for the pool in each frame keeps the result from depending on how fast its threads
  // are.
  pool().waitEachFrame(true);
  preferences().setInt("switch", 1);
  for (int i = 0; i < 60; ++i) {
    preferences().setInt("counter", i);  // a steady stream of changes must not put it off
    loop().runFrame(false);
  }
  // Neither save() nor endSingles() has run yet, so the frames alone must have brought the file
  // about.
  EXPECT_NE(settings().find("switch"), std::string::npos);
}

TEST_F(FilesTest, damagedPreferencesAreKeptAside) {
  // In turn: JSON that is cut off, an array where an object belongs, an empty file, and valid JSON
  // whose sealed value is a number. In the last one "a" could be read, yet a single bad entry sets
  // the whole file aside and gives the fallback.
  for (std::string damaged : {"{\"a\": 1", "[1, 2]", "", "{\"a\": 1, \"b\": {\"sealed\": 5}}"}) {
    // The temporary stream closes at the end of this statement, so the text is on the disk before
    // preferences() reads it.
    std::ofstream(folder / "preferences.json") << damaged;
    EXPECT_EQ(preferences().getInt("a", -1), -1) << damaged;
    preferences().setInt("a", 2);
    endSingles();
    EXPECT_EQ(content(folder / "preferences.damaged.json"), damaged);
    EXPECT_EQ(preferences().getInt("a"), 2);
    endSingles();
  }
}

TEST_F(FilesTest, secretsAreEncryptedOnTheDisk) {
  preferences().setText("login", "hunter2");
  preferences().save();
  ASSERT_NE(settings().find("hunter2"), std::string::npos);
  // The value already lies in the file as plain text; marking it as secret must be enough to
  // replace that at the next save, without setting it again.
  preferences().keepSecret("login");
  endSingles();
  EXPECT_EQ(settings().find("hunter2"), std::string::npos);
  struct stat info {};
  ASSERT_EQ(stat((folder / "key").c_str(), &info), 0);
  // The mask leaves only the permission bits: the owner may read and write the key, and others may
  // do nothing.
  EXPECT_EQ(info.st_mode & 0777, 0600u);

  EXPECT_EQ(preferences().getText("login"), "hunter2");
  preferences().setText("login", "hunter3");  // a later run keeps it secret without being told
  endSingles();
  EXPECT_EQ(settings().find("hunter3"), std::string::npos);
  EXPECT_EQ(preferences().getText("login"), "hunter3");

  preferences().setInt("other", 1);
  endSingles();
  // Without its key only the sealed entry is lost and falls back, while the plain one beside it is
  // still read.
  fs::remove(folder / "key");
  EXPECT_EQ(preferences().getText("login", "none"), "none") << "sealed by another installation";
  EXPECT_EQ(preferences().getInt("other"), 1);
}

TEST_F(FilesTest, dataFolderTakesPlainNamesOnly) {
  DataFolder data;
  // Even "a..b" is refused, though it would not leave the folder, and each method has to check the
  // name for itself.
  for (std::string name : {"", ".", "..", "a/b", "/a", "a\\b", "../preferences.json", "a..b"}) {
    EXPECT_THROW(data.write(name, bytesOf("x")), std::invalid_argument) << name;
    EXPECT_THROW(data.read(name), std::invalid_argument) << name;
    EXPECT_THROW(data.exists(name), std::invalid_argument) << name;
    EXPECT_THROW(data.remove(name), std::invalid_argument) << name;
  }
}

TEST_F(FilesTest, dataFolderReplacesReadsAndRemoves) {
  DataFolder data, snapshots("Snapshots");
  EXPECT_FALSE(data.exists("song.bytes"));
  // What does not exist reads as no value, which differs from the empty content of "empty.bytes"
  // below. Removing it is no error.
  EXPECT_FALSE(data.read("song.bytes"));
  data.remove("song.bytes");
  data.removeAll();
  data.write("song.bytes", bytesOf("a long first version"));
  // The second text is shorter than the first, so a rest of the old content would show.
  data.write("song.bytes", bytesOf("second"));
  data.write("empty.bytes", {});
  snapshots.write("a.png", bytesOf("picture"));
  EXPECT_EQ(textOf(*data.read("song.bytes")), "second");
  EXPECT_TRUE(data.read("empty.bytes")->empty());
  // The three are song.bytes, empty.bytes and the Snapshots folder, which lies inside the main one
  // and yet survives its removeAll().
  EXPECT_EQ(std::distance(fs::directory_iterator(folder / "files"), {}), 3) << "no temporary file stays";

  preferences().setInt("a", 1);
  preferences().save();
  data.removeAll();
  EXPECT_FALSE(data.exists("song.bytes"));
  EXPECT_TRUE(snapshots.exists("a.png"));
  EXPECT_FALSE(settings().empty()) << "settings do not lie among the data";
}

TEST_F(FilesTest, aFailedWriteKeepsTheOldFile) {
  DataFolder data;
  data.write("a", bytesOf("old"));
  // A directory of the same name makes the write fail. Afterwards only "a" and "taken" may be
  // there, so the failed attempt has to clear away its temporary file.
  fs::create_directory(data.path("taken"));
  EXPECT_THROW(data.write("taken", bytesOf("new")), std::system_error);
  EXPECT_EQ(std::distance(fs::directory_iterator(folder / "files"), {}), 2);
  EXPECT_THROW(DataFolder("a").write("b", bytesOf("new")), std::system_error) << "a file is in the way";
  EXPECT_EQ(textOf(*data.read("a")), "old");
}

TEST_F(FilesTest, theUsersPicturesAreNeverHisWholeHome) {
  const char* const home = getenv("HOME");
  // Copied at once, because setenv() may invalidate what getenv() returned. Later the pointer only
  // tells whether HOME was set at all.
  const std::string before = home ? home : "";
  const fs::path mine = folder / "mine";
  fs::create_directories(mine / ".config");
  setenv("HOME", mine.c_str(), 1);
  setenv("XDG_CONFIG_HOME", (mine / ".config").c_str(), 1);
  // Pairs the content of user-dirs.dirs with the folder expected from it. Without a picture entry,
  // or when the entry comes down to the home folder or one above it, Pictures in the home folder
  // is taken. "$HOME/Pictures/.." shows that the path must be resolved before it is compared.
  const std::pair<std::string, fs::path> cases[] = {
      {"", mine / "Pictures"},
      {"XDG_MUSIC_DIR=\"$HOME/Music\"\nXDG_PICTURES_DIR=\"$HOME/Hình ảnh\"", mine / "Hình ảnh"},
      {"XDG_PICTURES_DIR=\"/media/photos\"", "/media/photos"},
      {"XDG_PICTURES_DIR=\"$HOME/Images/\"", mine / "Images"},
      {"XDG_PICTURES_DIR=\"$HOME/\"", mine / "Pictures"},  // as desktops write it once the folder is gone
      {"XDG_PICTURES_DIR=\"$HOME\"", mine / "Pictures"},
      {"XDG_PICTURES_DIR=\"$HOME/Pictures/..\"", mine / "Pictures"},
      {"XDG_PICTURES_DIR=\"/\"", mine / "Pictures"}};
  for (const auto& [text, wanted] : cases) {
    std::ofstream(mine / ".config/user-dirs.dirs") << text << '\n';
    useOwnPictures();
    EXPECT_EQ(folders().pictures, wanted) << text;
  }
  unsetenv("XDG_CONFIG_HOME");
  home ? setenv("HOME", before.c_str(), 1) : unsetenv("HOME");
}

}  // namespace
