#pragma once

// After the ceremony the hall is a room to dance. A match there keeps its floor, and returns to it.
void danceInHall();
bool stayInHall();  // false: the player is in no such hall
bool leaveHall();   // into the garden; false: the same
