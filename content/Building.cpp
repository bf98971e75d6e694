#include "content/Building.h"

#include <algorithm>
#include <atomic>
#include <fstream>
#include <mutex>
#include <nlohmann/json.hpp>
#include <set>
#include <thread>

#include "content/folders.h"
#include "content/versions.h"
#include "engine/files/files.h"

namespace fs = std::filesystem;

namespace content {

using Json = nlohmann::json;

// The overview map comes with the client; it counts as installed in this version.
static constexpr int16_t kOverviewVersion = 22682;

static void write(const fs::path& path, engine::BytesView bytes) {
  fs::create_directories(path.parent_path());
  std::ofstream file(path, std::ios::binary);
  file.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
  if (!file.flush()) throw std::runtime_error("cannot write " + path.string());
}

std::vector<Building::Item> Building::list(const Workshop& shop) const {
  std::vector<Item> items;
  for (auto& [asset, source] : shop.assets_)
    items.push_back({fileOf(asset.first, asset.second), nameOf(asset.first, asset.second), &source, &asset});
  for (auto& [name, source] : shop.builtIn_) items.push_back({kBuiltIn + name, name, &source});
  return items;
}

void Building::takeOver(std::vector<Item>& items) const {
  const auto bytes = engine::readFile(folder_ / kIndex);
  if (!bytes) return;
  const Json index = Json::parse(engine::textOf(*bytes), nullptr, false);
  if (!index.is_object() || index.at("program") != program_) return;
  for (Item& item : items) {
    const auto last = index.at("files").find(item.file);
    if (last == index.at("files").end() || last->at(0) != item.source->recipe) continue;
    std::error_code missing;
    item.size = int32_t(fs::file_size(folder_ / item.file, missing));
    item.version = last->at(1);
    item.isNew = bool(missing);
  }
}

std::vector<std::string> Building::make(std::vector<Item>& items) {
  std::vector<std::string> problems;
  std::mutex lock;
  std::atomic<size_t> next = 0;
  const auto work = [&] {
    for (size_t i; (i = next++) < items.size();) try {
        Item& item = items[i];
        if (!item.isNew) continue;
        item.bytes = item.source->make();
        item.version = versionOf(item.bytes);
        item.size = int32_t(item.bytes.size());
      } catch (const std::exception& e) {
        std::lock_guard guard(lock);
        problems.push_back(items[i].name + ": " + e.what());
      }
  };
  std::vector<std::jthread> workers;
  for (unsigned i = 0; i < std::max(std::thread::hardware_concurrency(), 1u); ++i) workers.emplace_back(work);
  workers.clear();
  return problems;
}

void Building::removeOthers(const std::vector<Item>& items) const {
  std::set<fs::path> made;
  for (auto& item : items) made.insert(folder_ / item.file);
  std::vector<fs::path> old;
  for (const std::string& below : {kAssets, kBuiltIn}) {
    std::error_code none;
    for (auto& each : fs::recursive_directory_iterator(folder_ / below, none))
      if (each.is_regular_file() && !made.contains(each.path())) old.push_back(each.path());
  }
  for (auto& each : old) fs::remove(each);
}

// What the tables and the server are told about the assets.
AssetList Building::listed(const std::vector<Item>& items, const Workshop& shop) {
  AssetList assets;
  for (auto& item : items) {
    if (!item.asset) continue;
    auto& [kind, id] = *item.asset;
    const bool isOverview = kind == AssetKind::Scene && id == "1001";
    assets.add(kind, id,
               {isOverview ? kOverviewVersion : item.version, item.size, shop.first_.contains(*item.asset)});
  }
  return assets;
}

void Building::writeIndex(const std::vector<Item>& items, const AssetList& assets,
                          const std::map<TableId, engine::Bytes>& tables) const {
  Json index{{"program", program_}};
  for (auto& item : items) {
    index["files"][item.file] = {item.source->recipe, item.version};
    if (!item.asset) continue;
    auto& [kind, id] = *item.asset;
    auto* asset = assets.find(kind, id);
    index["assets"].push_back({kind, id, asset->version, asset->size, asset->isFirst});
  }
  for (auto& [id, bytes] : tables) index["tables"].push_back({id, versionOf(bytes)});
  write(folder_ / kIndex, engine::bytesOf(index.dump(1)));
}

std::vector<std::string> Building::run(Workshop& shop) {
  auto problems = shop.takeDown();
  if (!problems.empty()) return problems;
  std::vector<Item> items = list(shop);
  takeOver(items);
  problems = make(items);
  if (!problems.empty()) return problems;

  const AssetList assets = listed(items, shop);
  std::map<TableId, engine::Bytes> tables;
  for (auto& [id, writeTable] : shop.tables_) tables[id] = writeTable(assets);

  fs::remove(folder_ / kIndex);  // until all that it tells about is there
  for (const Item& item : items)
    if (item.isNew) write(folder_ / item.file, item.bytes);
  for (auto& [id, bytes] : tables) write(folder_ / tableFile(id), bytes);
  removeOthers(items);
  writeIndex(items, assets, tables);
  return {};
}

}  // namespace content
