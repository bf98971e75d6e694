/*
 * Starts the client in virtual time with a 1920 by 1080 window and its files in one temporary
 * folder, and takes all of it down again on destruction. Only one may live at a time, since the
 * folder's name is fixed and each start empties it.
 */
#pragma once
#include <filesystem>

#include "client/app/Options.h"
#include "client/app/game.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/files/files.h"
#include "engine/render/Window.h"
#include "server/Server.h"

// The whole client, for as long as this lives.
struct Game {
  // Nobody answers it.
  Game() {
    start({});
    engine::loop().runFrame(false);
    MsgPopup::gI().endNoWait();
  }
  explicit Game(const server::Server& server) {
    Options options;
    options.gamePort = server.gamePort();
    options.dataPort = server.dataPort();
    start(options);
  }
  ~Game() {
    engine::endSingles();
    std::filesystem::remove_all(folder);
  }
  Game(const Game&) = delete;
  Game& operator=(const Game&) = delete;

 private:
  void start(Options options) {
    std::filesystem::remove_all(folder);
    engine::keepAllIn(folder);
    engine::gameClock().useVirtualTime();
    engine::window().resize(1920, 1080);
    options.language = "en";
    startGame(options);
  }
  // Set before the body of either constructor runs, so start() can already use it.
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / "benchmark-game";
};
