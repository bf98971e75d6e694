/*
 * Starts the client, with or without a window, for a player or for a driver's commands. main reads
 * the options, prepares the engine, picks the server and opens the game or one developer's scene,
 * then runs until the loop quits or the driver has served. A standard exception on the way is
 * printed and gives exit code 1.
 */
#include <cstdio>

#include "client/app/Options.h"
#include "client/app/game.h"
#include "client/app/inStep.h"
#include "client/app/scenes/DeveloperScene.h"
#include "client/net/Session.h"
#include "engine/audio/Audio.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Pool.h"
#include "engine/device/Browser.h"
#include "engine/device/Gallery.h"
#include "engine/device/Microphone.h"
#include "engine/driver/Driver.h"
#include "engine/driver/serviceCommands.h"
#include "engine/driver/widgetCommands.h"
#include "engine/files/files.h"
#include "engine/render/Window.h"

using namespace engine;

static void prepare(const Options& options) {
  const bool isPlayedByHand = !options.headless && !options.drive;
  if (!options.data.empty())
    keepAllIn(options.data);
  else if (isPlayedByHand)
    useOwnPictures();
  if (options.seed) gameClock().seed(*options.seed);
  if (options.headless && options.seed) {  // two such runs agree
    gameClock().useVirtualTime();
    pool().waitEachFrame(true);
  }
  if (options.headless && options.drive) {
    Session::Game().pingsAfter = 3'000;
    keepLines();
  }
  addWidgetCommands(driver());
  addServiceCommands(driver());
  // Comes before the headless return, so a run without a window has its size too.
  if (options.width) window().resize(options.width, options.height);
  if (options.headless) return;
  window().open("World 3D");
  if (!options.width) window().fitScreen();
  audio().useSpeakers();
  browser().really = microphone().really = isPlayedByHand;
  if (isPlayedByHand) gallery().prepare("person");
}

static void run(const Options& options) {
  // Here serve takes the place of the loop below; a driven run with a window polls for commands
  // between frames instead.
  if (options.headless && options.drive) return driver().serve();
  driver().drawing = !options.headless;
  while (!loop().quitting()) {
    if (options.drive) driver().poll();
    loop().runRealTime(!options.headless);
  }
}

int main(int count, char** words) {
  int result = 0;
  try {
    Options options = Options::parse(count, words);
    if (options.help) return std::puts(Options::usage()), 0;
    prepare(options);
    chooseServer(options);
    // The empty options make startGame's own chooseServer change nothing of what was chosen above.
    options.scene.empty() ? startGame({}) : DeveloperScene::start(options.scene);
    run(options);
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    result = 1;
  }
  // Also reached after a failure.
  endSingles();
  return result;
}
