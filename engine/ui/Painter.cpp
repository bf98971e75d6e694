/*
 * Turns the widgets of all UI roots into one list of triangles and draws it in few batches.
 * build() walks the objects with visit(), which sets the state through stand() before widgets call
 * box(), picture() or text(). Each of these opens a piece with beginPiece(), which picks a batch,
 * and then adds corners through quad() or put(). sort() finally brings the indices of each batch
 * together. draw() uploads the result only after a new build or for another context, and otherwise
 * draws again what is there.
 */
#include "engine/ui/Painter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <functional>
#include <set>

#include "engine/core/Object.h"
#include "engine/core/runTogether.h"
#include "engine/render/gl.h"
#include "engine/render/outOfFocus.h"
#include "engine/text/TextBlock.h"
#include "engine/ui/Arrangements.h"
#include "engine/ui/Rect.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widget.h"
#include "engine/ui/spaces.h"

namespace engine {

// One shader for everything: a picture, or plain colour where u is negative, cut to a shape with round
// corners.
static const char* const kVertexShader = R"(
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 inPicture;
layout(location = 2) in vec2 fromCenter;
layout(location = 3) in vec2 halfSize;
layout(location = 4) in vec3 lengths;
layout(location = 5) in vec4 color;
layout(location = 6) in vec4 borderColor;
uniform vec2 screen;
out vec2 uv, point;
flat out vec2 extent;
flat out vec3 shape;
out vec4 paint;
flat out vec4 line;
void main() {
  gl_Position = vec4(place / screen * 2.0 - 1.0, 0.0, 1.0);
  uv = inPicture;
  point = fromCenter;
  extent = halfSize;
  shape = lengths;
  paint = color;
  line = borderColor;
})";

// edge is the distance to the outline, negative inside. With an extent of (50, 20), a radius of 10
// and the point (50, 0), corner is (10, -10) and edge is 10 + 0 - 10 = 0, which gives half the
// opacity. So a sharp outline fades over one pixel, half of it on each side.
static const char* const kFragmentShader = R"(
in vec2 uv, point;
flat in vec2 extent;
flat in vec3 shape;  // radius, border, softness
in vec4 paint;
flat in vec4 line;
uniform sampler2D picture;
out vec4 result;
void main() {
  result = paint;
  if (PICTURES) {
    vec4 texel = texture(picture, uv, -0.5);  // of two sizes the sharper one
    if (uv.x > -0.5) result *= texel;  // at its edge a picture may lie a hair below 0
  }
  if (extent.x <= 0.0) return;
  vec2 corner = abs(point) - extent + shape.x;
  float edge = length(max(corner, 0.0)) + min(max(corner.x, corner.y), 0.0) - shape.x;
  if (shape.y > 0.0) result = mix(result, line, clamp(edge + shape.y + 0.5, 0.0, 1.0));
  if (shape.z > 0.0) {
    float inside = clamp(0.5 - edge / (2.0 * shape.z), 0.0, 1.0);
    result.a *= inside * inside * (3.0 - 2.0 * inside);
  } else {
    result.a *= clamp(0.5 - edge, 0.0, 1.0);
  }
})";

// The layout that Gpu::stream describes to the shader: a change here needs the same change there
// and in the shader's locations.
struct Painter::Vertex {
  Vec2 place, uv, point, half;
  Vec3 lengths;
  uint32_t color, borderColor;
};

// All that changes along a surface, so that it can be cut anywhere. In pixels, before the state's zoom.
struct Painter::Corner {
  // cutAt() fills these by position, so their order matters.
  Vec2 place, uv, point;
  Color color;
};

// The lengths are radius, border and softness, in this order. Without a half size the shader
// returns before it looks at them.
struct Painter::Shape {
  Vec2 half{0};  // none: the surface fills its corners
  Vec3 lengths{0};
  uint32_t borderColor = 0;
};

namespace {
// Which parts of the screen something touches, in 64 columns and 32 rows.
struct Touched {
  std::array<uint64_t, 32> rows{};

