// Emoticons in lines: what is typed, what is sent, what shows.
#include "client/chat/ChatInput.h"
#include "client/chat/ChatTextField.h"
#include "client/chat/ElementPlayer.h"
#include "client/data/tables/EmotionTable.h"
#include "engine/ui/TextEdit.h"
#include "tests/client/Device.h"

namespace {

struct Emoticons : Device {
  // Emoticon 3 has neither key nor code, and such an empty text must not match anywhere in a line.
  // The sticker is in a tab of its own kind, which is what keeps it out of ordinary texts.
  Emoticons() {
    EmotionTable::File file;
    add(file, EmotionTab::SMILE, {{0, ":)", "[s0]"}, {1, ":))", "[s1]"}, {2, "=3", "[s2]"}, {3, "", ""}});
    add(file, EmotionTab::STICKER, {{40, "#fox", "[s40]"}});
    file.publish();
  }
  struct Keys {
    int16_t id;
    const char *typed, *sent;
  };
  static void add(EmotionTable::File& file, int8_t kind, std::initializer_list<Keys> all) {
    auto& tab = file.tabs.emplace_back();
    tab.info.tabID = int16_t(file.tabs.size());
    tab.info.type = kind;
    for (const Keys& each : all) {
      EmotionInfo& emotion = tab.emoticons.emplace_back();
      emotion.ID = each.id;
      emotion.DeviceKey = each.typed;
      emotion.keyPass = each.sent;
    }
  }
  // The zero-width space at the end is part of the tag. It tells a picture that was put in from
  // the same characters typed by hand.
  static std::string tag(int id) { return "<sprite index=" + std::to_string(id) + ">\u200b"; }
};

TEST_F(Emoticons, keysAndCodesBecomePicturesAndPicturesCodes) {
  // In the sixth case the space is missing, so the text is no picture and the "=3" in it is
  // replaced like any other key.
  const std::pair<std::string, std::string> cases[] = {
      {"hi :)", "hi " + tag(0)},
      {":)):)", tag(1) + tag(0)},        // the longer key first
      {"[s1]", tag(1)},                  // a code that was typed
      {"#fox", "#fox"},                  // no picture for texts
      {tag(0) + "=3", tag(0) + tag(2)},  // what is there already stays
      {"<sprite index=3>", "<sprite index" + tag(2) + ">"},
      {"", ""}};
  for (auto& [typed, shown] : cases) EXPECT_EQ(ChatTextField::convertIconString(typed), shown) << typed;
  EXPECT_EQ(ChatTextField::revertIconString("a" + tag(1) + tag(0) + "b"), "a[s1][s0]b");
  EXPECT_EQ(ChatTextField::convert_ID_ICON(1), tag(1));
  // 40 exists but is a sticker; -1 and 99 don't exist.
  for (int none : {-1, 40, 99}) EXPECT_EQ(ChatTextField::convert_ID_ICON(none), "") << none;
}

TEST_F(Emoticons, nothingElseActsInTheLinesOfOthers) {
  const std::string line = ChatTextField::convertForeign("<color=red>a < b</color> :)");
  EXPECT_EQ(line.find("<color="), std::string::npos);
  EXPECT_EQ(line.find("</color>"), std::string::npos);
  EXPECT_TRUE(line.ends_with(tag(0)));
  // Even a complete tag, space included, must not come through when it is sent by somebody else.
  EXPECT_EQ(ChatTextField::convertForeign("<sprite index=1>\u200b").find("<sprite index=1>"),
            std::string::npos);
  // The length is bounded as well: 60,000 letters come out as fewer than 1000 bytes.
  EXPECT_LT(ChatTextField::convertForeign(std::string(60'000, 'x')).size(), 1000u);
}

TEST_F(Emoticons, inputIsErasedPictureByPicture) {
  const std::string typed = toInput("a" + tag(1) + "b");
  EXPECT_EQ(fromInput(typed), "a" + tag(1) + "b");
  EXPECT_EQ(shownInput(typed), "a<sprite index=1>b");
  engine::TextEdit edit;
  edit.setText(toInput("a" + tag(1)));
  // One step back removes the whole picture, because toInput() turns it into something the editor
  // counts as one character.
  edit.eraseBack();
  EXPECT_EQ(edit.text(), "a");
}

TEST_F(Emoticons, aStickerIsSentWhenItIsAllThereIs) {
  // The sticker's key is found in any case of letters, but only when it is the whole text. A code
  // typed by hand is taken out, so "x[s1]y" becomes "xy", while a key becomes its code with a
  // space behind it.
  const std::pair<const char*, const char*> cases[] = {
      {"#FOX", "[s40]"},
      {"a #fox", "a #fox"},
      {"Xin :)", "Xin [s0] "},
      {"x[s1]y", "xy"},
      // A letter that takes fewer bytes in small.
      {"İİİ :)", "İİİ [s0] "},
  };
  for (auto& [typed, sent] : cases) EXPECT_EQ(ElementPlayer::exportText(typed), sent) << typed;
}

TEST_F(Emoticons, tagsAreTakenOutOfWhatIsTyped) {
  // A tag runs from the first opening sign to the next closing one, so "<<b>>" loses "<<b>" and
  // keeps ">". With nothing between the signs, or no closing one, the text stays.
  const std::pair<const char*, const char*> cases[] = {{"a<b>c", "ac"},    {"<<b>>", ">"},     {"<>", "<>"},
                                                       {"1 < 2", "1 < 2"}, {"a<b>c<d>", "ac"}, {"", ""}};
  for (auto& [typed, kept] : cases) EXPECT_EQ(withoutTags(typed), kept) << typed;
}

}  // namespace
