#pragma once

// Leaves the world for a shop that has a room of its own. It opens when the server has named the reader; what
// is asked for meanwhile opens in its place.
void enterShop(void (*open)());
