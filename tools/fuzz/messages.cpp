#include <filesystem>

#include "client/app/Options.h"
#include "client/app/game.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkMessageHandler.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/files/files.h"

// A client whose server sends anything: a command, then its payload. The game runs on between the messages.

static void start() {
  engine::keepAllIn(std::filesystem::temp_directory_path() / "fuzz-messages");
  engine::gameClock().useVirtualTime();
  Options options;
  options.language = "en";
  options.dataPort = options.gamePort = 1;  // nobody answers there
  startGame(options);
  for (int i = 0; i < 10; ++i) engine::loop().runFrame(false);
  GlobalMessageHandler::gI().miniGameMessageHandler = &ParkMessageHandler::gI();
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  [[maybe_unused]] static const bool started = (start(), true);
  if (size == 0) return 0;
  Message message(int8_t(data[0]), Bytes(data + 1, data + size));
  try {
    GlobalMessageHandler::gI().onMessage(message);
  } catch (const std::exception&) {  // a bad message is dropped
  }
  engine::loop().runFrame(false);
  return 0;
}
