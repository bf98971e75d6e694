// What only the server starts: announcements, popups, weather, money. Each is a line of the console.
#include "server/World.h"
#include "server/features.h"
#include "server/records.h"

namespace server {

using engine::Arguments;

static int number(Arguments& in, int otherwise) { return in.empty() ? otherwise : int(in.number()); }

// --- Popups

static Reply popup(Player&, Arguments& in) {
  const int kind = int(in.number());
  Reply reply(Cmd::SERVER_POPUP);
  reply.u(in.rest()).b(kind).i(0);
  if (kind == 3) reply.i(7).b(1).u("Yes");
  return reply;
}

static Reply link(Player&, Arguments& in) {
  const std::string address = in.word();
  return std::move(Reply(Cmd::SERVER_POPUP_URL).u(in.rest()).u(address));
}

static Reply form(Player&, Arguments& in) {
  return std::move(Reply(Cmd::TEXTFIELD_POPUP)
                       .i(7)
                       .b(1)
                       .u(in.rest())
                       .b(3)
                       .u("Name")
                       .b(0)
                       .u("Age")
                       .b(1)
                       .u("Password")
                       .b(2));
}

static Reply quiz(Player&, Arguments& in) {
  const std::string question = in.empty() ? "How many legs has a spider?" : in.rest();
  return std::move(
      Reply(Cmd::QUESTION).b(0).i(7).u(question).b(15).i(10).b(2).b(4).u("4").u("6").u("8").u("10"));
}

static Reply tabs(Player&, Arguments& in) {
  const int kind = number(in, 1);
  Reply reply(Cmd::CUSTOM_MENNU);
  reply.b(kind).s(7);
  if (kind == 1) {
    reply.u("News").b(2);
    reply.b(0).b(0).i(0x303030).b(0).u("The park has new benches.");
    reply.b(0).b(1).i(0xC03030).b(0).u("The race begins at eight.");
    return std::move(reply.b(2).u("Go there").u("Later"));
  }
  if (kind == 2) {
    reply.u("The fastest").u("This week").b(2).b(0).b(0).s(3);
    reply.u("1").u("Minh").u("2").u("Lan").u("3").u("An");
    return std::move(reply.b(1).u("More").z(true).z(true));
  }
  if (kind == 3)
    return std::move(reply.u("Your picture").u("Show us your room.").s(512).s(256).b(1).u("Send"));
  reply.u("Offer").u("Today only").b(1).u("Buy").i(3600).s(0).b(0).s(0).b(0);
  return reply;
}

// --- In the world

static Reply announcement(Player&, Arguments& in) {
  return std::move(Reply(Cmd::MESSAGE_SERVER).u(in.rest()));
}

static Reply weather(Player&, Arguments& in) {
  const int kind = int(in.number()), id = int(in.number());
  const int count = number(in, -1), time = number(in, 60);
  return std::move(Reply(Cmd::WEATHER_EFFECT_MAP).b(kind).s(id).s(count).s(time));
}

static Reply label(Player&, Arguments& in) {
  const int object = int(in.number()), time = int(in.number());
  return std::move(Reply(Cmd::TEXT_DYNAMIC_ITEM).i(object).s(time).u(in.rest()));
}

static Reply bubble(Player&, Arguments& in) {
  const int player = int(in.number()), kind = int(in.number()), image = int(in.number()),
            action = int(in.number());
  return std::move(Reply(Cmd::SUB_MENU_CHAR).i(player).b(1).b(kind).i(image).s(action).s(0).s(30).z(false));
}

static Reply talk(Player&, Arguments& in) {
  const int player = int(in.number());
  return std::move(Reply(Cmd::AUTO_CHAT).s(1).i(player).b(1).u(in.rest()).i(5000).i(5000));
}

static Reply menuButton(Player&, Arguments& in) {
  const int id = int(in.number()), image = number(in, 0);
  return std::move(
      Reply(Cmd::ADD_MORE_MAIN_MENU).b(0).i(id).s(image).s(image).z(true).z(true).z(true).z(true));
}

static Reply noMenuButton(Player&, Arguments& in) {
  return std::move(Reply(Cmd::ADD_MORE_MAIN_MENU).b(1).i(int(in.number())));
}

// --- The own character

static Reply money(Player& player, Arguments& in) {
  const int kind = int(in.number()), amount = int(in.number());
  int32_t* balances[] = {&player.coins, &player.gems, &player.lockedGems};
  if (kind >= 1 && kind <= 3) *balances[kind - 1] += amount;
  return std::move(
      Reply(Cmd::ON_MONEY).b(kind).i(amount).s(0).i(player.coins).i(player.gems).i(player.lockedGems));
}

static Reply level(Player& player, Arguments& in) {
  player.danceLevel = int(in.number());
  return std::move(Reply(Cmd::UPDATE_LV)
                       .i(100)
                       .s(player.danceLevel)
                       .b(player.dancePercent)
                       .s(player.homeLevel)
                       .b(player.homePercent));
}

static Reply goodbye(Player&, Arguments& in) {
  return std::move(Reply(Cmd::LIMIT_TIME).b(1).z(true).u(in.rest()));
}

void addPushes(World& world) {
  world.push("popup", "KIND TEXT (0 box, 1 notice in its turn, 2 notice now, 3 banner with a button)", popup);
  world.push("link", "ADDRESS TEXT", link);
  world.push("form", "TEXT", form);
  world.push("quiz", "[QUESTION]", quiz);
  world.push("tabs", "[KIND] (1 page, 2 table, 3 picture, 4 offer)", tabs);
  world.push("say", "TEXT (the announcement ticker)", announcement);
  world.push("weather", "KIND ID [COUNT SECONDS] (kind 0: of the whole map)", weather);
  world.push("label", "OBJECT SECONDS TEXT", label);
  world.push("bubble", "PLAYER KIND IMAGE ACTION (over a character)", bubble);
  world.push("talk", "PLAYER TEXT (again and again)", talk);
  world.push("button", "ID [IMAGE] (in the main menu)", menuButton);
  world.push("unbutton", "ID", noMenuButton);
  world.push("money", "KIND AMOUNT (1 coins, 2 gems, 3 locked gems, 4 experience)", money);
  world.push("level", "N (in dancing)", level);
  world.push("goodbye", "TEXT (the client then closes its connection)", goodbye);
  world.push("refresh", "TABLE (0 to 23: is loaded again)", [](Player&, Arguments& in) {
    return std::move(Reply(Cmd::FRESH_VESION_DATA).b(int(in.number())));
  });
  world.push("find", "NAME (as if searched for)", [&world](Player&, Arguments& in) {
    const Player* found = world.findByName(in.rest());
    if (!found) throw std::invalid_argument("nobody has that name");
    return std::move(Reply(Cmd::SEARCH_FRIEND).i(found->id).u(found->name));
  });
}

}  // namespace server
