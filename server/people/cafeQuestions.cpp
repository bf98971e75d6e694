// Somebody in the café has lost a cake.
#include "server/Feature.h"
#include "server/World.h"
#include "server/money.h"

namespace server {

static constexpr int32_t kCake = 1;

static Reply ask(int step) {
  Reply reply(Cmd::QUEST_CAFE);
  reply.i(kCake).b(step);
  if (step == 0)
    return reply.u("A strawberry cake has gone from the counter. Have you seen anybody?")
        .b(2)
        .u("A red hat")
        .u("Nobody");
  return reply.u("A red hat! That was the baker himself, he wanted to know whether it is good.")
      .b(1)
      .u("Case closed");
}

static const Feature questions([](World& world) {
  world.push("cafe", "(somebody in the café asks something)",
             [](Player&, engine::Arguments&) { return ask(0); });
  world.on(Cmd::QUEST_CAFE, [&](Player& player, Request& in) {
    const int32_t id = in.i("question");
    const int step = in.b("step"), choice = in.b("answer");
    if (id != kCake) return;
    if (step == 0 && choice == 0) player.send(ask(1));
    if (step == 0 && choice == 1) player.send(Reply(Cmd::SERVER_POPUP).u("Then it stays a mystery."));
  });
});

}  // namespace server
