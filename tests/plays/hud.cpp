/*
 * Drives a running client with text commands such as tap, key and frame, and checks what its
 * interface over the world then shows. HudTest puts up a bare World screen that counts the taps
 * getting through to it, so a test can tell whether a button, menu or edge kept a tap for itself.
 * Hud, Canvas, MsgPopup and the like are reached through gI(), so what one step sets is still
 * there for the next. Tests that give the server commands call enter() first. Waiting is done in
 * frames, or with waitFor where an answer must come over the network.
 */
#include "client/ui/display/Hud.h"

#include <algorithm>

#include "client/base/MyTT.h"
#include "client/chat/TabChat.h"
#include "client/data/GameData.h"
#include "client/data/ResGame.h"
#include "client/data/tables/NickNameTable.h"
#include "client/earlier/UITextFindPath.h"
#include "client/ui/MyScreen.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/display/ServerMenu.h"
#include "client/ui/parts/ObjTitleCs.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "engine/device/Push.h"
#include "engine/render/WorldText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

const std::string kHud = "/Canvas/PanelGeneral/MainScr", kToast = "/Canvas/PanelPopup/QuickMsgPopup";

// A place of the world, which counts the taps that reach it.
struct World : MyScreen {
  World() {
    objScreen = Hud::gI().objMainScr;
    isEnableMenuLeft = isEnableMenuRight = true;
  }
  // The base class and both buttons get their turn before the click is read, so only what Canvas
  // still reports as a click after them is counted. Reading it first would also count the taps
  // that they use up.
  void updateKey() override {
    MyScreen::updateKey();
    updateKeyListButton();
    updateKeyChatButton();
    taps += Canvas::gI().isPointerClick;
  }
  int taps = 0;
};

// Brings a server but no client, so that the test itself decides when the client starts and can
// question it before a frame has run.
struct NewClient : Play {
  NewClient() : Play(std::make_unique<server::Server>()) {}
};

TEST_F(NewClient, mayBeAskedForItsStateBeforeTheFirstFrame) {
  startClient("en");
  EXPECT_NE(expect("state").find("screen=none"), std::string::npos);
  fetchAll();
  EXPECT_EQ(expect("exists " + kHud), "true");
}

// The world is a member, so it exists before the constructor body shows it, and endSingles() in
// the destructor still runs while it is alive.
struct HudTest : Play {
  std::unique_ptr<World> world = std::make_unique<World>();
  HudTest() {
    BackgroundMusic::gI().isEnableMusic = true;
    world->show();
    world->setTopButton();
    MsgPopup::gI().endNoWait();
    expect("frame 2");
  }
  ~HudTest() override { endSingles(); }
};

TEST_F(HudTest, showsWhatTheScreenEnables) {
  // Gives one character for each part in the order of the list: its first letter when active, a
  // dash when not. With the right menu off, the fourth place changes and "TMMMB" becomes "TMM-B".
  const auto shown = [this] {
    std::string all;
    for (const char* each : {"Top/MenuHouseScr", "MenuMusic", "MenuLeft", "MenuRight", "Bot"})
      all += expect("active " + kHud + "/" + each) == "true" ? each[0] : '-';
    return all;
  };
  EXPECT_EQ(shown(), "TMMMB");
  EXPECT_EQ(expect("text " + kHud + "/MenuLeft/PanelLeft/Bg/BtnExit/Text"), "Exit");
  Hud::gI().SetActiveMainUI(false);
  EXPECT_FALSE(Hud::gI().getActiveMainUI());
  Hud::gI().SetNewUI();  // as the home does
  // The flag is set before show() is called again, because the check is about what showing a
  // screen makes of its flags.
  world->isEnableMenuRight = false;
  world->show();
  EXPECT_EQ(shown(), "TMM-B");
  // The language is saved before the restart, and the world is shown once more after it, so the
  // label read at the end belongs to the restarted interface.
  MyTT::gI().saveLange(MyTT::LANGE_VIET);
  Main::gI().doRestartApp();
  world->show();
  EXPECT_EQ(expect("text " + kHud + "/MenuLeft/PanelLeft/Bg/BtnExit/Text"), "Bản đồ");
}

