#include "client/net/GlobalLogicHandler.h"

#include "client/data/DataDownloader.h"
#include "client/data/GameData.h"
#include "client/home/FarmMessageHandle.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkMessageHandler.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/world/GameScr.h"
#include "client/world/MiniMapScr.h"

static void askForTables() {
  GameData& data = GameData::gI();
  data.isStart = false;
  DataDownloader::data().getVersionData();
  data.currentStepLogin = GameData::STEP_CHECK_DATA;
}

void GlobalLogicHandler::onHandler(int8_t handler) {
  Canvas::gI().CLIENT_TYPE = handler;
  const TouchCheck touch;
  auto& reader = GlobalMessageHandler::gI().miniGameMessageHandler;
  if (handler == Canvas::PARK_TYPE) reader = &ParkMessageHandler::gI();
  if (handler == Canvas::HOUSE_TYPE) reader = &FarmMessageHandle::gI();
  if (handler != Canvas::GLOBAL_TYPE)
    MiniMapScr::gI().onHandler();
  else if (GameData::gI().isStart)
    askForTables();
  else if (std::exchange(GameScr::gI().isExit, false))
    MiniMapScr::gI().show();
}

namespace {

struct HandlerAnswer {
  explicit HandlerAnswer(myReader& in) : handler(in.ReadSByte()) {}
  void apply() const { GlobalLogicHandler::gI().onHandler(handler); }
  int8_t handler;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::GET_HANDLER, reads<HandlerAnswer>}};

}  // namespace
