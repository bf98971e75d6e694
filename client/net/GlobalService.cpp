// The connection, and what is asked first on it. Each feature has its own requests, `petRequests.cpp` for
// example.
#include "client/net/GlobalService.h"

#include "client/base/MyTT.h"
#include "client/data/GameData.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "client/shell/deviceId.h"
#include "engine/device/Device.h"
#include "engine/device/Gyroscope.h"

// Only this constructor sets the message handler; a service made for another session leaves that
// session's handler as it is.
GlobalService::GlobalService() : GlobalService(Session::Game()) {
  session.setMessageHandler(&GlobalMessageHandler::gI());
}

void GlobalService::Connect() {
  // Also keeps the device message below from being sent a second time on the same line.
  if (session.isConnected()) return;
  const Canvas& canvas = Canvas::gI();
  // Address and port are taken from the same index and belong together, so change both or neither.
  canvas.isSVTest ? session.connect(canvas.IPTEST[1], canvas.PORTTEST[1])
                  : session.connect(canvas.IP[1], canvas.PORT[1]);
  // Need not wait for the line: a connection takes messages from its session only after the key is
  // agreed.
  setDiviceType(canvas.TYPE_DIVICE, canvas.version, "");
}

// The order and width of these writes are the layout of the message. Adding, dropping or moving
// one shifts everything after it for whoever reads it. The language goes out as it is set at this
// moment, so it has to be chosen before Connect.
void GlobalService::setDiviceType(int type, std::string_view version, std::string_view subVersion) {
  Canvas& canvas = Canvas::gI();
  const engine::Device& device = engine::device();
  init(Cmd::GET_DIVICE_TYPE)
      .writeByte(type)
      .writeUTF(version)
      .writeUTF(canvas.deviceModel)
      .writeUTF(canvas.Provider)
      .writeUTF(canvas.Agent)
      .writeInt(device.memory)
      .writeInt(device.processors)
      .writeUTF(device.processorType)
      .writeUTF(device.system)
      .writeBoolean(device.vibration)
      .writeBoolean(device.accelerometer)
      .writeBoolean(engine::gyroscope().present())
      .writeByte(MyTT::gI().curLange)
      .writeUTF(subVersion)
      .writeUTF(deviceId())
      .writeBoolean(true)  // installed from the store
      .writeBoolean(true)  // and not changed since
      .writeUTF(canvas.getSubIMEI())
      .writeUTF(GameData::SK)
      .writeByte(0)  // the interface of this edition
      .send();
}

void GlobalService::sendPing() { session.sendPing(); }

// The type travels as the sub-command, with nothing after it.
void GlobalService::setDataType(int type) { initSub(Cmd::SET_DATA_TYPE, type).send(); }

void GlobalService::getinfo1ST() { init(Cmd::INFO_1ST).send(); }
