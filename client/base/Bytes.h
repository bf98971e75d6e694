#pragma once
#include "engine/core/Bytes.h"

using engine::Bytes;
using engine::BytesView;
