#include "client/characters/OwnActions.h"
#include "client/net/GlobalService.h"
#include "client/people/MenuIcon.h"
#include "client/people/MySubMenu.h"
#include "client/people/SubMenuChar.h"
#include "client/people/actionsWith.h"
#include "client/world/ChairObj.h"
#include "client/world/Load.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

// Lan stands in the park, and Nam near her.
struct Meeting : Play {
  Meeting() {
    create("Lan");
    GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
    ParkService::gI().doJoin(13, -1, Vec3(0));
    expect("wait 10 room=13");
    expect("wait 10 popup=none");
    own().setPosition({285, 0, -30});
    nam.enter(server->gamePort());
    nam.join(13, {300, 0, -45});
    waitFor("Nam", [this] { return namHere() && namHere()->isLoadAllPart; });
    expect("step 250");  // what others do waits until everybody is there
  }
  static Mirel& own() { return *Canvas::gI().mirel; }
  Mirel* namHere() { return Load::gI().getMirel(nam.id); }
  static Mirel& resident(int32_t id) { return *Load::gI().getMirel(id); }

  void tap(const Mirel& who) {
    expect("tap3d /Players/" + who.gameObj->name + "/root/hip/mirel_" + std::to_string(who.ID));
    expect("step 2");
  }
  void choose(const std::string& menu, int button) {
    expect("tap /Canvas/PanelWorld/" + menu + "/Fan/Action: " + std::to_string(button));
  }
  // What Lan can do with Nam, by the ring and its grid.
  void doWithNam(int16_t action) {
    tap(*namHere());
    choose("MenuChar", kTogether);
    const auto offered = actionsWith(own(), *namHere(), OwnActions::gI().getListMyAction());
    const auto found = std::ranges::find(offered, action, &MyActionInfo::IDAction);
    ASSERT_NE(found, offered.end()) << "action " << action << " is not offered";
    expect("tap /Canvas/PanelWorld/MenuChar/ListAction/ScrollView/Content/Action: " +
           std::to_string(found - offered.begin()));
  }
  static bool isOpen(const std::string& menu) {
    const Object* const found = scene().find("/Canvas/PanelWorld/" + menu);
    return found && found->activeSelf();
  }
  std::string popup() { return expect("text /Canvas/PanelPopup/InfoPopup/Bg/Info"); }

  enum { kChat, kInvite, kTogether };  // the buttons of the ring
  static constexpr int16_t kHug = 121, kCarry = 126;
  Bot nam{"Nam"};
};

TEST_F(Meeting, twoHugAndAreFreeAgain) {
  doWithNam(kHug);
  EXPECT_FALSE(isOpen("MenuChar"));
  waitFor("the hug", [this] { return own().action == kHug && namHere()->action == kHug; });
  EXPECT_NEAR(glm::distance(own().GetPosition(), namHere()->GetPosition()), Mirel::disInteract, 2);
  EXPECT_NEAR(std::abs(std::remainder(own().GetAngle() - namHere()->GetAngle(), 360)), 180, 3);
  waitFor("its end", [this] { return own().action == Base::STAND && namHere()->action == Base::STAND; });

  doWithNam(kCarry);
  waitFor("a ride on the back", [this] { return namHere()->parent.get() == &own(); });
  const Vec3 goal = own().GetPosition() + Vec3(0, 0, 40);
  own().PrepairMove(goal);
  waitFor("the walk", [&] { return glm::distance(own().GetPosition(), goal) < 2; });
  EXPECT_LT(glm::distance(namHere()->GetPosition(), goal), 12) << "he was carried along";
  nam.park.doMove(goal + Vec3(30, 0, 0), 90);
  waitFor("his own way", [this] { return !namHere()->parent && own().action == Base::STAND; });
}

