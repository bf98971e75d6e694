#pragma once

namespace engine {

// Mixes the jagged edges of what was drawn into the target in use, in this part of it, along their own way.
// For where the processor draws: the driver takes ten times as long for the same as all processors do here.
void smoothEdges(int left, int bottom, int width, int height);

}  // namespace engine
