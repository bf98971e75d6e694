#pragma once

// How far the camera may be moved. It depends on the style of the interface.
struct CameraStyle {
  float reach;                      // from the own character, in world units
  float lowestPitch, highestPitch;  // degrees
};
const CameraStyle& cameraStyle();
