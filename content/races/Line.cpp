/*
 * Turns a few corners into straight and round pieces, and finds places on them by the way driven.
 * The constructor lays the pieces end to end, and only then sets the marks, because these are read
 * through spot. From a way, spot finds the piece, the place and the height; nearest goes back from
 * a place to a way, starting at the closest mark. A yaw of 0 looks to +z and 90 to +x.
 */
#include "content/races/Line.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>

#include "engine/modelling/kTurn.h"

using namespace engine;

namespace content {

static Vec2 wayOf(float yaw) {
  const float a = glm::radians(yaw);
  return {std::sin(a), std::cos(a)};
}

static float yawOf(Vec2 way) { return glm::degrees(std::atan2(way.x, way.y)); }

Line::Line(const std::vector<Corner>& corners, std::vector<Hill> hills, bool isClosed)
    : isClosed_(isClosed), hills_(std::move(hills)) {
  const size_t count = corners.size();
  const Vec2 begin = isClosed ? (corners.back().at + corners.front().at) / 2.f : corners.front().at;
  Vec2 at = begin;
  for (size_t i = isClosed ? 0 : 1; i < (isClosed ? count : count - 1); ++i) {
    const Vec2 corner = corners[i].at, next = isClosed && i + 1 == count ? begin : corners[i + 1].at;
    // The remainder takes the short way round: from 170 to -170 is a turn of 20 to the right, not
    // of -340.
    const float in = yawOf(corner - at), turn = std::remainder(yawOf(next - corner) - in, 360.f);
    // So far before and behind the corner the bend touches the straights. At radius 900 and a
    // right angle that is 900, and the bend is about 1414 long.
    const float cut = corners[i].radius * std::tan(glm::radians(std::abs(turn)) / 2);
    const float straight = glm::distance(at, corner) - cut;
    if (straight < 0) throw std::logic_error("no room for the bend at corner " + std::to_string(i));
    add(at, in, 0, straight);
    add(corner - wayOf(in) * cut, in, std::copysign(1 / corners[i].radius, turn),
        glm::radians(std::abs(turn)) * corners[i].radius);
    at = corner + wayOf(in + turn) * cut;
  }
  const Vec2 end = isClosed ? begin : corners.back().at;
  add(at, yawOf(end - at), 0, glm::distance(at, end));
  for (float way = 0; way < length_; way += kMark) marks_.push_back(flat(spot(way).at));
}

void Line::add(Vec2 at, float yaw, float bend, float length) {
  // A corner that does not turn gives a bend of length 0, which is dropped here.
  if (length <= 0) return;
  pieces_.push_back({length_, at, yaw, bend, length});
  length_ += length;
}

Line::Spot Line::spot(float way) const {
  way = isClosed_ ? way - std::floor(way / length_) * length_ : std::clamp(way, 0.f, length_);
  // Pieces lie in the order of their beginnings, so the one before the first that begins later
  // holds this way.
  const auto after = std::ranges::upper_bound(pieces_, way, {}, &Piece::from);
  const Piece& piece = after == pieces_.begin() ? *after : *(after - 1);
  const float far = way - piece.from, yaw = piece.yaw + glm::degrees(far * piece.bend);
  Vec2 at = piece.at + wayOf(piece.yaw) * far;
  // Goes from the piece to the middle of its circle and back out at the new yaw. With yaw 0,
  // radius 900 and a quarter driven, that is 900 ahead and 900 to the right. A bend below 0 puts
  // the middle on the left.
  if (piece.bend != 0) at = piece.at + (wayOf(piece.yaw + 90) - wayOf(yaw + 90)) / piece.bend;
  float high = 0;
  for (const Hill& hill : hills_) {
    const float part = std::clamp((way - hill.from) / (hill.to - hill.from), 0.f, 1.f);
    high += hill.high * (1 - std::cos(part * kTurn)) / 2;
  }
  return {{at.x, high, at.y}, yaw, piece.bend};
}

Vec3 Line::Spot::ahead() const {
  const Vec2 way = wayOf(yaw);
  return {way.x, 0, way.y};
}

Vec3 Line::Spot::beside(float right, float up) const {
  const Vec2 side = wayOf(yaw + 90) * right;
  return at + Vec3(side.x, up, side.y);
}

float Line::Piece::turn() const { return glm::degrees(length * bend); }

float Line::nearest(Vec2 place) const {
  const auto far = [&](Vec2 mark) { return glm::dot(mark - place, mark - place); };
  float best = kMark * float(std::ranges::min_element(marks_, {}, far) - marks_.begin());
  for (int i = 0; i < 2; ++i) {
    const Spot near = spot(best);
    // Steps along the road's direction by how far the place lies ahead. The second round corrects
    // what a bend leaves over. On a closed line the result can fall a little outside 0 to length,
    // which spot wraps.
    best += glm::dot(place - flat(near.at), wayOf(near.yaw));
  }
  return isClosed_ ? best : std::clamp(best, 0.f, length_);
}

float Line::distance(Vec2 place) const { return glm::distance(place, flat(spot(nearest(place)).at)); }

}  // namespace content
