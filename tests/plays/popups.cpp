/*
 * Plays the client and checks its popups: which window is current after a chain of events, what a
 * lost connection leaves behind, and which answers reach the server. Tests on Windows open popups
 * directly through their singletons; tests on Play give commands to the server and let it push the
 * windows or drop the connection. Text commands passed to expect() tap, type and advance frames,
 * and results are read from the driver's state, the labels or the server's log. An action shows
 * its effect only after frames have run, so checks follow a number of frames or a wait for a
 * condition.
 */
#include <filesystem>
#include <map>
#include <sstream>

#include "client/chat/ChatTextField.h"
#include "client/texts/connection.h"
#include "client/ui/MenuMain.h"
#include "client/ui/MyScreen.h"
#include "client/ui/popups/AutoHidePopup.h"
#include "client/ui/popups/CustomInfoTabPopup.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/popups/TextFieldPopup.h"
#include "engine/core/Task.h"
#include "engine/device/Gallery.h"
#include "engine/resources/images.h"
#include "engine/ui/Picture.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

const std::string kInfo = "/Canvas/PanelPopup/InfoPopup", kOk = kInfo + "/Bg/Bot/BtnRight";

// --- Who covers whom

struct Place : MyScreen {};
struct Menu : MenuMain {};

// The screens and the menu are members, so they live as long as the fixture and the steps can
// capture this to reach them.
struct Windows : Play {
  Place park, house;
  Menu menu;

  // Gives a case a fresh start: a new run, the park as screen and the loading view ended, so that
  // no popup is left over from the case before.
  void beginInPark() {
    nextRun();
    begin();
    park.show();
    MsgPopup::gI().endNoWait();
    expect("frame 2");
  }
  // Before the client ends: it may not keep a screen or menu that is gone.
  ~Windows() override { endSingles(); }

  void ask(const char* question) {
    InfoPopup::gI().ask(question, [this] { accepted = true; });
  }
  void showDialog(const char* title) {
    CustomInfo info;
    info.title = title;
    CustomInfoTabPopup::gI().start(info);
  }

  // The words from which the cases build their chains. "6s" is 360 frames, enough for a banner to
  // go and for an unanswered wait to report its failure. "lost" and "goodbye" close the message
  // from within its own answer, whereas "late-answer" calls end() from outside, which such a
  // message must ignore.
  const std::map<std::string, std::function<void()>> steps{
      {"loading", [] { MsgPopup::gI().startLoading(); }},
      {"loaded", [this] { MsgPopup::gI().end(), expect("frame 80"); }},
      {"message", [] { InfoPopup::gI().startOK("Hello"); }},
      {"question", [this] { ask("Sure?"); }},
      {"question2", [this] { ask("Really?"); }},
      {"lost", [] { InfoPopup::gI().startMustAnswer("Lost", [] { InfoPopup::gI().end(); }); }},
      {"goodbye", [] { InfoPopup::gI().startMustAnswer("Bye", [] { InfoPopup::gI().end(); }); }},
      {"wait", [] { InfoPopup::gI().startWaitingWithTime(); }},
      {"late-answer", [] { InfoPopup::gI().end(); }},
      {"form", [] { TextFieldPopup::gI().start("Who?", 1, 1, {{"Name"}}); }},
      {"banner", [] { AutoHidePopup::gI().start(-1, -1, "Rain", "", 5); }},
      {"dialog", [this] { showDialog("A"); }},
      {"menu", [this] { menu.show(); }},
      {"house", [this] { house.show(); }},
      {"ok", [this] { expect("tap " + kOk); }},
      {"back", [this] { expect("key escape"); }},
      {"beside", [this] { expect("tap 10 10"); }},
      {"6s", [this] { expect("frame 360"); }},
  };
  bool accepted = false;
};

// One chain of events and what must be on the screen after it. Popup and dialog are checked
// separately, because a dialog can stay open below a message.
struct Case {
  // Names from the map above, separated by spaces; at() throws on a name that isn't there.
  const char* steps;
  const char* popup;      // current at the end
  const char* text = "";  // of the message that shows; none when empty
  const char* dialog = "none";
};

