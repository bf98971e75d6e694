#pragma once
#include "client/net/IMessageHandler.h"
#include "engine/core/Singles.h"

// Reads that a home is entered. While the player is in one, it gets the commands that the game connection's
// reader leaves to the place; those that parks know too are read as there. What happens to things, plants and
// animals are kinds of SUB_FARM, for which features add rows to the game connection's table.
class FarmMessageHandle : public IMiniGameMsgHandler {
 public:
  static FarmMessageHandle& gI() { return engine::single<FarmMessageHandle>(); }
  void onMessage(Message& message) override;
};
