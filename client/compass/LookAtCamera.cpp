#include "client/compass/LookAtCamera.h"

#include "client/shell/Main.h"
#include "engine/render/Camera.h"
#include "engine/templates/Reader.h"

using namespace engine;

void LookAtCamera::late() {
  if (!myCamera) return;
  object().setRotation(myCamera->object().rotation());
  if (sizeFrom > 0) object().setLocalScale(myCamera->toScreen(object().position()).z / sizeFrom);
}

namespace {

// The same with the camera of the world, for things that stand there: it turns towards its place.
struct LookCamerra : Behaviour {
  void late() override {
    const auto& camera = Main::gI().camera;
    if (!camera) return;
    object().lookAt(camera->object().position());
    object().setEuler({0, object().euler().y, 0});
  }
};

const Registered<LookCamerra> inWorld("LookCamerra", {});

}  // namespace