  struct Span {
    int top, bottom;
    uint64_t columns;
  };
  // Both ends belong to the span. On a screen 1280 wide, an area from x = 100 to 300 touches
  // columns 5 to 15, and the two shifts leave just these bits set. A place at the far edge would
  // give 64, so part() stops at count - 1, which also keeps the shifts below 64.
  static Span spanOf(const Area& area, Vec2 screen) {
    auto part = [](float place, float size, int count) {
      return std::min(int(std::clamp(place / size, 0.f, 1.f) * float(count)), count - 1);
    };
    int left = part(area.min.x, screen.x, 64), right = part(area.max.x, screen.x, 64);
    return {part(area.min.y, screen.y, 32), part(area.max.y, screen.y, 32),
            (~uint64_t(0) >> (63 - right)) & (~uint64_t(0) << left)};
  }
  bool overlaps(const Span& span) const {
    for (int i = span.top; i <= span.bottom; ++i)
      if (rows[size_t(i)] & span.columns) return true;
    return false;
  }
  void add(const Span& span) {
    for (int i = span.top; i <= span.bottom; ++i) rows[size_t(i)] |= span.columns;
  }
};
}  // namespace

struct Painter::Batch {
  const Texture* texture;  // none as long as all in it are plain
  bool large;              // surfaces so large that looking up a texture for them would cost too much
  Touched touched;
  uint32_t count, first;  // indices
};

// A run of indices in the order of drawing. sort() moves it to its batch.
struct Painter::Piece {
  uint32_t batch, first, count;
};

struct Painter::Gpu {
  // The same shader twice: with PICTURES false it holds no texture lookup at all, which spares
  // large plain surfaces that cost.
  Program pictures = make("true"), plain = make("false");
  static Program make(const char* withPictures) {
    return {"ui", kVertexShader,
            std::string("const bool PICTURES = ") + withPictures + ";" + kFragmentShader};
  }
  VertexStream stream{sizeof(Vertex),
                      {{0, 2, GL_FLOAT, offsetof(Vertex, place)},
                       {1, 2, GL_FLOAT, offsetof(Vertex, uv)},
                       {2, 2, GL_FLOAT, offsetof(Vertex, point)},
                       {3, 2, GL_FLOAT, offsetof(Vertex, half)},
                       {4, 3, GL_FLOAT, offsetof(Vertex, lengths)},
                       {5, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color)},
                       {6, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, borderColor)}}};
};

// Defined here because the header only declares Vertex, Batch, Piece and Gpu, and their containers
// need the whole types to destroy them.
Painter::Painter() = default;
Painter::~Painter() = default;

void painterChanged() {
  if (auto* painter = singleIfMade<Painter>()) painter->change();
}

// --- What widgets draw

static uint32_t packed(Color color) {
  // The added half rounds to the nearest byte: 0.5 becomes 127.5 + 0.5 = 128. Clamping comes
  // first, so that no channel runs over into the next.
  Color bytes = glm::clamp(color, 0.f, 1.f) * 255.f + 0.5f;
  return uint32_t(bytes.r) | uint32_t(bytes.g) << 8 | uint32_t(bytes.b) << 16 | uint32_t(bytes.a) << 24;
}

// In line, so that letters go straight from the registers into the vertices.
inline void Painter::put(const Corner* corners, size_t count, Shape shape) {
  // What has no round corners of its own takes those of the mask.
  const bool masked = state_.maskRadius > 0 && shape.lengths.x <= 0 && shape.lengths.z <= 0;
  // The shader knows one shape for each vertex, so the mask takes the place of the missing one,
  // and points are counted from its center instead.
  if (masked) {
    shape.half = state_.mask.size() * 0.5f;
    shape.lengths.x = std::min({state_.maskRadius, shape.half.x, shape.half.y});
  }
  const auto start = uint32_t(vertices_.size());
  for (size_t i = 0; i < count; ++i) {
    const Corner& each = corners[i];
    const Vec2 point = masked ? each.place - state_.mask.center() : each.point;
    // Only the place is zoomed. The point and the lengths both stay in pixels before the zoom, so
    // they still fit each other.
    vertices_.push_back({state_.seen(each.place), each.uv, point, shape.half, shape.lengths,
                         packed(each.color), shape.borderColor});
  }
  // A fan around the first corner, which suits any convex polygon: five corners give (0, 1, 2),
  // (0, 2, 3) and (0, 3, 4). There must be at least three corners, and a piece must have been
  // begun, as its count grows here.
  for (uint32_t i = 2; i < count; ++i) indices_.insert(indices_.end(), {start, start + i - 1, start + i});
  pieces_.back().count += uint32_t(count - 2) * 3;
}

