/*
 * Keeps byte records, texts and small numbers in the preferences. A record is written as one
 * character per byte; the old format, two hex digits per byte, can still be read but is not
 * written here.
 */
#include "client/base/RMS.h"

#include <charconv>
#include <stdexcept>

#include "engine/core/utf8.h"
#include "engine/files/Preferences.h"

using namespace engine;

namespace RMS {

namespace {

std::optional<Bytes> load(std::string_view key, bool isOld) {
  const std::string text = preferences().getText(key);
  // An empty record is stored as an empty text, so it loads as none.
  if (text.empty()) return {};
  return StringToBytes(text, isOld);
}

}  // namespace

void saveRMS(std::string_view key, BytesView record) { saveRMSString(key, BytesToString(record)); }
std::optional<Bytes> loadRMS(std::string_view key) { return load(key, false); }
std::optional<Bytes> loadRMSOld(std::string_view key) { return load(key, true); }

void saveRMSString(std::string_view key, std::string_view text) { preferences().setText(key, text); }
std::string loadRMSString(std::string_view key) { return preferences().getText(key); }

void Set(std::string_view key, int16_t value) { preferences().setInt(key, value); }
// -1 stands for a missing key, so a stored -1 can't be told from it.
int16_t Get(std::string_view key) { return int16_t(preferences().getInt(key, -1)); }

void deleteKey(std::string_view key) { preferences().remove(key); }
void deleteAll() { preferences().removeAll(); }

std::string BytesToString(BytesView bytes) {
  std::string text;
  text.reserve(bytes.size() * 2);
  // Adding one keeps NUL out of the text: byte 0 becomes U+0001. Byte 255 becomes U+0100, two
  // bytes in UTF-8, so twice the size is always enough.
  for (uint8_t byte : bytes) appendCharacter(text, char32_t(byte) + 1);
  return text;
}

Bytes StringToBytes(std::string_view text, bool isOld) {
  Bytes bytes;
  bytes.reserve(text.size() / (isOld ? 2 : 1));
  if (!isOld) {
    while (!text.empty()) bytes.push_back(uint8_t(takeCharacter(text) - 1));
    return bytes;
  }
  for (size_t i = 0; i < text.size(); i += 2) {
    uint8_t byte = 0;
    const std::string_view digits = text.substr(i, 2);
    const auto [end, error] = std::from_chars(digits.begin(), digits.end(), byte, 16);
    // Refuses a lone last digit, and a pair such as "1g", where only the 1 is read.
    if (digits.size() < 2 || error != std::errc() || end != digits.end())
      throw std::invalid_argument("an old record with a broken byte " + std::to_string(i / 2));
    bytes.push_back(byte);
  }
  return bytes;
}

}  // namespace RMS
