/*
 * Keeps the places of one seat as lists that share an index: the points to sit on, whether each is
 * taken, and the points to stand at first. Both constructors size the seat lists and then search
 * the scene object for its numbered points; the points to stand at are found in the scene or made
 * as needed. setSitable changes the flags that the free-place getters read, and a position without
 * a point falls back to another point or to the origin.
 */
#include "client/world/ChairObj.h"

#include <algorithm>
#include <charconv>

#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "engine/animation/Animation.h"

using namespace engine;

// --- Its points

ChairObj::ChairObj(int id, int numSeat, Object& obj) {
  ID = int16_t(id);
  nSeat = numSeat;
  gameObj = obj;
  seat_.resize(size_t(numSeat));
  isAble_.resize(size_t(numSeat));
  findSeats();
}

// Names must be numbered from 0 without a gap: posS0 and posS2 count as 2 places, and findSeats
// then drops index 2.
static int countSeats(Object& obj) {
  int count = 0;
  obj.visit([&](Object& each) { count += each.name.starts_with("posS"); });
  return count;
}

// In the furniture's own space. Place 2 gets x = -7 * 2 - 7 = -21 for ghe2 and -14 * 2 = -28 by
// the last rule; the two giuong tags have one spot for place 0 and another for the rest.
static Vec3 placeBefore(const std::string& tag, int place) {
  const auto i = float(place);
  if (tag == "giuong1" || tag == "giuong2") return {0, 0, place == 0 ? -5 : 21};
  if (tag == "ghe2") return {-7 * i - 7, 0, 12};
  return {-14 * i, 0, 12};
}

ChairObj::ChairObj(int id, int numSeat, int width, Object* obj) : width(width) {
  ID = int16_t(id);
  nSeat = numSeat;
  gameObj = obj;
  if (!obj) return;
  if (auto* clips = obj->get<Animation>()) clips->stop();
  if (numSeat == 0) nSeat = countSeats(*obj);
  seat_.resize(size_t(nSeat));
  isAble_.resize(size_t(nSeat));
  findSeats();
  // A single posJ serves all places, since getJoinTransform turns to entry 0 for a seat without
  // its own.
  if (Object* const own = obj->find("posJ")) {
    join_ = {own};
    return;
  }
  // Goes by the number given: with 0 nothing is made, join_ stays empty and getPosJoin answers
  // with the point to sit on.
  for (int i = 0; i < numSeat; ++i) {
    Object& point = Object::make("posJ" + std::to_string(i), obj);
    point.setRotation({1, 0, 0, 0});
    point.setLocalPosition(placeBefore(obj->tag, i));
    join_.push_back(point);
  }
}

void ChairObj::findSeats() {
  constexpr std::string_view kPoint = "posS";
  gameObj->visit([&](Object& each) {
    if (!each.name.starts_with(kPoint)) return;
    size_t index = 0;
    const char* const end = each.name.data() + each.name.size();
    // The whole rest of the name must be a number: posS12 gives 12, while posS and posS1a are
    // passed over.
    const auto [rest, error] = std::from_chars(each.name.data() + kPoint.size(), end, index);
    if (error == std::errc() && rest == end && index < seat_.size()) seat_[index] = each;
  });
}

void ChairObj::addPosJoin(int index, Object* part, int16_t action) {
  if (!part) return;
  if (index == -1) {
    if (Object* const own = part->find("posJ")) join_ = {own};
    return;
  }
  const auto place = size_t(index);
  Object& point = Object::make("posJ", part);
  point.setLocalPose({1, 0, 8}, {1, 0, 0, 0}, Vec3(1));
  // Parts may come in any order: index 2 on empty lists makes them 3 long, with 0 and 1 blank
  // until theirs arrive, and a lower index later doesn't shorten them.
  join_.resize(std::max(join_.size(), place + 1));
  parts_.resize(std::max(parts_.size(), place + 1));
  join_[place] = point;
  parts_[place] = {point, action};
}

// --- Free places

int ChairObj::GetSeatableIndex() const {
  const auto found = std::find(isAble_.begin(), isAble_.end(), false);
  return found == isAble_.end() ? -1 : int(found - isAble_.begin());
}

int ChairObj::getSeatable() const {
  const int index = GetSeatableIndex();
  return index == -1 ? kNoPlace : index;
}

