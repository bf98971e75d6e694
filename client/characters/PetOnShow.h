#pragma once
#include <cstdint>
#include <optional>
#include <string>

class myReader;

// Somebody's pet, as the server tells it with what else a screen shows of its owner.
struct PetOnShow {
  int16_t IDpet = 0, IDinfo = 0;
  std::string name = {};
  int16_t IDtexture = 0, IDParticle = 0;  // 0: as in the catalogue
  float size = 0;                         // 0: as it was made
  int16_t standAction = 1;
  int32_t owner = 0;  // whose it is out there, where it may do the same; 0: nobody's

  static std::optional<PetOnShow> read(myReader& in);  // none: there is no pet
};
