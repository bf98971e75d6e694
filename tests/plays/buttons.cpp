// Every button of the display is pressed wherever a player can be: none does nothing.
#include <algorithm>
#include <array>
#include <map>
#include <set>
#include <sstream>

#include "client/cars/CarObj.h"
#include "client/chat/ChatTextField.h"
#include "client/home/HouseScr.h"
#include "client/ui/Dialog.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Popup.h"
#include "client/ui/display/Hud.h"
#include "engine/device/Browser.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "tests/plays/Dancing.h"

using namespace engine;

namespace {

// Judges a button by what changes around its tap. look takes a picture of the client as a map,
// changes compares two of them, and effectsOf leaves out what would have changed anyway. pressAll
// uses this to find buttons without an effect, while hurryOver compares only which windows and
// panels are open.
struct Display : Dancing {
  Display() { create("Lan"); }

  // --- What one notices of a tap

  // What shows, how large and with which text, and what goes to the server and to the browser.
  using Seen = std::map<std::string, std::string>;
  // Only active objects are noted, so hiding one removes its key. Of the place on the screen just
  // the width counts: a thing that merely shifts looks the same.
  Seen look() {
    Seen seen{{"pages", std::to_string(browser().calls().size())}};
    if (const auto& match = DanceScr::gI().match) seen["camera"] = std::to_string(match->camera.typeCamera);
    scene().find("/Canvas")->visit([&](Object& each) {
      if (!each.active() || !each.rect()) return;
      const auto* const label = each.get<Label>();
      seen[each.path()] =
          std::to_string(each.rect()->onScreen().width()) + (label ? " " + label->text() : "");
    });
    std::istringstream log(server->command("log 500"));
    // Each line of Lan's adds a dot to its command. A command sent once before the tap and once
    // more after it goes from "." to "..", and so counts as a change.
    for (std::string who, command, rest; log >> who >> command; std::getline(log, rest))
      if (who == "Lan:" && command != "ANALYTICS") seen[command] += '.';
    return seen;
  }
  static std::set<std::string> changes(const Seen& before, const Seen& after) {
    std::set<std::string> all;
    // Compared both ways, because one pass finds only keys of its first map: what vanished turns
    // up in the first pass, what appeared in the second.
    for (const auto& [one, other] : {std::pair(&before, &after), {&after, &before}})
      for (const auto& [what, looks] : *one)
        if (const auto same = other->find(what); same == other->end() || same->second != looks)
          all.insert(what);
    return all;
  }
  static void scrollTo(const std::string& button) {
    // Climbs up to the root and, wherever an object lies two levels below a ScrollView, scrolls
    // that object into sight. Lists within lists are thus all moved.
    for (Object* each = scene().find(button); each->parent()->parent(); each = each->parent())
      if (auto* const list = each->parent()->parent()->get<ScrollView>())
        list->scrollIntoSight(*each->rect());
  }
  // What moves by itself is no effect, nor is that a panel closes behind a tap, but for the button that opens
  // and closes it.
  std::set<std::string> effectsOf(const std::string& button, const std::string& opener) {
    scrollTo(button);
    expect("step 1");
    // The ten steps up to the next look pass without a tap, as many as follow the tap later. What
    // differs between these two looks changes by itself and is struck from the effects.
    const Seen first = look();
    expect("step 10");
    const Seen before = look();
    const Ref<Object> panel = panelOf(button);
    const std::string menu = panel ? panel->parent()->path() : "";
    expect("tap " + button);
    expect("step 10");
    std::set<std::string> effects = changes(before, look());
    for (const std::string& each : changes(first, before)) effects.erase(each);
    // Everything below the panel's parent is dropped once the panel has closed, so a button that
    // did no more than close its menu ends with an empty set.
    if (panel && !panel->active() && nameOf(button) != nameOf(opener))
      std::erase_if(effects, [&](const std::string& each) { return each.starts_with(menu); });
    return effects;
  }

  // --- The buttons

  static std::string nameOf(const std::string& path) { return path.substr(path.rfind('/') + 1); }
  // buttons leaves panels out of its list, and panelOf looks for the nearest one above a button.
  static bool isPanel(const Object& object) {
    return object.get<Button>() && object.getBelow<Button>().size() > 1;
  }
  static Ref<Object> panelOf(const std::string& button) {
    Object* above = scene().find(button);
    // Begins above the button, so a button is not taken for its own panel. Without a panel the
    // climb ends in null.
    do above = above->parent();
    while (above && !isPanel(*above));
    return above;
  }
  // The keys of a match are pressed in other plays.
  static std::vector<std::string> buttons() {
    std::vector<std::string> all;
    scene().find("/Canvas")->visit([&](Object& each) {
      const auto* const button = each.get<Button>();
      if (button && each.active() && button->interactable() && !isPanel(each) && each.parent()->name != "4K")
        all.push_back(each.path());
    });
    return all;
  }
  // "/Canvas/PanelGeneral/MainScr"
  static std::string windowOf(const std::string& path) {
    size_t end = 0;
    for (int level = 0; level < 4 && end != path.npos; ++level) end = path.find('/', end + 1);
    return path.substr(0, end);
  }