TEST_F(HudTest, aWindowClosesWithATapBesideItAndTheWorldDoesNotNotice) {
  const auto isOpen = [this] { return expect("active " + kHud + "/MenuLeft/PanelLeft") == "true"; };
  expect("tap " + kHud + "/MenuLeft/BtnLeft");
  EXPECT_TRUE(isOpen());
  // The button works both ways: a second tap on it closes what the first one opened. The third
  // opens the panel again for the tap beside it.
  expect("tap " + kHud + "/MenuLeft/BtnLeft");
  EXPECT_FALSE(isOpen());
  expect("tap " + kHud + "/MenuLeft/BtnLeft");
  expect("tap 1200 700");
  EXPECT_FALSE(isOpen());
  EXPECT_FALSE(Hud::gI().BtnLeft.isFocus);
  expect("tap 1200 700");
  EXPECT_EQ(world->taps, 0) << "a second tap is still for the window";
  // Closing holds back the taps that follow for a while. The two taps beside the window leave the
  // count at 0, and after 30 frames the same place gives 1.
  expect("frame 30");
  expect("tap 1200 700");
  EXPECT_EQ(world->taps, 1);
}

TEST_F(HudTest, theMoneyLiesOverNoButtonInAWindowThatIsMadeNarrower) {
  ResGame::gI().ShowResMoney();
  // The right edge of the job button must stay left of the coin button's left edge at both widths.
  // The few steps after resizing let the layout follow before it is measured.
  for (const int width : {1920, 1400}) {
    window().resize(width, 1080);
    expect("step 5");
    EXPECT_LT(Hud::gI().BtnJob.button->object().rect()->onScreen().max.x,
              ResGame::gI().objResMoney->find("BtnCoin")->rect()->onScreen().min.x)
        << width;
  }
}

// Just beside the buttons, in a window of another height than that of the older interface.
TEST_F(HudTest, tapsAtItsEdgesAreNotForTheWorld) {
  // A place on the screen and how many taps the world should count there: 0 where the interface
  // keeps the tap, 1 where it lets it through.
  struct Case {
    const char* place;
    int taps;
  };
  constexpr Case cases[] = {{"5 5", 0},   {"248 60", 0},  {"230 6", 0},   {"1895 200", 0}, {"1700 960", 0},
                            {"8 180", 0}, {"960 540", 1}, {"230 300", 1}, {"1700 700", 1}, {"960 1000", 1}};
  for (auto& [place, taps] : cases) {
    world->taps = 0;
    expect(std::string("tap ") + place);
    expect("frame 2");
    EXPECT_EQ(world->taps, taps) << place;
  }
  // A finger that only passes there began in the world.
  world->taps = 0;
  // The press begins in the middle and is let go in the corner, which counts as no tap. The
  // ordinary tap after it must count, so the total is 1; a drag that left the edge holding back
  // taps would give 0.
  for (const char* line : {"press 0 960 540", "move 0 5 5", "release 0 5 5", "frame 2"}) expect(line);
  expect("tap 960 540");
  EXPECT_EQ(world->taps, 1);
}

TEST_F(HudTest, theBackKeyClosesAMenuFirst) {
  const auto open = [this](const char* menu) { return expect("active " + kHud + menu) == "true"; };
  expect("tap " + kHud + "/MenuLeft/BtnLeft");
  expect("key escape");
  expect("frame 2");
  EXPECT_FALSE(open("/MenuLeft/PanelLeft"));
  EXPECT_FALSE(Hud::gI().BtnLeft.isFocus);
  expect("tap " + kHud + "/MenuRight/BtnEmoji");
  EXPECT_TRUE(open("/MenuRight/MenuEmoji"));
  expect("key escape");
  expect("frame 2");
  EXPECT_FALSE(open("/MenuRight/MenuEmoji"));
  // The first tap opens the music menu and the second, on its panel, the list of songs, which is
  // what the key then has to close.
  for (const char* button : {"BtnMusic", "PanelMusic"}) expect("tap " + kHud + "/MenuMusic/" + button);
  EXPECT_TRUE(open("/MenuMusic/PanelSong"));
  expect("key escape");
  expect("frame 2");
  EXPECT_FALSE(open("/MenuMusic/PanelSong"));
  EXPECT_FALSE(Canvas::gI().currentMenu) << "or no letter would begin a line of chat";
  EXPECT_EQ(driver().state("popup"), "none");
  // Only with no menu left open does the same key reach the question about leaving.
  expect("key escape");
  EXPECT_EQ(driver().state("popup"), "InfoPopup") << "now it asks whether to leave";
}