// For "goodbye lost ok lost" the first "lost" must not replace "Bye"; "ok" then answers "Bye", and
// the second "lost" finds nothing in its way and shows "Lost". Likewise "loading message message
// ok" needs a single "ok" to get back to the loading view, since the two messages don't pile up.
TEST_F(Windows, coverEachOtherByTheRules) {
  const Case cases[] = {
      // The loading view returns from below everything, and nothing closes it but its own end.
      {"loading", "MsgPopup"},
      {"loading back", "MsgPopup"},
      {"loading late-answer", "MsgPopup"},
      {"loading house", "MsgPopup"},
      {"loading message", "InfoPopup", "Hello"},
      {"loading message ok", "MsgPopup"},
      {"loading message message ok", "MsgPopup"},
      {"loading form back", "MsgPopup"},
      {"loading banner 6s", "MsgPopup"},
      {"loading banner message ok", "MsgPopup"},
      {"loading banner back", "MsgPopup"},
      {"loading message loaded", "InfoPopup", "Hello"},
      {"loading message loaded ok 6s", "none"},
      {"loading loaded", "none"},
      // What a message covers does not come back.
      {"form message ok", "none"},
      {"message form", "TextFieldPopup", "Hello"},
      {"message form back", "none"},
      // A banner neither covers nor is covered.
      {"message banner 6s", "InfoPopup", "Hello"},
      {"message banner ok", "AutoHidePopup"},
      {"banner message ok", "AutoHidePopup"},
      {"banner message back back", "none"},
      {"message form message back", "none"},
      {"question question2", "InfoPopup", "Really?"},
      {"question question2 ok", "none"},
      // Ways to close one
      {"message back", "none"},
      {"message beside", "none"},
      {"message house", "none"},
      {"form beside", "none"},
      {"question back", "none"},
      {"back", "InfoPopup", "Do you want to exit?"},
      {"back back", "none"},
      {"banner back", "none"},
      // A wait ends with any answer, or tells that none came.
      {"wait late-answer 6s", "none"},
      {"wait message 6s", "InfoPopup", "Hello"},
      {"wait 6s", "InfoPopup", "Server request failed!"},
      // A lost connection has one way on.
      {"lost back beside house message question late-answer", "InfoPopup", "Lost"},
      {"wait lost 6s", "InfoPopup", "Lost"},
      {"loading lost ok", "MsgPopup"},
      {"lost ok", "none"},
      {"goodbye lost", "InfoPopup", "Bye"},
      {"goodbye lost ok lost", "InfoPopup", "Lost"},
      // Dialogs have a place of their own.
      {"dialog message", "InfoPopup", "Hello", "CustomInfoTabPopup"},
      {"dialog message ok", "none", "", "CustomInfoTabPopup"},
      {"dialog beside", "none"},
      {"dialog back", "none"},
      {"dialog message back", "none", "", "CustomInfoTabPopup"},
  };
  for (auto& each : cases) {
    beginInPark();
    std::istringstream names(each.steps);
    for (std::string name; names >> name;) {
      steps.at(name)();
      // Lets a step take effect before the next one, which may tap a button that this one has just
      // opened.
      expect("frame 3");
    }
    EXPECT_EQ(driver().state("popup"), each.popup) << each.steps;
    EXPECT_EQ(driver().state("dialog"), each.dialog) << each.steps;
    // Asks whether the message is visible, not whether it is current: after "message form" the
    // form is current while "Hello" can still be read.
    const bool shows = InfoPopup::gI().objPopup->active();
    // A hidden message counts as an empty text, so a case that names no text also demands that no
    // message shows.
    EXPECT_EQ(shows ? expect("text " + kInfo + "/Bg/Info") : "", each.text) << each.steps;
    // The reference can be empty as long as no form was opened, hence the test before active().
    // Unlike a message, a form must be visible exactly while it is current.
    const auto& form = TextFieldPopup::gI().objPopup;
    EXPECT_EQ(form && form->active(), TextFieldPopup::gI().isCurrent()) << each.steps;
  }
}

// --- A lost connection

struct Left {
  size_t objects = 0, threads = 0, tasks = 0;
  // Compares the three counts, so a surplus of one kind can't be made up for by a lack of another.
  bool operator==(const Left&) const = default;
};

