/*
 * Builds and sends the player's requests about pets, their items and the pet race. Each method
 * starts a message with a command and a kind byte, writes its fields, may mark it with opens,
 * costs or eachCounts, and ends with send. The order and width of the fields are the format
 * itself, so neither may change on this side alone. Nothing is kept here: what comes of a request
 * arrives as a message of its own, read in petReplies.cpp and raceReplies.cpp.
 */
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/pets/kinds.h"

using engine::Vec3;

void GlobalService::getStatusPet(int IDplayer, int IDpet) {
  initSub(Cmd::PET, petKinds::Condition).writeInt(IDplayer).writeShort(IDpet).opens().send();
}

void GlobalService::changePet(int IDpet) {
  // The byte tells whether a pet is named at all: id 0 goes out as 0, 0, and id 7 as 1, 7.
  initSub(Cmd::PET, petKinds::TakenOut).writeByte(IDpet != 0).writeShort(IDpet).send();
}

void GlobalService::sendActionPet(int IDplayer, int IDpet, int action, int angle, Vec3 pos) {
  initSub(Cmd::PET, petKinds::Act)
      .writeInt(IDplayer)
      .writeShort(IDpet)
      .writeShort(action)
      .writeShort(angle)
      .writeShort3(pos)
      .eachCounts()
      .send();
}

void GlobalService::clearInteractPet(int IDplayer, int IDpet, int IDmyPet) {
  initSub(Cmd::PET, petKinds::EndAct).writeInt(IDplayer).writeShort(IDpet).writeShort(IDmyPet).send();
}

void GlobalService::sendPetMove(int IDpet, int type, int angle, Vec3 pos) {
  initSub(Cmd::PET, petKinds::Move)
      .writeShort(IDpet)
      .writeByte(type)
      .writeShort(angle)
      .writeShort3(pos)
      .eachCounts()
      .send();
}

void GlobalService::clearFollowPet(int IDplayer, int IDpet, int IDmyPet) {
  initSub(Cmd::PET, petKinds::EndFollowing).writeInt(IDplayer).writeShort(IDpet).writeShort(IDmyPet).send();
}

void GlobalService::callPet(int IDplayer, int IDpet, float angle, Vec3 pos) {
  // The angle loses its fraction toward zero: 45.9 is sent as 45.
  initSub(Cmd::PET, petKinds::Call)
      .writeInt(IDplayer)
      .writeShort(IDpet)
      .writeShort(int(angle))
      .writeShort3(pos)
      .send();
}

void GlobalService::useIemPet(int IDitem, int count) {
  initSub(Cmd::PET, petKinds::Food).writeShort(IDitem).writeShort(count).costs().send();
}

void GlobalService::buyPet(int IDitem) {
  // The count is fixed at 1, which keeps the layout the same as for things.
  initSub(Cmd::PET, petKinds::Buy).writeByte(petGoods::Pet).writeShort(IDitem).writeShort(1).costs().send();
}

void GlobalService::buyIemPet(int IDitem, int count) {
  initSub(Cmd::PET, petKinds::Buy)
      .writeByte(petGoods::Thing)
      .writeShort(IDitem)
      .writeShort(count)
      .costs()
      .send();
}

void GlobalService::catchPet(int IDpet, int IDitem, bool useAR, float angleCam) {
  initSub(Cmd::PET, petKinds::Throw)
      .writeInt(IDpet)
      .writeShort(IDitem)
      .writeBoolean(useAR)
      .writeShort(int(angleCam))
      .send();
}

void GlobalService::getPetArenaInfo(int IDracing) {
  initSub(Cmd::PET_ARENA, petRaceKinds::Round).writeShort(IDracing).opens().send();
}

void GlobalService::sendInfoBetPet(int IDpet, int money) {
  initSub(Cmd::PET_ARENA, petRaceKinds::Bet).writeShort(IDpet).writeInt(money).costs().send();
}

void GlobalService::getInfoTopPetRacing() { initSub(Cmd::PET_ARENA, petRaceKinds::Best).opens().send(); }
