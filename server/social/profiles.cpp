// What players see of each other's profiles.
#include "server/social/profiles.h"

#include <algorithm>

#include "client/net/Cmd_Message.h"
#include "content/tables/pictureIds.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/family/family.h"
#include "server/goods.h"
#include "server/names.h"
#include "server/people/inhabitants.h"
#include "server/people/residents.h"
#include "server/pets/pets.h"
#include "server/records.h"
#include "server/social/clans.h"
#include "server/social/privacy.h"
#include "server/texts/social.h"

namespace server {

const Kept<About> about("about");

// Sends four entries, and the 4 has to match them. Each is an id, a text and a kind, and the kind
// settles what follows: one percentage, two numbers such as 12 of 50 friends, or a level with its
// percent.
static void writeHealth(Reply& reply, const Player& shown) {
  constexpr int kPercent = 0, kOfMost = 1, kLevel = 2;
  reply.t(words::howItGoes).b(4);
  reply.s(content::kFeelings).t(words::energy).b(kPercent).b(shown.online() ? 100 : 60);
  reply.s(content::kFeelings + 1)
      .t(words::friends)
      .b(kOfMost)
      .s(int(shown.friends.size()))
      .s(int(kMostFriends));
  reply.s(content::kFeelings + 2).t(words::dancing).b(kLevel).b(shown.danceLevel).b(shown.dancePercent);
  reply.s(content::kFeelings + 3).t(words::home).b(kLevel).b(shown.homeLevel).b(shown.homePercent);
  reply.b(0);  // effects
}

static void sendProfile(World& world, Player& player, Request& in) {
  const int32_t id = in.i("player");
  Player* const shown = world.find(id);
  if (!shown) return tellWhoIsGone(world, player, id);
  goodsOf(world, *shown);  // what has expired isn't worn any more
  const About& known = about(*shown);
  Reply reply(Cmd::GET_PROFILE_MIREL);
  reply.i(shown->id).u(shown->name).b(shown->gender).b(known.day).b(known.month).s(known.year);
  reply.b(shown->title).t(introOf(*shown)).i(known.trophies);
  writeParts(reply, *shown);
  reply.s(shown->danceLevel).b(shown->dancePercent).i(shown->coins).i(shown->gems).i(shown->lockedGems);
  reply.s(shown->homeLevel).b(shown->homePercent).i(0).u("0"sv).s(shown->status);
  // Null for whoever is in no clan; an empty name is sent then, since the field has its place in
  // the reply either way.
  const Clan* const clan = clanOf(world, *shown);
  reply.b(0).u(clan ? clan->name : "");  // VIP level
  writeHealth(reply, *shown);
  writeMarriage(world, reply, *shown);
  reply.s(-1).s(-1);  // pictures of VIPs
  writePetOnShow(reply, *shown);
  player.send(reply);
}

// Takes each of the three by itself and answers with what is now kept, so a client whose intro is
// longer than 160 letters or whose title isn't among his gets the former ones back.
static void editIntro(World& world, Player& player, Request& in) {
  const std::string intro = onOneLine(in.u("intro", Most::Line));
  const int title = in.b("title");
  player.status = in.s("status");
  if (countTyped(intro) <= kLongestAboutOneself) player.intro = intro;
  // -1 needs no entry in titlesOf; other titles must be among those of the player.
  if (title == -1 || std::ranges::count(titlesOf(player), title)) player.title = title;
  world.changed(player);
  player.send(Reply(Cmd::EDIT_INTRO_PROFILE).u(player.intro).b(player.title).s(player.status));
}

void sendMayUse(const Player& player) {
  constexpr int kTabs = 5;
  Reply reply(Cmd::EMOTION_TAB);
  reply.s(kTabs);
  // Offers tabs 1 to 5 to everybody; nothing about the player is looked at.
  for (int tab = 1; tab <= kTabs; ++tab) reply.s(tab);
  // Two lists follow, each behind its own count: the player's titles, then those of the couple.
  // Both counts are sent even when 0, or the second list couldn't be told from the first.
  const auto titles = titlesOf(player);
  reply.b(int(titles.size()));
  for (int title : titles) reply.b(title);
  const auto ofCouple = coupleTitles(player);
  reply.b(int(ofCouple.size()));
  for (int title : ofCouple) reply.b(title);
  player.send(reply);
}

static const Feature profiles([](World& world) {
  world.on(Cmd::GET_PROFILE_MIREL, sendProfile);
  world.on(Cmd::EDIT_INTRO_PROFILE, editIntro);
  world.on(Cmd::EMOTION_TAB, [](Player& player, Request&) { sendMayUse(player); });
});

}  // namespace server
