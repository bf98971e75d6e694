// Who is heard when many speak at once, and who has to go when they are too many.
#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <ctime>
#include <mutex>
#include <thread>

#include "client/net/Cmd_Message.h"
#include "server/Network.h"
#include "tests/client/Device.h"
#include "tests/client/bytes.h"
#include "tests/server/Stranger.h"

using Cmd = Cmd_Message;
using namespace std::chrono_literals;

namespace {

constexpr int8_t kCostly = Cmd::REQUEST_TOP_INFO, kUsual = Cmd::CHAT_PARK;

struct Turns : Device {
  server::Network network{0, 0};
  std::mutex lock;
  std::condition_variable heard, gone;
  std::vector<int8_t> order;
  int left = 0;
  std::thread thread;

  Turns() {
    network.received = [this](server::Peer&, Frame&& frame) {
      if (frame.command == kCostly) work();
      const std::lock_guard guard(lock);
      order.push_back(frame.command);
      heard.notify_all();
    };
    network.left = [this](server::Peer&) {
      const std::lock_guard guard(lock);
      ++left;
      gone.notify_all();
    };
    thread = std::thread([this] { network.run(); });
  }
  ~Turns() override {
    network.stop();
    thread.join();
  }
  static void work() {  // for two milliseconds of the processor
    const auto end = std::clock() + 2 * CLOCKS_PER_SEC / 1000;
    while (std::clock() < end) continue;
  }
  bool waitFor(std::condition_variable& news, const std::function<bool()>& isTrue) {
    std::unique_lock guard(lock);
    return news.wait_for(guard, 60s, isTrue);
  }
  std::unique_ptr<Stranger> line() {
    auto made = std::make_unique<Stranger>(network.gamePort());
    made->greet();
    return made;
  }
  static void ask(Stranger& who, int8_t command, int times = 1) {
    Bytes requests;
    for (int i = 0; i < times; ++i) appendFrame(requests, command, {});
    who.write(requests);
  }
};

TEST_F(Turns, whoeverCostsMuchWaitsForTheOthers) {
  constexpr size_t kGreedy = 8, kEach = 20;
  network.post([this] { network.clock.useVirtualTime(); });  // what they have cost is forgotten after a while
  std::vector<std::unique_ptr<Stranger>> greedy(kGreedy);
  for (auto& each : greedy) ask(*(each = line()), kCostly);
  ASSERT_TRUE(waitFor(heard, [&] { return order.size() == kGreedy; }));
  const auto player = line();
  network.post([&] {  // so it hears nobody before all have asked
    for (auto& each : greedy) ask(*each, kCostly, kEach);
    ask(*player, kUsual);
  });
  ASSERT_TRUE(waitFor(heard, [&] { return std::ranges::count(order, kUsual) > 0; }));
  const std::lock_guard guard(lock);
  EXPECT_LT(size_t(std::ranges::find(order, kUsual) - order.begin()), kGreedy + kEach);
}

// All are due in the same moment.
TEST_F(Turns, whatIsToComeEndsWithWhatItBelongsTo) {
  std::string done;
  struct Orders {
    server::Timer tea, cake, coffee;
  };
  auto guest = std::make_unique<Orders>();
  bool isOver = false;
  network.post([&] {
    const auto says = [&](const char* what) { return [&done, what] { done += what; }; };
    guest->tea = network.timer(0, says("tea "));
    guest->tea = network.timer(0, says("another tea "));
    guest->cake = network.timer(0, [&, text = std::string("cake ")] {
      guest.reset();  // and with it this very timer
      done += text;
    });
    guest->coffee = network.timer(0, says("coffee "));
    network.after(0, [&] {
      const std::lock_guard guard(lock);
      isOver = true;
      heard.notify_all();
    });
  });
  ASSERT_TRUE(waitFor(heard, [&] { return isOver; }));
  EXPECT_EQ(done, "another tea cake ");
}

// Somebody may begin it anew a thousand times a second.
TEST(Timers, takeNoMemoryOnceTheyAreCalledOff) {
  constexpr int kTimes = 100'000, kHour = 3600'000;
  server::Network idle(0, 0);
  server::Timer midnight;
  const auto used = [] { return mallinfo2().uordblks; };
  const size_t before = used();
  for (int i = 0; i < kTimes; ++i) midnight = idle.timer(kHour, [] {});
  EXPECT_LT(used(), before + size_t(kTimes));
}

// A frame of 4 MB that never ends takes memory as long as its line is open.
TEST_F(Turns, whoeverHoldsMostMemoryGoes) {
  network.post([this] { network.mostHeld = 3 << 20; });
  std::vector<std::unique_ptr<Stranger>> lines;
  for (const size_t size : {1 << 20, 3 << 20, 1 << 10}) {
    Bytes frame;
    appendFrame(frame, kUsual, Bytes(size));
    frame.pop_back();
    lines.push_back(line());
    lines.back()->write(frame);
  }
  ASSERT_TRUE(waitFor(gone, [&] { return left > 0; }));
  EXPECT_TRUE(lines[1]->thrownOut());
  for (const size_t other : {0, 2}) ask(*lines[other], kUsual);  // its first byte ends the frame
  EXPECT_TRUE(waitFor(heard, [&] { return order.size() == 2; }));
}

// The server is always some megabytes ahead of him.
TEST_F(Turns, whatSomebodyHasFetchedTakesNoMemory) {
  constexpr int kAhead = 12, kAll = 80;
  constexpr size_t kPiece = 1 << 20;
  network.post([this] { network.mostHeld = 40 * kPiece; });
  const auto slow = line();
  slow->socket.setBuffers(64 << 10, 64 << 10);
  Bytes piece(kPiece);
  int sent = 0;
  for (int i = 1; i <= kAll; ++i) {
    network.post([&] {
      for (const auto& each : network.peers()) {
        each->sendBytes(Bytes(kPiece));
        each->beSilentFor(0);  // it looks who holds most
      }
      const std::lock_guard guard(lock);
      ++sent;
      heard.notify_all();
    });
    ASSERT_TRUE(waitFor(heard, [&] { return sent == i; }));
    if (i <= kAhead) continue;
    ASSERT_NO_THROW(slow->socket.readAll(piece)) << "he was thrown out after " << i;
  }
}

}  // namespace
