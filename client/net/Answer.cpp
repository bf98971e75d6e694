#include "client/net/Answer.h"

#include <map>
#include <utility>

#include "client/net/Cmd_Message.h"
#include "client/net/Message.h"
#include "client/shell/Canvas.h"
#include "client/ui/popups/FadeScreen.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/Loop.h"
#include "engine/core/Singles.h"

namespace {

using Key = std::pair<int8_t, int>;  // the command, and mostly its kind

struct Asked {
  const MyScreen* where;
  double when;
};
struct Talk {
  std::map<Key, Asked> asked;  // the last time
  bool isLate = false;
  const MyScreen* before = nullptr;  // the message that is read now
};
Talk& talk() { return engine::single<Talk>(); }

// What is chosen in a menu of the server may be answered by anything.
constexpr Key kChoice{Cmd_Message::ACTION_NPC, 0};

// An answer begins with the kind of its request, but for some.
Key keyOf(int8_t command, BytesView payload) {
  switch (command) {
    case Cmd_Message::INFO_NPC:
    case Cmd_Message::ACTION_NPC:
    case Cmd_Message::CUSTOM_MENNU:
      return kChoice;
    case Cmd_Message::JOB:
    case Cmd_Message::MIREL_FEEL:
      return {command, 0};
  }
  return {command, payload.empty() ? 0 : payload[0]};
}

bool isOnTheWay() {
  const auto* const view = engine::singleIfMade<MsgPopup>();
  return (view && view->typeLoading) || FadeScreen::gI().fade == FadeScreen::In;
}

bool isLateFor(const Key& key) {
  constexpr double kLongest = 5;  // seconds; what comes later is none
  const auto& asked = talk().asked;
  auto found = asked.find(key);
  if (found == asked.end()) found = asked.find(kChoice);
  if (found == asked.end() || engine::loop().seconds() - found->second.when > kLongest) return false;
  return found->second.where != Canvas::gI().currentScreen() || isOnTheWay();
}

}  // namespace

void Answer::askedFor(const Message& request) {
  talk().asked[keyOf(request.command, request.getData())] = {Canvas::gI().currentScreen(),
                                                             engine::loop().seconds()};
}

// What comes with a screen that it did open isn't.
bool Answer::isLate() { return talk().isLate && talk().before == Canvas::gI().currentScreen(); }

Answer::Answer(const Message& message) {
  talk().before = Canvas::gI().currentScreen();
  talk().isLate = isLateFor(keyOf(message.command, message.r.getData()));
}

Answer::~Answer() {
  if (talk().before != Canvas::gI().currentScreen()) talk().asked.erase(kChoice);  // that was its answer
  talk().isLate = false;
}
