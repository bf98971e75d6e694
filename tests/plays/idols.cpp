// The hall: presents for idols, on a stage.
#include "client/chat/ChatScreen.h"
#include "client/idols/TopIdolManager.h"
#include "client/idols/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/social/ProfileScr.h"
#include "client/world/Load.h"
#include "engine/core/log.h"
#include "engine/render/Camera.h"
#include "tests/client/bytes.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

// The first idol's ID. The others in the hall follow directly, so the tests reach them as kIdol +
// 1 and so on.
constexpr int32_t kIdol = 1'000'000'031;
constexpr int kGiveFlowers = 130;

struct Idols : Play {
  // The idol may be missing at first, so her presence is tested before her body is asked whether
  // it has loaded. Nam enters only after that, when the own client already stands in the hall.
  Idols() {
    create("Lan");
    goTo(5);
    waitFor("the idols", [] { return there(kIdol) && there(kIdol)->body.finishLoading(); });
    nam.enter(server->gamePort());
    nam.join(5);
  }
  static Mirel* there(int32_t id) { return Load::gI().getMirel(id); }
  static Mirel& own() { return *Canvas::gI().mirel; }
  // Walks take a while, however busy the machine is.
  static void comes(const char* what, const std::function<bool()>& holds) {
    EXPECT_TRUE(runUntil(holds)) << "waited in vain for " << what;
  }
  // The sender is a parameter: the own client's service and a bot's take the same road, which lets
  // the tests put both in one queue.
  static void bring(ParkService& by, int32_t idol, int action = kGiveFlowers) {
    by.setInteract(1, idol, action, Vec3(0), 0, 7, 1, Vec3(0), 0);
  }
  Bot nam{"Nam"};
};

TEST_F(Idols, getPresentsOneAfterAnother) {
  comes("the stage", [] { return !own().isShowModel; });
  EXPECT_FALSE(there(nam.id)) << "guests don't see each other";
  constexpr int kWaveArms = 112;
  EXPECT_EQ(there(kIdol)->action, kWaveArms) << "she dances from the beginning";
  constexpr int kHighFive = 128;
  bring(ParkService::gI(), kIdol, kHighFive);
  tapOk();  // she has no time for that
  bring(nam.park, kIdol);
  comes("Nam", [this] { return there(nam.id); });
  // Another idol is chosen on purpose. The own present still has to wait for Nam's, so the queue
  // belongs to the stage and not to each idol.
  bring(ParkService::gI(), kIdol + 1);
  comes("his flowers", [this] { return there(nam.id)->action == kGiveFlowers; });
  EXPECT_EQ(there(kIdol)->action, kGiveFlowers);
  EXPECT_FALSE(own().isShowModel) << "the own ones wait";
  comes("his end", [this] { return !there(nam.id); });
  comes("the own turn", [] { return own().isShowModel && own().action == kGiveFlowers; });
  comes("its end", [] { return !own().isShowModel; });
  EXPECT_EQ(there(kIdol)->action, kWaveArms) << "and goes on";

  // Leaving the hall must give the own character back: visible again and no longer led by an
  // action.
  ParkService::gI().doJoin(13, -1, Vec3(0));
  expect("wait 10 room=13");
  expect("wait 10 popup=none");
  EXPECT_TRUE(own().isShowModel);
  EXPECT_FALSE(own().isControlByAction);
}

TEST_F(Idols, getFlowersOverTheCarpetAndNotFromBehindTheCurtain) {
  constexpr float kIdolAt = -30;
  comes("the stage", [] { return !own().isShowModel; });
  bring(ParkService::gI(), kIdol);
  comes("the own turn", [] { return own().isShowModel; });
  float farthestBack = 0;
  // The condition is also the measuring: each time it is asked, it keeps the lowest z so far.
  // Positions of 5, -12 and -20 would leave -20, which is still in front of the idol's -30.
  comes("its end", [&] {
    farthestBack = std::min(farthestBack, own().GetPosition().z);
    return !own().isShowModel;
  });
  EXPECT_GT(farthestBack, kIdolAt);
}

TEST_F(Idols, areAllSeenInANarrowWindowToo) {
  constexpr int kWidth = 720;
  window().resize(kWidth, 1080);
  expect("step 100");
  for (const Mirel* each : Load::gI().everybody()) {
    const float x = Main::gI().camera->toScreen(each->GetPosition()).x;
    // Only the NPCs have to be in sight; for others the check passes wherever they are.
    EXPECT_TRUE(!each->isNPC() || (x > 0 && x < kWidth)) << each->name << " is at " << x;
  }
}

