/*
 * Passes calls on to myReader and myWriter. The output stream is a writer, with all its methods;
 * the input stream only holds a reader, so just the calls listed here can be reached.
 */
#pragma once
#include "client/base/myReader.h"
#include "client/base/myWriter.h"

// The same two streams under the names that the readers of tables use.

class DataOutputStream : public myWriter {
 public:
  // A reference, not a copy: it must not outlive the stream.
  const Bytes& toByteArray() const { return getData(); }
};

class DataInputStream {
 public:
  // Takes the buffer over; the caller gives up its contents.
  explicit DataInputStream(Bytes&& data) : reader_(std::move(data)) {}
  explicit DataInputStream(BytesView data) : reader_(data) {}

  // Signed: a byte of 255 comes back as -1.
  int8_t readByte() { return reader_.ReadSByte(); }
  int16_t readShort() { return reader_.ReadShort(); }
  int32_t readInt() { return reader_.ReadInt(); }
  bool readBoolean() { return reader_.ReadBool(); }
  std::string readUTF() { return reader_.ReadUTF(); }
  size_t read(std::span<uint8_t> buffer) { return reader_.read(buffer); }
  size_t readFully(std::span<uint8_t> buffer) { return reader_.read(buffer); }
  size_t available() const { return reader_.available(); }
  // Neither spelling does anything, and the stream stays readable afterwards.
  void close() {}
  void Close() {}

 private:
  myReader reader_;
};

struct ArrayCast {
  static BytesView cast(BytesView bytes) { return bytes; }
};
