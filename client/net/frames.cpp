/*
 * Writes and reads frames and applies the key stream to them. A FrameReader alternates between
 * wanted(), the space for the next bytes, and received(), which applies the key there, finishes
 * header or payload and gives a complete frame. The key's position runs on across calls, so bytes
 * must pass exactly once and in order.
 */
#include "client/net/frames.h"

#include <algorithm>

#include "client/base/myWriter.h"

// Shorter runs cost more than the bytes themselves.
static constexpr size_t kRun = 4096;
static constexpr size_t kFirstRoom = 4096;  // for a payload

KeyStream::KeyStream(BytesView sentKey) {
  if (sentKey.empty()) throw BadRecord("a key of 0 bytes");
  Bytes key(sentKey.begin(), sentKey.end());
  // Each byte is combined with the result before it: 1, 2, 3 becomes 1, 3, 0.
  for (size_t i = 1; i < key.size(); ++i) key[i] ^= key[i - 1];
  while (key_.size() < kRun) key_.insert(key_.end(), key.begin(), key.end());
}

void KeyStream::apply(std::span<uint8_t> bytes) {
  if (key_.empty()) return;
  while (!bytes.empty()) {
    // A run ends where the repeated key does; the next starts at its beginning.
    const size_t run = std::min(bytes.size(), key_.size() - position_);
    uint8_t* to = bytes.data();
    const uint8_t* key = key_.data() + position_;
    for (size_t i = 0; i < run; ++i) to[i] ^= key[i];
    bytes = bytes.subspan(run);
    position_ = (position_ + run) % key_.size();
  }
}

void appendFrame(Bytes& batch, int8_t command, BytesView payload) {
  myWriter header;
  header.writeByte(command);
  header.writeInt(int32_t(payload.size()));
  batch.insert(batch.end(), header.getData().begin(), header.getData().end());
  batch.insert(batch.end(), payload.begin(), payload.end());
}

std::span<uint8_t> FrameReader::wanted() {
  if (headerDone_) return std::span(frame_.payload).subspan(filled_);
  return std::span(header_).subspan(filled_);
}

std::optional<Frame> FrameReader::received(size_t count) {
  // Must come before filled_ moves, while wanted() still points at the new bytes.
  key_.apply(wanted().first(count));
  filled_ += count;
  if (!headerDone_) {
    if (filled_ < kFrameHeader) return {};
    myReader header{BytesView(header_)};
    frame_.command = header.ReadSByte();
    const int32_t length = header.ReadInt();
    if (length < 0 || size_t(length) > limit_)
      throw BadRecord("a frame of " + std::to_string(length) + " bytes, command " +
                      std::to_string(frame_.command));
    length_ = size_t(length);
    headerDone_ = true;
    filled_ = 0;
  }
  // Room grows only once it is full: for 10000 bytes it is 4096, then 8192, then 10000. A length
  // of 0 completes the frame right here.
  if (filled_ == frame_.payload.size())
    frame_.payload.resize(std::min(length_, std::max(kFirstRoom, 2 * filled_)));
  if (filled_ < length_) return {};
  headerDone_ = false;
  filled_ = 0;
  // Leaves an empty frame behind, so the next payload starts without room.
  return std::exchange(frame_, {});
}
