#pragma once
#include <algorithm>
#include <cstdlib>
#include <stdexcept>
#include <string>
#include <vector>

#include "client/app/Options.h"
#include "client/app/game.h"
#include "client/app/inStep.h"
#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/login/CreateCharScr.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/texts/connection.h"
#include "engine/core/Loop.h"
#include "engine/core/log.h"
#include "engine/driver/Driver.h"
#include "engine/driver/widgetCommands.h"
#include "engine/render/Window.h"
#include "engine/ui/Input.h"
#include "engine/ui/spaces.h"
#include "server/Server.h"
#include "tests/client/Device.h"

// The lines of the log behind that one; all, once it is too old.
inline std::vector<std::string> logSince(const std::string& line) {
  const auto lines = engine::recentLog();
  return {std::find(lines.rbegin(), lines.rend(), line).base(), lines.end()};
}

// A story: a server, and on it a client that is driven as from outside.
//
//   TEST_F(Play, asksAndIsAnswered) {
//     enter();
//     server->command("popup 0 Hello");
//     expect("wait 5 popup=InfoPopup");
//     expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
//   }
struct Play : Device {
  std::unique_ptr<server::Server> server;

  Play() : Play(std::make_unique<server::Server>()) { begin(); }
  ~Play() override {
    engine::endSingles();  // before the server, as players do
  }

  void begin(const std::string& language = "en") {
    startClient(language);
    fetchAll();
    waitForClothes();
  }

  // Nothing has begun yet.
  explicit Play(std::unique_ptr<server::Server> server) : server(std::move(server)) {}

  void startClient(const std::string& language) {
    engine::window().resize(1920, 1080);
    engine::addWidgetCommands(engine::driver());
    Options options;
    options.gamePort = server->gamePort();
    options.dataPort = server->dataPort();
    options.billingPort = server->billingPort();
    options.language = language;
    server->command("haste 1000000");
    startGame(options);
    Session::Game().roundTrip = roundTrip();
    keepInStep();
    engine::driver().answer("pace fast");
  }
  // The way to the login, which closes what is open, and the first screen of a new player.
  void fetchAll() {
    const auto isSeen = [] {
      return CreateCharScr::gI().IsCurrent() && engine::driver().state("popup") != "MsgPopup";
    };
    ASSERT_TRUE(runUntil(isSeen)) << "the login never came";
  }
  // Of the new character: then nothing changes by itself any more.
  void waitForClothes() {
    EXPECT_TRUE(runUntil([] {
      const Mirel* const player = CreateCharScr::gI().player();
      return player && player->body.finishLoading();
    }));
  }
  static bool runUntil(const std::function<bool()>& holds, int frames = 10'000) {
    while (!holds() && frames-- > 0) {
      engine::loop().runFrame(false);
    }
    return holds();
  }

  // Onto the game connection, as a player whom the server knows.
  void enter() {
    waitFor("the login", [this] { return server->command("players") != ""; });
    server->command("call Somebody");
  }

  // The new player gets a name and comes home.
  void create(const std::string& name) { expect("create " + name); }

  // There, also for the server, which knows who is near whom.
  static void standAt(engine::Vec3 place) {
    Canvas::gI().mirel->setPosition(place);
    ParkService::gI().doMove(Canvas::gI().mirel->GetPosition(), 0);
  }

  // Into a place, as by a gate that leads there.
  void goTo(int room) {
    GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
    ParkService::gI().doJoin(room, -1, engine::Vec3(0));
    arrive(room);
  }
  void arrive(int room) {
    expect("wait 20 room=" + std::to_string(room));
    expect("wait 20 popup=none");
  }

  // A command of the driver that has to succeed. Gives its value.
  std::string expect(const std::string& line) {
    const std::string answer = engine::driver().answer(line);
    EXPECT_EQ(answer.substr(0, 2), "ok") << line << ": " << answer;
    return answer.size() > 3 ? answer.substr(3) : "";
  }
  // What never comes ends the story, since all that follows builds on it.
  void waitFor(const char* what, const std::function<bool()>& holds) {
    if (!engine::driver().runUntil(10, holds))
      throw std::runtime_error(std::string("waited in vain for ") + what);
  }
  // The server hears nobody, as if the line were dead.
  void sleep(bool isAsleep) {
    server->command(isAsleep ? "sleep" : "sleep 0");
    leaveServerAsleep(isAsleep);
  }
  // As nervous fingers do. It is told by the place: who names a thing to the driver has seen it.
  void tapFast(const std::string& path, int times = 2) {
    const engine::Vec2 pixel = engine::placeToTouch(*engine::scene().find(path));
    const std::string place =
        std::to_string(pixel.x) + " " + std::to_string(engine::screenSize().y - pixel.y);
    for (; times > 0; --times) expect("tap " + place), expect("frame 4");
  }
  // The next message is read, or agreed to.
  void tapOk() {
    expect("wait 20 popup=InfoPopup");
    expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");
  }
  // All connections are lost, or those of one player. The server hears again, if it slept.
  void dropConnection(const std::string& whose = "") {
    server->command("drop " + whose);
    sleep(false);
    // Perhaps there is something else to read before.
    expect("wait 20 text /Canvas/PanelPopup/InfoPopup/Bg/Info " + MyTT::MatKetNoi);
    beginAgain();
  }
  // The player reads that the connection is lost, and begins again at home.
  void beginAgain() {
    tapOk();
    expect("wait 20 screen=HouseScr");
    expect("wait 20 popup=none");
  }
  // The server is so far away from now on, in milliseconds each way of the game's own time. Stories that say
  // nothing live next door, unless LINE_DELAY in the environment says how far away all of them are.
  static void delayLine(int milliseconds) { Session::Game().roundTrip = 2 * milliseconds; }
  static int roundTrip() {
    const char* const said = std::getenv("LINE_DELAY");
    return said ? 2 * std::atoi(said) : 0;
  }
  // What the server got last.
  std::string lastRequest() const { return server->command("log 1"); }
};

// One whose server keeps its players, so that it can go on after a restart of both. The client's window is
// closed first.
struct LastingPlay : Play {
  LastingPlay() : Play(nullptr) {
    startServer();
    begin();
  }
  void restart() {
    engine::loop().quit();
    nextRun();
    server->command("players");  // what was said until then is heard before
    server.reset();
    startServer();
    startClient("en");
    expect("wait 20 screen=HouseScr");
    expect("wait 20 popup=none");
  }

 private:
  void startServer() { server = std::make_unique<server::Server>(0, 0, folder / "players"); }
};
