#include "client/app/game.h"

#include <stdexcept>

#include "client/app/Options.h"
#include "client/base/MyTT.h"
#include "client/shell/Canvas.h"

void startGame(const Options& options) {
  if (!options.language.empty() && !MyTT::gI().useLanguage(options.language))
    throw std::invalid_argument("there is no language \"" + options.language + "\"");
  Canvas& canvas = Canvas::gI();
  if (!options.server.empty()) canvas.IP = {options.server, options.server};
  if (options.dataPort) canvas.PORT[0] = options.dataPort;
  if (options.gamePort) canvas.PORT[1] = options.gamePort;
}
