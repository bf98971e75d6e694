// Food that one orders on a seat: a player who serves, or somebody of the place, brings it.
#include <vector>

#include "client/base/MyMath.h"
#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/characters/rest.h"
#include "client/characters/whenThere.h"
#include "client/chat/trace.h"
#include "client/data/ActionInfo.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/people/SubMenuChar.h"
#include "client/people/kinds.h"
#include "client/shell/Moment.h"
#include "client/world/Load.h"
#include "client/world/freePlace.h"
#include "engine/core/Loop.h"

using namespace engine;

static Mirel* find(int32_t id) {
  Mirel* const who = Load::gI().getMirel(id);
  return who && who->gameObj ? who : nullptr;
}

static void removeBubble(const Mirel& who) {
  // Food is found by its type, so -1 serves as the action id. A quest that waited behind it comes
  // back.
  SubMenuChar::of(who).removeElementMenu(SubMenuChar::TYPE_FOOD, -1, false);
}

static void endOrder(Mirel& who) {
  who.food.isOrderFood = false;
  // Only a partner whose next action is to bring food is sent off; a pairing for something else
  // goes on.
  if (who.toPlayer && who.toPlayer->nextAction == ActionInfo::ACTION_SENDFOOD)
    who.endTogether();  // the waiter comes in vain
  removeBubble(who);
}

static void stop(Mirel& who) {
  who.resetMove();
  who.removeAction();
}

// --- The own character serves

namespace {

// Whoever taps several bubbles serves one guest after the other.
struct Guests {
  std::vector<int32_t> waiting;
  // Runs below zero while nobody waits; only whether it is still above zero counts.
  float asked = 0;  // seconds until the server must have answered
};

}  // namespace

static void forgetGuests() { single<Guests>() = {}; }
static const At left(Moment::PlaceLeft, forgetGuests);
static const At restart(Moment::RestartPlayers, forgetGuests);

static void walkUpTo(const Mirel& own, const Mirel& guest) {
  constexpr int kOnce = 1, kTime = 7;
  const TouchCheck touch;
  const Vec3 there = guest.GetPosition(), place = freeBeside(guest, there, guest.GetAngle(), own);
  // The last angle is taken from the free place towards the guest, so that the waiter faces them.
  // This only asks the server; nobody is moved here.
  ParkService::gI().setInteract(kOnce, guest.ID, ActionInfo::ACTION_SENDFOOD, there, guest.GetAngle(), kTime,
                                guest.action, place, MyMath::Angle(there - place));
}

static void serveNext() {
  constexpr float kAnswer = 2;
  auto& [waiting, asked] = single<Guests>();
  const Mirel* const own = Mirel::own();
  asked -= kStepSeconds;
  // One guest at a time: a pair that is still together, or a request that may still be answered,
  // holds the queue up.
  if (waiting.empty() || !own || own->toPlayer || asked > 0) return;
  const Mirel* const guest = find(waiting.front());
  // Taken out before the checks, so a guest who has left or no longer waits for food is dropped
  // and can't block those behind.
  waiting.erase(waiting.begin());
  if (!guest || !guest->food.isOrderFood) return;
  // Until the server's answer pairs the two, toPlayer is still empty, so without this pause the
  // next step would already ask for the next guest.
  asked = kAnswer;
  walkUpTo(*own, *guest);
}
static const At step(Moment::WorldThings, serveNext);

static void doTransferFood(int32_t server, int32_t orderer) {
  if (Mirel::own() && Mirel::own()->ID == server) single<Guests>().waiting.push_back(orderer);
}

// --- Somebody of the place does

static void getInfoNPCSendFood() {
  Mirel* const own = Mirel::own();
  if (!own || !own->gameObj) return;
  // Stopped before place and angle are read, so that both belong to where he stays.
  if (own->food.isOrderFood) stop(*own);
  const int angle = own->GetAngle();
  GlobalService::gI().sendInfoDeliverFood(freeBeside(*own, own->GetPosition(), angle, *own), angle);
}

static void onNPCSendFood(int32_t waiter, int32_t orderer, int16_t angle) {
  trace("--NPCSendFood idNPC " + std::to_string(waiter) + " idTo " + std::to_string(orderer));
  Mirel* const who = find(waiter);
  Mirel* const guest = find(orderer);
  // The order may have ended while the message was on its way; then the waiter stays where he is.
  if (who && guest && guest->food.isOrderFood)
    who->SetActionWith(ActionInfo::ACTION_SENDFOOD, *guest, Vec3(0), angle);
}

