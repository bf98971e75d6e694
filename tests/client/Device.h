#pragma once
#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>

#include "engine/core/Clock.h"
#include "engine/core/Singles.h"
#include "engine/files/files.h"

// A new phone: a client with an empty folder for its settings and files.
struct Device : testing::Test {
  std::filesystem::path folder;

  Device() {
    const std::filesystem::path memory = "/dev/shm";  // hundreds of files take longer on a disk
    const auto place = std::filesystem::exists(memory) ? memory : std::filesystem::temp_directory_path();
    std::string name = (place / "device-XXXXXX").string();
    folder = mkdtemp(name.data());
    engine::keepAllIn(folder);
    engine::gameClock().useVirtualTime();
  }
  ~Device() override {
    engine::endSingles();
    std::filesystem::remove_all(folder);
  }
  // The program ends; whatever comes next is its next run.
  void nextRun() {
    engine::endSingles();
    engine::gameClock().useVirtualTime();
  }
};
