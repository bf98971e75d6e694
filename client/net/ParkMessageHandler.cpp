/*
 * Hands park messages to one table, made on first use so that Rows objects can fill it during
 * static initialization.
 */
#include "client/net/ParkMessageHandler.h"

MessageRows& ParkMessageHandler::table() {
  static MessageRows rows;
  return rows;
}

void ParkMessageHandler::onMessage(Message& message) { table().read(message); }
