// What shows over the street of town houses: a joystick to stroll by, and the button to chat.
#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/chat/ChatTextField.h"
#include "client/net/ParkService.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/ui/display/JoyStick.h"
#include "client/ui/parts/MyButton.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/GameScr.h"
#include "client/world/MapPath.h"
#include "engine/templates/Reader.h"
#include "engine/templates/Template.h"

using namespace engine;

namespace {

class NhaPhoUI : public Behaviour {
 public:
  void created() override;
  void step() override;

  Ref<JoyStick> joyStick;
  MyButton btnChat;

 private:
  int timeMove_ = 0;  // steps
};

const Registered<NhaPhoUI> registered("NhaPhoUI", {});
const Binding<NhaPhoUI> parts({part("JoyStick", &NhaPhoUI::joyStick), part("Chat", &NhaPhoUI::btnChat)});

// The parts are bound first, because btnChat must stand for the button of the template before it
// gets its click.
void NhaPhoUI::created() {
  parts.bind(*this, object());
  btnChat.SetActionOnClick([] { ChatTextField::gI().showTF(); });
}

void NhaPhoUI::step() {
  constexpr float kAhead = 40, kAtRest = 1e-5f;
  constexpr int kEvery = 10;
  Mirel* const own = Mirel::own();
  // A stick at rest returns before the count, which therefore keeps its value until the stick is
  // pushed again.
  if (!own || !own->gameObj || glm::length(joyStick->delta) < kAtRest) return;
  // The count runs from 0 through 1 to 9 and back to 0, so from a fresh start the first move goes
  // out on the tenth step with the stick pushed, and then one in ten. This keeps both the path
  // search and the messages to the server few.
  timeMove_ = (timeMove_ + 1) % kEvery;
  if (timeMove_ != 0) return;
  const Vec3 from = own->GetPosition();
  // The goal lies up to 40 units ahead in the direction of the stick, moved to the nearest free
  // spot; the next goal is set from wherever the player has come by then.
  const Vec3 to = MapPath::gI().nearestFree(from, from + joyStick->way() * kAhead);
  own->SetMoveTo(to, -1, false);
  // The server gets the same corrected goal that the player walks to.
  ParkService::gI().doMove(to, float(own->GetLookAngle()));
}

struct Shown {
  Ref<Object> overlay;
};

// As long as the display shows there.
const At step(Moment::ScreenStep, [] {
  const GameScr& world = GameScr::gI();
  const bool isThere = world.roomID == maps::kTownHouses && world.IsCurrent() && world.objScreen &&
                       world.objScreen->activeSelf() && !MsgPopup::gI().typeLoading;
  auto& overlay = single<Shown>().overlay;
  // Only a change does something: the overlay is made when it should show and is not there, and
  // destroyed in the opposite case. In all other steps this returns.
  if (isThere == bool(overlay)) return;
  if (isThere)
    overlay = instantiate("NewUI/Prefabs/NhaPho", Main::gI().panelWorld.get());
  else
    overlay->destroy();
});

}  // namespace
