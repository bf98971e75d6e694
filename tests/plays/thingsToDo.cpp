// Quests and achievements.
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/social/QuestSrc.h"
#include "client/social/ThanhTuuScr.h"
#include "client/social/kinds.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "engine/core/log.h"
#include "engine/ui/Label.h"
#include "tests/plays/Play.h"

namespace {

// Plays quests and achievements against a server of their own, by tapping the client's screens or,
// where a tap won't do, by calling services and the message handler directly. What the server
// answers ends up in QuestSrc's list or in the purse, so the tests wait for those to change.
// openQuests() has to come before first(), which reads the list without checking that it is
// filled. The last test tries the choice of rewards alone, without client or server.
const std::string kQuests = "/Canvas/PanelOut/QuestScr/PanelSafe/QuestTask/",
                  kRight = kQuests + "Right/ScrollViewInfo/Content/", kHud = "/Canvas/PanelGeneral/MainScr/";

struct ThingsToDo : Play {
  ThingsToDo() : Play(nullptr) {
    startServer();
    begin();
    create("Lan");
  }
  // The folder stays the same when the first test calls this again, so the new server finds what
  // the old one saved.
  void startServer() { server = std::make_unique<server::Server>(0, 0, folder / "players"); }
  void openQuests() {
    expect("wait 5 active " + kHud + "Top/MenuHouseScr/BtnQuest");
    expect("tap " + kHud + "Top/MenuHouseScr/BtnQuest");
    expect("wait 5 screen=QuestSrc");
    // The screen may open before the details have come; icons holds no value until then.
    waitFor("the details", [] { return QuestSrc::gI().listQuest[0].listQuestDetail[0].icons.has_value(); });
  }
  static int coins() { return Canvas::gI().purse.money1; }
  int first() { return QuestSrc::gI().listQuest[0].listQuestDetail[0].process; }
};

TEST_F(ThingsToDo, helloIsSaidAndRewardedOnce) {
  openQuests();
  // The answer to the first tap is held up, so the second falls before the client knows the quest
  // is accepted.
  delayLine(150);
  tapFast(kRight + "BtnNhanNV");  // the second tap doesn't give it up again
  tapOk();
  expect("step 60");
  EXPECT_EQ(first(), DetailQuest::Accepted);
  delayLine(0);
  // Another one is accepted, and given up.
  expect("tap " + kQuests + "Left/ScrollView/Content/Row 1");
  const auto& second = QuestSrc::gI().listQuest[0].listQuestDetail[1];
  waitFor("its details", [&] { return second.icons.has_value(); });
  expect("tap " + kRight + "BtnNhanNV");
  waitFor("it", [&] { return second.process == DetailQuest::Accepted; });
  tapOk();
  expect("step 20");
  expect("tap " + kRight + "BtnHuyNV");
  tapOk();
  waitFor("the end of it", [&] { return second.process == DetailQuest::Open; });
  expect("key escape");
  expect("wait 5 screen=HouseScr");

  goTo(13);
  // One greeting finishes the first quest and earns the achievement too. Their rewards are fetched
  // apart: 200 coins, then 100.
  GlobalService::gI().doChatPublic("Hello!", "Hello!");
  waitFor("the news of an achievement",
          [] { return UIQuickMsgPopup::toast()->content->text().find("Hello, World") != std::string::npos; });
  openQuests();
  EXPECT_EQ(first(), DetailQuest::Done);
  const int before = coins();
  expect("tap " + kRight + "BtnNhanThuong");
  waitFor("the reward", [&] { return coins() == before + 200; });
  waitFor("its state", [&] { return first() == DetailQuest::Rewarded; });
  expect("wait 5 active " + kRight + "ObjDaHoanThanh");
  GlobalService::gI().getQuest(2, 1, 1);  // a second tap
  expect("step 60");
  EXPECT_EQ(coins(), before + 200);
  expect("key escape");
  expect("wait 5 screen=GameScr");

  // It has been achieved, too.
  ParkService::gI().openThanhTuu(0);
  expect("wait 5 screen=ThanhTuuScr");
  const std::string hello = "/Canvas/PanelOut/ThanhTuuScr/BgStore/ScrollView/Content/Row 0/";
  EXPECT_EQ(expect("text " + hello + "TxtName"), "Hello, World");
  // Both requests leave before an answer can come. The purse goes from before + 200 to before +
  // 300; paying twice would make it before + 400.
  for (int tap = 0; tap < 2; ++tap) ParkService::gI().openThanhTuu(1, 1);
  waitFor("its reward", [&] { return coins() == before + 300; });
  expect("step 60");
  EXPECT_EQ(coins(), before + 300);
  EXPECT_EQ(expect("active " + hello + "TxtComplete"), "true");

  nextRun();
  // Assigning a new server would build it before destroying the old one, and two would share the
  // folder; so the pointer is emptied first.
  server.reset();
  startServer();
  startClient("en");
  expect("wait 20 screen=HouseScr");
  expect("wait 10 popup=none");
  openQuests();
  EXPECT_EQ(first(), DetailQuest::Rewarded);
}

TEST_F(ThingsToDo, areSeenAsTheyStandWhenSomethingHasCoveredThem) {
  openQuests();
  ParkService::gI().openThanhTuu(0);
  expect("wait 5 screen=ThanhTuuScr");
  const MainQuest& group = QuestSrc::gI().listQuest[0];
  // Accepts the quest while ThanhTuuScr covers its screen. On return the buttons have to follow
  // the new state: accepting is hidden, giving up is shown.
  GlobalService::gI().getQuest(questKinds::Change, group.idMainQuest, group.listQuestDetail[0].id);
  tapOk();
  expect("key escape");
  expect("wait 5 screen=QuestSrc");
  EXPECT_EQ(first(), DetailQuest::Accepted);
  EXPECT_EQ(expect("active " + kRight + "BtnNhanNV"), "false");
  EXPECT_EQ(expect("active " + kRight + "BtnHuyNV"), "true");
}

// Whatever he does before he looks for them.
TEST_F(ThingsToDo, aNewcomerIsToldWhereQuestsAreWhereverHeGoes) {
  // Looks at the text alone, which stays in the label after the toast has gone. So the test clears
  // it before it checks that nothing new has been told.
  const auto isTold = [] {
    return UIQuickMsgPopup::toast()->content->text().find("orange") != std::string::npos;
  };
  goTo(13);
  GlobalService::gI().doChatPublic("Hello!", "Hello!");
  InfoPopup::gI().startOK("Hello!");
  waitFor("the news of an achievement", [] { return UIQuickMsgPopup::toast()->object().activeSelf(); });
  waitFor("silence", [] { return !UIQuickMsgPopup::toast()->object().activeSelf(); });
  UIQuickMsgPopup::toast()->content->setText("");
  server->command("pass 60");
  expect("step 400");
  EXPECT_FALSE(isTold()) << "a window covers their button";
  Hud::gI().SetActiveMainUI(false);  // as in a ceremony
  tapOk();
  expect("step 200");
  EXPECT_FALSE(isTold()) << "their button isn't there";
  // The server isn't told to pass more time here: the hint was only held back, and comes once the
  // popup is closed and the button is there again.
  Hud::gI().SetActiveMainUI(true);
  waitFor("the way to them", isTold);
  openQuests();
  expect("key escape");
  UIQuickMsgPopup::toast()->content->setText("");
  server->command("pass 60");
  expect("step 300");
  EXPECT_FALSE(isTold()) << "he has found them";
}

TEST_F(ThingsToDo, whatTheServerTellsBadlyOpensNothing) {
  const auto receive = [](Bytes payload) {
    Message message(Cmd_Message::GET_QUEST, std::move(payload));
    engine::guarded("a quest", [&] { GlobalMessageHandler::gI().onMessage(message); });
  };
  receive({0, 2, 1, 0, 1, 'A', 0, 5, 0});
  EXPECT_EQ(engine::driver().state("screen"), "HouseScr");
  openQuests();
  // An unknown quest, and rewards of unknown kinds and things.
  receive({1, 9, 0, 9, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0});
  receive({1, 1, 0, 1, 0, 1, 'Q', 0, 0, 0, 0, 0, 0, 0, 2, 9, 5, 127, 127, 0, 1, 'x'});
  const auto& quest = QuestSrc::gI().listQuest[0].listQuestDetail[0];
  EXPECT_EQ(quest.name, "Q");
  // Stops on a wrong count, since the next line reads the second entry. The unknown reward keeps
  // its place, with the id -1.
  ASSERT_EQ(quest.icons->size(), 2u);
  EXPECT_EQ((*quest.icons)[1].id, -1);
  expect("frame 3");
}

TEST_F(ThingsToDo, aQuestionIsAnsweredStepByStep) {
  const std::string popup = "/Canvas/PanelPopup/PopupQuestSv";
  server->command("cafe");
  expect("wait 5 popup=PopupQuestSv");
  expect("step 30");
  EXPECT_EQ(expect("text " + popup + "/Bg/Bot/BtnLeft/Text"), "Nobody");
  // Closes the question without choosing a button, after which it can be asked again.
  expect("tap 60 500");  // beside it
  EXPECT_EQ(engine::driver().state("popup"), "none");
  server->command("cafe");
  expect("wait 5 popup=PopupQuestSv");
  expect("step 30");
  expect("tap " + popup + "/Bg/Bot/BtnRight");
  expect("wait 5 popup=PopupQuestSv");
  expect("wait 5 text " + popup + "/Bg/Bot/BtnRight/Text Case closed");
  EXPECT_EQ(expect("active " + popup + "/Bg/Bot/BtnLeft"), "false");
  expect("step 30");
  expect("tap " + popup + "/Bg/Bot/BtnRight");
  EXPECT_EQ(engine::driver().state("popup"), "none");
  // Neither the tap beside the popup nor the last button may show in the log as answer=2.
  EXPECT_EQ(server->command("log 500").find("answer=2"), std::string::npos);
}

TEST(Achievements, boysAndGirlsSeeTheirOwnReward) {
  const QuaThanhTuu boys{11, 1, ""}, girls{12, 2, ""}, any{4, 3, ""};
  const auto choice = [](std::vector<QuaThanhTuu> rewards, int8_t gender) {
    ItemThanhTuu item;
    item.listQ = std::move(rewards);
    return ThanhTuuCs::rewardFor(item, gender).imgQ;
  };
  EXPECT_EQ(choice({boys, girls}, Base::BOY), 1);
  EXPECT_EQ(choice({boys, girls}, Base::GIRL), 2);
  // The kinds 11 and 12 decide only when one fits the player. A girl finds no 12 here and gets the
  // first in the list, picture 1, not picture 3 of the other kind.
  EXPECT_EQ(choice({boys, any}, Base::GIRL), 1);
  EXPECT_EQ(choice({any}, Base::BOY), 3);
  EXPECT_EQ(choice({}, Base::BOY), 0);
}

}  // namespace
