/*
 * Watches the ticker of announcements by stepping frames and reading texts and positions from the
 * scene. One test follows two texts through the strip while the display and a full window make
 * room and return. The other hands eight messages straight to the client's handler and compares
 * the texts seen with those sent.
 */
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/ui/display/Hud.h"
#include "client/ui/display/UIMessageServer.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/ui/Label.h"
#include "server/Reply.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

TEST_F(Play, announcementsPassOneAfterTheOther) {
  enter();
  MsgPopup::gI().endNoWait();
  UIMessageServer& ticker = *UIMessageServer::ticker();
  Rect& top = *Hud::gI().ObjTop->rect();
  // Measured before the first text is sent, since later checks compare with it: a strip 60 high
  // should lower the display by 30.
  const float rest = top.anchored().y, strip = ticker.Bg->rect()->height();
  const Rect& money = *scene().find("/Canvas/PanelMoney/ResGame/ResMoney")->rect();
  const float besideIt = money.anchored().y;
  server->command("say Rain tonight");
  waitFor("the first", [&] { return ticker.mess->text() == "Rain tonight"; });
  ticker.setMessServer("Bring an umbrella");

  expect("frame 400");
  EXPECT_NEAR(top.anchored().y, rest - strip / 2, 1) << "the display makes room";
  EXPECT_NEAR(money.anchored().y, besideIt - strip / 2, 1);
  EXPECT_NEAR(ticker.Bg->rect()->onScreen().max.y, 1080, 1);
  expect("open QuestSrc");
  expect("frame 1");
  const Rect& back = *scene().find("/Canvas/PanelOut/QuestScr/Top/BtnBack")->rect();
  EXPECT_LE(back.onScreen().max.y, ticker.Bg->rect()->onScreen().min.y) << "so do full windows";
  EXPECT_NEAR(scene().find("/Canvas/PanelOut/QuestScr")->rect()->onScreen().min.y, 0, 1)
      << "and end as usual";
  expect("key escape");
  float left = 0;  // where the first one ends when the second one comes
  for (int frame = 0; frame < 2000 && ticker.mess->text() == "Rain tonight"; ++frame) {
    // Left edge plus width is the text's right end: at -500 and 502 wide it ends at 2, nearly out
    // on the left. The last value before the change is kept.
    left = ticker.mess->rect().anchored().x + ticker.mess->preferredWidth();
    expect("frame 1");
  }
  EXPECT_LE(left, 3);
  EXPECT_EQ(ticker.mess->text(), "Bring an umbrella");

  expect("frame 2000");
  EXPECT_FALSE(ticker.object().activeSelf());
  EXPECT_NEAR(top.anchored().y, rest, 1);
  EXPECT_EQ(scene().find("/Canvas/PanelOut/QuestScr")->rect()->anchored().y, 0);
  ticker.setMessServer("Late news");
  expect("frame 60");
  ticker.clearMess();  // as a restart does
  expect("frame 2");
  EXPECT_FALSE(ticker.object().activeSelf());
  EXPECT_NEAR(top.anchored().y, rest, 1);
}

// Whoever sends them, and whatever stands behind their texts.
TEST_F(Play, announcementsAllRunThroughInTheirOrder) {
  enter();
  MsgPopup::gI().endNoWait();
  const UIMessageServer& ticker = *UIMessageServer::ticker();
  std::vector<std::string> sent, seen;
  for (int i = 0; i < 8; ++i) {
    sent.push_back("Line " + std::to_string(i));
    // One field alternates between 0 and 1, so the order has to hold across both values.
    Message message(Cmd_Message::MESSAGE_SERVER,
                    server::Reply(0).u(sent.back()).b(i % 2).b(20).i(0).z(true).s2({0, 0}).payload());
    GlobalMessageHandler::gI().onMessage(message);
  }
  for (int frame = 0; frame < 20'000 && ticker.object().activeSelf(); frame += 10) {
    expect("frame 10");
    const std::string now = ticker.mess->text();
    // A text is met in many looks, so only a change is noted. That loses nothing, as the eight
    // texts differ.
    if (!now.empty() && (seen.empty() || now != seen.back())) seen.push_back(now);
  }
  EXPECT_EQ(seen, sent);
}

}  // namespace
