/*
 * Reaches files by plain name in one folder, which is fixed when the object is made. Names from
 * callers pass through `path`, so one that is not plain throws before the disk is touched;
 * `removeAll` takes its names from the disk instead.
 */
#include "engine/files/DataFolder.h"

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/files/files.h"

namespace fs = std::filesystem;

namespace engine {

// The path is copied, so a later `keepAllIn` does not move an object already made.
DataFolder::DataFolder() : folder_(folders().data) {}
DataFolder::DataFolder(std::string_view below) : folder_(folders().data / below) {}

fs::path DataFolder::path(std::string_view name) const {
  if (!isPlainName(name)) throw std::invalid_argument("not a plain file name: " + std::string(name));
  return folder_ / name;
}

bool DataFolder::exists(std::string_view name) const {
  std::error_code closed;  // a folder that is not open to this user holds nothing for him
  return fs::is_regular_file(path(name), closed);
}

std::optional<Bytes> DataFolder::read(std::string_view name) const { return readFile(path(name)); }

void DataFolder::write(std::string_view name, BytesView bytes) const { replaceFile(path(name), bytes); }

void DataFolder::remove(std::string_view name) const { fs::remove(path(name)); }

void DataFolder::removeAll() const {
  if (!fs::exists(folder_)) return;
  // Collected first and removed afterwards, because it is unspecified what an iterator shows of a
  // folder that changes meanwhile.
  std::vector<fs::path> files;
  for (auto& entry : fs::directory_iterator(folder_))
    if (!entry.is_directory()) files.push_back(entry.path());
  for (auto& file : files) fs::remove(file);
}

}  // namespace engine
