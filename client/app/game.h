#pragma once

struct Options;

// Makes the start scene; everything else follows from its Main.
void startGame(const Options& options);
