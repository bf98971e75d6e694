/*
 * Finds photos below a folder and loads them small and upright. Loading goes from large to small:
 * decode, shrink by whole squares, scale to the exact size, and only then turn, when few pixels
 * are left to move. The turn is read from the file's own bytes, as the decoded pixels are taken to
 * lie as the camera stored them.
 */
#include "engine/device/photos.h"

#include <strings.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/files/files.h"
#include "engine/resources/images.h"
#include "engine/resources/scaling.h"

namespace fs = std::filesystem;

namespace engine {

static bool isPhoto(const fs::path& name) {
  const std::string ending = name.extension();
  return std::ranges::any_of(std::initializer_list<const char*>{".jpg", ".jpeg", ".png"},
                             [&](const char* each) { return strcasecmp(each, ending.c_str()) == 0; });
}

std::vector<fs::path> findPhotos(const fs::path& folder) {
  std::vector<std::pair<fs::file_time_type, fs::path>> found;
  std::error_code ignored;  // a folder that can't be read has none
  constexpr auto kGoOn = fs::directory_options::skip_permission_denied;
  for (fs::recursive_directory_iterator each(folder, kGoOn, ignored), end; each != end;
       each.increment(ignored)) {
    const fs::path name = each->path().filename();
    if (name.string().starts_with('.'))
      each.disable_recursion_pending();
    else if (isPhoto(name) && each->is_regular_file(ignored))
      found.emplace_back(each->last_write_time(ignored), each->path());
  }
  // Pairs compare by time first and then by path, so equal times still have a fixed order.
  std::ranges::sort(found, std::greater());
  std::vector<fs::path> photos;
  for (auto& [time, path] : found) photos.push_back(std::move(path));
  return photos;
}

// --- Which way is up

namespace {

// What a camera has noted in a JPEG, in the order of bytes that it likes.
struct Notes {
  BytesView bytes;
  bool isLittle;

  uint32_t read(size_t at, size_t length) const {
    uint32_t value = 0;
    // Reading past the end gives 0, so notes that are cut short end up with no entries and count
    // as upright.
    if (at + length > bytes.size()) return 0;
    // The bytes 12 01 are 0x112 when little, and 01 12 when big.
    for (size_t i = 0; i < length; ++i)
      value |= uint32_t(bytes[at + i]) << 8 * (isLittle ? i : length - 1 - i);
    return value;
  }
  // 1 to 8: where the picture's first row and first column lie.
  uint32_t orientation() const {
    constexpr uint32_t kOrientation = 0x112;
    constexpr size_t kEntry = 12;
    // Byte 4 holds the place of the first table: a count of two bytes, then entries of 12. An
    // entry starts with its tag and has its value at byte 8.
    const size_t table = read(4, 4);
    for (size_t i = 0, count = read(table, 2); i < count; ++i)
      if (const size_t entry = table + 2 + i * kEntry; read(entry, 2) == kOrientation)
        return read(entry + 8, 2);
    return 1;
  }
};

}  // namespace

// Walks the segments of a JPEG up to the pixels, looking for the Exif one. A file of another kind,
// such as a PNG, has no 0xFF at byte 2 and gives 1 at once.
static uint32_t orientationOf(BytesView jpeg) {
  constexpr uint8_t kNotes = 0xE1, kPixels = 0xDA;
  constexpr std::string_view kName("Exif\0\0", 6);
  constexpr size_t kHead = 4;
  for (size_t at = 2; at + kHead <= jpeg.size() && jpeg[at] == 0xFF && jpeg[at + 1] != kPixels;) {
    // The length counts its own two bytes but not the marker. With 16 at byte 2, the content is
    // the 14 bytes from 6 on, and the next segment starts at 20.
    const size_t length = size_t(jpeg[at + 2]) << 8 | jpeg[at + 3];
    // Kept within the file, and a length below 2 counts as no content instead of wrapping round.
    const BytesView part =
        jpeg.subspan(at + kHead, std::min(std::max<size_t>(length, 2) - 2, jpeg.size() - at - kHead));
    // There must be a byte after the name, as it tells the order: 'I' for little.
    if (jpeg[at + 1] == kNotes && textOf(part).starts_with(kName) && part.size() > kName.size())
      return Notes{part.subspan(kName.size()), part[kName.size()] == 'I'}.orientation();
    at += 2 + length;
  }
  return 1;
}

// Goes through the new picture and fetches each pixel from where it lay. With orientation 6, a
// picture of 4 by 3 becomes 3 by 4, and its top left pixel comes from column 0, row 2, the old
// bottom left.
static Image upright(const Image& from, uint32_t orientation) {
  if (orientation < 2 || orientation > 8) return from;
  const bool isTurned = orientation > 4;  // rows have become columns
  const bool fromRight = orientation == 2 || orientation == 3 || orientation == 7 || orientation == 8;
  const bool fromBottom = orientation == 3 || orientation == 4 || orientation == 6 || orientation == 7;
  Image made(isTurned ? from.height : from.width, isTurned ? from.width : from.height);
  size_t to = 0;
  for (int y = 0; y < made.height; ++y)
    for (int x = 0; x < made.width; ++x, to += 4) {
      int column = isTurned ? y : x, row = isTurned ? x : y;
      if (fromRight) column = from.width - 1 - column;
      if (fromBottom) row = from.height - 1 - row;
      std::copy_n(&from.rgba[(size_t(row) * size_t(from.width) + size_t(column)) * 4], 4, &made.rgba[to]);
    }
  return made;
}

// Each pixel is the mean of a square of them: quick, for the first step down from millions.
static Image shrunk(const Image& from, int times) {
  // Columns and rows that fill no whole square are dropped: a width of 1003 shrunk 4 times gives
  // 250 and leaves out 3. times must not exceed either side, or nothing would remain.
  Image made(from.width / times, from.height / times);
  size_t to = 0;
  for (int y = 0; y < made.height; ++y)
    for (int x = 0; x < made.width; ++x)
      for (int part = 0; part < 4; ++part) {
        int sum = 0;
        for (int row = y * times; row < (y + 1) * times; ++row)
          for (int column = x * times; column < (x + 1) * times; ++column)
            sum += from.rgba[(size_t(row) * size_t(from.width) + size_t(column)) * 4 + size_t(part)];
        made.rgba[to++] = uint8_t(sum / (times * times));
      }
  return made;
}

Image readPhoto(const fs::path& path, int longest) {
  const auto bytes = readFile(path);
  if (!bytes) throw std::runtime_error("there is no file " + path.string());
  Image photo = decodePhoto(*bytes, longest);
  // Leaves the longer side at least twice as long as wanted, so that scaled does the fine part:
  // 4000 by 3000 for 500 is shrunk 4 times to 1000 by 750, then scaled to 500 by 375. The other
  // two limits keep a very narrow picture from vanishing. longest must be above 0.
  const int times =
      std::min({std::max(photo.width, photo.height) / (2 * longest), photo.width, photo.height});
  if (times > 1) photo = shrunk(photo, times);
  const float scale = float(longest) / float(std::max(photo.width, photo.height));
  // A narrow side could round to 0, so it is kept at 1 or more.
  const auto side = [&](int length) { return std::max(1, int(std::lround(float(length) * scale))); };
  if (scale < 1) photo = scaled(photo, side(photo.width), side(photo.height));
  return upright(photo, orientationOf(*bytes));
}

}  // namespace engine
