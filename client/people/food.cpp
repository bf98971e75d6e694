// Food that one orders on a seat: a player who serves, or somebody of the place, brings it.
#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/characters/whenThere.h"
#include "client/chat/trace.h"
#include "client/data/ActionInfo.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/people/SubMenuChar.h"
#include "client/world/Load.h"

using namespace engine;

static Mirel* find(int32_t id) {
  Mirel* const who = Load::gI().getMirel(id);
  return who && who->gameObj ? who : nullptr;
}

static void endOrder(Mirel& who) {
  who.food.isOrderFood = false;
  if (who.toPlayer && who.toPlayer->nextAction == ActionInfo::ACTION_SENDFOOD)
    who.endTogether();  // the waiter comes in vain
  SubMenuChar::of(who).removeElementMenu(SubMenuChar::TYPE_FOOD, -1, false);
}

static void stop(Mirel& who) {
  who.resetMove();
  who.removeAction();
}

// A step to the right of somebody, where food is served from.
static Vec3 beside(const Mirel& who) { return who.GetPosition() + who.gameObj->right() * Mirel::disInteract; }

// The own character serves: it walks up to whoever has ordered.
static void doTransferFood(int32_t server, int32_t orderer) {
  constexpr int kOnce = 1, kTime = 7, kFacing = 270;
  const Mirel* const own = Mirel::own();
  const Mirel* const who = find(orderer);
  if (!own || own->ID != server || !who) return;
  const TouchCheck touch;
  const int angle = who->GetAngle();
  ParkService::gI().setInteract(kOnce, orderer, ActionInfo::ACTION_SENDFOOD, who->GetPosition(), float(angle),
                                kTime, who->action, beside(*who), float(angle + kFacing));
}

static void getInfoNPCSendFood() {
  Mirel* const own = Mirel::own();
  if (!own || !own->gameObj) return;
  if (own->food.isOrderFood) stop(*own);
  GlobalService::gI().sendInfoDeliverFood(beside(*own), own->GetAngle());
}

static void onNPCSendFood(int32_t waiter, int32_t orderer, int16_t angle) {
  trace("--NPCSendFood idNPC " + std::to_string(waiter) + " idTo " + std::to_string(orderer));
  Mirel* const who = find(waiter);
  Mirel* const guest = find(orderer);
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
      SubMenuChar::of(who).addElementMenu(SubMenuChar::TYPE_FOOD, news.picture, who.ID);
      who.food.idModelFood = news.part;
      who.food.actionAnimLoop = int8_t(news.action);
    });
  }
  static constexpr int16_t kOver = -1;
  int32_t player;
  int16_t marker, picture = 0, part = -1, action = 0;
};

struct Assigned {
  explicit Assigned(myReader& in) : kind(in.ReadSByte()), server(in.ReadInt()), orderer(in.ReadInt()) {}
  void apply() const {
    Mirel* const who = Load::gI().getMirel(orderer);
    if (kind == 0) doTransferFood(server, orderer);
    if (kind == 1 && who && who->food.isOrderFood) endOrder(*who);
  }
  int8_t kind;
  int32_t server, orderer;
};

struct Serves {
  explicit Serves(myReader& in) : player(in.ReadInt()) {}
  void apply() const {
    Mirel* const own = Mirel::own();
    if (!own || own->ID != player) return;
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
    if (who->isSitOnSomeThing()) who->playAction(Base::SIT);
  }
  int32_t player;
};

const GlobalMessageHandler::Rows rows{
    {Cmd_Message::ORDER_FOOD, 0, reads<Order>},   {Cmd_Message::ORDER_FOOD, 1, reads<Assigned>},
    {Cmd_Message::ORDER_FOOD, 2, reads<Serves>},  {Cmd_Message::ORDER_FOOD, 3, reads<Asked>},
    {Cmd_Message::ORDER_FOOD, 4, reads<Brought>}, {Cmd_Message::ORDER_FOOD, 5, reads<Eaten>}};

}  // namespace
