/*
 * Builds bands of points that drawBand() puts into the draw list. A Trail gathers places of its
 * object in advance(), drops those that are too old, and makes bands of the rest anew for each
 * call of bounds() or draw(). A Line makes its single band from given points in the same way.
 * Width and colour are mixed between start and end, by age for a Trail and by the point's number
 * for a Line.
 */
#include "engine/render/Trail.h"

#include <ranges>

#include "engine/core/Object.h"
#include "engine/render/readMaterial.h"

namespace engine {

static constexpr const char* kDefaultShader = "Legacy Shaders/Particles/Alpha Blended";

// --- Trail

void Trail::created() {
  if (sharedMaterials().empty()) setMaterial(std::make_shared<Material>(kDefaultShader));
}

void Trail::becameDisabled() {
  Effect::becameDisabled();
  clear();  // it would otherwise go on from there
}

void Trail::advance(float seconds) {
  // Ages grow before a new place is added, so that one starts at 0. As the oldest stand in front,
  // dropping can stop at the first that is young enough.
  for (auto& place : places_) place.age += seconds;
  while (!places_.empty() && places_.front().age > time) places_.pop_front();
  if (emitting) {
    Vec3 at = object().position();
    // The first place after a pause is not joined: it is added however near it is, and bands()
    // begins a new band there, so no band spans the gap.
    bool joined = emitted_ && !places_.empty();
    if (!joined || glm::distance(places_.back().at, at) >= step) places_.push_back({at, 0, joined});
  }
  emitted_ = emitting;
}

// From its first point on.
static void soften(auto&& band, float length) {
  // The band must have a point. Alpha grows with the way from its end: with length 2 and points at
  // 0, 1 and 3, the first gets alpha 0, the second half of its own, and the third is left as it
  // is.
  float way = 0;
  Vec3 before = band.begin()->place;
  for (BandPoint& each : band) {
    way += glm::distance(before, each.place);
    if (way >= length) return;
    before = each.place;
    each.color.a *= way / length;
  }
}

std::vector<std::vector<BandPoint>> Trail::bands() const {
  std::vector<std::vector<BandPoint>> bands;
  for (auto& place : places_) {
    if (!place.joined || bands.empty()) bands.emplace_back();
    // With no time to divide by, a place counts as fully aged.
    float age = time > 0 ? std::min(place.age / time, 1.f) : 1;
    bands.back().push_back(
        {place.at, glm::mix(startWidth, endWidth, age), glm::mix(startColor, endColor, age)});
  }
  // Places lie at least a step apart, so the band is led on to where the object is now; otherwise
  // it would end short of it.
  if (emitting && !bands.empty()) bands.back().push_back({object().position(), startWidth, startColor});
  if (soft <= 0) return bands;
  for (auto& band : bands) {
    soften(band, soft);
    // From the newest point backwards, but not for the band that still grows at the object.
    if (!emitting || &band != &bands.back()) soften(std::views::reverse(band), soft);
  }
  return bands;
}

Bounds Trail::bounds() const {
  // Starts at the object, so that there are bounds even without a band.
  Bounds all{object().position(), object().position()};
  for (auto& band : bands()) all.add(boundsOf(band));
  return all;
}

void Trail::draw(DrawList& list) {
  auto material = sharedMaterial();
  if (!material) return;
  for (auto& band : bands()) drawBand(list, *material, band, lying);
}

// --- Line

void Line::created() {
  if (sharedMaterials().empty()) setMaterial(std::make_shared<Material>(kDefaultShader));
}

std::vector<BandPoint> Line::band() const {
  std::vector<BandPoint> band;
  // A closed line gets its first point again at the end, if it has more than two. Three points
  // make four: i = 3 wraps to point 0, and the parts are 0, 1/3, 2/3 and 1.
  const size_t count = points.size() + (closed && points.size() > 2);
  for (size_t i = 0; i < count; ++i) {
    Vec3 point = points[i % points.size()];
    float part = count > 1 ? float(i) / float(count - 1) : 0;
    band.push_back({inWorld ? point : object().toWorld(point), glm::mix(startWidth, endWidth, part),
                    glm::mix(startColor, endColor, part)});
  }
  return band;
}

Bounds Line::bounds() const {
  return points.empty() ? Bounds{object().position(), object().position()} : boundsOf(band());
}

void Line::draw(DrawList& list) {
  if (auto material = sharedMaterial()) drawBand(list, *material, band());
}

static const Registered<Trail> registeredTrail(
    "Trail", {field("emitting", &Trail::emitting), field("time", &Trail::time),
              field("startWidth", &Trail::startWidth), field("endWidth", &Trail::endWidth),
              field("startColor", &Trail::startColor), field("endColor", &Trail::endColor),
              field("lying", &Trail::lying), field("step", &Trail::step), field("soft", &Trail::soft),
              materialField()});

static const Registered<Line> registeredLine(
    "Line", {field("points", &Line::points), field("startWidth", &Line::startWidth),
             field("endWidth", &Line::endWidth), field("startColor", &Line::startColor),
             field("endColor", &Line::endColor), field("closed", &Line::closed),
             field("inWorld", &Line::inWorld), materialField()});

}  // namespace engine
