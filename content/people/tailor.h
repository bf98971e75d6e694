#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "content/people/looks.h"

// What shirts, trousers and whole outfits are sewn from. Cloth lies a little off the body, so that it never
// shows through.
namespace content {

// From this height down it has another colour.
struct Band {
  float from;
  engine::Color color;
};

struct Top {
  float hem = 9.5f, width = 3.25f;  // wider than the trousers of who walks
  float sleeve = 0.4f;              // 0: none, 0.5: to the elbow, 1: to the wrist
  float loose = 0;
  std::vector<Band> bands{};
  std::optional<engine::Color> collar{}, arms{}, ends{};  // none: of the same cloth
};

// From the shoulders to a straight hem. Stripes are part of the cloth, so that none is lost in the distance.
void top(engine::Sculptor& it, engine::Color color, const Top& cut);
void sleeves(engine::Sculptor& it, float length, float radius, float end);
void puffs(engine::Sculptor& it);  // over the shoulders
void belt(engine::Sculptor& it, float height, float radius);

void legs(engine::Sculptor& it, float end, float width, float cuff);
void leggings(engine::Sculptor& it, engine::Color color, float end);  // so wide that no knee comes through
void turnUps(engine::Sculptor& it, float end, float radius);          // at the ends of trousers

// It hangs from the waist, with room for the knees of who runs.
struct Skirt {
  float length, width;  // at the hem
  int folds = 10;
  float deep = 0.04f;  // these, as a part of the width
  float slope = 1.3f;  // the less, the fuller it is at the hips
  float train = 0;     // how much further it reaches behind
};
// A part of it, from the waist (0) to the hem (1): all around, or a part of the way from u = 0.25 at the
// front.
struct Piece {
  float from = 0, to = 1;
  float lift = 0;      // over another
  float scallops = 0;  // how far its end rises at each fold
  float begin = 0, end = 1;
  int columns = 60, rows = 9;
};
void skirt(engine::Sculptor& it, const Skirt& cut, const Piece& piece = {});
void dots(engine::Sculptor& it, const Skirt& cut, int around, int rows, float size);

// Where cloth lies: `around` from the front to the right, how high, and how far above it.
using Cloth = std::function<engine::Vec3(float around, float y, float lift)>;
Cloth clothOf(const Top& cut);
// What was built from a value of `size` on bends with a shirt's hem when one sits.
void bendWithHem(engine::Sculptor& it, size_t from);
// Sewn onto it, with its edges turned in: `place` gives around and height for -1..1 across and 0..1 down.
void patch(engine::Sculptor& it, const Cloth& on, int wide, int high, float thick,
           const std::function<engine::Vec2(float across, float down)>& place);
void star(engine::Sculptor& it, engine::Vec3 middle, float size);
void disc(engine::Sculptor& it, engine::Vec3 middle, float size, int petals = 0);  // a button, or a flower
void bow(engine::Sculptor& it, engine::Vec3 knot, float size);

}  // namespace content
