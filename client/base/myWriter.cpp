/*
 * Writes positions and texts in the layout that myReader takes apart.
 */
#include "client/base/myWriter.h"

#include <cmath>
#include <limits>

#include "engine/core/utf8.h"

namespace {

// Converting a float that does not fit an int is undefined, so those are caught first. The limit
// is 2^31 because a float cannot hold the largest int itself.
int whole(float value) {
  constexpr float kLimit = 2147483648.f;
  if (std::isnan(value)) return 0;
  if (value >= kLimit) return std::numeric_limits<int>::max();
  return value <= -kLimit ? std::numeric_limits<int>::min() : int(value);
}

}  // namespace

void myWriter::writeShort2(engine::Vec2 position) {
  writeShort(whole(position.x));
  writeShort(whole(position.y));
}

void myWriter::writeShort3(engine::Vec3 position) {
  writeShort2({position.x, position.y});
  writeShort(whole(position.z));
}

void myWriter::writeInt3(engine::Vec3 position) {
  for (int axis = 0; axis < 3; ++axis) writeInt(whole(position[axis]));
}

void myWriter::writeUTF(std::string_view text) {
  // The length goes out as a signed short, and a larger one would read back as negative.
  text = engine::firstBytes(text, std::numeric_limits<int16_t>::max());
  writeShort(int(text.size()));
  write({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}
