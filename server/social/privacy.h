#pragma once
#include <set>

#include "server/Player.h"

namespace server {

// What a player does not want of others.
enum class Refused { FriendRequests = 3, InvitationsHome = 4, Interactions = 8, InteractionsOfStrangers = 9 };
bool refuses(const Player& player, Refused what);
bool refusesToActWith(const Player& player, const Player& other);

}  // namespace server
