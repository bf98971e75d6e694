#pragma once
#include <functional>

#include "content/races/sweep.h"
#include "engine/modelling/Sculptor.h"

namespace content {
class Track;
}

// What stands beside tracks. It is passed at high speed and seen from afar, so it has few triangles. Fronts
// look along +z.
namespace content::scenery {

engine::MeshPtr startArch(float half);  // over a road so wide, for who comes along +x
engine::MeshPtr arrow(engine::Color color, bool pointsLeft, bool shines);  // on a board
engine::MeshPtr parting(engine::Color color);                              // to both sides
// Full of people, but for free seats. `front` is how round the heads of the first row are. Those
// behind it are less so. Others come for another `crowd`.
engine::MeshPtr tiers(int seats, engine::Color color, int rows,
                      const std::function<bool(int row, int seat)>& isFree = {}, int front = 7,
                      int crowd = 0);
// The same, below a roof.
engine::MeshPtr stand(int seats, engine::Color roof, int rows = 5, float high = 140,
                      const std::function<bool(int row, int seat)>& isFree = {}, int front = 7);
engine::MeshPtr flag(engine::Color color);
// Only where one stands still does one see single leaves.
engine::MeshPtr tree(engine::Color leaves, engine::Color trunk = {0.6f, 0.44f, 0.34f, 1},
                     int leavesOfEach = 0);
engine::MeshPtr pine(engine::Color leaves);
engine::MeshPtr palm(int round = 1);  // with so many times as many sides
engine::MeshPtr bush(engine::Color leaves);
engine::MeshPtr rock(engine::Color stone);
engine::MeshPtr house(engine::Color wall, engine::Color roof, float wide, float high);
// With its ridge along x, and the ends of the wall below it; `foot` is the height of its eaves. Each row of
// tiles gets darker upwards, below the next one.
void addRoof(engine::Sculptor& it, float foot, engine::Vec3 half, engine::Color roof, engine::Color wall,
             int rows = 1);
engine::MeshPtr mountain(engine::Color foot, engine::Color top);
void tyres(engine::Sculptor& it, int high);  // so many, one on the other
engine::MeshPtr airBalloon(engine::Color one, engine::Color other);

// Over the road, through a hill with trees.
void addTunnel(Track& track, Stretch stretch, engine::Color meadow, const engine::Mesh& tree);

}  // namespace content::scenery
