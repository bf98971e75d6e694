#pragma once
#include <string_view>
#include <utility>

#include "client/base/Bytes.h"
#include "engine/core/math.h"

// Builds a big-endian record, the counterpart of myReader. Numbers that are too wide lose their high bits.
class myWriter {
 public:
  void writeByte(int value) { data_.push_back(uint8_t(value)); }
  void writeBoolean(bool value) { writeByte(value); }
  void writeShort(int value) { number(uint16_t(value)); }
  void writeInt(int32_t value) { number(uint32_t(value)); }

  void Write(int value) { writeByte(value); }
  void WriteBool(bool value) { writeByte(value); }
  void WriteShort(int value) { writeShort(value); }
  void WriteInt(int32_t value) { writeInt(value); }

  // Positions are sent as whole numbers, cut towards zero.
  void writeShort2(engine::Vec2 position);
  void writeShort3(engine::Vec3 position);
  void writeInt3(engine::Vec3 position);

  // A text of more than 32,767 bytes is cut at a character.
  void writeUTF(std::string_view text);
  void writeUTF(const char* text) { writeUTF(std::string_view(text ? text : "null")); }
  // The bytes alone, without their length.
  void write(BytesView bytes) { data_.insert(data_.end(), bytes.begin(), bytes.end()); }
  void writeUnsignedByte(BytesView bytes) { write(bytes); }

  const Bytes& getData() const { return data_; }
  Bytes takeData() { return std::exchange(data_, {}); }
  void Flush() {}
  void close() { data_ = {}; }

 private:
  template <class Number>
  void number(Number value) {
    for (int shift = 8 * (int(sizeof(Number)) - 1); shift >= 0; shift -= 8) writeByte(int(value >> shift));
  }

  Bytes data_;
};
