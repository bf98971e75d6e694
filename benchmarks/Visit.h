#pragma once
#include <filesystem>

#include "engine/core/Singles.h"
#include "engine/render/Window.h"
#include "tools/Traveller.h"

// A traveller on a new machine that draws with the processor. Nothing of him stays.
struct Visit : Traveller {
  Visit() : Traveller(newFolder()) { engine::window().resize(1280, 720); }
  ~Visit() {
    engine::endSingles();
    std::filesystem::remove_all(folder());
  }

 private:
  static std::filesystem::path folder() { return std::filesystem::temp_directory_path() / "benchmark-visit"; }
  static std::filesystem::path newFolder() {
    std::filesystem::remove_all(folder());
    return folder();
  }
};
