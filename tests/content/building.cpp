// The program that makes the content, run on changed copies of its sources.
#include <gtest/gtest.h>
#include <sys/wait.h>

#include <cstdlib>
#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/files/files.h"
#include "engine/resources/Folder.h"

namespace fs = std::filesystem;

namespace {

// Each test works in a temporary folder of its own, named after the process. The constructor
// copies the sources there, change() edits the copy, make() runs the real tool from sources to
// build, and index() reads what came out. The order of the fields matters: sources and build are
// made from folder, so folder has to be declared before them.
struct BuildingTest : testing::Test {
  const fs::path real = engine::builtInFolder().parent_path();
  const fs::path folder = fs::temp_directory_path() / ("content-" + std::to_string(getpid()));
  const fs::path sources = folder / "sources", build = folder / "build";

  BuildingTest() {
    const fs::path from = fs::path(TEST_FOLDER) / "../../content";
    for (auto& file : fs::recursive_directory_iterator(from)) {
      const auto ending = file.path().extension();
      // Code that lies among the content is left out, and folders are made below as their first
      // file needs them.
      if (!file.is_regular_file() || ending == ".cpp" || ending == ".h") continue;
      const fs::path to = sources / fs::relative(file.path(), from);
      fs::create_directories(to.parent_path());
      fs::copy_file(file.path(), to);
    }
    fs::create_directories(build);
    fs::create_directory_symlink(real / "music", build / "music");
  }
  // Removing a tree does not follow symbolic links, so the link to the music goes and the real
  // music stays.
  ~BuildingTest() override { fs::remove_all(folder); }

  // A file that can't be read gives an empty text, the same as an empty file.
  static std::string read(const fs::path& file) {
    const auto bytes = engine::readFile(file);
    return bytes ? std::string(engine::textOf(*bytes)) : "";
  }
  // Replaces the first place where the text occurs, so it has to be long enough to hit the right
  // one. A text that isn't there fails the test, but the assertion leaves just this function and
  // the caller goes on.
  void change(const std::string& file, const std::string& from, const std::string& to) {
    std::string text = read(sources / file);
    const size_t at = text.find(from);
    ASSERT_NE(at, text.npos) << from;
    engine::replaceFile(sources / file, engine::bytesOf(text.replace(at, from.size(), to)));
  }
  // The shell runs the tool and sends what it complains about to the errors file, which each run
  // writes anew. True means that the tool ended with 0.
  bool make() {
    const std::string command = (real / "tools/makeContent").string() + " " + sources.string() + " " +
                                build.string() + " 2> " + (folder / "errors").string();
    return std::system(command.c_str()) == 0;
  }
  nlohmann::json index() { return nlohmann::json::parse(read(build / "content/index.json")); }
};

TEST_F(BuildingTest, tellsWhereSomethingIsWrong) {
  struct Case {
    std::string file, from, to, told;
  };
  // What is told needs to be just a part of the message. Some cases name file and line, as
  // farm.xml:4; for the missing end of the races the file alone is asked for.
  const Case cases[] = {
      {"tables/farm.xml", "gives=\"2\"", "gives=\"77\"",
       "content/tables/farm.xml:4: crop: there is no product 77"},
      {"tables/pets.xml", "scene=\"702\"", "scene=\"799\"", "there is no scene 799"},
      {"tables/items.xml", "info=", "inof=", "content/tables/items.xml:3: item: it needs info"},
      {"tables/shops.xml", " gems=\"2\"", " gems=\"2\" colour=\"red\"", "item has no colour"},
      {"tables/titles.xml", "id=\"2\"", "id=\"1\"", "there is a title 1 at tables/titles.xml:3 already"},
      {"tables/titles.xml", "id=\"2\"", "id=\"200\"", "id: 200 is not within -128 and 127"},
      {"music/songs.xml", "e5 - g5", "h5 - g5", "no note: h5"},
      {"tables/races.xml", "</races>", "", "tables/races.xml:"},
  };
  for (auto& [file, from, to, told] : cases) {
    // Each case puts its file back at the end, so that the next run fails by its own mistake and
    // not by an earlier one.
    const std::string before = read(sources / file);
    change(file, from, to);
    EXPECT_FALSE(make()) << told;
    EXPECT_NE(read(folder / "errors").find(told), std::string::npos) << told << "\nbut it said\n"
                                                                     << read(folder / "errors");
    engine::replaceFile(sources / file, engine::bytesOf(before));
  }
  EXPECT_FALSE(fs::exists(build / "content")) << "nothing is left of what failed";
}

TEST_F(BuildingTest, versionsFollowTheContentAndOnlyChangesAreMade) {
  ASSERT_TRUE(make());
  const auto first = index();
  EXPECT_EQ(first, nlohmann::json::parse(read(real / "content/index.json")))
      << "the same sources, the same versions";

  const fs::path croissant = build / "content/assets/14/2003";
  const fs::path other = build / "content/assets/14/2004";
  // Taken before the second run: a file written again, even with the same bytes, would show a
  // later time.
  const auto time = fs::last_write_time(other);
  // Two changes of different kinds: a new look has to rewrite the picture 2003 in its place, and a
  // new number has to turn the file 4012 into 4013.
  change("tables/shops.xml", "look=\"croissant\"", "look=\"cookies\"");
  change("tables/titles.xml", "id=\"12\"", "id=\"13\"");
  ASSERT_TRUE(make());
  EXPECT_EQ(fs::last_write_time(other), time);
  EXPECT_GT(fs::last_write_time(croissant), time);
  EXPECT_FALSE(fs::exists(build / "content/assets/14/4012")) << "what nobody makes any more is gone";
  EXPECT_TRUE(fs::exists(build / "content/assets/14/4013"));
  for (auto& [table, version] : first.at("tables").items()) {
    const bool isPictures = table == "content/tables/12", isTitles = table.ends_with("16");
    // The version has to differ exactly if the table was touched. For content/tables/12 both sides
    // are true; for a table that neither change concerns both have to be false, so a needless new
    // version fails too.
    EXPECT_EQ(index().at("tables").at(table) != version, isPictures || isTitles) << table;
  }
}

}  // namespace
