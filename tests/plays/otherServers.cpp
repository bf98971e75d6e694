// What a server may say, though ours never does.
#include <set>

#include "client/base/maps.h"
#include "client/home/visits.h"
#include "client/net/Cmd_Message.h"
#include "client/people/MenuNPC.h"
#include "client/shop/ShopScr.h"
#include "client/social/kinds.h"
#include "client/social/questions.h"
#include "client/texts/clans.h"
#include "client/texts/social.h"
#include "client/ui/popups/AutoHidePopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/popups/TextFieldPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/Load.h"
#include "engine/core/Clock.h"
#include "engine/render/Light.h"
#include "engine/ui/Label.h"
#include "tests/client/bytes.h"
#include "tests/plays/Play.h"
#include "tests/plays/Relay.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;

namespace {

const std::string kInfo = "/Canvas/PanelPopup/InfoPopup/Bg/Info";

// relay.says maps a command to a function that takes the server's message and returns what goes to
// the client in its place. An empty Said swallows the message, and a command without an entry
// passes as it is. relay.tell sends the client something the server has not said.
struct OtherServer : Play {
  Relay relay;
};

// Each way is gone twice: first the answer comes with a question right behind it, then the
// question comes in place of the answer. Both times the box has to be readable and no other popup
// may remain.
TEST_F(OtherServer, asksRightBehindTheAnswerToAnyWay) {
  create("Lan");
  Bot nam("Nam");
  nam.enter(server->gamePort());
  const Bytes news = bytesOf("'Read the news?' 'http://news'");
  struct Way {
    const char* to;
    std::function<void()> go;
  };
  const auto go = [](const char* line) { return [line] { engine::driver().answer(line); }; };
  const Way ways[] = {{"the own yard", go("go MapHouse0")},
                      {"a friend's home", [&] { doGoHomeGuest(nam.id); }},
                      {"the park", go("go 13")},
                      {"the street", go("go mapsv11")},
                      {"the own home", [] { doGoHome(Canvas::gI().mirel->ID); }}};
  for (const Way& way : ways) {
    SCOPED_TRACE(way.to);
    // The ways end in different answers, a join or the data of a house, so both commands are
    // changed. The command is captured by value, since the loop variable is gone when the function
    // runs.
    for (const int8_t command : {Cmd::ME_JOIN_PARK, Cmd::GET_INFO_HOUSE})
      relay.says[command] = [&news, command](BytesView data) {
        return Relay::Said{{command, data}, {Cmd::SERVER_POPUP_URL, news}};
      };
    way.go();
    expect("wait 20 text " + kInfo + " Read the news?");
    expect("key escape");
    // It refuses the way, and says why.
    for (auto& [command, change] : relay.says)
      change = [&news](BytesView) { return Relay::Said{{Cmd::SERVER_POPUP_URL, news}}; };
    // The first box has to be gone before the second way, or the wait for the same text would be
    // met by the old one.
    expect("wait 20 popup=none");
    way.go();
    expect("wait 20 text " + kInfo + " Read the news?");
    expect("key escape");
    expect("wait 5 popup=none");
  }
}

// A box that no player has closed comes with him.
TEST_F(OtherServer, tellsSomethingOnTheWay) {
  create("Lan");
  // Reads the box, closes it and gives it 120 steps to come back. It must not, even though the
  // player has changed place or connection in the meantime.
  const auto isRead = [this](const std::string& text) {
    SCOPED_TRACE(text);
    expect("wait 20 popup=InfoPopup");
    EXPECT_EQ(expect("text " + kInfo), text);
    expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
    expect("step 120");
    EXPECT_EQ(engine::driver().state("popup"), "none") << "once";
  };
  const auto says = [](const char* text) { return Relay::One(Cmd::SERVER_POPUP, bytesOf(text)); };
  // The words go out before the join, so the box is already due when the place changes under it.
  relay.says[Cmd::ME_JOIN_PARK] = [&](BytesView join) {
    return Relay::Said{says("'The park is full of ducks.'"), {Cmd::ME_JOIN_PARK, join}};
  };
  expect("go 13");
  isRead("The park is full of ducks.");
  EXPECT_EQ(engine::driver().state("room"), "13");

  // Here the order is reversed: the welcome goes first and the words follow while the client is
  // still on its way in.
  relay.says[Cmd::LOGIN] = [&](BytesView welcome) {
    return Relay::Said{{Cmd::LOGIN, welcome}, says("'It closes at ten.'")};
  };
  server->command("drop Lan");
  expect("wait 20 text " + kInfo + " " + MyTT::MatKetNoi);
  tapOk();
  relay.stand();
  isRead("It closes at ten.");
  EXPECT_EQ(engine::driver().state("screen"), "HouseScr");
}

TEST_F(OtherServer, goesOnAskingInABannerAndInAForm) {
  enter();
  MsgPopup::gI().endNoWait();
  AutoHidePopup& banner = AutoHidePopup::gI();
  // The questions differ in their text and in the step, which the client sends back with its
  // answer.
  const auto ask = [&](const char* step, const char* question) {
    relay.tell(Cmd::SERVER_POPUP,
               bytesOf(std::string("'") + question + "' 03 00000000 00000007 " + step + " 'Yes'"));
  };
  ask("01", "Do you like cats?");
  expect("step 30");
  expect("tap /Canvas/PanelPopup/AutoHidePopup/BtnAction");
  // The same question leaves the banner as it is, while one with another step replaces the text at
  // once, without waiting for the banner to close.
  ask("01", "Do you like cats?");  // once more, on its way already
  EXPECT_EQ(banner.text->text(), "Do you like cats?");
  ask("02", "And dogs?");
  EXPECT_EQ(banner.text->text(), "And dogs?");
  expect("step 30");
  expect("tap /Canvas/PanelPopup/AutoHidePopup/BtnAction");
  // step=2 shows that the tap answered the second question and did not repeat the answer to the
  // first.
  waitFor("the second answer", [this] { return lastRequest().find("step=2") != std::string::npos; });
  banner.close();

  // Sends a form with a single field of the given name and returns what stands in it. A form that
  // comes again with the same name keeps what was typed, "Lan", and one with another name starts
  // empty.
  const auto typed = [&](const char* field) {
    relay.tell(Cmd::TEXTFIELD_POPUP,
               bytesOf(std::string("00000001 00 'Who are you?' 01 '") + field + "' 00"));
    return expect("text /Canvas/PanelPopup/QuatangPopup/Bg/TFPos/Tf: 0");
  };
  typed("Name");
  expect("tap /Canvas/PanelPopup/QuatangPopup/Bg/TFPos/Tf: 0");
  expect("type Lan");
  expect("tap /Canvas/PanelPopup/QuatangPopup/BgBot/AcceptBtn");
  EXPECT_EQ(typed("Name"), "Lan") << "something was wrong with it";
  expect("tap /Canvas/PanelPopup/QuatangPopup/BgBot/AcceptBtn");
  EXPECT_EQ(typed("Town"), "");
}

TEST_F(OtherServer, writesMoreThanANoticeNeeds) {
  enter();
  MsgPopup::gI().endNoWait();
  ShopScr::gI().show();  // hints wait until it is closed
  // rest is appended behind a complete notice. The second call adds more fields and a caption, and
  // the text has to show all the same.
  const auto read = [&](const std::string& text, const char* rest) {
    relay.tell(Cmd::SERVER_POPUP, bytesOf("'" + text + "' 01 00000000" + rest));
    waitFor(text.c_str(), [&] {
      const auto toast = UIQuickMsgPopup::toast();
      return toast && toast->content->text() == text;
    });
  };
  read("A parcel", "");
  read("Another parcel", "FFFFFFFF FF 'OK'");
}

// None covers another one.
TEST_F(OtherServer, offersTenThingsInOneMenu) {
  constexpr int32_t kGardener = 2'000'000'001;
  create("Lan");
  goTo(maps::kPark);
  // The first four bytes of the server's answer, the id, are kept, so the menu still belongs to
  // whoever was asked. 0A is the count, ten, and has to match the number of entries the loop adds.
  relay.says[Cmd::ACTION_NPC] = [](BytesView data) {
    Bytes menu(data.begin(), data.begin() + sizeof(kGardener));
    const auto add = [&menu](const Bytes& more) { menu.insert(menu.end(), more.begin(), more.end()); };
    add(bytesOf("01 00 0A"));
    for (int i = 0; i < 10; ++i) add(bytesOf("0001 'Something'"));
    return Relay::Said{{Cmd::ACTION_NPC, menu}};
  };
  server->command("ignore " + std::to_string(Cmd::ACTION_NPC));  // it offers less
  // The menu is opened anew for each button, and the tap waits until the button is active, because
  // the entries come with an answer.
  for (int i = 0; i < 10; ++i) {
    const std::string button = "/Canvas/PanelWorld/MenuNPC/Fan/Action: " + std::to_string(i);
    MenuNPC::gI().startInteractNPC(*Load::gI().getMirel(kGardener));
    expect("wait 10 active " + button);
    expect("tap " + button);
    expect("step 30");
  }
}

TEST_F(OtherServer, keepsOnePlaceAtNight) {
  create("Lan");
  // What the server itself says about the hour is swallowed, so only the messages told below set
  // it.
  relay.says[Cmd::CUSTOM_FUNCTION] = [](BytesView) { return Relay::Said{}; };
  const auto daylight = [] { return engine::surroundings().sky->number("_CExposure"); };
  // The comma runs ten steps before the sky is read, so a message just told has had time to show.
  const auto isDay = [&] { return expect("step 10"), daylight() > 0.8f; };
  goTo(maps::kPark);
  // 3C is 60, the same as the clock is put forward. Sixty rounds of a minute are two and a half
  // days of 24 minutes, so daylight has to come up in one of them.
  for (int minute = 0; minute < 60 && !isDay(); ++minute) {
    engine::gameClock().forward(60);
    relay.tell(Cmd::CUSTOM_FUNCTION, bytesOf("01 00 0000003C"));  // a day of 24 minutes
  }
  EXPECT_TRUE(isDay());
  relay.tell(Cmd::CUSTOM_FUNCTION, bytesOf("01 01 00000002"));
  EXPECT_FALSE(isDay());
  // The night was told for one stay in the park. It must not follow the player to the next place,
  // nor wait for him when he comes back.
  for (const int elsewhere : {maps::kTownHouses, maps::kPark}) {
    goTo(elsewhere);
    EXPECT_TRUE(isDay()) << elsewhere;
  }
}

TEST_F(OtherServer, asksForAClanInAnyStep) {
  enter();
  for (const char* step : {"00", "01"}) {
    relay.tell(Cmd::REQUEST_CLAN, bytesOf(std::string("00 ") + step + " 'A clan for 1000 gems?'"));
    EXPECT_EQ(expect("text " + kInfo), "A clan for 1000 gems?");
    expect("key escape");
  }
}

// It leaves it to the client to say that somebody was asked. With ours, that has the only word.
TEST_F(OtherServer, hasNoWordsForWhoeverAsksSomebody) {
  // With the server's words swallowed, whatever shows up in a toast is the client's own.
  relay.says[Cmd::SERVER_POPUP] = [](BytesView) { return Relay::Said{}; };
  create("Lan");
  GlobalService::gI().getQuest(questKinds::All, 0, 0);  // ours goes on greeting whoever hasn't found them
  expect("wait 5 screen=QuestSrc");
  expect("key escape");
  expect("go 13");
  Bot nam("Nam");
  nam.enter(server->gamePort());
  const std::string toast = "/Canvas/PanelPopup/QuickMsgPopup";
  // Looks at the toast in each of 300 frames. A set holds a line once however long it stands, so
  // comparing it with a single line also proves that no second one came.
  const auto read = [&] {  // all that shows
    std::set<std::string> lines;
    for (int frames = 0; frames < 300; ++frames) {
      expect("frame 1");
      if (expect("active " + toast) == "true") lines.insert(expect("text " + toast + "/Bg/Content"));
    }
    return lines;
  };
  using Lines = std::set<std::string>;
  askForFriendship(nam.id);
  EXPECT_EQ(read(), Lines{MyTT::DaGuiyeuCauKetBan});
  inviteHome(nam.id);
  EXPECT_EQ(read(), Lines{MyTT::DaGuiMoiDenThamNha});
  askToJoinClan(9999);
  EXPECT_EQ(read(), Lines{MyTT::askedToJoinClan});
  // The result of the next read is dropped on purpose: it lets 300 frames pass, so that earlier
  // toasts don't count below.
  server->command("unanswered");
  read();
  // From here the server's words arrive again, and the client has to keep its own sentence to
  // itself.
  relay.says.clear();
  inviteHome(nam.id);
  const Lines lines = read();
  EXPECT_TRUE(lines.contains("Nam has your invitation.") && !lines.contains(MyTT::DaGuiMoiDenThamNha));

  // The words are there sooner than the ping behind them, and he taps again.
  ParkService::gI().requestProfileMirel(nam.id);
  expect("wait 10 screen=ProfileScr");
  expect("wait 10 popup=none");
  delayLine(150);
  const auto ask = [&] {
    expect("tap /Canvas/PanelGeneral/ProfileScr/View/Bot/BtnBot/BtnBot_0");
    expect("frame 4");
  };
  relay.says[Cmd::SERVER_POPUP] = [](BytesView) { return Relay::Said{}; };
  ask();
  relay.tell(Cmd::SERVER_POPUP, bytesOf("'Nam is asked.' 01 00000000"));
  ask();
  EXPECT_EQ(read(), Lines{"Nam is asked."});
}

// Only ours takes a no: for another one, whoever answers comes.
TEST_F(OtherServer, hearsOnlyWhoAcceptsAnInvitationHome) {
  create("Lan");
  Bot nam("Nam");
  nam.enter(server->gamePort());
  // Lets Nam ask, presses the left button and tells whether a no reached the server, which logs it
  // as step=2.
  const auto declines = [&] {
    server->command("unanswered");
    nam.park.askToHome(Canvas::gI().mirel->ID, 0, 0);
    expect("wait 10 popup=InfoPopup");
    expect("step 30");
    expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnLeft");
    expect("step 100");
    return server->command("log 20").find("step=2") != std::string::npos;
  };
  // The invitation arrives without its last byte. That byte is how the client knows a server that
  // takes a no; without it, the refusal stays on this side.
  relay.says[Cmd::INVITE_TO_HOME] = [](BytesView data) {
    return Relay::Said{{Cmd::INVITE_TO_HOME, data.first(data.size() - 1)}};
  };
  EXPECT_FALSE(declines());
  relay.says.clear();
  EXPECT_TRUE(declines());
}

}  // namespace
