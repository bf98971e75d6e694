/*
 * Turns each line of layers.inc into a named layer number.
 */
#pragma once

namespace layers {

enum : int {
#define LAYER(name, number) name = number,
#include "client/base/layers.inc"
#undef LAYER
};

}  // namespace layers
