// Trying one's luck: two wheels that stop where the server says, and videos that pay.
#include <optional>
#include <random>
#include <thread>
#include <utility>

#include "client/base/maps.h"
#include "client/data/ResGame.h"
#include "client/luck/RotateItemScr.h"
#include "client/luck/RouletScr.h"
#include "client/luck/UIRotateRoulet.h"
#include "client/luck/kinds.h"
#include "client/media/RewardedAds.h"
#include "client/media/VideoManager.h"
#include "client/media/VideoPopup.h"
#include "client/net/Cmd_Message.h"
#include "client/social/questions.h"
#include "client/texts/connection.h"
#include "client/texts/gifts.h"
#include "client/texts/social.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Load.h"
#include "engine/device/Service.h"
#include "engine/net/TcpSocket.h"
#include "engine/render/Camera.h"
#include "engine/resources/Library.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/video/VideoPlayer.h"
#include "server/Reply.h"
#include "tests/plays/Play.h"
#include "tests/plays/Relay.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

// Plays the roulette, the prize wheel and the paying videos through the client's real screens
// against a test server. Most turns are fixed beforehand with the server's slot command, which
// therefore has to come before the touch that starts the turn. The tests then compare where the
// wheel stands, when the prize is told and what the purse holds. The screens are single shared
// objects, so a chosen item or a running automatic turn stays set within a test until something
// changes it.
constexpr const char* kOK = "/Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight";

struct Luck : Play {
  Luck() { create("Lan"); }
  static std::string message() { return InfoPopup::gI().txtInfo->text(); }
  // Gems lie in two balances. Their sum is compared, so a test needn't know from which of them a
  // turn is paid.
  static int32_t gems() { return Canvas::gI().purse.money2 + Canvas::gI().purse.money3; }
  // Slots lie 30 degrees apart. The remainder falls between -180 and 180, so whole turns drop out:
  // an angle of 725 is 5 degrees from slot 0, and 350 is 10 degrees from it, not 350.
  static float toSlot(float angle, int slot) {  // how far it stands from there, in degrees
    return std::fabs(std::remainder(angle - float(slot) * 30, 360.f));
  }
};

TEST_F(Luck, theRouletteStopsAtEachSlotAtEachSpeed) {
  server->command("roulette 3");
  waitFor("the roulette", [] { return RouletScr::gI().IsCurrent(); });
  UIRotateRoulet& wheel = *RouletScr::gI().wheel;
  // Nothing puts the wheel back between turns, so each one after the first begins wherever the
  // last one ended.
  for (const int speed : {1, 2, 4})
    for (int turn = 0; turn < 34; ++turn) {
      const int slot = turn % kSlots;
      wheel.timeLapRotate = speed;
      wheel.setDisRoulet("", slot);
      // The limit of 1000 steps makes a wheel that never stops fail the check below instead of
      // hanging the test.
      for (int left = 1000; wheel.isRotate && left > 0; --left) wheel.step();
      EXPECT_FALSE(wheel.isRotate);
      // A slot reaches 15 degrees to either side of its middle. With 11 at most, the wheel stands
      // clearly inside the slot and not on a border.
      EXPECT_LE(toSlot(wheel.object().euler().z, slot), 11) << slot << " at speed " << speed;
    }
}

TEST_F(Luck, aTurnOfTheRouletteIsToldWhenItStands) {
  const int32_t before = gems();
  server->command("slot 2");
  server->command("roulette 1");
  waitFor("the roulette", [] { return RouletScr::gI().IsCurrent(); });
  RouletScr& screen = RouletScr::gI();
  // The number of turns is waited for separately, since the screen being open doesn't show that
  // the number has arrived.
  waitFor("the turns", [&] { return screen.numButtRoulet == 1; });
  expect("tap /Canvas/PanelGeneral/RouletScr/Circle/Button");
  waitFor("the wheel", [&] { return screen.wheel->isRotate; });
  // The history must stay empty while the wheel turns, or it would give the prize away. The same
  // list is looked at again once the popup is closed.
  EXPECT_EQ(expect("children /Canvas/PanelGeneral/RouletScr/History/Bg/Notification/Viewport/Content"), "");
  expect("wait 30 popup=InfoItemPopup");
  EXPECT_EQ(InfoItemPopup::gI().txtName->text(), "You have won 10 gems!");
  InfoItemPopup::gI().close();
  expect("step 10");
  EXPECT_NE(expect("children /Canvas/PanelGeneral/RouletScr/History/Bg/Notification/Viewport/Content"), "");
  EXPECT_EQ(gems(), before + 10);
  expect("tap /Canvas/PanelGeneral/RouletScr/Circle/Button");
  tapOk();
  EXPECT_EQ(message(), MyTT::noTurnsLeft);
  EXPECT_FALSE(screen.wheel->isRotate);
  // That is one day in seconds, after which the server grants turns anew: 5, not the 1 given by
  // the command above.
  server->command("pass 86400");
  waitFor("the turns of the next day", [&] { return screen.numButtRoulet == 5; });
  expect("tap /Canvas/PanelGeneral/RouletScr/Back");
  EXPECT_EQ(driver().state("screen"), "HouseScr");
}

