/*
 * Saves pictures into album folders and picks one from the gallery, with the slow reading, writing
 * and encoding done in the background. save() and pick() note the request and start a task, which
 * reports through the callback. Which picture is picked depends on the prepared answer: a path or
 * word goes straight to load(), while "person" first asks the page for a path. A failure reaches
 * the callback as false or as no picture.
 */
#include "engine/device/Gallery.h"

#include <filesystem>
#include <mutex>

#include "engine/core/Task.h"
#include "engine/core/log.h"
#include "engine/device/photos.h"
#include "engine/files/files.h"
#include "engine/resources/images.h"

namespace fs = std::filesystem;

namespace engine {

// A second photo of one name gets a number: "photo (1).jpg".
static fs::path freePath(const fs::path& wanted) {
  // The number is always put behind the wanted name, so "photo (1).jpg" is followed by "photo
  // (2).jpg" and not by "photo (1) (2).jpg".
  fs::path path = wanted;
  for (int number = 1; fs::exists(path); ++number)
    path.replace_filename(wanted.stem().string() + " (" + std::to_string(number) + ")" +
                          wanted.extension().string());
  return path;
}

static void writeNew(const fs::path& path, const Image& picture) {
  static std::mutex turn;  // between the choice of a name and the file
  // Encoding is done before taking the lock, so that other saves need not wait for it.
  const Bytes bytes = path.extension() == ".png" ? encodePng(picture) : encodeJpeg(picture);
  // Held until the file is there: otherwise two saves at once could find the same name free, and
  // one would replace the other.
  std::lock_guard guard(turn);
  replaceFile(freePath(path), bytes);
}

static Task saveLater(fs::path path, Image picture, std::function<void(bool)> done) {
  // Shared, so that copies of this function do not copy the pixels.
  auto write = [path, picture = std::make_shared<Image>(std::move(picture))] {
    return guarded("saving a picture", [&] { writeNew(path, *picture); });
  };
  bool saved = co_await inBackground(write);
  if (done) done(saved);
}

void Gallery::save(const std::string& album, const std::string& name, Image picture,
                   std::function<void(bool)> done) {
  // Checked before anything is noted or started, so a refused name throws here and `done` is not
  // called.
  if (!isPlainName(album) || !isPlainName(name)) throw std::invalid_argument("not a plain name");
  note("save " + album + "/" + name);
  run(saveLater(folders().pictures / album / name, std::move(picture), std::move(done)));
}

static fs::path newestPicture() {
  const auto photos = findPhotos(folders().pictures);
  return photos.empty() ? fs::path() : photos.front();
}

// None for "cancel", for an empty path (no photos, or none chosen on the page) and for a picture
// that cannot be read. "newest" is looked up only now, so pictures saved after prepare() count.
static std::optional<Image> load(const std::string& answer, int mostPixels) {
  const fs::path path = answer == "newest" ? newestPicture() : fs::path(answer);
  std::optional<Image> picture;
  if (answer != "cancel" && !path.empty())
    guarded("reading a picture", [&] { picture = readPhoto(path, mostPixels); });
  return picture;
}

static Task pickLater(std::string answer, int mostPixels, std::function<void(std::optional<Image>)> picked) {
  auto read = [=] { return load(answer, mostPixels); };
  picked(co_await inBackground(read));
}

void Gallery::pick(int mostPixels, std::function<void(std::optional<Image>)> picked) {
  note("pick " + std::to_string(mostPixels));
  if (!asksPerson()) return run(pickLater(answer_, mostPixels, std::move(picked)));
  if (page) page([=](const fs::path& path) { run(pickLater(path, mostPixels, picked)); });
}

void Gallery::prepare(const std::string& answer) {
  // With an error code, exists() answers false instead of throwing, so a path that cannot be
  // examined is refused below like a missing one.
  std::error_code ignored;
  if (answer != "cancel" && answer != "newest" && answer != "person" && !fs::exists(answer, ignored))
    throw std::invalid_argument("none of cancel, newest and person, nor is there a file " + answer);
  answer_ = answer;
}

}  // namespace engine
