#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <string>

namespace content {

// In the order of the columns of all tables of texts.
enum class Language : uint8_t { Vietnamese, English, Indonesian, Portuguese, Spanish };
inline constexpr size_t kLanguages = 5;
using Texts = std::array<std::string, kLanguages>;  // the same in each

}  // namespace content
