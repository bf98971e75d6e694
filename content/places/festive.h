#pragma once
#include "engine/modelling/Sculptor.h"

// For parties and stages, and for pictures of them.
namespace content::details {

// Its knot lies opposite `top`, and its gleam towards `gleam`. `size` is half its width, and `around` how
// many sides it has.
void balloon(engine::Sculptor& it, engine::Vec3 at, float size, engine::Color color, engine::Vec3 gleam,
             engine::Vec3 top = engine::kUp, int around = 18);
engine::MeshPtr loudspeaker(engine::Color cabinet);  // 40 high; it looks along +z

}  // namespace content::details
