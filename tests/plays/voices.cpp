/*
 * Plays voice messages through a real client and server, with the bot Minh as the second player in
 * the park. A message travels in two parts: first news with an id and a kind, then the sound,
 * which the receiver asks for by that id. Tests either record through taps on the dialog or let
 * Minh send a made tone, and then check the chat lines, the packed bytes and whether the
 * background music gives way and comes back. Where damaged data is needed, replies go straight
 * into the message handler, and the server is told to keep out of it.
 */
#include <algorithm>
#include <cmath>

#include "client/base/maps.h"
#include "client/characters/Place.h"
#include "client/chat/ChatScreen.h"
#include "client/media/RecordPopup.h"
#include "client/media/VoiceRecordManager.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/texts/chat.h"
#include "client/texts/device.h"
#include "client/texts/money.h"
#include "client/texts/refusals.h"
#include "client/texts/waiting.h"
#include "client/ui/Borrowed.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/display/Hud.h"
#include "engine/device/Device.h"
#include "engine/device/Microphone.h"
#include "engine/device/Permissions.h"
#include "engine/files/deflate.h"
#include "server/Reply.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;
using server::Reply;

namespace {

const std::string kRecorder = "/Canvas/PanelDialog/MenuRecord/", kBot = kRecorder + "Panel/Bot/",
                  kButton = "/Canvas/PanelGeneral/MainScr/Bot/BtnRecord",
                  kInfo = "/Canvas/PanelPopup/InfoPopup/Bg/",
                  kLine = "/Canvas/PanelWorld/MenuChat/ChatInfo/Voice/";

// Samples are floats, so one second of sound is 11,025 * 4 = 44,100 bytes before packing.
constexpr int kRate = 11'025;

struct Voices : Play {
  Bot minh{"Minh"};
  VoiceRecordManager& voices = VoiceRecordManager::gI();