// Below the shader's limit of -0.5, so the texel is ignored. This lets plain surfaces share a
// batch with pictures.
static constexpr Vec2 kPlain(-1);

static Area around(const Vec2 (&points)[4]) {
  return {glm::min(glm::min(points[0], points[1]), glm::min(points[2], points[3])),
          glm::max(glm::max(points[0], points[1]), glm::max(points[2], points[3]))};
}

void Painter::box(const Area& place, const Box& box) {
  if (place.empty() || state_.opacity <= 0) return;
  Vec2 center = onScreen(place.center()), half = place.size() * 0.5f * units_;
  // Both edges are rounded, not center and size: 10.3 to 20.6 becomes 10 to 21, with center 15.5
  // and half 5.5. A box that would round to nothing keeps its exact size.
  if (upright_ && box.softness <= 0 && state_.zoom == 1) {  // edges on whole pixels are sharp
    Vec2 low = glm::round(center - half), high = glm::round(center + half);
    if (low.x < high.x && low.y < high.y) center = (low + high) * 0.5f, half = (high - low) * 0.5f;
  }
  // Axes of length 1, since half and the points are already in pixels. visit() lets nothing draw
  // while a unit is 0.
  const Vec2 right = across_ / units_.x, up = up_ / units_.y;
  const float softness = box.softness * unit();
  // The shader fades as far as the softness beyond the edge, or half a pixel for a sharp one, so
  // the surface must be larger than the box.
  const Vec2 reach = half + softness + 1.f;
  Color top = box.top, bottom = box.bottom, line = box.borderColor;
  for (Color* each : {&top, &bottom, &line}) each->a *= state_.opacity;
  Shape shape;
  shape.half = half;
  shape.lengths = {std::min({box.radius * unit(), half.x, half.y}), box.border * unit(), softness};
  shape.borderColor = packed(line);

  // A part of it, counted from its center.
  auto draw = [&](Vec2 low, Vec2 high) {
    if (low.x >= high.x || low.y >= high.y) return;
    const Vec2 points[4] = {low, {high.x, low.y}, high, {low.x, high.y}};
    Corner corners[4];
    Vec2 places[4];
    for (int i = 0; i < 4; ++i) {
      places[i] = center + right * points[i].x + up * points[i].y;
      // Sideways, the left edge counts as the top: there -x / half.x is 1, which gives the first
      // colour. The clamp below is for corners that lie beyond the edge.
      const float along = box.sideways ? -points[i].x / half.x : points[i].y / half.y;
      const float height = std::clamp(0.5f + along / 2, 0.f, 1.f);
      corners[i] = {places[i], kPlain, points[i], glm::mix(bottom, top, height)};
    }
    const Area bounds = around(places);
    if (!bounds.overlaps(state_.clip)) return;
    constexpr float kLarge = 20'000;  // pixels
    beginPiece(nullptr, bounds, bounds.width() * bounds.height() > kLarge);
    quad(corners, shape);
  };
  if (box.hidden.empty()) {
    // A round corner stays about 0.293 of its radius away from both edges at its middle. With a
    // radius of 10 that is 2.93, so a rectangle drawn in by 3 is wholly filled.
    const float inCorners = shape.lengths.x * 0.3f;  // so far from the edges it fills its round corners too
    const bool opaque = std::min(top.a, bottom.a) >= 1 && (box.border <= 0 || line.a >= 1) && softness <= 0;
    // Must come before draw(), because it may forget everything drawn so far, and this box has to
    // remain.
    if (opaque) hideIfFull({center - half + inCorners, center + half - inCorners});
    return draw(-reach, reach);
  }
  // Four strips around the hidden part: below, above, left and right. They share one shape and
  // count their points from the same center, so border and round corners continue from strip to
  // strip. A strip without extent is dropped in draw().
  const Vec2 low = (box.hidden.min - place.center()) * units_,
             high = (box.hidden.max - place.center()) * units_;
  draw(-reach, {reach.x, low.y});
  draw({-reach.x, high.y}, reach);
  draw({-reach.x, low.y}, {low.x, high.y});
  draw({high.x, low.y}, {reach.x, high.y});
}

