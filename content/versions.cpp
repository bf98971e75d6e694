/*
 * Derives numbers from the content of assets by zlib's CRC-32, and words for messages from their
 * kind and id.
 */
#include "content/versions.h"

#include <zlib.h>

namespace content {

// Passing the result for one piece as `before` of the next gives the same number as both pieces in
// one go.
uint32_t checksum(engine::BytesView bytes, uint32_t before) {
  return uint32_t(crc32_z(before, bytes.data(), bytes.size()));
}

// The mask keeps the low 15 bits, so the result is not negative: 0x12348001 becomes 1. Different
// contents can share a version.
int16_t versionOf(engine::BytesView bytes) { return int16_t(checksum(bytes) & 0x7fff); }

static const char* nameOf(AssetKind kind) {
  switch (kind) {
    case AssetKind::Lyrics:
      return "lyrics";
    case AssetKind::Part:
      return "part";
    case AssetKind::Song:
      return "song";
    case AssetKind::Scene:
      return "scene";
    case AssetKind::Place:
      return "place";
    case AssetKind::PartIcon:
      return "part icon";
    case AssetKind::HouseIcon:
      return "house icon";
    case AssetKind::HouseModel:
      return "house model";
    case AssetKind::Clip:
      return "clip";
    case AssetKind::ActionIcon:
      return "action icon";
    case AssetKind::Face:
      return "face";
    case AssetKind::Picture:
      return "picture";
    case AssetKind::BeatMap:
      return "beat map";
    case AssetKind::ClanIcon:
      return "clan icon";
  }
  // Reached by a kind without a case above.
  return "asset";
}

std::string nameOf(AssetKind kind, const std::string& id) { return std::string(nameOf(kind)) + " " + id; }

}  // namespace content
