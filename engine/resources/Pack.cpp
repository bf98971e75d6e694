/*
 * Unpacks zip archives into memory and writes them, with libzip. A Pack copies its entries out,
 * then decodes the pictures and models among them with need(), which throws on damage; afterwards
 * ready_ opens the way to the built-in resources, and the zip bytes are no longer needed.
 * PackWriter goes the other way and has libzip write into a growing buffer that is read back at
 * the end.
 */
#include "engine/resources/Pack.h"

#include <zip.h>

#include <ctime>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/resources/Budget.h"
#include "engine/resources/Model.h"
#include "engine/resources/Texture.h"

namespace engine {

using Archive = std::unique_ptr<zip_t, decltype(&zip_discard)>;
using Entry = std::unique_ptr<zip_file_t, decltype(&zip_fclose)>;

static Archive openArchive(BytesView zip) {
  zip_error_t error{};
  // The 0 leaves the bytes with the caller: libzip reads from them until the archive is closed.
  zip_source_t* source = zip_source_buffer_create(zip.data(), zip.size(), 0, &error);
  if (!source) throw std::runtime_error("no memory for a pack");
  Archive archive(zip_open_from_source(source, ZIP_RDONLY, &error), zip_discard);
  if (archive) return archive;
  // A successful open takes the source over; after a failed one it is still ours to free.
  zip_source_free(source);
  std::string why = zip_error_strerror(&error);
  zip_error_fini(&error);
  throw std::runtime_error(why);
}

static zip_stat_t statEntry(zip_t* archive, uint64_t index) {
  zip_stat_t about{};
  if (zip_stat_index(archive, index, 0, &about) || !(about.valid & ZIP_STAT_SIZE) ||
      !(about.valid & ZIP_STAT_NAME))
    throw std::runtime_error("an entry without a name or size");
  return about;
}

static Bytes readEntry(zip_t* archive, const zip_stat_t& about) {
  const size_t size = about.size;
  // Counted before the buffer is made, as the size is merely what the archive claims.
  Budget::spend(size, 1);
  Entry entry(zip_fopen_index(archive, about.index, 0), zip_fclose);
  if (!entry) throw std::runtime_error(zip_strerror(archive));
  Bytes bytes(size + 1);  // one more, to meet the end, where the checksum is tested
  size_t filled = 0;
  // A read may bring less than asked for. For a size of 10 there is room for 11: filled ends at 10
  // if the entry is honest, and at 11 if it is longer.
  while (filled < bytes.size()) {
    int64_t count = zip_fread(entry.get(), bytes.data() + filled, bytes.size() - filled);
    if (count < 0) throw std::runtime_error("a damaged entry");
    if (count == 0) break;
    filled += size_t(count);
  }
  if (filled != size) throw std::runtime_error("an entry of another size than it says");
  bytes.resize(size);
  return bytes;
}

void Pack::unpack(BytesView zip) {
  constexpr int64_t kMostEntries = 4'000;
  const Archive archive = openArchive(zip);
  const int64_t count = zip_get_num_entries(archive.get(), 0);
  if (count == 0 || count > kMostEntries) throw std::runtime_error("a pack of no or too many entries");
  for (int64_t i = 0; i < count; ++i) {
    const zip_stat_t about = statEntry(archive.get(), uint64_t(i));
    const std::string name = about.name;
    // Names with a slash at the end are folders. A name that occurs twice keeps the later content.
    if (!name.ends_with('/')) entries_[name] = readEntry(archive.get(), about);
  }
}

std::optional<Bytes> readEntry(BytesView zip, const std::string& name) {
  Budget budget;
  const Archive archive = openArchive(zip);
  const int64_t index = zip_name_locate(archive.get(), name.c_str(), 0);
  if (index < 0) return {};
  return readEntry(archive.get(), statEntry(archive.get(), uint64_t(index)));
}

Pack::Pack(BytesView zip) {
  Budget budget;
  unpack(zip);
  for (auto& [name, bytes] : entries_) {
    std::string path = name.substr(0, name.rfind('.'));
    // need() runs while outer() is still null, so nothing here reaches the built-in resources, and
    // damage makes the constructor throw.
    if (name.ends_with(".png") || name.ends_with(".jpg")) need<Texture>(path);
    if (name.ends_with(".glb")) need<Model>(path);
  }
  size_ = budget.spent();
  ready_ = true;
}

std::optional<Bytes> Pack::file(const std::string& name) const {
  auto found = entries_.find(name);
  return found == entries_.end() ? std::nullopt : std::optional(found->second);
}

// Not before it is ready: built-in resources belong to the main thread.
Library* Pack::outer() const { return ready_ ? &resources() : nullptr; }

PackPtr openPack(BytesView zip) {
  PackPtr pack;
  guarded("a pack", [&] { pack = std::make_shared<Pack>(zip); });
  return pack;
}

// --- Writing

static void check(bool good, const char* what) {
  if (!good) throw std::runtime_error(what);
}

Bytes PackWriter::write() const {
  zip_error_t error{};
  zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, &error);
  check(target, "no memory for a pack");
  std::unique_ptr<zip_source_t, decltype(&zip_source_free)> kept(target, zip_source_free);
  zip_source_keep(target);  // once for the archive, once for us
  Archive archive(zip_open_from_source(target, ZIP_TRUNCATE, &error), zip_discard);
  check(archive != nullptr, "a pack cannot be written");
  for (auto& [name, content] : entries_) {
    // libzip refers to content until zip_close(), so entries_ must not change before.
    zip_source_t* source = zip_source_buffer(archive.get(), content.data(), content.size(), 0);
    int64_t index = zip_file_add(archive.get(), name.c_str(), source, ZIP_FL_ENC_UTF_8);
    check(index >= 0, "a pack's entry cannot be written");
    // Otherwise the current time would get into the archive and change its bytes from run to run.
    constexpr std::time_t kSomeDay = 1'000'000'000;  // the same always
    zip_file_set_mtime(archive.get(), uint64_t(index), kSomeDay, 0);
  }
  // Entries are compressed and written here. Success frees the archive, so the pointer has to let
  // go of it; on failure it still discards it.
  check(zip_close(archive.get()) == 0, "a pack cannot be written");
  (void)archive.release();

  check(zip_source_open(target) == 0, "a pack cannot be read back");
  zip_source_seek(target, 0, SEEK_END);
  Bytes bytes(size_t(zip_source_tell(target)));
  zip_source_seek(target, 0, SEEK_SET);
  check(zip_source_read(target, bytes.data(), bytes.size()) == int64_t(bytes.size()),
        "a pack cannot be read back");
  zip_source_close(target);
  return bytes;
}

}  // namespace engine
