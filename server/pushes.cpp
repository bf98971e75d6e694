// What only the server starts: announcements, weather, money. Each is a line of the console.
#include <algorithm>
#include <limits>

#include "client/characters/kinds.h"
#include "client/login/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/social/kinds.h"
#include "client/ui/kinds.h"
#include "content/tables/pictureIds.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/characters/levels.h"
#include "server/money.h"
#include "server/texts/social.h"

namespace server {

using engine::Arguments;

// Reads an argument that may be left out at the end of a line. Arguments go by position, so
// whoever gives the second optional one has to give the first as well.
static int number(Arguments& in, int otherwise) { return in.empty() ? otherwise : int(in.number()); }

// --- In the world

static Reply announcement(Player&, Arguments& in) {
  return std::move(Reply(Cmd::MESSAGE_SERVER).u(in.rest()));
}

static Reply weather(Player&, Arguments& in) {
  // Each declarator is evaluated before the next, so the arguments are read in the order in which
  // they are typed. The line "0 901" leaves nothing for the last two, which become -1 and 60.
  const int kind = int(in.number()), id = int(in.number());
  const int count = number(in, -1), time = number(in, 60);
  return std::move(Reply(Cmd::WEATHER_EFFECT_MAP).b(kind).s(id).s(count).s(time));
}

static Reply label(Player&, Arguments& in) {
  const int object = int(in.number()), time = int(in.number());
  return std::move(Reply(Cmd::TEXT_DYNAMIC_ITEM).i(object).s(time).u(in.rest()));
}

static Reply bubble(Player&, Arguments& in) {
  // The character is named by number on the line, so the Player parameter stays unused. All four
  // numbers are read without a default.
  const int player = int(in.number()), kind = int(in.number()), image = int(in.number()),
            action = int(in.number());
  return std::move(Reply(Cmd::SUB_MENU_CHAR).i(player).b(1).b(kind).i(image).s(action).s(0).s(30).z(false));
}

static Reply talk(Player&, Arguments& in) {
  const int player = int(in.number());
  return std::move(Reply(Cmd::AUTO_CHAT).s(1).i(player).b(1).u(in.rest()).i(5000).i(5000));
}

static Reply menuButton(Player&, Arguments& in) {
  constexpr int kLooks = 4;
  // The looks are pairs of pictures, the usual one and then the pressed one, and ids take turns
  // through four pairs: id 6 gives 6 % 4 * 2 = 4, so the pictures at offsets 4 and 5. The abs
  // keeps a negative id from reaching below the first picture.
  const int id = int(in.number()), own = content::kMainMenuButtons + std::abs(id) % kLooks * 2;
  // A picture of one's own has no known partner, so without PRESSED it serves for both states.
  // Only the built-in look goes on to its neighbour.
  const int image = number(in, own), pressed = number(in, image == own ? own + 1 : image);
  return std::move(Reply(Cmd::ADD_MORE_MAIN_MENU)
                       .b(menuButtonKinds::Add)
                       .i(id)
                       .s(image)
                       .s(pressed)
                       .z(true)
                       .z(true)
                       .z(true)
                       .z(true));
}

static Reply noMenuButton(Player&, Arguments& in) {
  return std::move(Reply(Cmd::ADD_MORE_MAIN_MENU).b(menuButtonKinds::Remove).i(int(in.number())));
}

// --- The own character

static Reply money(Player& player, Arguments& in) {
  const int kind = int(in.number()), amount = int(in.number());
  int32_t* balances[] = {&player.coins, &player.gems, &player.lockedGems};
  constexpr int64_t kMost = std::numeric_limits<int32_t>::max();
  // The other kinds, such as 4, have no balance in the array. They skip this and only reach
  // balancesOf.
  if (kind >= 1 && kind <= 3) {
    int32_t& balance = *balances[kind - 1];
    // The sum is made in 64 bits, for two large int32_t values could overflow before the clamp
    // sees them. A balance of 100 with an amount of -250 ends at 0, and one near the top stays at
    // the largest int32_t.
    balance = int32_t(std::clamp<int64_t>(int64_t(balance) + amount, 0, kMost));
  }
  return balancesOf(player, kind, amount);
}

static Reply level(Player& player, Arguments& in) {
  // The player is changed first, as levelsOf gets him to make the reply from.
  player.danceLevel = int(in.number());
  return levelsOf(player, 100);
}

static Reply mood(Player&, Arguments& in) {
  constexpr int kBars = 1, kPercent = 0;
  // The number of bars comes before the bars, so kBars has to agree with the one label and value
  // that follow.
  return std::move(Reply(Cmd::HEALTH_PROFILE)
                       .b(moodKinds::Bars)
                       .t(words::howItGoes)
                       .b(kBars)
                       .b(kPercent)
                       .t(words::energy)
                       .b(int(in.number()))
                       .b(0));
}

static Reply colors(Player& player, Arguments& in) {
  const auto name = int32_t(in.number()), chat = int32_t(in.number());
  // The reply names the player by his own id. Nothing is kept in Player, unlike with money and
  // level.
  return std::move(Reply(Cmd::UPDATE_ALL_IMG_PLAYER).b(lookKinds::Colors).i(player.id).i(name).i(chat));
}

// --- The client itself

static Reply goodbye(Player&, Arguments& in) {
  // This only makes the message; the connection isn't closed here. The kind after LIMIT_TIME
  // decides how the rest is laid out: a text here, a number of minutes in playTime.
  return std::move(Reply(Cmd::LIMIT_TIME).b(limitKinds::Goodbye).z(true).u(in.rest()));
}

static Reply playTime(Player&, Arguments& in) {
  return std::move(Reply(Cmd::LIMIT_TIME).b(limitKinds::PlayTime).z(true).s(int(in.number())));
}

static Reply forget(Player&, Arguments& in) {
  constexpr int kAll = 2, kOne = 3;
  // Without an argument the kind stands alone. With one, a different kind is sent, and the name of
  // the setting follows it.
  return in.empty() ? std::move(Reply(Cmd::LIMIT_TIME).b(kAll))
                    : std::move(Reply(Cmd::LIMIT_TIME).b(kOne).u(in.rest()));
}

// The functions above are static and get used only through this registration. They return a reply
// and send nothing themselves; a new push needs its function and a line here.
static const Feature pushes([](World& world) {
  world.push("say", "TEXT (the announcement ticker)", announcement);
  world.push(
      "weather",
      "KIND ID [COUNT SECONDS] (kind 0: of the whole map; 901 snow, 902 rain, 903 blossom, 904 leaves)",
      weather);
  world.push("label", "OBJECT SECONDS TEXT", label);
  world.push("bubble", "PLAYER KIND IMAGE ACTION (over a character)", bubble);
  world.push("talk", "PLAYER TEXT (again and again)", talk);
  world.push("button", "ID [IMAGE PRESSED] (in the main menu)", menuButton);
  world.push("unbutton", "ID", noMenuButton);
  world.push("money", "KIND AMOUNT (1 coins, 2 gems, 3 locked gems, 4 experience)", money);
  world.push("level", "N (in dancing)", level);
  world.push("mood", "PERCENT (in the profile that is open)", mood);
  world.push("colors", "NAME CHAT (as numbers; 0: the usual ones)", colors);
  world.push("goodbye", "TEXT (the client then closes its connection)", goodbye);
  world.push("playtime", "MINUTES (a day; 0: without end)", playTime);
  world.push("forget", "[SETTING] (all that the client has stored, or one of it)", forget);
  world.push("refresh", "TABLE (0 to 23: is loaded again)", [](Player&, Arguments& in) {
    return std::move(Reply(Cmd::FRESH_VESION_DATA).b(int(in.number())));
  });
  world.push("find", "NAME (as if searched for)", [&world](Player&, Arguments& in) {
    // The handler gets no World, so it keeps a reference to the one it was registered with, which
    // has to outlive it. The found player is used at once and not kept.
    const Player* found = world.findByName(in.rest());
    if (!found) throw std::invalid_argument("nobody has that name");
    return std::move(Reply(Cmd::SEARCH_FRIEND).i(found->id).u(found->name));
  });
});

}  // namespace server
