// Quests that a person is on, and food in the hand.
#include "client/characters/Mirel.h"

#include "client/characters/Place.h"
#include "client/data/ActionInfo.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/net/GlobalService.h"
#include "client/people/SubMenuChar.h"

static constexpr int8_t kWorn = 1;

// A quest's action counts only above 0 and while it differs from the current one, so -1 and an
// action already running change nothing here. The one exception is the own character at
// ACTION_SOFA_CAFE: it takes that action only from SIT, and in any other state the quest is given
// up.
void Mirel::doQuest() {
  const bool isOnQuest = actionQuest > 0 && actionQuest != action;
  if (isOnQuest && !(isOwn() && actionQuest == ActionInfo::ACTION_SOFA_CAFE && action != SIT))
    action = actionQuest;
  else if (isOnQuest)
    cancelFood();  // it got up from the café's table
  // This comes after the assignment above, so an action just taken from the quest keeps the order
  // alive. Sitting keeps it, too.
  if (isOwn() && food.isOrderFood && !isSitOnSomeThing() && action != actionQuest) cancelFood();
}

void Mirel::cancelFood() {
  GlobalService::gI().cancelFood();
  clearQuestAndFood();
}

void Mirel::addPartFood(int16_t id) {
  const auto catalogue = [](int16_t part) { return GameData::gI().parts->getPart(part); };
  for (const auto& worn : MyVector(clothes.listPart)) {
    const auto part = catalogue(worn->idPart);
    if (!part || part->zOrder != ItemPart::GAY || part->ID == id) continue;
    // Only what was held before the food is kept to be given back. With 12 in the hand, food 40
    // stores 12; food 41 then finds 40, which is itemFood_, so 12 stays stored and
    // removePartFood() puts it back.
    if (part->ID != itemFood_) backUpHandItem_ = part->ID;
    clothes.deletePart(kWorn, part->ID);
  }
  const auto part = catalogue(id);
  // An unknown id leaves -1, so removePartFood() has no food to take away but still gives back
  // what was held.
  itemFood_ = part ? id : -1;
  if (part && !clothes.getSeriByID(id)) clothes.addNewSeriPart(*part);
}

void Mirel::removePartFood() {
  if (itemFood_ != -1) clothes.deletePart(kWorn, std::exchange(itemFood_, -1));
  const auto held = GameData::gI().parts->getPart(std::exchange(backUpHandItem_, -1));
  if (held && !clothes.getSeriByID(held->ID)) clothes.addNewSeriPart(*held);
}

void Mirel::DoSendFood(int32_t idFrom, int32_t idTo) {
  Mirel* const receiver = Place::gI().getMirel(idTo);
  if (!receiver || !receiver->food.isOrderFood) return;  // it got up meanwhile
  // Cleared before anything else happens, so a second call for the same order ends at the check
  // above.
  receiver->food.isOrderFood = false;
  SubMenuChar::of(*receiver).removeElementMenu(SubMenuChar::TYPE_FOOD, -1, false);
  if (receiver->isOwn()) GlobalService::gI().deliverFood(idFrom, 1, 1);
  if (receiver->food.idModelFood == -1) return;
  receiver->addPartFood(receiver->food.idModelFood);
  if (receiver->food.actionAnimLoop == 0) return;
  // From now on by itself: it eats on when the other one leaves.
  receiver->toPlayer = nullptr;
  receiver->isPlayer2 = receiver->isWaitAnim = false;
  // beginWithPartner() has just queued here what the receiver did before; that must not cut the
  // meal short.
  receiver->nextAction = 0;
  receiver->playAction(receiver->food.actionAnimLoop);
}
