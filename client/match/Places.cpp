/*
 * Chooses where the dancers of a match stand, and later brings whoever leads to the front. setPos
 * picks a table for the mode and the number of dancers, has rows added where it may be too short,
 * and sets everybody down. After that updatePosition runs in each step: now and then it names a
 * new leader, and in between it eases him forward and the one before him back. Both share posChar,
 * whose first places are the front ones.
 */
#include "client/match/Places.h"

#include <algorithm>
#include <array>

#include "client/characters/Mirel.h"
#include "client/match/Dance.h"
#include "engine/core/Loop.h"

using namespace engine;

using Table = std::vector<Vec3>;

// At a large party more rows stand behind, with places at these x, and each second one in the gaps of the
// others.
using Row = std::array<float, 6>;
// A smaller z is further back. Eight places that end at z -80, for 16 dancers with kPairs: six
// more stand at -97, and the last two at -114 with x 0 and -20, moved by kAside. A table that is
// long enough comes back as it was.
static Table withRowsBehind(Table places, const Row& row, size_t dancers) {
  constexpr float kBetween = 17, kAside = -10;
  // Needs at least one place, for there is no smallest of none.
  const float last = std::ranges::min(places, {}, &Vec3::z).z;
  for (size_t i = 0; places.size() < dancers; ++i) {
    const size_t behind = i / row.size();
    places.emplace_back(row[i % row.size()] + kAside * float(behind % 2), 0,
                        last - kBetween * float(1 + behind));
  }
  return places;
}
static constexpr Row kPairs{10, -10, 50, 30, -30, -50},  // side by side
    kBetweenOthers{19, -19, 42, -42, 63, -63};           // one sees them in the gaps

Table Places::forInviting(size_t dancers) {
  const Table places{{35, 0, 0},   {-35, 0, 0},   {28, 0, -30}, {-28, 0, -30},
                     {15, 0, -60}, {-15, 0, -60}, {10, 0, -80}, {-10, 0, -80}};
  return withRowsBehind(places, kPairs, dancers);
}
Table Places::forPairs(size_t dancers) {
  const Table places{{10, 0, -10}, {-10, 0, -10}, {-30, 0, -50}, {-50, 0, -50},
                     {50, 0, -50}, {30, 0, -50},  {10, 0, -80},  {-10, 0, -80}};
  return withRowsBehind(places, kPairs, dancers);
}
// One team at the left and one at the right: each may be the larger one.
static Table forTeams(size_t dancers) {
  // Places with an even index lie at the right and those with an odd one at the left; setPos
  // relies on that when it gives each team every second slot.
  const Table places{{30, 0, -20}, {-30, 0, -20}, {60, 0, -60}, {-60, 0, -60},
                     {20, 0, -60}, {-20, 0, -60}, {40, 0, -90}, {-40, 0, -90}};
  // Twice as many, because all may be in one team: five dancers of one team take slots 0, 2 to 8
  // or 1, 3 to 9, which needs ten places.
  return withRowsBehind(places, kBetweenOthers, 2 * dancers);
}
static Table forSingles(size_t dancers) {
  if (dancers <= 3)
    return {{0, 0, -30},  {-30, 0, -50}, {30, 0, -50}, {-60, 0, -50},
            {60, 0, -50}, {-40, 0, -50}, {40, 0, -50}};
  if (dancers == 4)
    return {{-5, 0, -30},  {35, 0, -50}, {5, 0, -60},   {-35, 0, -50},
            {-60, 0, -50}, {60, 0, -50}, {-40, 0, -50}, {40, 0, -50}};
  if (dancers == 5)
    return {{0, 0, -30},   {30, 0, -45}, {-30, 0, -45}, {15, 0, -65}, {-15, 0, -65},
            {-60, 0, -50}, {60, 0, -50}, {-40, 0, -50}, {40, 0, -50}};
  // Ten places set by hand; only this table for singles can grow. The eleventh dancer stands at x
  // 19, z -82.
  const Table many{{-5, 0, -30}, {25, 0, -45},  {-25, 0, -45}, {-45, 0, -65}, {45, 0, -65},
                   {5, 0, -65},  {-60, 0, -50}, {60, 0, -50},  {-40, 0, -50}, {40, 0, -50}};
  return withRowsBehind(many, kBetweenOthers, dancers);
}

Vec3 Places::at(size_t slot) const {
  // A slot behind the end gives the last place, and an empty table the origin, so callers need not
  // check the slot.
  return posChar.empty() ? Vec3(0) : posChar[std::min(slot, posChar.size() - 1)];
}

void Places::stand(Mirel& dancer, Vec3 at, float yaw) {
  dancer.resetAction();
  dancer.removeAction();
  dancer.action = Base::STAND;
  dancer.tag.clearShadow();
  // Without a body only the state is reset; there is nothing to place or turn.
  if (!dancer.gameObj) return;
  dancer.setPosition(at);
  dancer.setAngle(int(yaw));
}

void Places::approach(Mirel& dancer, Vec3 goal) {
  // Each call goes a fifth of what is left: from 0 to 30 by way of 6, 10.8 and 14.64. It slows
  // down near the goal and doesn't pass it.
  constexpr float kShare = 0.2f;
  if (dancer.gameObj) dancer.gameObj->setPosition(lerp(dancer.gameObj->position(), goal, kShare));
}