// Lets a failed comparison print the counts in words.
std::ostream& operator<<(std::ostream& out, const Left& left) {
  return out << left.objects << " objects, " << left.threads << " threads, " << left.tasks << " tasks";
}

Left countAll() {
  Left left;
  for (auto& top : scene().top()) top->visit([&](Object&) { ++left.objects; });
  // Linux keeps one entry per thread of the process in this directory; the empty iterator marks
  // its end.
  left.threads = size_t(std::distance(std::filesystem::directory_iterator("/proc/self/task"), {}));
  left.tasks = tasks().count();
  return left;
}

// Goes round four times from the login to a loss and back to loading. Round 0 only warms up, round
// 1 gives the counts to compare with, and rounds 2 and 3 must come back to them.
TEST_F(Play, aLostConnectionIsTheSameRoadAgainAndLeavesNothingOver) {
  Left first;
  for (int time = 0; time < 4; ++time) {
    waitFor("the login", [this] { return server->command("players") != ""; });
    waitForClothes();
    // The first loss makes the message, and connections take their threads by and by.
    if (time == 1) expect("step 50"), first = countAll();
    if (time > 1) {
      // Threads and tasks may end a little later than the login comes, so the counts get time to
      // settle. The comparison after it shows both sides if they differ.
      waitFor("nothing left over", [&] { return countAll() == first; });
      EXPECT_EQ(countAll(), first) << "after loss " << time;
    }

    server->command("drop game");
    expect("wait 10 popup=InfoPopup");
    EXPECT_EQ(expect("text " + kInfo + "/Bg/Info"), MyTT::MatKetNoi);
    // Confirming the loss leads to the loading view and from there to the login for which the next
    // round waits.
    expect("tap " + kOk);
    expect("wait 10 popup=MsgPopup");
  }
}

// Runs once without a text and once with one: the server's own words must be shown if there are
// any, else the usual message about the lost connection.
TEST_F(Play, aGoodbyeIsReadAndTheOldQuizIsGone) {
  for (const std::string text : {"", "See you tomorrow!"}) {
    enter();
    MsgPopup::gI().endNoWait();
    server->command("quiz");
    expect("wait 10 popup=QuestionPopup");
    // Taken while the quiz is still current, because currentPopup will point to the goodbye later.
    // The last check needs the old window itself to see that it was hidden.
    const Ref<Object> quiz = Canvas::gI().currentPopup->objPopup;
    server->command("goodbye " + text);
    expect("wait 10 popup=InfoPopup");
    // Losing the other connections as well must not put another text over the goodbye; the 200
    // steps give such a message time to appear.
    server->command("drop data");
    server->command("drop music");
    expect("step 200");
    EXPECT_EQ(expect("text " + kInfo + "/Bg/Info"), text.empty() ? MyTT::MatKetNoi : text);
    expect("tap " + kOk);
    expect("wait 10 popup=MsgPopup");
    EXPECT_FALSE(quiz->active());
  }
}

// Measures the button once the window has come to rest, then opens the window anew and taps that
// place after a single frame, when it may still be moving.
TEST_F(Windows, aButtonIsTappedWhereItWillBeWhenItsWindowStandsStill) {
  beginInPark();
  const auto open = [&] { InfoPopup::gI().startOK("Hello"), expect("frame 1"); };
  open();
  expect("frame 60");
  const Area ok = scene().find(kOk)->rect()->onScreen();
  expect("tap " + kOk);
  // Fractions of the button's width and height, close to its four edges, where a rectangle that is
  // still shifted or scaled would be missed first.
  for (Vec2 edge : {Vec2(0.1f, 0.5f), Vec2(0.9f, 0.5f), Vec2(0.5f, 0.05f), Vec2(0.5f, 0.95f)}) {
    open();
    // With a button from (100, 40) and 200 by 50 in size, the edge (0.1, 0.5) gives the point
    // (120, 65).
    const Vec2 at = ok.min + edge * ok.size();
    // Screen areas count y from the bottom and taps from the top: in a window 720 high, y = 65 is
    // tapped at 655.
    expect("tap " + std::to_string(int(at.x)) + ' ' + std::to_string(window().height() - int(at.y)));
    EXPECT_EQ(driver().state("popup"), "none") << edge.x << ", " << edge.y;
  }
}

