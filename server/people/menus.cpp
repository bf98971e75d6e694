// Notes about what players open.
#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/World.h"

namespace server {

static const Feature menus([](World& world) {
  world.on(Cmd::ANALYTICS, [](Player&, Request& in) {
    const int kind = in.b("kind");
    if (kind == 0) in.b("shop");
    if (kind == 1) in.s("item");
    if (kind == 10) in.b("screen"), in.s("map");
    if (kind == 11) in.b("menu"), in.b("variant");
  });
});

}  // namespace server