void Painter::picture(const Texture* texture, const Area& place, Vec4 part, Color color, float radius) {
  color.a *= state_.opacity;
  if (place.empty() || color.a <= 0) return;
  Vec2 places[4] = {onScreen(place.min), onScreen({place.max.x, place.min.y}), onScreen(place.max),
                    onScreen({place.min.x, place.max.y})};
  Area bounds = around(places);
  if (!bounds.overlaps(state_.clip)) return;
  Shape shape;
  Vec2 half = place.size() * 0.5f * units_;
  if (radius > 0) {
    shape.half = half;
    shape.lengths.x = std::min({radius * unit(), half.x, half.y});
  }
  // The corners run from the lower left to the right and around. The part's top comes before its
  // bottom, so the lower corners take part.w.
  Vec2 uvs[4] = {{part.x, part.w}, {part.z, part.w}, {part.z, part.y}, {part.x, part.y}};
  if (!texture) std::ranges::fill(uvs, kPlain);
  Vec2 points[4] = {{-half.x, -half.y}, {half.x, -half.y}, {half.x, half.y}, {-half.x, half.y}};
  Corner corners[4];
  for (int i = 0; i < 4; ++i) corners[i] = {places[i], uvs[i], points[i], color};
  // Only plain colour can count as opaque here, as a texture may have clear texels. This too must
  // come before the piece is begun.
  if (!texture && color.a >= 1 && radius <= 0) hideIfFull(bounds);
  beginPiece(texture, bounds);
  quad(corners, shape);
}

// Letters are drawn for the size at which they stand. While something grows or shrinks, a few sizes must do.
static float letterScale(float unit) {
  float usual = pixelsPerUnit(), ratio = unit / usual;
  if (std::abs(ratio - 1) < 0.01f) return usual;
  // Steps of a half power of two, rounded up so that letters are made larger and then shrunk. A
  // ratio of 1.2 gives ceil(0.53) / 2 = 0.5 and so 1.41 times the usual scale.
  return usual * std::exp2(std::ceil(std::log2(std::clamp(ratio, 0.25f, 4.f)) * 2) / 2);
}

void Painter::text(const TextBlock& text, Vec2 topLeft, float lit) {
  const float opacity = state_.opacity;
  if (opacity <= 0) return;
  const auto& quads = text.quads(letterScale(unit()));
  if (quads.empty()) return;

  Vec2 origin = onScreen(topLeft);
  if (upright_ && state_.zoom == 1) origin = glm::round(origin);
  // The bounds of all letters together. They serve the test against the clip, the choice of the
  // batch and the shading from top to bottom.
  Vec4 reach = quads.front().place;
  for (auto& each : quads) {
    reach = {std::min(reach.x, each.place.x), std::min(reach.y, each.place.y),
             std::max(reach.z, each.place.z), std::max(reach.w, each.place.w)};
  }
  auto at = [&](float x, float y) { return origin + across_ * x + up_ * y; };
  Vec2 ends[4] = {at(reach.x, reach.y), at(reach.z, reach.y), at(reach.z, reach.w), at(reach.x, reach.w)};
  Area bounds = around(ends);
  if (!bounds.overlaps(state_.clip)) return;
  // With the whole text inside the clip, its letters skip the test in quad().
  bool inside = state_.clip.contains(bounds.min) && state_.clip.contains(bounds.max);

  const Texture* texture = nullptr;
  for (auto& each : quads) {
    // The first quad always begins a piece, even if it has no texture; otherwise its indices would
    // be added to the piece before it.
    if (each.texture != texture || &each == &quads.front()) beginPiece(texture = each.texture, bounds);
    Color color = each.color;
    color.a *= opacity;
    const Vec4 &place = each.place, &area = each.area;
    const auto colorAt = [&](float y) {
      // 0 at the lowest edge of the whole text, 1 at the uppermost. With lit at -0.4 the colour is
      // multiplied by 0.6 at the bottom and unchanged at the top. The lower limit avoids a
      // division by zero.
      const float up = (y - reach.y) / std::max(reach.w - reach.y, 1e-3f);
      const Vec3 shaded =
          lit < 0 ? Vec3(color) * (1 + lit * (1 - up)) : glm::mix(Vec3(color), Vec3(1), lit * up);
      return Color(shaded, color.a);
    };
    const Color below = colorAt(place.y), above = colorAt(place.w);
    Corner corners[4] = {{at(place.x, place.y), {area.x, area.w}, Vec2(0), below},
                         {at(place.z, place.y), {area.z, area.w}, Vec2(0), below},
                         {at(place.z, place.w), {area.z, area.y}, Vec2(0), above},
                         {at(place.x, place.w), {area.x, area.y}, Vec2(0), above}};
    inside ? put(corners, 4, {}) : quad(corners, {});
  }
}

