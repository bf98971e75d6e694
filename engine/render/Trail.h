#pragma once
#include <deque>

#include "engine/render/Effect.h"

namespace engine {

// A band along the way that its object took in the last seconds.
class Trail : public Effect {
 public:
  bool emitting = true;
  float time = 5;                      // how long a place stays, in seconds
  float startWidth = 1, endWidth = 1;  // at the object, and where it fades out
  Color startColor{1}, endColor{1, 1, 1, 0};
  bool lying = false;  // flat on the ground
  float step = 0.1f;   // places nearer than this to the one before are left out
  float soft = 0;      // its ends fade over this length, but for the one that still grows

  void clear() { places_.clear(); }

  void advance(float seconds) override;
  Bounds bounds() const override;
  void draw(DrawList& list) override;

 protected:
  void created() override;
  void becameDisabled() override;

 private:
  struct Place {
    Vec3 at;
    float age;
    bool joined;  // to the one before
  };
  std::vector<std::vector<BandPoint>> bands() const;

  std::deque<Place> places_;  // the oldest first
  bool emitted_ = false;
};

// A band through given points.
class Line : public Renderer {
 public:
  std::vector<Vec3> points;
  float startWidth = 1, endWidth = 1;
  Color startColor{1}, endColor{1};
  bool closed = false;
  bool inWorld = false;  // the points; otherwise they belong to the object

  Bounds bounds() const override;
  void draw(DrawList& list) override;

 protected:
  void created() override;

 private:
  std::vector<BandPoint> band() const;
};

}  // namespace engine
