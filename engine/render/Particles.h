#pragma once
#include <deque>
#include <vector>

#include "engine/core/Curve.h"
#include "engine/render/Effect.h"

namespace engine {

// Many small pictures that fly out of an object. Each follows from how it began, so that hundreds cost
// little.
class Particles : public Effect {
 public:
  struct Burst {
    float time = 0;  // after the beginning of each round
    int min = 10, max = 10;
  };
  enum class Shape { Point, Sphere, Box, Cone };  // a cone opens towards the object's up

  // --- When
  bool loop = true, playAtStart = true;
  float duration = 5, delay = 0;  // of a round
  bool emitting = true;           // whether new ones come
  float rate = 10;                // a second
  float rateOverDistance = 0;     // a unit that the object moves
  std::vector<Burst> bursts;
  int limit = 1000;  // so many at once

  // --- How they begin: between two values, drawn by chance
  Shape shape = Shape::Cone;
  Vec3 extent{1};    // of the sphere or box: half its size; of the cone: the radius where they begin
  float angle = 25;  // of the cone, from its axis
  Vec2 lifetime{3}, speed{5}, size{1}, turn{0}, spin{0};  // degrees, and degrees a second
  Color color{1}, otherColor{-1};                         // below 0: the same
  // --- What becomes of them
  Vec3 push{0};       // speeds them up, in the world
  float gravity = 0;  // 1: as on earth
  Curve sizeOverLife;
  std::vector<Color> colors;  // over their life, evenly spaced; multiply the first one
  bool inWorld = true;        // stay behind when the object moves
  bool standing = false;      // on their places instead of around them: no ground cuts them off
  float nearest = 0;          // gone at this distance to the viewer, and whole again at twice of it
  float stretch = 0;          // drawn as long as they fly in so many seconds
  // --- Trails
  float trail = 0;            // seconds
  bool trailInWorld = false;  // or along with the object

  void play();  // and all below its object
  void stop();  // what is in the air goes on
  bool isPlaying() const { return playing_; }
  size_t count() const { return all_.size(); }
  void clear();

  void advance(float seconds) override;
  Bounds bounds() const override;
  void draw(DrawList& list) override;

 protected:
  void created() override;
  void becameEnabled() override;
  void becameDisabled() override;

 private:
  struct One {
    Vec3 place, speed;
    double born;
    float life, size, turn, spin;
    Color color;
  };
  void begin();
  void emit(float from, float to, float seconds);
  void add(int count);
  Vec3 placeAt(const One& one, double time) const;
  const Mat4& poseAt(double time) const;
  void drawTrails(DrawList& list, const Material& material) const;

  std::vector<One> all_;
  std::deque<Mat4> poses_;  // of the object in the last frames, the newest last
  double now_ = 0;
  float time_ = 0;     // in the round
  float pending_ = 0;  // parts of a particle
  bool playing_ = false;
};

}  // namespace engine