// Whatever was drawn before an opaque surface over the whole screen is out of sight.
void Painter::hideIfFull(const Area& surface) {
  constexpr float kRounding = 0.001f;
  const Area seen = Area{state_.seen(surface.min), state_.seen(surface.max)}.grown(kRounding);
  const Area screen{Vec2(0), screenSize()};
  // Turned surfaces are left out because their bounds hold more than they cover, masked ones
  // because their corners are missing.
  if (!upright_ || state_.maskRadius > 0) return;
  if (!seen.contains(screen.min) || !seen.contains(screen.max)) return;
  if (!state_.clip.contains(screen.min) || !state_.clip.contains(screen.max)) return;
  fillsScreen_ = true;
  // What is forgotten includes all pieces, so callers begin their own only after this.
  forget();
}

// --- Cutting

namespace {
// The part of a polygon on one side of an upright or level line.
template <class Corner>
size_t cutAt(const Corner* from, size_t count, Corner* to, int axis, float limit, float sign) {
  // Walks around the edges from a to b, keeping each corner inside and adding one wherever an edge
  // crosses the line. A sign of 1 keeps what lies above the limit, -1 what lies below. The two
  // arrays must not be the same.
  size_t made = 0;
  for (size_t i = 0; i < count; ++i) {
    const Corner &a = from[i], &b = from[(i + 1) % count];
    float inA = (a.place[axis] - limit) * sign, inB = (b.place[axis] - limit) * sign;
    if (inA >= 0) to[made++] = a;
    if ((inA >= 0) == (inB >= 0)) continue;
    // From 90 to 110 with the limit at 100, inA is -10 and inB is 10, so t is 0.5. The divisor
    // can't be 0, because just one of the two is negative.
    float t = inA / (inA - inB);
    to[made++] = {glm::mix(a.place, b.place, t), glm::mix(a.uv, b.uv, t), glm::mix(a.point, b.point, t),
                  glm::mix(a.color, b.color, t)};
  }
  return made;
}
}  // namespace

void Painter::quad(const Corner* corners, const Shape& shape) {
  std::array<Corner, 8> first, second;  // a quad cut by four lines has at most eight corners
  const Area& clip = state_.clip;
  if (std::all_of(corners, corners + 4, [&](auto& each) { return clip.contains(each.place); }))
    return put(corners, 4, shape);
  // The clip and the places are both in pixels before the zoom. Each cut reads what the last one
  // wrote, so the two arrays take turns and the result ends up in second.
  size_t count = cutAt(corners, 4, first.data(), 0, clip.min.x, 1);
  count = cutAt(first.data(), count, second.data(), 0, clip.max.x, -1);
  count = cutAt(second.data(), count, first.data(), 1, clip.min.y, 1);
  count = cutAt(first.data(), count, second.data(), 1, clip.max.y, -1);
  // If nothing is left, the piece stays empty, and draw() passes over a batch without indices.
  if (count >= 3) put(second.data(), count, shape);
}

