/*
 * Plays a recorded match again: startOf rebuilds its start, the constructor brings the dancers,
 * and the take functions hand out keys, faces, results and couples as the time comes. Each kind
 * has its own place in the record, which only moves forwards, so the record must be in order of
 * time. The destructor gives the player back his own look.
 */
#include "client/match/Replay.h"

#include <algorithm>

#include "client/base/myReader.h"
#include "client/characters/WornPart.h"
#include "client/match/Dance.h"
#include "client/social/onSite.h"
#include "engine/ui/spaces.h"

using namespace engine;

// Older records know no teams: all dance for themselves.
static bool hasTeams(const RecordDance& record) {
  return record.DanceMode == Dance::MODE_GROUP && !record.listCoupleInfo.empty();
}

DanceStart Replay::startOf(const RecordDance& record) {
  myReader in{BytesView(record.msg)};
  DanceStart start(in);
  // What the record says replaces what was read from the stored message.
  start.danceMapIndex = record.danceMapIndex;
  start.DanceStyle = record.DanceStyle;
  // Without the pairs nobody knows who was in which team, so such a match is shown as a normal
  // one.
  const bool isLost = record.DanceMode == Dance::MODE_GROUP && !hasTeams(record);
  start.DanceMode = isLost ? int(Dance::MODE_NORMAL) : record.DanceMode;
  start.level = record.level;
  start.isBeachMap = record.isBeachMap;
  return start;
}

Replay::Replay(const RecordDance& record) : record_(record), curResutReplay_(record.dancers.size()) {
  constexpr Vec3 kAside{0, 100, 0};
  Mirel* const own = Mirel::own();
  for (const auto& each : record_.dancers) {
    if (own && own->ID == each.idUser) {
      // Noted before the recorded clothes replace them, for the destructor puts them on again.
      for (const auto& part : own->clothes.listPart) ownClothes_.push_back(part->idPart);
      own->clothes.SetListPart(each.listPart);
      dancers.emplace_back(own);
      continue;
    }
    std::vector<WornPart> parts;
    for (const int16_t part : each.listPart) parts.push_back({part, {}});
    auto& who = people_.emplace_back(makePerson(each.idUser, each.nameUser, each.genderUser, parts));
    who->body.createBody(false);
    dancers.emplace_back(*who);
  }
  if (hasTeams(record_)) {
    const std::vector<int32_t>& red = record_.listCoupleInfo.front().idCoupleChange;
    // Only the red team is listed; everybody else belongs to team 1.
    for (auto& each : dancers) each->team = std::ranges::count(red, each->ID) > 0 ? 0 : 1;
  }
  // Noted clothes mean that the player dances here himself. Otherwise his body is hidden and set
  // aside.
  if (!own || !ownClothes_.empty()) return;
  own->body.hideModel();
  own->setPosition(kAside);
}

Replay::~Replay() {
  for (auto& each : people_) each->removePlayer();
  Mirel* const own = Mirel::own();
  if (!own) return;
  own->team = -1;
  if (!ownClothes_.empty()) own->clothes.SetListPart(ownClothes_);
  own->body.showModel();
}

// Older records don't know it.
Vec2 Replay::screen() const {
  const bool isKnown = record_.screen.x > 0 && record_.screen.y > 0;
  return isKnown ? record_.screen : screenSize();
}

// --- What comes next

// The finish key is judged by its time: it comes a little earlier.
const RecordKeyMain* Replay::takeKey(int32_t time) {
  constexpr int32_t kEarly = 100, kEarlyFinish = 600;
  if (curKeyMainReplay_ >= record_.listKeyMainChar.size()) return nullptr;
  const RecordKeyMain& next = record_.listKeyMainChar[curKeyMainReplay_];
  // Only the next key is looked at. One at 10000 is given out from 9900 on, the finish key from
  // 9400 on. Each call gives one key at most, so several that are due need several calls.
  if (next.timeKey > time + (next.keyState == Dance::ENTER ? kEarlyFinish : kEarly)) return nullptr;
  ++curKeyMainReplay_;
  return &next;
}

const RecordAction* Replay::takeAction(int32_t time) {
  if (curActionReplay_ >= record_.listRecordAction.size()) return nullptr;
  const RecordAction& next = record_.listRecordAction[curActionReplay_];
  return next.timeKey <= time ? ++curActionReplay_, &next : nullptr;
}

std::vector<RecordKey> Replay::takeResults(int measure) {
  std::vector<RecordKey> results;
  for (size_t i = 0; i < record_.dancers.size(); ++i) {
    const auto& all = record_.dancers[i].listResut;
    // Takes all up to this measure, so results of a measure that was skipped still come. Each
    // dancer has his own place in the list.
    for (size_t& next = curResutReplay_[i]; next < all.size() && all[next].Key <= measure; ++next)
      results.push_back(all[next]);
  }
  return results;
}

const RecordCouple* Replay::takeCouple() {
  const auto& all = record_.listCoupleInfo;
  // The constructor only looked at the first entry, so it is still the first to be given out here.
  return curCoupleReplay_ < all.size() ? &all[curCoupleReplay_++] : nullptr;
}
