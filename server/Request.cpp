#include "server/Request.h"

#include <algorithm>

#include "client/net/Cmd_Message.h"

namespace server {

void Request::add(const char* name, std::string_view value) {
  noted_.append(" ").append(name).append("=").append(value);
}

size_t Request::count(const char* name) {
  const int value = b(name);
  if (value < 0) throw BadRecord(std::string("a negative number of ") + name);
  return size_t(value);
}

std::string Request::u(const char* name) {
  std::string text = in_.ReadUTF();
  add(name, '"' + text + '"');
  return text;
}

std::string Request::secret(const char* name) {
  add(name, "***");
  return in_.ReadUTF();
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
  return next.size() >= kinds.size() && std::ranges::equal(kinds, next.first(kinds.size()), {}, {},
                                                           [](uint8_t byte) { return int8_t(byte); });
}

std::string Request::text() const {
  static constexpr char kDigits[] = "0123456789abcdef";
  static constexpr size_t kShown = 32;
  std::string all = Cmd_Message::describe(command) + noted_;
  const BytesView unread = rest();
  if (unread.empty()) return all;
  all += " |";
  for (uint8_t byte : unread.first(std::min(unread.size(), kShown)))
    all.append(1, ' ').append(1, kDigits[byte >> 4]).append(1, kDigits[byte & 15]);
  if (unread.size() > kShown) all += " ... " + std::to_string(unread.size()) + " bytes";
  return all;
}

}  // namespace server
