/*
 * Composes what is pressed in a dance and later judges what clients say they pressed. Composer
 * goes through the song once, measure by measure, writing into the reply and noting the same in
 * DanceKeys, so that client and server hold the same keys. The order of the writes is the format
 * of the message. The match keeps the DanceKeys and asks isRight() and resultOf() while it is
 * danced. The pictures that some codes stand for are sent apart from that, before the keys.
 */
#include "server/match/danceKeys.h"

#include <algorithm>

#include "client/data/AssetKind.h"
#include "client/match/KeyRow.h"
#include "client/match/kinds.h"
#include "client/net/Cmd_Message.h"
#include "content/Built.h"
#include "content/tables/modelIds.h"
#include "content/tables/pictureIds.h"
#include "server/World.h"

namespace server {

namespace {

// Levels go from 0 to 2 and arrows from 1 to 4.
constexpr int kHardest = 2, kArrows = 4;
// Codes of keys that are pictures of the server, open or covered; the arrow is added.
constexpr int kPicture = 1000, kCoveredPicture = 10'000;

// The first measures are for those who have never played. Later ones ask for more, and harder levels also for
// other kinds of keys.
class Composer {
 public:
  // The level is clamped because it is an index into the small tables below: 5 counts as 2, and -1
  // as 0. Song, rules and reply are held by reference and must outlive the composer.
  Composer(World& world, const BeatMap& song, const DanceRules& rules, Reply& reply)
      : world_(world), song_(song), rules_(rules), level_(std::clamp(rules.level, 0, kHardest)), out_(reply) {
    made_.measures.resize(song.listAni.size());
  }

  // Measures first: writeExtras() needs the offsets and the check that write() has chosen. The
  // result is moved out at the end, so a composer serves once.
  DanceKeys compose() {
    for (int i = 0; i < song_.count(); ++i) write(i);
    out_.b(rules_.isCouple);
    if (rules_.isCouple) out_.z(true).z(true);
    writeExtras();
    return std::move(made_);
  }

 private:
  int random(int from, int below) { return world_.network.clock.random(from, below); }

  // So many keys or bubbles.
  int countOf(int measure) {
    const AnimateClip& clip = song_.listAni[size_t(measure)];
    const bool isEdge = measure == 0 || measure == song_.count() - 1;
    const bool isPause = measure >= rules_.pauseFrom && measure <= rules_.pauseTo;
    if (clip.numberOfKey <= 0 || isEdge || isPause) return 0;
    constexpr int kPauseEach[] = {2, 4, 1000};  // measures
    // The turn advances also for a measure that then stays empty as a rest. Measures without keys
    // by the lines above don't count.
    const int turn = danced_++;
    // At level 0 every second turn is a rest, at level 1 every fourth, and at level 2 only one in
    // a thousand. A measure with a finish move keeps its keys.
    if (turn % kPauseEach[level_] == kPauseEach[level_] - 1 && !clip.isKeyFn) return 0;
    constexpr int kLeast[] = {2, 3, 4}, kMost[] = {4, 6, 8}, kGrowth = 6;
    // One more every six turns up to the limit: level 0 has 2 for turns 0 to 5, 3 for turns 6 to
    // 11, and then 4. Level 2 begins with 4 and reaches 8 at turn 24.
    return std::min(kLeast[level_] + turn / kGrowth, kMost[level_]);
  }

  void write(int number) {
    DanceKeys::Measure& measure = made_.measures[size_t(number)];
    const int count = countOf(number);
    measure.end = song_.listAni[size_t(number)].timeEnd();
    if (count > 0) made_.lastWithKeys = number;
    // From 0 to 7. The client adds it to its result and resultOf() takes it off again.
    if (level_ == kHardest && number > 0) measure.offset = random(0, 8);
    // The first measure with keys in the last two thirds of the song, and just one: of 60 measures
    // it is number 20 or the next that has keys. Pairs have none, as the last key of their
    // measures is the partner's.
    const bool isChecked = level_ == kHardest && !rules_.isCouple && made_.check == -1 && count > 0 &&
                           number >= song_.count() / 3;
    if (isChecked) made_.check = number, made_.checkTurn = random(0, kArrows);
    if (rules_.isBubbles) {
      measure.bubbles = count;
      out_.b(count);
      for (int i = 0; i < count; ++i) writeBubble(i, count, isChecked && i == count - 1);
      return;
    }
    measure.keys = keys(count);
    out_.b(int(measure.keys.size()));
    for (const int key : measure.keys) out_.s(key);
  }

  // In a pair every other key is the partner's, and passed over.
  std::vector<int> keys(int count) {
    // Partner's keys get the codes 9 to 12, which overlap neither 1 to 8 nor 13 to 16 that key()
    // uses. With at most 6 of one's own, a measure for a pair has up to 12 keys.
    constexpr int kMostOfPair = 6, kPartner = 8;
    std::vector<int> all;
    for (int i = 0; i < (rules_.isCouple ? std::min(count, kMostOfPair) : count); ++i) {
      all.push_back(key());
      if (rules_.isCouple) all.push_back(random(1, kArrows + 1) + kPartner);
    }
    return all;
  }
  int key() {
    constexpr int kPlainTurns = 4, kOther = 4, kCovered = 12;
    const int arrow = random(1, kArrows + 1);
    // countOf() has already counted this measure, so the first four turns have plain arrows. After
    // that two keys in three are still plain.
    if (level_ == 0 || danced_ <= kPlainTurns || random(0, 3) != 0) return arrow;
    const int kinds[] = {arrow + kOther, arrow + kCovered, arrow + kPicture, arrow + kCoveredPicture};
    // Level 1 knows only the first of these kinds, level 2 draws among all four.
    return kinds[level_ < kHardest ? 0 : random(0, int(std::size(kinds)))];
  }

