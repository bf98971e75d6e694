/*
 * Tests the client's connection against a server that Line plays on this machine: how frames are
 * cut and keyed, how a connection is made, lost and made again, and how pings, marks and orders
 * share it. The session works with threads of its own, but what it has to tell waits until a test
 * calls deliver() or runs the loop, and Recorder then notes it as text. Frames keep their order,
 * so many tests write an empty message 55 behind a ping's answer: once the 55 is told, the answer
 * has been dealt with.
 */
#include "client/net/Session.h"

#include <algorithm>
#include <chrono>
#include <functional>
#include <thread>

#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/net/IMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/racing/RaceService.h"
#include "client/racing/kinds.h"
#include "engine/core/Loop.h"
#include "engine/ui/Input.h"
#include "tests/client/Device.h"
#include "tools/Line.h"

using Cmd = Cmd_Message;

namespace {

// Runs the key over zeros, so that what comes back is the key stream itself.
Bytes applied(KeyStream& key, size_t count) {
  Bytes bytes(count);
  key.apply(bytes);
  return bytes;
}

TEST(Frames, keyRunsOnAcrossFrames) {
  KeyStream key(Bytes{0x0A, 0x0B, 0x0C});
  // A stream byte is the key byte XORed with the stream byte before it: 0A, then 0A^0B = 01, then
  // 01^0C = 0D, and from there the three repeat.
  EXPECT_EQ(applied(key, 4), (Bytes{0x0A, 0x01, 0x0D, 0x0A}));
  // The place in the stream carries over from the call before: index 5003 % 3 = 2 gives 0D, while
  // a fresh start would give 4999 % 3 = 1 and so 01.
  EXPECT_EQ(applied(key, 5000)[4999], 0x0D) << "the 5004th byte";
  EXPECT_EQ(applied(key, 2), (Bytes{0x0A, 0x01}));
  EXPECT_THROW(KeyStream(Bytes{}), BadRecord);
}

TEST(Frames, comeInPiecesOfAnySize) {
  Bytes stream;
  appendFrame(stream, -54, {});
  appendFrame(stream, 55, Bytes(700, 7));
  appendFrame(stream, 1, Bytes{1});
  for (size_t piece : {1, 2, 6, 4096}) {
    FrameReader reader(1000);
    std::vector<std::pair<int, size_t>> frames;
    for (BytesView rest = stream; !rest.empty();) {
      const auto wanted = reader.wanted();
      // The copy goes straight into the span the reader offers, so its size is a hard limit. It
      // also keeps two frames from ending in one call, for received() can return only one.
      const size_t count = std::min({piece, wanted.size(), rest.size()});
      std::copy_n(rest.begin(), count, wanted.begin());
      rest = rest.subspan(count);
      if (auto frame = reader.received(count)) frames.emplace_back(frame->command, frame->payload.size());
    }
    EXPECT_EQ(frames, (std::vector<std::pair<int, size_t>>{{-54, 0}, {55, 700}, {1, 1}})) << piece;
    // After the last whole frame the reader must be back between frames, with nothing half read.
    EXPECT_FALSE(reader.begun());
  }
}

// Notes what its session tells it.
struct Recorder : IMessageHandler {
  // Every event starts with exactly one space and holds no other, since told() counts the spaces
  // to know how many events have come.
  void onMessage(Message& message) override {
    events += ' ' + std::to_string(message.command) + ':' + std::to_string(message.r.available());
    // Takes all there is and then asks for four bytes more, so that the read fails. The event is
    // noted before that, so the bad message still counts as handed over.
    if (message.command == 99) message.r.ReadBytes(message.r.available()), message.r.ReadInt();
  }
  void onConnectOK() override { events += " up"; }
  void onDisconnected() override { events += " lost"; }
  void onDownloadCount(int size) override { downloaded += size; }
  std::string events;
  // Atomic because bytes can be counted on another thread than the test's; the events need no such
  // care as long as they are only added during deliver() or a step of the loop.
  std::atomic<int> downloaded = 0;
};

struct Sessions : Device {
  Sessions() { session.setMessageHandler(&recorder); }
  void connect() { session.connect("127.0.0.1", line.port()); }

