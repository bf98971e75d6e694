/*
 * Runs dance matches from the moment a room hands over its plan until its guests are back.
 * Starting one reads the beat map, lets a composer make up keys or bubbles for each measure, and
 * sends everything to the place of the match. Dancing begins when the dancers have loaded or time
 * runs out, and then their reports add up to scores. Results follow once nobody is still dancing
 * or a second timer fires, and the match is removed when the last guest has returned or left.
 * Timers remember a match by its number, since it may be gone when they fire.
 */
#include "server/danceMatch.h"

#include <algorithm>

#include "client/data/AssetKind.h"
#include "client/match/KeyRow.h"
#include "client/match/ReadData.h"

namespace server {

namespace {

// The patience is in milliseconds: 55 seconds after the start, dancing begins even if somebody has
// not loaded.
constexpr int kBubbles = 1, kPatience = 55'000;

// The first measures are for those who have never played. Later ones ask for more, and harder levels also for
// other kinds of keys.
class Composer {
 public:
  Composer(World& world, const BeatMap& song, int level) : world_(world), song_(song), level_(level) {}

  // So many keys or bubbles.
  int countOf(int measure) {
    const AnimateClip& clip = song_.listAni[size_t(measure)];
    const bool isEdge = measure == 0 || measure == song_.count() - 1;
    // Rests and the first and last measure return before the turn is counted, so they do not make
    // later measures harder.
    if (clip.numberOfKey <= 0 || isEdge) return 0;
    constexpr int kPauseEach[] = {2, 4, 1000};  // measures
    const int turn = danced_++;
    // On level 0 every second turn is a pause, on level 1 every fourth, on level 2 only the
    // thousandth. A clip with isKeyFn set keeps its keys even then. The pause still counts as a
    // turn.
    if (turn % kPauseEach[level_] == kPauseEach[level_] - 1 && !clip.isKeyFn) return 0;
    constexpr int kLeast[] = {2, 3, 4}, kMost[] = {4, 6, 8}, kGrowth = 6;
    // One more for every six turns, up to the limit of the level. Level 0 has 2 at first, 3 from
    // turn 6 and 4 from turn 12 on; level 2 climbs from 4 to 8, reached at turn 24.
    return std::min(kLeast[level_] + turn / kGrowth, kMost[level_]);
  }
  int key() {
    constexpr int kPlainTurns = 4, kArrows = 4, kOther = 4, kCovered = 12;
    const int arrow = random(1, kArrows + 1);
    // countOf has to run first for the measure, as it moves danced_ on: the first four turns are
    // therefore plain on every level. After them one key in three is of another kind, except on
    // level 0.
    if (level_ == 0 || danced_ <= kPlainTurns || random(0, 3) != 0) return arrow;
    // The direction survives in the sum: arrow 3 becomes 7 or, on level 2 half of the time, 15.
    return arrow + (level_ == 2 && random(0, 2) == 0 ? kCovered : kOther);
  }

  // To the left and to the right of the dancers, for two thumbs.
  void writeBubble(Reply& reply, int number, int count) {
    constexpr float kLastBeat = 3;
    const auto hundredths = [this](float beats) { return int(beats * song_.tempo * 100); };
    // Spreads the bubbles evenly from beat 1 to beat 3: three of them fall on 1, 2 and 3. A single
    // one stays on beat 1, where max keeps the division from being by zero.
    const float beat = 1 + (kLastBeat - 1) * float(number) / float(std::max(count - 1, 1));
    // The first two turns and crowded measures of more than four have only kind 0. Otherwise there
    // are two kinds to draw from on level 0 and one more with each level.
    const int kind = danced_ <= 2 || count > 4 ? 0 : random(0, 2 + level_);
    const int x = number % 2 == 0 ? random(14, 34) : random(66, 86);
    reply.b(kind).s(hundredths(beat)).s(x).s(random(32, 66));
    // What follows the position depends on the kind, so a reader has to branch the same way or
    // lose its place in the message.
    if (kind == BubbleInfo::Type_Hold) reply.s(hundredths(0.5f));
    if (kind >= BubbleInfo::Type_Slide) reply.s(2 * random(0, 4));
  }

 private:
  int random(int from, int below) { return world_.network.clock.random(from, below); }