  // --- All of them

  void closeAll(const std::string& screen) {
    waitFor("the photo", [] { return scene().find("/Canvas/PanelDialog")->active(); });
    ChatTextField::gI().close();
    Hud::gI().ResetFocusPanel();
    if (const auto& choice = HouseScr::gI().ObjEditHousePopup) choice->setActive(false);
    Canvas& canvas = Canvas::gI();
    // Each round closes one thing, from front to back: popup, then dialog, then a screen other
    // than the wanted one. The steps in between let a closing take effect before the next look,
    // and rounds left over do no harm to the wanted screen.
    for (int i = 0; i < 5; ++i) {
      canvas.currentMenu = nullptr;
      if (canvas.currentPopup)
        canvas.currentPopup->close();
      else if (canvas.currentDialog)
        canvas.currentDialog->goBack();
      else if (driver().state("screen") != screen)
        canvas.currentScreen()->goBack();
      expect("step 5");
    }
  }

  // Also those that show only after a tap on another one. What leads away from here comes last.
  void pressAll(
      const std::set<std::string>& waysOut, const std::function<void()>& stay = [] {}) {
    using Way = std::vector<std::string>;
    const std::string screen = driver().state("screen");
    // A way is the row of taps that leads to a button, with the button itself last. One that shows
    // at once has the way {A}; one that appears after a tap on A has {A, B}.
    std::vector<Way> ways, out;
    std::set<std::string> known, windows;
    const auto add = [&](const Way& way) {
      for (const std::string& path : buttons()) {
        if (way.empty()) windows.insert(windowOf(path));
        // Only the first call, with an empty way, fills the windows, so buttons that show up later
        // in other windows are not followed. Taking each path once also brings the search to an
        // end.
        if (!windows.contains(windowOf(path)) || !known.insert(path).second) continue;
        auto& list = waysOut.contains(nameOf(path)) ? out : ways;
        list.push_back(way);
        list.back().push_back(path);
      }
    };
    const auto press = [&](const Way& way) {
      stay();
      for (const std::string& each : way) {
        // Stops as soon as the wanted button shows, as another tap on an opener could close its
        // panel again. The wanted button itself is then tapped in effectsOf.
        const Object* const button = scene().find(way.back());
        if (button && button->active()) break;
        expect("tap " + each);
        expect("step 5");
      }
      EXPECT_FALSE(effectsOf(way.back(), way.front()).empty()) << way.back() << " does nothing";
    };
    add({});
    // Goes by index and asks for the size anew each time, because add appends to the list during
    // the loop.
    for (size_t i = 0; i < ways.size(); ++i) {
      press(Way(ways[i]));
      // Handed over as a copy: add grows the vector, which would leave a reference to its element
      // dangling. If the tap led to another screen, the buttons there are not taken for this
      // one's.
      if (driver().state("screen") == screen) add(Way(ways[i]));
      closeAll(screen);
    }
    for (const Way& way : out) press(way);
    // Keeps the test from passing just because hardly any buttons were found.
    EXPECT_GT(known.size(), 5u);
  }

  // --- On a slow line

