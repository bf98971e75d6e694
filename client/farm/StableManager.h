#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "client/farm/StablePet.h"
#include "engine/core/Singles.h"

// The animals of the home that shows.
class StableManager {
 public:
  static StableManager& gI() { return engine::single<StableManager>(); }

  std::vector<std::unique_ptr<StablePet>> listStablePet;
  std::vector<StablePet*> getListPet(int IDparent) const;
  StablePet* getPet(int IDparent, int ID) const;
  static constexpr int16_t kAll = -1;
  // Whom a message is about: one, or for `kAll` those of the stable that are in this state.
  std::vector<StablePet*> meant(int IDparent, int ID, std::optional<PetLife::State> state = {}) const;

  void update();                                        // each physics step
  void set(int IDparent, int ID, const PetLife& life);  // a new one comes in
  void deletePet(int IDparent, int ID);                 // it was old, which is told; or `kAll`
  void removeStable(int ID);                            // with its animals
  void deleteAll() { listStablePet.clear(); }
};
