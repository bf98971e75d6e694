#include "client/net/GlobalMessageHandler.h"

#include "client/net/Session.h"
#include "engine/core/log.h"

MessageRows& GlobalMessageHandler::table() {
  static MessageRows rows;
  return rows;
}

GlobalMessageHandler::~GlobalMessageHandler() { Session::Game().setMessageHandler(nullptr); }

void GlobalMessageHandler::onMessage(Message& message) {
  if (Cmd_Message::readerOf(message.command) == Cmd_Message::Reader::Game)
    table().read(message);
  else if (miniGameMessageHandler)
    miniGameMessageHandler->onMessage(message);
}

void GlobalMessageHandler::onDisconnected() { engine::log("the game connection is lost"); }
