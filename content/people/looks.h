#pragma once
#include <array>
#include <map>
#include <string>

#include "engine/modelling/Sculptor.h"

namespace content {

// How a piece of clothing is made in some colours. Rows name it by look="hair.bob" colors="#5a3825 #ff6f7d".
using Colors = std::array<engine::Color, 3>;
using Look = void (*)(engine::Sculptor& on, const Colors& colors);
using Looks = std::map<std::string, Look>;

const Looks& headLooks();  // with the skin that clothes leave free
struct Fingers {           // among the points: with the palm, and the thumb after them
  size_t from, thumb, to;
};
Fingers addHand(engine::Sculptor& it, float side, float grown = 0);  // of the bones that it follows
void addGrip(engine::Sculptor& it, Fingers right);                   // the shapes of a fist around a handle
extern const engine::Vec3 kInFist;                                   // the middle of the handle
extern const engine::Vec3 kInPalm,
    kOutOfPalm;  // where something lies on the open hand, and the way up from it
// The hand with the selfie's stick, and the phone at the other end, for who stands.
struct StickHand {
  engine::Vec3 at, way, palm, phone;
};
extern const StickHand kStickHand;
const Looks& hairLooks();
void addFlatShape(engine::Sculptor& hair);  // as it lies under a hat
void omitBelowSkin(engine::Sculptor& hair);
const Looks& clothesLooks();  // shirts, trousers and skirts
const Looks& outfitLooks();
const Looks& smallLooks();
const Looks& shoesLooks();
// These hang on one bone, and are built around it: the name begins with the bone's, "head.cap".
const Looks& hangingLooks();

inline constexpr engine::Vec3 kHead{0, 24, 0}, kHeadSize{5.4f, 5.2f, 5};
inline engine::Vec3 mirrored(engine::Vec3 v, float side) { return {v.x * side, v.y, v.z}; }
inline engine::Vec4 mirrored(engine::Vec4 v, float side) { return {v.x * side, v.y, v.z, v.w}; }
inline engine::Color shade(engine::Color color, float by) { return {engine::Vec3(color) * by, color.a}; }

}  // namespace content
