#include "client/app/inStep.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdlib>
#include <thread>
#include <vector>

#include "client/net/Session.h"
#include "engine/core/Loop.h"
#include "engine/core/Pool.h"

namespace {

struct Server {
  bool isAsleep = false;
  std::vector<const Session*> dead;
};

bool isSettled(Session* session) {
  auto& dead = engine::single<Server>().dead;
  if (session->connected != 2) std::erase(dead, session);
  if (std::ranges::count(dead, session) > 0) return true;
  const bool isUnderWay = session->connected == 1 || (session->connected == 2 && session->pingTime);
  return !isUnderWay || session->hasNews();
}

void waitForAnswers() {
  using namespace std::chrono;
  const std::array sessions{&Session::Game(), &Session::Data(), &Session::Music()};
  for (Session* each : sessions)
    if (each->connected == 2 && !each->pingTime) each->sendPing();
  const auto end = steady_clock::now() + seconds(10);  // for a server that has gone silent
  while (!engine::single<Server>().isAsleep && !std::ranges::all_of(sessions, isSettled) &&
         steady_clock::now() < end)
    std::this_thread::sleep_for(microseconds(10));
}

}  // namespace

void keepInStep() {
  engine::single<Server>().isAsleep = false;
  // Where a race between threads is looked for, the workers run as freely as in a player's client.
  engine::pool().waitEachFrame(!std::getenv("FREE_WORKERS"));
  engine::loop().on(engine::Phase::Input, waitForAnswers);
}

void leaveDownloadsDead() { engine::single<Server>().dead = {&Session::Data(), &Session::Music()}; }

void leaveServerAsleep(bool isAsleep) { engine::single<Server>().isAsleep = isAsleep; }
