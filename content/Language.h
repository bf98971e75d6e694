#pragma once
#include <cstddef>
#include <cstdint>

namespace content {

// In the order of the columns of all tables of texts.
enum class Language : uint8_t { Vietnamese, English, Indonesian, Portuguese, Spanish };
inline constexpr size_t kLanguages = 5;

}  // namespace content
