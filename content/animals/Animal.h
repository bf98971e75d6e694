#pragma once
#include "engine/modelling/Clay.h"
#include "engine/modelling/Sculptor.h"
#include "engine/resources/Model.h"

namespace content {

// What an animal looks like. It stands at the origin and looks along +z; sizes are units, of which a person
// has 30.
struct Animal {
  enum Ears { NoEars, Floppy, Pointed, Long, Round };
  enum Tail { NoTail, Thin, Bushy, Stub };

  engine::Color fur{1}, belly{1}, accent{1};  // accent: ears' inside, beak, paws
  engine::Color legs{0};                      // like the fur, unless it is set
  engine::Vec3 body{3, 3, 4.6f};              // half its size
  float leg = 3.4f, legWidth = 1.1f;
  float head = 3.3f, headHigh = 3.6f;  // its size, and how far above the body's middle
  float snout = 1;                     // how far it stands out
  Ears ears = Floppy;
  Tail tail = Thin;
  bool hasTwoLegs = false;  // then it has wings, and a beak
  // More of the head or the back: horns, a comb, a mane.
  void (*more)(engine::Sculptor& on, const Animal& animal) = nullptr;

  float middle() const { return leg + body.y * 0.8f; }  // how high the body's middle is
  engine::Vec3 headPlace() const { return {0, middle() + headHigh, hasTwoLegs ? 0.6f : body.z * 0.95f}; }
};

// Its skeleton has root/body, and below that head, tail and legs.
std::vector<engine::Sculptor::Bone> bonesOf(const Animal& animal);
engine::MeshPtr meshOf(const Animal& animal, float size = 1);

// "idle", "walk", "hungry" and "harvest".
std::vector<engine::ClipPtr> movesOf(const Animal& animal);
// What any of them can do: "pet_sit", "pet_spin", "pet_beg", "pet_nod". They only turn bones.
std::vector<engine::ClipPtr> tricks();

// The skeleton with clips, and the meshes by their names.
engine::Model modelOf(const Animal& animal,
                      const std::vector<std::pair<std::string, engine::MeshPtr>>& meshes,
                      std::vector<engine::ClipPtr> clips);

}  // namespace content
