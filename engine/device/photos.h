#pragma once
#include <filesystem>
#include <vector>

#include "engine/resources/Texture.h"

namespace engine {

// The user's own photos, as cameras and phones have written them. Any thread: both take their time.

// All below the folder, the newest first. What is hidden stays so.
std::vector<std::filesystem::path> findPhotos(const std::filesystem::path& folder);

// Upright, its longer side at most so long. Throws when it can't be read.
Image readPhoto(const std::filesystem::path& path, int longest);

}  // namespace engine
