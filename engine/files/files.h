#pragma once
#include <filesystem>
#include <optional>

#include "engine/core/Bytes.h"

namespace engine {

// Where the program keeps what outlives a run.
struct Folders {
  std::filesystem::path settings;
  std::filesystem::path keys;  // apart from the settings, so that a copy of those gives no secret away
  std::filesystem::path data;  // see DataFolder
  std::filesystem::path pictures;
};

// The XDG folders of a desktop, unless `keepAllIn` named one for everything. Call that before anything else:
// other threads read these places too.
const Folders& folders();
void keepAllIn(const std::filesystem::path& folder);
// The pictures are those of the user's desktop. Without this call no run sees or changes them.
void useOwnPictures();

// Neither empty nor a path: names may come from a server.
bool isPlainName(std::string_view name);

// None when there is no such file; throws when it cannot be read.
std::optional<Bytes> readFile(const std::filesystem::path& path);
// Whoever reads sees the old file or the whole new one, also after a crash or a power cut. Makes the folders
// above it. Only this user may read the file. Throws when it cannot be written; the old one then stays.
void replaceFile(const std::filesystem::path& path, BytesView bytes);

}  // namespace engine
