/*
 * Starts a server object inside the test and drives the client's three connections against it,
 * frame by frame. One test walks from updateIP() through connect() and the login to the park,
 * checking the client's state along with what the server reports of itself. The other takes the
 * server away, counts the tries to reconnect and then offers a new server on new ports.
 */
#include "client/app/inStep.h"
#include "client/data/DataDownloader.h"
#include "client/data/GameData.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkMessageHandler.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "engine/core/Loop.h"
#include "engine/core/Task.h"
#include "server/Server.h"
#include "tests/client/Device.h"

namespace {

// A client that has started, as far as its connections go.
struct Connecting : Device {
  Connecting() { start(); }

  void start() {
    server = std::make_unique<server::Server>();
    Canvas::gI().PORT = {server->dataPort(), server->gamePort()};
  }
  // The sessions' update tasks are started once here, and the frames that until() runs carry them
  // on.
  void startDispatch() {
    keepInStep();
    for (Session* each : {&game, &data, &music}) engine::run(each->update());
  }
  // Asks before each frame, so a condition that already holds costs no frame. After the last frame
  // it asks once more, so the condition has to bear repeated calls.
  bool until(auto holds, int frames = 2000) {
    while (!holds() && frames-- > 0) engine::loop().runFrame(false);
    return holds();
  }
  bool allUp() const { return game.connected == 2 && data.connected == 2 && music.connected == 2; }

  std::unique_ptr<server::Server> server;
  Session &game = Session::Game(), &data = Session::Data(), &music = Session::Music();
};

TEST_F(Connecting, bringsThreeConnectionsUpAndAsksForTheTables) {
  startDispatch();
  Canvas::gI().updateIP();
  EXPECT_EQ(GameData::gI().currentStepLogin, GameData::STEP_CONNECT);
  EXPECT_TRUE(until([] { return GameData::gI().currentStepLogin >= GameData::STEP_CHECK_DATA; }));
  EXPECT_FALSE(GameData::gI().isStart);
  EXPECT_EQ(Canvas::gI().valueTouchScr, 0);

  Canvas::gI().connect();
  Canvas::gI().connect();  // the second one asks for nothing
  EXPECT_TRUE(until([&] { return allUp(); }));
  const std::string log = server->command("downloads 100");
  EXPECT_NE(log.find("GET_HANDLER -1 kind=0"), log.npos) << log;
  EXPECT_NE(log.find("touch=1 ms=0"), log.npos) << log;

  GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);  // before the login nobody answers
  GlobalService::gI().loginWithEmei();
  GlobalService::gI().createChar("An", 1, 1, 1, 1990, "", "", "", "", "", 0, 0, 0, "", {});
  // The same request as before the login, and the one that turns CLIENT_TYPE.
  GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
  EXPECT_TRUE(until([] { return Canvas::gI().CLIENT_TYPE == Canvas::PARK_TYPE; }));
  EXPECT_EQ(GlobalMessageHandler::gI().miniGameMessageHandler, &ParkMessageHandler::gI());
  EXPECT_TRUE(until([] { return Canvas::gI().valueTouchSV > 1; }));
  EXPECT_TRUE(until([&] { return server->command("log").find("touch value") != std::string::npos; }));
}

TEST_F(Connecting, comesBackByItselfEverMoreSlowly) {
  startDispatch();
  Canvas::gI().updateIP();
  Canvas::gI().connect();
  ASSERT_TRUE(until([&] { return allUp(); }));

  server.reset();
  Canvas::gI().PORT = {1, 1};  // nobody listens there; the old ports may soon be somebody else's
  EXPECT_TRUE(until([&] { return !game.isConnected() && !data.isConnected() && !music.isConnected(); }));
  // Tries begin 1, 3, 7, 15 and 30 seconds after the loss.
  int tries = 0;
  bool before = false;
  // At 60 frames a second this is 40 seconds, enough to take in the fifth try at 30.
  for (int frame = 0; frame < 40 * 60; ++frame) {
    engine::loop().runFrame(false);
    // Only the change from down to up counts, so a try that lasts several frames is one try.
    if (data.isConnected() && !before) ++tries;
    before = data.isConnected();
  }
  EXPECT_EQ(tries, 5);

  // Replaces the dead ports by those of a new server. Data and music find it with no call to
  // connect().
  start();
  EXPECT_TRUE(until([&] { return data.connected == 2 && music.connected == 2; }));
  EXPECT_FALSE(game.isConnected()) << "that is for the restart to do";
}

}  // namespace
