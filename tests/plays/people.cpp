/*
 * Plays what happens between Lan, whom the client controls, and other people: Nam, who is a bot
 * with a connection of his own, and the residents of a place. Meeting brings Lan and Nam together
 * in the park before each of its tests. A test then acts by taps and driver commands on Lan's side
 * or through nam.park and nam.global on his, and reads the outcome from the figures and menus of
 * the client. Since what Nam does arrives by way of the server, tests wait for a state before they
 * check the details.
 */
#include "client/base/maps.h"
#include "client/base/myWriter.h"
#include "client/characters/OwnActions.h"
#include "client/chat/ChatPopup2.h"
#include "client/chat/ChatScreen.h"
#include "client/home/HouseScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/people/MenuChar.h"
#include "client/people/MenuIcon.h"
#include "client/people/MenuNPC.h"
#include "client/people/MySubMenu.h"
#include "client/people/SubMenuChar.h"
#include "client/people/actionsWith.h"
#include "client/people/kinds.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/social/ProfileImageManager.h"
#include "client/ui/parts/OverObject.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/ChairObj.h"
#include "client/world/Load.h"
#include "client/world/freePlace.h"
#include "engine/core/log.h"
#include "engine/render/Camera.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/spaces.h"
#include "tests/plays/Play.h"
#include "tests/plays/Relay.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

// Lan stands in the park, and Nam near her.
struct Meeting : Play {
  // Lan goes first, so that the client is in the park when Nam joins. He comes to stand 15 away in
  // x and 15 in z, about 21 in all. The wait asks for namHere() before it looks at his parts,
  // because there is no figure of him at first.
  Meeting() {
    create("Lan");
    goTo(13);
    standAt({285, 0, -30});
    nam.enter(server->gamePort());
    nam.join(13, {300, 0, -45});
    waitFor("Nam", [this] { return namHere() && namHere()->isLoadAllPart; });
    expect("step 250");                           // what others do waits until everybody is there
    PetManager::gI().showHideAllModelPet(false);  // they like to stand before whom one taps
  }
  static Mirel& own() { return *Canvas::gI().mirel; }
  // Null as long as the client has no figure of him, as before his arrival and after he has left.
  // He may come back during a test, so look him up each time instead of keeping the pointer.
  Mirel* namHere() { return Load::gI().getMirel(nam.id); }
  // For ids that are known to be in the place: the result is dereferenced without a check.
  static Mirel& resident(int32_t id) { return *Load::gI().getMirel(id); }

  // Aims at the part below the hip that carries the id in its name, and gives the menu two steps
  // to open.
  void tap(const Mirel& who) {
    expect("tap3d /Players/" + who.gameObj->name + "/root/hip/mirel_" + std::to_string(who.ID));
    expect("step 2");
  }
  // Buttons are counted from 0. Use this where the order is fixed, as in the ring, and the caption
  // elsewhere.
  void choose(const std::string& menu, int button) {
    expect("tap /Canvas/PanelWorld/" + menu + "/Fan/Action: " + std::to_string(button));
  }
  // Features add the entries of one menu in any order.
  void choose(const std::string& menu, const std::string& caption) {
    const std::string fan = "/Canvas/PanelWorld/" + menu + "/Fan";
    for (auto& each : scene().find(fan)->children())
      if (each->find("Text")->need<Label>().text() == caption)
        return void(expect("tap " + fan + "/" + each->name));
    // Only notes the failure: the test goes on after it and may fail again at its next wait.
    ADD_FAILURE() << menu << " has no " << caption;
  }
  // What Lan can do with Nam, by the ring and its grid.
  void doWithNam(int16_t action) {
    tap(*namHere());
    choose("MenuChar", kTogether);
    // The cells of the grid are numbered in the order of this list, so the distance from its
    // beginning is the number to tap: the third action offered is "Action: 2".
    const auto offered = actionsWith(own(), *namHere(), OwnActions::gI().getListMyAction());
    const auto found = std::ranges::find(offered, action, &MyActionInfo::IDAction);
    // An assertion in a helper leaves only the helper. The test itself runs on and then fails
    // where it waits for the action.
    ASSERT_NE(found, offered.end()) << "action " << action << " is not offered";
    expect("tap /Canvas/PanelWorld/MenuChar/ListAction/ScrollView/Content/Action: " +
           std::to_string(found - offered.begin()));
  }
  // Returns the key of the seat whose first place is nearest. The place must have at least one
  // seat, since the result of the search is used unchecked.
  static int seatNear(Vec3 place) {
    const auto distance = [&](const auto& seat) { return glm::distance(seat.second->getPosSit(0), place); };
    return std::ranges::min_element(Load::gI().listChairs, {}, distance)->first;
  }
  // A menu that has not been made yet counts as closed, just like one that is there but inactive.
  static bool isOpen(const std::string& menu) {
    const Object* const found = scene().find("/Canvas/PanelWorld/" + menu);
    return found && found->activeSelf();
  }
  std::string popup() { return expect("text /Canvas/PanelPopup/InfoPopup/Bg/Info"); }

