#pragma once

namespace engine {

// Blurs all that has been drawn into the target in use, which is as large as the window: what comes
// afterwards lies sharp in front of it.
void putOutOfFocus();

}  // namespace engine