  // Lan comes first, then Minh. The wait at the end makes sure that the client knows his figure
  // before a test uses minh.id.
  Voices() {
    create("Lan");
    goTo(maps::kPark);
    minh.enter(server->gamePort());
    minh.join(maps::kPark);
    waitFor("Minh", [this] { return Place::gI().getMirel(minh.id) != nullptr; });
  }
  // Lengths are counted in whole seconds of the clock.
  static void waitForSecond() {
    // Runs until the whole part of the clock changes, from 7.4 to 8.0 for instance, so that a
    // recording begins just after a tick and its counted length doesn't depend on chance.
    const double now = loop().seconds();
    runUntil([=] { return int64_t(loop().seconds()) != int64_t(now); });
  }
  // Needs the record dialog open. At sixty frames to a second, record(1) runs 70 frames: the ten
  // extra ones carry it safely over the tick. It ends the recording but doesn't send it; that
  // takes the caller's own tap on BtnSend.
  void record(int seconds) {
    waitForSecond();
    expect("tap " + kBot + "BtnRecord");
    expect("frame " + std::to_string(seconds * 60 + 10));
    expect("tap " + kBot + "BtnPaused");
  }
  // Minh hears of a message, and fetches its sound.
  Bytes hear(int kind) {
    // The condition itself takes in what has come for Minh, while the client keeps running between
    // the tries and can finish packing and sending.
    waitFor("the packed message", [this] {
      minh.session.deliver(1000);
      return std::ranges::count(minh.received, Cmd_Message::CHAT_VOICE, &Message::command) > 0;
    });
    // The reads follow the layout of the message, and each one moves on, so none may be left out
    // or swapped. The number after the kind goes back to the server together with the id. The
    // answer is 3, the id, the rate, the length and then as many packed bytes.
    Message news = minh.wait(Cmd_Message::CHAT_VOICE);
    EXPECT_EQ(news.r.ReadSByte(), 2);
    const int32_t id = news.r.ReadInt();
    EXPECT_EQ(news.r.ReadSByte(), kind);
    minh.global.getDataChatVoice(id, news.r.ReadInt());
    Message sound = minh.wait(Cmd_Message::CHAT_VOICE);
    EXPECT_EQ(sound.r.ReadSByte(), 3);
    EXPECT_EQ(sound.r.ReadInt(), id);
    EXPECT_EQ(sound.r.ReadInt(), kRate);
    return sound.r.ReadBytes(sound.r.ReadInt());
  }
  // A sine of strength 0.3 that moves a quarter radian per sample, which is about 439 Hz at this
  // rate. It is packed as raw floats, the form in which hear() gets a recording.
  static Bytes tone(int seconds) {
    std::vector<float> samples(size_t(seconds * kRate));
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = 0.3f * std::sin(float(i) / 4);
    return deflated({reinterpret_cast<const uint8_t*>(samples.data()), samples.size() * sizeof(float)});
  }
  // True when the music is in the asked state, so EXPECT_TRUE(plays(false)) means that it is off.
  static bool plays(bool music) { return BackgroundMusic::gI().isOn() == music; }
  // Hands a reply to the client's handler in the same call, with no line or server between, so its
  // effects can be checked right after it.
  static void receive(const Reply& reply) {
    Message message(reply.command, Bytes(reply.payload()));
    GlobalMessageHandler::gI().onMessage(message);
  }
};

TEST_F(Voices, areRecordedAndSent) {
  expect("tap " + kButton);
  expect("wait 1 dialog=RecordPopup");
  EXPECT_TRUE(plays(true));
  // The 3 and 190 frames below make 193, or 3.2 seconds from the tick, hence the "3/10s". Started
  // late in a second, the same frames could cross a fourth tick.
  waitForSecond();
  expect("tap " + kBot + "BtnRecord");
  EXPECT_TRUE(plays(false)) << "the microphone would hear it";
  // Ends the borrowings while the microphone is on; the recorder has to keep the music off in
  // spite of it.
  Borrowed::endAll();
  expect("frame 3");
  EXPECT_TRUE(plays(false)) << "also when another place comes meanwhile";
  expect("frame 190");
  EXPECT_EQ(expect("text " + kRecorder + "Panel/Top/TextTime"), "3/10s");
  expect("tap " + kBot + "BtnSend");  // only ends the recording
  expect("step 2");
  EXPECT_EQ(expect("text " + kRecorder + "Panel/Top/TextName"), MyTT::DaGhiAm);
  EXPECT_TRUE(plays(true));
  EXPECT_EQ(voices.audio->seconds(), 3) << "without the silence behind it";
  expect("tap " + kBot + "BtnSend");
  expect("step 2");
  expect("wait 1 dialog=none");

  // The limit of 1 << 20 bytes leaves room enough: three seconds unpack to 132,300.
  const Bytes sound = inflated(hear(RecordPopup::TYPE_AREA), 1 << 20);
  EXPECT_EQ(sound.size(), 3 * kRate * sizeof(float));
  // The right size alone would also fit pure silence, so more than 11,025 of the bytes must differ
  // from zero.
  EXPECT_GT(std::ranges::count_if(sound, [](uint8_t each) { return each != 0; }), kRate);
}

TEST_F(Voices, areHeardAsOftenAsOneLikes) {
  minh.global.sendDataChatVoice(RecordPopup::TYPE_AREA, minh.id, kRate, 3, tone(3));
  expect("wait 5 active " + kLine + "BtnVoice");
  EXPECT_EQ(expect("text " + kLine + "Content"), "");
  // While the server sleeps the sound can't come, which holds the line in its waiting state long
  // enough to read it. The second tap falls into that wait and must not lead to a second request;
  // the log at the end shows that.
  sleep(true);
  expect("tap " + kLine + "BtnVoice");
  expect("step 2");
  EXPECT_EQ(expect("text " + kLine + "Content"), MyTT::dangtai);
  expect("tap " + kLine + "BtnVoice");
  sleep(false);
  // The first round hears the sound that has just come, the second one the sound that was kept,
  // started by the tap at the end of the first.
  for (int times = 0; times < 2; ++times) {
    expect("wait 5 text " + kLine + "Content " + MyTT::dangphat);
    EXPECT_TRUE(plays(false));
    EXPECT_TRUE(runUntil([&] { return voices.currentPlayRecordID() == 0; }, 250));
    // The music is asked about 80 frames after the sound has ended, so it may take a moment to
    // return.
    expect("frame 80");
    EXPECT_TRUE(plays(true)) << "it has ended";
    expect("tap " + kLine + "BtnVoice");
  }
  const std::string log = server->command("log 100");
  const size_t first = log.find("CHAT_VOICE -81 kind=3");
  EXPECT_NE(first, log.npos) << log;
  // Searching on from one character behind the first find shows that there is no second one.
  EXPECT_EQ(log.find("CHAT_VOICE -81 kind=3", first + 1), log.npos) << "it is fetched once";
}

TEST_F(Voices, goToAFriendAndToTheClan) {
  ChatScreen& chat = ChatScreen::gI();
  chat.openChatScreenWithPlayer(minh.id, "Minh");
  expect("tap /Canvas/PanelOut/ChatScr/Bot/BtnRecord");
  record(1);
  expect("tap " + kBot + "BtnSend");
  const Bytes packed = hear(RecordPopup::TYPE_PERSION);
  EXPECT_TRUE(chat.chatPlayer->subText.starts_with("[Minh]")) << "the inbox names whom one talks to";
  EXPECT_TRUE(chat.chatPlayer->listTextContent.back().isOwner);
  // Minh answers with the very bytes he has fetched from Lan's message. His line becomes the
  // second of the conversation, which the path below calls item 1, counted from 0.
  minh.global.sendDataChatVoice(RecordPopup::TYPE_PERSION, Mirel::own()->ID, kRate, 1, packed);
  waitFor("both lines", [&] { return chat.chatPlayer->listTextContent.size() == 2; });
  const std::string button =
      "/Canvas/PanelOut/ChatScr/PanelSafe/ScrollView/Content/Chat item: 1/BgVoice/BtnVoice";
  expect("frame 2");
  expect("tap " + button);
  expect("wait 5 text " + button + "/Text " + MyTT::dangphat);

  EXPECT_EQ(server->command("voices off"), "off");
  // The tap has to wait until the client has learned of the change, or the recorder would still
  // open.
  waitFor("the news", [&] { return !voices.serverChatVoice; });
  expect("tap /Canvas/PanelOut/ChatScr/Bot/BtnRecord");
  EXPECT_EQ(expect("text " + kInfo + "Info"), MyTT::chucnangdangduocxaydung);
}

// As written lines do.
TEST_F(Voices, comeBackWhenTheyAreNotPassedOn) {
  ChatScreen& chat = ChatScreen::gI();
  // Opens the conversation with the given id and sends one second of sound into it. The name stays
  // "Minh" for any id, since the cases differ by id alone.
  const auto speak = [&](int32_t to) {
    chat.openChatScreenWithPlayer(to, "Minh");
    expect("tap /Canvas/PanelOut/ChatScr/Bot/BtnRecord");
    record(1);
    expect("tap " + kBot + "BtnSend");
  };
  // Reads chatPlayer anew at each call, so it counts the lines of whichever conversation speak()
  // opened last.
  const auto lines = [&] { return chat.chatPlayer->listTextContent.size(); };
  speak(minh.id);
  // Waits until the first message has got through. That one line is the base against which the
  // refused ones are counted.
  hear(RecordPopup::TYPE_PERSION);
  ASSERT_EQ(lines(), 1u);

  const std::string says = "/Canvas/PanelPopup/QuickMsgPopup/Bg/Content ";
  // The settings must count before Lan speaks, so finish() comes in between.
  minh.global.sendPrivateSetting({true, true, true, true, true, true, true, true});
  minh.finish();
  speak(minh.id);
  expect("wait 5 text " + kInfo + "Info Minh takes no messages from strangers.");
  tapOk();
  expect("frame 5");
  EXPECT_EQ(lines(), 1u) << "the first one stays";

  // His settings are taken back first, so that the next refusal comes from his absence and not
  // from them.
  minh.global.sendPrivateSetting({});
  minh.finish();
  minh.session.close();
  server->command("silence 31 Minh");
  speak(minh.id);
  expect("wait 10 text " + says + "Minh isn't online.");
  expect("frame 5");
  EXPECT_EQ(lines(), 1u);

  // Nobody has this id. It opens a conversation of its own, so once the refused line is gone there
  // are 0 lines, not 1.
  speak(4711);
  expect("wait 10 text " + says + "This player doesn't live in the town any more.");
  expect("frame 5");
  EXPECT_EQ(lines(), 0u);
}

// Whatever goes wrong, the next message works.
TEST_F(Voices, surviveWhatGoesWrong) {
  // Besides checking the text it closes the popup and waits until no dialog is left, since the
  // next case taps the record button of the main screen again.
  const auto says = [&](const std::string& text) {
    expect("wait 5 text " + kInfo + "Info " + text);
    expect("tap " + kInfo + "Bot/BtnRight");
    expect("wait 1 dialog=none");
  };
  prepare("device", "platform Android");
  prepare("permissions", "denied");
  expect("tap " + kButton);
  says(MyTT::BanCanCapQuyenDeSudungTinhNang);
  prepare("permissions", "granted");

  // The price is raised beyond what Lan owns and put back afterwards for the cases below. 30,000
  // still fits the 16 bits to which the old price is cast on its return.
  const int64_t money = voices.listChatVoiceInfo[1].money;
  voices.listChatVoiceInfo[1].moneyType = 2;
  voices.listChatVoiceInfo[1].money = 30'000;
  expect("tap " + kButton);
  says(MyTT::bankodutien);
  voices.listChatVoiceInfo[1].money = int16_t(money);

  prepare("microphone", "none");
  expect("tap " + kButton);
  expect("wait 1 dialog=RecordPopup");
  expect("tap " + kBot + "BtnRecord");
  expect("step 2");
  EXPECT_EQ(expect("active " + kBot + "BtnRecord"), "true") << "it doesn't record";
  EXPECT_TRUE(plays(true));
  expect("tap " + kRecorder + "BtnClose");

  prepare("microphone", "notes");

  // Left while it records.
  expect("tap " + kButton);
  expect("wait 1 dialog=RecordPopup");
  expect("tap " + kBot + "BtnRecord");
  EXPECT_TRUE(microphone().recording());
  // Taps a point of the window instead of a button of the dialog. Leaving this way must free the
  // microphone and bring back the music, just as an orderly end does.
  expect("tap 300 300");
  expect("step 2");
  EXPECT_FALSE(microphone().recording());
  EXPECT_TRUE(plays(true));
}

TEST_F(Voices, reachTheWholeClan) {
  constexpr int kCreate = 0, kAgreed = 1, kJoin = 5;
  GlobalService::gI().requestClan(kCreate, kAgreed, 0, 0);
  // Minh's request below needs the number of the clan, which Lan's client has only once the server
  // has answered.
  waitFor("the clan", [] { return Mirel::own()->idClan > 0; });
  minh.global.requestClan(kJoin, 0, Mirel::own()->idClan, 0);
  // The popup answers his request; until then a message to the clan might pass him by.
  minh.wait(Cmd_Message::SERVER_POPUP);
  RecordPopup::gI().startRecord(RecordPopup::TYPE_CLAN, Mirel::own()->ID, "Lan");
  record(2);
  expect("tap " + kBot + "BtnSend");
  EXPECT_EQ(inflated(hear(RecordPopup::TYPE_CLAN), 1 << 20).size(), 2 * kRate * sizeof(float));

  constexpr int kDissolve = 9;
  RecordPopup::gI().startRecord(RecordPopup::TYPE_CLAN, Mirel::own()->ID, "Lan");
  // The clan ends in the middle of this recording. The dialog has to close by itself and the
  // microphone to stop, with no tap from Lan.
  expect("tap " + kBot + "BtnRecord");
  GlobalService::gI().requestClan(kDissolve, kAgreed, 0, 0);
  waitFor("the end of the clan", [] { return Mirel::own()->idClan == -1; });
  expect("wait 1 dialog=none");
  EXPECT_FALSE(microphone().recording()) << "nobody would hear it";
}

TEST_F(Voices, endWithTheConnection) {
  expect("tap " + kButton);
  expect("wait 1 dialog=RecordPopup");
  expect("tap " + kBot + "BtnRecord");
  dropConnection();
  EXPECT_FALSE(microphone().recording());
  EXPECT_TRUE(plays(true));
  expect("wait 5 active " + kButton);
  expect("tap " + kButton);
  expect("wait 1 dialog=RecordPopup");
  // After the new login a recording counts from zero: "1/10s" holds nothing of the one that was
  // cut off.
  record(1);
  EXPECT_EQ(expect("text " + kRecorder + "Panel/Top/TextTime"), "1/10s");
}

TEST_F(Voices, thatWereLostWithTheLineGoOutAfterTheNextLogin) {
  ChatScreen::gI().openChatScreenWithPlayer(minh.id, "Minh");
  expect("tap /Canvas/PanelOut/ChatScr/Bot/BtnRecord");
  record(1);
  // Asleep, the server doesn't take the message that is sent now, so it is still owed when the
  // line breaks. hear() can succeed only if the client sends it again after the login.
  sleep(true);
  expect("tap " + kBot + "BtnSend");
  expect("frame 5");
  dropConnection("Lan");
  hear(RecordPopup::TYPE_PERSION);
  EXPECT_EQ(Hud::gI().numMess, 0) << "one knows what one has said";
  // hear() has used up the news and the sound, so another voice message among the rest would be a
  // second copy.
  const auto late = minh.heard();
  EXPECT_TRUE(std::ranges::none_of(late, [](const Message& each) {
    return each.command == Cmd_Message::CHAT_VOICE;
  })) << "it went out twice";
}

TEST_F(Voices, withDamagedSoundAreFetchedAgain) {
  // The client's requests for the sound stay unanswered, which leaves it to the test to give each
  // answer itself.
  server->command("ignore " + std::to_string(Cmd_Message::CHAT_VOICE));
  // The news up to its last two fields. Each use adds them to a copy, because the same beginning
  // is needed again further down.
  const Reply news = Reply(Cmd_Message::CHAT_VOICE)
                         .b(2)
                         .i(70)
                         .b(1)
                         .i(minh.id)
                         .u(std::string("Minh"))
                         .i(minh.id)
                         .u(std::string("Minh"))
                         .b(0);
  receive(Reply(news).s(3).i(900));
  // Answers as the server would: 3, the id, the rate, the packed length and the bytes.
  const auto arrives = [](int rate, const Bytes& packed) {
    receive(Reply(Cmd_Message::CHAT_VOICE).b(3).i(70).i(rate).i(int32_t(packed.size())).bytes(packed));
  };
  // Sixteen megabytes of zeros pack into very little, so the size shows only while unpacking. Five
  // bytes are one float of four and one byte too many.
  const Bytes good = tone(1), huge = deflated(Bytes(16 << 20)), odd = deflated(Bytes(5));
  const struct {
    const char* what;
    int rate;
    Bytes packed;
  } cases[]{{"rubbish", kRate, {1, 2, 3}},
            {"nothing", kRate, {}},
            {"cut off", kRate, Bytes(good.begin(), good.begin() + 20)},
            {"more than it may be", kRate, huge},
            {"half a sample", kRate, odd},
            {"no rate", 0, good},
            {"too high a rate", 200'000, good}};
  // Each round asks, gets a bad answer and waits until the request counts as done with no sound
  // kept. If sendGetData stayed set, the next round could not show that it is fetched again.
  for (auto& [what, rate, packed] : cases) {
    voices.playVoiceRecord(70);
    EXPECT_TRUE(voices.getVoiceRecord(70)->sendGetData) << what;
    arrives(rate, packed);
    waitFor(what, [&] { return !voices.getVoiceRecord(70)->sendGetData; });
    EXPECT_FALSE(voices.getVoiceRecord(70)->audio) << what;
  }
  // No new request comes before this one: the good sound starts to play as it arrives, even after
  // the failures.
  arrives(kRate, good);
  waitFor("the sound", [&] { return voices.currentPlayRecordID() == 70; });

  // Deleted while it plays, and while its sound is on the way.
  receive(Reply(Cmd_Message::CHAT_VOICE).b(4).i(70));
  // Checked without a frame between, so the deletion has to stop the sound at once.
  EXPECT_EQ(voices.currentPlayRecordID(), 0);
  receive(Reply(news).s(3).i(900));
  arrives(kRate, good);
  receive(Reply(Cmd_Message::CHAT_VOICE).b(4).i(70));
  // Gives the unpacking time to finish; its result must not bring the deleted record back.
  expect("frame 30");
  EXPECT_FALSE(voices.getVoiceRecord(70));
}

}  // namespace
