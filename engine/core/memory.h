#pragma once

namespace engine {

// Where the processor draws, each picture takes and frees buffers: they stay with the program from now on.
void keepMemory();
// What is free goes back to the system. It takes some milliseconds.
void returnMemory();

}  // namespace engine
