#pragma once
#include <initializer_list>
#include <map>
#include <utility>

#include "client/net/IMessageHandler.h"
#include "client/net/MessageRows.h"
#include "engine/core/Singles.h"

// Reads what belongs to homes. While the player is in one, it gets the commands that the game connection's
// reader leaves to the place; those that parks know too are read as there.
//
// All that happens to things, plants and animals comes as one command with a kind and an action. Each feature
// adds rows for its own:
//
//   static const FarmMessageHandle::Rows rows{{6, 3, reads<Moved>}};
class FarmMessageHandle : public IMiniGameMsgHandler {
 public:
  static FarmMessageHandle& gI() { return engine::single<FarmMessageHandle>(); }

  struct Row {
    int kind, action;
    MessageRows::Read read;
  };
  struct Rows {
    Rows(std::initializer_list<Row> rows);
  };

  void onMessage(Message& message) override;
  static void onSubMessage(Message& message);

 private:
  static std::map<std::pair<int, int>, MessageRows::Read>& table();
};
