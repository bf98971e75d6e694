/*
 * Splits the picture between the main camera on the left and a second one on the right.
 * changeVRmode() makes, moves or destroys the second; created() marks the mode as begun and hangs
 * it on the first, so it moves along, while frame() copies range and angle of view.
 */
#include "client/sky/VRcam.h"

#include "client/shell/Main.h"
#include "engine/render/Camera.h"
#include "engine/templates/Reader.h"
#include "engine/templates/Template.h"

using namespace engine;

static const Registered<VRcam> registered("VRcam", {});

void VRcam::changeVRmode(float newOffset) {
  Mode& mode = VRcam::mode();
  // Stored before the camera is made, because created() reads it.
  if (newOffset != 0) mode.offset = newOffset;
  if (!mode.VRmode) {
    mode.vrCamObj = instantiate("VR/VRCamera");
  } else if (newOffset != 0) {
    mode.vrCamObj->setLocalPosition({newOffset, 0, 0});
  } else {
    mode.VRmode = false;
    Main::gI().camera->part = {0, 0, 1, 1};
    mode.vrCamObj->destroy();
  }
}

void VRcam::created() {
  mode().VRmode = true;
  Camera& first = *Main::gI().camera;
  first.part = {0, 0, 0.5f, 1};
  object().need<Camera>().part = {0.5f, 0, 0.5f, 1};
  object().setParent(&first.object());
  object().setLocalPose({mode().offset, 0, 0}, Quat(1, 0, 0, 0), Vec3(1));
}

void VRcam::frame() {
  Camera& own = object().need<Camera>();
  const Camera& first = *Main::gI().camera;
  own.far = first.far;
  own.fieldOfView = first.fieldOfView;
}
