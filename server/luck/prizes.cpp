// Prizes that players try on before they turn the wheel.
#include "client/luck/kinds.h"
#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/goods.h"
#include "server/luck/wheel.h"
#include "server/texts/luck.h"

namespace server {

// The parity of the id decides, so another id for a piece of clothing can also change how long it
// lasts.
int daysOf(int part) { return part % 2 == 0 ? kForEverDays : 7; }

Reply prizesReply() {
  const std::vector<int> all = partsOnWheel();
  const Text price = words::gemsATurn(kTurn.amount);
  Reply reply(Cmd::GET_INFO_ROTATE_GIFT);
  reply.b(wheelKinds::Prizes).b(int(all.size()));
  for (const int part : all) {
    const int days = daysOf(part);
    reply.s(part).b(0).t(words::turnForThis(price)).t(price);
    // For a part that stays for ever an empty text is written, not nothing, so that every entry
    // has the same fields.
    reply.t(days == kForEverDays ? Text() : words::forSoManyDays(days));
  }
  return reply;
}

static const Feature prizes([](World& world) {
  world.push("prizes", "(to try on, before the wheel)",
             [](Player&, engine::Arguments&) { return prizesReply(); });
  world.on(Cmd::GET_INFO_ROTATE_GIFT, {wheelKinds::Prizes}, [](Player& player, Request& in) {
    // The chosen part is read but changes nothing: whatever it is, the same wheel opens.
    in.s("part");
    player.send(wheelReply());
  });
});

}  // namespace server