TEST_F(HudTest, unreadMessagesAreCounted) {
  EXPECT_EQ(expect("active " + kHud + "/Top/MenuHouseScr/BtnMess/ImgNoti"), "false");
  // Setting the number alone is not what the test relies on: SetNumMess() is called after it, and
  // then the badge is read.
  Hud::gI().numMess = 3;
  Hud::gI().SetNumMess();
  EXPECT_EQ(expect("text " + kHud + "/Top/MenuHouseScr/BtnMess/ImgNoti/Text"), "3");
}

// --- What the server starts

TEST_F(HudTest, theServersButtonsStandBehindTheOwnAndAskForTheirMenu) {
  enter();
  // Those that show, from the left; a gap or two at the same place are marked.
  const auto row = [] {
    std::string all;
    float next = 0;
    for (auto& each : Hud::gI().ObjMenuHouseScr->children()) {
      if (!each->activeSelf()) continue;
      const float place = each->rect()->anchored().x;
      all += (all.empty() || place == next ? " " : " not in a row: ") + each->name;
      // Neighbours stand 122 apart, so after a button at 244 the next one shown must be at exactly
      // 366. Hidden children are skipped before this line and leave no gap. The first one shown
      // may stand anywhere, as there is nothing to compare it with.
      next = place + 122;
    }
    return all;
  };
  expect("frame 10");
  const std::string own = row();
  // The 6 is sent twice and must still give one button, hence three in the list and not four.
  for (const char* id : {"5", "6", "7", "6"}) server->command(std::string("button ") + id);
  waitFor("the buttons", [] { return ServerMenu::gI().listBtnSv.size() == 3; });
  expect("frame 10");
  EXPECT_EQ(row(), own + " BtnSV_5 BtnSV_6 BtnSV_7");
  server->command("unbutton 5");
  waitFor("one less", [] { return ServerMenu::gI().listBtnSv.size() == 2; });
  expect("frame 10");
  EXPECT_EQ(row(), own + " BtnSV_6 BtnSV_7");
  expect("tap " + kHud + "/Top/MenuHouseScr/BtnSV_6");
  waitFor("its request",
          [this] { return server->command("log 30").find("target=6 kind=1") != std::string::npos; });
}

TEST_F(HudTest, serverButtonsBelongToTheirPlaces) {
  using Kind = MyScreen::Kind;
  ServerMenu& menu = ServerMenu::gI();
  int id = 0;
  // Each button gets one place flag, and its ID tells which: 1 map, 2 city, 3 dance, 4 farm.
  for (bool MenuSV::*where : {&MenuSV::isMap, &MenuSV::isCity, &MenuSV::isDance, &MenuSV::isFarm}) {
    MenuSV button;
    button.ID = ++id;
    button.*where = true;
    menu.setMenuShopSV(button);
  }
  // The expected text joins the IDs of the visible buttons in list order. A dance place shows the
  // map's button as well as its own, so "13" means 1 and 3. Number 2 must stay hidden in all
  // three.
  for (auto [kind, shown] : {std::pair(Kind::World, "1"), {Kind::Home, "4"}, {Kind::Dance, "13"}}) {
    world->kind = kind;
    expect("frame 2");
    std::string seen;
    for (auto& each : menu.listBtnSv)
      if (each.btnSV.activeSelf()) seen += std::to_string(each.ID);
    EXPECT_EQ(seen, shown);
  }
}

TEST_F(HudTest, toastsWaitForEachOtherUnlessTheyAreUrgent) {
  const auto text = [this] {
    return expect("active " + kToast) == "true" ? expect("text " + kToast + "/Bg/Content") : "";
  };
  // The repeated texts are dropped while their like is still showing or waiting: five calls lead
  // to "one", "two" and "three", each once.
  for (const char* each : {"one", "two", "one", "two", "three"}) addQuickMsg(each);
  expect("frame 60");
  EXPECT_EQ(text(), "one");
  // The urgent one takes the place of "one" at once, and "one" doesn't come back afterwards; "two"
  // and "three" keep waiting behind it.
  addQuickMsgNow("now");
  expect("frame 148");
  EXPECT_EQ(text(), "now") << "for its whole time";
  std::string seen;
  // Looks every 10 frames, 400 in all, and notes a text only when it differs from the last one
  // noted. An empty toast between two texts adds nothing, since the notes already end with a
  // space.
  for (int i = 0; i < 40; ++i, expect("frame 10"))
    if (const std::string now = text(); !seen.ends_with(now + " ")) seen += now + " ";
  EXPECT_EQ(seen, "now two three ");
  EXPECT_EQ(text(), "");

  enter();
  for (const char* each : {"popup 1 from the server", "popup 2 at once"}) {
    server->command(each);
    // Skips the first eight characters, "popup 1 " or "popup 2 ", so that only the text meant for
    // the toast is compared.
    waitFor(each, [&] { return text() == each + 8; });
  }

  MsgPopup::gI().endNoWait();
  Canvas::gI().currentScreen()->isEnableChatTab = true;
  TabChat::ChatInfo line{.idUser = 1, .namePlayer = "Hoa", .content = "Shall we dance?"};
  for (int i = 0; i < 3; ++i) TabChat::DoChat(line);
  expect("frame 1");
  const auto area = [](const std::string& path) { return scene().find(path)->rect()->onScreen(); };
  EXPECT_GE(area(kToast + "/Bg").min.y, area("/Canvas/PanelWorld/MenuChat").max.y) << "above what people say";
}

