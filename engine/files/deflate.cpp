/*
 * Packs and unpacks whole buffers in memory with zlib. `deflated` reserves the largest size the
 * result can have and packs in one call; `inflated` grows its result until the stream ends or the
 * limit is passed.
 */
#include "engine/files/deflate.h"

#include <zlib.h>

#include <algorithm>
#include <stdexcept>

namespace engine {

// The minus sign asks zlib for raw data, which carries no checksum either.
static constexpr int kRaw = -MAX_WBITS;

Bytes deflated(BytesView bytes) {
  constexpr int kMemory = 8;  // as usual
  z_stream stream{};
  if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, kRaw, kMemory, Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::bad_alloc();
  Bytes packed(deflateBound(&stream, bytes.size()));
  stream.next_in = const_cast<uint8_t*>(bytes.data());
  stream.avail_in = uInt(bytes.size());
  stream.next_out = packed.data();
  stream.avail_out = uInt(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

Bytes inflated(BytesView packed, size_t most) {
  z_stream stream{};
  if (inflateInit2(&stream, kRaw) != Z_OK) throw std::bad_alloc();
  stream.next_in = const_cast<uint8_t*>(packed.data());
  stream.avail_in = uInt(packed.size());
  Bytes bytes;
  int state = Z_OK;
  // In portions: what a few bytes promise is not there yet.
  while (state == Z_OK && bytes.size() <= most) {
    constexpr size_t kPortion = 1 << 18;
    const size_t before = bytes.size();
    bytes.resize(before + kPortion);
    stream.next_out = bytes.data() + before;
    stream.avail_out = kPortion;
    // Input that is cut short ends the loop as well: without progress zlib returns Z_BUF_ERROR.
    state = inflate(&stream, Z_NO_FLUSH);
    bytes.resize(before + kPortion - stream.avail_out);
  }
  inflateEnd(&stream);
  // Checked before the state, which is still Z_OK when the limit stopped the loop. The result may
  // pass `most` by up to one portion before this throws.
  if (bytes.size() > most) throw std::runtime_error("it unpacks to more than it may");
  if (state != Z_STREAM_END) throw std::runtime_error("it doesn't unpack");
  return bytes;
}

}  // namespace engine