  enum { kFriend, kChat, kInvite, kTogether };  // the buttons of the ring
  static constexpr int16_t kHug = 121, kCarry = 126;
  Bot nam{"Nam"};
};

TEST_F(Meeting, twoHugAndAreFreeAgain) {
  doWithNam(kHug);
  EXPECT_FALSE(isOpen("MenuChar"));
  waitFor("the hug", [this] { return own().action == kHug && namHere()->action == kHug; });
  EXPECT_NEAR(glm::distance(own().GetPosition(), namHere()->GetPosition()), Mirel::disInteract, 2);
  // remainder brings the difference into the range from -180 to 180, so a full turn between the
  // angles doesn't matter: 271 and 90 differ by 181, which becomes -179 and then 179. Close to 180
  // means that they face each other.
  EXPECT_NEAR(std::abs(std::remainder(own().GetAngle() - namHere()->GetAngle(), 360)), 180, 3);
  waitFor("its end", [this] { return own().action == Base::STAND && namHere()->action == Base::STAND; });

  doWithNam(kCarry);
  waitFor("a ride on the back", [this] { return namHere()->parent.get() == &own(); });
  // During the ride only Lan is told to walk. Nam has to arrive with her, and a move of his own
  // then ends the ride for both.
  const Vec3 goal = own().GetPosition() + Vec3(0, 0, 40);
  own().PrepairMove(goal);
  waitFor("the walk", [&] { return glm::distance(own().GetPosition(), goal) < 2; });
  EXPECT_LT(glm::distance(namHere()->GetPosition(), goal), 12) << "he was carried along";
  nam.park.doMove(goal + Vec3(30, 0, 0), 90);
  waitFor("his own way", [this] { return !namHere()->parent && own().action == Base::STAND; });
}

TEST_F(Meeting, aMenuStaysWhereItOpenedAlsoWhenHeWalksOn) {
  tap(*namHere());
  // The place of a button is compared as text, so a shift by the smallest printed amount is
  // noticed.
  const auto place = [this] { return expect("rect /Canvas/PanelWorld/MenuChar/Fan/Action: 1"); };
  const std::string before = place();
  const Vec3 goal = namHere()->GetPosition() + Vec3(20, 0, 20);
  nam.park.doMove(goal, 0);
  waitFor("his walk", [&] { return glm::distance(namHere()->GetPosition(), goal) < 2; });
  EXPECT_EQ(place(), before);
  choose("MenuChar", kChat);
  expect("wait 5 screen=ChatScreen");
}

// The second tap of a double tap hits the ground where the button was.
TEST_F(Meeting, aDoubleTapOnAChoiceIsNoWalk) {
  const std::string cell = "/Canvas/PanelWorld/MenuChar/ListAction/ScrollView/Content/Action: 0",
                    hands = "/Canvas/PanelGeneral/MainScr/MenuRight/";
  tap(*namHere());
  choose("MenuChar", kTogether);
  // The taps after the first fall on a spot where the grid has already closed. They must neither
  // start a walk nor break off the hug.
  tapFast(cell, 3);
  waitFor("the hug", [this] { return own().action == kHug && namHere()->action == kHug; });
  // Also waits until she no longer has a place to tell, so that the position read next is final.
  waitFor("its end, and a step back", [] { return own().action == Base::STAND && !own().tellsPlace; });

  const Vec3 before = own().GetPosition();
  expect("tap " + hands + "BtnAction");
  expect("step 2");
  tapFast(hands + "MenuEmoji/Bg/ScrollView/Content/Item: 17", 3);
  expect("step 60");
  // Equal to the last digit: even a short step towards the tapped spot would show.
  EXPECT_EQ(own().GetPosition(), before);
  EXPECT_NE(own().action, Base::MOVE);
}

TEST_F(Meeting, whoeverIsLeftAloneWalksOn) {
  doWithNam(kHug);
  waitFor("the hug", [] { return own().action == kHug; });
  // Nam leaves in the middle of the hug, so no end of it comes from his side. A single walk
  // command has to free Lan.
  nam.park.doJoin(11, -1, {});
  waitFor("nobody", [this] { return !namHere(); });
  const Vec3 goal = own().GetPosition() + Vec3(30, 0, 10);
  expect("walk " + std::to_string(goal.x) + " " + std::to_string(goal.z));
  waitFor("a walk at the first tap", [&] { return glm::distance(own().GetPosition(), goal) < 3; });
}