int ChairObj::getIndexAble() const {
  const int free = getSeatable();
  // The -1 arises only without a scene object, and setSitable maps it back to place 0.
  return !gameObj && isAble_.size() > 1 && free == 0 ? -1 : free;  // -1 means the first place too
}

bool ChairObj::checkCanSit(int index) const {
  return index >= 0 && size_t(index) < isAble_.size() && !isAble_[size_t(index)];
}

void ChairObj::setSitable(int index, bool taken, Mirel* who) {
  const auto place = size_t(std::max(index, 0));
  if (place >= isAble_.size()) return;
  isAble_[place] = taken;
  playWhileTaken(who);
}

// A swing swings while somebody sits on it.
void ChairObj::playWhileTaken(Mirel* who) {
  auto* const clips = gameObj ? gameObj->get<Animation>() : nullptr;
  if (!clips || !clips->defaultClip() || Place::gI().mapCurrent() == maps::kOverview ||
      gameObj->tag == "ActionItem")
    return;
  // The flags are already changed here, so the clip stops with the last one to leave and keeps
  // running while others stay.
  if (std::find(isAble_.begin(), isAble_.end(), true) == isAble_.end()) return clips->stop();
  if (!clips->isPlaying()) clips->play();
  if (who) who->isSetParentChair = true;
}

void ChairObj::reset() { isAble_.assign(isAble_.size(), false); }

// --- Where

static Object* pointAt(const std::vector<Ref<Object>>& points, int index) {
  return index >= 0 && size_t(index) < points.size() ? points[size_t(index)].get() : nullptr;
}

static Vec3 positionOf(const Object* point) { return point ? point->position() : Vec3(0); }

Vec3 ChairObj::getPosTo() const { return positionOf(pointAt(join_, 0)); }

Vec3 ChairObj::getPosJoin(int seat) const {
  return join_.empty() ? getPosSit(seat) : positionOf(getJoinTransform(seat));
}

Object* ChairObj::getJoinTransform(int seat) const {
  return pointAt(join_, seat >= 0 && size_t(seat) < join_.size() ? seat : 0);
}

Vec3 ChairObj::getPosSit(int seat) const { return positionOf(pointAt(seat_, seat)); }

Object* ChairObj::getPosSitObj(int seat) const {
  Object* const point = pointAt(seat_, seat);
  return point ? point : gameObj.get();
}

Vec3 ChairObj::getPosGetLine(int seat) const {
  const Object* const first = pointAt(join_, 0);
  return first ? first->position() + first->forward() * (10 * float(seat)) : Vec3(0);
}

float ChairObj::getAngleSeat(int seat) const {
  // A negative seat becomes a huge size_t and fails the check; seats without an added part give 0.
  const Object* const point = size_t(seat) < parts_.size() ? parts_[size_t(seat)].join.get() : nullptr;
  return point ? point->euler().y : 0;
}

int16_t ChairObj::getActionSeat(int seat) const {
  return size_t(seat) < parts_.size() ? parts_[size_t(seat)].action : int16_t(0);
}

// --- The map's own seats

static Vec3 placeBeforeSeat(int map, const std::string& tag, int place, int count) {
  const auto i = float(place), n = float(count);
  // Centred on the furniture, 16 apart: for 3 places x is -16, 0 and 16.
  const Vec3 inRow{16 * i - (8 * n - 8), 0, 10};
  const bool isSmall = (map >= 0 && map <= 4) || (map >= 100 && map <= 103) || map >= 9900;
  if (const auto& toSeat = maps::of(map).toSeat) return *toSeat;
  if (!isSmall || tag == "giuong1" || tag == "giuong2") return inRow;
  if (tag == "sofa") return map == 4 ? Vec3(8, 0, 1.7f) : Vec3(0.8f, 0, 0);
  if (tag == "chair") return {0, 0, 0.8f};
  if (tag == "chairForward") return {0.4f * i - 0.2f, 0, 0.8f};
  return inRow;
}

void ChairObj::CreatePosJoin() {
  for (int i = 0; i < nSeat; ++i) {
    Object& point = Object::make("posJ" + std::to_string(i), gameObj.get());
    point.setLocalPose(placeBeforeSeat(Place::gI().mapCurrent(), gameObj->tag, i, nSeat), {1, 0, 0, 0},
                       Vec3(1));
    // Appends, so it belongs once after the first constructor, which leaves join_ empty.
    join_.push_back(point);
  }
}