// The same key closes a plain message but leaves a question open. Escape with nothing open brings
// up the question whether to exit, which serves as the second half.
TEST_F(Play, enterClosesWhatOnlyTellsAndAnswersNoQuestion) {
  enter();
  MsgPopup::gI().endNoWait();
  server->command("popup 4 Hello");  // of a kind that it doesn't know
  expect("wait 5 popup=InfoPopup");
  expect("key enter");
  expect("wait 5 popup=none");
  // Leaves time for the chat field to open, in case the key press that closed the message were
  // used a second time.
  expect("step 5");
  EXPECT_FALSE(ChatTextField::gI().isShow()) << "the key has done its work";
  expect("key escape");
  expect("wait 5 popup=InfoPopup");
  expect("key enter");
  expect("step 5");
  EXPECT_TRUE(InfoPopup::gI().isCurrent()) << "nobody leaves by mistake";
}

// --- What the server pushes, and what it hears

TEST_F(Play, answersReachTheServer) {
  enter();
  MsgPopup::gI().endNoWait();
  const std::string form = "/Canvas/PanelPopup/QuatangPopup", quiz = "/Canvas/PanelPopup/QuestionPopup",
                    tabs = "/Canvas/PanelDialog/CustomInfoTabPopup/Bg/",
                    banner = "/Canvas/PanelPopup/AutoHidePopup";
  // One window pushed by the server: the command that makes the server send it, the state to wait
  // for, what the player does, and a part of the log line that must follow.
  struct Push {
    std::string line, opened;
    std::vector<std::string> commands;
    std::string answer;
  };
  // Typing "1x2" as the age must arrive as 12, without the letter. Cancelling a form is an answer
  // too, with fields=-1, and so is a quiz left alone for 1000 frames, with button=-1. In the first
  // quiz the later tap counts: Answer2 replaces Answer1.
  const Push pushes[]{
      {"popup 3 Join the race?",
       "popup=AutoHidePopup",
       {"tap " + banner + "/BtnAction"},
       "SERVER_POPUP -10 kind=3 popup=7 step=1 accepted=1"},
      {"form Who are you?",
       "popup=TextFieldPopup",
       {"tap " + form + "/Bg/TFPos/Tf: 0", "type Lan", "tap " + form + "/Bg/TFPos/Tf: 1", "type 1x2",
        "tap " + form + "/BgBot/AcceptBtn"},
       "TEXTFIELD_POPUP -75 form=7 sub=1 fields=3 Name=\"Lan\" Age=\"12\""},
      {"form Who are you?",
       "popup=TextFieldPopup",
       {"tap " + form + "/BgBot/CancelBtn"},
       "TEXTFIELD_POPUP -75 form=7 sub=1 fields=-1"},
      {"form Who are you?",  // something long was pasted: more than the server takes would end the line
       "popup=TextFieldPopup",
       {"tap " + form + "/Bg/TFPos/Tf: 0", "type " + std::string(5000, 'a'),
        "tap " + form + "/BgBot/AcceptBtn"},
       "TEXTFIELD_POPUP -75 form=7 sub=1 fields=3 Name=\"aaa"},
      {"quiz",
       "popup=QuestionPopup",
       {"tap " + quiz + "/Bg/BackQuest/Answer/Answer1", "tap " + quiz + "/Bg/BackQuest/Answer/Answer2",
        "tap 10 10"},
       "QUESTION -97 kind=1 question=7 answer=2 button=2"},
      {"quiz", "popup=QuestionPopup", {"frame 1000"}, "QUESTION -97 kind=1 question=7 answer=2 button=-1"},
      {"tabs 1",
       "dialog=CustomInfoTabPopup",
       {"tap " + tabs + "BtnLeft"},
       "CUSTOM_MENNU -87 kind=1 tab=7 button=1"},
      {"tabs 2",
       "dialog=CustomInfoTabPopup",
       {"tap " + tabs + "ScrollView/Content/Item: 1"},
       "CUSTOM_MENNU -87 kind=2 tab=7 button=0 row=1"},
      {"tabs 4",
       "dialog=CustomInfoTabPopup",
       {"tap " + tabs + "BtnCenter"},
       "CUSTOM_MENNU -87 kind=4 tab=7 button=0"},
  };
  for (auto& push : pushes) {
    server->command(push.line);
    expect("wait 10 " + push.opened);
    for (auto& command : push.commands) expect(command);
    // Searches for a part of the log, so the long name need only begin as expected. No answer in
    // the table is contained in another one, so an earlier entry can't pass for a later answer.
    waitFor(push.answer.c_str(),
            [&] { return server->command("log 3").find(push.answer) != std::string::npos; });
  }
}