// They may do so at the same moment, and know nothing yet of each other's way.
TEST_F(Meeting, twoInOneSpotStepAsideToDifferentPlaces) {
  own().setPosition(namHere()->GetPosition());
  // Both places are computed from the same spot, each without the other's result. If they were
  // alike, the two would step aside and stand in each other again.
  EXPECT_GT(glm::distance(placeAside(own()), placeAside(*namHere())), 15);
}

TEST_F(Meeting, theDriverSaysWhoStandsWhereOneWantsToWalk) {
  // Takes the answer as text, because the first walk is meant to fail and its message is examined.
  const auto walkTo = [](Vec3 to) {
    return driver().answer("walk " + std::to_string(to.x) + " " + std::to_string(to.z));
  };
  const Vec3 feet = namHere()->GetPosition(), eye = Main::gI().camera->object().position();
  // The line from the eye to a point 14 above his feet meets the ground behind him. By similar
  // triangles that is 14 / (eye.y - 14) of the distance further on: with the eye 84 high it is 14
  // / 70, a fifth.
  const Vec3 behind = feet + (feet - eye) * (14 / (eye.y - 14));  // one sees his hip before that ground
  const std::string answer = walkTo(behind);
  EXPECT_TRUE(answer.starts_with("error") && answer.find("mirel_" + std::to_string(nam.id)) != answer.npos)
      << answer;
  expect("key escape");  // his ring
  expect("frame 60");
  EXPECT_EQ(walkTo(own().GetPosition() + Vec3(-20, 0, 0)), "ok");
}

TEST_F(Meeting, whoChangesPlaceOnAWalkLooksWhereOthersSeeHimLook) {
  nam.join(maps::kWeddingGarden);
  expect("walk 285 -100");
  expect("step 20");
  // Makes sure that she is still walking when she changes place; otherwise the test would not
  // touch the case it is about.
  EXPECT_TRUE(own().isWaitMove);
  expect("go wedding1");
  arrive(maps::kWeddingGarden);
  // The fields have to be read in the order in which they were sent: the id, three shorts, a byte
  // and then the angle. The two reads without a result only move on to it.
  Message move = nam.wait(Cmd_Message::MOVE_PARK);
  EXPECT_EQ(move.r.ReadInt(), own().ID);
  move.r.ReadShort3();
  move.r.ReadSByte();
  // The angle that Nam was told. After 100 steps she has to look there on her own client too, or
  // the two would see her differently.
  const int seen = move.r.ReadShort();
  expect("step 100");
  EXPECT_EQ(own().GetAngle(), seen);
}

TEST_F(Meeting, noPortraitIsTakenOfWhoIsHiddenMeanwhile) {
  // Asks for the same picture each time, so two calls differ only by what has happened between
  // them.
  const auto portrait = [this] { return ProfileImageManager::gI().getProfileImage(nam.id, 0); };
  while (blinks(*namHere()->gameObj)) expect("frame 1");
  const ImagePtr coming = portrait();
  // He is hidden after the portrait was asked for and before the frame that could take it. Then
  // exactly one frame runs.
  Load::gI().ShowPlayers(false);
  loop().runFrame(true);
  EXPECT_NE(portrait(), coming) << "nobody is to be seen there";
  Load::gI().ShowPlayers(true);
}

TEST_F(Meeting, aLineStaysWhereItWasSaid) {
  expect("tap /Canvas/PanelGeneral/MainScr/Bot/BtnChat");
  expect("type See you at the beach");
  expect("submit");
  // Looks for a bubble that is active, because the list may also hold some that don't show.
  const auto isSeen = [] {
    return std::ranges::any_of(ChatPopups::gI().chatPopups,
                               [](auto& each) { return each->object().activeSelf(); });
  };
  waitFor("the bubble", isSeen);
  goTo(maps::kBeach);
  EXPECT_FALSE(isSeen());
}

TEST_F(Meeting, aPetStaysWithWhoeverComesFromACar) {
  goTo(maps::kStreet);
  standAt({245, 0, -275});
  own().SetActionCar(false, own().ID, 0, own().GetPosition(), 0);
  waitFor("the seat", [] { return own().isIncar; });
  expect("step 150");
  goTo(maps::kPark);
  // The pet is known before its model is there, so the test waits for gameObj before it asks for a
  // position.
  const Pet& pet = *PetManager::gI().mainPet(own(), PetManager::Kind::Pets);
  waitFor("the pet", [&] { return bool(pet.gameObj); });
  expect("step 100");
  EXPECT_LT(glm::distance(pet.GetPosition(), own().GetPosition()), 40);
}

