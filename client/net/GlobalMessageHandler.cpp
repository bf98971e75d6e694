/*
 * Sorts the messages of the game connection by command: those marked Game are read by the
 * features' rows, the others by the reader of the current place, or dropped while there is none.
 */
#include "client/net/GlobalMessageHandler.h"

#include "client/base/MyTT.h"
#include "client/net/Answer.h"
#include "client/net/Cmd_Message.h"
#include "client/net/Session.h"
#include "client/shell/Main.h"
#include "client/texts/connection.h"
#include "client/ui/popups/InfoPopup.h"

MessageRows& GlobalMessageHandler::table() {
  static MessageRows rows;
  return rows;
}

// The session holds a plain pointer to this object, so it is taken back here.
GlobalMessageHandler::~GlobalMessageHandler() { Session::Game().setMessageHandler(nullptr); }

void GlobalMessageHandler::onMessage(Message& message) {
  // Lives until the end of the function, so that whatever the readers call can ask Answer about
  // this message.
  const Answer answer(message);
  if (Cmd_Message::readerOf(message.command) == MessageReader::Game)
    table().read(message);
  else if (miniGameMessageHandler)
    miniGameMessageHandler->onMessage(message);
}

void GlobalMessageHandler::onDisconnected() {
  if (!MyTT::gI().isStartGame) return;  // the language comes first; then it is told, see SelectLangePopup
  InfoPopup::gI().startMustAnswer(MyTT::MatKetNoi, [] { Main::gI().doRestartApp(); });
}
