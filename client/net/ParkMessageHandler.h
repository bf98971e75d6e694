#pragma once
#include "client/net/IMessageHandler.h"
#include "client/net/MessageRows.h"
#include "engine/core/Singles.h"

// Reads what belongs to parks and their rooms: dance, races, weddings, friends. It gets the commands that the
// game connection's reader leaves to the place where the player is.
class ParkMessageHandler : public IMiniGameMsgHandler {
 public:
  static ParkMessageHandler& gI() { return engine::single<ParkMessageHandler>(); }

  struct Rows {
    Rows(std::initializer_list<MessageRows::Row> rows) { table().add(rows, MessageReader::Place); }
  };

  void onMessage(Message& message) override;

 private:
  static MessageRows& table();
};
