/*
 * Reads the container of a binary glTF model and turns its accessors into plain arrays. The
 * constructor splits the bytes into the JSON text, which is parsed at once, and the binary chunk,
 * which stays a view into the caller's bytes, so these must outlive the object. A request for
 * numbers or indices goes from the accessor to its buffer view through range(), which proves that
 * the elements fit, before a loop decodes them. Sizes are compared by subtraction or division,
 * since sums and products of numbers from the file could wrap around.
 */
#include "engine/resources/GlbFile.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <stdexcept>
#include <utility>

namespace engine {

using Json = nlohmann::json;

static constexpr size_t kLongestText = 32 << 20;  // more than any honest model needs

static uint32_t wordAt(BytesView bytes, size_t place) {
  uint32_t word;
  // The first test keeps the subtraction from wrapping: with 10 bytes and place 12, 10 - 12 would
  // be a huge size_t.
  if (place > bytes.size() || bytes.size() - place < sizeof word)
    throw std::runtime_error("the .glb is cut short");
  std::memcpy(&word, bytes.data() + place, sizeof word);  // little-endian, like the machines this runs on
  return word;
}

GlbFile::GlbFile(BytesView bytes) {
  constexpr uint32_t kMagic = 0x46546C67, kText = 0x4E4F534A, kBinary = 0x004E4942;
  if (wordAt(bytes, 0) != kMagic || wordAt(bytes, 4) != 2) throw std::runtime_error("no .glb of version 2");
  BytesView text;
  // Chunks follow a header of 12 bytes, whose third word, the total length, is not consulted. A
  // chunk at 12 with length 100 has its content at 20 to 119, and the next one begins at 120.
  for (size_t place = 12; place < bytes.size();) {
    size_t length = wordAt(bytes, place);
    uint32_t kind = wordAt(bytes, place + 4);
    place += 8;
    if (length > bytes.size() - place) throw std::runtime_error("the .glb is cut short");
    BytesView chunk = bytes.subspan(place, length);
    // Chunks of other kinds are passed over. Without a text chunk the view stays empty, and
    // parsing it throws.
    if (kind == kText) text = chunk;
    if (kind == kBinary) binary_ = chunk;
    place += length;
  }
  if (text.size() > kLongestText) throw std::runtime_error("the .glb describes too much");
  json = Json::parse(text.begin(), text.end());
}

size_t wholeNumber(const Json& object, const char* name, std::optional<size_t> otherwise) {
  // A fallback stands in for a missing entry but not for a wrong one: -1 or 2.5 throws even where
  // 0 would be the default.
  auto found = object.find(name);
  if (found == object.end() && otherwise) return *otherwise;
  if (found == object.end() || !found->is_number_unsigned())
    throw std::runtime_error(std::string("the model lacks a number: ") + name);
  return found->get<size_t>();
}

const Json& GlbFile::list(const char* name) const {
  static const Json none = Json::array();
  auto found = json.find(name);
  return found == json.end() ? none : *found;
}

const Json& GlbFile::entry(const char* name, size_t index) const { return list(name).at(index); }

BytesView GlbFile::view(size_t index) const {
  auto& view = entry("bufferViews", index);
  size_t offset = wholeNumber(view, "byteOffset", 0), length = wholeNumber(view, "byteLength");
  if (wholeNumber(view, "buffer") != 0 || entry("buffers", 0).contains("uri"))
    throw std::runtime_error("the model's bytes lie outside of its .glb");
  if (offset > binary_.size() || length > binary_.size() - offset)
    throw std::runtime_error("a buffer view ends past its buffer");
  return binary_.subspan(offset, length);
}

GlbFile::Range GlbFile::range(const Json& of, size_t elementSize, size_t count) const {
  size_t index = wholeNumber(of, "bufferView");
  BytesView bytes = view(index);
  size_t offset = wholeNumber(of, "byteOffset", 0);
  size_t stride = wholeNumber(entry("bufferViews", index), "byteStride", elementSize);
  if (stride < elementSize || stride > 255 + elementSize || offset > bytes.size())
    throw std::runtime_error("an accessor lies past its buffer");
  bytes = bytes.subspan(offset);
  // The last element needs its own size but no full stride: 3 elements of 12 bytes at stride 16
  // take 12 + 2 * 16 = 44 bytes. With 43, (43 - 12) / 16 is 1, less than 2, and this throws.
  if (count && (bytes.size() < elementSize || (bytes.size() - elementSize) / stride < count - 1))
    throw std::runtime_error("an accessor ends past its buffer");
  return {bytes, stride};
}

static size_t sizeOf(size_t componentType) {
  switch (componentType) {
    case 5120:
    case 5121:
      return 1;
    case 5122:
    case 5123:
      return 2;
    case 5125:
    case 5126:
      return 4;
  }
  throw std::runtime_error("an accessor of an unknown kind");
}

template <class V>
static V take(const uint8_t* from) {
  V value;
  // Copied, because the place may not be aligned for V.
  std::memcpy(&value, from, sizeof value);
  return value;
}

static float component(const uint8_t* from, size_t type, bool fraction) {
  switch (type) {
    case 5120:
      // Signed types reach one further below zero than above: -127 gives -1, and -128 would give
      // -1.008 without the clamp.
      return fraction ? std::max(float(take<int8_t>(from)) / 127, -1.f) : float(take<int8_t>(from));
    case 5121:
      return float(*from) / (fraction ? 255.f : 1.f);
    case 5122:
      return fraction ? std::max(float(take<int16_t>(from)) / 32767, -1.f) : float(take<int16_t>(from));
    case 5123:
      return float(take<uint16_t>(from)) / (fraction ? 65535.f : 1.f);
    case 5125:
      return float(take<uint32_t>(from));
    default:
      return take<float>(from);
  }
}

static uint32_t indexAt(const uint8_t* from, size_t size) {
  return size == 1 ? *from : size == 2 ? take<uint16_t>(from) : take<uint32_t>(from);
}

static size_t widthOf(const std::string& type) {
  for (auto& [name, width] : {std::pair("SCALAR", 1), {"VEC2", 2}, {"VEC3", 3}, {"VEC4", 4}, {"MAT4", 16}})
    if (type == name) return size_t(width);
  throw std::runtime_error("an accessor of an unknown type");
}

GlbFile::Numbers GlbFile::numbers(size_t index, size_t width) {
  auto& accessor = entry("accessors", index);
  size_t count = wholeNumber(accessor, "count"), type = wholeNumber(accessor, "componentType");
  bool fraction = accessor.value("normalized", false);
  if (widthOf(accessor.at("type").get<std::string>()) != width)
    throw std::runtime_error("an accessor of the wrong type");
  // Counted before the resize: an accessor without a buffer view may claim a huge count with no
  // bytes behind it.
  Budget::spend(count, width * sizeof(float));

  Numbers numbers{{}, width};
  if (accessor.contains("bufferView")) {
    size_t size = sizeOf(type);
    Range range = this->range(accessor, size * width, count);
    numbers.values.resize(count * width);
    for (size_t i = 0; i < count; ++i)
      for (size_t part = 0; part < width; ++part)
        numbers.values[i * width + part] =
            component(range.bytes.data() + i * range.stride + part * size, type, fraction);
  } else {
    // glTF has such an accessor start as zeros, to be filled in by the sparse part if there is
    // one.
    numbers.values.resize(count * width);
  }
  if (accessor.contains("sparse")) replaceSparse(accessor, numbers);
  if (!std::ranges::all_of(numbers.values, [](float each) { return std::isfinite(each); }))
    throw std::runtime_error("the model holds what is no number");
  return numbers;
}

// Some elements differ from the rest and are listed apart.
void GlbFile::replaceSparse(const Json& accessor, Numbers& numbers) {
  auto& sparse = accessor.at("sparse");
  size_t count = wholeNumber(sparse, "count"), type = wholeNumber(accessor, "componentType");
  size_t size = sizeOf(type), indexSize = sizeOf(wholeNumber(sparse.at("indices"), "componentType"));
  Range places = range(sparse.at("indices"), indexSize, count);
  Range values = range(sparse.at("values"), size * numbers.width, count);
  for (size_t i = 0; i < count; ++i) {
    size_t place = indexAt(places.bytes.data() + i * places.stride, indexSize);
    // The place comes from the file and is about to be written to, so it is held against the
    // element count.
    if (place >= numbers.count()) throw std::runtime_error("an accessor replaces what it does not have");
    for (size_t part = 0; part < numbers.width; ++part)
      numbers.values[place * numbers.width + part] = component(
          values.bytes.data() + i * values.stride + part * size, type, accessor.value("normalized", false));
  }
}

std::vector<uint32_t> GlbFile::indices(size_t index) {
  auto& accessor = entry("accessors", index);
  size_t count = wholeNumber(accessor, "count"), type = wholeNumber(accessor, "componentType");
  // Just the unsigned kinds; a float would otherwise be taken for an index by its bits.
  if (type != 5121 && type != 5123 && type != 5125) throw std::runtime_error("indices of an unknown kind");
  spend(count);
  size_t size = sizeOf(type);
  Range range = this->range(accessor, size, count);
  std::vector<uint32_t> all(count);
  for (size_t i = 0; i < count; ++i) all[i] = indexAt(range.bytes.data() + i * range.stride, size);
  return all;
}

}  // namespace engine
