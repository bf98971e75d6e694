/*
 * Writes the client's location messages, all under one command and told apart by their kind. The
 * order and width of the fields are the format itself, so they can't be changed on this side
 * alone.
 */
#include "client/compass/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

void GlobalService::sendLocationStatus(bool enabled, int state, int mock) {
  initSub(Cmd::LOCATION, locationKinds::Status).writeBoolean(enabled).writeByte(state).writeByte(mock).send();
}

// What is called altitude here is the latitude: LocationSV passes currentLocation.x.
void GlobalService::sendLocation(std::string_view altitude, std::string_view longitude,
                                 std::string_view address, int mock) {
  initSub(Cmd::LOCATION, locationKinds::Place)
      .writeUTF(altitude)
      .writeUTF(longitude)
      .writeUTF(address)
      .writeByte(mock)
      .send();
}

// Unlike the others, this takes its kind from the caller: CompassScr sends its regular report and
// the change button through it.
void GlobalService::sendLocationQuest(std::string_view altitude, std::string_view longitude,
                                      std::string_view address, int type, int IDQuest, int step, int mock) {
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
  initSub(Cmd::LOCATION, locationKinds::Touch).writeShort(IDQuest).writeByte(step).writeInt(IDitem).send();
}

void GlobalService::sendEndLocationQuest(int IDQuest, int step) {
  initSub(Cmd::LOCATION, locationKinds::End).writeShort(IDQuest).writeByte(step).send();
}
