#pragma once
#include <cstdint>
#include <span>
#include <vector>

using Bytes = std::vector<uint8_t>;
using BytesView = std::span<const uint8_t>;
