/*
 * Gives the engine each layer's name and number from layers.inc.
 */
#include "engine/templates/LayerNames.h"

static const engine::LayerNames names({
#define LAYER(name, number) {#name, number},
#include "client/base/layers.inc"
#undef LAYER
});