TEST_F(Play, aBannerIsAnsweredOnce) {
  const std::string banner = "/Canvas/PanelPopup/AutoHidePopup/";
  enter();
  MsgPopup::gI().endNoWait();
  // Pushes a banner, taps the given buttons and returns the digits behind "accepted=" in the log,
  // one for each answer found there.
  const auto answers = [&](const std::vector<const char*>& taps) {
    server->command("popup 3 Join the race?");
    expect("wait 10 popup=AutoHidePopup");
    for (const char* const button : taps) {
      expect("step 30");  // sooner it would be a double tap
      expect("tap " + banner + button);
    }
    expect("wait 1 popup=none");
    // Waiting for the reply to a ping gives the answers sent before it time to reach the log;
    // without it a second answer might be missed.
    GlobalService::gI().sendPing();
    waitFor("its answer", [] { return Session::Game().pingTime == 0; });
    std::string all;
    const std::string log = server->command("log 20");
    // Adding 9, the length of "accepted=", moves from the match to its digit, and the next search
    // goes on from there.
    for (size_t at = 0; (at = log.find("accepted=", at)) != log.npos;) all += log[at += 9];
    return all;
  };
  EXPECT_EQ(answers({"BtnAction", "BtnAction", "BtnClose"}), "1");
  // The log still holds the first answer: "1" from before, then "0" for closing this banner.
  EXPECT_EQ(answers({"BtnClose"}), "10") << "asked anew";
}

TEST_F(Play, panelsShowPicturesOfTheCatalogue) {
  enter();
  MsgPopup::gI().endNoWait();
  for (const char* kind : {"1", "4"}) {
    server->command(std::string("tabs ") + kind);
    expect("wait 10 dialog=CustomInfoTabPopup");
    waitFor("both pictures", [] {
      // The textures arrive after the panel has opened, so the pictures are asked for afresh until
      // exactly two active ones have a texture.
      const auto pictures = CustomInfoTabPopup::gI().tabContent->getBelow<Picture>();
      return std::ranges::count_if(pictures, [](const Picture* each) {
               return each->object().name == "RawImage" && each->object().active() && each->texture();
             }) == 2;
    });
    // Closes the panel, so that the next wait can't be met by the one that is still open.
    expect("key escape");
    expect("step 2");
  }
}

TEST_F(Play, sendsAPictureInTheShapeThatWasAskedFor) {
  enter();
  const std::string tabs = "/Canvas/PanelDialog/CustomInfoTabPopup/Bg/";
  // A square, so that the 512 by 256 awaited below can't be its own shape but must come from
  // fitting it to the request.
  Image picture(300, 300);
  const auto file = folder / "mine.png";
  replaceFile(file, encodePng(picture));
  gallery().prepare(file);

  server->command("tabs 3");
  expect("wait 10 dialog=CustomInfoTabPopup");
  expect("tap " + tabs + "BtnRight");  // not without one
  // Sending without a picture brings up a message instead; it has to be closed before the dialog
  // below can be tapped again.
  expect("tap " + kOk);
  expect("tap " + tabs + "ScrollView/Content/Picture/RawImage");
  waitFor("his own one, in that shape", [&] {
    // A missing object or texture means "not yet" and keeps the wait going.
    const Object* const shown = scene().find(tabs + "ScrollView/Content/Picture/RawImage");
    const auto picture = shown ? shown->need<Picture>().texture() : nullptr;
    return picture && Vec2(picture->width(), picture->height()) == Vec2(512, 256);
  });
  expect("tap " + tabs + "BtnRight");
  waitFor("the picture", [this] {
    return server->command("log 1").find("kind=3 tab=7 button=0 picture=") != std::string::npos;
  });
}

}  // namespace
