// A name for a player who has not created his character yet: whoever has none can do nothing but that.
#include "server/Feature.h"
#include "server/World.h"

static const server::Feature naming([](server::World& world) {
  world.console("call", "NAME (whoever is online without one)", [&world](engine::Arguments& in) {
    for (server::Player* const each : world.online())
      if (each->name.empty()) each->name = in.peek();
    return std::string();
  });
});
