/*
 * Works the settings window through its buttons and checks when a choice takes effect, where it is
 * kept and who is told. open() shows the window, tap() works its rows, and accept() presses the
 * button that graphics, sound and language wait for; privacy is sent and stored without it. Where
 * something has to last, nextRun() and begin() start the client again before it is read. Labels
 * are compared as shown, so the tests depend on the language that is set.
 */
#include "client/base/MyTT.h"
#include "client/login/SettingPopup.h"
#include "client/shell/StoredSettings.h"
#include "engine/device/Browser.h"
#include "engine/device/Device.h"
#include "engine/render/Quality.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

const std::string kDialog = "/Canvas/PanelDialog/SettingScr/", kSettings = kDialog + "Bg/boxThietLap/",
                  kPrivacy = kDialog + "Bg/boxRiengTu/Viewport/Content/",
                  kInfo = "/Canvas/PanelPopup/InfoPopup";

struct SettingTest : Play {
  StoredSettings& settings() { return StoredSettings::gI(); }
  // Two frames pass after every tap, so that the next one meets a window that has already
  // answered.
  void tap(const std::string& path, int times = 1) {
    while (times-- > 0) expect("tap " + path), expect("frame 2");
  }
  std::string shown(const std::string& row) { return expect("text " + kSettings + row + "SubAdd/Text"); }
  void open() {
    SettingPopup::gI().show();
    expect("frame 30");
  }
  void accept() { tap(kDialog + "Bot/BtnLuu"); }
};

TEST_F(SettingTest, graphicsAndSoundHoldFromAcceptOn) {
  // The stored level is one above the level of the renderer: a stored 2, chosen below as "Low", is
  // level 1 there.
  EXPECT_EQ(quality().level(), settings().realLevelGraphics - 1);
  open();
  tap(kSettings + "DoHoaSubAdd/sub");
  EXPECT_EQ(shown("DoHoa"), "Auto");
  tap(kSettings + "DoHoaSubAdd/add", 2);
  EXPECT_EQ(shown("DoHoa"), "Low");
  EXPECT_NE(settings().realLevelGraphics, 2) << "not before it is accepted";
  accept();
  // The first turn looks at the running client, the second at one started anew, so the same values
  // must hold at once and from storage.
  for (bool isNextRun : {false, true}) {
    if (isNextRun) nextRun(), begin();
    EXPECT_EQ(settings().realLevelGraphics, 2);
    EXPECT_EQ(quality().level(), 1);
    EXPECT_EQ(settings().sfx, 0) << "low graphics switch the effects off";
    EXPECT_FALSE(settings().intEff);
  }
  open();
  tap(kSettings + "BtnSFX");
  accept();
  EXPECT_EQ(settings().sfx, 60);
  EXPECT_EQ(settings().nhacnen, 80);
  EXPECT_EQ(settings().nhacsan, 100);
}

TEST_F(SettingTest, theServerLearnsOfPrivacyAndOfTheTimeOfPlay) {
  create("Lan");
  const auto heard = [this](const char* what) {
    return server->command("log 100").find(what) != std::string::npos;
  };
  waitFor("the switches", [&] { return heard("switch=0"); });
  EXPECT_EQ(MyTT::gI().timePlay, 0);
  // With the limit lowered to 1, the first unit of time that is counted already reaches it and
  // causes the report.
  MyTT::gI().timePlayMax = 1;
  expect("step 3100");
  EXPECT_EQ(MyTT::gI().timePlay, 1);
  waitFor("the report", [&] { return heard("LIMIT_TIME -86 kind=1"); });
}

