/*
 * Tests what the client keeps on the device and the texts it shows: raw records, the testers'
 * switches, the chosen language and the time played each day. Most tests store something, call
 * nextRun() to play a restart in which only the stored data stays, and then load it again through
 * the same calls the client uses at its start. MyTT::gI() and Canvas::gI() share state: loading a
 * language sets the static texts as well as the edition flags on the canvas. Damaged records are
 * written on purpose to see what takes their place.
 */
#include "client/texts/settings.h"

#include <set>

#include "client/base/MyTT.h"
#include "client/base/Out.h"
#include "client/base/RMS.h"
#include "client/base/myWriter.h"
#include "client/login/OpenHyperlink.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "client/texts/answers.h"
#include "client/texts/captions.h"
#include "client/texts/guide.h"
#include "client/texts/login.h"
#include "client/texts/menu.h"
#include "engine/files/Preferences.h"
#include "tests/client/Device.h"
#include "tools/Line.h"

namespace {

struct Settings : Device {};

TEST_F(Settings, recordsOutliveARun) {
  // Every byte value once, so that zeros and values above 0x7F are shown to survive the way a
  // record is stored.
  Bytes all(256);
  for (size_t i = 0; i < all.size(); ++i) all[i] = uint8_t(i);
  RMS::saveRMS("record", all);
  RMS::saveRMS("empty", {});
  RMS::saveRMSString("text", "Chào bạn");
  // Not -1, because that is what a missing number reads as, as seen at the end.
  RMS::Set("number", -2);
  engine::preferences().setInt("wide", 0x1FFFE);
  nextRun();
  EXPECT_EQ(RMS::loadRMS("record"), all);
  // An empty record can't be told from a missing one.
  EXPECT_EQ(RMS::loadRMS("empty"), std::nullopt);
  EXPECT_EQ(RMS::loadRMSString("text"), "Chào bạn");
  EXPECT_EQ(RMS::Get("number"), -2);
  // Get() keeps the low 16 bits and reads them as signed: 0x1FFFE becomes 0xFFFE, which is -2.
  EXPECT_EQ(RMS::Get("wide"), -2);
  RMS::deleteAll();
  nextRun();
  EXPECT_EQ(RMS::loadRMS("record"), std::nullopt);
  EXPECT_EQ(RMS::loadRMSString("text"), "");
  EXPECT_EQ(RMS::Get("number"), -1);
}

TEST_F(Settings, aDeviceWhoseIdentityIsDamagedGetsANewOne) {
  // One byte is no usable identity. A new one must be made and stored at once, or the next run
  // would make yet another.
  RMS::saveRMS("W3DsubIMEI", Bytes{0});
  const std::string made = Canvas::gI().getSubIMEI();
  EXPECT_NE(made, "");
  nextRun();
  EXPECT_EQ(Canvas::gI().getSubIMEI(), made);
}

TEST_F(Settings, recordsAsText) {
  const Bytes bytes{0, 0x7F, 0x80, 0xFF};
  // Each byte is stored as the character one above it, so 0 becomes U+0001 and 0xFF becomes
  // U+0100, and no zero character ever gets into the text.
  EXPECT_EQ(RMS::BytesToString(bytes), "\u0001\u0080\u0081\u0100");
  EXPECT_EQ(RMS::StringToBytes("\u0001\u0080\u0081\u0100", false), bytes);
  // With true the text is read as pairs of hex digits, in capitals or not.
  EXPECT_EQ(RMS::StringToBytes("0aFF10", true), (Bytes{0x0A, 0xFF, 0x10}));
  // Five digits leave the last one without a partner.
  RMS::saveRMSString("old", "0aFF1");
  EXPECT_THROW(RMS::loadRMSOld("old"), std::invalid_argument);
  // "-1" would pass a lenient number parser, yet it is no pair of hex digits.
  RMS::saveRMSString("old", "0a-1");
  EXPECT_THROW(RMS::loadRMSOld("old"), std::invalid_argument);
}

TEST_F(Settings, testersSwitchesAreReadOnceARun) {
  Canvas::gI().isSVTest = Out::gI().showPhoneLog = true;
  Out::gI().saveAdminCommand();
  nextRun();
  Out::gI().loadAdminCommnad();
  EXPECT_TRUE(Canvas::gI().isSVTest && Out::gI().showPhoneLog);
  // Differs from what is stored, so a second reading in the same run would show.
  Canvas::gI().isSVTest = false;
  Out::gI().loadAdminCommnad();
  EXPECT_FALSE(Canvas::gI().isSVTest) << "what was set since must stay";
  // Neither 0 nor 1; such a value leaves the switch off.
  engine::preferences().setInt("isSVTest", 2);
  nextRun();
  Out::gI().loadAdminCommnad();
  EXPECT_FALSE(Canvas::gI().isSVTest);
}

// --- The language

struct Language : Device {
  MyTT::Language& texts() { return MyTT::gI(); }
  Canvas& canvas() { return Canvas::gI(); }
};

TEST_F(Language, theFirstStartIsVietnameseUntilOneIsChosen) {
  texts().init();
  EXPECT_FALSE(texts().isStartGame);
  EXPECT_EQ(MyTT::nameMenuLeft[1], "Hồ sơ");
  // As long as no language has been chosen, init() leaves no record of the play time.
  EXPECT_EQ(RMS::loadRMS("W3DcheckHour"), std::nullopt);
  // False because Vietnamese is in use already, so there is nothing to change.
  EXPECT_FALSE(texts().changeLange(0));
  EXPECT_TRUE(texts().changeLange(1));
  EXPECT_EQ(MyTT::yes, "Yes");
}

TEST_F(Language, aChosenOneHoldsOverARestart) {
  struct Case {
    int32_t stored, index;
    bool world, indonesian;
    const char *no, *path;
  };
  // The index that was stored, then what the next run makes of it. An unknown one such as 7 falls
  // back to English, with the edition flag and the path that belong to it.
  for (const Case& c : {Case{0, 0, false, false, "Không", "_L0_"},
                        {1, 1, true, false, "No", "_L1_"},
                        {2, 2, false, true, "Tidak", "_L2_"},
                        {7, 1, true, false, "No", "_L1_"}}) {
    texts().saveLange(c.stored);
    nextRun();
    texts().init();
    EXPECT_TRUE(texts().isStartGame && texts().isLoadLang);
    EXPECT_EQ(texts().curLange, c.index);
    EXPECT_EQ(canvas().isSVWorld, c.world);
    EXPECT_EQ(canvas().isSVIndo, c.indonesian);
    EXPECT_EQ(MyTT::no, c.no);
    EXPECT_EQ(texts().getPathLange(), c.path);
  }
}

TEST_F(Language, aDamagedRecordReadsAsNone) {
  // Two zero bytes must not pass for a stored 0: that would count as a choice of Vietnamese and
  // set isStartGame.
  RMS::saveRMS("W3Dlanguage", Bytes{0, 0});
  texts().init();
  EXPECT_FALSE(texts().isStartGame);
  EXPECT_EQ(texts().curLange, 0);
}

// The settings dialog sets the edition before it asks, and "Yes" stores the index and restarts the client.
TEST_F(Language, aChangeIsThereAfterARestartOfTheClient) {
  texts().saveLange(0);
  texts().init();
  canvas().isSVIndo = true;
  EXPECT_TRUE(texts().changeLange(2));
  // The question is in the new language already, so that whoever chose it can read it.
  EXPECT_EQ(MyTT::KhoiDongLaiDeDoiNgonNgu, "Apakah anda ingin merestart untuk memperbarui bahasa?");
  EXPECT_EQ(MyTT::nameMenuLeft[1], "Hồ sơ") << "the other texts wait for the restart";
  // reloadLange() goes by the stored index, so it has to be saved first.
  texts().saveLange(2);
  texts().reloadLange();
  EXPECT_EQ(texts().curLange, 2);
  EXPECT_EQ(MyTT::no, "Tidak");
  EXPECT_TRUE(canvas().isSVIndo);
}

// Spanish is loaded over Vietnamese, so a text it lacks must be filled in anew and not just left
// standing: "Classic" comes from the English, and help131 stays Vietnamese because English has
// none either.
TEST_F(Language, whatALanguageLeavesOutIsEnglishOrElseVietnamese) {
  texts().loadLangeViet();
  EXPECT_EQ(MyTT::tao, "Tạo");
  texts().loadLangeSpan();
  EXPECT_EQ(MyTT::register_, "Registrarse");
  EXPECT_EQ(MyTT::tao, "Crear");
  EXPECT_EQ(MyTT::titleClassicVX, "Classic");
  EXPECT_EQ(MyTT::help131, "Thành phố có rất nhiều nơi để chơi.");
}

TEST_F(Language, theTermsAreInTheChosenLanguageOnly) {
  std::set<std::string> all;
  for (auto load :
       {&MyTT::Language::loadLangeViet, &MyTT::Language::loadLangEng, &MyTT::Language::loadLangeIndo,
        &MyTT::Language::loadLangeBrazil, &MyTT::Language::loadLangeSpan}) {
    (texts().*load)();
    const std::string terms = OpenHyperlink::readEULA();
    EXPECT_TRUE(terms.starts_with("1. ")) << terms;
    // The eighth paragraph must start on a line of its own, and no line may be empty.
    EXPECT_TRUE(terms.find("\n8. ") != terms.npos && terms.find("\n\n") == terms.npos) << terms;
    all.insert(terms);
  }
  // A language without terms of its own would show those of another, and the set would hold fewer
  // than five.
  EXPECT_EQ(all.size(), 5u);
}

// Callers join the texts with names and numbers: a space that one language lacks shows as "buySofa".
TEST_F(Language, spacesAtTheEndsAreTheSameInAllLanguages) {
  // The English labels of the pet race end in ": ", though the board adds its own.
  const std::set<std::string> labels{"Win", "TyLe", "PhongDo", "Suckhoe"};
  // Whether a text begins and whether it ends with a space; it needs at least one character.
  const auto ends = [](std::string_view text) { return std::pair(text.front() == ' ', text.back() == ' '); };
  for (const auto& row : MyTT::rows) {
    for (const char* text : row.texts) {
      // A null marks a text that this language leaves out, and what stands in for it is checked in
      // its own row.
      if (!text || labels.contains(row.name)) continue;
      EXPECT_EQ(ends(text), ends(row.texts[0])) << row.name << ": " << text;
    }
  }
}

TEST_F(Language, codesOfTheCommandLine) {
  EXPECT_FALSE(texts().useLanguage("xx"));
  EXPECT_FALSE(texts().useLanguage(""));
  EXPECT_TRUE(texts().useLanguage("es"));
  // Neither init() nor reloadLange() may fall back to the stored choice, for the language given
  // for this run goes first.
  texts().init();
  // Both flags are set wrong here, and the reload has to put them right again.
  canvas().isSVWorld = false, canvas().isSVIndo = true;  // the settings were opened
  texts().reloadLange();
  EXPECT_TRUE(texts().isStartGame && canvas().isSVWorld);
  EXPECT_EQ(texts().curLange, MyTT::LANGE_SPAN);
  EXPECT_EQ(MyTT::tao, "Crear");
  nextRun();
  texts().init();
  EXPECT_FALSE(texts().isStartGame) << "it held for that run only";
  EXPECT_TRUE(texts().useLanguage("id"));
  // Unlike "es", "id" still holds in the run after.
  nextRun();
  texts().init();
  EXPECT_EQ(texts().curLange, MyTT::LANGE_INDO);
}

TEST_F(Language, thePlayTimeBeginsAnewEachDay) {
  const int today = engine::gameClock().localTime().tm_mday;
  texts().saveLange(1);
  // The second day is never today and always exists in a month: 5 gives 6, 28 gives 1 and 31 gives
  // 4. The time counts on for the same day and starts at 0 for another.
  for (const int day : {today, today % 28 + 1}) {
    texts().dayPlay = day;
    texts().timePlay = 300;
    texts().saveCheckHour();
    nextRun();
    texts().init();
    EXPECT_EQ(texts().dayPlay, today);
    EXPECT_EQ(texts().timePlay, day == today ? 300 : 0);
  }
  // The day alone, without the two bytes for the time.
  RMS::saveRMS("W3DcheckHour", Bytes{uint8_t(today)});
  nextRun();
  texts().init();
  EXPECT_EQ(texts().timePlay, 0);
  EXPECT_EQ(RMS::loadRMS("W3DcheckHour"), (Bytes{uint8_t(today), 0, 0})) << "the damaged record was replaced";
}

TEST_F(Language, aReachedPlayTimeIsReportedWithEveryFifthSave) {
  Line line;
  Session::Game().connect("127.0.0.1", line.port());
  line.shakeHands();
  // 0 means no limit and 1441 isn't reached by 1440, so only the last round may report. It saves
  // six times and reports with the first and the sixth, which makes two.
  for (const int limit : {0, 1441, 1440}) {
    texts().timePlayMax = limit;
    texts().timePlay = 1440;
    for (int i = 0; i < 6; ++i) texts().saveCheckHour();
  }
  int reports = 0;
  // Reads as many frames as the session was given, so it doesn't wait for one that never comes;
  // pings are among them and are passed over.
  for (int left = Session::Game().nAdd; left > 0; --left) {
    const Frame frame = line.read();
    if (frame.command == Cmd_Message::SEND_PING) continue;
    EXPECT_EQ(frame.command, Cmd_Message::LIMIT_TIME);
    // 0x05A0 is 1440, with the high byte first.
    EXPECT_EQ(frame.payload, (Bytes{1, 0x05, 0xA0}));
    ++reports;
  }
  EXPECT_EQ(reports, 2);
}

}  // namespace
