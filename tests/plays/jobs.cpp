/*
 * Plays the job screen of the client against a test server: a job is chosen, food is cooked,
 * stages open, and the client leaves or restarts in the middle of the work. The Jobs fixture
 * brings each test to NgheNghiepScr with eggs in the inventory. From there the tests go on by
 * taps, by calls to GlobalService, or by messages handed straight to the message handler. Counts
 * are read from the client's own Inventory, so the tests wait for the server's answer, or call
 * ask() and let some steps pass, before they compare.
 */
#include "client/texts/jobs.h"

#include "client/base/maps.h"
#include "client/inventory/Inventory.h"
#include "client/jobs/ChooseJobPopup.h"
#include "client/jobs/NgheNghiepScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/shop/kinds.h"
#include "client/texts/inventory.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/core/log.h"
#include "engine/ui/Label.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

constexpr int16_t kEgg = 107, kSalt = 201, kBreakfastEgg = 301;
const std::string kScreen = "/Canvas/PanelOut/NgheNghiepScr/", kCraft = kScreen + "BackGround_Item/",
                  kRecipes = kScreen + "BgStore/ScrollViewTab/Content/",
                  kCells = "/Canvas/PanelDialog/StoreScr/MenuChucNang/BgStore/ScrollViewTab/Content/";

struct Jobs : LastingPlay {
  Jobs() {
    create("Lan");
    goTo(maps::kPark);  // at home there is no button for it
    Hud::gI().doPerformButton(MyScreen::BT_JOB);
    expect("wait 10 popup=ChooseJobPopup");
    expect("tap /Canvas/PanelPopup/ChooseJobPopup/Bg/BtnJobCooking");
    expect("tap /Canvas/PanelPopup/ChooseJobPopup/Bot/BtnChooseJob");
    expect("wait 10 screen=NgheNghiepScr");
    // The tests note their starting counts at once, so the constructor ends only after the eggs
    // have arrived. A count taken earlier would be 0, and differences such as eggs - 1 would be
    // wrong.
    waitFor("the materials", [] { return owned(kEgg) > 0; });
    expect("step 20");
  }
  static int owned(int16_t id) { return Inventory::gI().numItemInventoryByIdInfo(id, ItemInventory::ITEM); }
  // Into the first place for extras: nothing, salt.
  void choose(int row) {
    // Row 0 is the choice of nothing and row 1 is salt, so choose(0) empties the place again.
    const std::string cell = kCells + "Row " + std::to_string(row);
    expect("tap " + kCraft + "ImgItem/ImgBgCell/Cell_0");
    expect("step 20");
    expect("tap " + cell);
    expect("step 20");
    expect("tap " + cell + "/BtnMua");
    expect("step 30");
  }
  void putSaltIn() { choose(1); }
  // Hands the payload to the client as a JOB message, without the network. It runs inside guarded
  // because some tests pass messages that are cut short, and want to look at the screen
  // afterwards.
  static void receive(Bytes payload) {
    Message message(Cmd_Message::JOB, std::move(payload));
    guarded("a job", [&] { GlobalMessageHandler::gI().onMessage(message); });
  }
  void cook() {
    expect("tap " + kCraft + "Background_Da/BtnCheTao");
    tapOk();
    expect("step 20");
  }
};

