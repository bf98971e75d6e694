/*
 * Emits particles and draws them as quads that face the viewer, with trails if wanted. Each frame
 * advance() removes the expired ones, records the object's pose and lets emit() work out how many
 * new ones are due, which add() then creates. A particle keeps only its values at birth; placeAt()
 * works out its place for any time from them, so nothing is moved step by step. Trails and
 * stretching rely on this to ask for earlier places. A count shared by all effects limits how many
 * exist at once.
 */
#include "engine/render/Particles.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/render/DrawList.h"
#include "engine/render/madeTextures.h"
#include "engine/render/readMaterial.h"

namespace engine {

static constexpr float kGravity = 9.81f;
// At once, of all effects together: in a crowd of fireworks one sees the first ones, and no frame takes long.
static constexpr int kMost = 8'000;

// The sum of the particles of all effects. Whatever adds to or removes from all_ has to change it
// too, or the common limit drifts.
struct InTheAir {
  int count = 0;
};

// --- Beginning and end

void Particles::created() {
  // Only a renderer that was given no material gets the soft dot.
  if (!sharedMaterials().empty()) return;
  auto material = std::make_shared<Material>("Legacy Shaders/Particles/Alpha Blended");
  material->set("_MainTex", softDot());
  setMaterial(std::move(material));
}

void Particles::becameEnabled() {
  Effect::becameEnabled();
  // Old poses would count as movement from the place where it was last enabled, and a `playing_`
  // left over would make begin() do nothing.
  poses_.clear();
  clear();
  playing_ = false;
  if (playAtStart) begin();
}

void Particles::becameDisabled() {
  Effect::becameDisabled();
  clear();
}

void Particles::clear() {
  // Comes before the clearing, because it needs the size.
  if (auto* const air = singleIfMade<InTheAir>()) air->count -= int(all_.size());
  all_.clear();
}

void Particles::begin() {
  if (playing_) return;
  playing_ = true;
  // Starts below zero, so nothing is emitted until the delay has passed. A call while it is
  // playing does not restart it.
  time_ = -delay;
  pending_ = 0;
}

void Particles::play() {
  for (Particles* each : object().getBelow<Particles>()) each->begin();
}

void Particles::stop() {
  // Ends only the emission; particles in the air live on until their time is over.
  for (Particles* each : object().getBelow<Particles>()) each->playing_ = false;
}

// --- Each frame

void Particles::advance(float seconds) {
  now_ += seconds;
  int& inTheAir = single<InTheAir>().count;
  inTheAir -= int(std::erase_if(all_, [this](const One& one) { return now_ - one.born >= one.life; }));
  poses_.push_back(object().world());
  // Enough poses to reach back over the trail, and at least two, from which the last frame's
  // movement is taken. A trail of 10.5 frames keeps 12.
  const size_t kept = trail > 0 ? size_t(trail / kFrameSeconds) + 2 : 2;
  while (poses_.size() > kept) poses_.pop_front();
  // Ageing and the poses above go on after a stop.
  if (!playing_) return;

  float from = time_;
  time_ += seconds;
  // Cut off at the duration. In later frames `from` is no longer before it, so an effect that does
  // not loop emits nothing more.
  emit(from, std::min(time_, duration), seconds);
  if (time_ < duration) return;
  if (loop) {
    // Subtracts instead of setting to 0, so the rhythm does not drift: with a duration of 2, a
    // time of 2.01 goes on at 0.01.
    time_ -= duration;
    emit(0, time_, 0);  // bursts at the very beginning
  } else if (all_.empty()) {
    // Counts as playing until the last particle has gone, so begin() has no effect before that.
    playing_ = false;
  }
}

void Particles::emit(float from, float to, float seconds) {
  if (!emitting || to <= 0) return;
  // The start of the span belongs to it and its end does not, so a burst on the border of two
  // frames comes once, in the later one.
  for (auto& burst : bursts)
    if (burst.time >= from && burst.time < to)
      add(gameClock().random(burst.min, std::min(burst.max, kMost) + 1));
  if (to <= from) return;
  float way = glm::distance(Vec3(poses_.back()[3]), Vec3(poses_.front()[3]));
  // The movement of the last frame only, though more poses may be kept for a trail. With a single
  // pose the way is 0.
  if (poses_.size() > 2) way = glm::distance(Vec3(poses_.back()[3]), Vec3(poses_[poses_.size() - 2][3]));
  // What is left of a particle is carried over: a rate of 30 at 60 frames per second gives 0.5
  // each frame, so one comes every second frame. Negative rates count as 0.
  pending_ += std::max(rate, 0.f) * seconds + std::max(rateOverDistance, 0.f) * way;
  // Keeps a long frame or a far jump from asking for more than could ever exist, and the
  // conversion to int in range.
  pending_ = std::min(float(kMost), pending_);
  int count = int(pending_);
  pending_ -= float(count);
  add(count);
}

static Vec3 anyDirection() {
  // An even height and an even angle spread directions evenly over a sphere; three even
  // coordinates would crowd towards the corners of a cube.
  float high = gameClock().random(-1.f, 1.f), around = gameClock().random(0.f, 2 * glm::pi<float>());
  float wide = std::sqrt(1 - high * high);
  return {wide * std::cos(around), high, wide * std::sin(around)};
}

void Particles::add(int count) {
  auto between = [](Vec2 range) { return gameClock().random(range.x, range.y); };
  int& inTheAir = single<InTheAir>().count;
  // Stops at the effect's own limit or at the common one; what does not fit is dropped, not put
  // off.
  for (int i = 0; i < count && int(all_.size()) < limit && inTheAir < kMost; ++i) {
    One one{};
    Vec3 way = anyDirection();
    if (shape == Shape::Sphere) {
      // The cube root fills the volume evenly, where the plain number would crowd the middle:
      // 0.125 gives half the radius.
      one.place = way * extent * std::cbrt(gameClock().random(0.f, 1.f));
    } else if (shape == Shape::Box) {
      // Extent is half the box's size, as each axis goes from -1 to 1 times it.
      one.place = extent * Vec3(between({-1, 1}), between({-1, 1}), between({-1, 1}));
      way = kUp;
    } else if (shape == Shape::Cone) {
      // The square root fills the disc evenly. The same number gives the lean below: with an angle
      // of 30, those in the middle go straight up, those halfway out lean by 15 degrees and those
      // on the rim by 30.
      float out = std::sqrt(gameClock().random(0.f, 1.f));
      Vec3 side = normalized({way.x, 0, way.z});
      one.place = side * extent.x * out;
      float lean = glm::radians(angle) * out;
      way = side * std::sin(lean) + kUp * std::cos(lean);
    }
    one.speed = way * between(speed);
    // Spreads the births over the last frame, so that they do not come in clumps: the second of
    // four with a random 0.5 was born 0.375 frames ago.
    const float ago = (float(i) + gameClock().random(0.f, 1.f)) / float(count);  // in frames
    one.born = now_ - double(ago * kFrameSeconds);
    // Later divided by, so it must not be 0.
    one.life = std::max(between(lifetime), 0.01f);
    one.size = between(size);
    one.turn = between(turn);
    one.spin = between(spin);
    // A negative first part of otherColor means that there is no second colour.
    one.color = otherColor.x < 0 ? color : glm::mix(color, otherColor, gameClock().random(0.f, 1.f));
    if (inWorld) {
      const Mat4& pose = poses_.back();
      // In the world a particle is set down where the object was at its birth, so a fast object
      // leaves an even line and not a heap for each frame.
      const Vec3 moved = poses_.size() > 1 ? Vec3(pose[3] - poses_[poses_.size() - 2][3]) : Vec3(0);
      one.place = Vec3(pose * Vec4(one.place, 1)) - moved * ago;
      // The 0 leaves out the object's position, since a speed has only direction and length.
      one.speed = Vec3(pose * Vec4(one.speed, 0));
      // draw() does not scale those in the world, so the object's scale goes in here.
      one.size *= glm::length(Vec3(pose[0]));
    }
    all_.push_back(one);
    ++inTheAir;
  }
}

// --- Where they are

const Mat4& Particles::poseAt(double time) const {
  // Poses are counted back in frames of fixed length and rounded to the nearest: 2.6 frames ago
  // takes the third one back. Times before the oldest pose get that one.
  auto back = size_t(std::max(0.0, (now_ - time) / double(kFrameSeconds) + 0.5));
  return poses_[poses_.size() - 1 - std::min(back, poses_.size() - 1)];
}

Vec3 Particles::placeAt(const One& one, double time) const {
  auto age = float(std::max(time - one.born, 0.0));
  Vec3 place = one.place + one.speed * age;
  if (!inWorld) place = Vec3((trailInWorld ? poseAt(time) : poses_.back()) * Vec4(place, 1));
  // Half the acceleration times the squared age. It is added after the pose, so push and gravity
  // keep their directions in the world however the object is turned.
  return place + (push - kUp * (gravity * kGravity)) * (0.5f * age * age);
}

Bounds Particles::bounds() const {
  Vec3 at = object().position();
  // Starts at the object, so an effect without particles still has a place.
  Bounds bounds{at, at};
  if (poses_.empty()) return bounds;
  float largest = 0;
  for (auto& one : all_) {
    bounds.add(placeAt(one, now_));
    largest = std::max(largest, one.size);
  }
  if (!inWorld) largest *= glm::length(Vec3(poses_.back()[0]));
  return {bounds.min - largest, bounds.max + largest};
}

static Color over(const std::vector<Color>& colors, float part) {
  if (colors.empty()) return Color(1);
  // Finds the two neighbouring colours and mixes them: with four colours, 0.5 gives 1.5, halfway
  // between the second and the third. At the end both are the last one.
  float at = part * float(colors.size() - 1);
  auto first = std::min(size_t(at), colors.size() - 1);
  return glm::mix(colors[first], colors[std::min(first + 1, colors.size() - 1)], at - float(first));
}

void Particles::draw(DrawList& list) {
  auto material = sharedMaterial();
  if (!material || all_.empty()) return;
  const View& view = list.view;
  Vec3 middle = bounds().center();
  float scale = inWorld ? 1 : glm::length(Vec3(poses_.back()[0]));
  auto corners = list.quads(all_.size(), *material, nullptr, middle);
  for (size_t i = 0; i < all_.size(); ++i) {
    const One& one = all_[i];
    auto age = float(now_ - one.born);
    float part = std::clamp(age / one.life, 0.f, 1.f);
    float half = one.size * scale * 0.5f * (sizeOverLife.keys.empty() ? 1 : sizeOverLife.at(part));
    // A standing one is raised by half its size, so its lower edge is at its place.
    Vec3 place = placeAt(one, now_) + kUp * (standing ? half : 0);
    float turned = glm::radians(one.turn + one.spin * age);
    // The viewer's right and up, turned together, keep the square facing the viewer.
    Vec3 right = (view.right * std::cos(turned) + view.up * std::sin(turned)) * half;
    Vec3 up = (view.up * std::cos(turned) - view.right * std::sin(turned)) * half;
    if (stretch > 0) {
      Vec3 way = place - placeAt(one, now_ - 0.01);
      // The way is that of 0.01 seconds and `up` is half the length, so the whole is what the
      // particle covers in `stretch` seconds: at speed 2 and stretch 0.1, the way is 0.02, `up`
      // 0.1 and the length 0.2.
      up = way * (50 * stretch);
      right = normalized(glm::cross(way, view.forward)) * half;
    }
    Color shade = one.color * over(colors, part);
    // Invisible up to `nearest`, fully there from twice that on: with 2, half the alpha is left at
    // a distance of 3.
    if (nearest > 0) shade.a *= std::clamp(view.distance(place) / nearest - 1, 0.f, 1.f);
    const Vec3 places[] = {place - right - up, place + right - up, place + right + up, place - right + up};
    const Vec2 uvs[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    for (size_t corner = 0; corner < 4; ++corner) {
      corners[i * 4 + corner].position = places[corner];
      corners[i * 4 + corner].uv = uvs[corner];
      corners[i * 4 + corner].setColor(shade);
    }
  }
  drawTrails(list, *material);
}

void Particles::drawTrails(DrawList& list, const Material& material) const {
  if (trail <= 0) return;
  constexpr int kParts = 8;
  std::vector<BandPoint> band(kParts + 1);
  for (auto& one : all_) {
    auto age = float(now_ - one.born);
    // No longer than the particle has lived, or the band would bunch up at its birthplace.
    float length = std::min(trail, age), scale = inWorld ? 1 : glm::length(Vec3(poses_.back()[0]));
    Color shade = one.color * over(colors, std::clamp(age / one.life, 0.f, 1.f));
    for (int i = 0; i <= kParts; ++i) {
      float part = float(i) / kParts;
      // From the particle backwards in time, the band gets narrower and fainter until both are 0
      // at its end.
      band[size_t(i)] = {placeAt(one, now_ - double(length * part)), one.size * scale * 0.5f * (1 - part),
                         shade * Color(1, 1, 1, 1 - part)};
    }
    drawBand(list, material, band);
  }
}

template <>
struct Value<Particles::Burst> {  // <bursts time="1" min="10" max="20"/>
  static Particles::Burst read(const Reader& element) {
    int min = element.get<int>("min");
    // Without a "max" the burst has exactly "min" particles.
    return {element.get<float>("time", 0), min, element.get<int>("max", min)};
  }
};

template <>
inline constexpr Choice<Particles::Shape> choices<Particles::Shape>[] = {{"point", Particles::Shape::Point},
                                                                         {"sphere", Particles::Shape::Sphere},
                                                                         {"box", Particles::Shape::Box},
                                                                         {"cone", Particles::Shape::Cone}};

static const Registered<Particles> registered("Particles",
                                              {
                                                  field("loop", &Particles::loop),
                                                  field("playAtStart", &Particles::playAtStart),
                                                  field("duration", &Particles::duration),
                                                  field("delay", &Particles::delay),
                                                  field("emitting", &Particles::emitting),
                                                  field("rate", &Particles::rate),
                                                  field("rateOverDistance", &Particles::rateOverDistance),
                                                  field("bursts", &Particles::bursts),
                                                  field("limit", &Particles::limit),
                                                  field("nearest", &Particles::nearest),
                                                  field("shape", &Particles::shape),
                                                  field("extent", &Particles::extent),
                                                  field("angle", &Particles::angle),
                                                  field("lifetime", &Particles::lifetime),
                                                  field("speed", &Particles::speed),
                                                  field("size", &Particles::size),
                                                  field("turn", &Particles::turn),
                                                  field("spin", &Particles::spin),
                                                  field("color", &Particles::color),
                                                  field("otherColor", &Particles::otherColor),
                                                  field("push", &Particles::push),
                                                  field("gravity", &Particles::gravity),
                                                  field("sizeOverLife", &Particles::sizeOverLife),
                                                  field("colors", &Particles::colors),
                                                  field("inWorld", &Particles::inWorld),
                                                  field("standing", &Particles::standing),
                                                  field("stretch", &Particles::stretch),
                                                  field("trail", &Particles::trail),
                                                  field("trailInWorld", &Particles::trailInWorld),
                                                  materialField(),
                                              });

}  // namespace engine