TEST_F(Meeting, nobodyIsDrawnIntoWhatHeRefuses) {
  nam.global.sendPrivateSetting({false, false, false, true, false, false, true, false});
  nam.global.sendPing();
  // The hug is still offered in the grid. The refusal comes only after the choice, as a box, and
  // Lan must not be left in the middle of an action.
  doWithNam(kHug);
  expect("wait 5 popup=InfoPopup");
  EXPECT_EQ(popup(), "Nam doesn't want to be disturbed.");
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  expect("step 20");  // sooner it would be a double tap on what was chosen
  tap(*namHere());
  choose("MenuChar", kInvite);
  expect("wait 5 popup=InfoPopup");
  EXPECT_EQ(own().action, Base::STAND);
}

TEST_F(Meeting, anInvitationStandsOverTheHost) {
  nam.park.askToHome(own().ID, 0, 0);
  waitFor("the bubble", [] { return isOpen("Sub_Nam"); });
  // The two steps enclose the ten seconds: the bubble still stands after 480 and is gone after
  // 520.
  expect("step 480");
  EXPECT_TRUE(isOpen("Sub_Nam"));
  expect("step 40");
  EXPECT_FALSE(isOpen("Sub_Nam")) << "it goes after ten seconds";
  server->command("unanswered");

  nam.park.askToHome(own().ID, 0, 0);
  waitFor("the bubble", [] { return isOpen("Sub_Nam"); });
  expect("tap /Canvas/PanelWorld/Sub_Nam");
  expect("wait 10 screen=HouseScr");
}

TEST_F(Meeting, anInvitationHoldsWhenTheHostGoesAhead) {
  nam.park.askToHome(own().ID, 0, 0);
  waitFor("the bubble", [] { return isOpen("Sub_Nam"); });
  // When he leaves, the bubble has nobody to stand over. The invitation turns into a box, and
  // accepting it still leads to his house, not to hers.
  nam.park.doJoin(11, -1, {});
  expect("wait 10 popup=InfoPopup");
  EXPECT_TRUE(popup().starts_with("Nam")) << popup();
  tapOk();
  expect("wait 10 screen=HouseScr");
  EXPECT_EQ(HouseScr::gI().HouseOnwer, nam.id);
}

// A badge at the name is the same bubble.
TEST_F(Meeting, theBadgeAtANameStandsForTheBubble) {
  SubMenuChar& bubble = SubMenuChar::of(*namHere());
  // The bubble shows one thing at a time, and here goes from the quest to the request for
  // friendship and back. The first click answers the request, the second takes up the quest with
  // its action 7, and then nothing is left to show.
  bubble.addElementMenu({.type = SubMenuChar::TYPE_CAREER_QUEST, .idPlayerAction = nam.id, .idAction = 7});
  nam.park.requestAddFriend(own().ID);
  waitFor("the request", [&] { return bubble.curAction()->type == SubMenuChar::TYPE_ADD_FRIEND; });
  // The badge is made by hand and knows only the id of its player. Through that id its click has
  // to reach the bubble of the same person.
  auto& badge = Object::make("subMenu", namHere()->gameObj.get()).add<MySubMenu>();
  badge.player = nam.id;
  badge.click();
  nam.wait(Cmd_Message::ADD_FRIEND);
  ASSERT_TRUE(bubble.curAction()) << "the quest that was put aside is back";
  badge.click();
  waitFor("what it offers", [] { return own().action == 7; });
  EXPECT_FALSE(bubble.isShowMenu());
}

TEST_F(Meeting, peopleOfThePlaceHaveAMenuOfTheirOwn) {
  constexpr int32_t kGardener = 2'000'000'001;
  Canvas::gI().isAdminBuild = true;  // developers see what the server makes them do
  standAt(resident(kGardener).GetPosition() + Vec3(40, 0, 30));
  expect("step 200");
  tap(resident(kGardener));
  waitFor("the menu", [] { return isOpen("MenuNPC"); });
  // Chosen by caption, since the number of an entry depends on the order in which features added
  // it.
  choose("MenuNPC", "Flowers");
  tapOk();

  tap(resident(kGardener));
  waitFor("the menu", [] { return isOpen("MenuNPC"); });
  choose("MenuNPC", "High five");
  // Both figures have to do it: the action is read from the resident as well as from Lan.
  waitFor("a high five", [&] { return own().action == 122 && resident(kGardener).action == 122; });
  EXPECT_NEAR(glm::distance(own().GetPosition(), resident(kGardener).GetPosition()), 10, 2);
  waitFor("its end", [] { return own().action == Base::STAND; });
  // The trace goes to the chat with the admin. Its end names who acted with whom and how, so the
  // check covers the message the server sent and not only the movement.
  const auto traces = ChatScreen::gI().getPlayerChild(ChatScreen::ID_ADMIN);
  ASSERT_TRUE(traces);
  EXPECT_TRUE(traces->subText.ends_with("idFrom 2000000001 idTo " + std::to_string(own().ID) + " action 122"))
      << traces->subText;
}

