#pragma once

// The server and the threads of the connections live in real time. From here on each frame waits until all
// that was sent before it has been heard and what came back is here, so that no time of the client runs out
// because the machine is busy, and frames need no pause. A ping comes back behind everything before it.
void keepInStep();
void leaveServerAsleep(bool isAsleep);  // nobody waits for it
void leaveDownloadsDead();              // nor for these lines, until there are new ones

// Without that, a client can live through half a minute before an answer is here, and would take its lines
// for dead. From here on a frame lasts as long as a real one while an answer is awaited.
void keepLines();
