#pragma once

// The own character was put where others may have been put at the same moment: one of them steps aside, as at
// the end of a way.
void standAlone();
