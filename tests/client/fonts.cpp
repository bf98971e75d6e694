/*
 * Checks how texts are measured, wrapped and split. Wrapping is tested with a font whose
 * characters are all 3 wide, so each width in the cases translates into a number of characters.
 * The real font is only asked for sizes.
 */
#include <gtest/gtest.h>

#include "client/base/HDFont.h"
#include "engine/core/utf8.h"

namespace {

struct ThreePixels : FontX {
  int getWidth(std::string_view text) const override { return 3 * int(engine::countCharacters(text)); }
  int getHeight() const override { return 20; }
};

TEST(FontX, wrapsBetweenWords) {
  struct Case {
    std::string text;
    int width;
    MyVector<std::string> lines;
  };
  // Words share a line while they fit: "xin chào" has 8 characters, 24 of 27. A word that is too
  // long is cut after the character that passes the width, so 9 gives "cdef", which is 12 wide,
  // and 0 still gives one character. Empty lines vanish, but an empty text stays one empty line.
  for (const Case& c : std::vector<Case>{{"hello world foo", 20, {"hello", "world", "foo"}},
                                         {"xin chào bạn nhé", 27, {"xin chào", "bạn nhé"}},
                                         {"ab  cdefgh", 9, {"ab", "cdef", "gh"}},
                                         {"four", 1, {"four"}},  // short ones stay whole
                                         {"a\nb", 1, {"a\nb"}},
                                         {"", 10, {""}},
                                         {"first\n\nsecond\n\n", 100, {"first", "second"}},
                                         {"abcdefgh", 9, {"abcd", "efgh"}},
                                         {"abcde", 0, {"a", "b", "c", "d", "e"}}})
    EXPECT_EQ(ThreePixels().splitFontBStrInLine(c.text, c.width), c.lines) << c.text;
}

TEST(HDFont, measuresVietnamese) {
  const HDFont font;
  EXPECT_GT(font.getWidth("Tiếng Việt"), font.getWidth("Tiếng"));
  EXPECT_EQ(font.getWidth(""), 0);
  EXPECT_GT(font.getHeight(), 15);
}

TEST(FontX, splitsAtASeparator) {
  using List = MyVector<std::string>;
  // Empty parts are kept, also the one after a separator at the end.
  EXPECT_EQ(FontX::splitString("a||b", "|"), (List{"a", "", "b"}));
  EXPECT_EQ(FontX::splitString("abc", "|"), (List{"abc"}));
  EXPECT_EQ(FontX::splitString("a<>b<>", "<>"), (List{"a", "b", ""}));
}

}  // namespace