TEST_F(Jobs, anEggIsCookedWithAPinchOfSalt) {
  const int eggs = owned(kEgg), salt = owned(kSalt);
  const int32_t coins = Canvas::gI().purse.money1;
  putSaltIn();  // the first recipe is chosen already
  expect("tap " + kCraft + "Background_Da/BtnCheTao");
  expect("step 60");
  // The first order is still under way here. If this tap started another one, two eggs would be
  // gone and the check for eggs - 1 below would fail.
  expect("tap " + kCraft + "Background_Da/BtnCheTao");  // one at a time
  tapOk();
  waitFor("the egg", [] { return owned(kBreakfastEgg) == 1; });
  EXPECT_EQ(owned(kEgg), eggs - 1);
  EXPECT_EQ(owned(kSalt), salt - 1);
  EXPECT_EQ(Canvas::gI().purse.money1, coins - 20);
  server->command("give item 107 5");
  Inventory::gI().ask();
  // One egg was cooked and five were given: -1 + 5 = 4 more than at the start.
  waitFor("more eggs", [&] { return owned(kEgg) == eggs + 4; });
  expect("step 5");
  EXPECT_NE(
      expect("text " + kCraft + "Background_Da/Image/Rock/Rock_0/numRequest").find(std::to_string(eggs + 4)),
      std::string::npos);

  restart();
  goTo(maps::kPark);
  Hud::gI().doPerformButton(MyScreen::BT_JOB);
  // The job was chosen before the restart, so the button now leads straight to the screen, without
  // ChooseJobPopup.
  expect("wait 10 screen=NgheNghiepScr");
  waitFor("the egg", [] { return owned(kBreakfastEgg) == 1; });
}

TEST_F(Jobs, whoeverLeavesEarlyHasMadeAndLostNothing) {
  const int eggs = owned(kEgg);
  GlobalService::gI().getInfoShopSupItem(usefulKinds::Open, 5, 0);  // a look into the shop of materials
  expect("wait 10 screen=ShopToolKit");
  expect("step 20");
  expect("key escape");
  expect("wait 5 screen=NgheNghiepScr");
  expect("tap " + kRecipes + "Row 0");
  expect("tap " + kCraft + "Background_Da/BtnCheTao");
  expect("step 100");
  expect("tap " + kScreen + "BtnBack");
  expect("wait 5 screen=GameScr");
  // Leaves time for an order that goes out late. Only then is the inventory asked for, so that the
  // counts below would show it.
  expect("step 600");
  Inventory::gI().ask();
  expect("step 20");
  EXPECT_EQ(owned(kEgg), eggs);
  EXPECT_EQ(owned(kBreakfastEgg), 0);
}

TEST_F(Jobs, aLockedRecipeSaysSo) {
  expect("tap " + kRecipes + "Row 2");
  EXPECT_NE(InfoPopup::gI().txtInfo->text().find("level 2"), std::string::npos);
}

TEST_F(Jobs, aCraftIsLearnedOnce) {
  const int eggs = owned(kEgg);
  // The job is already learned in the constructor. Asking again must not hand out the materials a
  // second time, so the number of eggs stays.
  GlobalService::gI().sendJob(1, 0);
  GlobalService::gI().sendJob(1, 3);
  Inventory::gI().ask();
  expect("step 30");
  EXPECT_EQ(owned(kEgg), eggs);
  EXPECT_EQ(expect("text " + kScreen + "BgStore/LevelJob"), "STAGE 1");
}

TEST_F(Jobs, theNextStageOpensWithTheLevel) {
  server->command("give item 107 9");
  server->command("give item 201 1");
  // The loop uses two pinches of salt and then none, and putSaltIn() takes the third. The wait for
  // zero salt below therefore needs exactly three in stock after the commands above.
  for (const int16_t extra : {kSalt, kSalt, int16_t(-1)}) {
    GlobalService::gI().createItemJob(kBreakfastEgg, std::array<int16_t, 3>{extra, -1, -1});
    tapOk();
    // The same order again counts once the last one is through.
    waitFor("its end", [] { return !Session::Game().orders.areUnderWay(); });
    expect("wait 5 popup=none");
  }
  expect("tap " + kRecipes + "Row 0");
  putSaltIn();
  cook();
  // The last salt is used up, and still stands there: the player decides how to go on.
  waitFor("the salt", [] { return owned(kSalt) == 0; });
  expect("step 5");
  EXPECT_EQ(expect("active " + kCraft + "ImgItem/ImgBgCell/Cell_0/Block"), "true");
  expect("tap " + kCraft + "Background_Da/BtnCheTao");
  EXPECT_EQ(InfoPopup::gI().txtInfo->text(), MyTT::KoDuNguyenLieu);
  tapOk();
  // Takes the used-up salt out of its place; with it still there, the tap on BtnCheTao was
  // refused.
  choose(0);
  cook();
  EXPECT_EQ(expect("text " + kScreen + "BgStore/Slider/TxtPercent"), "4");
  EXPECT_EQ(expect("text " + kScreen + "BgStore/LevelJob"), "STAGE 2");
  expect("tap " + kCraft + "Background_Da/BtnCheTao");
  EXPECT_EQ(InfoPopup::gI().txtInfo->text(), MyTT::KoDuNguyenLieu) << "the egg is of another stage";
}

