#pragma once
#include "engine/core/Bytes.h"

namespace engine {

// Raw Deflate: without the header of a zlib or gzip file.
Bytes deflated(BytesView bytes);
Bytes inflated(BytesView packed, size_t most);  // throws when it is damaged, or would be more than that

}  // namespace engine