TEST_F(Luck, whatOthersWinIsReadAtOnce) {
  Bot nam("Nam");
  nam.enter(server->gamePort());
  server->command("slot 2");
  // Nam is logged in as well, so the command names the player it is meant for.
  server->command("to Lan roulette");
  waitFor("the roulette", [] { return RouletScr::gI().IsCurrent(); });
  const Object& lines = RouletScr::gI().history->content().object();
  // The list is empty before Nam plays, so the line that appears later can only be news that came
  // after this.
  EXPECT_TRUE(lines.children().empty());
  nam.global.sendRoulet();
  waitFor("the news", [&] { return !lines.children().empty(); });
  EXPECT_EQ(lines.child(0).find("Notices")->need<Label>().text(), "Nam has won 10 gems");
  EXPECT_FALSE(RouletScr::gI().wheel->isRotate);
}

TEST_F(Luck, aListOfFewerPrizesHasNothingInTheOtherSlots) {
  server->command("roulette");
  waitFor("the roulette", [] { return RouletScr::gI().IsCurrent(); });
  // This list of two replaces the one the roulette opened with and fills slots 0 and 1 only. Slot
  // 5 is pressed first, because the popup that slot 1 opens stays open.
  RouletScr::gI().setItemRoulet(Prizes(2, {Prize::Coins, 5961, 500}));
  const Object& slots = *RouletScr::gI().wheel->object().find("RewardRoulet");
  for (const auto& [slot, popup] : {std::pair(5, "none"), {1, "InfoItemPopup"}}) {
    slots.child(size_t(slot)).need<Button>().press();
    EXPECT_EQ(driver().state("popup"), popup) << slot;
  }
}

TEST_F(Luck, theWheelStopsWhereTheServerSaysAndEndsWithWhatWasChosen) {
  RotateItemScr& screen = RotateItemScr::gI();
  server->command("wheel");
  waitFor("the wheel", [&] { return screen.IsCurrent(); });
  for (int slot = 0; slot < kSlots; ++slot) {
    // The remainder by 3 shares the slots out: 0, 3, 6 go without either flag, 1, 4, 7 with the
    // first and 2, 5, 8 with the second. Both are set anew each time, so they are never on
    // together.
    screen.isX2 = slot % 3 == 1;
    screen.isX3 = slot % 3 == 2;
    screen.showRotateGiftForPlayer(slot, "won", {Prize::Coins, 5961, 1});
    EXPECT_TRUE(runUntil([&] { return !screen.isRotateItem; }));
    // The sign is reversed because this wheel's angle runs the other way from the roulette's. Up
    // to 15 degrees, half a slot, is still the right slot.
    EXPECT_LE(toSlot(-screen.rootRotate->localEuler().z, slot), 15) << slot;
    expect("wait 10 popup=InfoItemPopup");
    InfoItemPopup::gI().close();
  }
  screen.RecoverButtonSpin();
  constexpr int kHat = 5;
  server->command("slot " + std::to_string(kHat));
  // Automatic turns go on until this item is won. The server is told to stop at its slot, so a
  // single prize must end them.
  screen.idTargetItem = 502;
  expect("tap /Canvas/PanelGeneral/RotateItemScr/BtnAuto");
  waitFor("the prize", [] { return InfoItemPopup::gI().isCurrent(); });
  EXPECT_FALSE(screen.isAuto);
  InfoItemPopup::gI().close();

  expect("tap /Canvas/PanelGeneral/RotateItemScr/BtnAuto");
  EXPECT_TRUE(screen.isAuto);
  // The next prize comes while another screen covers the wheel. It is then told in a plain
  // message, and the automatic turns must be over when the player returns.
  expect("open MoneyScr");
  screen.showRotateGiftForPlayer(0, "won", {Prize::Coins, 5961, 1});
  tapOk();
  expect("key escape");
  EXPECT_EQ(driver().state("screen"), "RotateItemScr");
  EXPECT_FALSE(screen.isAuto) << "it would wait for a turn that is over";
  server->command("wheelends Come back tomorrow!");
  waitFor("the end", [] { return InfoPopup::gI().isCurrent(); });
  EXPECT_EQ(message(), "Come back tomorrow!");
  EXPECT_EQ(driver().state("screen"), "HouseScr");
}