// --- Sorting

void Painter::beginPiece(const Texture* texture, const Area& bounds, bool large) {
  constexpr size_t kMostSteps = 64;
  // As seen after the zoom, since the order only matters where surfaces really meet on the screen.
  const auto span = Touched::spanOf({state_.seen(bounds.min), state_.seen(bounds.max)}, screenSize());
  auto fits = [&](const Batch& batch) {
    // Large plain surfaces keep to themselves: a textured piece joining them would make them all
    // use the shader with the lookup.
    if (large || batch.large) return !texture && !batch.texture && large == batch.large;
    return !texture || !batch.texture || batch.texture == texture;
  };
  // As far back as what it covers allows.
  size_t found = batches_.size();
  // Goes from the newest batch to older ones and remembers the oldest that fits. A batch that it
  // overlaps may still take it, because pieces keep their order within a batch, but nothing older
  // may: the surface would then slip below what it should cover. The limit on steps keeps the
  // search short, at the price of a batch more.
  for (size_t i = batches_.size(), steps = 0; i-- > 0 && steps < kMostSteps; ++steps) {
    if (fits(batches_[i])) found = i;
    if (batches_[i].touched.overlaps(span)) break;
  }
  if (found == batches_.size()) batches_.push_back({texture, large, {}, 0, 0});
  Batch& batch = batches_[found];
  // A batch that was plain so far takes on the texture, and from then on only accepts this one or
  // none.
  if (texture) batch.texture = texture;
  batch.touched.add(span);
  pieces_.push_back({uint32_t(found), uint32_t(indices_.size()), 0});
}

void Painter::sort() {
  // Adds to counts that start at 0 in beginPiece(), so this may run only once for each build.
  for (Piece& piece : pieces_) batches_[piece.batch].count += piece.count;
  uint32_t first = 0;
  // Counts of 6 and 12 give starts of 0 and 6. Copying moves them on to 6 and 18, and the last
  // loop takes the counts off again.
  for (Batch& batch : batches_) batch.first = std::exchange(first, first + batch.count);
  sorted_.resize(indices_.size());
  for (Piece& piece : pieces_) {
    uint32_t& to = batches_[piece.batch].first;
    std::copy_n(indices_.begin() + piece.first, piece.count, sorted_.begin() + to);
    to += piece.count;
  }
  for (Batch& batch : batches_) batch.first -= batch.count;
}

void Painter::forget() {
  // All four go together, since pieces point into batches and indices, and indices into vertices.
  vertices_.clear();
  indices_.clear();
  batches_.clear();
  pieces_.clear();
}

// --- The whole picture

void Painter::visit(Object& object, const PaintState& from) {
  if (!object.active()) return;
  Rect* rect = object.rect();
  // Without a rectangle there is nothing to draw, but the state still reaches the children.
  if (!rect) {
    for (auto& child : object.children()) visit(*child, from);
    return;
  }
  PaintState state = from;
  // All widgets of the object change the state before the first one draws, so their order doesn't
  // decide who sees the change.
  for (Widget* widget : rect->widgets_)
    if (widget->enabled()) widget->surround(state);
  // This leaves out everything below the object too.
  if (state.opacity <= 0 || state.clip.empty()) return;

  stand(object, state);
  bool overlay = false;
  for (Widget* widget : rect->widgets_) {
    if (!widget->enabled() || units_.x * units_.y <= 0) continue;
    widget->draw(*this);
    overlay = overlay || widget->hasOverlay();
  }
  PaintState within = state;
  // Narrows the clip for the children only; the object's own widgets keep the wider one. The
  // exchange empties it, so that it isn't handed down further.
  if (within.inside) within.clip = within.clip.shared(*std::exchange(within.inside, {}));
  for (auto& child : object.children()) visit(*child, within);
  if (!overlay) return;
  // The children have put their own state and axes in place, so those of this object are set again
  // before it draws over them.
  stand(object, state);
  for (Widget* widget : rect->widgets_)
    if (widget->enabled() && widget->hasOverlay()) widget->drawOverlay(*this);
}

