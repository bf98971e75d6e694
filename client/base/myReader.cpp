/*
 * Takes the compound values of a record apart. Texts and blocks all go through ReadView, which
 * moves the position and cuts at the end of the data, while single numbers throw when bytes are
 * missing.
 */
#include "client/base/myReader.h"

#include <algorithm>

#include "engine/core/utf8.h"

myReader::myReader(Bytes&& data) : owned_(std::make_shared<const Bytes>(std::move(data))), data_(*owned_) {}

engine::Vec2 myReader::ReadShort2() {
  const float x = ReadShort();
  return {x, ReadShort()};
}

engine::Vec3 myReader::ReadShort3() {
  const engine::Vec2 xy = ReadShort2();
  return {xy, ReadShort()};
}

engine::Vec3 myReader::ReadInt3() {
  // A float holds whole numbers exactly only up to 16,777,216; larger ones are rounded.
  const float x = float(ReadInt()), y = float(ReadInt());
  return {x, y, float(ReadInt())};
}

std::string myReader::ReadUTF() {
  // The length is signed: two bytes of 0xFF give -1, and ReadView throws.
  const BytesView bytes = ReadView(ReadShort());
  return engine::repaired({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

Bytes myReader::ReadBytes(int64_t count) {
  const BytesView bytes = ReadView(count);
  return {bytes.begin(), bytes.end()};
}

BytesView myReader::ReadView(int64_t count) {
  if (count < 0)
    throw BadRecord("length " + std::to_string(count) + " before byte " + std::to_string(position_));
  // With 4 bytes left, a count of 10 gives those 4. The next number read then throws.
  const BytesView bytes = data_.subspan(position_, std::min(size_t(count), available()));
  position_ += bytes.size();
  return bytes;
}

size_t myReader::read(std::span<uint8_t> buffer) {
  const BytesView bytes = ReadView(int64_t(buffer.size()));
  std::copy(bytes.begin(), bytes.end(), buffer.begin());
  return bytes.size();
}

void myReader::failShort(size_t wanted) const {
  throw BadRecord("the record ends: " + std::to_string(wanted) + " bytes wanted at byte " +
                  std::to_string(position_) + " of " + std::to_string(data_.size()));
}