// From so far away that nobody speaks by himself.
TEST_F(Meeting, whoHasNoMenuAnswersATapWithAWord) {
  constexpr int32_t kBalloonSeller = 2'000'000'302;
  standAt(resident(kBalloonSeller).GetPosition() + Vec3(0, 0, 110));
  expect("step 200");
  // Compares a running count, because a bubble that was there before would otherwise pass for the
  // answer.
  const int before = ChatPopups::gI().said;
  tap(resident(kBalloonSeller));
  waitFor("a word", [&] { return ChatPopups::gI().said > before; });
  EXPECT_FALSE(isOpen("MenuNPC") || isOpen("MenuChar"));
}

// Cut off, late or about somebody unknown.
TEST_F(Meeting, nothingComesOfWhatTheServerGetsWrong) {
  constexpr int32_t kGardener = 2'000'000'001, kNobody = 9;
  // Puts a message together from begin, the ids and end, and hands it straight to the client's
  // handler. Each id takes four bytes with the highest first: 9 becomes 0, 0, 0, 9, and
  // 2'000'000'001 becomes 119, 53, 148, 1.
  const auto receive = [](int8_t command, Bytes begin, std::initializer_list<int32_t> ids, Bytes end) {
    for (const int32_t id : ids)
      for (const int bits : {24, 16, 8, 0}) begin.push_back(uint8_t(id >> bits));
    begin.insert(begin.end(), end.begin(), end.end());
    Message message(command, std::move(begin));
    guarded("a message", [&] { GlobalMessageHandler::gI().onMessage(message); });
  };
  // The ring is opened first, so that the messages have something to spoil. None of them may close
  // it, open another menu or leave anybody waiting for an action.
  tap(*namHere());
  receive(Cmd_Message::ACTION_NPC, {}, {kGardener}, {1, 0, 1, 23, 36, 0, 1, 'X'});  // who isn't tapped
  receive(Cmd_Message::ACTION_NPC, {}, {nam.id}, {1, 0, 9, 23});
  receive(Cmd_Message::SUB_MENU_CHAR, {}, {nam.id}, {1, 4, 0});
  receive(Cmd_Message::SUB_MENU_CHAR, {}, {kNobody}, {1, 4, 0, 0, 0, 1, 0, 1, 0, 1, 0, 9, 0});
  receive(Cmd_Message::SET_INTERACT, {1}, {nam.id, kNobody}, {0, 0, 1});
  receive(Cmd_Message::NPC_INTERACT, {2}, {nam.id, kNobody}, {0, 121});
  expect("step 20");
  EXPECT_TRUE(isOpen("MenuChar")) << "the ring stays";
  EXPECT_FALSE(isOpen("MenuNPC") || isOpen("Sub_Nam"));
  EXPECT_EQ(namHere()->action, Base::STAND);
  EXPECT_FALSE(own().isWaitForAction || namHere()->isWaitForAction);
}

TEST_F(Meeting, whoSitsIsMetByATapOnTheLegs) {
  const int seat = seatNear(namHere()->GetPosition());
  const Vec3 place = Load::gI().getChairObj(seat)->getPosJoin(0);
  nam.park.setAction(seat, 0, 0, {place.x, place.z});
  waitFor("a seat", [this] { return namHere()->action == Base::SIT; });
  expect("step 100");
  const Object* knee = nullptr;
  // Goes through everything below the hip and keeps knee unchanged at other names, so it is still
  // null if there is no such part.
  namHere()->hipObj->visit([&](Object& each) { knee = each.name == "Left_Knee" ? &each : knee; });
  ASSERT_TRUE(knee);
  constexpr Vec3 kShin{0, -3, 0};
  // The shin, 3 below the knee, is projected to the screen and then turned into the coordinates
  // that a tap takes.
  const Vec2 pixel = pointerFromScreen(Vec2(Main::gI().camera->toScreen(knee->position() + kShin)));
  expect("tap " + std::to_string(int(pixel.x)) + " " + std::to_string(int(pixel.y)));
  expect("step 2");
  EXPECT_TRUE(isOpen("MenuChar"));
  // The tap must not pass through his legs to the seat: Lan would sit down there.
  EXPECT_EQ(own().IDChair, -1);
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
  // Goes to the seat nearest to the seller. The steps at the end let her settle before anything is
  // ordered.
  const auto sitDown = [&] {
    const int nearest = seatNear(resident(kSeller).GetPosition());
    const Vec3 place = Load::gI().getChairObj(nearest)->getPosJoin(0);
    ParkService::gI().setAction(nearest, 0, 0, {place.x, place.z});
    waitFor("a seat", [] { return own().action == Base::SIT; });
    expect("step 150");
  };
  sitDown();
  order();
  waitFor("the order", [] { return own().food.isOrderFood; });
  // Getting up cancels the order. The 500 steps after it leave the seller time enough to come, and
  // still nothing may be handed over.
  own().PrepairMove(own().GetPosition() + Vec3(0, 0, 30));  // too impatient
  waitFor("no order", [] { return !own().food.isOrderFood && own().action == Base::STAND; });
  expect("step 500");
  EXPECT_FALSE(holdsIt());

  sitDown();
  order();
  waitFor("ice cream", holdsIt);
  // What Lan holds is known to her own client. This waits for the message by which Nam learns of
  // it.
  waitFor("that others see it", [this] { return nam.wait(Cmd_Message::ORDER_FOOD).r.ReadSByte() == 4; });
  constexpr int kEats = 85;
  waitFor("the seller to go", [&] { return resident(kSeller).isWaitMove; });
  expect("step 50");
  EXPECT_EQ(own().action, kEats);
  constexpr int16_t kWave = 100;
  // A gesture interrupts the eating for a while. Afterwards the action has to be kEats again and
  // not simply sitting.
  own().doFeelingAction(kWave);
  waitFor("a gesture", [&] { return own().action == kWave; });
  waitFor("its end", [&] { return own().action != kWave; });
  EXPECT_EQ(own().action, kEats) << "it goes on eating";

  own().PrepairMove(own().GetPosition() + Vec3(0, 0, 30));
  expect("step 150");
  EXPECT_FALSE(holdsIt()) << "it stays at the seat";
}

