#pragma once

// A tap has done what it was for: none of what looks at the canvas's pointer later in this frame sees it.
void endTap();