TEST_F(Luck, aTurnOfTheWheelCostsGems) {
  const std::string kButton = "1340 540";
  RotateItemScr& screen = RotateItemScr::gI();
  const int32_t before = gems();
  server->command("slot 6");
  server->command("wheel");
  waitFor("the wheel", [&] { return screen.IsCurrent(); });
  expect("hold " + kButton + " 0.5");
  waitFor("the turn", [&] { return screen.isRotateItem; });
  // goBack() returning true while the screen stays means that the wish to leave was taken up and
  // turned down.
  EXPECT_TRUE(screen.goBack() && screen.IsCurrent()) << "nobody leaves a wheel that turns";
  expect("step 10");
  // The label is copied while the wheel turns and serves below as the balance before the prize.
  // The purse itself is raised as soon as the server's word comes, well before the player may see
  // it.
  const std::string coins = ResGame::gI().BtnCoin->text();
  const auto flies = [] { return Main::gI().panelWorld->find("GoAddMoney_1_2000") != nullptr; };
  waitFor("the balance", [&] { return Canvas::gI().purse.money1 > ResGame::convertStringToMoney(coins); });
  EXPECT_FALSE(flies()) << "told too early";
  expect("hold " + kButton + " 0.1");  // which costs nothing
  expect("wait 60 popup=InfoItemPopup");
  EXPECT_EQ(InfoItemPopup::gI().txtName->text(), "You have won 2.000 coins!");
  // Only one turn is paid, although the button was held a second time while the wheel was turning.
  EXPECT_EQ(gems(), before - 5);
  EXPECT_EQ(ResGame::convertStringToMoney(coins) + 2000, Canvas::gI().purse.money1) << "told too early";
  expect("step 5");
  // The flying coins wait until the popup is closed, as they would pass unseen behind it.
  EXPECT_FALSE(flies()) << "behind the prize";
  InfoItemPopup::gI().close();
  waitFor("the coins", flies);

  // Taking away exactly what each balance holds leaves no gems at all, so the next turn has to be
  // refused.
  server->command("money 3 " + std::to_string(-Canvas::gI().purse.money3));
  server->command("money 2 " + std::to_string(-Canvas::gI().purse.money2));
  expect("hold " + kButton + " 0.2");
  waitFor("the refusal", [] { return message() == "A turn costs 5 gems. You don't have enough."; });
  expect(std::string("tap ") + kOK);

  // In a narrower window it moves towards the middle.
  const auto place = [] {
    for (const auto& each : Main::gI().camera->object().children())
      if (each->name.starts_with("MainCircleObj")) return each->localPosition().x;
    return 0.f;
  };
  const float wide = place();
  engine::window().resize(900, 700);
  expect("step 2");
  // The distance from the middle must shrink by more than half a unit, whichever side the wheel is
  // on; from 3 units it would have to fall below 2.5.
  EXPECT_LT(std::abs(place()), std::abs(wide) - 0.5f);
  expect("tap /Canvas/PanelGeneral/RotateItemScr/BtnBack");
  expect("wait 5 screen=HouseScr");
}

TEST_F(Luck, theRouletteDoesNotTurnByItselfForAFullPurse) {
  server->command("roulette 3");
  waitFor("the roulette", [] { return RouletScr::gI().IsCurrent(); });
  // This is 50,000 short of 2,147,483,647, the largest signed 32-bit number, and it is added to
  // what the purse already has. No room is left for a prize.
  server->command("money 1 2147433647");
  expect("tap /Canvas/PanelGeneral/RouletScr/Auto");
  expect("wait 5 popup=InfoPopup");
  EXPECT_EQ(message(), "Your purse has no room for so much.");
  waitFor("the end", [] { return !RouletScr::gI().isAuto; });
  // A refused turn isn't used up: all three are still there.
  EXPECT_EQ(RouletScr::gI().numButtRoulet, 3);
}

