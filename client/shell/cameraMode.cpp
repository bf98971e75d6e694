/*
 * Hides or shows the interface, the own character and the names, together or one by one. Each
 * setter also records its state in a flag of Main.
 */
#include "client/shell/cameraMode.h"

#include "client/characters/Mirel.h"
#include "client/shell/Main.h"
#include "client/world/Load.h"
#include "engine/ui/Group.h"

void activeCameraMode(bool active) {
  Main::gI().CAMERA_MODE = active;
  Main::gI().setCameraMode(active);
}

// Changes the three parts but not CAMERA_MODE, which activeCameraMode sets before it calls this.
void Main::setCameraMode(bool active) {
  setCameraHideGui(active);
  setCameraHideMainChar(active);
  setCameraHideName(active);
}

void setCameraHideGui(bool active) {
  Main::gI().HIDE_GUI = active;
  // The canvas is made transparent rather than inactive, so its objects stay active.
  if (engine::Object* const canvas = engine::scene().find("/Canvas"))
    canvas->need<engine::GroupOpacity>().setOpacity(active ? 0 : 1);
}

void setCameraHideMainChar(bool active) {
  Main::gI().HIDE_MAINCHAR = active;
  // Without an own character only the flag changes.
  if (Mirel* const own = Mirel::own()) active ? own->body.hideModel() : own->body.showModel();
}

void setCameraHideName(bool active) {
  Main::gI().HIDE_NAMECHAR = active;
  Load::gI().showHideNamePlayer(!active);
}