// Another server says first that somebody will bring it.
TEST_F(Meeting, anOrderThatIsTakenOnStillComes) {
  constexpr int32_t kSeller = 2'000'000'002;
  constexpr int kOrder = 0, kIceCream = 522;
  Relay relay;
  relay.says[Cmd_Message::ORDER_FOOD] = [](BytesView data) {
    Relay::Said said{{Cmd_Message::ORDER_FOOD, data}};
    // Only the message that brings the food gets one put before it. Others with this command pass
    // unchanged, or they would be announced as well.
    if (data[0] != foodKinds::Bring) return said;
    myWriter taken;
    taken.writeByte(foodKinds::Deliver);
    taken.writeByte(1);
    taken.writeInt(0);
    taken.writeInt(own().ID);
    // Inserted at the front, so the client hears that the order is taken before it hears that the
    // food comes. It must not take the first for the end of the order.
    said.insert(said.begin(), {Cmd_Message::ORDER_FOOD, taken.getData()});
    return said;
  };
  const int seat = seatNear(resident(kSeller).GetPosition());
  const Vec3 place = Load::gI().getChairObj(seat)->getPosJoin(0);
  ParkService::gI().setAction(seat, 0, 0, {place.x, place.z});
  waitFor("a seat", [] { return own().action == Base::SIT; });
  GlobalService::gI().actionWithNPC(kSeller, 1, kOrder, 0, -1, -1);
  waitFor("ice cream", [] { return own().clothes.getSeriByID(kIceCream) != nullptr; });
}

TEST_F(Meeting, aPlayerCanServeInPlaceOfTheSeller) {
  constexpr int32_t kSeller = 2'000'000'002;
  constexpr int kHelp = 1, kOrder = 0;
  standAt(resident(kSeller).GetPosition() + Vec3(-20, 0, 20));
  expect("step 200");
  tap(resident(kSeller));
  waitFor("the menu", [] { return isOpen("MenuNPC"); });
  choose("MenuNPC", kHelp);
  tapOk();
  // Asserted, because without this state the order of a guest would not come to Lan and the waits
  // below would run out.
  ASSERT_TRUE(own().food.isFoodSer);

  const int seat = seatNear(own().GetPosition());
  const Vec3 place = Load::gI().getChairObj(seat)->getPosJoin(0);
  nam.park.setAction(seat, 0, 0, {place.x, place.z});
  waitFor("a seated guest", [this] { return namHere()->action == Base::SIT; });
  // He orders from the seller as anybody does. That Lan serves shows only in where the order
  // arrives: in a bubble over him on her client.
  nam.global.actionWithNPC(kSeller, 1, kOrder, 0, -1, -1);
  waitFor("his order", [] { return isOpen("Sub_Nam"); });
  expect("step 100");
  expect("tap /Canvas/PanelWorld/Sub_Nam");
  waitFor("ice cream", [this] { return namHere()->clothes.getSeriByID(522) != nullptr; });
}

