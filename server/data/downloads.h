#pragma once
#include "server/Network.h"

namespace server {

class World;

// On the line for data, so that nothing older comes behind them: the tables that say something else in the
// client's language than in the one before.
void sendTablesAnew(const World& world, Peer& peer, Language before);

}  // namespace server
