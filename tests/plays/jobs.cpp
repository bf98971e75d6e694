#include "client/base/MyTT.h"
#include "client/inventory/Inventory.h"
#include "client/jobs/ChooseJobPopup.h"
#include "client/jobs/NgheNghiepScr.h"
#include "client/ui/Hud.h"
#include "client/ui/InfoPopup.h"
#include "engine/ui/Label.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

constexpr int16_t kEgg = 107, kSalt = 201, kBreakfastEgg = 301;
const std::string kScreen = "/Canvas/PanelOut/NgheNghiepScr/", kCraft = kScreen + "BackGround_Item/",
                  kRecipes = kScreen + "BgStore/ScrollViewTab/Content/",
                  kInfo = "/Canvas/PanelPopup/InfoPopup/Bg/",
                  kCells = "/Canvas/PanelDialog/StoreScr/MenuChucNang/BgStore/ScrollViewTab/Content/";

struct Jobs : LastingPlay {
  Jobs() {
    create("Lan");
    Hud::gI().doPerformButton(MyScreen::BT_JOB);
    expect("wait 10 popup=ChooseJobPopup");
    expect("tap /Canvas/PanelPopup/ChooseJobPopup/Bg/Jobs/BtnJob_0");
    expect("tap /Canvas/PanelPopup/ChooseJobPopup/Bg/Bot/BtnChooseJob");
    expect("wait 10 screen=NgheNghiepScr");
    waitFor("the materials", [] { return owned(kEgg) > 0; });
    expect("step 20");
  }
  static int owned(int16_t id) { return Inventory::gI().numItemInventoryByIdInfo(id, ItemInventory::ITEM); }
  void closeMessage() {
    expect("wait 20 popup=InfoPopup");
    expect("tap " + kInfo + "Bot/BtnRight");
  }
};

TEST_F(Jobs, anEggIsCookedWithAPinchOfSalt) {
  expect("tap " + kCraft + "BtnCheTao");
  EXPECT_EQ(InfoPopup::gI().txtInfo->text(), MyTT::NoRecipeBuildJob);
  closeMessage();
  const int eggs = owned(kEgg), salt = owned(kSalt);
  const int32_t coins = Canvas::gI().purse.money1;
  expect("tap " + kRecipes + "Row 0");
  expect("tap " + kCraft + "ImgBgCell/Cell_0");
  expect("step 20");
  expect("tap " + kCells + "Row 1");
  expect("step 20");
  expect("tap " + kCells + "Row 1/BtnMua");
  expect("step 30");
  expect("tap " + kCraft + "BtnCheTao");
  expect("step 60");
  expect("tap " + kCraft + "BtnCheTao");  // one at a time
  closeMessage();
  waitFor("the egg", [] { return owned(kBreakfastEgg) == 1; });
  EXPECT_EQ(owned(kEgg), eggs - 1);
  EXPECT_EQ(owned(kSalt), salt - 1);
  EXPECT_EQ(Canvas::gI().purse.money1, coins - 20);

  restart();
  Hud::gI().doPerformButton(MyScreen::BT_JOB);
  expect("wait 10 screen=NgheNghiepScr");
  waitFor("the egg", [] { return owned(kBreakfastEgg) == 1; });
}

TEST_F(Jobs, whoeverLeavesEarlyHasMadeAndLostNothing) {
  const int eggs = owned(kEgg);
  expect("tap " + kRecipes + "Row 0");
  expect("tap " + kCraft + "BtnCheTao");
  expect("step 100");
  expect("tap " + kScreen + "BtnBack");
  expect("wait 5 screen=HouseScr");
  expect("step 600");
  Inventory::gI().ask();
  expect("step 20");
  EXPECT_EQ(owned(kEgg), eggs);
  EXPECT_EQ(owned(kBreakfastEgg), 0);
}

TEST_F(Jobs, aLockedRecipeSaysSo) {
  expect("tap " + kRecipes + "Row 2");
  EXPECT_NE(InfoPopup::gI().txtInfo->text().find("Level 2"), std::string::npos);
}

}  // namespace
