#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/shop/ShopScr.h"
#include "client/shop/StoreScreen.h"
#include "client/ui/InfoPopup.h"
#include "client/world/Figure.h"
#include "client/world/Load.h"
#include "engine/ui/Label.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

constexpr int16_t kJacket = 421, kHoodie = 422;
constexpr int32_t kMonth = 1'300;

struct Shops : Play {
  Shops() {
    create("Lan");
    GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
    ParkService::gI().doJoin(maps::kStreet, -1, Vec3(0));
    arrive();
  }
  void arrive() {
    expect("wait 10 room=11");
    expect("wait 10 popup=none");
  }
  void enterByDoor() {
    const Object* const door = Load::gI().mapObject->findDeep("shop");
    ASSERT_TRUE(door);
    own().setPosition(door->position() + Vec3(20, 0, 40));
    expect("step 200");  // the camera follows
    expect("tap3d /" + Load::gI().mapObject->name + "/shop");
    waitFor("the shop", [] { return ShopScr::gI().IsCurrent(); });
    expect("wait 10 popup=none");
    waitFor("the figure", [] { return figure() && ShopScr::gI().defaultMirel->isShown(); });
  }
  static Mirel& own() { return *Mirel::own(); }
  static Mirel* figure() {
    const auto& shown = ShopScr::gI().defaultMirel;
    return shown ? &shown->mirel() : nullptr;
  }
  static bool wears(const Mirel& who, int16_t part) { return who.clothes.getSeriByID(part) != nullptr; }

  const std::string store = "/Canvas/PanelDialog/StoreScr/";
  const std::string cells = store + "MenuChucNang/BgStore/ScrollViewTab/Content/";
};

TEST_F(Shops, aJacketIsTriedOnPaidAndWornBeforeTheDoor) {
  enterByDoor();
  const int32_t coins = Canvas::gI().purse.money1;
  expect("tap " + cells + "Row 1");
  EXPECT_TRUE(wears(*figure(), kHoodie));
  expect("tap " + cells + "Row 0");
  EXPECT_TRUE(wears(*figure(), kJacket) && !wears(*figure(), kHoodie));
  EXPECT_FALSE(wears(own(), kJacket));

  expect("tap " + cells + "Row 0/BtnMua");
  expect("tap /Canvas/PanelPopup/ItemTabPopup/Bg/BgBot/Amonth/Btn");
  expect("wait 10 popup=InfoPopup");
  EXPECT_TRUE(wears(own(), kJacket));
  EXPECT_EQ(Canvas::gI().purse.money1, coins - kMonth);
  expect("step 20");
  EXPECT_EQ(Canvas::gI().purse.money1, coins - kMonth) << "the true balance follows";

  InfoPopup::gI().end();
  expect("tap " + store + "BtnBack");
  arrive();
  const Vec3 door = Load::gI().mapObject->findDeep("shop")->position();
  EXPECT_LT(glm::distance(own().GetPosition(), door), 50);
  EXPECT_FALSE(figure());
  EXPECT_TRUE(own().gameObj->active() && wears(own(), kJacket));
}

}  // namespace
