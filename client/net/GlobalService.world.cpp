// Characters, NPCs, cars, places and pets.
#include "client/net/GlobalService.h"

#include "client/net/Cmd_Message.h"

using engine::Vec3;

void GlobalService::doChatPublic(std::string_view text, std::string_view convertText) {
  // Both forms of the text go out, the typed one first. Each line counts, so saying the same twice
  // isn't held back as a second tap.
  init(Cmd::CHAT_PARK).writeUTF(text).writeUTF(convertText).writeTouch().eachCounts().send();
}

void GlobalService::doActionSubMenu(int idPlayer, int type, int idAction, int indexAction) {
  // The byte 1 is fixed and stands between the player and the type. This goes as a question, and
  // the touch check at its end is left out of the comparison, so a second tap on the same action
  // is recognised although its time differs.
  init(Cmd::SUB_MENU_CHAR)
      .writeInt(idPlayer)
      .writeByte(1)
      .writeByte(type)
      .writeShort(idAction)
      .writeShort(indexAction)
      .writeTouch()
      .send();
}

void GlobalService::getMyAction() { initSub(Cmd::MY_ACTION_INFO, 1).send(); }

void GlobalService::getActionChar(int idPlayer) {
  // Sub command 11 names a player, where getMyAction uses 1 and needs no id.
  initSub(Cmd::MY_ACTION_INFO, 11).writeInt(idPlayer).send();
}

void GlobalService::changeMoveOther(int type) { initSub(Cmd::CHANGE_MOVE_OTHER, type).send(); }

void GlobalService::upgradeLevel(int type) { initSub(Cmd::CHANGE_LEVEL, type).send(); }

// --- NPCs and objects

void GlobalService::getInfoNPC(int idNPC, int type) {
  // The two -1 fill the places where getInfoHouseItem puts the item and its info, so that INFO_NPC
  // has one layout for both.
  init(Cmd::INFO_NPC).writeInt(idNPC).writeByte(type).writeShort(-1).writeShort(-1).opens().send();
}

void GlobalService::getInfoHouseItem(int idNPC, int idItem, int idInfo) {
  // The type is fixed at 2 here, the one for which actionWithNPC keeps its item ids as well.
  init(Cmd::INFO_NPC).writeInt(idNPC).writeByte(2).writeShort(idItem).writeShort(idInfo).opens().send();
}

void GlobalService::actionWithNPC(int idNPC, int idMenu, int index, int type, int idItem, int idInfo) {
  // Only type 2 has an item. For the others the ids are overwritten, so whatever the caller left
  // in them neither reaches the server nor makes two equal taps look different to Orders.
  if (type != 2) idItem = idInfo = -1;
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
  // Sub command 1 carries one position with a single angle and action; setNPCInteract, sub command
  // 2, carries these for both sides.
  initSub(Cmd::NPC_INTERACT, 1)
      .writeInt(IDuser)
      .writeShort3(posMove)
      .writeShort(angle)
      .writeShort(actionChar)
      .send();
}

