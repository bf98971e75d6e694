#pragma once
#include <filesystem>
#include <stdexcept>
#include <string>

#include "client/app/Options.h"
#include "client/app/game.h"
#include "client/app/inStep.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "engine/driver/Driver.h"
#include "engine/driver/widgetCommands.h"
#include "engine/files/files.h"
#include "server/Server.h"

// A new player of the real client, who is at home by now, and the server that he plays on. Both live in this
// program, so that no time passes while nobody looks.
class Traveller {
 public:
  // The client keeps what is its own in that folder.
  explicit Traveller(const std::filesystem::path& data, const std::string& language = "en") {
    Options options;
    options.gamePort = server.gamePort();
    options.dataPort = server.dataPort();
    options.billingPort = server.billingPort();
    options.language = language;
    engine::keepAllIn(data);
    engine::addWidgetCommands(engine::driver());
    startGame(options);
    keepInStep();
    tell("pace fast");
    tell("create Lan");
  }

  // A line for the test driver, which has to succeed.
  static void tell(const std::string& line) {
    const std::string answer = engine::driver().answer(line);
    if (!answer.starts_with("ok")) throw std::runtime_error(line + ": " + answer);
  }

  // Until one is there, as in "room=13", and nothing covers it.
  static void waitFor(const std::string& where) {
    tell("wait 60 " + where);
    tell("wait 60 popup=none");
  }

  void rest() { server.command("pass 10"); }  // whoever travels faster than people do is asked to wait
  void goTo(int room) {
    rest();
    GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
    ParkService::gI().doJoin(room, -1, engine::Vec3(0));
    waitFor("room=" + std::to_string(room));
  }

  server::Server server;
};
