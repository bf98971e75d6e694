#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

using engine::Vec3;

void GlobalService::getStatusPet(int IDplayer, int IDpet) {
  initSub(Cmd::PET, 3).writeInt(IDplayer).writeShort(IDpet).send();
}

void GlobalService::changePet(int IDpet) {
  initSub(Cmd::PET, 7).writeByte(IDpet != 0).writeShort(IDpet).send();
}

void GlobalService::sendActionPet(int IDplayer, int IDpet, int action, int angle, Vec3 pos) {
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
  initSub(Cmd::PET, 12).writeInt(IDplayer).writeShort(IDpet).writeShort(IDmyPet).send();
}

void GlobalService::sendPetMove(int IDpet, int type, int angle, Vec3 pos) {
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
  initSub(Cmd::PET, 17).writeInt(IDplayer).writeShort(IDpet).writeShort(int(angle)).writeShort3(pos).send();
}

void GlobalService::useIemPet(int IDitem, int count) {
  initSub(Cmd::PET, 20).writeShort(IDitem).writeShort(count).costs().send();
}

void GlobalService::buyPet(int IDitem) {
  initSub(Cmd::PET, 21).writeByte(1).writeShort(IDitem).writeShort(1).costs().send();
}

void GlobalService::buyIemPet(int IDitem, int count) {
  initSub(Cmd::PET, 21).writeByte(2).writeShort(IDitem).writeShort(count).costs().send();
}

void GlobalService::catchPet(int IDpet, int IDitem, bool useAR, float angleCam) {
  initSub(Cmd::PET, 31)
      .writeInt(IDpet)
      .writeShort(IDitem)
      .writeBoolean(useAR)
      .writeShort(int(angleCam))
      .send();
}

void GlobalService::getPetArenaInfo(int IDracing) { initSub(Cmd::PET_ARENA, 1).writeShort(IDracing).send(); }

void GlobalService::sendInfoBetPet(int IDpet, int money) {
  initSub(Cmd::PET_ARENA, 2).writeShort(IDpet).writeInt(money).costs().send();
}

void GlobalService::getInfoTopPetRacing() { initSub(Cmd::PET_ARENA, 4).send(); }