  // The windows, and the panels that are open in them.
  static std::set<std::string> whatIsOpen() {
    std::set<std::string> open;
    for (const char* each : {"screen", "popup", "dialog", "room"}) open.insert(driver().state(each));
    scene().find("/Canvas")->visit([&](Object& each) {
      if (each.active() && isPanel(each)) open.insert(each.path());
    });
    return open;
  }
  std::set<std::string> whatOpensIn(int frames) {
    expect("frame " + std::to_string(frames));
    const auto isUnderWay = [](Orders::Kind kind) { return Session::Game().orders.areUnderWay(kind); };
    // First come the given frames, in which an order can set out, then the wait until none of
    // these kinds is under way. The 30 frames afterwards give the windows time to open.
    waitFor("the answer", [&] {
      using enum Orders::Kind;
      return std::ranges::none_of(std::array{Question, Opens, Costs}, isUnderWay) &&
             driver().state("popup") != "MsgPopup";
    });
    expect("frame 30");
    return whatIsOpen();
  }
  // Tapped twice, each button leads where one tap does. Back right after the tap leads nowhere.
  void hurryOver(const std::set<std::string>& waysOut) {
    constexpr int kSoon = 6, kMost = 5;  // frames; windows in front of each other
    delayLine(150);
    const auto before = whatOpensIn(kSoon);
    // Restores the starting state between taps, so that each result can be compared with the one
    // state noted at the beginning.
    const auto goBack = [&] {
      for (int i = 0; i < kMost && whatOpensIn(kSoon) != before; ++i) expect("key escape");
      ASSERT_EQ(whatIsOpen(), before);
    };
    int answered = 0;
    for (const std::string& path : buttons()) {
      if (waysOut.contains(nameOf(path))) continue;
      expect("tap " + path);
      const auto once = whatOpensIn(kSoon);
      goBack();
      tapFast(path);
      EXPECT_EQ(whatOpensIn(kSoon), once) << path << " twice";
      goBack();
      expect("tap " + path);
      expect("frame " + std::to_string(kSoon));
      // Tests the early way back only where the tap is known to open something and nothing shows
      // yet after six frames, so the answer is still to come. The frames are stepped directly, as
      // whatOpensIn would wait for that answer.
      if (once != before && whatIsOpen() == before) {
        ++answered;
        expect("key escape");
        EXPECT_EQ(whatOpensIn(kSoon), before) << path << " and back";
      }
      goBack();
    }
    // At least one button must have gone through the early way back, or that part would have
    // tested nothing.
    EXPECT_GT(answered, 0);
  }
};

TEST_F(Display, isAliveInAPark) {
  goTo(maps::kPark);
  expect("step 100");
  pressAll({"BtnExit"});
}

TEST_F(Display, isAliveAtHome) {
  expect("step 100");
  pressAll({"BtnExit"});
}

TEST_F(Display, isAliveInACar) {
  goTo(maps::kStreet);
  waitFor("the own car", [] { return bool(Mirel::own()->car); });
  Mirel::own()->setPosition({245, 0, -310});  // on the pavement
  // The place was set in the client alone, so the move is sent as well.
  ParkService::gI().doMove(Mirel::own()->GetPosition(), 0);
  expect("step 100");
  // Runs before each press and takes the seat again when an earlier one has left the car.
  pressAll({"BtnInCar", "BtnExit"}, [this] {
    if (Mirel::own()->isDriving()) return;
    expect("tap /Canvas/PanelGeneral/MainScr/Bot/MenuBotCar/MenuInCar/BtnInCar");
    waitFor("the driver's seat", [] { return Mirel::own()->isDriving(); });
    expect("step 10");
  });
}

TEST_F(Display, isAliveInAWaitingRoomAndInAMatch) {
  constexpr int kShortSong = 5;
  minh.enter(server->gamePort());
  minh.join(maps::kSquare);
  open({kShortSong, Dance::STYLE_4K, 0, Dance::MODE_NORMAL});
  const auto enter = [this] {
    seeRooms();
    tapRoom(0);
    isInRoom();
    expect("step 200");
  };
  goTo(maps::kSquare);
  GameScr::gI().doJoin("dance");
  enter();
  pressAll({"BackBtn"});

  // Entered a second time, because the way out was pressed last.
  enter();
  expect("tap /Canvas/PanelGeneral/WaitRoomScr/Bottom/BGMusicBox/BtnPlay");
  expect("step 100");
  minhs.doStart();
  expect("wait 20 screen=DanceScr");
  minhs.doLoaded(1);
  ASSERT_TRUE(runUntil([] { return DanceScr::gI().match->phase == DanceMatch::Phase::Playing; }));
  pressAll({});
}

// Buttons that lead away are left out everywhere, since hurryOver must get back to the same open
// windows by escape after each tap.
TEST_F(Display, leadsNervousFingersNoFurther) {
  hurryOver({"BtnExit"});
  goTo(maps::kPark);
  hurryOver({"BtnExit"});

  minh.enter(server->gamePort());
  minh.join(maps::kSquare);
  open({5, Dance::STYLE_4K, 0, Dance::MODE_NORMAL});
  goToRooms();
  hurryOver({"BackBtn", "Row 0", "QuickPlay"});  // the rooms have a story of their own
  tapRoom(0);
  isInRoom();
  hurryOver({"BackBtn"});

  server->command("raceRooms 1 3");
  goTo(maps::kSquare);
  GameScr::gI().doJoin("racing");
  expect("wait 20 screen=RaceFindRoomScreen");
  expect("wait 20 popup=none");
  expect("step 15");  // it is bright again
  expect("tap /Canvas/PanelGeneral/RaceFindRoomScr/Bg/BGbottom/QuickPlay");
  expect("wait 20 screen=RaceWaitingRoomScr");
  hurryOver({"BackBtn", "BtnPlay"});
}

}  // namespace
