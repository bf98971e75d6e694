/*
 * Encodes two channels with libsndfile into memory and then makes the result repeatable. Memory
 * plays the part of the file: the library writes, seeks and asks for its place through the
 * callbacks. Only after sf_close, which writes the last pages, can fixSerial go from page to page
 * and replace the serial number and the checksum.
 */
#include "content/music/encode.h"

#include <sndfile.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace content {
namespace {

// The library gets a pointer to this object as its user data, so it must live until sf_close.
struct Memory {
  engine::Bytes bytes;
  size_t place = 0;

  static Memory& of(void* self) { return *static_cast<Memory*>(self); }
  static sf_count_t length(void* self) { return sf_count_t(of(self).bytes.size()); }
  static sf_count_t tell(void* self) { return sf_count_t(of(self).place); }
  static sf_count_t seek(sf_count_t to, int from, void* self) {
    if (from == SEEK_CUR) to += tell(self);
    if (from == SEEK_END) to += length(self);
    of(self).place = size_t(std::max<sf_count_t>(to, 0));
    return to;
  }
  static sf_count_t write(const void* from, sf_count_t count, void* self) {
    Memory& memory = of(self);
    // Grows only when the writing passes the end: at place 90 of 100 bytes, 20 more make 110.
    // Otherwise it overwrites.
    memory.bytes.resize(std::max(memory.bytes.size(), memory.place + size_t(count)));
    std::memcpy(memory.bytes.data() + memory.place, from, size_t(count));
    memory.place += size_t(count);
    return count;
  }
  static sf_count_t read(void*, sf_count_t, void*) { return 0; }
};

// The CRC of Ogg takes the highest bit first, starts at zero and inverts nothing at the end, so
// the usual CRC-32 of zip files would not match.
uint32_t pageChecksum(std::span<const uint8_t> page) {
  uint32_t sum = 0;
  for (uint8_t byte : page) {
    sum ^= uint32_t(byte) << 24;
    for (int i = 0; i < 8; ++i) sum = sum & 0x8000'0000 ? sum << 1 ^ 0x04c1'1db7 : sum << 1;
  }
  return sum;
}

void put(uint8_t* at, uint32_t word) {
  for (int i = 0; i < 4; ++i) at[i] = uint8_t(word >> (8 * i));
}

// Every page carries a number that the library draws by chance: the same song would be a new version each
// time. With a fixed one, the pages' checksums are others too.
void fixSerial(engine::Bytes& file) {
  constexpr size_t kSerial = 14, kChecksum = 22, kSegments = 26, kHeader = 27;
  for (size_t at = 0; at + kHeader <= file.size();) {
    uint8_t* page = &file[at];
    const size_t segments = page[kSegments];
    // A page is its header, a table of segment sizes and the segments: two segments of 255 and 10
    // bytes make 27 + 2 + 265 = 294.
    size_t size = kHeader + segments;
    for (size_t i = 0; i < segments; ++i) size += page[kHeader + i];
    if (at + size > file.size()) throw std::runtime_error("a broken sound file was written");
    put(page + kSerial, 1);
    // The checksum is taken with its own field at zero and the new serial already in place.
    put(page + kChecksum, 0);
    put(page + kChecksum, pageChecksum({page, size}));
    at += size;
  }
}

}  // namespace

engine::Bytes encodeOgg(const std::array<Samples, 2>& stereo) {
  SF_VIRTUAL_IO io{Memory::length, Memory::seek, Memory::read, Memory::write, Memory::tell};
  SF_INFO info{};
  info.samplerate = kSampleRate;
  info.channels = 2;
  info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
  Memory memory;
  SNDFILE* file = sf_open_virtual(&io, SFM_WRITE, &info, &memory);
  if (!file) throw std::runtime_error(sf_strerror(nullptr));
  double quality = 0.4;
  // Has to come before the first samples are written.
  sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);

  // In pieces: the encoder takes all it is given onto its stack.
  constexpr size_t kPiece = 4'096;
  Samples piece;
  // Left and right alternate, and the library counts pairs. 10,000 pairs go in as 4096, 4096 and
  // 1808. Both channels must be equally long, as the first one's size rules.
  for (size_t at = 0; at < stereo[0].size(); at += kPiece) {
    piece.clear();
    for (size_t i = at; i < std::min(at + kPiece, stereo[0].size()); ++i)
      piece.insert(piece.end(), {stereo[0][i], stereo[1][i]});
    sf_writef_float(file, piece.data(), sf_count_t(piece.size() / 2));
  }
  sf_close(file);
  fixSerial(memory.bytes);
  return std::move(memory.bytes);
}

}  // namespace content
