// Players who log in, walk and talk, and how long it takes until the others see it.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <numbers>
#include <optional>

#include "client/net/Cmd_Message.h"
#include "client/shell/Canvas.h"
#include "engine/files/files.h"
#include "server/Server.h"
#include "tools/Bot.h"

using std::chrono::steady_clock;

namespace {

// Lets many bots enter a server, then has each of them walk and chat at fixed intervals while one
// loop sends and receives for all. A chat line carries the time at which it was sent, so whoever
// hears it can tell the delay. At the end it prints message rates, delays, lost connections and,
// for a server of its own, the processor time used.
constexpr const char* kUsage =
    "load [PLAYERS [SECONDS [GAME_PORT]]]\n"
    "100 players for 10 seconds, against a server of its own unless a port on this machine is given.\n"
    "The first 50 walk in the park, where a client can look at them.\n";

constexpr int kPlayersInRoom = 50;
constexpr int kRooms[] = {13, 11, 21};
constexpr engine::Vec3 kMiddle{302, 0, 20};         // near where one comes in
constexpr double kStepEvery = 0.5, kTalkEvery = 5;  // seconds

// A steady clock, so setting the device's time during a run doesn't spoil the delays.
double now() { return std::chrono::duration<double>(steady_clock::now().time_since_epoch()).count(); }

// Different divisors mix the outfits: number 7 gets hair[1], shirts[2], trousers[0] and shoes[1],
// that is 1, 2, 352, 343, 8.
std::vector<int16_t> clothes(int number) {
  const int16_t hair[] = {341, 2, 351}, shirts[] = {342, 4, 352}, trousers[] = {343, 6, 353},
                shoes[] = {344, 8};
  return {1, hair[number % 3], shirts[number / 3 % 3], trousers[number / 2 % 3], shoes[number % 2]};
}

// A player who walks in a circle and says what time it is.
struct Visitor {
  explicit Visitor(int number) : bot("Visitor " + std::to_string(number)), number(number) {
    bot.clothes = clothes(number);
  }

  void start() {  // spread over time, as people are
    // Multiples of the golden ratio spread evenly between 0 and 1 for any number of players: 0,
    // 0.618, 0.236 and so on. Visitor 1 thus takes the first step after 0.31 seconds and talks
    // after 3.09.
    const double phase = std::fmod(number * std::numbers::phi, 1);
    nextStep = now() + kStepEvery * phase;
    nextTalk = now() + kTalkEvery * phase;
  }

  void act(double time) {
    if (time >= nextStep) {
      // Counted from the planned time and not from now, so a slow turn of the loop delays a step
      // but doesn't lower the rate.
      nextStep += kStepEvery;
      // One radian in 8 seconds, so a round takes about 50. The visitor's number shifts the place
      // on the circle, and its radius lies between 60 and 180.
      const float turn = float(std::fmod(time / 8, 2 * std::numbers::pi)) + float(number);
      const float far = 60 + 120 * float(std::fmod(number * std::numbers::phi, 1));
      bot.park.doMove(kMiddle + engine::Vec3(std::cos(turn), 0, std::sin(turn)) * far, 0, -1);
      ++sent;
    }
    if (time >= nextTalk) {
      nextTalk += kTalkEvery;
      bot.global.doChatPublic(std::to_string(time), "");
      ++sent;
    }
  }

  void listen(std::vector<double>& delays) {
    bot.session.deliver(100'000);
    for (Message& message : bot.received) {
      ++seen;
      if (message.command != Cmd_Message::CHAT_PARK) continue;
      // The number before the text has to be read to get to the text. That is the sender's now(),
      // which can be subtracted only because both run in this process.
      message.r.ReadInt();
      delays.push_back(now() - std::stod(message.r.ReadUTF()));
    }
    bot.received.clear();
  }

  Bot bot;
  const int number;
  double nextStep = 0, nextTalk = 0;
  int64_t sent = 0, seen = 0;
};

void run(int players, double length, int port, server::Server* own) {
  Canvas::gI().CLIENT_TYPE = Canvas::PARK_TYPE;
  std::vector<std::unique_ptr<Visitor>> visitors;
  const double begin = now();
  for (int i = 0; i < players; ++i) {
    auto& visitor = visitors.emplace_back(std::make_unique<Visitor>(i));
    visitor->bot.enter(port);
    // Fills room after room, then starts over with the next value for join(): visitors 0 to 49 go
    // to 13 with 0, 50 to 99 to 11, 100 to 149 to 21, and 150 to 199 to 13 again, with 1.
    const int group = i / kPlayersInRoom, rooms = std::size(kRooms);
    visitor->bot.join(kRooms[group % rooms], kMiddle, group / rooms);
  }
  std::printf("%d players in, %.1f ms each\n", players, (now() - begin) * 1000 / players);

  // Taken after all have come in, so that the logins don't count as load.
  const double processorBefore = own ? own->processorSeconds() : 0;
  std::vector<double> delays;
  const double start = now();
  for (auto& visitor : visitors) visitor->start();
  // A message is noticed only when its receiver listens, so the delays include the wait for that
  // turn, with the pause at the end of the loop.
  while (now() < start + length) {
    for (auto& visitor : visitors) visitor->act(now());
    for (auto& visitor : visitors) visitor->listen(delays);
    std::this_thread::sleep_for(std::chrono::microseconds(500));
  }

  int64_t sent = 0, seen = 0, lost = 0;
  for (auto& visitor : visitors) sent += visitor->sent, seen += visitor->seen, lost += visitor->bot.lost;
  std::printf("%.0f messages a second to the server, %.0f back\n", double(sent) / length,
              double(seen) / length);
  if (own)
    std::printf("the server was busy %.1f %% of one core\n",
                (own->processorSeconds() - processorBefore) / length * 100);
  if (!delays.empty()) {
    std::ranges::sort(delays);
    // Needs sorted delays and at least one: of 101, the median is number 50 counted from 0, 99 %
    // is number 99 and the worst number 100.
    const auto at = [&](double part) { return delays[size_t(part * double(delays.size() - 1))] * 1000; };
    std::printf("a line of chat is there after %.2f ms (median), %.2f ms (99 %%), %.2f ms (worst)\n", at(0.5),
                at(0.99), at(1));
  }
  std::printf("%ld connections lost\n", long(lost));
}

}  // namespace

int main(int count, char** words) {
  int players = 100, port = 0;  // 0: a server of its own
  double length = 10;
  try {
    if (count > 1) players = std::stoi(words[1]);
    if (count > 2) length = std::stod(words[2]);
    if (count > 3) port = std::stoi(words[3]);
  } catch (const std::exception&) {  // no number
    return std::fputs(kUsage, stderr), 2;
  }
  // The process id keeps runs at the same time out of each other's folder.
  const auto folder = std::filesystem::temp_directory_path() / ("load-" + std::to_string(getpid()));
  int result = 0;
  try {
    engine::keepAllIn(folder);
    std::optional<server::Server> own;
    if (port == 0) own.emplace();
    run(players, length, own ? own->gamePort() : port, own ? &*own : nullptr);
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    result = 1;
  }
  engine::endSingles();
  // Only now is the folder free to go: the server ended with the try block, and the singles just
  // before this.
  std::filesystem::remove_all(folder);
  return result;
}
