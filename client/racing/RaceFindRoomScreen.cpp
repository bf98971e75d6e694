#include "client/racing/RaceFindRoomScreen.h"

void RaceFindRoomScreen::enter() {}
void RaceFindRoomScreen::ExitRaceFindRoomScreen() {}
