#include "client/data/DataDownloader.h"

#include <algorithm>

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

void DataDownloader::onMessage(Message& message) {
  if (message.command == GET_HANDLER)
    GlobalLogicHandler::gI().onHandler(message.r.ReadSByte());
  else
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
