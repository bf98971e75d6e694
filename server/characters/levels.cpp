#include "server/characters/levels.h"

#include "client/net/Cmd_Message.h"
#include "server/World.h"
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

void learn(World& world, Player& player, Skill skill, int percent) {
  constexpr int kLevel = 100, kCheer = 103;
  const bool isDancing = skill == Skill::Dancing;
  int &level = isDancing ? player.danceLevel : player.homeLevel,
      &known = isDancing ? player.dancePercent : player.homePercent;
  known += percent;
  const int gained = known / kLevel;
  level += gained;
  known %= kLevel;
  world.changed(player);
  player.send(levelsOf(player, 0));
  if (gained == 0) return;
  world.tellAll(player, Reply(Cmd::CHANGE_LEVEL)
                            .i(player.id)
                            .b(int(skill))
                            .s(gained)
                            .s(kCheer)
                            .t(isDancing ? words::dancesBetter(level) : words::farmHasReached(level)));
}

}  // namespace server
