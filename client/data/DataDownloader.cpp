#include "client/data/DataDownloader.h"

#include <algorithm>

#include "client/data/GameData.h"
#include "client/data/TableStore.h"
#include "client/net/GlobalLogicHandler.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "engine/core/Task.h"
#include "engine/core/log.h"

namespace {

struct Downloaders {
  DataDownloader game{Session::Game()}, data{Session::Data()}, music{Session::Music()};
  Downloaders() {
    Session::Data().setMessageHandler(&data);
    Session::Music().setMessageHandler(&music);
  }
  ~Downloaders() {
    Session::Data().setMessageHandler(nullptr);
    Session::Music().setMessageHandler(nullptr);
  }
};

bool readTable(Message& message) {
  const int8_t command = message.command;
  if (command != Cmd_Message::GET_MIREL_PART && command != Cmd_Message::GET_VERSION_DATA_ANIM_MUSIC &&
      command != Cmd_Message::GET_MUSIC_DATA)
    return false;
  const bool hasType = command != Cmd_Message::GET_MIREL_PART;
  const int8_t type = hasType ? message.r.ReadSByte() : TableInfo::kNoType;
  return GameData::gI().tables->install(command, type, message.r.ReadBytes(int64_t(message.r.available())));
}

engine::Task connectAfter(DataDownloader& downloader, float pause) {
  co_await engine::seconds(pause);
  downloader.Connect();
}

}  // namespace

DataDownloader& DataDownloader::game() { return engine::single<Downloaders>().game; }
DataDownloader& DataDownloader::data() { return engine::single<Downloaders>().data; }
DataDownloader& DataDownloader::music() { return engine::single<Downloaders>().music; }

void DataDownloader::Connect() {
  const Canvas& canvas = Canvas::gI();
  canvas.isSVTest ? session.connect(canvas.IPTEST[0], canvas.PORTTEST[0])
                  : session.connect(canvas.IP[0], canvas.PORT[0]);
}

void DataDownloader::getVersionData() { initSub(GET_VERSION_DATA, 0).send(); }

void DataDownloader::getTable(const TableInfo& table) {
  Request request = init(table.command);
  if (table.type != TableInfo::kNoType) request.writeByte(table.type);
  if (table.request == TableInfo::WithZero) request.writeByte(0);
  request.send();
}

void DataDownloader::GetMusicData(int8_t kind, std::span<const int16_t> ids) {
  Request request = initSub(GET_MUSIC_DATA, kind);
  request.writeShort(int(ids.size()));
  for (int16_t id : ids) request.writeShort(id);
  request.send();
}

void DataDownloader::onMessage(Message& message) {
  if (message.command == GET_HANDLER)
    GlobalLogicHandler::gI().onHandler(message.r.ReadSByte());
  else if (!readTable(message))
    engine::log("nobody reads " + describe(message.command) + " of the " + session.name + " connection");
}

void DataDownloader::onConnectOK() {
  upSince_ = engine::loop().seconds();
  setDiviceType(Canvas::gI().TYPE_DIVICE, Canvas::gI().version);
}

void DataDownloader::onDisconnected() {
  // At once after a line that held, else ever more slowly.
  static constexpr double kHeld = 5;
  static constexpr float kLongestPause = 15;
  const bool held = upSince_ && engine::loop().seconds() - upSince_ >= kHeld;
  pause_ = held ? 0 : std::clamp(pause_ * 2, 1.f, kLongestPause);
  upSince_ = 0;
  engine::run(connectAfter(*this, pause_));
  if (!Session::Game().isConnected()) GlobalMessageHandler::gI().onDisconnected();
}
