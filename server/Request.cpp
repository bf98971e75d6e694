/*
 * Reads the fields of a request in order and notes each in noted_ for the log. Text that is too
 * long and negative counts throw BadRecord.
 */
#include "server/Request.h"

#include <algorithm>
#include <ranges>

#include "client/net/Cmd_Message.h"

namespace server {

// The log keeps many requests, and somebody may send as many fields as he likes.
void Request::add(const char* name, std::string_view value) {
  constexpr size_t kMost = 500;
  // Checked before appending, so the field that crosses the limit is still noted whole; the mark
  // follows it, and later fields are dropped.
  if (noted_.size() >= kMost) return;
  noted_.append(" ").append(name).append("=").append(value);
  if (noted_.size() >= kMost) noted_ += " …";
}

size_t Request::count(const char* name) {
  // The byte is signed: 200 arrives as -56 and is refused, so 127 is the most.
  const int value = b(name);
  if (value < 0) throw BadRecord(std::string("a negative number of ") + name);
  return size_t(value);
}

std::string Request::readText(const char* name, Most longest) {
  std::string text = in_.ReadUTF();
  if (text.size() > size_t(longest)) throw BadRecord(std::string("too long a text: ") + name);
  return text;
}

std::string Request::u(const char* name, Most longest) {
  constexpr size_t kShown = 200;
  std::string text = readText(name, longest);
  add(name, '"' + text.substr(0, kShown) + (text.size() > kShown ? "…" : "") + '"');
  return text;
}

std::string Request::secret(const char* name, Most longest) {
  // Noted before reading, so that the log names the field even if reading it throws.
  add(name, "***");
  return readText(name, longest);
}

engine::Vec2 Request::s2(const char* name) {
  const engine::Vec2 value = in_.ReadShort2();
  add(name, std::to_string(int(value.x)) + ',' + std::to_string(int(value.y)));
  return value;
}

engine::Vec3 Request::s3(const char* name) {
  const engine::Vec3 value = in_.ReadShort3();
  add(name,
      std::to_string(int(value.x)) + ',' + std::to_string(int(value.y)) + ',' + std::to_string(int(value.z)));
  return value;
}

Bytes Request::block(const char* name) {
  Bytes bytes = in_.ReadBytes(in_.ReadInt());
  add(name, std::to_string(bytes.size()) + " bytes");
  return bytes;
}

bool Request::beginsWith(std::span<const int8_t> kinds) const {
  const BytesView next = rest();
  // The size is compared first because first() must not reach past the end. Bytes are compared as
  // signed: 255 matches the kind -1. No kinds at all match everything.
  return next.size() >= kinds.size() && std::ranges::equal(kinds, next.first(kinds.size()), {}, {},
                                                           [](uint8_t byte) { return int8_t(byte); });
}

// Reads all that is left but shows 32 bytes at most; text() then counts nothing as unread.
void Request::showRest() {
  static constexpr char kDigits[] = "0123456789abcdef";
  constexpr size_t kShown = 32;
  noted_ += " |";
  for (uint8_t byte : in_.ReadBytes(int32_t(in_.available())) | std::views::take(kShown))
    noted_.append(1, ' ').append(1, kDigits[byte >> 4]).append(1, kDigits[byte & 15]);
}

// What nobody reads may be a password.
std::string Request::text() const {
  // Hence only the number of bytes is told, not what they are.
  const size_t unread = rest().size();
  return Cmd_Message::describe(command) + noted_ + (unread ? " | " + std::to_string(unread) + " bytes" : "");
}

}  // namespace server