  // Until so much has been told; the threads need real time.
  std::string told(size_t events) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    // Gives up after ten seconds, so a missing event shows as a failed comparison and not as a
    // test that hangs. With 0 events it goes straight on to the short wait below.
    while (size_t(std::ranges::count(recorder.events, ' ')) < events &&
           std::chrono::steady_clock::now() < end) {
      session.deliver(1000);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // A moment more for events that should not come: a second " lost", for instance, would end up
    // in the returned text and fail the comparison.
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    session.deliver(1000);  // and nothing more
    return std::exchange(recorder.events, {});
  }
  void send(int8_t command, size_t size) {
    Message message(command);
    message.w.write(Bytes(size, 1));
    session.sendMessage(std::move(message));
  }

  // The order matters: members are destroyed from the last to the first, so the session ends while
  // the recorder it points to and the line it talks to still exist.
  Line line;
  Recorder recorder;
  Session session{"test"};
};

TEST_F(Sessions, carryMessagesBothWays) {
  connect();
  connect();  // starts nothing
  // 1 while the connection is being made, 2 once the key has been exchanged.
  EXPECT_EQ(session.connected, 1);
  line.shakeHands();
  line.write(55, Bytes{1, 2, 3});
  line.write(-17, {});
  EXPECT_EQ(told(3), " up 55:3 -17:0");
  EXPECT_EQ(session.connected, 2);
  // 4 bytes from the handshake and 3 from message 55; the empty -17 adds nothing, so the heads of
  // the frames aren't counted.
  EXPECT_EQ(recorder.downloaded, 4 + 3) << "the key counts too";
  send(54, 10);
  EXPECT_EQ(line.read().payload.size(), 10u);
}

TEST_F(Sessions, tellALossOnceAndCanConnectAgain) {
  // Each row is what must be told and how the server behaves before it closes the line. The first
  // three fail before there is a key, so no " up" may come; the others fail after it.
  const std::pair<const char*, std::function<void()>> losses[] = {
      {" lost",
       [&] {
         // Another command stands where the key is expected.
         line.accept(), line.read(), line.write(Line::kKey + 1, Bytes{1, 1});
       }},
      {" lost", [&] { line.accept(), line.read(), line.greet({}); }},
      {" lost", [&] { line.accept(), line.read(); }},
      {" up 55:1 lost", [&] { line.shakeHands(), line.write(55, Bytes{1}); }},
      {" up 55:1 lost",
       [&] {
         // The head announces 9 bytes, but one follows before the line closes. The whole message
         // before it must still be told, the broken one not.
         line.shakeHands(), line.write(55, Bytes{1}), line.writeBytes({55, 0, 0, 0, 9, 1});
       }},
      {" up lost",
       [&] {
         // A length of -1 if read as signed; the next row has the greatest positive one,
         // 2147483647. Neither may be taken for a size to wait for or to allocate.
         line.shakeHands(), line.writeBytes({55, 0xFF, 0xFF, 0xFF, 0xFF});
       }},
      {" up lost",
       [&] {
         line.shakeHands(), line.writeBytes({55, 0x7F, 0xFF, 0xFF, 0xFF});
       }},
  };
  for (auto& [events, play] : losses) {
    connect();
    play();
    line.close();
    // The number of events to wait for comes from the expected text itself. The next round then
    // connects the same session again, which must work after every kind of loss.
    EXPECT_EQ(told(size_t(std::ranges::count(std::string_view(events), ' '))), events);
    EXPECT_FALSE(session.isConnected());
  }
  session.connect("127.0.0.1", 1);  // where nobody listens
  EXPECT_EQ(told(1), " lost");
}

TEST_F(Sessions, keepOldConnectionsApartFromNewOnes) {
  Line second;
  connect();
  line.shakeHands();
  EXPECT_EQ(told(1), " up");
  for (int i = 0; i < 20; ++i) {  // a restart: closed and connected in one frame
    // This message races with the close below, so it may or may not be told. What must not show up
    // is a " lost" for the old connection, or its message after the new " up".
    line.write(55, Bytes{1});
    session.close();
    session.connect("127.0.0.1", second.port());
    EXPECT_TRUE(session.isConnected());
    // A different key in each round, so bytes keyed for the old connection could not be read on
    // the new one.
    second.shakeHands({uint8_t(i + 1), 2});
    second.write(56, Bytes{2, 2});
    std::string events = told(2);
    // told(2) can be content with the old message and the " up"; the 56 then has yet to come.
    if (events == " 55:1 up") events += told(1);
    EXPECT_TRUE(events == " up 56:2" || events == " 55:1 up 56:2") << events;
    send(54, 10);
    EXPECT_EQ(second.read().payload.size(), 10u);
    // The line now in use becomes the old one of the next round.
    std::swap(line, second);
  }
}

TEST_F(Sessions, sendWhatWaitedOnTheNextConnection) {
  send(1, 1);
  connect();
  // Accepted but never given a key, so message 1 can't have gone out yet. It has to outlive the
  // close and still come before message 2.
  line.accept();
  session.close();
  send(2, 2);
  line.close();
  connect();
  line.shakeHands();
  EXPECT_EQ(line.read().command, 1);
  EXPECT_EQ(line.read().command, 2);
}

TEST_F(Sessions, sendTheLastWordBeforeTheyClose) {
  // Repeated because the outcome hangs on how the threads happen to run: flush() has to get the
  // message out before close() ends the connection.
  for (int i = 0; i < 20; ++i) {
    connect();
    line.shakeHands();
    EXPECT_EQ(told(1), " up");
    send(54, 10);
    session.flush();
    session.close();
    EXPECT_EQ(line.read().command, 54);
    line.close();
  }
}

TEST_F(Sessions, gatherMessagesUpToTheSizeOfTheBuffer) {
  static constexpr int8_t kVoice = -81;
  // Messages with their sizes, then the number of packets they should make. Two of 100,000 bytes
  // share one and the third needs another; one of 300,000 shares with no neighbour, save that with
  // the command kVoice in the middle the count is 2 and not 3.
  const std::tuple<std::vector<std::pair<int8_t, size_t>>, int> cases[] = {
      {{{1, 100'000}, {2, 100'000}, {3, 100'000}}, 2},
      {{{1, 300'000}, {2, 1}, {3, 1}}, 2},
      {{{1, 1}, {2, 300'000}, {3, 1}}, 3},
      {{{1, 1}, {kVoice, 300'000}, {3, 1}}, 2},
  };
  for (auto& [messages, packets] : cases) {
    // Queued before there is a connection, so that all of them are waiting when sending begins.
    for (auto [command, size] : messages) send(command, size);
    connect();
    line.shakeHands();
    for (auto [command, size] : messages) {
      const Frame frame = line.read();
      EXPECT_EQ(frame.command, command);
      EXPECT_EQ(frame.payload, Bytes(size, 1));
    }
    session.close();
    // Reads the count and sets it back to 0 for the next case.
    EXPECT_EQ(session.nSentPacket.exchange(0), packets);
  }
}

TEST_F(Sessions, handOverFiveMessagesAStepOrMoreWhileManyWaitAndSurviveABadOne) {
  connect();
  line.shakeHands();
  EXPECT_EQ(told(1), " up");
  // From here on the loop's steps hand the messages over, no longer told().
  engine::run(session.update());
  line.write(99, Bytes{1});  // its reader wants more than there is
  int sent = 1;
  const auto handedOver = [&](int messages) {
    // Both counts are totals since the " up": message 99 is the first, so handedOver(12) writes
    // eleven more.
    for (; sent < messages; ++sent) line.write(55, {});
    while (session.nReceived < sent) std::this_thread::yield();
    std::vector<ptrdiff_t> counts;
    for (int step = 0; step < 4; ++step) {
      // A frame may pass without a step, so frames run until the count of steps has moved.
      const int64_t steps = engine::loop().steps();
      while (engine::loop().steps() == steps) engine::loop().runFrame(false);
      counts.push_back(std::ranges::count(recorder.events, ' '));
    }
    return counts;
  };
  EXPECT_EQ(handedOver(12), (std::vector<ptrdiff_t>{5, 10, 12, 12}));
  // The figures fit a tenth of what waits, but at least five. With 217 - 12 = 205 waiting the
  // first step hands over 20, then 185 give 18, 167 give 16 and 151 give 15; the 12 before went by
  // fives.
  EXPECT_EQ(handedOver(217), (std::vector<ptrdiff_t>{12 + 20, 50, 66, 81}));
}

TEST_F(Sessions, takePingsOnTheReadThread) {
  connect();
  line.shakeHands();
  EXPECT_EQ(told(1), " up");
  GlobalService(session).sendPing();
  // Makes the ping look as if it had left 40 earlier, so the result doesn't hang on the speed of
  // the test.
  session.pingTime -= 40;
  line.read();
  line.write(-54, Bytes{0});
  line.write(55, {});
  EXPECT_EQ(told(1), " 55:0");
  EXPECT_EQ(session.ping, 40);
  // 0 means that no ping is under way; an answer that comes then must leave the measured value
  // alone.
  EXPECT_EQ(session.pingTime, 0);
  line.write(-54, Bytes{0});  // while none is under way
  line.write(55, {});
  told(1);
  EXPECT_EQ(session.ping, 40);
}

TEST_F(Sessions, areLostWhenNothingComesForLong) {
  connect();
  line.shakeHands();
  EXPECT_EQ(told(1), " up");
  const auto pass = [this](int seconds) {
    // One call stands for a frame at 60 a second, so 15 seconds are 900 calls and take no real
    // time.
    for (int frames = seconds * 60; frames > 0; --frames) session.watch();
  };
  pass(15);
  line.write(55, {});  // the ping's answer waits behind it
  EXPECT_EQ(told(1), " 55:0");
  pass(15);
  EXPECT_EQ(told(0), "");
  // 25 seconds since message 55: the 15 before were still borne, these ten more are too many.
  pass(10);
  EXPECT_EQ(told(0), " lost");
}

TEST_F(Sessions, haveOnePingOnItsWayWhichMarksShare) {
  // A mark is a callback that runs once a ping sent after it has been answered, in its place among
  // the messages.
  const auto mark = [&](const char* name) {
    session.mark([this, name] { recorder.events += std::string(" ") + name; });
  };
  const auto expectPing = [&] {
    const Frame ping = line.read();
    EXPECT_EQ(ping.command, -54);
    EXPECT_EQ(ping.payload, Bytes{0});
  };
  mark("early");  // waits for the line
  connect();
  line.shakeHands();
  EXPECT_EQ(told(1), " up");
  expectPing();
  // The first ping is still unanswered, so neither the marks nor sendPing() may send another: the
  // next frame has to be the 7.
  for (const char* const name : {"second", "third"}) {
    send(7, 0);
    mark(name);
    GlobalService(session).sendPing();
    EXPECT_EQ(line.read().command, 7) << "a ping went out before the last one was answered";
  }
  line.write(-54, Bytes{0});
  line.write(55, {});
  EXPECT_EQ(told(2), " early 55:0");
  // One ping for both marks that waited, and its answer runs them in the order they were made.
  expectPing();
  line.write(-54, Bytes{0});
  line.write(-54, Bytes{0});  // one that nobody has asked for
  EXPECT_EQ(told(2), " second third");

  mark("lost");
  mark("lost, too");
  expectPing();
  line.write(-54, Bytes{0});  // too late
  session.close();
  // Made after the close, so it belongs to the next connection; the two marks before it went down
  // with the old one and are never run.
  mark("next");
  connect();
  line.shakeHands();
  expectPing();
  line.write(-54, Bytes{0});
  EXPECT_EQ(told(2), " up next");
}

TEST_F(Sessions, playAFarLineWithOneMarkOnItsWay) {
  const auto mark = [&](const char* name) {
    session.mark([this, name] { recorder.events += std::string(" ") + name; });
  };
  const auto answerPing = [&] {
    EXPECT_EQ(line.read().command, -54);
    // The answer is taken on another thread, so this waits until pingTime is back at 0 before the
    // clock may be moved.
    line.write(-54, Bytes{0});
    while (session.pingTime) std::this_thread::yield();
  };
  // Makes the line seem 300 long: a mark runs only when the game clock has gone on by that much
  // after the answer.
  session.roundTrip = 300;
  connect();
  line.shakeHands();
  EXPECT_EQ(told(1), " up");
  mark("first");
  answerPing();
  mark("second");
  answerPing();  // which tells nothing of it
  EXPECT_EQ(told(0), "");
  engine::gameClock().skip(300);
  EXPECT_EQ(told(1), " first");
  // The second mark needs a ping of its own after the first has run, so two marks take three
  // answers here.
  answerPing();
  engine::gameClock().skip(300);
  EXPECT_EQ(told(1), " second");
}

TEST_F(Sessions, sendOneOrderBehindTheOther) {
  const auto use = [&](int item) { ParkService(session).useItemInventory(item); };
  const auto expectUse = [&](uint8_t item) {
    EXPECT_EQ(line.read().payload, (Bytes{2, 0, item, 0, 1}));
    EXPECT_EQ(line.read().command, -54);
  };
  connect();
  line.shakeHands();
  EXPECT_EQ(told(1), " up");
  // The second 2 repeats an order that still waits and is dropped; item 1 goes out alone with a
  // ping behind it, and the next order only follows its answer.
  use(1), use(2), use(2);
  expectUse(1);
  line.write(-54, Bytes{0});
  line.write(55, {});
  told(1);
  expectUse(2);

  session.close();  // with one under way and none that waits
  // The order that was under way at the close isn't sent again: the new connection begins with
  // item 1.
  use(1), use(2);
  connect();
  line.shakeHands();
  EXPECT_EQ(told(1), " up");
  expectUse(1);
  line.write(-54, Bytes{0});
  line.write(55, {});
  told(1);
  expectUse(2);
  line.write(-54, Bytes{0});
  line.write(55, {});
  told(1);
  EXPECT_FALSE(session.orders.areUnderWay());
}

// A server may have no other word for it, and tell that just behind the answer.
TEST_F(Sessions, knowByThePurseThatAnOrderIsPaid) {
  const auto answerPing = [&] {
    while (line.read().command != -54) continue;
    line.write(-54, Bytes{0});
    line.write(55, {});
    told(1);
  };
  // How many pings are answered before the purse shrinks, and how often the order should count as
  // paid. After the second answer the order is over, and a smaller purse no longer has to do with
  // it.
  const std::tuple<const char*, int, int> cases[] = {
      {"before the answer", 0, 1}, {"right behind it", 1, 1}, {"something else, later", 2, 0}};
  for (const auto& [when, pings, expected] : cases) {
    connect();
    line.shakeHands();
    EXPECT_EQ(told(1), " up");
    int paid = 0;
    const GlobalService::Count thing{7};
    GlobalService(session).buySuportItem({&thing, 1}, 1, [&] { ++paid; });
    for (int left = pings; left > 0; --left) answerPing();
    Session::Data().orders.clear();  // the end of another line changes nothing
    // Told twice, as only the first may run the callback.
    for (int times = 0; times < 2; ++times) session.orders.purseShrank();
    EXPECT_EQ(paid, expected) << when;
    session.close();
  }
}

TEST_F(Sessions, knowWhichOfSeveralRequestsIsAnswered) {
  using Asked = Orders::Asked;
  ParkService park(session);
  const auto tapPerson = [&] {
    engine::input().key(engine::Key::Enter);
    engine::loop().runFrame(false);
    park.requestProfileMirel(7);
  };
  // Plays the arrival of an answer and returns the command of the request it is matched with. The
  // function given to begin() tells which requests are still wanted, here only THANH_TUU.
  const auto answeredBy = [&](int8_t command) {
    session.orders.begin(Message(command),
                         [](const Asked& each) { return each.message.command == Cmd::THANH_TUU; });
    const int asked = session.orders.answered()->message.command;
    session.orders.end();
    return asked;
  };
  GlobalService(session).sendPing();  // the next one is for all of them
  const int before = session.nAdd;
  tapPerson(), tapPerson();
  EXPECT_EQ(session.nAdd, before + 1) << "the second tap asks nothing new";
  park.openThanhTuu(0);
  EXPECT_EQ(answeredBy(Cmd::GET_PROFILE_MIREL), Cmd::GET_PROFILE_MIREL) << "which has been called back";
  EXPECT_EQ(answeredBy(Cmd::THANH_TUU), Cmd::THANH_TUU);
  // No request has this command, so the choice falls on the one still wanted, while the two above
  // go by their own command even when it isn't.
  EXPECT_EQ(answeredBy(Cmd::SERVER_POPUP), Cmd::THANH_TUU) << "it may be for what is still wanted";
  tapPerson();
  // Three in all: the first profile, THANH_TUU and this profile, which is no longer taken for a
  // repeat.
  EXPECT_EQ(session.nAdd, before + 3) << "who has seen the answer asks anew";
}

// Whoever goes back from one of them and on to the next isn't led to the first.
TEST_F(Sessions, takeNoAnswerForThatOfALaterRequest) {
  using Asked = Orders::Asked;
  GlobalService(session).sendPing();  // the next one is for all of them
  ParkService park(session);
  park.requestProfileMirel(7), park.requestProfileMirel(8);
  RaceService race(session);
  race.doQuickPlayRace(), race.joinByIDRace(9, "");
  const Bytes anyRoom{raceRoomKinds::Any}, ninthRoom{raceRoomKinds::Find, 0, 9, 0, 0};
  const auto expectAnswered = [&](int8_t command, const Bytes& asked) {
    // The answer carries only the first byte of its request, which is 0 for both profiles, so just
    // the order of asking tells them apart. By the function here, profile 7 and the one-byte room
    // request are no longer wanted.
    session.orders.begin(Message(command, Bytes{asked[0]}), [](const Asked& each) {
      return each.message.getData().back() != 7 && each.message.getData().size() > 1;
    });
    EXPECT_EQ(session.orders.answered()->message.getData(), asked);
    session.orders.end();
  };
  // Though nobody wants profile 7 any more, the first answer is still its own and must not be
  // taken for that of 8.
  expectAnswered(Cmd::GET_PROFILE_MIREL, {0, 0, 0, 7});
  expectAnswered(Cmd::GET_PROFILE_MIREL, {0, 0, 0, 8});
  expectAnswered(Cmd::GET_LIST_ROOM_RACE, ninthRoom);  // it had no words for the other one yet
  expectAnswered(Cmd::GET_LIST_ROOM_RACE, anyRoom);
}

TEST_F(Sessions, endWhileTheServerIsSilent) {
  connect();
  // The line is still open when the session is destroyed, so the session has to end its own wait
  // for a key.
  line.accept();  // and then nothing: the session ends with the test
}

}  // namespace
