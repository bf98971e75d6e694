/*
 * Checks how text is composed, wrapped, aligned, measured, marked up and drawn. block() makes a
 * TextBlock at size 30, without a limit unless told otherwise, and the tests read its lines,
 * carets, links and quads. Places in a text count characters, not bytes, and y grows upwards from
 * 0 at the top, so lines lie at negative y. Sprites and the atlas are shared by the blocks;
 * textVersion() changes when either is replaced, and a block made earlier has to answer anew after
 * that.
 */
#include <algorithm>
#include <cmath>

#include "engine/core/utf8.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextBlock.h"
#include "engine/text/letters.h"
#include "engine/text/richText.h"
#include "tests/engine/EngineTest.h"

using namespace engine;

namespace {

using TextTest = EngineTest;

TextBlock block(std::string_view text, float width = kNoLimit, bool rich = false) {
  TextBlock made;
  TextStyle style;
  style.size = 30;
  style.rich = rich;
  made.setStyle(style);
  TextBox box;
  box.width = width;
  made.setBox(box);
  made.setText(text);
  return made;
}

// Each line's characters, without the spaces at its end.
std::vector<std::string> linesOf(const TextBlock& text) {
  // A line's first and count are in characters, so the UTF-8 text is taken apart before a line is
  // cut out.
  const auto characters = toCharacters(text.text());
  std::vector<std::string> all;
  for (auto& line : text.lines()) {
    std::string each = fromCharacters(characters.substr(line.first, line.count));
    while (each.ends_with(' ') || each.ends_with('\n')) each.pop_back();
    all.push_back(each);
  }
  return all;
}

// Small letters come first, then the large ones in the same order, so one half turns into the
// other by changing case.
constexpr std::string_view kVietnamese =
    "aàảãáạăằẳẵắặâầẩẫấậbcdđeèẻẽéẹêềểễếệghiìỉĩíịklmnoòỏõóọôồổỗốộơờởỡớợpqrstuùủũúụưừửữứựvxyỳỷỹýỵ"
    "AÀẢÃÁẠĂẰẲẴẮẶÂẦẨẪẤẬBCDĐEÈẺẼÉẸÊỀỂỄẾỆGHIÌỈĨÍỊKLMNOÒỎÕÓỌÔỒỔỖỐỘƠỜỞỠỚỢPQRSTUÙỦŨÚỤƯỪỬỮỨỰVXYỲỶỸÝỴ";

TEST_F(TextTest, oneFamilyHasAllLettersOfTheFiveLanguages) {
  for (bool bold : {false, true})
    for (char32_t letter : toCharacters(std::string(kVietnamese) + "ñÑüÜçÇãõ¿¡₫"))
      EXPECT_EQ(fonts().faceFor(letter, bold), fonts().faceFor('a', bold)) << fromCharacters({&letter, 1});
}

TEST_F(TextTest, lettersAndTheirMarksBecomeOne) {
  // Marks join their letter in whichever order they were typed. A mark stays loose where no letter
  // stands before it, where there is no whole letter to form, as with q, or where the letter
  // already has the same one.
  const std::pair<std::u32string, std::u32string> rows[] = {
      {U"Hồng", U"Hồng"},
      {U"Ho\u0302\u0300ng", U"Hồng"},
      {U"vie\u0323\u0302t vie\u0302\u0323t vi\u1EB9\u0302t vi\u00EA\u0323t", U"việt việt việt việt"},
      {U"\u0301a q\u0301 a\u0301\u0301", U"\u0301a q\u0301 \u00E1\u0301"},
      {U"\u1112\u1161\u11AB", U"한"}};
  for (const auto& [typed, whole] : rows) EXPECT_EQ(composed(typed), whole);
}

TEST_F(TextTest, lettersChangeCaseAndKeepTheirNumber) {
  const size_t half = countCharacters(kVietnamese) / 2;
  const auto all = toCharacters(kVietnamese);
  const std::string small = fromCharacters(all.substr(0, half)), large = fromCharacters(all.substr(half));
  EXPECT_EQ(toUpper(small), large);
  EXPECT_EQ(toLower(large), small);
  // ß stays, as its usual large form SS would be two characters and change the number.
  EXPECT_EQ(toUpper("Ação ñandú, ß 123 ÿ"), "AÇÃO ÑANDÚ, ß 123 Ÿ");
}

// Names come from anybody.
TEST_F(TextTest, marksThatPileUpStayInTheLine) {
  // Gives how far the quads reach beyond the first line: x is positive above its top, y negative
  // below its bottom.
  const auto extent = [](const std::string& text) {
    const TextBlock whole = block(text);
    float top = -1000, bottom = 1000;
    for (auto& quad : whole.quads(1)) {
      top = std::max(top, quad.place.w - whole.lines()[0].top);
      bottom = std::min(bottom, quad.place.y - whole.lines()[0].bottom);
    }
    return Vec2(top, bottom);
  };
  std::string above = "e", below = "e";
  for (int i = 0; i < 20; ++i) above += "\u0301", below += "\u0323";
  EXPECT_LE(extent(above).x, 1) << "but for a pixel";
  EXPECT_GE(extent(below).y, -1);
  EXPECT_GT(extent("e\u0302\u0301").x, extent("e").x) << "one or two are letters of Vietnamese";
  EXPECT_EQ(oneLine("a\nb"), "a b");
}

TEST_F(TextTest, wrapsBetweenWordsAndCutsLongerOnes) {
  const float word = block("hello ").preferredWidth();
  struct Case {
    std::string text;
    float width;
    std::vector<std::string> lines;
  };
  // Room for 2.5 words holds two, so the third wraps. A line break at the end opens an empty line,
  // and a width of 0 still puts one character on a line, or wrapping would not get ahead.
  const Case cases[] = {
      {"hello hello hello", word * 2.5f, {"hello hello", "hello"}},
      {"hello\n\nhello", word * 9, {"hello", "", "hello"}},
      {"hello hello   ", word * 1.1f, {"hello", "hello"}},
      {"", word, {""}},
      {"a\n", word, {"a", ""}},
      {"hello hello", block("hello hello").preferredWidth(), {"hello hello"}},  // what was measured fits
      {"wwwwww", block("wwww").preferredWidth(), {"wwww", "ww"}},
      {"xin chào-bạn", block("xin chào-").preferredWidth(), {"xin chào-", "bạn"}},
      {"wide", 0, {"w", "i", "d", "e"}},
  };
  for (auto& each : cases) EXPECT_EQ(linesOf(block(each.text, each.width)), each.lines) << each.text;
}

TEST_F(TextTest, aCentredTextLeavesNoSingleWordForItsLastLine) {
  struct Case {
    const char *text, *widest;
    std::vector<std::string> lines;
  };
  // Filling up the first line would leave "five" alone, so "four" moves down with it. A line of
  // one word has none to give, and a typed line break stays where it is.
  for (const Case& each :
       {Case{"one two three four five", "one two three four", {"one two three", "four five"}},
        {"unbreakable a", "unbreakable", {"unbreakable", "a"}},
        {"one two\nthree", "one two three", {"one two", "three"}}}) {
    TextBlock text = block(each.text);
    TextBox box;
    // textWidth() rounds down, so one unit more makes sure that the words fit.
    box.width = float(textWidth(each.widest, 30, false)) + 1;
    box.across = TextBox::Across::Center;
    text.setBox(box);
    EXPECT_EQ(linesOf(text), each.lines);
  }
}

TEST_F(TextTest, aBoxAlignsAndCuts) {
  const TextBlock free = block("one two three four five six");
  TextBlock text = block("one two three four five six", free.preferredWidth() / 2);
  EXPECT_GE(text.lines().size(), 2u);
  EXPECT_EQ(text.preferredHeight(text.box().width), -text.lines().back().bottom);
  TextBox box = text.box();
  // One and a half lines of room hold one whole line; the rest is cut and dots mark it.
  box.height = free.preferredHeight() * 1.5f;
  box.cut = true;
  box.across = TextBox::Across::Right;
  box.down = TextBox::Down::Bottom;
  text.setBox(box);
  ASSERT_EQ(text.lines().size(), 1u);
  const TextLine& line = text.lines()[0];
  EXPECT_TRUE(line.dots);
  EXPECT_FLOAT_EQ(line.left + line.width, box.width);
  EXPECT_FLOAT_EQ(line.bottom, -box.height);
  EXPECT_GE(line.left, -0.01f) << "the dots have room";
}

TEST_F(TextTest, caretsStandBetweenCharacters) {
  const TextBlock text = block("Chào bạn, mọi người khỏe không?", 200);
  ASSERT_GT(text.lines().size(), 1u);
  // i goes up to length() itself, the place of the caret behind the last character.
  for (size_t i = 0; i <= text.length(); ++i) {
    const TextLine& line = text.lines()[text.lineOf(i)];
    EXPECT_EQ(text.positionAt({text.caretX(i) + 0.1f, (line.top + line.bottom) / 2}), i);
  }
  EXPECT_EQ(text.positionAt({-100, 100}), 0u);
  EXPECT_EQ(text.positionAt({9999, -9999}), text.length());

  // An "e" with two loose marks, and a family of three.
  const TextBlock joined = block("e\u0302\u0301👨‍👩‍👧!");
  // The e and its two marks are 3 characters, the family is 5, three people and two joiners, and
  // the last sign is 1. The caret stops after 3, 8 and 9 but not inside a group.
  EXPECT_EQ(joined.length(), 9u);
  std::vector<size_t> stops;
  for (size_t i = 0; i < joined.length();) stops.push_back(i = joined.nextPosition(i));
  EXPECT_EQ(stops, (std::vector<size_t>{3, 8, 9}));
  EXPECT_EQ(joined.previousPosition(8), 3u);
}

TEST_F(TextTest, widthsAreWholePixels) {
  EXPECT_EQ(textWidth("", 15), 0);
  for (const char* text : {"O", "Adg", "Chào bạn"}) {
    const float exact = block(text).preferredWidth() / 2;  // set in 30
    EXPECT_EQ(textWidth(text, 15), int(exact)) << text;
  }
}

// --- Rich text

TEST_F(TextTest, knowsItsTagsAndShowsAnythingElseAsTyped) {
  // A tag needs no closing one to work. Unknown tags, bad values and closing tags with nothing
  // open count as typed characters. Where one color tag starts inside another, the first start is
  // text and the second a tag.
  const std::pair<const char*, const char*> cases[] = {
      {"<color=#FF0000>a</color>b", "ab"},
      {"<color=red>5</color>/3", "5/3"},
      {"<s color=#FF0000>1.200</s>", "1.200"},
      {"88<size=50%>.5", "88.5"},
      {"<size=80>8", "8"},
      {"a <link=terms>b</link> c", "a b c"},
      {"<b>a</b> <i>", "<b>a</b> <i>"},
      {"<color=#FF00>a", "<color=#FF00>a"},
      {"<color=>a</color>", "<color=>a</color>"},
      {"<color=<color=red>a", "<color=a"},
      {"a</color></s>", "a</color></s>"},
      {"<size=-5>a<size=99999999999>", "<size=-5>a<size=99999999999>"},
      {"<sprite index=x>", "<sprite index=x>"},
      {"1 < 2 > 0 <", "1 < 2 > 0 <"},
  };
  for (auto& [typed, shown] : cases) {
    const TextBlock rich = block(typed, kNoLimit, true);
    EXPECT_EQ(rich.length(), countCharacters(shown)) << typed;
  }
  const auto quads = block("a<color=#0000FF>b</color>c", kNoLimit, true).quads(1);
  ASSERT_EQ(quads.size(), 3u);
  EXPECT_EQ(quads[0].color, quads[2].color);
  EXPECT_EQ(quads[1].color, Color(0, 0, 1, 1));
  const TextBlock plain = block("8"), half = block("<size=50%>8", kNoLimit, true);
  EXPECT_FLOAT_EQ(half.preferredWidth(), plain.preferredWidth() / 2);
}

TEST_F(TextTest, textsFromOthersCannotBringTags) {
  for (std::string typed : {"<color=red>boo", "</color>", "<size=900>", "<sprite index=1>",
                            "<s color=red>x</s>", "a<link=x>b", "<col", "<", "<s", "<<color=red>"}) {
    // What the client puts around it stays whole.
    const std::string text = "<color=#112233>" + harmless(typed) + "</color>or=red>!";
    // The tail or=red completes the typed start "col" to a tag if the closing tag between them is
    // taken out first. The width to reach is that of the same characters set as plain text.
    const float shown = block(typed + "or=red>!").preferredWidth();
    EXPECT_NEAR(block(text, kNoLimit, true).preferredWidth(), shown, 0.5f) << typed;
  }
  EXPECT_EQ(harmless("I <3 you <o>"), "I <3 you <o>") << "typed emoticons are still found";
}

TEST_F(TextTest, linksAreFoundWhereTheyAreDrawn) {
  const TextBlock text = block("Đồng ý với các <link=terms>điều khoản</link> sử dụng", 220, true);
  ASSERT_GT(text.lines().size(), 1u);
  size_t hits = 0;
  for (size_t i = 0; i < text.length(); ++i) {
    const TextLine& line = text.lines()[text.lineOf(i)];
    // 15 characters stand before the link, spaces included, and it has 10 itself. Tags have no
    // characters of their own.
    const bool linked = i >= 15 && i < 25;
    EXPECT_EQ(text.linkAt({text.caretX(i) + 0.5f, line.baseline}), linked ? "terms" : "") << i;
    hits += linked;
  }
  EXPECT_EQ(hits, 10u);
  EXPECT_EQ(text.linkAt({1, 50}), "");
}

TEST_F(TextTest, aNewSheetReplacesAllSprites) {
  const TextBlock text = block("a<sprite index=1>\u200Bb", kNoLimit, true);
  const float without = text.preferredWidth();
  auto sheet = std::make_shared<Texture>(Image(192, 64));
  std::vector<TextSprite> sprites;
  // Six sprites make a row, and y counts from the lower edge of the sheet. Number 1 gets x = 32
  // and y = 32, the upper row; number 6 gets x = 0 and y = 32 - 6 / 6 * 32 = 0.
  for (int i = 0; i < 7; ++i) sprites.push_back({32 * (i % 6), 32 - i / 6 * 32, 32, 32, 0, 21.6f, 32, 1.8f});
  const uint32_t version = textVersion();
  setTextSprites(sheet, sprites);
  EXPECT_NE(textVersion(), version);
  // The block itself wasn't touched, so it has to notice the new version when it is asked.
  EXPECT_NE(text.preferredWidth(), without);
  const auto quads = text.quads(1);
  const auto sprite = std::ranges::find(quads, sheet.get(), &TextQuad::texture);
  ASSERT_NE(sprite, quads.end());
  EXPECT_EQ(sprite->area, Vec4(32 / 192.f, 0, 64 / 192.f, 0.5f)) << "the second of the upper row";
  EXPECT_NEAR(sprite->place.z - sprite->place.x, 30 * Fonts::kCapital * 1.8f, 0.01f);

  setTextSprites(std::make_shared<Texture>(Image(32, 32)), {{0, 0, 32, 32, 0, 21.6f, 32, 1.8f}});
  EXPECT_FLOAT_EQ(text.preferredWidth(), without) << "the new sheet has no second one";
  EXPECT_EQ(std::ranges::count(text.quads(1), sheet.get(), &TextQuad::texture), 0);
}

// --- Drawing

float ink(const TextQuad& quad) {
  // Sums up the alpha of the pixels behind a quad, 1 for a full one, so 0 means that nothing was
  // drawn there.
  const Texture& texture = *quad.texture;
  // The area holds shares of the texture. Rounding to the nearest matters, as a product such as
  // 31.9999 would lose a pixel if it were cut off.
  const int left = int(std::lround(quad.area.x * float(texture.width())));
  const int right = int(std::lround(quad.area.z * float(texture.width())));
  const int top = int(std::lround(quad.area.y * float(texture.height())));
  const int bottom = int(std::lround(quad.area.w * float(texture.height())));
  float sum = 0;
  for (int y = top; y < bottom; ++y)
    for (int x = left; x < right; ++x)
      sum += float(texture.image().rgba[size_t(y * texture.width() + x) * 4 + 3]) / 255;
  return sum;
}

TEST_F(TextTest, lettersStandOnWholePixelsAtAnyScale) {
  for (float pixels : {0.5f, 2 / 3.f, 1.f, 1.37f, 2.f}) {
    const TextBlock text = block("Chào 😀");
    ASSERT_EQ(text.quads(pixels).size(), 5u);
    for (auto& quad : text.quads(pixels)) {
      const Vec4 place = quad.place * pixels;
      for (int i = 0; i < 4; ++i) EXPECT_NEAR(place[i], std::round(place[i]), 0.01f);
      // One pixel of the texture for one of the screen
      EXPECT_NEAR(place.z - place.x, (quad.area.z - quad.area.x) * float(quad.texture->width()), 0.01f);
      EXPECT_GT(ink(quad), 0);
    }
  }
}

TEST_F(TextTest, theWidestLetterFitsOnItsPage) {
  const auto widthAt = [](float pixels) {
    const TextBlock dash = block("⸻");
    const TextQuad& quad = dash.quads(pixels)[0];
    EXPECT_LE(quad.area.z, 1) << pixels;
    EXPECT_GT(ink(quad), 0) << pixels;
    return quad.place.z - quad.place.x;
  };
  const float usual = widthAt(1);
  // The place is in units of the text and not in pixels, so the width must stay the same within a
  // twentieth, however large the letter is drawn.
  for (const float pixels : {6.f, 9.f, 30.f}) EXPECT_NEAR(widthAt(pixels), usual, usual / 20) << pixels;
}

TEST_F(TextTest, anUnchangedTextIsNotWorkedOutAgain) {
  TextBlock text = block("Chào bạn", 50);
  // Addresses are compared and not contents, since work done again would give equal values.
  const TextQuad* quads = text.quads(1).data();
  const TextLine* lines = text.lines().data();
  text.setText("Chào bạn");
  text.setBox(text.box());
  text.setStyle(text.style());
  EXPECT_EQ(text.quads(1).data(), quads);
  EXPECT_EQ(text.lines().data(), lines);
}

TEST_F(TextTest, theAtlasStartsAnewWhenItIsFull) {
  const TextBlock first = block("Ẫ");
  const float before = ink(first.quads(1)[0]);
  const uint32_t version = textVersion();
  // Each turn asks for 26 letters in a size new to this loop, so the atlas fills up until
  // textVersion() changes; the limit of 1000 ends the loop if it doesn't.
  for (int size = 60; textVersion() == version; ++size) {
    ASSERT_LT(size, 1000);
    block("abcdefghijklmnopqrstuvwxyz").quads(float(size) / 30);
  }
  // The quads are asked for once more, as the area from before belongs to the old atlas.
  EXPECT_FLOAT_EQ(ink(first.quads(1)[0]), before);
}

}  // namespace
