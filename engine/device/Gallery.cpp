#include "engine/device/Gallery.h"

#include <algorithm>
#include <filesystem>
#include <mutex>

#include "engine/core/Task.h"
#include "engine/core/log.h"
#include "engine/files/files.h"
#include "engine/resources/images.h"
#include "engine/resources/scaling.h"

namespace fs = std::filesystem;

namespace engine {

// A second photo of one name gets a number: "photo (1).jpg".
static fs::path freePath(const fs::path& wanted) {
  fs::path path = wanted;
  for (int number = 1; fs::exists(path); ++number)
    path.replace_filename(wanted.stem().string() + " (" + std::to_string(number) + ")" +
                          wanted.extension().string());
  return path;
}

static void writeNew(const fs::path& path, const Image& picture) {
  static std::mutex turn;  // between the choice of a name and the file
  const Bytes bytes = path.extension() == ".png" ? encodePng(picture) : encodeJpeg(picture);
  std::lock_guard guard(turn);
  replaceFile(freePath(path), bytes);
}

static Task saveLater(fs::path path, Image picture, std::function<void(bool)> done) {
  auto write = [path, picture = std::make_shared<Image>(std::move(picture))] {
    return guarded("saving a picture", [&] { writeNew(path, *picture); });
  };
  bool saved = co_await inBackground(write);
  if (done) done(saved);
}

void Gallery::save(const std::string& album, const std::string& name, Image picture,
                   std::function<void(bool)> done) {
  if (!isPlainName(album) || !isPlainName(name)) throw std::invalid_argument("not a plain name");
  note("save " + album + "/" + name);
  run(saveLater(folders().pictures / album / name, std::move(picture), std::move(done)));
}

static fs::path newestPicture() {
  fs::path newest;
  fs::file_time_type when;
  std::error_code ignored;
  for (fs::recursive_directory_iterator each(folders().pictures, ignored), end; each != end;
       each.increment(ignored)) {
    auto ending = each->path().extension();
    if (!each->is_regular_file(ignored) || (ending != ".jpg" && ending != ".png")) continue;
    auto time = each->last_write_time(ignored);
    if (newest.empty() || time > when) newest = each->path(), when = time;
  }
  return newest;
}

static std::optional<Image> load(const std::string& answer, int mostPixels) {
  fs::path path = answer == "newest" ? newestPicture() : fs::path(answer);
  std::optional<Image> picture;
  if (answer == "cancel" || path.empty()) return picture;
  guarded("reading a picture", [&] {
    auto bytes = readFile(path);
    if (!bytes) throw std::runtime_error("there is no file " + path.string());
    Image whole = decodeImage(*bytes);
    float scale = std::min(1.f, float(mostPixels) / float(std::max(whole.width, whole.height)));
    auto side = [&](int length) { return std::max(1, int(std::lround(float(length) * scale))); };
    picture = scale < 1 ? scaled(whole, side(whole.width), side(whole.height)) : std::move(whole);
  });
  return picture;
}

static Task pickLater(std::string answer, int mostPixels, std::function<void(std::optional<Image>)> picked) {
  auto read = [=] { return load(answer, mostPixels); };
  picked(co_await inBackground(read));
}

void Gallery::pick(int mostPixels, std::function<void(std::optional<Image>)> picked) {
  note("pick " + std::to_string(mostPixels));
  run(pickLater(answer_, mostPixels, std::move(picked)));
}

void Gallery::prepare(const std::string& answer) {
  std::error_code ignored;
  if (answer != "cancel" && answer != "newest" && !fs::exists(answer, ignored))
    throw std::invalid_argument("neither cancel nor newest, nor is there a file " + answer);
  answer_ = answer;
}

}  // namespace engine
