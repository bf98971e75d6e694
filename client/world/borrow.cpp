/*
 * Each function changes something in the world for a screen and gives `by` the step that undoes
 * it. What was there before is captured ahead of the change. As the camera, the light or an object
 * may be gone by the time of the return, those steps look it up again or hold a Ref, and test it.
 * The larger ones are put together from the smaller, such as hidePlace() from keepShown(),
 * hidePeople() and hide().
 */
#include "client/world/borrow.h"

#include "client/characters/Mirel.h"
#include "client/home/HouseItem.h"
#include "client/home/HouseScr.h"
#include "client/media/ARManager.h"
#include "client/things/DynamicObject.h"
#include "client/ui/Borrowed.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/world/Load.h"
#include "engine/render/Light.h"

using namespace engine;

void borrowCamera(Borrowed& by, CameraPlayer::Type type) {
  CameraPlayer* const camera = CameraPlayer::gI();
  if (!camera) return;
  by.onReturn([before = camera->view()] {
    if (CameraPlayer* const camera = CameraPlayer::gI()) camera->returnTo(before);
  });
  camera->setCamera(type);
}

void borrowView(Borrowed& by, Object& eye) {
  CameraPlayer* const camera = CameraPlayer::gI();
  if (!camera) return;
  // This has to come first, since it saves the view that the camera had before it hangs on the
  // eye.
  borrowCamera(by, CameraPlayer::Type_None);
  camera->object().setParent(&eye);
  // With no offset or turn of its own, the camera stands exactly where the eye is and looks the
  // same way.
  camera->object().setLocalPose(Vec3(0), Quat(1, 0, 0, 0), Vec3(1));
  by.onReturn([] { ARManager::gI().isLoadAR = false; });
  ARManager::gI().isLoadAR = true;
}

void turnSun(Borrowed& by, float yaw) {
  Light* const sun = Surroundings::light();
  if (!sun) return;
  by.onReturn([before = sun->object().rotation()] {
    if (Light* const sun = Surroundings::light()) sun->object().setRotation(before);
  });
  sun->object().setEuler({42, yaw, 0});
}

void hidePeople(Borrowed& by) {
  by.onReturn([] { Load::gI().ShowPlayers(true); });
  Load::gI().ShowPlayers(false);
}

static void keepShown(Borrowed& by, Object& what) {
  by.onReturn([what = Ref<Object>(what), hold = Ref<Object>(what.parent()), size = what.localScale()] {
    if (!what) return;
    // Its former parent may be gone by now, or it had none; then it goes to where the players are.
    // The size follows after that, because it is the one below a parent.
    what->setParent(hold ? hold.get() : &Mirel::playerHold());
    what->setLocalScale(size);
  });
  // Without a parent it stays visible when the thing that held it is switched off.
  what.setParent(nullptr);
}

// Whoever sits in a car or on a ride would sit on air without it.
static Object& withSeat(Object& who) {
  // Climbs until the parent is one of the two holds and gives what is directly below it: for a
  // character in a seat of a car, the car as a whole.
  for (Object* each = &who; Object* const hold = each->parent(); each = hold)
    if (hold == &Mirel::carHold() || hold == &DynamicObject::hold()) return *each;
  return who;
}

static void hide(Borrowed& by, Ref<Object> what) {
  if (!what) return;
  by.onReturn([what] {
    if (what) what->setActive(true);
  });
  what->setActive(false);
}

void hideThings(Borrowed& by) {
  // Each child is hidden by itself and the hold stays active, so what is added later can be seen.
  for (const auto& each : DynamicObject::hold().children()) hide(by, each.get());
  hide(by, HouseItem::plotHold());
}

void hideOthers(Borrowed& by) {
  if (Mirel* const own = Mirel::own(); own && own->gameObj) keepShown(by, withSeat(*own->gameObj));
  hidePeople(by);
}

void hidePlace(Borrowed& by) {
  // Taken out before the holds are switched off below, and without his seat, unlike in
  // hideOthers().
  if (Mirel* const own = Mirel::own(); own && own->gameObj) keepShown(by, *own->gameObj);
  hidePeople(by);
  if (auto* const home = singleIfMade<HouseScr>()) home->clearAllModelItem();  // it makes them again
  hide(by, Load::gI().mapObject);
  hide(by, DynamicObject::hold());
}

void hideNames(Borrowed& by) {
  by.onReturn([] { Load::gI().showHideNamePlayer(true); });
  Load::gI().showHideNamePlayer(false);
}

void pauseMusic(Borrowed& by) {
  by.onReturn([] { --BackgroundMusic::gI().interruptions; });
  // It is a count, so when two screens pause the music, it stays interrupted until both have given
  // it back.
  ++BackgroundMusic::gI().interruptions;
}