TEST_F(Meeting, whoEatsIceCreamOnASeatCanServeFromThere) {
  constexpr int32_t kSeller = 2'000'000'002;
  constexpr int kHelp = 1, kOrder = 0, kIceCream = 522;
  const auto holdsIt = [](const Mirel& who) { return who.clothes.getSeriByID(kIceCream) != nullptr; };
  // Both will sit on this seat, Lan on place 0 and Nam on place 1, so she has to get up from
  // beside her guest to serve him.
  const int seat = seatNear(resident(kSeller).GetPosition());
  const Vec3 place = Load::gI().getChairObj(seat)->getPosJoin(0);
  ParkService::gI().setAction(seat, 0, 0, {place.x, place.z});
  waitFor("a seat", [] { return own().action == Base::SIT; });
  GlobalService::gI().actionWithNPC(kSeller, 1, kOrder, 0, -1, -1);
  waitFor("ice cream", [&] { return holdsIt(own()); });
  GlobalService::gI().actionWithNPC(kSeller, 1, kHelp, 0, -1, -1);
  tapOk();
  nam.park.setAction(seat, 1, 0, {place.x, place.z});
  waitFor("a seated guest", [this] { return namHere()->action == Base::SIT; });
  nam.global.actionWithNPC(kSeller, 1, kOrder, 0, -1, -1);
  waitFor("his order", [] { return isOpen("Sub_Nam"); });
  expect("step 100");
  expect("tap /Canvas/PanelWorld/Sub_Nam");
  // Serving takes her from the seat, and what she was eating goes with it. Checked before his ice
  // cream, since she has to get up first.
  waitFor("that she gets up", [] { return !own().isSitOnSomeThing(); });
  waitFor("his ice cream", [&] { return holdsIt(*namHere()); });
  EXPECT_FALSE(holdsIt(own())) << "she has put her own away";
}

// On a garden seat only what suits it.
TEST_F(Meeting, whoSitsIsOfferedWhatSuitsTheSeat) {
  // Computes the offer anew at each call, so it follows changes of seat and gender.
  const auto offers = [this](int16_t id) {
    const auto offered = actionsWith(own(), *namHere(), OwnActions::gI().getListMyAction());
    return std::ranges::count(offered, id, &MyActionInfo::IDAction) > 0;
  };
  constexpr int16_t kMassage = 125, kKiss = 129;
  int seat = 0;
  while (Load::gI().getChairObj(seat)->gameObj->tag != "chairForward") ++seat;
  const Vec3 place = Load::gI().getChairObj(seat)->getPosJoin(1);
  nam.park.setAction(seat, 1, 0, {place.x, place.z});
  waitFor("a seated Nam", [this] { return namHere()->action == Base::SIT; });
  // Only Lan's gender changes between the checks, so the difference in the offer can come from
  // nothing else.
  own().gender = Base::GIRL;
  EXPECT_TRUE(offers(kMassage) && offers(kKiss));
  EXPECT_FALSE(offers(kHug) || offers(kCarry));
  own().gender = Base::BOY;
  EXPECT_FALSE(offers(kMassage)) << "it is made for a boy and a girl";
}

// A place to stand at, in place of a seat.
TEST_F(Meeting, oneWalksToAPointAndActsThere) {
  constexpr int kPoint = 100, kWave = 100;
  // For this point the arguments mean something else than for a seat: the second is the action and
  // the third the angle to look at, as the checks below show.
  nam.park.setAction(kPoint, kWave, 90, {330, -60});
  waitFor("a wave", [this] { return namHere()->action == kWave; });
  EXPECT_LT(glm::distance(namHere()->GetPosition(), Vec3(330, namHere()->GetPosition().y, -60)), 2);
  EXPECT_NEAR(namHere()->GetAngle(), 90, 2);
}

TEST_F(Meeting, everyButtonCanBeReachedAtTheEdges) {
  for (const Vec2 size : {Vec2(1920, 1080), Vec2(1024, 768)}) {
    window().resize(int(size.x), int(size.y));
    expect("step 20");
    // Parts of the window, so that they fit both sizes: 0.03 and 0.1 are the pixel 57.6, 108 in a
    // window of 1920 by 1080.
    for (const Vec2 corner :
         {Vec2(0.03f, 0.1f), Vec2(0.97f, 0.1f), Vec2(0.03f, 0.9f), Vec2(0.97f, 0.9f), Vec2(0.8f, 0.5f)}) {
      Object& hip = *namHere()->hipObj;
      const Vec3 before = hip.position();
      // Moves his hip to the point that appears at this corner, 200 away from the camera. The ring
      // is laid out around him, so this forces it to the edge without moving the camera.
      hip.setPosition(Main::gI().camera->toWorld(Vec3(size * corner, 200)));
      MenuChar::gI().startAt(*namHere());
      choose("MenuChar", kTogether);
      MenuChar::gI().setInfoListAction();
      EXPECT_TRUE(isOpen("MenuChar/ListAction"));
      const Rect& grid = *scene().find("/Canvas/PanelWorld/MenuChar/ListAction")->rect();
      EXPECT_FALSE(grid.onScreen().contains(size * corner))
          << "it covers him at " << corner.x << " " << corner.y;
      // Looks at the buttons of the ring and the cells of the grid alike. placeToTouch throws for
      // one that can't be reached, and the message names the button and the corner.
      for (const char* const path : {"/Fan", "/ListAction/ScrollView/Content"})
        for (const auto& each : scene().find("/Canvas/PanelWorld/MenuChar" + std::string(path))->children())
          EXPECT_NO_THROW(placeToTouch(*each)) << each->path() << " at " << corner.x << " " << corner.y;
      // Put back after each corner, so that the next one starts from his real place and with a
      // closed menu.
      hip.setPosition(before);
      MenuChar::gI().close();
    }
  }
}

