#pragma once
#include <vector>

#include "engine/core/math.h"
#include "engine/resources/Texture.h"

// The coverings of a house's rooms: x is that of the walls, y that of the floor. 0 or less leaves them as
// they are in the map, which has a child for each room below "tuongObj" and "sanObj", called by its number
// from 1.

// False: a covering has yet to be loaded, so ask again.
bool setDataMapHouse(const std::vector<engine::Vec2>& infoHouse);
// One room, counted from 0. True only when both its walls and its floor were covered.
bool setDataRoomMapHouse(int room, engine::Vec2 infoH);

// One look of a room; 0 gives back the one that the map came with. False: it is not there.
bool coverWalls(int room, int covering);
bool coverFloor(int room, int covering);

engine::TexturePtr loadTextureHouse(int IDImg);  // none until it has been loaded
