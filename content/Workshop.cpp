/*
 * Collects makers, tables, rows and references from the functions that Adds objects have
 * registered, and then checks that they fit together. Makers are only stored here, each beside a
 * checksum called its recipe. While one add function runs, recipe_ grows with each file it opens,
 * and what it adds keeps the value of that moment.
 */
#include "content/Workshop.h"

#include "client/data/tables/tables.h"
#include "content/Dictionary.h"
#include "content/SourceFile.h"
#include "content/versions.h"
#include "engine/files/files.h"

namespace content {

Workshop::Workshop(std::filesystem::path sources, std::filesystem::path build, Language language)
    : language(language),
      sources_(std::move(sources)),
      build_(std::move(build)),
      dictionary_(std::make_unique<const Dictionary>(sources_ / "texts")) {}

Workshop::~Workshop() = default;

// The recipe is taken as it stands now. A file that the maker depends on must therefore be opened
// before this call, in the same add function.
void Workshop::addFile(AssetKind kind, const Id& id, Make make) { add(kind, id, std::move(make), recipe_); }

void Workshop::add(AssetKind kind, const Id& id, Make make, uint32_t recipe) {
  if (!assets_.emplace(std::pair(kind, id.text), Source{std::move(make), recipe}).second)
    throw SourceError("two add " + nameOf(kind, id.text));
}

void Workshop::addPack(AssetKind kind, const Id& id, std::function<void(AssetPack&)> make) {
  // The maker runs later, so it holds a copy of the id's text rather than a reference.
  addFile(kind, id, [id = id.text, make = std::move(make)] {
    AssetPack pack(id);
    make(pack);
    return pack.write();
  });
}

void Workshop::addBuiltIn(const std::string& name, Make make) {
  if (!builtIn_.emplace(name, Source{std::move(make), recipe_}).second) throw SourceError("two add " + name);
}

void Workshop::loadFirst(AssetKind kind, const Id& id) { first_.emplace(kind, id.text); }

std::vector<Row> Workshop::rows(const std::string& name) {
  auto& file = files_[name];
  if (!file) file = std::make_shared<SourceFile>(sources_, name, dictionary_.get(), language);
  // The file is parsed once and shared, so that its marks of used attributes gather in one place.
  // Its bytes still go into the recipe at each call, since every add function starts with a recipe
  // of its own.
  recipe_ = checksum(file->bytes(), recipe_);
  return Row(file, file->top()).rows();
}

engine::Bytes Workshop::file(const std::string& name) {
  auto bytes = engine::readFile(sources_ / name);
  if (!bytes) bytes = engine::readFile(build_ / name);
  if (!bytes) throw SourceError("there is no " + name);
  recipe_ = checksum(*bytes, recipe_);
  return std::move(*bytes);
}

void Workshop::define(const std::string& what, const Id& id, const Row& row) {
  const auto [known, isNew] = defined_.emplace(std::pair(what, id.text), row);
  if (!isNew) row.fail("there is a " + what + " " + id.text + " at " + known->second.place() + " already");
}

void Workshop::need(const std::string& what, const Id& id, const Row& row) {
  // Only noted here: the definition may come from an add function that runs later.
  needed_.push_back({what, id.text, row});
}

void Workshop::need(AssetKind kind, const Id& id, const Row& row) {
  neededAssets_.push_back({{kind, id.text}, row});
}

void Workshop::addTable(TableId id, Write write) {
  if (!tables_.emplace(id, std::move(write)).second) throw std::logic_error("two add the same table");
}

// --- Taking down

static std::vector<void (*)(Workshop&)>& allAdds() {
  // Being local, the list is built at its first use, and so is ready for Adds objects in any
  // source file, whatever order they are constructed in.
  static std::vector<void (*)(Workshop&)> all;
  return all;
}

Adds::Adds(void (*add)(Workshop&)) { allAdds().push_back(add); }

std::vector<std::string> Workshop::takeDown() {
  std::vector<std::string> problems;
  // Turns an exception into a message and lets the work go on, so one run can report problems from
  // many places.
  const auto noted = [&](auto&& work) {
    try {
      work();
    } catch (const std::exception& e) {
      problems.push_back(e.what());
    }
  };
  for (auto* add : allAdds()) {
    recipe_ = 0;
    noted([&] { add(*this); });
  }
  // The check of the files below also relies on this: one that rows failed to open leaves a null
  // pointer in files_.
  if (!problems.empty()) return problems;  // what follows would only repeat them
  for (auto& takePhoto : photos_) noted(takePhoto);
  for (auto& [name, asset] : same_)
    if (const auto found = assets_.find(asset); found != assets_.end())
      builtIn_.emplace(name, found->second);
    else
      problems.push_back(name + " is the same as nothing: " + nameOf(asset.first, asset.second));

  for (auto& [name, file] : files_) noted([&] { file->checkAllUsed(); });
  for (auto& [what, id, row] : needed_)
    if (!defined_.contains({what, id})) noted([&] { row.fail("there is no " + what + " " + id); });
  for (auto& [asset, row] : neededAssets_)
    if (!assets_.contains(asset))
      noted([&] { row.fail("there is no " + nameOf(asset.first, asset.second)); });
  for (auto& asset : first_)
    if (!assets_.contains(asset)) problems.push_back("there is no " + nameOf(asset.first, asset.second));
  return problems;
}

}  // namespace content
