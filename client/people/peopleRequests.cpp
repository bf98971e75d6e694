/*
 * Writes the messages the client sends about people: asking for menus and actions, choosing from
 * them, gestures between two, and meals. Each method fills one message field by field and sends it
 * at once, and nothing is kept here. The order and width of the writes are the format, so a change
 * to them needs the same change where the message is read.
 */
#include "client/characters/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/people/kinds.h"

using engine::Vec3;

void GlobalService::doActionSubMenu(int idPlayer, int type, int idAction, int indexAction) {
  init(Cmd::SUB_MENU_CHAR)
      .writeInt(idPlayer)
      .writeByte(1)
      .writeByte(type)
      .writeShort(idAction)
      .writeShort(indexAction)
      .writeTouch()
      .send();
}

void GlobalService::getMyAction() { initSub(Cmd::MY_ACTION_INFO, ownActionKinds::All).send(); }

void GlobalService::getActionChar(int idPlayer) {
  initSub(Cmd::MY_ACTION_INFO, ownActionKinds::WithSomebody).writeInt(idPlayer).send();
}

void GlobalService::changeMoveOther(int type) { initSub(Cmd::CHANGE_MOVE_OTHER, type).send(); }

void GlobalService::upgradeLevel(int type) { initSub(Cmd::CHANGE_LEVEL, type).send(); }

// The two -1 stand where getInfoHouseItem puts idItem and idInfo, so both requests share one
// layout.
void GlobalService::getInfoNPC(int idNPC, int type) {
  init(Cmd::INFO_NPC).writeInt(idNPC).writeByte(type).writeShort(-1).writeShort(-1).opens().send();
}

void GlobalService::getInfoHouseItem(int idNPC, int idItem, int idInfo) {
  init(Cmd::INFO_NPC)
      .writeInt(idNPC)
      .writeByte(menuKinds::Furniture)
      .writeShort(idItem)
      .writeShort(idInfo)
      .opens()
      .send();
}

void GlobalService::actionWithNPC(int idNPC, int idMenu, int index, int type, int idItem, int idInfo) {
  // Only furniture has an item behind it. For a person (type 0) called with idItem 35, -1 and -1
  // go out, the same as in getInfoNPC.
  if (type != menuKinds::Furniture) idItem = idInfo = -1;
  init(Cmd::ACTION_NPC)
      .writeInt(idNPC)
      .writeByte(idMenu)
      .writeByte(index)
      .writeByte(type)
      .writeShort(idItem)
      .writeShort(idInfo)
      .writeTouch()
      .opens()
      .send();
}

void GlobalService::sendInfoNPCInteract(int IDuser, Vec3 posMove, int angle, int actionChar) {
  initSub(Cmd::NPC_INTERACT, interactKinds::Ask)
      .writeInt(IDuser)
      .writeShort3(posMove)
      .writeShort(angle)
      .writeShort(actionChar)
      .send();
}

// The pairs go angles first, then actions, each with "from" before "to"; the action of both
// together comes last.
void GlobalService::setNPCInteract(int IDuser, Vec3 posTo, int angleFrom, int angleTo, int actionFrom,
                                   int actionTo, int actionInteract) {
  initSub(Cmd::NPC_INTERACT, interactKinds::Staged)
      .writeInt(IDuser)
      .writeShort3(posTo)
      .writeShort(angleFrom)
      .writeShort(angleTo)
      .writeShort(actionFrom)
      .writeShort(actionTo)
      .writeShort(actionInteract)
      .writeTouch()
      .send();
}

// The caller picks the kind here. Bring and End have methods of their own below, because they
// carry other fields.
void GlobalService::deliverFood(int idReceivePlayer, int type, int step) {
  initSub(Cmd::ORDER_FOOD, type).writeInt(idReceivePlayer).writeByte(step).send();
}

void GlobalService::sendInfoDeliverFood(Vec3 posMove, int angle) {
  initSub(Cmd::ORDER_FOOD, foodKinds::Bring).writeShort3(posMove).writeShort(angle).send();
}

void GlobalService::cancelFood() { initSub(Cmd::ORDER_FOOD, foodKinds::End).send(); }
