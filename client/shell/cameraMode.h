#pragma once

// For those who take pictures of the world: without the interface, the own character or the names. The back
// key brings all of it back and hides it again.
void activeCameraMode(bool active);
void setCameraHideGui(bool active);
void setCameraHideMainChar(bool active);
void setCameraHideName(bool active);
