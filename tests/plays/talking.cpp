/*
 * Plays chatting from both ends. What others say is packed into message bytes and handed straight
 * to the client's message handler, so its effect on bubbles, conversations and unread counts can
 * be checked right after the call. What the player types goes the real way, through taps, keys and
 * the server, and is looked for in the server's log, which takes waiting. The fixture is itself
 * the place in which speakers are looked up, and the tests share the client's singletons, which it
 * ends after each of them.
 */
#include "client/characters/Place.h"
#include "client/chat/ChatPopup2.h"
#include "client/chat/ChatScreen.h"
#include "client/chat/ChatTextField.h"
#include "client/chat/NotifyManager.h"
#include "client/chat/PublicChat.h"
#include "client/data/tables/EmotionTable.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/sky/GyroCamera.h"
#include "client/sky/VRcam.h"
#include "client/social/ClanScr.h"
#include "client/texts/clans.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/GameScr.h"
#include "engine/device/Gyroscope.h"
#include "engine/files/Preferences.h"
#include "engine/render/Camera.h"
#include "engine/ui/Group.h"
#include "engine/ui/Input.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Rect.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

// The paths build on each other within one declaration, which initialises them from left to right,
// so kChat has to stand before kList and kInbox.
const std::string kHud = "/Canvas/PanelGeneral/MainScr", kChat = "/Canvas/PanelOut/ChatScr",
                  kList = kChat + "/PanelSafe/ScrollView/Content",
                  kInbox = kChat + "/PanelSafe/Inbox/Content";

// A place with another player, who says what the server would pass on.
struct Talking : Play, Place {
  // A bare screen that borrows the main screen's object from the Hud and turns on the left menu,
  // the chat tab and the bubbles, so that the tests needn't load a real room.
  struct World : MyScreen {
    World() {
      objScreen = Hud::gI().objMainScr;
      isEnableMenuLeft = isEnableChatTab = showsBubbles = true;
    }
  };
  std::unique_ptr<World> world = std::make_unique<World>();
  std::unique_ptr<Mirel> nam = std::make_unique<Mirel>(8, "Nam");

  Talking() {
    // Both bases have an enter. The using declaration below makes the plain name mean the one of
    // Play, while the place has to be named in full.
    enter();
    Place::enter(this);
    Mirel::makeOwn(7, "Lan");
    receive(Cmd_Message::EMOTION_TAB, {0, 5, 0, 1, 0, 2, 0, 3, 0, 4, 0, 5, 0, 0}, {});
    world->show();
    MsgPopup::gI().endNoWait();
    nam->hipObj = Object::make("hip");
    expect("frame 2");
  }
  ~Talking() override {
    // The place is taken back before Nam is destroyed, so that no lookup can return a freed
    // player. The world is a member and therefore outlives endSingles().
    Place::enter(nullptr);
    nam.reset();
    endSingles();
  }
  // Whoever isn't number 8 is unknown here. Lines written by 21 or 22 thus come from people who
  // aren't in the place.
  Mirel* findPlayer(int32_t id) override { return id == 8 ? nam.get() : nullptr; }
  using Play::enter;

  // The bytes, then each text behind its length, then the kind if there is one.
  static void receive(int8_t command, Bytes payload, std::initializer_list<std::string> texts,
                      int kind = -1) {
    // The length takes two bytes, the high one first, and counts bytes, not letters: 30'000
    // becomes 0x75 0x30, and a "à" counts as two. A text may have at most 65'535 bytes, or its
    // length is cut and the rest is misread.
    for (auto& text : texts) {
      payload.insert(payload.end(), {uint8_t(text.size() >> 8), uint8_t(text.size())});
      payload.insert(payload.end(), text.begin(), text.end());
    }
    // A negative kind adds no byte. Lines said in the park go without one, and those to a player
    // end with it.
    if (kind >= 0) payload.push_back(uint8_t(kind));
    Message message(command, std::move(payload));
    GlobalMessageHandler::gI().onMessage(message);
  }
  // The first four bytes are the speaker's number, 8 for Nam, whom findPlayer() then returns.
  static void says(const std::string& line) { receive(Cmd_Message::CHAT_PARK, {0, 0, 0, 8}, {"", line}); }
  static void writes(int32_t player, const std::string& name, const std::string& line, int kind = 0) {
    // Two of the number's four bytes are fixed at zero, so a player's number has to fit into 16
    // bits.
    receive(Cmd_Message::CHAT_TO_PLAYER, {0, 0, uint8_t(player >> 8), uint8_t(player)}, {name, "", line},
            kind);
  }
  // Names in the order of the list, each followed by a space. The expected texts therefore end
  // with one, and an empty inbox gives an empty text.
  static std::string inbox() {
    std::string all;
    for (auto& each : ChatScreen::gI().listChildPlayer) all += each->name + " ";
    return all;
  }
};

