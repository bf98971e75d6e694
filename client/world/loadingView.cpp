// The own character waits in front of the loading view, and appears in the world when that ends.
#include "client/world/loadingView.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/characters/rest.h"
#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "engine/render/Window.h"

using namespace engine;

namespace {

struct Pose {
  Vec3 place{0};  // of the character in the world
  bool isInView = false;
};
Pose& pose() { return single<Pose>(); }

Mirel* ownBody() {
  Mirel* const mirel = Canvas::gI().mirel.get();
  return mirel && mirel->gameObj ? mirel : nullptr;
}

void stop(Mirel& mirel) {
  mirel.resetMove();
  mirel.removeAction();
}

// Only on this screen, and only who stands: for all others nothing changes.
std::shared_ptr<ActionInfo> greetingOf(const Mirel& mirel) {
  constexpr int16_t kGreet = 108;
  return restAction(mirel) == Base::STAND ? GameData::gI().actions->getActionInfo(kGreet) : nullptr;
}

void greet(Mirel& mirel) {
  const auto greeting = greetingOf(mirel);
  if (greeting && mirel.clips.ReadyAnim(greeting->IDAnim)) mirel.UpdateAnim(greeting->IDAnim, 0, "", true);
}

// It stands at the left. A narrow window shows less there, and so it comes to the middle.
float toMiddle() {
  constexpr float kHalfHigh = 10.9f, kFaceEnds = 17.7f, kMiddle = 10.2f;  // at its distance
  return std::clamp(kFaceEnds - kHalfHigh * float(window().width()) / float(window().height()), 0.f, kMiddle);
}

Vec3 inView(const Mirel& mirel) {
  constexpr float kTaller = 3.8f, kFloating = 12;  // below the game's name
  const float lower = kTaller + (mirel.isFlying() ? kFloating : 0);
  return MsgPopup::gI().objArm->position() - Vec3(toMiddle(), lower, 0);
}

void enterView() {
  if (!ownBody() || ownBody()->body.isShowLowModel()) return;  // not before it is dressed
  stop(*ownBody());
  pose() = {ownBody()->GetPosition(), true};
  ownBody()->tag.showName(false);
  ownBody()->setAngle(kToViewer);
  ownBody()->setPosition(inView(*ownBody()));
  if (const auto greeting = greetingOf(*ownBody())) ownBody()->face.playFaceAni(greeting->IDTextureBefore);
}

void leaveView() {
  if (!ownBody()) return;
  stop(*ownBody());
  ownBody()->tag.showName(true);
  if (std::exchange(pose().isInView, false)) ownBody()->setPosition(pose().place);
  ownBody()->checkGround();  // it may come from the sea
  CameraPlayer* const camera = CameraPlayer::gI();
  if (!camera) return;
  camera->SetTarget(camera->whatToFollow().get());
  camera->ResetPos();
}

const At waits(Moment::ViewWaits, [] {
  if (ownBody()) ownBody()->resetAction();
});
const At opens(Moment::ViewOpens, [] {
  pose().isInView = false;  // of one that a restart has taken away
  enterView();
});
const At ends(Moment::ViewEnds, leaveView);
const At endsNow(Moment::ViewEndsNow, leaveView);

}  // namespace

// At a login the view is there before the character.
void updateLoadingView() {
  if (!ownBody()) return;
  ownBody()->body.updateLoadObject();
  if (!pose().isInView) enterView();
  if (!pose().isInView) return;
  ownBody()->tag.showName(false);  // it may have got a new body
  greet(*ownBody());
}

void placeOwn(Vec3 at) {
  if (!ownBody()) return;
  if (pose().isInView)
    pose().place = at;
  else
    ownBody()->setPosition(at);
}

Vec3 placeOfOwn() {
  if (!ownBody()) return Vec3(0);
  return pose().isInView ? pose().place : ownBody()->GetPosition();
}
