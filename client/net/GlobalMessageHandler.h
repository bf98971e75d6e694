#pragma once
#include "client/net/IMessageHandler.h"
#include "client/net/MessageRows.h"
#include "engine/core/Singles.h"

// The reader of the game connection. Features read the commands, by the rows that they add; what belongs to
// the place where the player is goes on to that place's reader.
class GlobalMessageHandler : public IMessageHandler {
 public:
  static GlobalMessageHandler& gI() { return engine::single<GlobalMessageHandler>(); }
  ~GlobalMessageHandler() override;

  struct Rows {
    Rows(std::initializer_list<MessageRows::Row> rows) { table().add(rows, MessageReader::Game); }
  };

  void onMessage(Message& message) override;
  void onConnectOK() override {}
  void onDisconnected() override;

  // Follows what the server answers to GET_HANDLER: the park's or the home's.
  IMiniGameMsgHandler* miniGameMessageHandler = nullptr;

 private:
  static MessageRows& table();
};