TEST_F(Luck, theLastPrizeIsReadBeforeTheGemsAreMissed) {
  server->command("slot 0");
  server->command("wheel");
  waitFor("the wheel", [] { return RotateItemScr::gI().IsCurrent(); });
  server->command("money 3 -100");
  server->command("money 2 -193");
  // Seven gems pay for one turn and leave 2, so the automatic turn that follows is bound to be
  // refused.
  waitFor("the last gems", [] { return gems() == 7; });
  RotateItemScr::gI().idTargetItem = 502;  // which doesn't come
  expect("tap /Canvas/PanelGeneral/RotateItemScr/BtnAuto");
  expect("wait 60 popup=InfoItemPopup");
  EXPECT_EQ(InfoItemPopup::gI().txtName->text(), "You have won 500 coins!");
  // Once the automatic turns have ended, the refusal has come. The prize must still be in front,
  // and the refusal is read only after it has been confirmed.
  waitFor("the refusal", [] { return !RotateItemScr::gI().isAuto; });
  EXPECT_EQ(driver().state("popup"), "InfoItemPopup");
  tapOk();
  EXPECT_EQ(message(), "A turn costs 5 gems. You don't have enough.");
  EXPECT_EQ(gems(), 2);
}

TEST_F(Luck, aFingerOnTheButtonPaysNothingWhileTheWheelBeginsByItself) {
  const int32_t before = gems();
  RotateItemScr& screen = RotateItemScr::gI();
  server->command("slot 0");
  server->command("wheel");
  waitFor("the wheel", [&] { return screen.IsCurrent(); });
  screen.idTargetItem = 502;
  // The server is kept from answering, so that the finger comes down between asking for the
  // automatic turn and its beginning. Lifting it later must not ask, and pay, for a second one.
  sleep(true);
  expect("tap /Canvas/PanelGeneral/RotateItemScr/BtnAuto");
  expect("press 0 1340 540");
  expect("step 5");
  sleep(false);
  waitFor("the turn", [&] { return screen.isRotateItem; });
  screen.RecoverButtonSpin();  // no further one
  expect("release 0 1340 540");
  expect("wait 60 popup=InfoItemPopup");
  EXPECT_EQ(gems(), before - 5);
}

// One holds the button, the other lies beside it.
TEST_F(Luck, twoFingersTurnTheWheelOnce) {
  const int32_t before = gems();
  const RotateItemScr& screen = RotateItemScr::gI();
  server->command("slot 0");
  server->command("wheel");
  waitFor("the wheel", [&] { return screen.IsCurrent(); });
  for (const char* line : {"press 0 1340 540", "frame 5", "press 1 400 700", "frame 5", "release 0 1340 540"})
    expect(line);
  // Lifting the first finger starts nothing as long as the second still lies on the screen. The
  // turn is paid for when the last one goes.
  expect("step 20");
  EXPECT_EQ(gems(), before);
  expect("release 1 400 700");
  expect("wait 60 popup=InfoItemPopup");
  InfoItemPopup::gI().close();
  // The place beside the button does nothing by itself, so the second finger can't have been what
  // turned the wheel.
  expect("tap 400 700");
  expect("step 100");
  EXPECT_FALSE(screen.isRotateItem);
  EXPECT_EQ(gems(), before - 5);
}

TEST_F(Luck, friendsAskOnceOneHasLeftTheWheel) {
  server->command("wheel");
  waitFor("the wheel", [] { return RotateItemScr::gI().IsCurrent(); });
  // The requests are held back while the wheel is open, but the notice that follows isn't and must
  // not queue behind them. After leaving, the first who asked comes first.
  for (int i = 0; i < 20; ++i) startRequestAddFriend(7 + i, "Nam " + std::to_string(i));
  InfoPopup::gI().tellOfOther("Your shirt is sold");
  expect("wait 5 popup=InfoPopup");
  EXPECT_EQ(message(), "Your shirt is sold") << "however many ask";
  tapOk();
  expect("step 500");
  EXPECT_EQ(driver().state("popup"), "none");
  expect("tap /Canvas/PanelGeneral/RotateItemScr/BtnBack");
  expect("wait 5 popup=InfoPopup");
  EXPECT_EQ(message(), "Nam 0" + MyTT::muonketbanvoiban);
}

