/*
 * Calls whenOver with the plan's place before start returns.
 */
#include "server/races.h"

namespace server {

void Races::start(const RacePlan& plan) { whenOver(plan.place); }

}  // namespace server
