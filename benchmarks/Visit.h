#pragma once
#include <stdexcept>
#include <string>

#include "benchmarks/Game.h"
#include "client/app/inStep.h"
#include "engine/driver/Driver.h"
#include "engine/driver/widgetCommands.h"
#include "engine/render/Window.h"
#include "server/Server.h"

// A new player of the real client, at home after the first steps, on a machine that draws with the processor.
struct Visit {
  const server::Server server;
  const Game game{server};

  Visit() {
    engine::window().resize(1280, 720);
    engine::addWidgetCommands(engine::driver());
    keepInStep();
    say("pace fast");
    say("create Lan");
  }

  static void say(const std::string& line) {
    const std::string answer = engine::driver().answer(line);
    if (!answer.starts_with("ok")) throw std::runtime_error(line + ": " + answer);
  }

  void goTo(int room) {
    say("go " + std::to_string(room));
    say("wait 60 room=" + std::to_string(room));
    say("wait 60 popup=none");
  }
};