TEST_F(Talking, aLineIsTypedSentAndSeen) {
  expect("tap " + kHud + "/Bot/BtnChat");
  // The log shows what becomes of it on the way: the tags are dropped and the smiley turns into
  // its key, [e0].
  expect("type Chào <b>cả</b> nhà? :)");
  expect("submit");
  waitFor("the line",
          [this] { return server->command("log 30").find("Chào cả nhà? [e0]") != std::string::npos; });
  EXPECT_FALSE(ChatTextField::gI().isShow());

  // Leaving the line sends nothing.
  expect("tap " + kHud + "/Bot/BtnChat");
  expect("type lost");
  expect("tap 960 300");
  EXPECT_FALSE(ChatTextField::gI().isShow());
  // A line sent by mistake would need time to reach the log, so some steps pass before its absence
  // means anything.
  expect("step 20");
  EXPECT_EQ(server->command("log 30").find("lost"), std::string::npos);
}

TEST_F(Talking, aKeyOpensTheLine) {
  expect("key c");
  expect("step 2");
  // The c is missing on purpose. The key that opened the line has to be its first letter as well,
  // which makes "chào!" of the two.
  expect("type hào!");
  expect("submit");
  waitFor("the line", [this] { return server->command("log 30").find("chào!") != std::string::npos; });
  expect("step 2");
  EXPECT_FALSE(ChatTextField::gI().isShow());
  expect("key enter");
  expect("step 30");
  ASSERT_TRUE(ChatTextField::gI().isShow());
  EXPECT_GE(ChatTextField::gI().objBase->find("Bg")->rect()->onScreen().min.y, 0) << "where it is seen";
  ChatTextField::gI().close();
  expect("frame 2");

  // On a slow device many letters come in one frame.
  input().key(Key::B, false, true);
  for (const Key each : {Key::A, Key::N, Key::J, Key::Space, Key::A}) input().key(each);
  expect("frame 2");
  EXPECT_EQ(ChatTextField::gI().inputChat->text(), "Banj a");
}

TEST_F(Talking, noticesWaitForAPlaceWhereTheyAreReadAndComeOneByOne) {
  auto& notices = NotifyManager::listInfoSV();
  ChatScreen::gI().start();
  notices = {"Rain tonight", "Bring a hat", "And boots"};
  // The chat screen is open, so five frames take nothing from the queue. With GameScr in front
  // each frame takes one, which leaves 2, 1 and 0, and the texts end up in the admin's
  // conversation in their old order.
  expect("frame 5");
  EXPECT_EQ(notices.size(), 3);
  GameScr::gI().SetCurrent();
  for (const size_t left : {2, 1, 0}) {
    expect("frame 1");
    EXPECT_EQ(notices.size(), left);
  }
  const auto& lines = ChatScreen::gI().getPlayerChild(ChatScreen::ID_ADMIN)->listTextContent;
  ASSERT_EQ(lines.size(), 3);
  EXPECT_EQ(lines[0].content, "Rain tonight");
  EXPECT_EQ(lines[2].content, "And boots");
}

TEST_F(Talking, theBackKeyClosesTheLineAndThenTheLists) {
  const auto goBack = [this] {
    expect("key escape");
    expect("step 2");
  };
  // The line opens with the keyboard up, so it takes two presses: one for the keyboard and one for
  // the line itself.
  ChatTextField::gI().showTF();
  goBack();  // the keyboard
  goBack();
  EXPECT_FALSE(ChatTextField::gI().isShow());
  ChatScreen::gI().start();
  goBack();
  EXPECT_TRUE(world->IsCurrent());
  EXPECT_EQ(driver().state("popup"), "none");
}