TEST_F(Luck, aWomanInTheStreetOffersTheWheel) {
  constexpr int32_t kLinh = 2'000'000'021;
  const std::string store = "/Canvas/PanelDialog/StoreScr/";
  goTo(maps::kStreet);
  waitFor("Linh", [] { return Load::gI().getMirel(kLinh) && Load::gI().getMirel(kLinh)->gameObj; });
  const Mirel& linh = *Load::gI().getMirel(kLinh);
  // The offset of 40 and 30 puts the player 50 units from her, near enough to talk to her.
  Canvas::gI().mirel->setPosition(linh.GetPosition() + Vec3(40, 0, 30));
  expect("step 200");
  expect("tap3d /Players/" + linh.gameObj->name + "/root/hip/mirel_" + std::to_string(kLinh));
  expect("step 2");
  expect("wait 10 active /Canvas/PanelWorld/MenuNPC");
  expect("tap /Canvas/PanelWorld/MenuNPC/Fan/Action: 0");
  expect("wait 10 screen=SelectRotateItem");
  expect("step 100");
  expect("tap " + store + "MenuChucNang/BgStore/ScrollViewTab/Content/Row 0");
  expect("step 60");
  expect("tap " + store + "BtnCommand");
  expect(std::string("tap ") + kOK);
  expect("wait 10 screen=RotateItemScr");

  // With the server at slot 0 the chosen item doesn't come, and the turns repeat: 10 gems less
  // means that two were paid. Slot 1 then yields the item and ends them.
  const int32_t before = gems();
  server->command("slot 0");
  expect("tap /Canvas/PanelGeneral/RotateItemScr/BtnAuto");
  expect("tap /Canvas/PanelGeneral/RotateItemScr/BtnX3");
  waitFor("another turn", [&] { return gems() == before - 10; });
  server->command("slot 1");
  waitFor("what was chosen", [] { return !RotateItemScr::gI().isAuto; });
  expect("wait 5 popup=none");
  expect("tap /Canvas/PanelGeneral/RotateItemScr/BtnBack");
  // Back leads to where the wheel was opened from: here the street, and not the house as in the
  // tests that open it by command.
  expect("wait 5 screen=GameScr");
}

TEST_F(Luck, nobodyIsStuckAtTheWheelWithoutAServer) {
  server->command("wheel");
  waitFor("the wheel", [] { return RotateItemScr::gI().IsCurrent(); });
  sleep(true);
  expect("hold 1340 540 0.5");
  expect("step 400");
  EXPECT_EQ(message(), MyTT::yeucauthatbai);
  expect(std::string("tap ") + kOK);
  // The player has already been told that the request failed, yet the answer that comes afterwards
  // must still turn the wheel.
  sleep(false);
  waitFor("the late turn", [] { return RotateItemScr::gI().isRotateItem; });
  dropConnection();
  // Losing the connection takes the screen's objects away even in the middle of a turn, so the
  // reference to the wheel must be empty.
  EXPECT_FALSE(RotateItemScr::gI().rootRotate);
}

// However the screen is left.
TEST_F(Luck, aTurnThatIsLeftTellsItsPrize) {
  RotateItemScr& screen = RotateItemScr::gI();
  // The slot is set once and holds for all three turns below, so each of them has to tell of the
  // same 2.000 coins.
  server->command("slot 6");
  const auto turn = [&] {
    expect("hold 1340 540 0.2");
    waitFor("the turn", [&] { return screen.isRotateItem; });
  };
  const auto read = [&](const char* where) {
    expect("wait 20 popup=InfoPopup");
    EXPECT_EQ(message(), "You have won 2.000 coins!") << where;
    tapOk();
  };
  server->command("wheel");
  waitFor("the wheel", [&] { return screen.IsCurrent(); });
  turn();
  expect("open TopScr");
  read("over the wheel");
  // The wheel lies under another screen now. Its end is told all the same, but the screen in front
  // must stay.
  server->command("wheelends Come back tomorrow!");
  tapOk();
  EXPECT_EQ(driver().state("screen"), "TopScr") << "a wheel that nobody sees leads nowhere";
  expect("key escape");
  expect("wait 5 screen=RotateItemScr");
  turn();  // it is there again
  goTo(13);
  read("in another place");
  // A small gain afterwards must show at once. If the abandoned turn still held gains back, this
  // one would not appear.
  server->command("money 1 7");
  waitFor("a later gain", [] { return Main::gI().panelWorld->find("GoAddMoney_1_7") != nullptr; });

  server->command("roulette 3");
  waitFor("the roulette", [] { return RouletScr::gI().IsCurrent(); });
  expect("tap /Canvas/PanelGeneral/RouletScr/Circle/Button");
  waitFor("the turn", [] { return RouletScr::gI().wheel->isRotate; });
  server->command("drop Lan");
  expect("wait 5 popup=InfoPopup");
  expect("step 800");  // by now it would stand
  // The prize mustn't push aside the word that the connection is lost. It is kept, and read after
  // the next login.
  EXPECT_EQ(message(), MyTT::MatKetNoi);
  beginAgain();
  read("after a new login");
}

