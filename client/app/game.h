#pragma once

struct Options;

void chooseServer(const Options& options);  // and the language; what the options leave out stays

// Makes the start scene; everything else follows from its Main.
void startGame(const Options& options);
