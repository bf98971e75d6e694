#include "content/people/Pose.h"

#include <cmath>

#include "content/people/Skeleton.h"

using namespace engine;

namespace content {

float wave(float part) { return std::sin(part * 2 * glm::pi<float>()); }
float hop(float part) { return std::abs(std::sin(part * glm::pi<float>())); }
float rise(float part, float from, float to) { return glm::smoothstep(from, to, part); }
float stay(float part, float in, float out) { return rise(part, 0, in) * (1 - rise(part, out, 1)); }

Pose::Pose() {
  turns["Left_Arm"].z = kHang;
  turns["Right_Arm"].z = -kHang;
}

void Pose::bend(const std::string& side, float down) {
  constexpr float kLeg = 8.8f;
  const float angle = glm::degrees(std::acos(glm::clamp(1 - down / kLeg, 0.f, 1.f)));
  turns[side + "Leg"].x -= angle;
  turns[side + "Knee"].x += 2 * angle;
  turns[side + "foot"].x -= angle;
}

void Pose::raise(const std::string& side, float sideways, float forwards, float elbow) {
  const float way = side == "Left_" ? 1.f : -1.f;
  turns[side + "Arm"] = {-forwards, 0, way * (kHang - sideways)};
  turns[side + "ForeArm"].x = -elbow;
}

ClipPtr clipOf(const std::string& name, float length, Wrap wrap, const Move& move) {
  constexpr float kKeys = 20;  // a second
  auto clip = std::make_shared<Clip>();
  clip->name = name;
  clip->length = length;
  clip->wrap = wrap;
  for (auto& bone : skeleton())
    clip->tracks.push_back({pathOf(bone.name), Clip::Target::Rotation, false, {}, {}, 0});
  Clip::Track hip{pathOf("hip"), Clip::Target::Position, false, {}, {}, 0};

  const int keys = int(length * kKeys);
  for (int key = 0; key <= keys; ++key) {
    Pose pose;
    move(pose, float(key) / float(keys));
    const float time = length * float(key) / float(keys);
    for (size_t i = 0; i < skeleton().size(); ++i) {
      const Quat turn = fromEuler(pose[skeleton()[i].name]);
      clip->tracks[i].times.push_back(time);
      clip->tracks[i].values.emplace_back(turn.x, turn.y, turn.z, turn.w);
    }
    hip.times.push_back(time);
    hip.values.emplace_back(placeOf("hip") + pose.hip, 0);
  }
  clip->tracks.push_back(std::move(hip));
  return clip;
}

}  // namespace content
