// What the player has just done when the line, or an answer, is lost.
#include "client/base/maps.h"
#include "client/chat/ChatScreen.h"
#include "client/net/Cmd_Message.h"
#include "client/texts/connection.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/FadeScreen.h"
#include "client/world/GameScr.h"
#include "engine/ui/InputField.h"
#include "tests/plays/Together.h"

using namespace engine;

namespace {

// Checks what becomes of a chat line, a request or a walk through a gate when the connection or
// the answer fails. Minh, a second player, enters first and listens: write() sends through the
// real chat screen, nextLine() reads what reached Minh, and written() counts what the writer's own
// conversation shows. Comparing the two tells a lost line from one sent twice.
struct LostLine : Together {
  ChatScreen& chat = ChatScreen::gI();

  LostLine() {
    create("Lan");
    minh.enter(server->gamePort());
    minh.join(13);
  }
  void write(const std::string& line) {
    chat.inputChat->setText(line);
    chat.BtnChat_Click();
  }
  size_t written() const { return chat.getPlayerChild(minh.id)->listTextContent.size(); }
  // The two leading fields must be read off in this order before the text can be; the comma keeps
  // the reads in sequence.
  std::string nextLine() {
    Message line = minh.wait(Cmd_Message::CHAT_TO_PLAYER);
    line.r.ReadInt(), line.r.ReadUTF();
    return line.r.ReadUTF();
  }
};

TEST_F(LostLine, aPrivateLineGoesOutWhenThereIsANewOne) {
  chat.openChatScreenWithPlayer(minh.id, "Minh");
  write("Early");
  EXPECT_EQ(nextLine(), "Early");
  // The mark shows that "Early" is settled before the line drops. Were it still open, it could
  // reach Minh again ahead of the next line.
  bool isHeard = false;
  Session::Game().mark([&] { isHeard = true; });
  waitFor("word that it came", [&] { return isHeard; });
  sleep(true);
  write("Are you there?");
  expect("frame 5");
  dropConnection("Lan");
  EXPECT_EQ(nextLine(), "Are you there?");
  EXPECT_EQ(written(), 1u) << "and stands in the conversation, of which the rest is forgotten";
  expect("frame 5");
  dropConnection("Lan");
  chat.openChatScreenWithPlayer(minh.id, "Minh");
  write("Are you there?");
  EXPECT_EQ(nextLine(), "Are you there?") << "the same words, but written anew";
}

// The server has passed it on, but the client never hears that.
TEST_F(LostLine, whatHasArrivedIsNotReadTwice) {
  chat.openChatScreenWithPlayer(minh.id, "Minh");
  delayLine(10'000);
  write("Are you there?");
  EXPECT_EQ(nextLine(), "Are you there?");
  Session::Game().lose("nobody answers");
  delayLine(0);
  // The delay is lifted first, so that the new login isn't held up by it.
  beginAgain();
  EXPECT_EQ(written(), 1u);
  chat.openChatScreenWithPlayer(minh.id, "Minh");
  // Two equal lines must both arrive, so repeats can't be told by their words. A second "Are you
  // there?" would turn up here in place of the first "Hello?".
  for (int i = 0; i < 2; ++i) write("Hello?");
  for (int i = 0; i < 2; ++i) EXPECT_EQ(nextLine(), "Hello?");
}

TEST_F(LostLine, whatTheServerRefusesIsWrittenAgain) {
  constexpr size_t kLines = 15;
  server->command("haste 1");
  chat.openChatScreenWithPlayer(minh.id, "Minh");
  for (size_t i = 0; i < kLines; ++i) write("line " + std::to_string(i));
  waitFor("the refusals", [&] { return written() < kLines; });
  expect("frame 10");
  EXPECT_TRUE(chat.inputChat->text().starts_with("line 1")) << chat.inputChat->text();
  for (size_t i = 0; i < written(); ++i) EXPECT_EQ(nextLine(), "line " + std::to_string(i));
}

TEST_F(LostLine, anAnswerThatNeverComesHoldsNobody) {
  server->command("ignore -1");
  expect("wait 10 active /Canvas/PanelGeneral/MainScr/MenuLeft/BtnLeft");
  expect("tap /Canvas/PanelGeneral/MainScr/MenuLeft/BtnLeft");
  expect("tap /Canvas/PanelGeneral/MainScr/MenuLeft/PanelLeft/Bg/BtnExit");
  expect("wait 5 popup=MsgPopup");
  expect("frame 1300");
  EXPECT_EQ(expect("text /Canvas/PanelPopup/InfoPopup/Bg/Info"), MyTT::yeucauthatbai);
  server->command("ignore 0");
  beginAgain();
}

// The client hasn't noticed yet that the line is dead.
TEST_F(LostLine, nobodyIsLeftInTheDarkBehindAGate) {
  for (const char* const gate : {"dance", "petArena"}) {
    goTo(maps::kSquare);
    sleep(true);
    GameScr::gI().doJoin(gate);
    expect("wait 30 popup=InfoPopup");
    expect("step 20");
    // A message alone isn't enough: the fade has to be fully clear again, or the player would
    // stand before a dark screen.
    EXPECT_EQ(FadeScreen::gI().color.a, 0) << gate;
    dropConnection("Lan");
  }
}

}  // namespace
