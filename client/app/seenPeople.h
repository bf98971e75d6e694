#pragma once
#include <string>

// What this client shows of everybody on the map: a line for each, in the order of their names, which reads
// the same wherever all see the same.
//
//   name=Lan x=285 z=-30 on=seat_3/0 action=9 motion=0 wears=31,413 pets=2
//
// Only x and z may differ a little. Who sits or hangs on something says so by `on`.
std::string seenPeople();
