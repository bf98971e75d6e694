/*
 * Reads what the build left in content/, next to the built-in folder, and hands it to the client.
 * A BuiltAsset is just a kind and a file name; its bytes are read anew on each call.
 * useBuiltContent reads the tables and poses first, then writes every asset of the wanted kinds to
 * the cache.
 */
#include "client/app/scenes/builtAssets.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

#include "client/base/Res.h"
#include "client/base/myReader.h"
#include "client/characters/ActionManager.h"
#include "client/data/tables/tables.h"
#include "engine/files/files.h"
#include "engine/resources/Folder.h"
#include "engine/resources/Pack.h"
#include "engine/templates/Template.h"

using namespace engine;

static std::filesystem::path folderOf(int kind) {
  return builtInFolder().parent_path() / "content/assets" / std::to_string(kind);
}

Bytes BuiltAsset::bytes() const {
  auto found = readFile(folderOf(kind) / id);
  if (!found) throw std::invalid_argument("there is no asset " + name());
  return std::move(*found);
}

// The id serves twice: as the file's name and as the template's name inside the pack.
Object& BuiltAsset::make() const {
  const PackPtr pack = openPack(bytes());
  const TemplatePtr made = pack ? pack->load<Template>(id) : nullptr;
  if (!made) throw std::invalid_argument("there is no model " + name());
  return instantiate(*made);
}

// A kind without a folder adds nothing, since the error code keeps the iterator from throwing.
// Sorting starts at first, so kinds stay in the order given; within one, "9" comes before "10"
// because it is shorter.
std::vector<BuiltAsset> builtAssets(std::initializer_list<int> kinds) {
  std::vector<BuiltAsset> all;
  for (int kind : kinds) {
    const size_t first = all.size();
    std::error_code none;
    for (auto& file : std::filesystem::directory_iterator(folderOf(kind), none))
      all.push_back({kind, file.path().filename().string()});
    // Longer numbers are larger.
    std::sort(all.begin() + ptrdiff_t(first), all.end(), [](const BuiltAsset& a, const BuiltAsset& b) {
      return std::pair(a.id.size(), a.id) < std::pair(b.id.size(), b.id);
    });
  }
  return all;
}

void useBuiltContent(std::initializer_list<int> kinds) {
  const auto tables = builtInFolder().parent_path() / "content/tables";
  for (size_t i = 0; i < tableInfos().size(); ++i) {
    if (TableId(i) == TableId::Songs) continue;  // the device keeps another form of it
    // Files are named by the table's index; a missing one is passed over.
    if (const auto bytes = readFile(tables / std::to_string(i))) tableInfos()[i].read (*bytes)();
  }
  if (const auto poses = readFile(tables / "poses")) {
    myReader in(*poses);
    ActionManager::gI().read(in);
  }
  for (const BuiltAsset& asset : builtAssets(kinds))
    Res::WriteData(asset.id, int8_t(asset.kind), asset.bytes());
}
