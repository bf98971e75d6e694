#pragma once
#include <set>

#include "server/Player.h"

namespace server {

// What a player does not want of others.
enum class Refused {
  MessagesOfStrangers = 1,
  MessagesOfClan,
  FriendRequests,
  InvitationsHome,
  InvitationsToDance,
  ActionsWithPets = 7,
  Interactions,
  InteractionsOfStrangers
};
bool refuses(const Player& player, Refused what);
constexpr size_t kMostFriends = 50;
bool areFriends(const Player& one, const Player& other);
bool refusesToHear(const Player& player, const Player& speaker);  // what is said to him alone
bool refusesToActWith(const Player& player, const Player& other);

}  // namespace server
