#pragma once
#include <filesystem>
#include <utility>

#include "engine/resources/Library.h"

namespace engine {

// The files below a folder.
class Folder : public Library {
 public:
  explicit Folder(std::filesystem::path place) : place_(std::move(place)) {}
  using Library::file;
  std::optional<Bytes> file(const std::string& name) const override;

 private:
  std::filesystem::path place_;
};

// What comes with the program: the folder "assets" beside that of the programs.
const std::filesystem::path& builtInFolder();

}  // namespace engine
