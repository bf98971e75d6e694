#pragma once
#include "client/world/CameraPlayer.h"

class Borrowed;

// A screen takes something of the world, and it is put back when the screen ends:
//
//   borrowCamera(borrowed, CameraPlayer::Type_Profile);
//   hidePeople(borrowed);
void borrowCamera(Borrowed& by, CameraPlayer::Type type);
void hidePeople(Borrowed& by);
void hideNames(Borrowed& by);
void pauseMusic(Borrowed& by);
