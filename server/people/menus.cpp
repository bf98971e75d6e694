// Notes about what players open.
#include "client/net/Cmd_Message.h"
#include "client/ui/kinds.h"
#include "server/Feature.h"
#include "server/World.h"

namespace server {

// Reads the notes a client sends about opened shops, items tried on, screens and menus, each kind
// with its own fields, and lets them go: nothing is stored or answered.
static const Feature menus([](World& world) {
  world.on(Cmd::ANALYTICS, [](Player&, Request& in) {
    const int kind = in.b("kind");
    if (kind == noteKinds::Shop) in.b("shop");
    if (kind == noteKinds::TriedOn) in.s("item");
    if (kind == noteKinds::Screen) in.b("screen"), in.s("map");
    if (kind == noteKinds::Menu) in.b("menu"), in.b("variant");
  });
});

}  // namespace server
