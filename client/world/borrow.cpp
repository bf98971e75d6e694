#include "client/world/borrow.h"

#include "client/ui/Borrowed.h"
#include "client/ui/BackgroundMusic.h"
#include "client/world/Load.h"

void borrowCamera(Borrowed& by, CameraPlayer::Type type) {
  CameraPlayer* const camera = CameraPlayer::gI();
  if (!camera) return;
  by.onReturn([before = camera->view()] {
    if (CameraPlayer* const camera = CameraPlayer::gI()) camera->returnTo(before);
  });
  camera->setCamera(type);
}

void hidePeople(Borrowed& by) {
  by.onReturn([] { Load::gI().ShowPlayers(true); });
  Load::gI().ShowPlayers(false);
}

void hideNames(Borrowed& by) {
  by.onReturn([] { Load::gI().showHideNamePlayer(true); });
  Load::gI().showHideNamePlayer(false);
}

void pauseMusic(Borrowed& by) {
  BackgroundMusic& music = BackgroundMusic::gI();
  if (!music.isPlayMusic) return;
  by.onReturn([] { BackgroundMusic::gI().isPlayMusic = true; });
  music.isPlayMusic = false;
}
