#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/resources/Clip.h"

namespace content {

// Degrees of each bone, and how far the hip is from where it stands at rest. The arms hang.
struct Pose {
  Pose();
  engine::Vec3& operator[](const std::string& bone) { return turns[bone]; }

  std::map<std::string, engine::Vec3> turns;
  engine::Vec3 hip{0};

  // A foot that stays on the ground while the hip is lower by so much.
  void bend(const std::string& side, float down);
  // The arm from hanging (0) to straight up (180), sideways and forwards.
  void raise(const std::string& side, float sideways, float forwards = 0, float elbow = 0);
  // The hand to a place, with its fingers that way and its palm to `palm`. All else stands by then.
  void reach(const std::string& side, engine::Vec3 to, engine::Vec3 way, engine::Vec3 palm);

  // How a hand is turned then.
  static engine::Quat turnOf(const std::string& side, engine::Vec3 way, engine::Vec3 palm);

 private:
  struct Joint {
    engine::Vec3 at;
    engine::Quat turn;
  };
  Joint joint(int bone);
};

// `part` runs from 0 to 1 over the clip's length.
using Move = std::function<void(Pose& pose, float part)>;
engine::ClipPtr clipOf(const std::string& name, float length, engine::Wrap wrap, const Move& move);

inline constexpr float kHang = 38;  // from the arms' rest, which stand off, to hanging

float wave(float part);                        // -1..1, once in a part of 1
float hop(float part);                         // 0..1, like a bouncing ball
float rise(float part, float from, float to);  // 0..1 between two parts, soft at both ends
// There and back: 0 at both ends of the clip, 1 between.
float stay(float part, float in = 0.2f, float out = 0.8f);

}  // namespace content
