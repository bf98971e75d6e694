#include "client/racing/RaceResultDialog.h"

#include "client/match/ScorePlayer.h"

void RaceResultDialog::fill(const std::vector<ScorePlayer>&) {}
void RaceResultDialog::show() {}
bool RaceResultDialog::isShown() const { return false; }
void RaceResultDialog::update() {}
void RaceResultDialog::destroy() {}
