// The fan menus of NPCs and objects, and notes about what players open.
#include "server/Feature.h"
#include "server/World.h"

namespace server {

// Question and answer are paired by position: entry 1, "What is new?", gets kAnswers[1]. Both
// arrays have to keep the same order and length.
static constexpr const char* kEntries[] = {"Hello!", "What is new?", "Goodbye"};
static constexpr const char* kAnswers[] = {"Nice to see you here.", "Everybody is in the park today.",
                                           "See you!"};

static const Feature menus([](World& world) {
  world.on(Cmd::INFO_NPC, [](Player& player, Request& in) {
    const int32_t target = in.i("target");
    in.b("kind"), in.s("item"), in.s("info");
    Reply reply(Cmd::ACTION_NPC);
    // The count comes from the array itself, so it stays in step with the loop that writes the
    // entries after it.
    reply.i(target).b(1).b(0).b(int(std::size(kEntries)));
    for (const char* entry : kEntries) reply.s(-1).u(entry);
    player.send(reply);
  });
  world.on(Cmd::ACTION_NPC, [](Player& player, Request& in) {
    in.i("target"), in.b("menu");
    const size_t entry = size_t(in.b("entry"));
    in.b("kind"), in.s("item"), in.s("info"), in.touch();
    // The cast to size_t turns a negative entry into a huge one, so this single comparison covers
    // both ends of the range.
    if (entry < std::size(kAnswers)) player.send(Reply(Cmd::SERVER_POPUP).u(kAnswers[entry]));
  });

  // Which fields follow depends on the kind, so they are read by kind and then dropped.
  world.on(Cmd::ANALYTICS, [](Player&, Request& in) {
    const int kind = in.b("kind");
    if (kind == 0) in.b("shop");
    if (kind == 1) in.s("item");
    if (kind == 10) in.b("screen"), in.s("map");
    if (kind == 11) in.b("menu"), in.b("variant");
  });
  world.on(Cmd::GET_QUEST, [](Player&, Request& in) {
    if (in.b("kind") == 10) in.b("touch value");
  });
});

}  // namespace server
