/*
 * Carries the server's answer to GET_HANDLER to the feature that waits for it. The row at the end
 * reads one byte and passes it to onHandler, which notes it in Canvas, chooses the reader for the
 * place and then runs what the table finds for that number.
 */
#include "client/net/GlobalLogicHandler.h"

#include "client/data/DataDownloader.h"
#include "client/data/GameData.h"
#include "client/home/FarmMessageHandle.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkMessageHandler.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"

// A static inside a function, since GoesOn objects in other source files may be constructed before
// this file's own statics.
static RowTable<int8_t, void (*)()>& table() {
  static RowTable<int8_t, void (*)()> rows;
  return rows;
}

GlobalLogicHandler::GoesOn::GoesOn(std::initializer_list<Row> rows) {
  for (const Row& row : rows) table().add(row.handler, "what goes on with a reader", row.goOn, row.when);
}

static void askForTables() {
  GameData& data = GameData::gI();
  data.isStart = false;
  DataDownloader::data().getVersionData();
  data.currentStepLogin = GameData::STEP_CHECK_DATA;
}

static const GlobalLogicHandler::GoesOn start{
    {Canvas::GLOBAL_TYPE, askForTables, [] { return GameData::gI().isStart; }}};

void GlobalLogicHandler::onHandler(int8_t handler) {
  Canvas::gI().CLIENT_TYPE = handler;
  const TouchCheck touch;
  // A reference, so the assignments below switch the reader of the game connection. For
  // GLOBAL_TYPE and other kinds the previous one stays. The switch comes before goOn, which may
  // already rely on it.
  auto& reader = GlobalMessageHandler::gI().miniGameMessageHandler;
  if (handler == Canvas::PARK_TYPE) reader = &ParkMessageHandler::gI();
  if (handler == Canvas::HOUSE_TYPE) reader = &FarmMessageHandle::gI();
  if (const auto goOn = table().find(handler)) (*goOn)();
}

namespace {

struct HandlerAnswer {
  explicit HandlerAnswer(myReader& in) : handler(in.ReadSByte()) {}
  void apply() const { GlobalLogicHandler::gI().onHandler(handler); }
  int8_t handler;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::GET_HANDLER, reads<HandlerAnswer>}};

}  // namespace