TEST_F(Idols, takeTheOwnPresentBeforeTheProfile) {
  // The present is given while the profile is still open, once for each tab. The client must
  // return to the hall by itself, since nothing here closes the profile.
  for (const int tab : {ProfileScr::INFO, ProfileScr::FRIENDS}) {
    ParkService::gI().requestProfileMirel(own().ID);
    expect("wait 10 screen=ProfileScr");
    ProfileScr::gI().doActionButton(tab);
    bring(ParkService::gI(), kIdol);
    comes("the hall", [] { return driver().state("screen") == "GameScr"; });
    comes("the flowers", [] { return own().action == kGiveFlowers; });
    comes("their end", [] { return !own().isShowModel; });
  }
}

TEST_F(Idols, thankThoseWhoSeeTheFlowers) {
  server->command("haste 1");
  // Waits for the next spoken line and drops gift messages of other kinds. The fields must be read
  // in this order, because the text comes after three values that are of no interest here.
  const auto nextLine = [](Bot& guest) {
    for (;;) {
      Message news = guest.wait(Cmd_Message::TOP_GIFT);
      if (news.r.ReadSByte() != idolKinds::Line) continue;
      news.r.ReadInt(), news.r.ReadUTF(), news.r.ReadShort();
      return news.r.ReadUTF();
    }
  };
  bring(nam.park, kIdol);
  nam.finish();
  bring(nam.park, kIdol);  // he would block the stage
  while (nam.wait(Cmd_Message::SERVER_POPUP).r.ReadUTF() != "Your flowers are on their way.") continue;
  Bot minh("Minh");
  minh.enter(server->gamePort());
  minh.join(5);
  server->command("pass 20");
  EXPECT_EQ(nextLine(nam), "Thank you, Nam!");
  nam.global.doChatPublic("What a star!", "");
  // The first line that reaches Minh must be the chat, so the thanks to Nam were not sent to him
  // too. Waiting for Nam's thanks before chatting keeps the two in order.
  EXPECT_EQ(nextLine(minh), "What a star!") << "he came later";
}

TEST_F(Idols, areTalkedAboutAmongTheGuests) {
  nam.global.doChatPublic("What a star!", "");
  comes("the line", [] {
    // There is no entry for the common chat until something has been said, so it is looked at only
    // when it exists.
    const auto all = ChatScreen::gI().getPlayerChild(ChatScreen::ID_CHUNG);
    return all && all->subText.find("What a star!") != std::string::npos;
  });
}

TEST_F(Idols, areReplacedAndMayLeaveInTheMiddle) {
  server->command("idol Ha");
  comes("the new one", [] { return there(kIdol + 3); });
  comes("the end of the old one", [] { return !there(kIdol); });
  EXPECT_TRUE(TopIdolManager::gI().isIdol(kIdol + 3));

  bring(nam.park, kIdol + 1);
  comes("Nam", [this] { return there(nam.id); });
  // Nam is taken out of the room during his turn. The stage must notice that he is gone, or the
  // own present behind him would wait for ever.
  Load::gI().removePlayer(nam.id);
  bring(ParkService::gI(), kIdol + 2);
  comes("the next one", [] { return own().isShowModel; });
}

TEST_F(Idols, areNotDisturbedByWhatIsShortOrStrange) {
  // Hands the bytes straight to the client's handler, so that messages the server would not send
  // can be tried as well.
  const auto receive = [](std::string_view payload) {
    Message message(Cmd_Message::TOP_GIFT, ::bytesOf(payload));
    guarded("a message", [&] { GlobalMessageHandler::gI().onMessage(message); });
  };
  // Counted before the messages, so that the test holds however many idols the hall has.
  const size_t idols = TopIdolManager::gI().listIdol.size();
  receive("01 03 00000001");
  receive("02 3B9ACA1F 0082 0000");
  receive(
      "05 00000000 '' 01 00 00 FFFF FFFF FFFF FFFF FFFF 00000000 00000000 00000063"
      "0000 0000 0000 0000 0000 0000 0000 0000 0000");  // nobody for nobody
  receive("63");
  expect("step 20");
  EXPECT_EQ(TopIdolManager::gI().listIdol.size(), idols);
  EXPECT_TRUE(there(kIdol));
}

}  // namespace
