#pragma once
#include <algorithm>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/files/files.h"
#include "engine/resources/Folder.h"

// The good input that a fuzzer begins with. Each writes its own, once: when it is started on an empty folder.
class Seeds {
 public:
  explicit Seeds(std::filesystem::path folder) : folder_(std::move(folder)) {}

  void add(engine::BytesView bytes) const {
    engine::replaceFile(folder_ / ("seed" + std::to_string(++count_)), bytes);
  }
  // Built-in resources of a kind, ".png" for example: the smallest.
  void addResources(const std::string& ending) const {
    constexpr size_t kMost = 60;
    std::vector<std::pair<uintmax_t, std::filesystem::path>> files;
    const auto options = std::filesystem::directory_options::follow_directory_symlink;
    for (auto& each : std::filesystem::recursive_directory_iterator(engine::builtInFolder(), options))
      if (each.path().extension() == ending) files.emplace_back(each.file_size(), each.path());
    std::ranges::sort(files);
    for (size_t i = 0; i < std::min(files.size(), kMost); ++i) add(*engine::readFile(files[i].second));
  }

 private:
  std::filesystem::path folder_;
  mutable int count_ = 0;
};

void addSeeds(const Seeds& seeds);  // each fuzzer has one

extern "C" int LLVMFuzzerInitialize(int* count, char*** words) {
  for (int i = 1; i < *count; ++i)
    if (const std::filesystem::path folder = (*words)[i]; std::filesystem::is_directory(folder)) {
      if (std::filesystem::is_empty(folder)) addSeeds(Seeds(folder));
      break;
    }
  return 0;
}
