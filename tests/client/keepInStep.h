#pragma once
#include <algorithm>
#include <array>
#include <chrono>
#include <thread>

#include "client/net/GlobalService.h"
#include "client/net/Session.h"
#include "engine/core/Loop.h"
#include "engine/core/Pool.h"

// The server and the threads of the connections live in real time. From here on each frame waits until all
// that was sent before it has been heard and what came back is here, so that no time of the client runs out
// because the machine is busy, and frames need no pause. A ping comes back behind everything before it.
inline bool isServerAsleep = false;  // nobody waits for it

inline void keepInStep() {
  isServerAsleep = false;
  const auto isSettled = [](Session* session) {
    const bool isUnderWay = session->connected == 1 || (session->connected == 2 && session->pingTime);
    return !isUnderWay || session->hasNews();
  };
  engine::pool().waitEachFrame(true);
  engine::loop().on(engine::Phase::Input, [isSettled] {
    using namespace std::chrono;
    const std::array sessions{&Session::Game(), &Session::Data(), &Session::Music()};
    for (Session* each : sessions)
      if (each->connected == 2 && !each->pingTime) GlobalService(*each).sendPing();
    const auto end = steady_clock::now() + seconds(10);  // for a server that has gone silent
    while (!isServerAsleep && !std::ranges::all_of(sessions, isSettled) && steady_clock::now() < end)
      std::this_thread::sleep_for(microseconds(10));
  });
}