TEST_F(Talking, linesOfOthersStandOverThemAndInTheLists) {
  says("   ");
  EXPECT_EQ(inbox(), "");
  says("<size=900>hi</size> [e0]");
  // The bubbles are a fixed set that is switched on and off and used again, so this reference
  // stays good to the end of the test, whatever line the bubble shows by then.
  const auto& bubble = ChatPopups::gI().chatPopups[0];
  EXPECT_TRUE(bubble->object().activeSelf());
  EXPECT_EQ(expect("active /Canvas/PanelWorld/MenuChat"), "true");
  EXPECT_EQ(inbox(), "General ");
  EXPECT_EQ(Hud::gI().numMess, 0);
  EXPECT_LE(bubble->object().rect()->width(), 200);

  // No more than ten at once, and all of them end.
  for (int i = 0; i < 12; ++i) says(std::string(30'000, 'w'));
  for (auto& each : ChatPopups::gI().chatPopups) EXPECT_TRUE(each->object().activeSelf());
  expect("step 1100");
  for (auto& each : ChatPopups::gI().chatPopups) EXPECT_FALSE(each->object().activeSelf());
  EXPECT_EQ(expect("active /Canvas/PanelWorld/MenuChat"), "false");

  expect("open QuestSrc");
  says("Are you there?");
  EXPECT_EQ(expect("active /Canvas/PanelWorld/MenuChat/ChatInfo"), "false");
  expect("key escape");
  expect("frame 2");
  EXPECT_EQ(expect("active /Canvas/PanelWorld/MenuChat/ChatInfo"), "true") << "it waits for who comes back";

  ChatTextField::gI().showTF();
  expect("frame 30");
  const auto area = [](const std::string& path) { return scene().find(path)->rect()->onScreen(); };
  // Screen positions grow upwards here, so the bubbles are above the field when their lower edge
  // is no lower than its upper one.
  EXPECT_GE(area("/Canvas/PanelWorld/MenuChat").min.y, area("/Canvas/PanelPopup/ChatTextField/Bg").max.y)
      << "it is read while one answers";
  ChatTextField::gI().close();

  says("hi");
  ChatScreen::gI().start();
  // The time of a bubble has to run on while the chat screen hides it, or old lines would be shown
  // again on the way back.
  expect("step 1100");
  expect("key escape");
  expect("step 5");
  EXPECT_FALSE(bubble->object().activeSelf()) << "it was said long ago";
}

// The oldest ones go when there is no more room.
TEST_F(Talking, linesOverSomebodyStayInThePictureAndApart) {
  Object& camera = Main::gI().camera->object();
  // The camera stands in front of the origin and is turned by 180 degrees to look back at it,
  // where the speaker is.
  camera.setPosition({0, 30, 180});
  camera.setEuler({0, 180, 0});
  for (int i = 0; i < 7; ++i) {
    says("Come along, we ride on the carousel!");
    expect("step 10");
  }
  expect("step 60");
  std::vector<Area> seen;
  for (auto& each : ChatPopups::gI().chatPopups)
    if (each->object().activeSelf()) seen.push_back(each->bubble->rect()->onScreen());
  // With a single bubble left the comparison of pairs below would pass without having compared
  // anything.
  EXPECT_GT(seen.size(), 1u);
  for (size_t i = 0; i < seen.size(); ++i) {
    EXPECT_LT(seen[i].max.y, float(window().height()));
    for (size_t j = 0; j < i; ++j) EXPECT_FALSE(seen[i].overlaps(seen[j]));
  }

  // All of a line can be read, also when its speaker stands at the edge.
  Object& speaker = *nam->hipObj;
  const auto seenAt = [&](Vec3 place) { return Vec2(Main::gI().camera->toScreen(place)); };
  const auto lineOver = [&](Vec2 wanted) {
    const Vec3 place = speaker.position();
    // The pixels covered by one unit to the right and one up, with which a distance on the screen
    // is turned into one in the world. The camera looks backwards, so the horizontal value is
    // negative: at -5 pixels a unit, a place 100 pixels further right is reached by moving -20.
    const Vec2 unit = seenAt(place + kRight + kUp) - seenAt(place);
    speaker.setPosition(place + Vec3((wanted - seenAt(place)) / unit, 0));
    says("Come along, we ride on the carousel!");
    expect("step 60");
    // The newest line is the one with the highest time. Hidden bubbles count as 0, so that
    // whatever time they still hold can't win.
    const auto& newest = *std::ranges::max_element(ChatPopups::gI().chatPopups, {}, [](auto& each) {
      return each->object().activeSelf() ? each->time : 0;
    });
    return newest->bubble->rect()->onScreen();
  };
  const float high = seenAt(speaker.position()).y;
  Area line;
  for (const float wanted : {30.f, float(window().width()) - 30}) {
    line = lineOver({wanted, high});
    EXPECT_GE(line.min.x, 0);
    EXPECT_LE(line.max.x, float(window().width()));
  }

  // A line keeps its distance from its speaker, so the speaker is moved by as much as the line
  // should move. With the speaker at 400 and the line at 500, an area centred on 300 needs the
  // speaker at 200. The old centre is copied here, because the variable is overwritten by the next
  // line.
  const auto heightFor = [&, before = line.center().y](const Area& area) {
    return high + area.center().y - before;
  };
  Object& side = *scene().find(kHud + "/MenuRight");
  side.setActive(true);
  const Area button = side.find("BtnEmoji")->rect()->onScreen();
  line = lineOver({float(window().width()) - 30, heightFor(button)});
  EXPECT_LE(line.max.x, button.min.x);
  EXPECT_TRUE(line.min.y < button.max.y && line.max.y > button.min.y) << "it has to stand beside it";

  // Nor does an open menu cut it.
  expect("tap " + kHud + "/MenuLeft/BtnLeft");
  expect("step 30");
  const Area menu = scene().find(kHud + "/MenuLeft/PanelLeft/Bg")->rect()->onScreen();
  // The speaker stands 30 pixels beside the menu, so a line centred over him would reach into it
  // and has to be pushed aside.
  line = lineOver({menu.max.x + 30, heightFor(menu)});
  EXPECT_GE(line.min.x, menu.max.x);
  EXPECT_TRUE(line.min.y < menu.max.y && line.max.y > menu.min.y) << "it has to stand beside the menu";
}

// People of a place go on while others chat beside them, and wait only where their line would cover another.
TEST_F(Talking, linesOfTheirOwnCoverNobodyElses) {
  Object& camera = Main::gI().camera->object();
  camera.setPosition({0, 30, 180});
  camera.setEuler({0, 180, 0});
  nam->tag.setAutoChat({"Roses!"}, 3, 3);
  Mirel lan(9, "Minh");
  lan.hipObj = Object::make("hip");
  const auto speaksWhileOthersAreAt = [&](float aside) {
    lan.hipObj->setPosition({aside, 0, 0});
    int times = 0;
    bool was = true;
    for (int second = 0; second < 20; ++second) {
      // Minh speaks anew every 50 steps, so that his bubble is there throughout.
      lan.tag.ChatPopup(3, "And then?");
      for (int step = 0; step < 50; ++step) {
        nam->tag.AutoChat();
        expect("step 1");
        const bool speaks = std::ranges::any_of(ChatPopups::gI().chatPopups, [](auto& each) {
          return each->object().activeSelf() && each->text->text() == "Roses!" && each->time > 0;
        });
        // Counts the moments at which the line appears, not the steps for which it stands. Since
        // it starts as if the line were there, one left over from the round before isn't counted.
        times += speaks && !was;
        was = speaks;
      }
    }
    return times;
  };
  EXPECT_GE(speaksWhileOthersAreAt(60), 3);
  // Here Minh stands exactly where Nam does, so any line of Nam's would cover his, and Nam has to
  // stay silent for the whole time.
  EXPECT_EQ(speaksWhileOthersAreAt(0), 0);
}

TEST_F(Talking, conversationsAreKeptApartByTheirIds) {
  says("hello");
  writes(21, "Admin", "I am not");
  writes(22, "Rosa", "hi");
  ChatScreen::gI().addPlayer(ChatScreen::ID_ADMIN, "admin", "Welcome!", false, 0);
  server->command("clan Rosa to all of us");
  waitFor("the clan's line", [] { return ChatScreen::gI().getPlayerChild(ChatScreen::ID_CLAN) != nullptr; });
  // General, the real admin and the clan stand on top, and players follow with the latest first:
  // Rosa, then the player who calls himself Admin. When he writes again he passes Rosa and gets
  // index 3, right after the fixed three, and his line must not land with the real admin.
  EXPECT_EQ(inbox(), "General Admin " + MyTT::fam + " Rosa Admin ");
  writes(21, "Admin", "again");
  EXPECT_EQ(ChatScreen::gI().listChildPlayer[3]->IDPlayer, 21);
  EXPECT_EQ(ChatScreen::gI().getPlayerChild(ChatScreen::ID_ADMIN)->listTextContent.size(), 1u);
  EXPECT_EQ(ChatScreen::gI().getPlayerChild(ChatScreen::ID_CLAN)->listTextContent[0].content,
            "Rosa: to all of us");
}

TEST_F(Talking, theFirstLineOfAnOpenTabIsRead) {
  ChatScreen::gI().start();
  expect("tap " + kChat + "/Top/ScrollView/Content/BtnTab_0");
  expect("step 1");
  EXPECT_EQ(expect("active " + kChat + "/PanelSafe/Empty"), "true");
  ChatScreen::gI().addPlayer(ChatScreen::ID_ADMIN, "", "Welcome!", false, 0);
  expect("step 1");
  EXPECT_EQ(expect("active " + kChat + "/PanelSafe/Empty"), "false");
  EXPECT_EQ(expect("text " + kList + "/Chat item: 0/Bg/TextMesh"), "Welcome!");
  EXPECT_EQ(Hud::gI().numMess, 0);
}

TEST_F(Talking, unreadLinesAreCountedUntilTheyAreRead) {
  // Rosa is a real client of the server this time, because she is answered below and the server
  // has to know the number.
  Bot rosa("Rosa");
  rosa.enter(server->gamePort());
  for (int i = 0; i < 130; ++i) writes(rosa.id, "Rosa", "line " + std::to_string(i));
  EXPECT_EQ(expect("text " + kHud + "/Top/MenuHouseScr/BtnMess/ImgNoti/Text"), "130");
  EXPECT_EQ(ChatScreen::gI().listChildPlayer[0]->listTextContent.size(), 50u);
  expect("tap " + kHud + "/Top/MenuHouseScr/BtnMess");
  expect("tap " + kInbox + "/Row 0");
  EXPECT_EQ(Hud::gI().numMess, 0);
  EXPECT_EQ(expect("text " + kList + "/Chat item: 49/Bg/TextMesh"), "line 129");
  writes(rosa.id, "Rosa", "seen at once");
  EXPECT_EQ(Hud::gI().numMess, 0);
  EXPECT_EQ(expect("text " + kList + "/Chat item: 49/Bg/TextMesh"), "seen at once");
  EXPECT_EQ(expect("text " + kList + "/Chat item: 0/Bg/TextMesh"), "line 81");
  EXPECT_EQ(expect("exists " + kList + "/Chat item: 50"), "false");

  expect("tap " + kChat + "/Bot/InputField");
  expect("type Tạm biệt");
  expect("submit");
  waitFor("the line", [this] { return server->command("log 30").find("Tạm biệt") != std::string::npos; });
  EXPECT_TRUE(ChatScreen::gI().chatPlayer->listTextContent.back().isOwner);

  // The next one needs no tap, also after one has looked at something else.
  expect("type Mai gặp nhé");
  expect("submit");
  expect("tap " + kList + "/Chat item: 49/Bg");
  // The tap on a line took the focus away. The two keys have to bring it back and still count as
  // letters, so that the log shows "hi Rosa".
  for (const Key each : {Key::H, Key::I}) input().key(each);
  expect("frame 2");
  expect("type  Rosa");
  expect("submit");
  waitFor("both", [this] {
    const std::string log = server->command("log 30");
    return log.find("Mai gặp nhé") != std::string::npos && log.find("hi Rosa") != std::string::npos;
  });

  // Back to the list, where it is deleted, and to the world.
  expect("tap " + kChat + "/Top/BtnBack");
  expect("tap " + kInbox + "/Row 0/BtnDelete");
  EXPECT_EQ(inbox(), "");
  expect("tap " + kChat + "/Top/BtnBack");
  EXPECT_TRUE(world->IsCurrent());
}

TEST_F(Talking, aDoubleTapDeletesOneConversation) {
  for (int i = 0; i < 3; ++i) writes(22 + i, "Rosa", "hello");
  expect("tap " + kHud + "/Top/MenuHouseScr/BtnMess");
  const std::string bin = kInbox + "/Row 0/BtnDelete";
  // After the first tap the next conversation moves up under the finger, and the second tap must
  // not delete it too. Of three, two are left. A tap 30 frames later counts again.
  tapFast(bin);
  EXPECT_EQ(ChatScreen::gI().listChildPlayer.size(), 2u);
  expect("frame 30");
  expect("tap " + bin);
  EXPECT_EQ(ChatScreen::gI().listChildPlayer.size(), 1u);
}

TEST_F(Talking, linesThatComeMeanwhileTakeNoOtherConversationAway) {
  for (int i = 0; i < 3; ++i) writes(22 + i, std::array{"Anna", "Bert", "Carl"}[size_t(i)], "hello");
  expect("tap " + kHud + "/Top/MenuHouseScr/BtnMess");
  // The latest comes first, so the rows are Carl, Bert and Anna. When Anna writes during the press
  // she moves to the top and Carl slides under the finger. The release then deletes neither him
  // nor Bert.
  const std::string bin = kInbox + "/Row 1/BtnDelete";
  expect("wait 5 active " + bin);
  // While the finger is on Bert's.
  const Vec2 pixel = placeToTouch(*scene().find(bin));
  const auto finger = [&](const std::string& does) {
    // The scene counts pixels from the bottom and the command counts them from the top, so the
    // height is turned over.
    expect(does + " 1 " + std::to_string(pixel.x) + " " + std::to_string(screenSize().y - pixel.y));
    expect("frame 3");
  };
  finger("press");
  writes(22, "Anna", "hello?");
  finger("release");
  EXPECT_EQ(inbox(), "Anna Carl Bert ");

  // While something else covers the list.
  world->SetCurrent();
  writes(23, "Bert", "hello?");
  ChatScreen::gI().SetCurrent();
  expect("frame 30");
  EXPECT_NE(expect("text " + kInbox + "/Row 0/Text").find("Bert"), std::string::npos);
  expect("tap " + kInbox + "/Row 0/BtnDelete");
  EXPECT_EQ(inbox(), "Anna Carl ");

  // And while it covers one of them, whose lines are read then.
  ChatScreen::gI().openDetailTabByIDPlayer(22);
  world->SetCurrent();
  writes(22, "Anna", "Are you there?");
  ChatScreen::gI().SetCurrent();
  expect("frame 2");
  // Her three lines are "hello", "hello?" and the one that came while the conversation was
  // covered. Coming back has to show that one and clear its count.
  EXPECT_EQ(scene().find(kList)->children().size(), 3u);
  EXPECT_EQ(ChatScreen::gI().getPlayerChild(22)->numMess, 0);
}

TEST_F(Talking, aSearchForAFriendLeadsToAStickerForThem) {
  receive(Cmd_Message::SEARCH_FRIEND, {0, 0, 0, 22}, {"Rosa"});
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  expect("frame 2");
  EXPECT_EQ(ChatScreen::gI().chatPlayer->IDPlayer, 22);
  expect("tap " + kChat + "/Bot/BtnIcon");
  const std::string picker = "/Canvas/PanelPopup/EmotionPopup/Bg/";
  // Pictures in two tabs, stickers, and the buzzes on one.
  expect("tap " + picker + "ScrollViewTab/Content/BtnTab_3");
  EXPECT_EQ(scene().find(picker + "ScrollViewEmotion/Content")->children().size(), 2u);
  expect("tap " + picker + "ScrollViewTab/Content/BtnTab_2");
  expect("tap " + picker + "ScrollViewEmotion/Content/Item: 2");
  EXPECT_TRUE(ChatScreen::gI().chatPlayer->listTextContent.back().sticker);
  waitFor("the sticker", [this] { return server->command("log 30").find("[e102]") != std::string::npos; });
}

TEST_F(Talking, aStickerIsInTheLineNotInTheNameAndGoesToTheClanToo) {
  writes(22, "[e102]", "hi");
  EXPECT_FALSE(ChatScreen::gI().listChildPlayer[0]->listTextContent[0].sticker);
  constexpr int kSunflowers = 1, kJoin = 5;
  GlobalService::gI().requestClan(kJoin, 0, kSunflowers, 0);
  waitFor("a clan", [] { return Canvas::gI().mirel->idClan == kSunflowers; });
  server->command("clan Rosa to all of us");
  waitFor("the clan's line", [] { return ChatScreen::gI().getPlayerChild(ChatScreen::ID_CLAN) != nullptr; });
  ChatScreen::gI().start();
  ChatScreen::gI().openDetailTabByIDPlayer(ChatScreen::ID_CLAN);
  // Lines carry the key of an emotion, but sending takes its DeviceKey, so the one is looked up by
  // the other.
  for (auto& each : GameData::gI().emotions->listEmotionInfo)
    if (each->keyPass == "[e102]") ChatScreen::gI().sendSpecial(each->DeviceKey, 1);
  waitFor("the sticker",
          [this] { return server->command("log 30").find("REQUEST_CLAN") != std::string::npos; });
}

TEST_F(Talking, theClansTabComesAndGoesWithTheClan) {
  const auto hasTab = [] {
    // Exactly one is asked for, so a tab that was added twice fails as well.
    return std::ranges::count(ChatScreen::gI().listPlayer, ChatScreen::ID_CLAN, &ElementPlayer::IDPlayer) ==
           1;
  };
  ChatScreen::gI().start();
  EXPECT_FALSE(hasTab());
  ClanScr::gI().setOwnClan(1, 1, 1);
  ASSERT_TRUE(hasTab());
  ChatScreen::gI().SetTabSelect(3);
  EXPECT_EQ(ChatScreen::gI().chatPlayer->IDPlayer, ChatScreen::ID_CLAN);
  // The open tab is the one that disappears, so another has to be selected, or chatPlayer would
  // still point to the clan.
  ClanScr::gI().setOwnClan(-1, -1, -1);
  EXPECT_FALSE(hasTab());
  EXPECT_EQ(ChatScreen::gI().chatPlayer->IDPlayer, ChatScreen::ID_TIN_DEN);
}

TEST_F(Talking, codesOfDevelopersAreOffWithoutASetting) {
  EXPECT_FALSE(PublicChat::checkcommandAdmin("anything"));
  preferences().setText("chatCode.errors", "##err");
  // The code is found inside a longer line, too. True means that the line was taken as a command
  // and isn't said aloud.
  EXPECT_TRUE(PublicChat::checkcommandAdmin("now ##err"));
  EXPECT_TRUE(Canvas::gI().isShowError);

  // The back key brings the interface back, so that the mode can be left.
  preferences().setText("chatCode.view", "##view");
  const auto& interface = scene().find("/Canvas")->need<GroupOpacity>();
  PublicChat::checkcommandAdmin("##view");
  EXPECT_EQ(interface.opacity(), 0);
  // The key brings back the interface but doesn't end the mode. That takes the code a second time.
  expect("key escape");
  expect("step 2");
  EXPECT_EQ(interface.opacity(), 1);
  PublicChat::checkcommandAdmin("##view");
  EXPECT_FALSE(Main::gI().CAMERA_MODE);
}

TEST_F(Talking, codesSplitTheViewAndLetThePhoneTurnIt) {
  preferences().setText("chatCode.split", "##split");
  const Camera& eye = *Main::gI().camera;
  // The number behind the code is the distance of the second eye, and the first one keeps the left
  // half of the picture. Another number while the view is split moves the eye. The code without a
  // number ends the split and removes the second camera.
  EXPECT_TRUE(PublicChat::checkcommandAdmin("##split3.5"));
  EXPECT_EQ(eye.part, Vec4(0, 0, 0.5f, 1));
  EXPECT_EQ(VRcam::mode().vrCamObj->localPosition(), Vec3(3.5f, 0, 0));
  PublicChat::checkcommandAdmin("##split1");
  EXPECT_EQ(VRcam::mode().vrCamObj->localPosition(), Vec3(1, 0, 0));
  PublicChat::checkcommandAdmin("##split");
  EXPECT_EQ(eye.part, Vec4(0, 0, 1, 1));
  EXPECT_FALSE(VRcam::mode().vrCamObj);

  preferences().setText("chatCode.gyroscope", "##turn");
  EXPECT_FALSE(PublicChat::checkcommandAdmin("##turn")) << "it is said aloud, too";
  EXPECT_FALSE(GyroCamera::mode().isEnable) << "there is none";
  gyroscope().prepare("10 20 0");
  PublicChat::checkcommandAdmin("##turn");
  EXPECT_TRUE(GyroCamera::mode().isEnable);
  PublicChat::checkcommandAdmin("##turn");
  expect("frame 2");
  EXPECT_FALSE(GyroCamera::mode().isEnable);
}

}  // namespace
