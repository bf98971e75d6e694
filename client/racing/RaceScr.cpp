#include "client/racing/RaceScr.h"

void RaceScr::Start(const RaceStart&) {}
void RaceScr::OnClickPractice() {}
void RaceScr::BtnExit_Click() {}
void RaceScr::leave() {}
void RaceScr::rewardsClosed() {}
void RaceScr::standingsClosed() {}
