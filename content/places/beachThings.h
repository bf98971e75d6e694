#pragma once
#include "content/places/Grounds.h"

// What stands at the beach, and what people have left there.
namespace content::beach {

inline const engine::Color kSand{1, 0.91f, 0.72f, 1}, kWetSand{0.9f, 0.79f, 0.6f, 1};

void coast(Grounds& beach);  // all that lies around it
float promenade(float x);    // so far behind its middle one walks along the coast

engine::MeshPtr palm();
engine::MeshPtr lounger(engine::Color color);
engine::MeshPtr surfboards();
engine::MeshPtr dune();  // grass in the sand
engine::MeshPtr juiceBar();
engine::MeshPtr cabin(engine::Color color);
engine::MeshPtr lifeguard();  // from where somebody looks after all who swim

engine::MeshPtr lighthouse();
void danceFloor(Grounds& beach, engine::Vec2 at);  // in the water
void campfire(Grounds& beach, engine::Vec2 at);
void castle(Grounds& beach, engine::Vec2 at);  // of sand, with a moat
void guitar(Grounds& beach, engine::Vec2 at);  // beside a log to sit on
void towel(Grounds& beach, engine::Vec2 at, float yaw, engine::Color color);
void ball(Grounds& beach, engine::Vec2 at, engine::Color color);
void footprints(Grounds& beach, engine::Vec2 from, engine::Vec2 to);
void gull(Grounds& beach, engine::Vec2 at, float yaw);
void crab(Grounds& beach, engine::Vec2 at);
void starfish(Grounds& beach, engine::Vec2 at, engine::Color color);
void shells(Grounds& beach, engine::Vec2 at);

}  // namespace content::beach
