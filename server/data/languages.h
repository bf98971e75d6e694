#pragma once
#include <string>

#include "server/Network.h"

namespace server {

class World;

// A client tells its language on the game line, and needs the tables on the data line before. Both name the
// installation.
void hearLanguage(World& world, Peer& game, Language language, std::string installation);
void hearInstallation(World& world, Peer& data, std::string installation);

}  // namespace server