TEST_F(Jobs, aLostConnectionMakesAndChargesOnceOrNot) {
  const int eggs = owned(kEgg);
  const int32_t coins = Canvas::gI().purse.money1;
  expect("tap " + kRecipes + "Row 0");
  expect("tap " + kCraft + "Background_Da/BtnCheTao");
  // The restart has to come after the server has seen the order, or there would be nothing to
  // lose.
  waitFor("the request", [this] { return server->command("log 3").find("recipe=301") != std::string::npos; });
  restart();
  Inventory::gI().ask();
  waitFor("what is left", [] { return owned(kSalt) > 0; });
  const int made = owned(kBreakfastEgg);
  EXPECT_LE(made, 1);
  EXPECT_EQ(owned(kEgg), eggs - made);
  // Both ends are right as long as they agree: with made = 1 an egg and 20 coins are gone, with
  // made = 0 neither is.
  EXPECT_EQ(Canvas::gI().purse.money1, coins - 20 * made);
}

// Another server tells them once, and then only how far one is.
TEST_F(Jobs, theRecipesStayKnown) {
  // Tells the client a job and a level without naming a recipe, and returns how many of the first
  // three rows are shown. Three rows after such a message must come from what the client knew
  // before.
  const auto recipes = [this](uint8_t job, uint8_t level) {
    receive({2, job, level, 0});
    expect("step 5");
    EXPECT_EQ(expect("text " + kScreen + "BgStore/Slider/TxtPercent"), std::to_string(level));
    const auto isShown = [](int row) {
      // The answer is compared as text, so a row that doesn't exist counts as not shown instead of
      // failing the test.
      return driver().answer("active " + kRecipes + "Row " + std::to_string(row)) == "ok true";
    };
    return isShown(0) + isShown(1) + isShown(2);
  };
  EXPECT_EQ(recipes(1, 7), 3);
  EXPECT_EQ(recipes(2, 1), 0) << "of another job";
  EXPECT_EQ(recipes(1, 8), 3);
  receive({2, 0, 0, 0});
  EXPECT_EQ(driver().state("popup"), "ChooseJobPopup") << "who has none chooses one";
}

TEST_F(Jobs, whatTheServerTellsBadlyChangesNothing) {
  receive({0});
  receive({0, 1, 1, 0});
  EXPECT_EQ(driver().state("popup"), "none");
  receive({2, 1, 9});
  // The 2 stands before a single recipe, 1 * 256 + 45 = 301, the breakfast egg. Below, the same 2
  // is followed by two recipes and the level is taken over; here it has to stay at 1.
  receive({2, 1, 9, 0, 0, 2, 1, 45});
  receive({3, 0, 0, 1, '!', 0});
  EXPECT_EQ(driver().state("popup"), "none");
  EXPECT_EQ(expect("text " + kScreen + "BgStore/Slider/TxtPercent"), "1");
  receive({2, 1, 9, 0, 0, 2, 127, 127, 1, 45});  // a recipe that nobody knows, and the egg
  EXPECT_EQ(expect("text " + kScreen + "BgStore/Slider/TxtPercent"), "9");
  expect("step 5");
  EXPECT_EQ(expect("active " + kRecipes + "Row 0"), "true");
  EXPECT_EQ(driver().answer("active " + kRecipes + "Row 1").find("true"), std::string::npos);
}

}  // namespace