void Painter::stand(const Object& object, const PaintState& state) {
  const Mat4& world = object.world();
  state_ = state;
  // The columns of the matrix: where a step of one unit to the right or up leads on the screen,
  // and where the local origin lies.
  across_ = Vec2(world[0]);
  up_ = Vec2(world[1]);
  origin_ = Vec2(world[3]);
  units_ = {glm::length(across_), glm::length(up_)};
  upright_ = std::abs(across_.y) < 1e-4f && across_.x > 0 && up_.y > 0;
}

void Painter::build() {
  // Fitting and arranging come before the test, so that a change they report still counts for this
  // build.
  for (UiRoot* root : uiRoots()) root->fit();
  settleArrangements();
  if (!stale_ && textVersion_ == textVersion()) return;
  stale_ = false;
  uploadedTo_ = 0;
  ++builds_;
  PaintState whole;
  whole.clip = {Vec2(0), screenSize()};
  // Letters that are new may rearrange the textures of those before them, and a window that opens has some
  // step back: then all is placed once more.
  constexpr int kMostTries = 4;
  for (int i = 0; i < kMostTries; ++i) {
    // Noted before the walk: if letters change the textures meanwhile, the versions differ and the
    // walk is repeated. Should that still be so after the last try, the next build() starts over.
    textVersion_ = textVersion();
    // Uses the answer of the walk before, as a window further on may be the one that decides.
    // While nothing opens or closes, one walk is enough.
    whole.isBehind = isOutOfFocus_;
    fillsScreen_ = isOutOfFocus_ = keepsFocus_ = false;
    forget();
    for (UiRoot* root : uiRoots()) visit(root->object(), whole);
    if (textVersion_ == textVersion() && whole.isBehind == isOutOfFocus_) break;
  }
  sort();
}

bool Painter::fillsScreen() {
  build();
  return fillsScreen_;
}

// Those that are looked at for the first time, all at once.
void Painter::drawPictures() const {
  // A set, because several batches may use the same texture and it needs only one job.
  std::set<const Texture*> missing;
  for (const Batch& batch : batches_)
    if (batch.texture && !hasCopy(*batch.texture)) missing.insert(batch.texture);
  if (missing.empty()) return;
  std::vector<std::function<void()>> jobs;
  for (const Texture* each : missing) jobs.emplace_back([each] { each->image(); });
  runTogether(std::move(jobs));
}

void Painter::draw() {
  build();
  drawPictures();
  // Comes before any batch is drawn, so that the UI itself stays sharp. Behind a surface that
  // fills the screen it would be wasted work.
  if (isOutOfFocus_ && !fillsScreen_) putOutOfFocus();
  // Made at the first drawing, as programs and buffers need a context, which build() does without.
  if (!gpu_) gpu_ = std::make_unique<Gpu>();
  if (uploadedTo_ != glContext()) gpu_->stream.fill(vertices_.data(), vertices_.size(), sorted_);
  uploadedTo_ = glContext();
  glEnable(GL_BLEND);
  // Alpha has factors of its own so that it adds up: 0.5 over 0.5 gives 0.5 + 0.5 * 0.5 = 0.75,
  // where the factors for colour would leave 0.5.
  glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  Program* used = nullptr;
  for (const Batch& batch : batches_) {
    if (!batch.count) continue;
    Program& program = batch.texture ? gpu_->pictures : gpu_->plain;
    // The uniforms are set whenever the program changes, which happens as seldom as the order of
    // the batches allows. That order must be kept, since later batches lie on top.
    if (used != &program) {
      program.use();
      program.set("screen", screenSize());
      program.set("picture", 0);
      used = &program;
    }
    if (batch.texture) bindTexture(0, batch.texture);
    gpu_->stream.draw(batch.first, batch.count);
  }
}

Painter::Figures Painter::figures() const { return {builds_, vertices_.size(), batches_.size()}; }

}  // namespace engine
