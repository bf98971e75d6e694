// People of the places, and the menus of people, objects and furniture.
#include "server/people/residents.h"

#include <algorithm>
#include <stdexcept>

#include "client/net/Cmd_Message.h"
#include "client/ui/popups/CustomInfo.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/popups.h"
#include "server/texts/people.h"
#include "server/texts/social.h"

namespace server {

// Collects people and menu entries from many files and serves them to the players. Both tables sit
// inside functions because static objects of other files fill them before main, in no fixed order,
// and so each is built at its first use. At the start every person becomes a resident of the
// world; rows added later would have no figure. A tap first asks for the menu, and a second
// message chooses from it by number.
static std::vector<Resident>& people() {
  static std::vector<Resident> all;
  return all;
}
static std::vector<MenuEntry>& entries() {
  static std::vector<MenuEntry> all;
  return all;
}
// The object keeps nothing itself: making it is what adds the rows, so it has to be a static one
// that exists before the world is set up.
Residents::Residents(std::initializer_list<Resident> rows) {
  people().insert(people().end(), rows.begin(), rows.end());
}
MenuEntries::MenuEntries(std::initializer_list<MenuEntry> rows) {
  entries().insert(entries().end(), rows.begin(), rows.end());
}

// --- Who is there

static void settle(World& world) {
  for (const Resident& each : people()) {
    // Everything here looks people up by id and takes the first match, so a second one could never
    // be reached. The start fails instead.
    if (std::ranges::count(world.residents, each.id, &Player::id) > 0)
      throw std::logic_error("two people " + std::to_string(each.id));
    Player& player = world.residents.emplace_back();
    player.id = each.id;
    // The plain name is English for all; the text beside it keeps the other languages.
    player.name = each.name.in(Language::English);
    player.called = each.name;
    player.gender = each.gender;
    player.parts = each.parts;
    player.place.room = each.room;
    player.position = each.position;
    player.angle = each.angle;
    player.pose = player.loop = each.action;
  }
}

// Reads the table and not the residents, because the lines aren't copied into the player.
static void letThemTalk(const Player& player) {
  constexpr int kBetween = 6'000, kPause = 30'000;  // milliseconds
  for (const Resident& each : people()) {
    if (each.room != player.place.room || each.lines.empty()) continue;
    Reply reply(Cmd::AUTO_CHAT);
    reply.s(1).i(each.id).b(int(each.lines.size()));
    for (const Text& line : each.lines) reply.t(line);
    player.send(reply.i(kBetween).i(kPause));
  }
}

// True also means that the asking player has had his answer, so the caller should just stop.
bool isAtWork(const World& world, const Player& asks, int32_t id) {
  const auto found = std::ranges::find(world.residents, id, &Player::id);
  if (found == world.residents.end()) return false;
  refuse(asks, words::isAtWork(found->shownName()));
  return true;
}

void tellWhoIsGone(const World& world, const Player& asks, int32_t id) {
  if (!isAtWork(world, asks, id)) tellAside(asks, words::livesHereNoMore);
}

// --- Their menus

void openPage(const Player& player, const Text& title, const std::vector<Text>& lines) {
  constexpr int kText = 0, kInk = 0x303030;
  Reply reply(Cmd::CUSTOM_MENNU);
  reply.b(CustomInfo::INFO).s(1).t(title).b(int(lines.size()));
  for (const Text& line : lines) reply.b(kText).b(0).i(kInk).b(0).t(line);
  player.send(reply.b(0));
}

// Furniture is matched by its number in the catalogue, everything else by its own id. The pointers
// lead into the table and hold as long as no entries are added.
static std::vector<const MenuEntry*> menuOf(MenuOf kind, int32_t target, int furniture) {
  std::vector<const MenuEntry*> menu;
  for (const MenuEntry& each : entries())
    if (each.kind == kind && each.target == (kind == MenuOf::Furniture ? furniture : target))
      menu.push_back(&each);
  return menu;
}

// Both ids and rooms come from the client's word, so somebody in another room, unknown or without
// lines gives no answer at all.
static void greet(World& world, const Player& player, int32_t id) {
  const auto who = std::ranges::find(people(), id, &Resident::id);
  if (who == people().end() || who->room != player.place.room || who->lines.empty()) return;
  const Text& line = who->lines[size_t(world.network.clock.random(0, int(who->lines.size())))];
  player.send(Reply(Cmd::CHAT_PARK).i(id).t(line).t(line));
}

static void sendMenu(World& world, Player& player, Request& in) {
  const int32_t target = in.i("target");
  const auto kind = MenuOf(in.b("kind"));
  in.s("item");
  const auto menu = menuOf(kind, target, in.s("info"));
  // A button of the server's asks in the same way, but stands around nothing.
  if (menu.empty() && kind == MenuOf::Object)
    return openPage(player, words::news, {words::newsWildFriend, words::newsBenchService});
  // An empty menu is sent only for furniture; people without entries greet instead.
  if (menu.empty() && kind == MenuOf::Person) return greet(world, player, target);
  Reply reply(Cmd::ACTION_NPC);
  reply.i(target).b(1).b(0).b(int(menu.size()));
  for (const MenuEntry* each : menu) reply.s(each->picture).t(each->caption);
  player.send(reply);
}

// Buttons of the display and furniture are everywhere.
static bool isThere(const World& world, const Player& player, MenuOf kind, int32_t target) {
  const auto found = std::ranges::find(world.residents, target, &Player::id);
  return kind != MenuOf::Person || (found != world.residents.end() && found->place.room == player.place.room);
}

// The menu is built again from the same values, since the server doesn't remember what it has
// shown. The number fits only because both times the entries come in the order of the table.
static void choose(World& world, Player& player, Request& in) {
  const int32_t target = in.i("target");
  in.b("menu");
  const int entry = in.b("entry");
  const auto kind = MenuOf(in.b("kind"));
  in.s("item");
  const auto menu = menuOf(kind, target, in.s("info"));
  in.touch();
  if (!isThere(world, player, kind, target)) return;
  // A number below zero is caught before the conversion, which would make it huge; one past the
  // end does nothing either.
  if (entry >= 0 && size_t(entry) < menu.size()) menu[size_t(entry)]->choose(world, player, target);
}

static const Feature residents([](World& world) {
  settle(world);
  world.whenJoining.push_back([&world](Player& player) {
    constexpr int kLooksRound = 10'000;  // milliseconds; nothing covers the place meanwhile
    // Only the id is kept, not the player, who may be gone after ten seconds. Whoever has moved on
    // by then is skipped, as the lines belong to the place he came to.
    world.network.after(kLooksRound, [&world, id = player.id, place = player.place] {
      const Player* const who = world.find(id);
      if (who && who->place == place) letThemTalk(*who);
    });
  });
  world.on(Cmd::INFO_NPC, sendMenu);
  world.on(Cmd::ACTION_NPC, choose);
});

}  // namespace server
