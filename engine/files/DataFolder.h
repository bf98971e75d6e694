#pragma once
#include <filesystem>
#include <optional>
#include <string_view>

#include "engine/core/Bytes.h"

namespace engine {

// Files that the client downloads or makes, by plain name. Any thread may use it; it costs nothing to make.
//
//   DataFolder().write("Music12.bytes", bytes);
//   DataFolder("Snapshots").write("snap_1.png", picture);
//
// A name with "/", "\" or ".." in it throws: names come from the server too.
class DataFolder {
 public:
  DataFolder();
  // One below the data folder, made with its first file. Its path is the program's own and may have "/" in
  // it.
  explicit DataFolder(std::string_view below);

  bool exists(std::string_view name) const;  // does not read it
  std::optional<Bytes> read(std::string_view name) const;
  void write(std::string_view name, BytesView bytes) const;  // replaces it as a whole, or throws
  void remove(std::string_view name) const;                  // fine if there is none
  void removeAll() const;                                    // the files directly in it; folders below stay

  std::filesystem::path path(std::string_view name) const;  // for what reads a file by itself

 private:
  std::filesystem::path folder_;
};

}  // namespace engine
