#pragma once

// The hall is a room to dance, which opens after the ceremony. A match there keeps its floor, and returns
// to it.
bool isBeforeParty();  // it hasn't opened yet
void danceInHall();
bool stayInHall();  // false: the player is in no such hall
bool leaveHall();   // into the garden; false: the same
