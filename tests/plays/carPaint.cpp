/*
 * Buys a look for the own car and follows it from the shop to the street. The player takes the
 * wheel, opens the shop, tries one row on and pays for another; then the purse, the news to a
 * bystander, the toast and the car's texture must all show it. The bot Nam stands on the same
 * street and listens, so one run covers both what the buyer and what a neighbour gets.
 */
#include "client/cars/CarObj.h"
#include "client/cars/CustomShopScr.h"
#include "client/characters/Mirel.h"
#include "client/net/Cmd_Message.h"
#include "client/net/ParkService.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/Figure.h"
#include "client/world/Taps.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Label.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

struct CarPaint : Play {
  CarPaint() { create("Lan"); }

  void goToTheRoad() {
    constexpr int kStreet = 11;
    goTo(kStreet);
    waitFor("the own car", [] { return bool(own().car); });
    // The figure is placed locally and then told to the server, so both know the same spot before
    // the button to get in is tapped.
    own().setPosition({245, 0, -310});
    ParkService::gI().doMove(own().GetPosition(), 0);
    expect("step 5");
    expect("tap " + kButtons + "BtnInCar");
    waitFor("the wheel", [] { return own().isDriving(); });
    expect("step 20");
  }
  void choose(int row) { expect("tap " + kCells + "Row " + std::to_string(row)); }
  void buy(int row) {
    choose(row);
    expect("tap " + kCells + "Row " + std::to_string(row) + "/BtnMua");
    expect("tap /Canvas/PanelPopup/ItemTabPopup/Bg/BgBot/Forever/Btn");
  }
  static Mirel& own() { return *Mirel::own(); }
  const std::string kButtons = "/Canvas/PanelGeneral/MainScr/Bot/MenuBotCar/MenuInCar/";
  const std::string kCells = "/Canvas/PanelDialog/StoreScr/MenuChucNang/BgStore/ScrollViewTab/Content/";
};

TEST_F(CarPaint, isTriedOnPaidAndSeenByAll) {
  Bot nam{"Nam"};
  nam.enter(server->gamePort());
  nam.join(11, {245, 0, -300});
  goToTheRoad();
  expect("tap " + kButtons + "BtnModCar");
  expect("wait 10 screen=CustomShopScr");
  waitFor("the car to try on", [] {
    const auto& preview = CustomShopScr::gI().preview;
    return preview && preview->mirel().car && preview->mirel().car->isActive();
  });
  const int32_t coins = Canvas::gI().purse.money1;
  choose(0);
  waitFor("the note", [this] { return server->command("log 30").find("kind=1 item=") != std::string::npos; });
  const auto material = [](Mirel& who) { return who.car->paintbody->get<Renderer>()->material(); };
  // Read after row 0 was tried on but before anything is paid, so a change seen later comes from
  // the purchase.
  const TexturePtr plain = material(own())->texture("_MainTex2");
  buy(1);
  waitFor("the payment", [=] { return Canvas::gI().purse.money1 == coins - 900; });
  constexpr int8_t kLook = 1;
  for (;;) {
    Message news = nam.wait(Cmd_Message::MIREL_CAR);
    // News of another kind is dropped before its ID is read. Each turn takes a fresh message, so a
    // half-read one does no harm.
    if (news.r.ReadSByte() != kLook || news.r.ReadInt() != own().ID) continue;
    news.r.ReadShort();
    EXPECT_EQ(news.r.ReadShort(), 2) << "flames";
    break;
  }
  waitFor("the news", [] { return UIQuickMsgPopup::toast()->content->text() == "Your car has a new look!"; });
  expect("tap /Canvas/PanelDialog/StoreScr/BtnBack");
  expect("wait 5 screen=GameScr");
  waitFor("the flames", [&] { return material(own())->texture("_MainTex2") != plain; });
  EXPECT_FALSE(CustomShopScr::gI().preview);
  EXPECT_TRUE(own().isDriving());

  Taps::doJoin(Object::make("shopModCar"), own().GetPosition() + Vec3(50, 0, 0));
  EXPECT_EQ(driver().state("screen"), "CustomShopScr") << "its gate is a button, too";
  EXPECT_EQ(own().moveToJoin, "");

  // No decal is given with this car, so the bought one must not carry over and the ID is -1.
  own().SetInfoCar({.idCar = 3899, .color = 0x0000ff});
  EXPECT_EQ(own().carInfo().idDecal, -1) << "another car has no flames";
}

}  // namespace
