// The server sets the value that a player's own requests carry, and is told that it has arrived.
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/social/kinds.h"

TouchCheck::TouchCheck() {
  Canvas& canvas = Canvas::gI();
  canvas.valueTouchScr = canvas.valueTouchSV ? canvas.valueTouchSV : 1;
}

TouchCheck::~TouchCheck() { Canvas::gI().valueTouchScr = 0; }

namespace {

struct TouchValue {
  explicit TouchValue(myReader& in) : value(in.ReadSByte()) {}
  void apply() const {
    Canvas::gI().valueTouchSV = value;
    GlobalService::gI().getQuest(questKinds::TouchValue, value, 0);
  }
  int8_t value;
};

void sayThatNothingIsThere(Message&) { GlobalService::gI().getQuest(questKinds::Nothing, 0, 0); }

const GlobalMessageHandler::Rows rows{
    {Cmd_Message::GET_QUEST, questKinds::TouchValue, reads<TouchValue>},
    {Cmd_Message::GET_QUEST, questKinds::Nothing, sayThatNothingIsThere},
};

}  // namespace