TEST_F(Meeting, theHandShowsWhatOneCanDo) {
  constexpr int16_t kWave = 100, kRobot = 115;
  const std::string hud = "/Canvas/PanelGeneral/MainScr/MenuRight/",
                    cells = hud + "MenuEmoji/Bg/ScrollView/Content";
  server->command("action 115 3");
  waitFor("a present", [] { return OwnActions::gI().getMyAction(kRobot) != nullptr; });
  // Opens the hand and returns the name of the cell with this action, or an empty string if there
  // is none. Cells without an action are passed over.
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
  // The present holds three uses, and the label counts them down from 3 to 1.
  for (const char* const left : {"3", "2", "1"}) {
    const std::string robot = press(kRobot);
    ASSERT_NE(robot, "");
    EXPECT_EQ(expect("text " + cells + "/" + robot + "/Circle/Text"), left);
    expect("tap " + cells + "/" + robot);
    waitFor("its use", [&] {
      // After the last use the action is gone from the list. Null is read as "0", which differs
      // from "1", so the wait ends then too.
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
  // Both have to be clear: a menu that is out of sight but still current would go on taking taps.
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
  // The walk has to start at once. If the ring were still open in some way, this tap would only
  // close it.
  waitFor("a walk at the first tap", [&] { return glm::distance(own().GetPosition(), goal) < 3; });
  EXPECT_FALSE(Canvas::gI().currentMenu);

  tap(*namHere());
  dropConnection();
  EXPECT_FALSE(isOpen("MenuChar") || Canvas::gI().currentMenu);
}

TEST_F(Meeting, peopleDressBehindTheLoadingView) {
  // The loading view stays up during the whole test. Hoa's clothes have to be finished behind it,
  // and the last line makes sure that it was not closed on the way.
  MsgPopup::gI().startLoading();
  Bot hoa("Hoa");
  hoa.enter(server->gamePort());
  hoa.join(13, {300, 0, -60});
  waitFor("her", [&] { return Load::gI().getMirel(hoa.id); });
  waitFor("her clothes", [&] { return Load::gI().getMirel(hoa.id)->body.finishLoading(); });
  EXPECT_EQ(driver().state("popup"), "MsgPopup");
}

TEST_F(Meeting, headsAreTappedAsBodiesAre) {
  // A point 9 above the middle of the head, where a tap area made for the body alone would be
  // missed.
  const Vec3 brow = namHere()->headObj->position() + Vec3(0, 9, 0);  // more of the head is above than below
  const Vec2 pixel = pointerFromScreen(Vec2(Main::gI().camera->toScreen(brow)));
  expect("tap " + std::to_string(int(pixel.x)) + " " + std::to_string(int(pixel.y)));
  expect("step 2");
  EXPECT_TRUE(isOpen("MenuChar"));
}

TEST_F(Meeting, aPrivateLineBeginsAtTheRing) {
  tap(*namHere());
  choose("MenuChar", kChat);
  expect("wait 5 screen=ChatScreen");
}

// A fixture of its own, because this test begins at home, without the park and without Nam.
struct ANewHome : Play {};

TEST_F(ANewHome, hasARadioThatTellsTheNews) {
  constexpr int kRadio = 45;
  create("Lan");
  const auto& things = HouseScr::gI().listItem;
  // Searches by the kind of the thing, not by its position in the list. It is asserted before the
  // iterator is used.
  const auto radio = std::ranges::find(things, kRadio, [](const auto& each) { return each->IDInfo; });
  ASSERT_NE(radio, things.end());
  // The thing is in the list before its model is. Its position and its name in the scene can be
  // used only after that.
  waitFor("its model", [&] { return (*radio)->obj && !(*radio)->isLoading(); });
  standAt((*radio)->obj->position() + Vec3(-20, 0, 20));
  expect("step 150");
  expect("tap3d /HouseItems/" + (*radio)->obj->name);
  waitFor("its menu", [] { return Canvas::gI().currentMenu == &MenuNPC::gI(); });
  expect("tap /Canvas/PanelWorld/MenuNPC/Fan/Action: 0");
  expect("wait 5 dialog=CustomInfoTabPopup");
}

}  // namespace
