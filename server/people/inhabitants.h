#pragma once
#include "client/base/Bytes.h"
#include "server/Text.h"
#include "server/social/clans.h"

namespace server {

// What somebody has written about himself, and a clan for its members. Who has always lived in the town says
// it in every language.
Text introOf(const Player& player);
Text noticeOf(const Clan& clan);
// One of those: nobody ever logs in as him.
bool isInhabitant(const Player& player);
Bytes drawInhabitant(const Player& player);  // a picture of him

}  // namespace server