TEST_F(Meeting, whoeverIsLeftAloneWalksOn) {
  doWithNam(kHug);
  waitFor("the hug", [] { return own().action == kHug; });
  nam.park.doJoin(11, -1, {});
  waitFor("nobody", [this] { return !namHere(); });
  const Vec3 goal = own().GetPosition() + Vec3(30, 0, 10);
  expect("walk " + std::to_string(goal.x) + " " + std::to_string(goal.z));
  waitFor("a walk at the first tap", [&] { return glm::distance(own().GetPosition(), goal) < 3; });
}

TEST_F(Meeting, nobodyIsDrawnIntoWhatHeRefuses) {
  nam.global.sendPrivateSetting({false, false, false, true, false, false, true, false});
  nam.global.sendPing();
  doWithNam(kHug);
  expect("wait 5 popup=InfoPopup");
  EXPECT_EQ(popup(), "Nam doesn't want to be disturbed.");
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  tap(*namHere());
  choose("MenuChar", kInvite);
  expect("wait 5 popup=InfoPopup");
  EXPECT_EQ(own().action, Base::STAND);
}

TEST_F(Meeting, anInvitationStandsOverTheHost) {
  nam.park.askToHome(own().ID, 0, 0);
  waitFor("the bubble", [] { return isOpen("Sub_Nam"); });
  expect("step 480");
  EXPECT_TRUE(isOpen("Sub_Nam"));
  expect("step 40");
  EXPECT_FALSE(isOpen("Sub_Nam")) << "it goes after ten seconds";

  nam.park.askToHome(own().ID, 0, 0);
  waitFor("the bubble", [] { return isOpen("Sub_Nam"); });
  expect("tap /Canvas/PanelWorld/Sub_Nam");
  expect("wait 10 screen=HouseScr");
}

// A badge at the name is the same bubble.
TEST_F(Meeting, theBadgeAtANameStandsForTheBubble) {
  SubMenuChar& bubble = SubMenuChar::of(*namHere());
  bubble.addElementMenu({.type = SubMenuChar::TYPE_CAREER_QUEST, .idPlayerAction = nam.id, .idAction = 7});
  bubble.addElementMenu(SubMenuChar::TYPE_ADD_FRIEND, 0, nam.id);
  auto& badge = Object::make("subMenu", namHere()->gameObj.get()).add<MySubMenu>();
  badge.player = nam.id;
  badge.click();
  nam.wait(Cmd_Message::ADD_FRIEND);
  ASSERT_TRUE(bubble.curAction()) << "the quest that was put aside is back";
  badge.click();
  waitFor("the request", [this] { return lastRequest().find("SUB_MENU_CHAR") != std::string::npos; });
  EXPECT_FALSE(bubble.isShowMenu());
}

TEST_F(Meeting, peopleOfThePlaceHaveAMenuOfTheirOwn) {
  constexpr int32_t kGardener = 2'000'000'001;
  constexpr int kFlowers = 0, kHighFive = 1;
  own().setPosition(resident(kGardener).GetPosition() + Vec3(40, 0, 30));
  expect("step 200");
  tap(resident(kGardener));
  waitFor("the menu", [] { return isOpen("MenuNPC"); });
  choose("MenuNPC", kFlowers);
  expect("wait 5 popup=InfoPopup");
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");

  tap(resident(kGardener));
  waitFor("the menu", [] { return isOpen("MenuNPC"); });
  choose("MenuNPC", kHighFive);
  waitFor("a high five", [&] { return own().action == 122 && resident(kGardener).action == 122; });
  EXPECT_NEAR(glm::distance(own().GetPosition(), resident(kGardener).GetPosition()), 10, 2);
  waitFor("its end", [] { return own().action == Base::STAND; });
}