static void standUp() {
  Mirel* const own = Mirel::own();
  const SeatObject* const seat = own ? Place::gI().getChairObj(own->IDChair) : nullptr;
  if (seat) own->PrepairMove(seat->getPosJoin(own->IDSeat));
}

// --- From the server

namespace {

struct Order {
  explicit Order(myReader& in) : player(in.ReadInt()), marker(in.ReadShort()) {
    // The end of an order carries no further fields, so reading stops here.
    if (marker == kOver) return;
    picture = in.ReadShort();
    part = in.ReadShort();
    action = in.ReadShort();
  }
  void apply() const {
    const Mirel* const own = Mirel::own();
    if (marker == kOver && own && own->ID == player) standUp();
    if (marker == kOver) return;
    whenThere(player, [news = *this](Mirel& who) {
      // Adding the entry is also what sets isOrderFood, on which serving and bringing depend.
      SubMenuChar::of(who).addElementMenu(SubMenuChar::TYPE_FOOD, news.picture, who.ID);
      who.food.idModelFood = news.part;
      who.food.actionAnimLoop = int8_t(news.action);
    });
  }
  static constexpr int16_t kOver = -1;
  // Members are read in the order they are declared here, not in that of the constructor's list,
  // so it must stay the order of the message.
  int32_t player;
  int16_t marker, picture = 0, part = -1, action = 0;
};

struct Assigned {
  explicit Assigned(myReader& in) : kind(in.ReadSByte()), server(in.ReadInt()), orderer(in.ReadInt()) {}
  void apply() const {
    Mirel* const who = Load::gI().getMirel(orderer);
    if (kind == 0) doTransferFood(server, orderer);
    // Whoever still sits loses only the bubble. isOrderFood stays set, because onNPCSendFood()
    // turns away a waiter whose guest has no open order.
    if (kind != 1 || !who || !who->food.isOrderFood) return;
    // Somebody is found who brings it. Only to whoever has got up nobody does.
    who->isSitOnSomeThing() ? removeBubble(*who) : endOrder(*who);
  }
  int8_t kind;
  int32_t server, orderer;
};

struct Serves {
  explicit Serves(myReader& in) : player(in.ReadInt()) {}
  void apply() const {
    Mirel* const own = Mirel::own();
    if (!own || own->ID != player) return;
    // From now on a tap on somebody's food bubble counts; SubMenu_Click() ignores it without this.
    own->food.isFoodSer = true;
    stop(*own);
  }
  int32_t player;
};

struct Asked {
  explicit Asked(myReader&) {}
  void apply() const { getInfoNPCSendFood(); }
};

struct Brought {
  explicit Brought(myReader& in) : waiter(in.ReadInt()), orderer(in.ReadInt()), angle(in.ReadShort()) {}
  void apply() const { onNPCSendFood(waiter, orderer, angle); }
  int32_t waiter, orderer;
  int16_t angle;
};

struct Eaten {
  explicit Eaten(myReader& in) : player(in.ReadInt()) {}
  void apply() const {
    Mirel* const who = Load::gI().getMirel(player);
    if (!who) return;
    if (who->food.isOrderFood) endOrder(*who);
    who->removePartFood();
    if (who->actionQuest == ActionInfo::ACTION_SOFA_CAFE) who->setActionQuest(-1);
    // Comes last, so that the pose for the seat follows whatever ending the order and taking the
    // food away have changed.
    if (who->isSitOnSomeThing()) who->playAction(restAction(*who));
  }
  int32_t player;
};

// One command carries them all; the second value tells which step of the order it is.
const GlobalMessageHandler::Rows rows{{Cmd_Message::ORDER_FOOD, foodKinds::Order, reads<Order>},
                                      {Cmd_Message::ORDER_FOOD, foodKinds::Deliver, reads<Assigned>},
                                      {Cmd_Message::ORDER_FOOD, foodKinds::Serve, reads<Serves>},
                                      {Cmd_Message::ORDER_FOOD, foodKinds::Bring, reads<Asked>},
                                      {Cmd_Message::ORDER_FOOD, foodKinds::Brought, reads<Brought>},
                                      {Cmd_Message::ORDER_FOOD, foodKinds::End, reads<Eaten>}};

}  // namespace
