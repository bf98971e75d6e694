#pragma once
#include <filesystem>
#include <map>
#include <set>

#include "client/data/MyImage.h"
#include "engine/core/Task.h"

// Small pictures of the user's photos, for as long as they are in sight: whoever shows one asks in each frame
// until it is there. They are read beside the main thread, a few at a time.
class Thumbnails {
 public:
  ImagePtr get(const std::filesystem::path& photo);
  void forget() { ready_.clear(); }

 private:
  engine::Task read(std::filesystem::path photo);

  std::map<std::filesystem::path, ImagePtr> ready_;
  std::set<std::filesystem::path> reading_;
};
