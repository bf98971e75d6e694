/*
 * Carries the server, port and language options into the client's singletons and opens the start
 * scene. startGame calls chooseServer first, so the settings are in place before any object of the
 * scene is made.
 */
#include "client/app/game.h"

#include <stdexcept>

#include "client/app/Options.h"
#include "client/app/driving.h"
#include "client/base/MyTT.h"
#include "client/money/InAppManager.h"
#include "client/shell/Canvas.h"
#include "engine/core/Object.h"
#include "engine/driver/Driver.h"
#include "engine/templates/Template.h"

void chooseServer(const Options& options) {
  Canvas& canvas = Canvas::gI();
  if (!options.server.empty()) canvas.IP = {options.server, options.server};
  // A port of 0 counts as not given and leaves the present one.
  if (options.dataPort) canvas.PORT[0] = options.dataPort;
  if (options.gamePort) canvas.PORT[1] = options.gamePort;
  if (options.billingPort) InAppManager::gI().billingPort = options.billingPort;

  if (!options.language.empty() && !MyTT::gI().useLanguage(options.language))
    throw std::invalid_argument("no such language: " + options.language);
}

void startGame(const Options& options) {
  chooseServer(options);
  addGameStates(engine::driver());
  // The root only holds the scene together: its children move to the top one by one, then the
  // empty root goes.
  engine::Object* start = engine::instantiate("Start");
  if (!start) throw std::runtime_error("the start scene cannot be read");
  while (!start->children().empty()) start->child(0).setParent(nullptr);  // "/Canvas" is at the top
  start->destroy();
}
