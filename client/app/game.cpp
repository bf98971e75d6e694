#include "client/app/game.h"

#include "client/app/Options.h"
#include "client/shell/Canvas.h"

void startGame(const Options& options) {
  Canvas& canvas = Canvas::gI();
  if (!options.server.empty()) canvas.IP = {options.server, options.server};
  if (options.dataPort) canvas.PORT[0] = options.dataPort;
  if (options.gamePort) canvas.PORT[1] = options.gamePort;
}
