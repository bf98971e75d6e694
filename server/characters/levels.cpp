/*
 * Turns percent of progress into levels and shows the result. grow does the sum on the player and
 * returns how many levels it brought; celebrate takes that number, sends him his standing and has
 * new levels cheered. learn runs both at once. Whoever calls them apart needs grow first, since
 * celebrate reads the levels from the player as they are by then.
 */
#include "server/characters/levels.h"

#include "client/net/Cmd_Message.h"
#include "server/World.h"
#include "server/characters/actionIds.h"
#include "server/texts/characters.h"

namespace server {

Reply levelsOf(const Player& player, int experience) {
  return std::move(Reply(Cmd::UPDATE_LV)
                       .i(experience)
                       .s(player.danceLevel)
                       .b(player.dancePercent)
                       .s(player.homeLevel)
                       .b(player.homePercent));
}

int grow(World& world, Player& player, Skill skill, int percent) {
  constexpr int kLevel = 100;
  const bool isDancing = skill == Skill::Dancing;
  int &level = isDancing ? player.danceLevel : player.homeLevel,
      &known = isDancing ? player.dancePercent : player.homePercent;
  // With 85 known, another 130 make 215: two levels gained, 15 percent left over.
  known += percent;
  const int gained = known / kLevel;
  level += gained;
  known %= kLevel;
  world.changed(player);
  return gained;
}

void celebrate(World& world, Player& player, Skill skill, int levels) {
  // He gets this even when no level was gained, as his percent may have grown.
  player.send(levelsOf(player, 0));
  if (levels == 0) return;
  world.tellAll(player, Reply(Cmd::CHANGE_LEVEL)
                            .i(player.id)
                            .b(int(skill))
                            .s(levels)
                            .s(kCheer)
                            .t(skill == Skill::Dancing ? words::dancesBetter(player.danceLevel)
                                                       : words::farmHasReached(player.homeLevel)));
}

void learn(World& world, Player& player, Skill skill, int percent) {
  celebrate(world, player, skill, grow(world, player, skill, percent));
}

}  // namespace server