void GlobalService::setNPCInteract(int IDuser, Vec3 posTo, int angleFrom, int angleTo, int actionFrom,
                                   int actionTo, int actionInteract) {
  // The fields go in pairs, from before to, with the shared action last. The position is only that
  // of the target.
  initSub(Cmd::NPC_INTERACT, 2)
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

// --- Cars, races, food

void GlobalService::SetActionInCar(bool isOut, int carId, int seat, Vec3 pos, int angle) {
  // Two bytes lead the payload: the sub command 0, then CAR_OUT or CAR_IN. Car, seat, position and
  // angle follow in both cases, also when the player gets out.
  initSub(Cmd::MIREL_CAR, 0)
      .writeByte(isOut ? CAR_OUT : CAR_IN)
      .writeInt(carId)
      .writeByte(seat)
      .writeShort3(pos)
      .writeShort(angle)
      .send();
}

void GlobalService::DoRaceScr(int type, int idwp) {
  Request request = initSub(Cmd::RACE_SCR, type);
  // Only type 2 carries idwp; for the others the payload is the type alone.
  if (type == 2) request.writeShort(idwp);
  request.send();
}

void GlobalService::deliverFood(int idReceivePlayer, int type, int step) {
  // The type serves as sub command here, in the same number space as the fixed 3 and 5 of the two
  // methods below.
  initSub(Cmd::ORDER_FOOD, type).writeInt(idReceivePlayer).writeByte(step).send();
}

void GlobalService::sendInfoDeliverFood(Vec3 posMove, int angle) {
  initSub(Cmd::ORDER_FOOD, 3).writeShort3(posMove).writeShort(angle).send();
}

void GlobalService::cancelFood() { initSub(Cmd::ORDER_FOOD, 5).send(); }

// --- Where the device is

void GlobalService::sendLocationStatus(bool enabled, int state, int mock) {
  initSub(Cmd::LOCATION, 0).writeBoolean(enabled).writeByte(state).writeByte(mock).send();
}

void GlobalService::sendLocation(std::string_view altitude, std::string_view longitude,
                                 std::string_view address, int mock) {
  // The coordinates travel as text, just as the caller has formatted them; nothing is parsed or
  // rounded here.
  initSub(Cmd::LOCATION, 1).writeUTF(altitude).writeUTF(longitude).writeUTF(address).writeByte(mock).send();
}

void GlobalService::sendLocationQuest(std::string_view altitude, std::string_view longitude,
                                      std::string_view address, int type, int IDQuest, int step, int mock) {
  // The quest and its step come before the position, while sendLocation starts with the position.
  // The type is the sub command, so it shares its numbers with the fixed ones used around it: 0,
  // 1, 12 and 13.
  initSub(Cmd::LOCATION, type)
      .writeShort(IDQuest)
      .writeByte(step)
      .writeUTF(altitude)
      .writeUTF(longitude)
      .writeUTF(address)
      .writeByte(mock)
      .send();
}

void GlobalService::sendTouchLocationItem(int IDQuest, int step, int IDitem) {
  // Starts like sendEndLocationQuest, with quest and step, and adds the item as an int.
  initSub(Cmd::LOCATION, 13).writeShort(IDQuest).writeByte(step).writeInt(IDitem).send();
}

void GlobalService::sendEndLocationQuest(int IDQuest, int step) {
  initSub(Cmd::LOCATION, 12).writeShort(IDQuest).writeByte(step).send();
}

void GlobalService::statePlayerSquid(int type, int idPlayer) {
  // Each call is sent, even with the same type and player as the one before.
  initSub(Cmd::SQUID_GAME, type).writeInt(idPlayer).eachCounts().send();
}

// --- Pets

void GlobalService::getStatusPet(int IDplayer, int IDpet) {
  initSub(Cmd::PET, 3).writeInt(IDplayer).writeShort(IDpet).opens().send();
}

void GlobalService::changePet(int IDpet) {
  // Pet 0 stands for none: it sends the flag 0 and the id 0, while pet 5 sends 1 and 5.
  initSub(Cmd::PET, 7).writeByte(IDpet != 0).writeShort(IDpet).send();
}

void GlobalService::sendActionPet(int IDplayer, int IDpet, int action, int angle, Vec3 pos) {
  // A gesture may be repeated on purpose, so it goes past Orders and is never taken for a second
  // tap.
  initSub(Cmd::PET, 11)
      .writeInt(IDplayer)
      .writeShort(IDpet)
      .writeShort(action)
      .writeShort(angle)
      .writeShort3(pos)
      .eachCounts()
      .send();
}

void GlobalService::clearInteractPet(int IDplayer, int IDpet, int IDmyPet) {
  // Has the same fields as clearFollowPet; only the sub command, 12 here and 16 there, tells them
  // apart.
  initSub(Cmd::PET, 12).writeInt(IDplayer).writeShort(IDpet).writeShort(IDmyPet).send();
}

void GlobalService::sendPetMove(int IDpet, int type, int angle, Vec3 pos) {
  // Names no player, only the pet. Moves come in a row and may be equal, so each is sent at once.
  initSub(Cmd::PET, 13)
      .writeShort(IDpet)
      .writeByte(type)
      .writeShort(angle)
      .writeShort3(pos)
      .eachCounts()
      .send();
}

void GlobalService::clearFollowPet(int IDplayer, int IDpet, int IDmyPet) {
  initSub(Cmd::PET, 16).writeInt(IDplayer).writeShort(IDpet).writeShort(IDmyPet).send();
}

void GlobalService::callPet(int IDplayer, int IDpet, float angle, Vec3 pos) {
  // The conversion cuts the fraction off towards zero: 89.9 goes out as 89, and -0.5 as 0.
  initSub(Cmd::PET, 17).writeInt(IDplayer).writeShort(IDpet).writeShort(int(angle)).writeShort3(pos).send();
}

void GlobalService::useIemPet(int IDitem, int count) {
  // The count is compared along with the item: using 1 and then 2 of the same item are two orders,
  // of which the second waits.
  initSub(Cmd::PET, 20).writeShort(IDitem).writeShort(count).costs().send();
}

void GlobalService::buyPet(int IDitem) {
  // Shares sub command 21 with buyIemPet. The next byte, 1 here and 2 there, says which is bought,
  // and the number of pets is fixed at 1.
  initSub(Cmd::PET, 21).writeByte(1).writeShort(IDitem).writeShort(1).costs().send();
}

void GlobalService::buyIemPet(int IDitem, int count) {
  initSub(Cmd::PET, 21).writeByte(2).writeShort(IDitem).writeShort(count).costs().send();
}

void GlobalService::catchPet(int IDpet, int IDitem, bool useAR, float angleCam) {
  // The pet's id is an int here, though the other pet requests write it as a short. The camera
  // angle loses its fraction as in callPet.
  initSub(Cmd::PET, 31)
      .writeInt(IDpet)
      .writeShort(IDitem)
      .writeBoolean(useAR)
      .writeShort(int(angleCam))
      .send();
}

void GlobalService::getPetArenaInfo(int IDracing) {
  initSub(Cmd::PET_ARENA, 1).writeShort(IDracing).opens().send();
}

void GlobalService::sendInfoBetPet(int IDpet, int money) {
  // The stake is an int and part of the order: the same bet tapped again while it is under way is
  // sent once, but another stake on the same pet is a further order.
  initSub(Cmd::PET_ARENA, 2).writeShort(IDpet).writeInt(money).costs().send();
}

void GlobalService::getInfoTopPetRacing() { initSub(Cmd::PET_ARENA, 4).opens().send(); }