// What another server tells around a prize, in another order.
TEST_F(Luck, aPrizeIsReadWhateverComesWithIt) {
  using server::Reply;
  Relay relay;
  const auto said = [](const Reply& reply) { return Relay::One(reply.command, reply.payload()); };

  RotateItemScr& screen = RotateItemScr::gI();
  // A full list of gems is sent right behind the prize. The prize must still be told as the 500
  // coins that were won, and not looked up in the list that has replaced the old one.
  Reply gems(Cmd_Message::GET_INFO_ROTATE_GIFT);
  gems.b(wheelKinds::Opening).b(kSlots);
  for (int i = 0; i < kSlots; ++i) gems.b(Prize::Gems).s(5962);
  server->command("slot 0");
  server->command("wheel");
  waitFor("the wheel", [&] { return screen.IsCurrent(); });
  relay.says[Cmd_Message::GET_INFO_ROTATE_GIFT] = [&](BytesView prize) {
    return Relay::Said{{Cmd_Message::GET_INFO_ROTATE_GIFT, prize}, said(gems)};
  };
  expect("hold 1340 540 0.2");
  expect("wait 60 popup=InfoItemPopup");
  EXPECT_EQ(InfoItemPopup::gI().txtName->text(), "You have won 500 coins!");
  InfoItemPopup::gI().close();
  expect("wait 10 active /Canvas/PanelGeneral/RotateItemScr/BtnBack");
  expect("tap /Canvas/PanelGeneral/RotateItemScr/BtnBack");

  // The winners come before the roulette, and the turns that are left before the prize.
  RouletScr& roulette = RouletScr::gI();
  std::optional<Relay::One> prize;
  // The second byte tells the kind of message. Notices from the server are dropped, so the history
  // holds just those told below. A win is kept until the next count of turns and sent after it;
  // the exchange empties the store, so no win goes out twice. With no win waiting, a count passes
  // through alone, as when the roulette opens.
  relay.says[Cmd_Message::ROULET] = [&](BytesView data) {
    const Relay::One one(Cmd_Message::ROULET, data);
    if (data[1] == rouletteKinds::Notice) return Relay::Said{};
    if (data[1] == rouletteKinds::Won) return prize = one, Relay::Said{};
    if (data[1] == rouletteKinds::SpinsLeft && prize) return Relay::Said{one, *std::exchange(prize, {})};
    return Relay::Said{one};
  };
  // The player bears the winner's name, so the second notice is about their own win and has to
  // wait until the wheel stands. Nam's was shown without waiting.
  Mirel::own()->name = "Lan Anh";
  const auto tellWinner = [&](const std::string& name) {
    const Relay::One one =
        said(Reply(Cmd_Message::ROULET).b(0).b(rouletteKinds::Notice).u(name + " has won"));
    relay.tell(one.command, one.data);
  };
  const Object& lines = roulette.history->content().object();
  tellWinner("Nam");
  server->command("roulette 3");
  waitFor("the winner", [&] { return lines.children().size() == 1; });
  expect("tap /Canvas/PanelGeneral/RouletScr/Auto");
  waitFor("the turn", [&] { return roulette.wheel->isRotate; });
  EXPECT_EQ(roulette.numButtRoulet, 2);
  tellWinner("Lan Anh");
  expect("step 20");
  EXPECT_EQ(lines.children().size(), 1u) << "told too early";
  waitFor("the last turn", [&] { return roulette.numButtRoulet == 0; });
  waitFor("the end", [&] { return !roulette.isAuto; });
  EXPECT_EQ(lines.children().size(), 2u);
}

