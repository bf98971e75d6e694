#pragma once
#include "client/world/CameraPlayer.h"

class Borrowed;

// A screen takes something of the world, and it is put back when the screen ends:
//
//   borrowCamera(borrowed, CameraPlayer::Type_Profile);
//   hidePeople(borrowed);
void borrowCamera(Borrowed& by, CameraPlayer::Type type);
void borrowView(Borrowed& by, engine::Object& eye);  // the camera hangs there; see ARManager::isLoadAR
void turnSun(Borrowed& by, float yaw);               // where it shines to
void hidePeople(Borrowed& by);
void hideOthers(Borrowed& by);  // but not the own character
void hideThings(Borrowed& by);  // that fly about, grow or were put there, but not what comes now
void hidePlace(Borrowed& by);   // all that stands there, but not the own character
void hideNames(Borrowed& by);
void pauseMusic(Borrowed& by);  // and what sounds in the world
