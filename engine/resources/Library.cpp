/*
 * Finds resources by kind and path, reads them through their Loader on the first request and keeps
 * the result. find() refuses bad paths, lets findHere() look in kept_ or read, and turns to
 * outer() when this library has nothing. Loaders may call back into the library, so reads nest; a
 * chain of Reading objects on the stack stops circles. Entries leave kept_ through unloadUnused(),
 * which has to be called now and then.
 */
#include "engine/resources/Library.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Singles.h"
#include "engine/core/log.h"
#include "engine/files/files.h"
#include "engine/resources/Folder.h"

namespace engine {

// What is being read right now, the outermost first: a resource may need others, but never itself.
namespace {
struct Reading {
  const Library& library;
  const std::pair<std::type_index, std::string>& key;
  Reading* outer;
  static inline thread_local Reading* innermost = nullptr;

  Reading(const Library& library, const std::pair<std::type_index, std::string>& key)
      : library(library), key(key), outer(innermost) {
    constexpr int kDeepest = 32;
    int depth = 0;
    // Throwing here leaves innermost as it was, since the destructor of a half-made object does
    // not run. The same key in another library is no circle.
    for (Reading* each = outer; each; each = each->outer, ++depth)
      if (&each->library == &library && each->key == key)
        throw std::runtime_error(key.second + " contains itself");
    if (depth >= kDeepest) throw std::runtime_error(key.second + " lies too deep in others");
    innermost = this;
  }
  ~Reading() { innermost = outer; }
};
}  // namespace

// Paths come from content that anybody may have made: none leads out of the library.
static bool isSafe(std::string_view path) {
  if (path.empty() || path.size() > 300 || path.front() == '/') return false;
  // The cast keeps UTF-8 bytes above 127 from counting as negative and so as control characters.
  if (std::ranges::any_of(path, [](char each) { return uint8_t(each) < ' ' || each == '\\'; })) return false;
  // The added slashes let one search catch ".." at both ends too, while "a..b" passes.
  return ("/" + std::string(path) + "/").find("/../") == std::string::npos;
}

std::shared_ptr<void> Library::find(std::type_index kind, std::string_view path, Read read, bool quiet) {
  if (!isSafe(path)) return nullptr;
  Key key(kind, path);
  std::shared_ptr<void> found;
  if (!quiet) {
    found = findHere(key, read);
  } else if (!guarded(path, [&] { found = findHere(key, read); })) {
    // Noted as empty, so the next request finds it in kept_ instead of reading and logging again.
    kept_[key] = {};
    return nullptr;
  }
  return found || !outer() ? found : outer()->find(kind, path, read, quiet);
}

std::shared_ptr<void> Library::findHere(const Key& key, Read read) {
  auto kept = kept_.find(key);
  if (kept == kept_.end()) {
    Reading reading(*this, key);
    auto thing = read(*this, key.second);
    // Entered after the read, which may itself add other things to kept_; when it throws, this key
    // is not entered.
    kept = kept_.insert_or_assign(key, Kept{std::move(thing)}).first;
  }
  kept->second.asked = true;
  return kept->second.thing;
}

std::optional<Bytes> Library::file(const std::string& path,
                                   std::initializer_list<const char*> endings) const {
  for (const char* ending : endings)
    if (auto bytes = file(path + ending)) return bytes;
  return {};
}

void Library::unloadUnused() {
  // What goes may have held others. What is missing stays noted.
  auto unused = [](auto& each) { return !each.second.asked && each.second.thing.use_count() == 1; };
  // Dropping a model may leave its texture with a count of 1, so rounds go on until one drops
  // nothing. Empty entries count 0 and stay. The marks are cleared afterwards, so what was asked
  // for since the last call survives this one.
  while (std::erase_if(kept_, unused)) {
  }
  for (auto& [key, kept] : kept_) kept.asked = false;
}

std::pair<std::string, std::string> splitPart(const std::string& path) {
  size_t mark = path.rfind('#');
  if (mark == path.npos) return {path, {}};
  return {path.substr(0, mark), path.substr(mark + 1)};
}

std::optional<Bytes> Folder::file(const std::string& name) const {
  if (!isSafe(name)) return {};
  auto path = place_ / name;
  std::error_code ignored;
  if (!std::filesystem::is_regular_file(path, ignored)) return {};
  return readFile(path);
}

const std::filesystem::path& builtInFolder() {
  // A program at /x/bin/game gives /x/assets.
  static const auto folder =
      std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "assets";
  return folder;
}

Library& resources() {
  struct BuiltIn : Folder {
    BuiltIn() : Folder(builtInFolder()) {}
  };
  return single<BuiltIn>();
}

std::shared_ptr<std::string> Loader<std::string>::load(Library& library, const std::string& path) {
  auto bytes = library.file(path, {".txt"});
  return bytes ? std::make_shared<std::string>(textOf(*bytes)) : nullptr;
}

std::shared_ptr<Bytes> Loader<Bytes>::load(Library& library, const std::string& path) {
  auto bytes = library.file(path, {".bytes"});
  return bytes ? std::make_shared<Bytes>(std::move(*bytes)) : nullptr;
}

}  // namespace engine
