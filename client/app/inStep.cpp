/*
 * Holds frames back in their Input phase until the connections have answered. keepInStep sends
 * pings down the open lines and waits for them, at most ten seconds a round; keepLines sends
 * nothing and waits no longer than one frame. The two leave functions change the Server single,
 * which only the pinging wait heeds.
 */
#include "client/app/inStep.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdlib>
#include <functional>
#include <thread>
#include <vector>

#include "client/data/DataDownloader.h"
#include "client/net/Session.h"
#include "engine/core/Loop.h"
#include "engine/core/Pool.h"

namespace {

struct Server {
  bool isAsleep = false;
  std::vector<const Session*> dead;
};

std::array<Session*, 3> lines() { return {&Session::Game(), &Session::Data(), &Session::Music()}; }

// Only state 2 counts, so a pingTime left over on a closed line holds nothing up.
bool isAwaited(const Session* session) { return session->connected == 2 && session->pingTime; }

void waitWhile(const std::function<bool()>& isBusy, float mostSeconds) {
  using namespace std::chrono;
  const auto end = steady_clock::now() + duration<float>(mostSeconds);
  while (isBusy() && steady_clock::now() < end) std::this_thread::sleep_for(microseconds(10));
}

bool isAnyOwed() {
  const auto owes = [](DataDownloader& line) { return line.owesAnswer() && !line.session.hasNews(); };
  return isAwaited(&Session::Game()) || owes(DataDownloader::data()) || owes(DataDownloader::music());
}

// A line is settled when it is given up as dead, is changing, or is neither in state 1 nor
// awaiting a ping. The dead mark goes once the line is seen outside state 2, so its next
// connection is waited for again.
bool isSettled(Session* session) {
  auto& dead = engine::single<Server>().dead;
  if (session->connected != 2) std::erase(dead, session);
  if (std::ranges::count(dead, session) > 0) return true;
  return (session->connected != 1 && !isAwaited(session)) || session->isChanging();
}

void waitForAnswers() {
  constexpr float kSilent = 10;  // then the server is gone
  // A ping that is on its way already says nothing of what was asked behind it: another one does.
  for (int pings = std::ranges::any_of(lines(), isAwaited) ? 2 : 1; pings > 0; --pings) {
    // All pings leave before the wait begins, so the lines answer side by side.
    for (Session* each : lines())
      if (each->connected == 2) each->sendPing();
    waitWhile([] { return !engine::single<Server>().isAsleep && !std::ranges::all_of(lines(), isSettled); },
              kSilent);
  }
}

}  // namespace

void keepInStep() {
  engine::single<Server>().isAsleep = false;
  // Where a race between threads is looked for, the workers run as freely as in a player's client.
  engine::pool().waitEachFrame(!std::getenv("FREE_WORKERS"));
  engine::loop().on(engine::Phase::Input, waitForAnswers);
}

void keepLines() {
  engine::pool().waitEachFrame(true);
  engine::loop().on(engine::Phase::Input, [] { waitWhile(isAnyOwed, engine::kFrameSeconds); });
}

void leaveDownloadsDead() { engine::single<Server>().dead = {&Session::Data(), &Session::Music()}; }

void leaveServerAsleep(bool isAsleep) { engine::single<Server>().isAsleep = isAsleep; }