TEST_F(Luck, aVideoThatIsSeenToItsEndPays) {
  const int32_t before = gems();
  const auto watch = [&](const char* answer) {
    // The answer is laid ready before the server offers the video, as the ad is asked for once the
    // offer comes.
    prepare("ads", answer);
    server->command("video");
    expect("step 60");
  };
  watch("skipped");
  EXPECT_EQ(gems(), before);
  watch("watched");
  waitFor("the gems", [&] { return gems() == before + 5; });
  for (const auto& [answer, text] : {std::pair("nofill", "There are no more ads today"),
                                     {"internal", "Ads are switched off"},
                                     {"fails", "The ad didn't start"}}) {
    watch(answer);
    EXPECT_EQ(message(), text);
    expect(std::string("tap ") + kOK);
  }
  // Of all the answers, only the one video that was watched has paid.
  EXPECT_EQ(gems(), before + 5);
}

TEST_F(Luck, aClipThatIsClosedEarlyPaysNothing) {
  const int32_t before = gems();
  // A real clip plays here in place of the prepared answers, so closing it and waiting for its end
  // can be tried.
  ads().player = RewardedAds::playClip;
  server->command("video");
  expect("wait 5 popup=VideoPopup");
  expect("tap /Canvas/PanelPopup/VideoPopup/BtnClose");
  expect("step 60");
  EXPECT_EQ(gems(), before);
  server->command("video");
  expect("wait 5 popup=VideoPopup");
  // A message laid over the clip must not count as closing it: the clip comes back and still pays
  // at its end.
  server->command("popup 0 The shops close soon");
  tapOk();
  EXPECT_EQ(driver().state("popup"), "VideoPopup") << "it goes on";
  waitFor("the gems", [&] { return gems() == before + 5; });
}

TEST_F(Luck, aClipPlaysFromAnAddress) {
  // A proxy set on the machine would otherwise be asked for the local address and couldn't reach
  // this listener.
  setenv("no_proxy", "127.0.0.1", 1);
  // Port 0 lets the system choose a free one, which is why the address is put together only
  // afterwards.
  TcpListener listener(0);
  const std::string url = "http://127.0.0.1:" + std::to_string(listener.port()) + "/clip.webm";
  const auto clip = resources().load<Bytes>("Videos/ad");
  // The thread serves a single request, whatever it asks for, and uses the listener and the clip
  // by reference. It must be joined before they go; destroying a thread that is not joined would
  // also end the program.
  std::thread web([&] {
    const auto socket = listener.accept();
    Bytes request(4096);
    socket->read(request);
    socket->write(bytesOf("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(clip->size()) + "\r\n\r\n"));
    socket->write(*clip);
  });
  expect("pace real");
  VideoManager::gI().PlayLocalVideo(url);
  const VideoPlayer& player = *VideoPopup::gI().video;
  waitFor("the clip", [&] { return player.playing() && player.seconds() > 0.5 && player.texture(); });
  // The width is read from the decoded picture, so it shows that images came through and not just
  // that the clock ran.
  EXPECT_EQ(player.texture()->width(), 1280);
  expect("pace fast");
  expect("wait 10 popup=none");
  web.join();
}

TEST_F(Luck, brokenAndMissingClipsEndQuietly) {
  const auto whole = resources().load<Bytes>("Videos/ad");
  // The fixed seed spoils the same bytes on each run, so a failure can be repeated.
  std::minstd_rand random(7);
  for (int i = 0; i < 12; ++i) {
    // The damage is done to a copy, because the loaded clip is shared.
    auto broken = std::make_shared<Bytes>(*whole);
    // The number of bytes written over doubles each time, from 1 to 2048. Runs 0, 3, 6 and 9 are
    // also cut short, at a length that may even be 0.
    for (int left = 1 << i; left > 0; --left) (*broken)[random() % broken->size()] = uint8_t(random());
    if (i % 3 == 0) broken->resize(random() % broken->size());
    VideoPopup::gI().play(broken);
    expect("wait 60 popup=none");
  }
  // An empty name, a missing clip and paths that lead elsewhere must all end like a broken clip,
  // with no popup left open.
  for (const char* name : {"", "nothing.mp4", "../players", "/etc/passwd"}) {
    VideoManager::gI().PlayLocalVideo(name);
    expect("wait 5 popup=none");
  }
}

}  // namespace