TEST_F(SettingTest, privacyIsStoredAndToldAtOnce) {
  open();
  tap(kSettings + "NguoiCungManSubAdd/add", 5);
  // The last step is cut short: from 5, ten less would be below zero, and 0 is shown.
  expect("hold " + kSettings + "NguoiCungManSubAdd/sub 0.75");
  EXPECT_EQ(shown("NguoiCungMan"), "0") << "held, it moves by tens: 15, 5, 0";
  tap(kDialog + "Bg/RiengTu");
  tap(kPrivacy + "ChanKetBan/BtnKetBan");
  tap(kPrivacy + "ChanTuongTacPet/BtnTuongTacPet");
  // The switches go out in another order than they are stored. The ones stand at places 2 and 5
  // here, counted from zero, while entries 3 and 7 of indexPriv are found set in the next run.
  waitFor("the request", [&] {
    return lastRequest().find("switch=0 switch=0 switch=1 switch=0 switch=0 switch=1 switch=0 switch=0") !=
           std::string::npos;
  });
  // Leaving by this button instead of accepting must not take the privacy choices back.
  tap(kDialog + "Bot/BtnHuy");
  EXPECT_EQ(driver().state("dialog"), "none");
  nextRun();
  begin();
  EXPECT_TRUE(settings().indexPriv[3] && settings().indexPriv[7]);
  EXPECT_FALSE(settings().indexPriv[1]);
}

TEST_F(SettingTest, anotherLanguageNeedsARestart) {
  const std::string title = "/Canvas/PanelGeneral/CreateCharScr/Bg/TaonhanvatUI";
  const auto choose = [&] {
    tap(kSettings + "NgonNguSubAdd/add");
    accept();
    expect("wait 5 popup=InfoPopup");
    EXPECT_EQ(expect("text " + kInfo + "/Bg/Info"), "Apakah anda ingin merestart untuk memperbarui bahasa?");
  };
  open();
  choose();
  // Declining keeps the window open and puts the old language back, so the next choose() makes the
  // same step from the same start.
  tap(kInfo + "/Bg/Bot/BtnLeft");
  EXPECT_EQ(driver().state("dialog"), "SettingPopup");
  EXPECT_EQ(shown("NgonNgu"), "EngLish");
  choose();
  tap(kInfo + "/Bg/Bot/BtnRight");
  expect("wait 5 popup=MsgPopup");
  ASSERT_TRUE(runUntil([] { return CreateCharScr::gI().isOpen(); }));
  expect("wait 5 text " + title + " BUAT KARAKTER");
  open();
  EXPECT_EQ(shown("DoHoa"), "Otomatis");
}

TEST_F(SettingTest, anAccountIsRemovedThroughTheHomePage) {
  open();
  tap(kSettings + "BtnDelZendri");
  expect("frame 30");
  tap(kDialog + "DelInfo/Bg/BtnXoa");
  expect("frame 30");
  tap(kInfo + "/Bg/Bot/BtnRight");
  EXPECT_EQ(browser().calls(), std::vector<std::string>{"open " + SettingPopup::gI().homePageUrl});
}

TEST_F(SettingTest, theBackKeyClosesOneWindowAtATime) {
  for (const char* inner : {"BtnLogin", "BtnDelZendri"}) {
    open();
    tap(kSettings + inner);
    // The first press closes only the inner window and leaves the settings; the second closes
    // those.
    for (const char* left : {"SettingPopup", "none"}) {
      expect("key escape");
      expect("frame 2");
      EXPECT_EQ(driver().state("dialog"), left) << inner;
    }
  }
}

TEST_F(SettingTest, theDevicesPowerChoosesTheLevel) {
  // Columns are memory, processors, expected power and expected level. The level is power plus
  // one, except that power 0 still gives 2. The last row has much memory but one processor, and
  // that holds the power at 1.
  const std::tuple<int, int, int, int> cases[] = {{2048, 4, 4, 5}, {2048, 2, 3, 4}, {1200, 8, 2, 3},
                                                  {600, 2, 1, 2},  {500, 2, 0, 2},  {4000, 1, 1, 2}};
  for (auto [memory, processors, power, level] : cases) {
    device().memory = memory;
    device().processors = processors;
    settings().checkDevicePower();
    settings().setDefaultGraphics();
    EXPECT_EQ(settings().DevicePower, power) << memory;
    EXPECT_EQ(settings().realLevelGraphics, level) << memory;
  }
}

}  // namespace
