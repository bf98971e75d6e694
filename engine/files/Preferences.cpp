/*
 * Keeps the values in memory and writes them all as one JSON object. Each change is counted, and
 * the first one after a save sets the time when the next is due; the end of a frame then hands the
 * finished text to the pool, while `save` and the destructor write on the calling thread. Both
 * ways meet in the shared `File`. The maps have no lock, so background jobs must not touch them.
 */
#include "engine/files/Preferences.h"

#include <mutex>
#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Pool.h"
#include "engine/core/log.h"
#include "engine/files/files.h"
#include "engine/files/secrets.h"

using Json = nlohmann::json;

namespace engine {

static constexpr int64_t kSaveDelay = 500;  // milliseconds; changes often come together
static constexpr const char* kSealed = "sealed";

// Shared with the background jobs, so that a late one never puts an older state over a newer.
struct Preferences::File {
  std::filesystem::path path = folders().settings / "preferences.json";
  std::mutex lock;
  int64_t saved = 0;  // the number of changes in it

  // The lock is held through the whole write, so writers take turns: once change 7 is saved, a
  // late job with 5 returns at once. `saved` moves only after success, so a failed state can be
  // written again.
  void write(int64_t changes, std::string_view text) {
    std::lock_guard guard(lock);
    if (changes <= saved) return;
    replaceFile(path, bytesOf(text));
    saved = changes;
  }
};

Preferences::Preferences() : file_(std::make_shared<File>()) {
  load();
  loop().on(Phase::EndOfFrame, [this] { saveWhenDue(); });
}

Preferences::~Preferences() {
  // An exception that left a destructor would end the program, so a failed save must stop in
  // `guarded`.
  guarded("saving the preferences", [this] { save(); });
}

template <class T>
T Preferences::get(std::string_view key, T fallback) const {
  auto found = values_.find(key);
  // Nothing is converted: a stored whole number 3 is not found by `getFloat`.
  const T* value = found == values_.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : fallback;
}

int32_t Preferences::getInt(std::string_view key, int32_t fallback) const { return get(key, fallback); }
float Preferences::getFloat(std::string_view key, float fallback) const { return get(key, fallback); }
std::string Preferences::getText(std::string_view key, std::string_view fallback) const {
  return get(key, std::string(fallback));
}

void Preferences::set(std::string_view key, Value value) {
  // An equal value causes no save. One of another kind counts as different, even 3 and 3.0.
  auto found = values_.find(key);
  if (found == values_.end())
    values_.emplace(key, std::move(value));
  else if (found->second == value)
    return;
  else
    found->second = std::move(value);
  changed();
}

void Preferences::setInt(std::string_view key, int32_t value) { set(key, value); }
void Preferences::setFloat(std::string_view key, float value) { set(key, value); }
void Preferences::setText(std::string_view key, std::string_view value) { set(key, std::string(value)); }

void Preferences::remove(std::string_view key) {
  auto found = values_.find(key);
  if (found == values_.end()) return;
  values_.erase(found);
  changed();
}

void Preferences::removeAll() {
  if (values_.empty()) return;
  values_.clear();
  changed();
}

void Preferences::keepSecret(std::string_view key) {
  // A value that is already there may lie on the disk in plain form, so it has to be written
  // again. The key stays secret even after `remove`.
  if (secrets_.emplace(key).second && values_.contains(key)) changed();
}

// --- The file

void Preferences::changed() {
  // Only the first change since the last save sets the time, so steady changes can't put it off:
  // those at 0, 200 and 400 ms are saved together from 500 on.
  if (changes_++ == handedOver_) dueMilliseconds_ = gameClock().milliseconds() + kSaveDelay;
}

void Preferences::saveWhenDue() {
  if (changes_ == handedOver_ || gameClock().milliseconds() < dueMilliseconds_) return;
  handedOver_ = changes_;
  // The text is made here, and the job holds only copies and a share of `File`, so it may run
  // while values change or after this object is gone.
  pool().run([file = file_, changes = changes_, text = asText()] { file->write(changes, text); });
}

void Preferences::save() {
  // Not compared with `handedOver_`: what was handed over may not be written yet. If it is,
  // `File::write` skips it.
  if (changes_ == 0) return;
  handedOver_ = changes_;
  file_->write(changes_, asText());
}

// Text that is not UTF-8 loses its bad bytes; the rest must still be saved.
static std::string write(const Json& json, int indent = -1) {
  return json.dump(indent, ' ', false, Json::error_handler_t::replace);
}

std::string Preferences::asText() const {
  Json all = Json::object();
  for (auto& [key, value] : values_) {
    Json plain = std::visit([](auto& each) { return Json(each); }, value);
    // Sealed as JSON, so that the kind comes back: the text "5" keeps its quotes, the number 5 has
    // none.
    all[key] = secrets_.contains(key) ? Json{{kSealed, seal(write(plain))}} : plain;
  }
  return write(all, 1);
}

void Preferences::load() {
  auto& path = file_->path;
  Json all = Json::object();
  bool whole = guarded("reading the preferences", [&] {
    // Without the parser's own message: it quotes what it read.
    if (auto bytes = readFile(path)) all = Json::parse(*bytes, nullptr, false);
    // Text that doesn't parse gives a discarded value, from which no map can be taken; that throws
    // and marks the file as damaged. A missing file is just an empty object.
    for (auto& [key, value] : all.get<std::map<std::string, Json>>()) read(key, value);
  });
  if (whole) return;
  // Values read before the failure go too. The file becomes "preferences.damaged.json", so the
  // next save does not overwrite it.
  values_.clear();
  auto aside = path;
  aside.replace_extension("damaged.json");
  guarded("keeping them aside", [&] { std::filesystem::rename(path, aside); });
}

// Kinds survive the file, since a float 3 is written as 3.0. Null, true, false and arrays are
// passed over.
void Preferences::read(const std::string& key, const Json& value) {
  if (value.is_number_integer()) {
    values_[key] = value.get<int32_t>();
  } else if (value.is_number()) {
    values_[key] = value.get<float>();
  } else if (value.is_string()) {
    values_[key] = value.get<std::string>();
  } else if (value.is_object()) {
    // Noted before unsealing, so that the key is sealed again at the next save even if nobody
    // calls `keepSecret`.
    secrets_.insert(key);
    // What was sealed by another installation counts as missing.
    if (auto plain = unseal(value.at(kSealed).get<std::string>())) read(key, Json::parse(*plain));
  }
}

}  // namespace engine
