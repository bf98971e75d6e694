/*
 * Views text as bytes and bytes as text without copying, so a view is valid only as long as the
 * storage behind it.
 */
#pragma once
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace engine {

using Bytes = std::vector<uint8_t>;
using BytesView = std::span<const uint8_t>;  // borrowed, for reading

inline BytesView bytesOf(std::string_view text) {
  return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}
inline std::string_view textOf(BytesView bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

}  // namespace engine
