#include "client/net/Answer.h"

#include <map>

#include "client/net/Cmd_Message.h"
#include "client/shell/Canvas.h"
#include "client/ui/popups/FadeScreen.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/Loop.h"
#include "engine/core/Singles.h"

namespace {

struct Asked {
  const MyScreen* where;
  double when;
};
struct Talk {
  std::map<int8_t, Asked> asked;  // the last time, by command
  bool isLate = false;
};
Talk& talk() { return engine::single<Talk>(); }

// What is chosen in a menu of the server may be answered by anything.
constexpr int8_t kChoice = Cmd_Message::ACTION_NPC;
int8_t keyOf(int8_t command) {
  const bool isChoice = command == Cmd_Message::INFO_NPC || command == Cmd_Message::CUSTOM_MENNU;
  return isChoice ? kChoice : command;
}

bool isOnTheWay() {
  const auto* const view = engine::singleIfMade<MsgPopup>();
  return (view && view->typeLoading) || FadeScreen::gI().fade == FadeScreen::In;
}

bool isLateFor(int8_t command) {
  constexpr double kLongest = 5;  // seconds; what comes later is none
  const auto& asked = talk().asked;
  auto found = asked.find(keyOf(command));
  if (found == asked.end()) found = asked.find(kChoice);
  if (found == asked.end() || engine::loop().seconds() - found->second.when > kLongest) return false;
  return found->second.where != Canvas::gI().currentScreen() || isOnTheWay();
}

}  // namespace

void Answer::askedFor(int8_t command) {
  talk().asked[keyOf(command)] = {Canvas::gI().currentScreen(), engine::loop().seconds()};
}

bool Answer::isLate() { return talk().isLate; }

Answer::Answer(int8_t command) { talk().isLate = isLateFor(command); }
Answer::~Answer() { talk().isLate = false; }
