// How the player calls the own car, drives it, and rides along in those of others.

#include "client/base/layers.h"
#include "client/cars/CarObj.h"
#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/texts/racing.h"
#include "client/ui/MyScreen.h"
#include "client/ui/display/Hud.h"
#include "client/ui/display/JoyStick.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Bus.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/Taps.h"
#include "client/world/nearestPlace.h"
#include "engine/physics/Physics.h"

using namespace engine;

// The fraction is cut off, not rounded: 89.9 becomes 89.
static int yawOf(const CarObj& car) { return int(car.object().euler().y); }

// --- Somebody's car is tapped

static void askForSeat(const Taps::Tapped& tapped) {
  Mirel& own = *Mirel::own();
  const Mirel* const owner = Load::gI().getMirel(tapped.number(1));
  // An IDCar other than -1 means that the player already sits in a car, and nobody takes a second
  // seat.
  if (own.IDCar != -1 || !owner || !owner->car) return;
  const int seat = owner->car->GetSeatAvailable(owner == &own);
  if (seat == -1) return InfoPopup::gI().startOK(MyTT::NotEnoughSeatCar);
  own.SetActionCar(false, owner->ID, seat, owner->car->object().position(), yawOf(*owner->car));
}

static const Taps::ByName cars{{"car", askForSeat}};

// --- The buttons

// Whoever calls a car stands beside the road: it comes to the nearest place on it.
static Vec3 nearestRoad(Vec3 pos) {
  constexpr float kFar = 40;
  constexpr uint32_t kGround = layerMask(layers::Ground);
  const auto isRoad = [](Vec3 place) {
    // The ray starts 30 above the place and is 100 long, so it reaches down to 70 below it. What
    // it hits must be the road's own collider; other ground does not count.
    const auto ground = rayCast({place + kUp * 30.f, -kUp}, 100, kGround);
    return ground && ground->object->name == "colider_xe";
  };
  // If no road is found, the car comes to where the caller stands.
  return nearestPlace(pos, kFar, isRoad).value_or(pos);
}

// The move, the thing to join, the action and the path are kept separately, so each is ended
// before the player gets in.
static void stopWalking(Mirel& own) {
  own.PrepairMove(Vec3(0));
  own.moveToJoin.clear();
  own.CancelAction();
  own.resetPath();
}

static void callCar() {
  constexpr float kFar = 300;
  Mirel& own = *Mirel::own();
  if (!own.car) return;
  stopWalking(own);
  // A car that is out and at most 300 away stays, and the player gets in there. At 250 it keeps
  // its place; at 301, or hidden, it is called to the road near the player.
  const bool isHere =
      own.car->isActive() && glm::distance(own.car->object().position(), own.GetPosition()) <= kFar;
  const Vec3 place = isHere ? own.car->object().position() : nearestRoad(own.GetPosition());
  own.SetActionCar(false, own.ID, 0, place, yawOf(*own.car));
}

static void getOut() {
  Mirel& own = *Mirel::own();
  const Mirel* const owner = Load::gI().getMirel(own.IDCar);
  // Without the owner or his car there is no place to tell, so the player gets out directly.
  if (!owner || !owner->car) return own.OutCar();
  own.SetActionCar(true, own.IDCar, own.IDSeat, owner->car->object().position(), yawOf(*owner->car));
}

static bool mayUse() {
  const Mirel* const own = Mirel::own();
  // True also means that own() is not null, and the callers here use it without a further test.
  return own && own->gameObj && !Bus::gI().isJoinBus;
}

static void inOrOutOfOwn() {
  if (!mayUse()) return;
  Mirel::own()->IDCar == -1 ? callCar() : getOut();
}

static void outOfOther() {
  if (mayUse() && Mirel::own()->isIncar) getOut();
}

static const Hud::Buttons buttons{{MyScreen::BT_Incar, inOrOutOfOwn}, {MyScreen::BT_Incar_Other, outOfOther}};

// --- While a screen shows

static void showButtons(const MyScreen& screen) {
  Hud& hud = Hud::gI();
  if (!hud.ObjMenuInCar) return;
  const Mirel* const own = Mirel::own();
  // mayUse has to come before the uses of `own`, which it proves to be there. The lines after the
  // early return rely on the same.
  const bool shows = screen.isEnableMenuCar && mayUse() && (own->car || own->IDCar != -1) &&
                     MapPath::gI().GetType(own->GetPosition()) == MapPath::XE;
  hud.ObjMenuInCar->setActive(shows);
  if (!shows) return;
  // On foot BtnInCar shows alone, at the wheel BtnModCar joins it, and a passenger sees
  // BtnInCarOther instead of both.
  const bool isGuest = own->isIncar && !own->isDriving();
  hud.BtnInCar.SetActive(!isGuest);
  hud.BtnInCarOther.SetActive(isGuest);
  hud.BtnModCar.SetActive(own->isDriving());
}

namespace {

struct Driving {
  bool isShown = false;
};

}  // namespace

// It goes with the ride, whatever ends that.
static void showJoystick() {
  bool& isShown = single<Driving>().isShown;
  const Mirel* const own = Mirel::own();
  const bool drives = own && own->isDriving() && own->isShowModel && GameScr::gI().IsCurrent();
  // std::exchange stores the new state and gives back the old one, so the joystick is switched on
  // a change and not at every step.
  if (std::exchange(isShown, drives) != drives && Main::gI().joyStick) Main::gI().joyStick->SetActive(drives);
}

static const At step(Moment::ScreenStep, [] {
  showJoystick();
  if (const MyScreen* const screen = Canvas::gI().currentScreen()) showButtons(*screen);
});
static const At shown(Moment::ScreenJoystick, showJoystick);

// --- Coming and going

static void leaveCar() {
  Mirel* const own = Mirel::own();
  if (!own) return;
  // The ride ends before the car is hidden, so the player does not stay seated in a hidden one.
  // The own car goes even if he rode in another.
  own->OutCar();
  if (own->car) own->car->hideCar();
}
static const At placeLeft(Moment::PlaceLeft, leaveCar);

static const At gone(Moment::PlayerGone, [](int32_t id) {
  // The map is asked only if it exists; somebody's going must not create one.
  if (auto* const map = singleIfMade<Load>()) map->ClearPlayerInCar(id);
  if (Mirel* const who = Place::gI().getMirel(id)) who->OutCar();
});
