// Somebody in the café has lost a cake.
#include "server/Feature.h"
#include "server/World.h"
#include "server/money.h"
#include "server/texts/people.h"

namespace server {

// Plays a short dialogue about a missing cake in two steps. The server remembers no progress: the
// client's answer names the question and step it belongs to, and from that alone follows what is
// sent next.
static constexpr int32_t kCake = 1;

static Reply ask(int step) {
  Reply reply(Cmd::QUEST_CAFE);
  reply.i(kCake).b(step);
  if (step == 0) return reply.t(words::cakeIsGone).b(2).t(words::aRedHat).t(words::nobody);
  return reply.t(words::itWasTheBaker).b(1).t(words::caseClosed);
}

static const Feature questions([](World& world) {
  world.push("cafe", "(somebody in the café asks something)",
             [](Player&, engine::Arguments&) { return ask(0); });
  world.on(Cmd::QUEST_CAFE, [&](Player& player, Request& in) {
    const int32_t id = in.i("question");
    const int step = in.b("step"), choice = in.b("answer");
    if (id != kCake) return;
    // Answer 0 opens the last page, answer 1 ends in a popup. An answer to step 1 matches neither
    // line, so the dialogue stops there.
    if (step == 0 && choice == 0) player.send(ask(1));
    if (step == 0 && choice == 1) player.send(Reply(Cmd::SERVER_POPUP).t(words::staysAMystery));
  });
});

}  // namespace server
