/*
 * Declares a checksum that can run on over several pieces, a short version number taken from it,
 * and a readable asset name.
 */
#pragma once
#include <cstdint>
#include <string>

#include "client/data/AssetKind.h"
#include "engine/core/Bytes.h"

namespace content {

uint32_t checksum(engine::BytesView bytes, uint32_t before = 0);
int16_t versionOf(engine::BytesView bytes);  // 0 to 32767

std::string nameOf(AssetKind kind, const std::string& id);  // for people: "part 601"

}  // namespace content