TEST_F(Meeting, whoSitsIsServedIceCream) {
  constexpr int32_t kSeller = 2'000'000'002;
  constexpr int kOrder = 0, kIceCream = 522;
  const auto holdsIt = [] { return own().clothes.getSeriByID(kIceCream) != nullptr; };
  const auto order = [&] {
    tap(resident(kSeller));
    waitFor("the menu", [] { return isOpen("MenuNPC"); });
    choose("MenuNPC", kOrder);
  };
  const auto sitDown = [&] {
    int nearest = 0;
    const Vec3 there = resident(kSeller).GetPosition();
    const auto distance = [&](int id) {
      return glm::distance(Load::gI().getChairObj(id)->getPosSit(0), there);
    };
    for (size_t id = 0; id < Load::gI().listChairs.size(); ++id)
      if (distance(int(id)) < distance(nearest)) nearest = int(id);
    const Vec3 place = Load::gI().getChairObj(nearest)->getPosJoin(0);
    ParkService::gI().setAction(nearest, 0, 0, {place.x, place.z});
    waitFor("a seat", [] { return own().action == Base::SIT; });
    expect("step 150");
  };
  sitDown();
  order();
  waitFor("the order", [] { return own().food.isOrderFood; });
  own().PrepairMove(own().GetPosition() + Vec3(0, 0, 30));  // too impatient
  waitFor("no order", [] { return !own().food.isOrderFood && own().action == Base::STAND; });
  expect("step 500");
  EXPECT_FALSE(holdsIt());

  sitDown();
  order();
  waitFor("ice cream", holdsIt);
  waitFor("that others see it", [this] { return nam.wait(Cmd_Message::ORDER_FOOD).r.ReadSByte() == 4; });
}

TEST_F(Meeting, theHandShowsWhatOneCanDo) {
  constexpr int16_t kWave = 100, kRobot = 115;
  const std::string hud = "/Canvas/PanelGeneral/MainScr/MenuRight/",
                    cells = hud + "MenuEmoji/Bg/ScrollView/Content";
  server->command("action 115 3");
  waitFor("a present", [] { return OwnActions::gI().getMyAction(kRobot) != nullptr; });
  const auto press = [&](int16_t id) {
    expect("tap " + hud + "BtnAction");
    expect("step 2");
    const auto& list = scene().find(cells)->children();
    for (const auto& cell : list)
      if (const auto action = cell->need<ObjEmojiCs>().action(); action && action->IDAction == id)
        return cell->name;
    return std::string();
  };
  expect("tap " + cells + "/" + press(kWave));
  waitFor("a wave", [] { return own().action == kWave; });
  EXPECT_EQ(expect("active " + hud + "MenuEmoji"), "false");
  for (const char* const left : {"3", "2", "1"}) {
    const std::string robot = press(kRobot);
    ASSERT_NE(robot, "");
    EXPECT_EQ(expect("text " + cells + "/" + robot + "/Circle/Text"), left);
    expect("tap " + cells + "/" + robot);
    waitFor("its use", [&] {
      const auto* const rest = OwnActions::gI().getMyAction(kRobot);
      return (rest ? std::to_string(rest->count) : "0") != left;
    });
  }
  EXPECT_EQ(press(kRobot), "") << "none is left";
  expect("tap " + hud + "BtnEmoji");
  EXPECT_EQ(expect("active " + hud + "MenuEmoji"), "false") << "a second tap closes it";
}

TEST_F(Meeting, noMenuOutlivesWhatItStandsAround) {
  tap(*namHere());
  EXPECT_TRUE(isOpen("MenuChar"));
  nam.park.doJoin(11, -1, {});
  waitFor("no ring", [] { return !isOpen("MenuChar") && !Canvas::gI().currentMenu; });
  nam.join(13, {300, 0, -45});
  waitFor("Nam", [this] { return namHere() && namHere()->isLoadAllPart; });
  tap(*namHere());
  server->command("popup 0 Hello");
  expect("wait 5 popup=InfoPopup");
  EXPECT_FALSE(isOpen("MenuChar"));
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  const Vec3 goal = own().GetPosition() + Vec3(-20, 0, 10);
  expect("walk " + std::to_string(goal.x) + " " + std::to_string(goal.z));
  waitFor("a walk at the first tap", [&] { return glm::distance(own().GetPosition(), goal) < 3; });
  EXPECT_FALSE(Canvas::gI().currentMenu);
}

}  // namespace
