/*
 * Opens each entry of Showcase::all() in several window sizes and checks that something shows,
 * that its texts fit and that it goes away again. The first test repeats this per language and
 * compares the number of objects in the scene and the log between rounds. The other two open a
 * window in one shape, resize it and expect the same layout or camera angles as if it had been
 * opened in the final shape. They share the Canvas and popup singletons, so each round has to end
 * with closeWhatIsOpen and a few frames.
 */
#include "client/data/AssetManager.h"
#include "client/shell/ScreenManager.h"
#include "client/ui/Dialog.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Showcase.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/longest.h"
#include "client/ui/popups/AutoHidePopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/popups/SystemDiaLog.h"
#include "engine/core/Task.h"
#include "engine/render/Camera.h"
#include "engine/ui/Button.h"
#include "tests/client/looks.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

size_t countObjects() {
  size_t count = 0;
  for (auto& top : scene().top()) top->visit([&](Object&) { ++count; });
  return count;
}

// Lines of the log since that one which tell of a fault, and not of what the server sends meanwhile.
std::string faultsSince(const std::string& first) {
  // The mark is a line that the test itself logs before it opens a window. It holds name, language
  // and width, and the four widths differ, so a mark from an earlier round isn't taken for this
  // one.
  std::string faults;
  for (const std::string& line : logSince(first))
    if (!line.starts_with("nobody reads")) faults += line + '\n';
  return faults;
}

// Popups and dialogs are asked to close, while the menu and the screen are just taken off. The
// callers draw some frames afterwards before they look at the result.
void closeWhatIsOpen() {
  Canvas& canvas = Canvas::gI();
  MsgPopup::gI().endNoWait();
  if (canvas.currentPopup) canvas.currentPopup->close();
  AutoHidePopup::gI().close();
  if (canvas.currentSystemDialog) SystemDiaLog::gI().time = 0;
  if (canvas.currentDialog) canvas.currentDialog->done();
  canvas.currentMenu = nullptr;
  if (canvas.currentScreen()) ScreenManager::gI().SetCurrent(nullptr);
}

// Everything that can be opened, in the languages with the longest words and with the most marks on them.
TEST_F(Play, everyWindowOpensFitsAndCloses) {
  ASSERT_FALSE(Showcase::all().empty());
  for (const char* language : {"en", "vi", "id"}) {
    nextRun();
    begin(language);
    single<SampleNames>().areWidest = true;
    MsgPopup::gI().endNoWait();
    BackgroundMusic::gI().isPlayMusic = false;  // a song would come at any time, as one more object
    delayLine(0);                               // and so would a late list
    for (const int16_t present : {960, 961})    // or what the compass shows
      waitFor("a present", [=] {
        return bool(AssetManager::gI().GetAssetAsync(AssetKind::Scene, present, true)->GetAsset());
      });
    // Made anew for each language, as counts are compared between window sizes only.
    std::map<std::string, size_t> objects;  // once all have been made
    for (Vec2 size : {Vec2(1920, 1080), Vec2(1440, 1080), Vec2(2400, 1080), Vec2(1280, 576)}) {
      window().resize(int(size.x), int(size.y));
      expect("frame 2");
      for (auto& each : Showcase::all()) {
        const std::string what = each.name + " in " + language + " at " + std::to_string(int(size.x)) + ": ";
        log(what);
        each.open();
        expect("frame 3");
        const Canvas& canvas = Canvas::gI();
        EXPECT_TRUE(canvas.currentSystemDialog || canvas.currentPopup || canvas.currentDialog ||
                    canvas.currentMenu || canvas.currentScreen() || AutoHidePopup::gI().isShown())
            << what << "nothing opened";
        expectTextsToFit(what);
        closeWhatIsOpen();
        expect("frame 3");
        Canvas::gI().currentSystemDialog = nullptr;  // it keeps its place
        EXPECT_FALSE(canvas.currentPopup || canvas.currentDialog) << what << "something stayed open";
        for (auto* layer : {"/Canvas/PanelPopup", "/Canvas/PanelDialog"})
          for (auto& left : scene().find(layer)->children())
            EXPECT_FALSE(left->active() && left->name != "PanelPopupHolder")
                << what << left->path() << " still shows";
        // The first size may still create things that stay for good, so neither the count nor the
        // log is judged in it.
        if (size == Vec2(1920, 1080)) continue;
        const size_t count = countObjects();
        // try_emplace keeps the count that came first: the round at 1440 stores, say, 5000 and
        // agrees with itself, and those at 2400 and 1280 must then find 5000 again.
        EXPECT_EQ(objects.try_emplace(each.name, count).first->second, count)
            << what << "objects were left over";
        EXPECT_EQ(faultsSince(what), "") << what;
      }
    }
  }
}

// Keyed by path, so that a button can be found again when the same window is opened a second time.
std::map<std::string, Area> placesOfButtons() {
  std::map<std::string, Area> all;
  for (const Button* const each : scene().find("/Canvas")->getBelow<Button>(false))
    all[each->object().path()] = each->rect().onScreen();
  return all;
}

// A phone is turned, or a window is drawn wider, while it shows.
TEST_F(Play, everyWindowFitsTheShapeThatItGetsLater) {
  begin("en");
  MsgPopup::gI().endNoWait();
  BackgroundMusic::gI().isPlayMusic = false;
  const auto resize = [this](Vec2 size) {
    window().resize(int(size.x), int(size.y));
    expect("frame 2");
  };
  const Vec2 tall(950, 1040), wide(1920, 1080);
  for (auto& each : Showcase::all()) {
    std::map<std::string, Area> places[2];
    // The first pass opens in the wide shape and gives the places to compare with; the second
    // opens in the tall one and is widened while it shows.
    for (const bool isLater : {false, true}) {
      resize(isLater ? tall : wide);
      each.open();
      expect("frame 14");  // it has stopped growing
      if (isLater) resize(wide);
      places[isLater] = placesOfButtons();
      closeWhatIsOpen();
      expect("frame 3");
      Canvas::gI().currentSystemDialog = nullptr;
    }
    for (const auto& [path, place] : places[0]) {
      const auto later = places[1].find(path);
      // A button that only one of the two passes has can't be compared.
      if (later == places[1].end()) continue;
      EXPECT_LT(glm::distance(place.center(), later->second.center()), 4) << each.name << ": " << path;
    }
  }
}

// Whoever tries something on stands beside the goods.
TEST_F(Play, theViewIntoAShopFitsTheShapeThatItGetsLater) {
  begin("en");
  MsgPopup::gI().endNoWait();
  const auto look = [this](Vec2 opened, Vec2 shown) {
    window().resize(int(opened.x), int(opened.y));
    expect("open ShopScr");
    expect("frame 2");
    window().resize(int(shown.x), int(shown.y));
    expect("frame 2");
    const Vec3 angles = Main::gI().camera->object().euler();
    closeWhatIsOpen();
    expect("frame 2");
    return angles;
  };
  const Vec2 tall(950, 1040), wide(1920, 1080);
  // The two shapes must give different angles, or the two comparisons below would hold even if
  // resizing did nothing.
  EXPECT_NE(look(wide, wide), look(tall, tall));
  EXPECT_EQ(look(wide, tall), look(tall, tall));
  EXPECT_EQ(look(tall, wide), look(wide, wide));
}

}  // namespace
