/*
 * Keeps downloaded files in a data folder and falls back on the files built into the program.
 * GetPath makes a cache name from an id and a kind, and fileOf makes a file name from that, or an
 * empty string if it rejects the name. For a rejected name, reading and looking find nothing,
 * deleting does nothing and writing throws. Cached files have their first bytes scrambled on
 * writing, unless the caller asks otherwise, and restored on reading. The two colour functions
 * stand apart from the rest.
 */
#include "client/base/Res.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/files/DataFolder.h"
#include "engine/resources/Folder.h"

using namespace engine;

namespace Res {

namespace {

// Added to the first bytes of each cached file; any values will do, but files written with others are lost.
constexpr std::array<uint8_t, 8> kKeyCode{0x5D, 0x13, 0xA7, 0x42, 0xE9, 0x36, 0x8B, 0xC4};
constexpr size_t kScrambled = 16;

struct Prefix {
  int8_t kind, twin;  // two codes for the same files
  const char* name;
};
constexpr Prefix kPrefixes[] = {{1, 1, "/Part"},      {2, -2, "/Music"},       {3, -3, "/Partical"},
                                {5, -6, "/IconPart"}, {9, -5, "/IconHouse"},   {10, -4, "/ModelHouse"},
                                {11, -1, "/Anim_"},   {12, 12, "/IconAction"}, {13, 13, "/ImgFace"},
                                {14, -8, "/ImgPar"},  {21, 21, "/IconClan"},   {26, 26, "/Mat"},
                                {29, 29, "/ImgMap"},  {-15, -15, "/Lyric"}};

// Empty for a cache name that names no file.
std::string fileOf(std::string_view name) {
  constexpr size_t kLongest = 200;
  // Only one leading slash goes; a second one is then rejected as a separator.
  if (name.starts_with('/')) name.remove_prefix(1);
  const std::string file = std::string(name) + ".bytes";
  const auto isBad = [](char c) { return uint8_t(c) < ' ' || c == 127 || c == '/' || c == '\\'; };
  // The dots are looked for with the ending attached, so "a." is rejected too: it would become
  // "a..bytes".
  const bool bad = name.empty() || name.size() > kLongest || std::ranges::any_of(name, isBad) ||
                   file.find("..") != file.npos;
  return bad ? std::string() : file;
}

// Whatever the server called it must not break up the log.
[[noreturn]] void refuse(std::string_view name) {
  std::string shown(name.substr(0, 60));
  std::ranges::replace_if(
      shown, [](char c) { return uint8_t(c) < ' ' || c == 127; }, '?');
  throw std::invalid_argument("\"" + shown + "\" names no file");
}

// One that cannot be read is as good as none: whoever needs it fetches it again.
std::optional<Bytes> readCached(const std::string& file) {
  std::optional<Bytes> cached;
  // After a failed read the damaged file is removed, and ReadFile goes on to the built-in one.
  if (guarded("a cached file", [&] { cached = DataFolder().read(file); })) return cached;
  guarded("removing it", [&] { DataFolder().remove(file); });
  return {};
}

// Maps lie directly in the folder; the rest is made for a platform.
std::string builtInName(const std::string& file) {
  return (file.find("map") == file.npos ? "Data/Android/" : "Data/") + file;
}

float channel(std::string_view digits) {
  uint8_t value = 0;
  const auto [end, error] = std::from_chars(digits.begin(), digits.end(), value, 16);
  // A single digit would parse without an error, so the length is checked first. The end is
  // compared because parsing stops quietly at a bad character: "1G" would otherwise count as 1.
  if (digits.size() < 2 || error != std::errc() || end != digits.end())
    throw std::invalid_argument("a colour with the channel \"" + std::string(digits) + "\"");
  return float(value) / 255;
}

}  // namespace

std::string GetPath(std::string_view id, int8_t kind) {
  // Either code of a row matches: kinds 5 and -6 with the id "12" both give "/IconPart12".
  for (const Prefix& prefix : kPrefixes) {
    if (kind != prefix.kind && kind != prefix.twin) continue;
    const std::string name = prefix.name + std::string(id);
    return fileOf(name).empty() ? std::string() : name;
  }
  return {};
}

bool CheckData(std::string_view id, int8_t kind) {
  const std::string file = fileOf(GetPath(id, kind));
  return !file.empty() && DataFolder().exists(file);
}

bool HasData(std::string_view id, int8_t kind) {
  const std::string file = fileOf(GetPath(id, kind));
  return !file.empty() &&
         (DataFolder().exists(file) || std::filesystem::exists(builtInFolder() / builtInName(file)));
}

std::optional<Bytes> ReadData(std::string_view id, int8_t kind) { return ReadFile(GetPath(id, kind)); }
void WriteData(std::string_view id, int8_t kind, BytesView data) {
  const std::string path = GetPath(id, kind);
  if (path.empty()) refuse(id);
  WriteFile(path, data);
}
void DeleteData(std::string_view id, int8_t kind) { DeleteFile(GetPath(id, kind)); }

std::optional<Bytes> ReadFile(std::string_view name) {
  const std::string file = fileOf(name);
  if (file.empty()) return {};
  if (auto cached = readCached(file)) {
    // Each cached file is unscrambled, maps included; checkFileDecode matters for built-in files
    // alone.
    decodeData(*cached);
    return cached;
  }
  auto builtIn = resources().file(builtInName(file));
  if (!builtIn || builtIn->empty()) return {};
  // The slash is put back because fileOf took it off and checkFileDecode looks for it.
  if (checkFileDecode("/" + file)) decodeData(*builtIn);
  return builtIn;
}

void WriteFile(std::string_view name, BytesView data, bool isDecode) {
  const std::string file = fileOf(name);
  if (file.empty()) refuse(name);
  // These bytes are stored as they come. Since ReadFile unscrambles what it finds in the cache,
  // they read back unchanged only if they were scrambled before.
  if (!isDecode) return DataFolder().write(file, data);
  Bytes scrambled(data.begin(), data.end());
  encodeData(scrambled);
  DataFolder().write(file, scrambled);
}

void DeleteFile(std::string_view name) {
  const std::string file = fileOf(name);
  if (!file.empty()) DataFolder().remove(file);
}

void DeleteAll() { DataFolder().removeAll(); }

bool checkFileDecode(std::string_view name) { return name.find("/ImgMap") == name.npos; }

// The key runs twice over the first 16 bytes, and a shorter block is changed as far as it goes.
// Bytes wrap at 256, which decodeData undoes exactly: 250 + 10 is stored as 4, and 4 - 10 gives
// 250 again.
void encodeData(std::span<uint8_t> data) {
  for (size_t i = 0; i < std::min(data.size(), kScrambled); ++i) data[i] += kKeyCode[i % kKeyCode.size()];
}

void decodeData(std::span<uint8_t> data) {
  for (size_t i = 0; i < std::min(data.size(), kScrambled); ++i) data[i] -= kKeyCode[i % kKeyCode.size()];
}

Color hexToColor(std::string_view text) {
  std::string digits(text);
  for (size_t found; (found = digits.find("0x")) != digits.npos;) digits.erase(found, 2);
  const auto part = [&](size_t at) {
    // The start is held within the text, as substr would throw its own error past the end. A
    // missing channel thus reaches channel as an empty text and is refused there.
    return channel(std::string_view(digits).substr(std::min(at, digits.size()), 2));
  };
  return {part(0), part(2), part(4), digits.size() == 8 ? part(6) : 1};
}

Color intToColor(int32_t argb) {
  // The mask drops the copies of the sign bit that shifting a negative number brings in: -1 gives
  // 1 in all four channels.
  const auto part = [&](int shift) { return float(argb >> shift & 255) / 255; };
  return {part(16), part(8), part(0), part(24)};
}

}  // namespace Res
