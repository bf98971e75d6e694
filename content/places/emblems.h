#pragma once
#include <cstdint>

#include "engine/resources/Mesh.h"

namespace content {

// Small pictures in soft relief, for signs: what one comes to there.
enum class Emblem : uint8_t {
  None,
  Tree,
  Shops,
  Parasol,
  Music,
  Rings,
  Paw,
  House,
  Houses,
  Car,
  Shirt,
  Bottle,
  Cup,
  Lantern,
  Flag,
  Trophy,
  Bus,
  Map,
  Globe,
  Doll,
  Sofa,
  Moon,
  Bear,
  Bath,
  Key,
  Star
};

// Within 1 of its middle, for whoever looks from +z. It shines a little by night.
engine::MeshPtr relief(Emblem emblem);
engine::MeshPtr roundSign(Emblem emblem, engine::Color rim);  // the same on a plate that fills all of that

}  // namespace content