  // To the left and to the right of the dancers, for two thumbs, and beside the list of scores.
  void writeBubble(int number, int count, bool isCheck) {
    constexpr float kLastBeat = 3;
    // With a tempo of 0.5, beat 3 becomes 150.
    const auto hundredths = [this](float beats) { return int(beats * song_.tempo * 100); };
    // Spread evenly from beat 1 to beat 3: five bubbles come at 1, 1.5, 2, 2.5 and 3. The max()
    // keeps a single one from dividing by zero; it comes at 1.
    const float beat = 1 + (kLastBeat - 1) * float(number) / float(std::max(count - 1, 1));
    // The first two turns and crowded measures have the plain kind 0. Otherwise level 0 draws from
    // 0 and 1, and level 2 from 0 to 3.
    const int usual = danced_ <= 2 || count > 4 ? 0 : random(0, 2 + level_);
    const int kind = isCheck ? int(BubbleInfo::Type_Slide) : usual;
    const int x = number % 2 == 0 ? random(22, 35) : random(66, 79);
    // Rows begin at 34, 50 and 66, and two neighbours share one, left and right. The seventh
    // bubble is in the first row again.
    const int y = 34 + 16 * (number / 2 % 3) + random(0, 3);  // none lies on the one before
    out_.b(kind).s(hundredths(beat)).s(x).s(y);
    // What follows depends on the kind, so these two lines have to agree with what the client
    // reads after each kind.
    if (kind == BubbleInfo::Type_Hold) out_.s(hundredths(0.5f));
    if (kind >= BubbleInfo::Type_Slide) out_.s(2 * random(0, 4));
  }

  // Models beside the dancers, what is added to the results, and the check.
  void writeExtras() {
    std::vector<int> showTimes, added;
    for (int i = 1; i < song_.count(); ++i) {
      // The stars stand beside the measure after the one with the finish move, so the loop looks
      // one back and begins at 1.
      if (song_.listAni[size_t(i - 1)].isKeyFn) showTimes.push_back(i);
      if (made_.measures[size_t(i)].offset > 0) added.push_back(i);
    }
    out_.s(int(showTimes.size()));
    for (const int each : showTimes) out_.s(each).s(content::kShowTimeStars);
    out_.s(int(added.size()));
    for (const int each : added) out_.s(each).b(made_.measures[size_t(each)].offset);
    out_.s(made_.check != -1);
    if (made_.check != -1) out_.s(made_.check).b(0).b(1).b(-1).b(made_.checkTurn);
  }

  World& world_;
  const BeatMap& song_;
  const DanceRules& rules_;
  const int level_;
  Reply& out_;
  DanceKeys made_;
  int danced_ = 0;
};

}  // namespace

DanceKeys composeKeys(World& world, const BeatMap& song, const DanceRules& rules, Reply& reply) {
  return Composer(world, song, rules, reply).compose();
}

// Measure and place come from the client, so anything outside is simply wrong. Measures with
// bubbles have no keys here and therefore give false for every place.
bool DanceKeys::isRight(int measure, int place, int key) const {
  constexpr int kTurned[] = {Dance::UP, Dance::RIGHT, Dance::DOWN, Dance::LEFT};
  if (measure < 0 || size_t(measure) >= measures.size()) return false;
  const std::vector<int>& keys = measures[size_t(measure)].keys;
  if (place < 0 || size_t(place) >= keys.size()) return false;
  // Before the usual comparison: for the last key of the check its own code doesn't count, only
  // the direction drawn in checkTurn.
  if (measure == check && size_t(place) == keys.size() - 1) return kTurned[checkTurn] == key;
  const int code = keys[size_t(place)];
  return code >= kPicture ? code % kPicture == key : KeyRow::keyOf(code) == key;
}

int DanceKeys::resultOf(int measure, int told) const {
  // With an offset of 3, a told 5 is result 2. The outcome may be negative or too large when the
  // client told nonsense, and the caller has to check the range.
  return measure >= 0 && size_t(measure) < measures.size() ? told - measures[size_t(measure)].offset : told;
}

void sendKeyPictures(World& world, const std::vector<int32_t>& players) {
  constexpr std::pair<int, int> kImages[] = {{0, 0}, {1, 0}, {1, 1}};  // for a key, and two for a bubble
  const auto write = [&](Reply& reply, int id) {
    // A picture that isn't there is sent with length 0 and no bytes, so the rest of the message
    // can still be read.
    const auto image = world.content.file(AssetKind::Picture, std::to_string(id)).value_or(engine::Bytes());
    reply.i(int32_t(image.size())).bytes(image);
  };
  // Both messages are built once and then sent to everybody. Players who have gone in the meantime
  // are passed over.
  Reply keys(Cmd::DOWNLOAD_OBJ_DYNAMIC), checks(Cmd::DOWNLOAD_OBJ_DYNAMIC);
  keys.b(imageKinds::Keys).s(kArrows);
  for (int arrow = 1; arrow <= kArrows; ++arrow) write(keys.s(kPicture + arrow), content::kDanceKeys + arrow);
  checks.b(imageKinds::Checks).b(int(std::size(kImages)));
  for (const auto& [kind, id] : kImages) write(checks.b(kind).b(id), content::kDanceChecks + 10 * kind + id);
  for (const int32_t id : players)
    if (const Player* const player = world.find(id)) player->send(keys), player->send(checks);
}

}  // namespace server
