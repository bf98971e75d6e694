/*
 * Settles where the program's files lie, and reads and replaces files as a whole. The places are
 * worked out once, at first use, from the environment and the home folder; `keepAllIn` and
 * `useOwnPictures` change that one shared object without a lock, so they belong before the start
 * of other threads. File access uses POSIX calls: `OpenFile` closes the descriptor on every way
 * out, and `fail` turns errno into an exception.
 */
#include "engine/files/files.h"

#include <fcntl.h>
#include <pwd.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <fstream>
#include <system_error>

namespace fs = std::filesystem;

namespace engine {

static constexpr const char* kProgram = "world3d";

// An empty HOME counts as none. The user database comes next, and the temporary folder is the last
// resort.
static fs::path home() {
  if (const char* named = std::getenv("HOME"); named && *named) return named;
  if (const passwd* user = getpwuid(getuid())) return user->pw_dir;
  return fs::temp_directory_path();
}

static fs::path desktopFolder(const char* variable, const char* usual) {
  const char* named = std::getenv(variable);
  // One that is not absolute is to be ignored.
  return (named && *named == '/' ? fs::path(named) : home() / usual) / kProgram;
}

// The desktop keeps its name, which depends on the language, in a file of its own:
// XDG_PICTURES_DIR="$HOME/Images"
static fs::path desktopPictures() {
  constexpr std::string_view kKey = "XDG_PICTURES_DIR=\"", kHome = "$HOME";
  // `desktopFolder` ends with the program's own name, so its parent is the folder that all
  // programs share.
  std::ifstream file(desktopFolder("XDG_CONFIG_HOME", ".config").parent_path() / "user-dirs.dirs");
  for (std::string line; std::getline(file, line);) {
    if (!line.starts_with(kKey) || !line.ends_with('"')) continue;
    std::string place = line.substr(kKey.size(), line.size() - kKey.size() - 1);
    if (place.starts_with(kHome)) place.replace(0, kHome.size(), home());
    // With the added slash, "/a/Images" and "/a/Images/" both give "/a/Images". A relative place
    // is skipped and the search goes on.
    if (place.starts_with('/')) return fs::path(place + '/').parent_path();  // ends with its name
  }
  return home() / "Pictures";
}

// Itself, or one above it. Also where that can't be found out.
static bool holdsHome(const fs::path& folder) {
  // Looks at the way from `folder` to the home, with links followed: from "/home" it is "me" and
  // from the home itself ".", both true; from "/home/me/Pictures" it starts with "..", so false.
  // An empty way means failure.
  std::error_code unknown;
  const fs::path way =
      fs::weakly_canonical(home(), unknown).lexically_relative(fs::weakly_canonical(folder, unknown));
  return way.empty() || *way.begin() != "..";
}

static Folders& places() {
  static Folders places{desktopFolder("XDG_CONFIG_HOME", ".config"),
                        desktopFolder("XDG_STATE_HOME", ".local/state"),
                        desktopFolder("XDG_DATA_HOME", ".local/share"),
                        desktopFolder("XDG_DATA_HOME", ".local/share") / "pictures"};
  return places;
}

const Folders& folders() { return places(); }

void keepAllIn(const fs::path& folder) {
  // Made absolute, so that a later change of the working directory does not move it.
  fs::path whole = fs::absolute(folder);
  places() = {whole, whole, whole / "files", whole / "pictures"};
}

// If both candidates hold the home, the pictures stay where they were.
void useOwnPictures() {
  // A desktop whose pictures folder was deleted names the whole home.
  for (const fs::path& each : {desktopPictures(), home() / "Pictures"})
    if (!holdsHome(each)) return void(places().pictures = each);
}

bool isPlainName(std::string_view name) {
  // The length is given because the view would otherwise end before the zero byte, at which C
  // calls would cut a name short.
  constexpr std::string_view kForbidden("/\\\0", 3);
  return !name.empty() && name != "." && name.find("..") == name.npos &&
         name.find_first_of(kForbidden) == name.npos;
}

// Closes its file when it goes.
class OpenFile {
 public:
  explicit OpenFile(int number) : number_(number) {}
  ~OpenFile() {
    if (number_ >= 0) ::close(number_);
  }
  // A copy would close the same descriptor a second time.
  OpenFile(const OpenFile&) = delete;
  OpenFile& operator=(const OpenFile&) = delete;
  operator int() const { return number_; }

 private:
  int number_;
};

// Must directly follow the failed call, while errno still holds its reason.
[[noreturn]] static void fail(const char* what, const fs::path& path) {
  throw std::system_error(errno, std::generic_category(), what + path.string());
}

std::optional<Bytes> readFile(const fs::path& path) {
  OpenFile file(::open(path.c_str(), O_RDONLY | O_CLOEXEC));
  if (file < 0) {
    if (errno == ENOENT || errno == ENOTDIR) return {};
    fail("cannot open ", path);
  }
  // The size is only a first guess, as the file may change meanwhile; the loop reads until a read
  // gives 0.
  std::error_code unknown;
  auto expected = fs::file_size(path, unknown);
  Bytes bytes(unknown ? 4096 : size_t(expected) + 1);  // one more, so that the last read finds the end
  size_t length = 0;
  while (true) {
    // A read into no space would return 0 and pass for the end of the file.
    if (length == bytes.size()) bytes.resize(bytes.size() * 2);
    ssize_t got = ::read(file, bytes.data() + length, bytes.size() - length);
    if (got < 0 && errno == EINTR) continue;
    if (got < 0) fail("cannot read ", path);
    if (got == 0) break;
    length += size_t(got);
  }
  bytes.resize(length);
  return bytes;
}

static void writeAll(int file, BytesView bytes, const fs::path& path) {
  while (!bytes.empty()) {
    // A write may take fewer bytes than it was given; the next round goes on with the rest.
    ssize_t written = ::write(file, bytes.data(), bytes.size());
    if (written < 0 && errno == EINTR) continue;
    if (written < 0) fail("cannot write ", path);
    bytes = bytes.subspan(size_t(written));
  }
}

void replaceFile(const fs::path& path, BytesView bytes) {
  if (path.has_parent_path()) fs::create_directories(path.parent_path());
  // A name of its own: two threads may write the same file.
  std::string temporary = (path.parent_path() / ".new-XXXXXX").string();
  // Replaces the X's in place and creates the file for this user only. It lies in the target's
  // folder because a rename can't cross file systems.
  OpenFile file(::mkostemp(temporary.data(), O_CLOEXEC));
  if (file < 0) fail("cannot write ", path);
  // From here on the temporary file exists, so a failure in any step has to remove it; until the
  // rename the old file is untouched.
  try {
    writeAll(file, bytes, path);
    // Comes before the rename: after a power cut the name could otherwise stand for contents that
    // never reached the disk.
    if (::fsync(file) != 0) fail("cannot write ", path);
    if (::rename(temporary.c_str(), path.c_str()) != 0) fail("cannot replace ", path);
  } catch (...) {
    ::unlink(temporary.c_str());
    throw;
  }
}

}  // namespace engine
