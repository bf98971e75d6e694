#pragma once
#include <cstdint>
#include <optional>
#include <string>

// What the client was started with.
struct Options {
  bool headless = false, drive = false, help = false;
  std::string server, data, language, scene;
  int gamePort = 0, dataPort = 0, billingPort = 0;  // 0: the usual one
  int width = 0, height = 0;                        // 0: the usual size, or what fits the screen
  std::optional<uint64_t> seed;

  // Throws std::invalid_argument with a text for the user.
  static Options parse(int count, char** words);
  static const char* usage();
};