TEST_F(HudTest, aNoticeCoversNothingThatIsTapped) {
  enter();
  for (const int width : {1280, 1600})
    for (const char* each :
         {"ShopTradeScr", "SettingPopup", "ClanScr.details", "ShopScr", "FindRoomScreen"}) {
      SCOPED_TRACE(each);
      window().resize(width, 720);
      expect("open " + std::string(each));
      expect("frame 20");
      addQuickMsgNow("The orange “!” above shows what to do first.");
      expect("frame 2");
      const Area notice = scene().find(kToast + "/Bg")->rect()->onScreen();
      for (const char* layer : {"PanelGeneral", "PanelDialog", "PanelPopup"})
        scene().find(std::string("/Canvas/") + layer)->visit([&](Object& button) {
          // Only what can be pressed now matters, so hidden objects and those without a
          // PressTarget are passed over.
          if (!button.active() || !button.get<PressTarget>()) return;
          const Area area = button.rect()->onScreen(), covered = area.shared(notice);
          // A button whose middle already belongs to something else can't be tapped there anyway,
          // so it is left out.
          if (covered.empty() || topmostAt(area.center()) != &button) return;
          // Less than a tenth of a button may be covered: one of 100 by 50 may lose under 500 of
          // its 5000.
          EXPECT_LT(covered.width() * covered.height(), 0.1f * area.width() * area.height()) << button.path();
        });
      expect("key escape");
    }
}

TEST_F(HudTest, aSearchShowsThatItGoesOn) {
  bool isOver = false;
  UITextFindPath::show("Wait", Vec3(0, 40, 0), [&isOver] { return isOver; });
  Ref<WorldText> text = scene().findByName("TextFindPath")->need<WorldText>();
  std::string seen;
  // One look per 60 frames: the dots grow from none to four and start again, so the sixth look
  // equals the first.
  for (int second = 0; second < 6; ++second, expect("frame 60")) seen += text->text() + " ";
  EXPECT_EQ(seen, "Wait Wait. Wait.. Wait... Wait.... Wait ");
  isOver = true;
  // The condition is read by reference, so setting it is enough; a frame later the text object is
  // gone and the Ref to it is empty.
  expect("frame 1");
  EXPECT_FALSE(text);
}

TEST_F(HudTest, aTitleShowsItsPictureWhenThatHasCome) {
  const auto& titles = GameData::gI().nickNames->listNickNameInfo;
  ASSERT_FALSE(titles.empty());
  Object& cell = Object::make("Title", scene().find("/Canvas"));
  auto& picture = cell.add<Picture>();
  auto& title = cell.add<ObjTitleCs>();
  int chosen = -1;
  // The 7 is the index that Click() must hand back to the callback; it is unrelated to the title's
  // place in the table, which is 0.
  title.SetInfo(7, titles[0], [&chosen](int index) { chosen = index; });
  waitFor("the picture", [&] { return picture.texture() != nullptr; });
  title.Click();
  EXPECT_EQ(chosen, 7);
}

TEST_F(HudTest, pushMessagesBecomeNoticesOfThePhone) {
  // The first call prepares data without a message and must show nothing, so exactly one "show" is
  // expected after both.
  push().prepare("data");
  push().prepare("message Party | At eight");
  expect("frame 5");
  EXPECT_EQ(std::ranges::count_if(push().calls(), [](auto& call) { return call.starts_with("show"); }), 1);
  EXPECT_EQ(push().calls().back(), "show in Android_id: Party | At eight");
}

}  // namespace
