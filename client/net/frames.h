#pragma once
#include <optional>
#include <span>

#include "client/base/myReader.h"

// How messages travel, both ways: a command byte, the payload's length in 4 bytes, the payload. Once the
// server has sent a key, every byte is combined with the next one of the key's stream; each direction has its
// own.

class KeyStream {
 public:
  KeyStream() = default;  // changes nothing
  // From the key as it is sent; throws when it is empty.
  explicit KeyStream(BytesView sentKey);
  void apply(std::span<uint8_t> bytes);

 private:
  Bytes key_;  // repeated, so that it is applied in long runs
  size_t position_ = 0;
};

inline constexpr size_t kFrameHeader = 5;

struct Frame {
  int8_t command = 0;
  Bytes payload;
};

void appendFrame(Bytes& batch, int8_t command, BytesView payload);

// Puts frames together, however the stream is cut: the next bytes are to be read into `wanted()`, then told
// to `received()`, which gives the frame that they complete. Throws on a length below 0 or above the limit.
// A length alone takes no memory: there is room for what has come, and for some more.
class FrameReader {
 public:
  explicit FrameReader(size_t limit) : limit_(limit) {}
  void useKey(KeyStream key) { key_ = std::move(key); }
  void setLimit(size_t limit) { limit_ = limit; }

  std::span<uint8_t> wanted();  // never empty
  std::optional<Frame> received(size_t count);

  // Of the frame that is coming in; none between frames
  bool begun() const { return filled_ > 0 || headerDone_; }
  bool inPayload() const { return headerDone_; }
  const Frame& partial() const { return frame_; }
  size_t payloadLength() const { return headerDone_ ? length_ : 0; }  // as the header says it
  size_t payloadReceived() const { return headerDone_ ? filled_ : 0; }

 private:
  size_t limit_;
  KeyStream key_;
  uint8_t header_[kFrameHeader] = {};
  bool headerDone_ = false;
  size_t filled_ = 0;  // of the header, then of the payload
  size_t length_ = 0;
  Frame frame_;
};