  World& world_;
  // Only a reference: the beat map has to outlive the composer, as it does in start.
  const BeatMap& song_;
  const int level_;
  // Turns so far, pauses included. Shared by countOf, key and writeBubble.
  int danced_ = 0;
};

}  // namespace

DanceMatches::DanceMatches(World& world) : world_(world) {
  on(Cmd::LOADED_DANCE, &DanceMatches::hearLoaded);
  on(Cmd::KEY_DANCE, &DanceMatches::hearKey);
  on(Cmd::STATE_DANCE, &DanceMatches::hearMeasure);
  for (const int8_t command : {Cmd::RECORD_KEY_DANCE, Cmd::RECORD_DANCE})
    world.on(command, [](Player&, Request&) {});  // for those who look for cheats
  // leave finds the match by the player's place, so this has to run while he still has it.
  world.whenLeaving.push_back([this](Player& player) { leave(player); });
}

void DanceMatches::on(int8_t command, Answer answer) {
  world_.on(command, [this, answer](Player& player, Request& in) {
    // A message from somebody at no match is dropped here. Watchers do get through, so the answers
    // look up the dancer themselves.
    if (Match* const match = of(player)) (this->*answer)(*match, player, in);
  });
}

DanceMatches::Match* DanceMatches::of(const Player& player) {
  const auto found = std::ranges::find_if(all_, [&](Match& each) { return each.plan.place == player.place; });
  return found == all_.end() ? nullptr : &*found;
}

DanceMatches::Match* DanceMatches::find(int number) {
  // Numbers only grow and are not given out twice, so a late timer finds its own match or none,
  // never a newer one.
  const auto found = std::ranges::find(all_, number, &Match::number);
  return found == all_.end() ? nullptr : &*found;
}

void DanceMatches::tell(const Match& match, const Reply& reply) {
  for (Player* each : world_.at(match.plan.place)) each->send(reply);
}

// --- It begins

bool DanceMatches::start(const DancePlan& plan) {
  const auto file = world_.content.file(AssetKind::BeatMap, std::to_string(plan.song));
  // Refused before anything is stored or sent, so there is nothing to undo.
  if (!file || plan.dancers.empty()) return false;
  const BeatMap song = ReadData::ofSong(*file);
  Match& match = all_.emplace_back();
  match.number = ++lastNumber_;
  match.plan = plan;
  // All guests are awaited back, not only the dancers; closeIfBack removes the match when this
  // list is empty.
  match.away = plan.guests;
  match.seconds = song.listAni.back().timeEnd();
  for (const int32_t id : plan.dancers) match.dancers.push_back({.id = id});

  Reply reply(Cmd::START_DANCE);
  reply.s(plan.song).i(int32_t(file->size())).bytes(*file).b(int(plan.dancers.size()));
  for (const int32_t id : plan.dancers) reply.i(id);
  reply.s(0);
  // The tables of the composer have three entries, hence the clamp before the level is used as an
  // index.
  Composer composer(world_, song, std::clamp(plan.level, 0, 2));
  for (int i = 0; i < song.count(); ++i) {
    // Measures without keys get an entry too, so the number a client sends is directly an index.
    Measure& measure = match.measures.emplace_back();
    const int count = composer.countOf(i);
    // Overwritten until the last such measure remains; whoever has reported that one is done.
    if (count > 0) match.lastWithKeys = i;
    reply.b(count);
    for (int number = 0; number < count; ++number) {
      if (plan.style == kBubbles) {
        composer.writeBubble(reply, number, count);
      } else {
        // Keys are kept so that hearKey can check a press. Bubbles are only sent.
        measure.keys.push_back(composer.key());
        reply.s(measure.keys.back());
      }
    }
  }
  tell(match, reply);
  world_.network.after(kPatience, [this, number = match.number] {
    if (Match* const match = find(number)) beginIfLoaded(*match, true);
  });
  return true;
}

void DanceMatches::hearLoaded(Match& match, Player& player, Request& in) {
  constexpr int kLoaded = 1;
  if (in.b("state") != kLoaded) {
    // Any other state means that the guest is back. Closing may destroy the match, so nothing may
    // touch it afterwards.
    std::erase(match.away, player.id);
    return closeIfBack(match);
  }
  const auto dancer = std::ranges::find(match.dancers, player.id, &Dancer::id);
  if (dancer == match.dancers.end()) return;
  dancer->isLoaded = true;
  tell(match, Reply(in.command).i(player.id));
  beginIfLoaded(match);
}

void DanceMatches::beginIfLoaded(Match& match, bool isLate) {
  constexpr int32_t kEverybody = -1;
  constexpr int kIntro = 60'000;
  const auto isWaitedFor = [](const Dancer& each) { return !each.isLoaded && !each.hasLeft; };
  // Dancers who have left hold nobody up. The last one to load and the timer can both get here,
  // and hasBegun lets only the first begin.
  if (match.hasBegun || (!isLate && std::ranges::any_of(match.dancers, isWaitedFor))) return;
  match.hasBegun = true;
  tell(match, Reply(Cmd::LOADED_DANCE).i(kEverybody));
  // A way out if somebody stops reporting: for a song of 90 seconds the end is forced 150 seconds
  // after the beginning.
  world_.network.after(int(match.seconds * 1000) + kIntro, [this, number = match.number] {
    if (Match* const match = find(number)) endIfDanced(*match, true);
  });
}

// --- It is danced

void DanceMatches::hearKey(Match& match, Player& player, Request& in) {
  constexpr int kPressed = 10, kRight = 1, kWrong = 2, kAnyKey = 1000;
  if (in.b("kind") != kPressed) return;
  const int measure = in.s("measure"), place = in.b("place"), key = in.b("key");
  if (measure < 0 || size_t(measure) >= match.measures.size()) return;
  const auto& keys = match.measures[size_t(measure)].keys;
  const bool isThere = place >= 0 && size_t(place) < keys.size();
  // The place is checked before it is used as an index. A stored value of 1000 or more takes any
  // key; others have to match. The answer goes to the presser alone and leaves the score as it is.
  const bool isRight =
      isThere && (keys[size_t(place)] >= kAnyKey || KeyRow::keyOf(keys[size_t(place)]) == key);
  player.send(Reply(in.command).b(kPressed).s(measure).b(place).b(isRight ? kRight : kWrong));
}

void DanceMatches::hearMeasure(Match& match, Player& player, Request& in) {
  constexpr int kPoints[] = {300, 200, 100, 0}, kForRun = 50, kLongest = 10;
  const int result = in.b("result"), measure = in.s("measure");
  const auto dancer = std::ranges::find(match.dancers, player.id, &Dancer::id);
  // The result is an index into the points and counts, so it has to be 0 to 3. Asking for a higher
  // measure than the last reported one lets each count once at most; gaps are allowed.
  if (dancer == match.dancers.end() || match.isOver || measure <= dancer->reported || result < 0 ||
      result > 3)
    return;
  dancer->reported = measure;
  ++dancer->count[result];
  const auto count = [&](int each) {
    dancer->run = each == Dance::PERFECT ? dancer->run + 1 : 0;
    dancer->bestRun = std::max(dancer->bestRun, dancer->run);
  };
  // With keys the measure's result makes or breaks the run. With bubbles each of them does, so a
  // run can grow by several in one measure.
  if (match.plan.style != kBubbles) count(result);
  for (size_t left = match.plan.style == kBubbles ? in.count("bubbles") : 0; left > 0; --left)
    count(in.b("bubble"));
  // The bonus begins with the second in a run: a run of 4 adds 150, and from 11 on it stays at
  // 500.
  dancer->score += kPoints[result] + kForRun * std::min(std::max(dancer->run - 1, 0), kLongest);
  tell(match, Reply(in.command)
                  .i(player.id)
                  .b(result)
                  .s(measure)
                  .i(dancer->score)
                  .s(dancer->run)
                  .i(dancer->count[Dance::PERFECT])
                  .b(0));
  endIfDanced(match);
}

// --- It ends

void DanceMatches::endIfDanced(Match& match, bool isLate) {
  constexpr int kPause = 1'000;
  const auto isDancing = [&](const Dancer& each) {
    return !each.hasLeft && each.reported < match.lastWithKeys;
  };
  // Having reported the last measure with keys is enough, and leavers are not waited for. isOver
  // keeps the results from being sent twice.
  if (match.isOver || !match.hasBegun || (!isLate && std::ranges::any_of(match.dancers, isDancing))) return;
  match.isOver = true;
  world_.network.after(kPause, [this, number = match.number] {
    if (Match* const match = find(number)) sendResults(*match);
  });
}

void DanceMatches::sendResults(Match& match) {
  constexpr int kForCoin = 20, kForCup = 1000;
  constexpr int kWorst = 7;
  // Equal scores keep their order. The dancers are looked up by id everywhere, so sorting them in
  // place does no harm.
  std::ranges::stable_sort(match.dancers, std::greater(), &Dancer::score);
  Reply reply(Cmd::FINISH_INFO);
  reply.b(int(match.dancers.size()));
  for (const Dancer& each : match.dancers) {
    Player* const player = world_.find(each.id);
    if (each.hasLeft || !player) {
      // The count sent above includes those who are gone, so each still needs an entry, if only
      // -1.
      reply.i(-1);
      continue;
    }
    // At least 1, so that a dancer without any report does not cause a division by zero.
    const int all = std::max(each.count[0] + each.count[1] + each.count[2] + each.count[3], 1);
    // 1 is best and 7 worst. With 6 of 10 perfect, 42 / 10 gives 4 and the grade is 3; all perfect
    // would give 0 and is raised to 1.
    const int grade = std::clamp(kWorst - each.count[Dance::PERFECT] * kWorst / all, 1, kWorst);
    const int coins = each.score / kForCoin;
    player->coins += coins;  // its client adds them by itself
    reply.i(each.id).i(each.score).i(each.score / 10).i(coins).i(each.score / kForCup).b(grade);
    for (const int count : each.count) reply.s(count);
    reply.s(each.bestRun);
  }
  world_.changed();
  tell(match, reply);
}

void DanceMatches::leave(Player& player) {
  Match* const match = of(player);
  if (!match) return;
  std::erase(match->away, player.id);
  const auto dancer = std::ranges::find(match->dancers, player.id, &Dancer::id);
  // Marked and not erased, since the results still have an entry for him.
  if (dancer != match->dancers.end()) dancer->hasLeft = true;
  // He may have been the one the others waited for, to begin or to end. Closing comes last because
  // it may destroy the match.
  beginIfLoaded(*match);
  endIfDanced(*match);
  closeIfBack(*match);
}

void DanceMatches::closeIfBack(Match& match) {
  if (!match.away.empty()) return;
  // Copied because the plan goes away with the match. whenOver is called after the removal, when
  // the place no longer has this match.
  const Place place = match.plan.place;
  all_.remove_if([&](const Match& each) { return &each == &match; });
  whenOver(place);
}

}  // namespace server
