/*
 * Keeps the numbers of what each player refuses, replaced as a whole by each LIMIT_TIME request
 * about play time, and tells other features whether he may be spoken to or acted with, where
 * friends are exempt from refusals aimed at strangers.
 */
#include "server/social/privacy.h"

#include <algorithm>

#include "client/login/kinds.h"
#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"

namespace server {

static const Kept<std::set<int>> refused("refused");

bool refuses(const Player& player, Refused what) { return refused(player).contains(int(what)); }

bool areFriends(const Player& one, const Player& other) {
  return std::ranges::count(one.friends, other.id) > 0;
}

bool refusesToHear(const Player& player, const Player& speaker) {
  return refuses(player, Refused::MessagesOfStrangers) && !areFriends(player, speaker);
}

bool refusesToActWith(const Player& player, const Player& other) {
  return refuses(player, Refused::Interactions) ||
         (!areFriends(player, other) && refuses(player, Refused::InteractionsOfStrangers));
}

static const Feature privacy([](World& world) {
  world.on(Cmd::LIMIT_TIME, {limitKinds::PlayTime}, [](Player& player, Request& in) {
    auto& all = refused(player);
    all.clear();
    // One switch for each value of Refused, read in this order; 6 is none of them.
    for (const int number : {1, 2, 3, 4, 5, 7, 8, 9})
      if (in.b("switch")) all.insert(number);
  });
});

}  // namespace server
