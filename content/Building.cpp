/*
 * Builds a workshop's assets, tables and answers into folder_, and takes over files whose recipe
 * is still the same. First all is made in memory, then the tables are worked out from the versions
 * and sizes, and only then is anything written. The index goes before the first file and comes
 * back last, so a run broken off in between leaves none, and the next one makes everything anew.
 */
#include "content/Building.h"

#include <algorithm>
#include <atomic>
#include <fstream>
#include <list>
#include <mutex>
#include <nlohmann/json.hpp>
#include <set>
#include <thread>

#include "client/data/assetIds.h"
#include "client/data/tables/files.h"
#include "content/AssetList.h"
#include "content/Dictionary.h"
#include "content/folders.h"
#include "content/versions.h"
#include "engine/files/files.h"

namespace fs = std::filesystem;

namespace content {

using Json = nlohmann::json;

static void write(const fs::path& path, engine::BytesView bytes) {
  fs::create_directories(path.parent_path());
  if (fs::is_symlink(path.parent_path()))
    throw std::runtime_error(path.string() + " would lie among the sources");
  std::ofstream file(path, std::ios::binary);
  file.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
  // Flushed here because the destructor would swallow an error in the last bytes, such as a full
  // disk.
  if (!file.flush()) throw std::runtime_error("cannot write " + path.string());
}

// The items point into the shop's own maps, so the shop has to outlive them. Built-in ones have no
// asset, by which listed() and writeIndex() know to pass over them.
std::vector<Building::Item> Building::list(const Workshop& shop) const {
  std::vector<Item> items;
  for (auto& [asset, source] : shop.assets_)
    items.push_back({fileOf(asset.first, asset.second), nameOf(asset.first, asset.second), &source, &asset});
  for (auto& [name, source] : shop.builtIn_) items.push_back({kBuiltIn + name, name, &source});
  return items;
}

void Building::readLast() {
  const auto bytes = engine::readFile(folder_ / kIndex);
  // A missing or broken index gives a value that is no object instead of an exception, and so
  // last_ stays empty.
  const Json index = Json::parse(bytes ? engine::textOf(*bytes) : "", nullptr, false);
  // One of another program may look otherwise; everything is then made anew.
  if (!index.is_object() || index.value("program", Json()) != program_) return;
  for (auto& [file, made] : index.at("files").items()) last_[file] = {made.at(0), made.at(1)};
}

// An item is spared only if its recipe is unchanged and its file is still there. For a missing
// file the size is wrong at first, but it counts as new, and make() sets it again.
void Building::takeOver(std::vector<Item>& items) const {
  for (Item& item : items) {
    const auto last = last_.find(item.file);
    if (last == last_.end() || last->second.recipe != item.source->recipe) continue;
    std::error_code missing;
    item.size = int32_t(fs::file_size(folder_ / item.file, missing));
    item.version = last->second.version;
    item.isNew = bool(missing);
  }
}

// The threads draw indices from one counter, so no two get the same item, and only the list of
// problems needs the lock. A failed item doesn't stop the others, so one run tells of all
// failures.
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
  // Destroying a jthread waits for it, so items and problems are complete from here on.
  workers.clear();
  return problems;
}

// What the last build made, and this one does not.
void Building::removeOthers(const std::vector<Item>& items) const {
  std::set<std::string> made;
  for (auto& item : items) made.insert(item.file);
  // Only files named in the last index can go; whatever else lies in the folder stays.
  for (auto& [file, last] : last_)
    if (!made.contains(file)) fs::remove(folder_ / file);
}

// What the tables and the server are told about the assets.
AssetList Building::listed(const std::vector<Item>& items, const Workshop& shop) {
  AssetList assets;
  for (auto& item : items) {
    if (!item.asset) continue;
    auto& [kind, id] = *item.asset;
    const bool isOverview = kind == AssetKind::Scene && id == assetIds::kOverview;
    assets.add(kind, id,
               {isOverview ? assetIds::kOverviewVersion : item.version, item.size,
                shop.first_.contains(*item.asset)});
  }
  return assets;
}

void Building::writeIndex(const std::vector<Item>& items, const AssetList& assets,
                          const std::map<std::string, engine::Bytes>& tables) const {
  Json index{{"program", program_}};
  for (auto& item : items) {
    // This is the version of the bytes, which takeOver() reads next time. The list of assets below
    // has the one told to clients, which for the overview is a fixed one.
    index["files"][item.file] = {item.source->recipe, item.version};
    if (!item.asset) continue;
    auto& [kind, id] = *item.asset;
    auto* asset = assets.find(kind, id);
    index["assets"].push_back({kind, id, asset->version, asset->size, asset->isFirst});
  }
  for (auto& [name, bytes] : tables) index["tables"][name] = versionOf(bytes);
  write(folder_ / kIndex, engine::bytesOf(index.dump(1)));
}

std::vector<std::string> Building::run(Workshop& shop) {
  auto problems = shop.takeDown();
  if (!problems.empty()) return problems;
  // Only what has words in it is another thing in another language.
  std::list<Workshop> others;
  for (size_t i = 0; i < kLanguages; ++i) {
    if (Language(i) == shop.language) continue;
    Workshop& other = others.emplace_back(shop.sources_, shop.build_, Language(i));
    problems = other.takeDown();
    if (!problems.empty()) return problems;
    // Takes only what the shop lacks: an asset with the same kind and id stays as the main
    // language has it.
    shop.assets_.merge(other.assets_);
  }
  readLast();
  std::vector<Item> items = list(shop);
  takeOver(items);
  problems = make(items);
  if (!problems.empty()) return problems;

  const AssetList assets = listed(items, shop);
  std::map<std::string, engine::Bytes> tables;
  for (auto& [id, writeTable] : shop.tables_) tables[tableFile(id)] = writeTable(assets);
  // Another language gets its own file of a table only where the bytes differ. The main tables
  // have to be there before, to compare with.
  for (const Workshop& other : others)
    for (auto& [id, writeTable] : other.tables_)
      if (auto bytes = writeTable(assets); bytes != tables.at(tableFile(id)))
        tables[tableFile(id, other.language)] = std::move(bytes);
  for (auto& [name, writeAnswer] : shop.answers_) tables[kTables + name] = writeAnswer(assets);

  fs::remove(folder_ / kIndex);  // until all that it tells about is there
  for (const Item& item : items)
    if (item.isNew) write(folder_ / item.file, item.bytes);
  for (auto& [file, bytes] : tables) write(folder_ / file, bytes);
  write(folder_ / (kTexts + "all.tsv"), engine::bytesOf(shop.dictionary_->text()));
  removeOthers(items);
  writeIndex(items, assets, tables);
  return {};
}

}  // namespace content
