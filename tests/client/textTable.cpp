/*
 * Runs the makeTexts tool of the build as a process of its own on a small table in the test's
 * folder. The tests check either what the tool complains of or the C++ code that it writes.
 */
#include <cstdio>

#include "engine/core/Bytes.h"
#include "tests/client/Device.h"

namespace {

struct TextTable : Device {
  // What the tool of the build says of a table with these rows; empty when it is content.
  std::string complaint(const std::string& rows) {
    const auto table = folder / "texts.tsv";
    engine::replaceFile(table, engine::bytesOf("field\tvi\ten\tid\tpt\tes\n" + rows));
    // The tool is found from the running test itself: two folders up from its executable, then
    // tools.
    const auto tool =
        std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "tools/makeTexts";
    FILE* output =
        popen((tool.string() + " client " + folder.string() + " " + table.string() + " 2>&1").c_str(), "r");
    std::string said;
    for (int c; (c = std::fgetc(output)) != EOF;) said += char(c);
    // Errors are read together with the normal output, and the exit code has to agree: zero
    // exactly when nothing was said.
    EXPECT_EQ(pclose(output) == 0, said.empty());
    return said;
  }
};

TEST_F(TextTable, aBadRowStopsTheBuildWithItsLine) {
  struct Case {
    const char *rows, *complaint;
  };
  for (const Case& c : {Case{"yes\tCó\tYes\tYa\t\tSí\n", "texts.tsv:2: error: yes has no text in \"pt\""},
                        {"# Answers\nyes\tCó\tYes\n", "texts.tsv:3: error: yes has 2 texts, not 5"},
                        {"a\t1\t2\t3\t4\t5\na\t1\t2\t3\t4\t5\n",
                         "texts.tsv:3: error: a has a row already, here or in another table"},
                        {"my text\t1\t2\t3\t4\t5\n", "texts.tsv:2: error: \"my text\" can't name a field"}})
    EXPECT_NE(complaint(c.rows).find(c.complaint), std::string::npos) << complaint(c.rows);
}

// Outer quotes hold a text's spaces and doubled ones inside become single, a lone "-" becomes
// nullptr, \n stays a line break, a last backslash is doubled for C++ and the carriage return is
// dropped.
TEST_F(TextTable, textsReachTheCodeAsTheyStand) {
  EXPECT_EQ(
      complaint("a\t\" mit \"\t say \"hi\" \t\"\"\"x\"\"\"\t-\tone\\ntwo\\\r\nlist[0]\t1\t2\t3\t4\t5\n"), "");
  const auto code = engine::readFile(folder / "texts.cpp");
  const std::string_view text = engine::textOf(*code);
  EXPECT_NE(text.find(R"({" mit ", " say \"hi\" ", "\"x\"", nullptr, "one\ntwo\\", })"), text.npos) << text;
}

}  // namespace
