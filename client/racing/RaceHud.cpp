#include "client/racing/RaceHud.h"

void RaceHud::show() {}
void RaceHud::hide() {}
void RaceHud::showRaceScr() {}
void RaceHud::addRacer(const RacePlayer&) {}
void RaceHud::removeRacers() {}
void RaceHud::update(const RaceCarObj&, const std::vector<engine::Ref<RaceCarObj>>&, const RaceClock&, int) {}
void RaceHud::showRewards(const std::vector<RewardItemInfo>&) {}
bool RaceHud::isShowingRewards() const { return false; }
