#pragma once
#include <cstdint>

// What a downloadable file is; the numbers are those of the wire.
enum class AssetKind : int8_t {
  Lyrics = -15,
  Part = 1,  // all that can be worn
  Song = 2,
  Scene = 3,  // effects, pets, places and dance floors of the server
  PartIcon = 5,
  HouseIcon = 9,
  HouseModel = 10,  // houses, furniture, crops, animals, vehicles
  Clip = 11,        // its id is a name
  ActionIcon = 12,
  Face = 13,
  Picture = 14,  // any small picture that is none of the others
  BeatMap = 17,
  ClanIcon = 21,
  Place = 29,  // built in, without versions
};