// The rows behind hide each other, but nobody looks in vain for himself: he changes with the last one whom
// all see.
static void bringOwnForward(Places::Dancers& dancers) {
  constexpr size_t kSeen = 10;
  const auto own = std::ranges::find(dancers, Mirel::own(), [](const auto& each) { return each.get(); });
  // Somebody at index 12 changes with index 9, the last one seen. Whoever is among the first ten
  // stays.
  if (own != dancers.end() && own - dancers.begin() >= long(kSeen))
    std::iter_swap(own, dancers.begin() + kSeen - 1);
}

// The dancers come as a copy, so bringing one forward leaves the caller's order as it was.
void Places::setPos(Dancers dancers, int danceMode, std::span<const int32_t> idCouple, bool isInviting) {
  const size_t count = dancers.size();
  bringOwnForward(dancers);
  posChar = danceMode == Dance::MODE_GROUP    ? forTeams(count)
            : danceMode == Dance::MODE_NORMAL ? forSingles(count)
            : isInviting                      ? forInviting(idCouple.size())
                                              : forPairs(idCouple.size());
  // Index 1 belongs to team 1, which begins at slot 0; the other team begins at slot 1. Steps of
  // two keep them apart.
  size_t nextOfTeam[] = {1, 0};  // the teams take turns
  for (size_t i = 0; i < count; ++i) {
    if (!dancers[i]) continue;
    Mirel& dancer = *dancers[i];
    Vec3 place = at(i);
    float yaw = 0;
    if (danceMode == Dance::MODE_COUPLE) {
      // Whoever is missing in idCouple gets the slot just behind its end, and at() keeps that
      // within the table.
      const auto slot = size_t(std::ranges::find(idCouple, dancer.ID) - idCouple.begin());
      place = at(slot);
      yaw = yawOfPair(slot);
    } else if (danceMode == Dance::MODE_GROUP) {
      size_t& slot = nextOfTeam[dancer.team == 1];
      place = at(slot);
      slot += 2;
    } else if (count <= 2) {
      constexpr float kApart = 30;
      // One dancer stands at x 0, two at 15 and -15. The table is not asked here.
      place = {kApart / 2 * float(count - 1) - kApart * float(i), 0, -50};
    }
    stand(dancer, place, yaw);
  }
  no1_ = lastNo1_ = dancers.empty() ? nullptr : dancers.front();
  poschange_ = Vec3(0);
  // With no leader noted, nobody of a team moves until one of them has scored.
  fronts_.clear();
}

// --- Whoever leads

static Ref<Mirel> find(const Places::Dancers& dancers, int32_t id) {
  const auto found = std::ranges::find_if(dancers, [id](auto& each) { return each && each->ID == id; });
  return found == dancers.end() ? nullptr : *found;
}

void Places::updatePosition(const Dancers& dancers, int danceMode, const Scores& scores) {
  constexpr float kBetween = 3;
  TimeUpdate_ += kStepSeconds;
  // Only a change of leader sets the time back to 0. After a quiet while the next change therefore
  // comes at once, but two in a row are more than three seconds apart.
  const bool isDue = TimeUpdate_ > kBetween;
  danceMode == Dance::MODE_GROUP ? followLeaders(dancers, scores, isDue)
                                 : followLeader(dancers, scores, isDue);
}

void Places::followLeader(const Dancers& dancers, const Scores& scores, bool isDue) {
  // The first entry counts as the best, so the list has to be in order. While he has no points,
  // nobody is brought forward.
  if (isDue && !scores.scoreList.empty() && scores.scoreList.front().newScores > 0) {
    const Ref<Mirel> best = find(dancers, scores.scoreList.front().id);
    if (best && best.get() != no1_.get()) {
      // Noted before he moves, for the one who led until now goes to this place.
      poschange_ = best->GetPosition();
      lastNo1_ = std::exchange(no1_, best);
      TimeUpdate_ = 0;
    }
  }
  if (no1_) approach(*no1_, at(0));
  if (lastNo1_) approach(*lastNo1_, poschange_);
}

void Places::followLeaders(const Dancers& dancers, const Scores& scores, bool isDue) {
  constexpr float kInFront = 5;
  for (const int team : {0, 1}) {
    Front& front = fronts_[team];
    // The same front places as in setPos: slot 0 for team 1, slot 1 for team 0.
    const Vec3 slot = at(team == 1 ? 0 : 1);
    const auto best = std::ranges::find(scores.scoreList, team, &ScorePlayer::team);
    const bool isAny = isDue && best != scores.scoreList.end() && best->newScores > 0;
    const Ref<Mirel> leader = isAny ? find(dancers, best->id) : nullptr;
    if (leader && leader.get() != front.leader.get()) {
      // Whoever of the team is within 5 of the front place has to make room. If nobody is that
      // near, the one noted earlier stays.
      for (auto& each : dancers)
        if (each && each->team == team && glm::distance(each->GetPosition(), slot) < kInFront)
          front.before = each;
      front.change = leader->GetPosition();
      front.leader = leader;
      // Both teams share this time, but isDue was settled before the loop, so both can change
      // leaders in one step.
      TimeUpdate_ = 0;
    }
    // When the best one already stands in front, he is found as his own forerunner, and nobody has
    // to move.
    if (!front.leader || front.leader.get() == front.before.get()) continue;
    approach(*front.leader, slot);
    if (front.before) approach(*front.before, front.change);
  }
}
