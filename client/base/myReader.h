#pragma once
#include <memory>
#include <stdexcept>
#include <string>

#include "client/base/Bytes.h"
#include "engine/core/math.h"

// A record that is shorter than what it should hold, or that gives a length below 0.
struct BadRecord : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Reads the big-endian records of the server, of the stored settings and of the cached tables, from the
// front. Nothing is copied on the way in, and what it hands out is bounded by what is there.
class myReader {
 public:
  myReader() = default;
  explicit myReader(Bytes&& data);                    // copies of the reader share the bytes
  explicit myReader(BytesView data) : data_(data) {}  // the caller keeps the bytes

  uint8_t ReadByte() { return number<uint8_t>(); }
  int8_t ReadSByte() { return int8_t(number<uint8_t>()); }
  bool ReadBool() { return number<uint8_t>() != 0; }
  int16_t ReadShort() { return int16_t(number<uint16_t>()); }
  uint16_t ReadUShort() { return number<uint16_t>(); }
  int32_t ReadInt() { return int32_t(number<uint32_t>()); }
  int64_t ReadLong() { return int64_t(number<uint64_t>()); }

  int8_t readSByte() { return ReadSByte(); }
  int16_t readShort() { return ReadShort(); }
  int32_t readInt() { return ReadInt(); }
  int64_t readLong() { return ReadLong(); }

  engine::Vec2 ReadShort2();
  engine::Vec3 ReadShort3();
  engine::Vec3 ReadInt3();

  // A text or block that is cut short ends with the data.
  std::string ReadUTF();
  Bytes ReadBytes(int64_t count);
  BytesView ReadView(int64_t count);  // the same without a copy: valid as long as the bytes are
  size_t read(std::span<uint8_t> buffer);

  size_t available() const { return data_.size() - position_; }
  size_t Available() const { return available(); }
  BytesView getData() const { return data_; }  // all of it, also what was read
  void Close() {}

 private:
  template <class Number>
  Number number() {
    if (available() < sizeof(Number)) failShort(sizeof(Number));
    Number value = 0;
    for (size_t i = 0; i < sizeof(Number); ++i) value = Number(uint64_t(value) << 8 | data_[position_ + i]);
    position_ += sizeof(Number);
    return value;
  }
  [[noreturn]] void failShort(size_t wanted) const;

  std::shared_ptr<const Bytes> owned_;
  BytesView data_;
  size_t position_ = 0;
};
