/*
 * Runs the dances, at most one looked up per place, from loading the song to reading the results.
 * start() makes a Match with its keys and file; then it goes through Loading, Dancing, Danced and
 * Results to Over. Messages of players and a timer every second both lead to goOn(), which moves
 * on as soon as a stage is done. Dancers are held by id, since a player may leave at any time.
 * goOn() may remove the match, so callers do nothing with it afterwards.
 */
#include "server/match/danceMatch.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "client/base/genders.h"
#include "client/data/AssetKind.h"
#include "client/match/ReadData.h"
#include "client/match/kinds.h"
#include "client/net/Cmd_Message.h"
#include "content/Built.h"
#include "server/characters/actionIds.h"
#include "server/characters/levels.h"
#include "server/owed.h"
#include "server/social/deeds.h"
#include "server/social/profiles.h"
#include "server/texts/match.h"

namespace server {

constexpr int kBubbles = 1, kChoosing = 4;
constexpr int32_t kEverybody = -1;
constexpr int kAtTheEnd = 7'000;  // milliseconds of silence that others wait for: clients ping every 3 s

DanceMatches::DanceMatches(World& world) : world_(world) {
  // Not by way of on() below, which drops messages of players without a match: whoever still reads
  // old results must be heard even when no dance is going on.
  world.on(Cmd::LOADED_DANCE, [this](Player& player, Request& in) {
    const bool isLoaded = in.b("state") == loadedKinds::Loaded;
    isLoaded ? hearLoaded(player) : hearBack(player);
  });
  on(Cmd::KEY_DANCE, &DanceMatches::hearKey);
  on(Cmd::STATE_DANCE, &DanceMatches::hearMeasure);
  on(Cmd::COUBLE_DANCE, &DanceMatches::hearInvitation);
  for (const int8_t command : {Cmd::RECORD_KEY_DANCE, Cmd::RECORD_DANCE})
    world.on(command, [](Player&, Request&) {});  // for those who look for cheats
  world.whenLeaving.push_back([this](Player& player) { leave(player); });
}

void DanceMatches::on(int8_t command, Answer answer) {
  world_.on(command, [this, answer](Player& player, Request& in) {
    // A message from somebody at a place without a match is dropped without being read.
    if (Match* const match = of(player)) (this->*answer)(*match, player, in);
  });
}

DanceMatches::Match* DanceMatches::of(const Player& player) {
  // Found by place, so guests who only watch belong to the match too. Whether somebody dances in
  // it is what dancerOf() tells, with null for those who don't.
  const auto found = std::ranges::find_if(all_, [&](Match& each) { return each.plan.place == player.place; });
  return found == all_.end() ? nullptr : &*found;
}

DanceMatches::Dancer* DanceMatches::dancerOf(Match& match, int32_t id) {
  const auto found = std::ranges::find(match.dancers, id, &Dancer::id);
  return found == match.dancers.end() ? nullptr : &*found;
}

void DanceMatches::tell(const Match& match, const Reply& reply) {
  for (Player* each : world_.at(match.plan.place)) each->send(reply);
}

// --- It begins

// Boys at even places, girls at odd ones.
bool DanceMatches::makePairs(std::vector<int32_t>& dancers) const {
  // Every dancer has to be connected here, as the player is used without a check.
  const auto isGirl = [this](int32_t id) { return world_.find(id)->gender == genders::Girl; };
  std::vector<int32_t> boys, girls, pairs;
  for (const int32_t id : dancers) (isGirl(id) ? girls : boys).push_back(id);
  // Returns before the list is touched, so after a refusal the order is still the old one.
  if (boys.size() != girls.size()) return false;
  // Boys 1 and 2 with girls 8 and 9 become 1, 8, 2, 9. The rest of the code relies on this: the
  // partner of place p is at p ^ 1.
  for (size_t i = 0; i < boys.size(); ++i) pairs.insert(pairs.end(), {boys[i], girls[i]});
  dancers = std::move(pairs);
  return true;
}

// Where pairs are chosen anew: once, near the middle of the song. They dance longer than they choose. Nobody
// has to press anything then, so it is no time for a finish move, nor for the show after one. 0: nowhere
static int pairChangeOf(const BeatMap& song) {
  const int middle = song.count() / 2;
  const auto isQuiet = [&](int from) {
    const auto before = song.listAni.begin() + from - 1;
    // Looks at six measures, from the one before the pause to the last of it: for 40 these are 39
    // to 44. A finish move in 39 would have its show in 40.
    return std::none_of(before, before + kChoosing + 2, std::mem_fn(&AnimateClip::isKeyFn));
  };
  // Goes outwards from the middle, so the nearest quiet place wins. The bound leaves more than
  // eight measures before it and keeps the look above inside the song; songs of up to 17 measures
  // have no change.
  for (int aside = 0; middle - aside > 2 * kChoosing; ++aside)
    for (const int from : {middle - aside, middle + aside})
      if (isQuiet(from)) return from;
  return 0;
}

static void addPairChanges(Bytes& file, int from, int to) {
  for (const int measure : {from, to})
    for (const int value : {1, 0, 0, 0, measure & 255, measure >> 8}) file.push_back(uint8_t(value));
}

// What winners and losers do in the end: whoever was on the beat at least once wins with a windmill.
static Reply endings() {
  constexpr int kWorthIt = 0, kAlways = -1;
  Reply reply(Cmd::FINISH_ANIM);
  for (int mode = 0; mode < 2; ++mode)
    reply.b(2).s(kWindmill).s(kWorthIt).s(Dance::kWin).s(kAlways).b(1).s(Dance::kLose).s(kAlways);
  return reply;
}

// Both callers send this before the dance itself, so that the pictures are there when keys refer
// to them.
void DanceMatches::prepare(const std::vector<int32_t>& players) {
  sendKeyPictures(world_, players);
  for (const int32_t id : players)
    if (const Player* const player = world_.find(id)) player->send(endings());
}

Text DanceMatches::start(const DancePlan& agreed) {
  auto file = world_.content.file(AssetKind::BeatMap, std::to_string(agreed.song));
  if (!file || agreed.dancers.empty()) return words::songCannotBeDanced;
  // A copy, because makePairs() changes the order of the dancers.
  DancePlan plan = agreed;
  const bool isCouple = plan.mode == Dance::MODE_COUPLE;
  if (isCouple && !makePairs(plan.dancers)) return words::pairsNeedAsMany;
  const BeatMap song = ReadData::ofSong(*file);
  const int change = isCouple ? pairChangeOf(song) : 0, changed = change + kChoosing;
  // After the song has been read: the entries go only into the file for the clients, while the
  // server composes from the song as it was.
  if (change > 0) addPairChanges(*file, change, changed);
  // The match lives in a list, so its address stays the same while others come and go. Timers hold
  // that address.
  Match& match = all_.emplace_back();
  match.plan = plan;
  match.seconds = song.listAni.back().timeEnd();
  // In the order of the start, and so it stays until the results, while plan.dancers follows each
  // change of partners. sendPairs() compares the two.
  for (const int32_t id : plan.dancers) match.dancers.push_back({.id = id});

  Reply keys(Cmd::START_DANCE);
  keys.s(0);
  DanceRules rules{.isBubbles = plan.style == kBubbles, .isCouple = isCouple, .level = plan.level};
  // The rules keep keys out of these measures, and the match needs the same numbers to know when
  // partners may be chosen. A change at 40 lasts to 44.
  if (change > 0) match.pauseFrom = rules.pauseFrom = change, match.pauseTo = rules.pauseTo = changed;
  match.keys = composeKeys(world_, song, rules, keys);
  match.song = std::move(*file);
  // Kept as bytes, so that whoever comes later gets the very same keys instead of newly drawn
  // ones.
  match.rest = keys.payload();
  for (const int32_t id : plan.guests) {
    Player& guest = *world_.find(id);
    // Whoever has slept through a wedding's ceremony still has that before him.
    if (guest.takesPart == Event::Ceremony && !dancerOf(match, id)) continue;
    // Somebody who still reads the results of the dance before isn't called now. hearBack() brings
    // him in when he has finished.
    if (stillRead_.contains(id)) continue;
    guest.takesPart = Event::Dance;
    match.called[id] = true;
  }
  prepare(plan.guests);
  tell(match, startOf(match));
  begin(match, Loading);
  return {};
}

// Whoever has left has no place in it any more, also when he is back and watches.
Reply DanceMatches::startOf(Match& match) {
  constexpr int32_t kNobody = -1;
  Reply reply(Cmd::START_DANCE);
  reply.s(match.plan.song).i(int32_t(match.song.size())).bytes(match.song).b(int(match.dancers.size()));
  // The order is that of the pairs at this moment. A dancer who left keeps his place as -1, or the
  // others would move and have other partners.
  for (const int32_t id : match.plan.dancers) reply.i(dancerOf(match, id)->hasLeft ? kNobody : id);
  return std::move(reply.bytes(match.rest));
}

void DanceMatches::show(Player& player) {
  Match* const match = of(player);
  if (!match || match->stage > Dancing || player.takesPart == Event::Ceremony) return;
  // An entry in called is enough to stop here, also a false one: whoever has gone back from this
  // dance isn't called to it again. Only leave() takes the entry away.
  if (stillRead_.contains(player.id) || !match->called.emplace(player.id, true).second) return;
  player.takesPart = Event::Dance;
  prepare({player.id});
  player.send(startOf(*match));
  // What others were told one by one has to be made up for, or the newcomer would go on waiting
  // for dancers who are ready.
  for (const Dancer& each : match->dancers)
    if (each.isLoaded) player.send(Reply(Cmd::LOADED_DANCE).i(each.id));
  if (match->stage == Dancing) player.send(Reply(Cmd::LOADED_DANCE).i(kEverybody));
}

// --- From stage to stage

int64_t DanceMatches::passed(const Match& match) const {
  return world_.network.clock.milliseconds() - match.since;
}

void DanceMatches::watch(Match& match) {
  constexpr int kEvery = 1'000;
  match.clock = world_.network.timer(kEvery, [this, &match] {
    // Set again before goOn(), which may remove the match. After it nothing here may use the
    // reference.
    watch(match);
    goOn(match);
  });
}

void DanceMatches::goOn(Match& match) {
  // Several stages may pass in one go: when everybody has left while loading, the match runs
  // through to its end here. The step by one relies on the order of the values in Stage.
  while (isDone(match)) {
    begin(match, Stage(match.stage + 1));
    if (match.stage == Over) return close(match);
  }
}

bool DanceMatches::isDone(const Match& match) const {
  constexpr int kPause = 1'000;
  switch (match.stage) {
    case Loading:
      return !isLoading(match);
    case Dancing:
      return !isDancing(match);
    case Danced:
      // The pause lasts a second, or no time at all when nobody is on the stage to see it.
      return passed(match) >= kPause ||
             std::ranges::none_of(match.called, [](const auto& each) { return each.second; });
    default:
      return areResultsRead(match);
  }
}

void DanceMatches::begin(Match& match, Stage stage) {
  // Before the stage changes: from Danced on hasPlayed() is true for every measure, and time is
  // counted anew. Done later, everyone would seem to have danced to the end.
  if (stage == Danced)
    for (Dancer& each : match.dancers)
      if (!each.hasLeft) finish(match, each);
  match.stage = stage;
  // passed() counts from here, so all waiting times are those of the stage and not of the whole
  // match.
  match.since = world_.network.clock.milliseconds();
  watch(match);
  if (stage == Dancing) tell(match, Reply(Cmd::LOADED_DANCE).i(kEverybody));
  if (stage == Results) sendResults(match);
}

void DanceMatches::hearLoaded(Player& player) {
  Match* const match = of(player);
  Dancer* const dancer = match && !stillRead_.contains(player.id) ? dancerOf(*match, player.id) : nullptr;
  if (!dancer) return;
  // How far the song was when he was ready, in milliseconds. isDancing() waits that much longer
  // for him. Only his first message counts.
  if (match->stage == Dancing && !dancer->isLoaded) dancer->late = passed(*match);
  dancer->isLoaded = true;
  tell(*match, Reply(Cmd::LOADED_DANCE).i(player.id));
  goOn(*match);
}

bool DanceMatches::isLoading(const Match& match) const {
  constexpr int kPatience = 55'000, kOfSilence = 20'000;
  // Waits at most 55 seconds, and only for dancers who are neither ready nor gone and have been
  // heard in the last 20. The others dance on without a silent one.
  return passed(match) < kPatience && std::ranges::any_of(match.dancers, [&](const Dancer& each) {
           return !each.isLoaded && !each.hasLeft && world_.isHeard(each.id, kOfSilence);
         });
}

// --- It is danced

void DanceMatches::hearKey(Match& match, Player& player, Request& in) {
  constexpr int kRight = 1, kWrong = 2;
  if (in.b("kind") != keyKinds::Pressed) return;
  // Read in the order in which the client writes them. The answer goes to this player alone and
  // changes no score; points come with the report of the whole measure.
  const int measure = in.s("measure"), place = in.b("place"), key = in.b("key");
  const bool isRight = match.keys.isRight(measure, place, key);
  player.send(Reply(in.command).b(keyKinds::Pressed).s(measure).b(place).b(isRight ? kRight : kWrong));
}

// Nobody is on the beat before the song is there.
bool DanceMatches::hasPlayed(const Match& match, int measure) const {
  // While loading nothing has been played, and after Dancing everything has. A measure outside the
  // song never has, so callers may use the number as an index when this is true and none is
  // negative.
  if (match.stage == Loading || measure < 0 || size_t(measure) >= match.keys.measures.size()) return false;
  if (match.stage > Dancing) return true;
  // The time is multiplied by the haste of the network: with 10, two seconds count as twenty. A
  // measure that ends at 3.5 seconds has been played from 3499 milliseconds on.
  const int64_t danced = (passed(match) + 1) * world_.network.haste;
  return double(danced) / 1000 >= double(match.keys.measures[size_t(measure)].end);
}

void DanceMatches::hearMeasure(Match& match, Player& player, Request& in) {
  constexpr int kPoints[] = {300, 200, 100, 0}, kForRun = 50, kLongest = 10;
  const int told = in.b("result"), measure = in.s("measure"), result = match.keys.resultOf(measure, told);
  Dancer* const dancer = dancerOf(match, player.id);
  // The order matters: hasPlayed() also checks that the number is inside before it is used as an
  // index.
  const bool isDanced = hasPlayed(match, measure) && match.keys.measures[size_t(measure)].hasKeys();
  // Each measure counts once and in rising order. The range of the result is checked because it is
  // an index below. A miss is believed at any time, anything better only for a measure that has
  // been played and had something to press.
  if (!dancer || dancer->hasLeft || match.stage > Dancing || measure <= dancer->reported || result < 0 ||
      result > Dance::MISS || (result != Dance::MISS && !isDanced))
    return;
  dancer->reported = measure;
  if (measure >= match.keys.lastWithKeys) finish(match, *dancer);
  ++dancer->count[result];
  const auto count = [&](int each) {
    // Only a perfect one lengthens the run; everything else sets it to 0.
    dancer->run = each == Dance::PERFECT ? dancer->run + 1 : 0;
    dancer->bestRun = std::max(dancer->bestRun, dancer->run);
  };
  // With bubbles the run is counted bubble by bubble, otherwise once for the measure.
  if (match.plan.style != kBubbles) count(result);
  const int bubbles = isDanced ? match.keys.measures[size_t(measure)].bubbles : 0;
  // The client says how many it sends, but no more are read than the measure has: of 50 told for a
  // measure with 4, four count.
  for (int left = bubbles > 0 ? std::min(int(in.count("bubbles")), bubbles) : 0; left > 0; --left)
    count(in.b("bubble"));
  // The first of a run brings nothing extra. Result 0 in a run of 4 gives 300 + 50 * 3 = 450; from
  // a run of 11 on it stays at 800.
  dancer->score += kPoints[result] + kForRun * std::min(std::max(dancer->run - 1, 0), kLongest);
  tell(match, Reply(in.command)
                  .i(player.id)
                  .b(result)
                  .s(measure)
                  .i(dancer->score)
                  .s(dancer->run)
                  .i(heartsOf(*dancer))
                  .b(0));
  keepPairs(match, measure);
  // Last, because the match may be gone afterwards.
  goOn(match);
}

// --- Pairs

// Before the song, and in its pause: as far as it can be, and until one of them has danced on. Phones are a
// little later than that.
bool DanceMatches::arePairsChosen(const Match& match) const {
  constexpr int kLate = 3;  // measures
  const auto hasDanced = [&](int measure) {
    return std::ranges::any_of(match.dancers, [&](const Dancer& each) {
      // The measure must really have been played, so somebody who reports misses ahead of time
      // doesn't end the choosing for the others.
      return each.reported >= measure && hasPlayed(match, each.reported);
    });
  };
  const bool isPause = match.pauseFrom > 0 && hasPlayed(match, match.pauseFrom - 1);
  // There are two times for it: until the first report of all, and from the end of the measure
  // before the pause until somebody has danced on. With a pause to 44, the report of measure 48
  // ends it.
  return match.plan.mode == Dance::MODE_COUPLE && match.stage == Dancing &&
         (!hasDanced(0) || (isPause && !hasDanced(match.pauseTo + kLate + 1)));
}

void DanceMatches::hearInvitation(Match& match, Player& player, Request& in) {
  constexpr int kAllHaveChosen = 3'800;
  if (in.b("kind") != coupleKinds::Invite) return;
  const int32_t invited = in.i("player");
  const auto dances = [&](int32_t id) { return std::ranges::count(match.plan.dancers, id) > 0; };
  if (!arePairsChosen(match) || !dances(player.id) || !dances(invited)) return;
  // The first invitation sets the time for everybody; later ones don't put it off.
  if (match.invitations.empty()) sendPairsIn(match, kAllHaveChosen);
  // Whoever asks again replaces his earlier wish.
  match.invitations[player.id] = invited;
  tell(match, Reply(in.command).b(coupleKinds::Invite).i(player.id).i(invited));
}

void DanceMatches::sendPairsIn(Match& match, int64_t milliseconds) {
  // There is one such timer for a match, so a new time takes the place of the one before.
  match.allHaveChosen = world_.network.timer(milliseconds, [this, &match] { sendPairs(match); });
}

// In the pause clients line up as at the start. Who asks nobody there dances on with whom he has chosen
// before.
void DanceMatches::keepPairs(Match& match, int measure) {
  constexpr int kAllHaveChosen = 4'500;
  // Only before the pause, and not once somebody has asked, when the invitation has set its own
  // time.
  if (measure >= match.pauseFrom || !match.invitations.empty()) return;
  const auto& measures = match.keys.measures;
  // From the end of this measure to the beginning of the pause. If they end at 60 and 80 seconds,
  // pairs are sent in 20 + 4.5 seconds. Every report sets it anew. Only the time of the song is
  // divided by haste.
  const float until = measures[size_t(match.pauseFrom - 1)].end - measures[size_t(measure)].end;
  sendPairsIn(match, int64_t(until * 1000) / world_.network.haste + kAllHaveChosen);
}

// Who is asked by several goes with one of them; the others take whoever is left.
void DanceMatches::sendPairs(Match& match) {
  std::vector<int32_t>& pairs = match.plan.dancers;
  // Nobody asked, and the pairs are those that clients line up by themselves: nothing needs
  // sending. After an earlier change it does, even without new wishes.
  const bool areAsAtTheStart = std::ranges::equal(pairs, match.dancers, {}, {}, &Dancer::id);
  if (match.invitations.empty() && areAsAtTheStart) return;
  // Goes through the even places, so only wishes of those who stand there move anybody.
  for (size_t boy = 0; boy + 1 < pairs.size(); boy += 2) {
    const auto wish = match.invitations.find(pairs[boy]);
    if (wish == match.invitations.end()) continue;
    // Always found, since hearInvitation() takes only those who dance in this match.
    const auto girl = std::ranges::find(pairs, wish->second);
    const auto place = size_t(girl - pairs.begin());
    // Her partner stands at place ^ 1, for 5 that is 4. If he has asked for her too, she stays
    // with him, which also covers the boy who asks for his own partner.
    const bool isTaken =
        match.invitations.contains(pairs[place ^ 1]) && match.invitations[pairs[place ^ 1]] == *girl;
    // Only someone at an odd place can be swapped in, so boys stay at the even ones. The other boy
    // gets the partner who was given up.
    if (place % 2 == 1 && !isTaken) std::swap(pairs[boy + 1], pairs[place]);
  }
  // Empty again, so that the next choice starts its own timer and keepPairs() works for the pause.
  match.invitations.clear();
  Reply reply(Cmd::COUBLE_DANCE);
  reply.b(coupleKinds::Changed).b(int(pairs.size()));
  for (const int32_t id : pairs) reply.i(id).i(heartsOf(*dancerOf(match, id)));
  tell(match, reply);
}

// --- It ends

void DanceMatches::finish(Match& match, Dancer& dancer) {
  // Several ways lead here for the same dancer; the first one counts. Later calls must not change
  // hasDanced or the time of the first one.
  if (std::exchange(dancer.isThrough, true)) return;
  dancer.hasDanced = hasPlayed(match, match.keys.lastWithKeys);
  if (match.firstThere == 0) match.firstThere = passed(match);
}

// Once somebody is there, nobody waits long for a silent one, whose line may have hung as that one's has, nor
// for one whose phone has slept. Whoever came late has the whole song all the same.
bool DanceMatches::isDancing(const Match& match) const {
  constexpr int kIntro = 6'000, kPatience = 15'000, kOfAll = 60'000;
  // If the last keys end at 90 seconds, usual is 96 and a dancer is awaited until 111, or longer
  // if the first one was through later or he himself loaded late.
  const float end = match.keys.measures[size_t(match.keys.lastWithKeys)].end;
  const int64_t usual = int64_t(end * 1000) + kIntro;  // the first one may have given up
  const bool doesOneWait =
      std::ranges::any_of(match.dancers, [](const Dancer& each) { return each.isThrough && !each.hasLeft; });
  // Used only once somebody who is still there is through. Until then everybody who hasn't left is
  // waited for, up to the last limit below.
  const auto isAwaited = [&](const Dancer& each) {
    const bool isSilent = passed(match) > match.firstThere + kAtTheEnd && !world_.isHeard(each.id, kAtTheEnd);
    return !isSilent && passed(match) < std::max(match.firstThere, usual) + kPatience + each.late;
  };
  // A minute after the end of the song it is over, whoever is missing.
  const bool isLate = passed(match) > int64_t(match.seconds * 1000) + kOfAll;
  return !isLate && std::ranges::any_of(match.dancers, [&](const Dancer& each) {
    return !each.hasLeft && !each.isThrough && (!doesOneWait || isAwaited(each));
  });
}

// The best ones first. Pairs count together, and stay side by side.
void DanceMatches::rank(Match& match) {
  const std::vector<int32_t>& order = match.plan.dancers;
  const auto placeOf = [&](const Dancer& each) { return std::ranges::find(order, each.id) - order.begin(); };
  // Dancers still stand as at the start. They are put in the order of the present pairs first, or
  // i ^ 1 below would add the score of a former partner.
  std::ranges::sort(match.dancers, {}, placeOf);
  std::map<int32_t, int> points;
  for (size_t i = 0; i < match.dancers.size(); ++i) {
    const bool hasPartner = match.plan.mode == Dance::MODE_COUPLE;
    // Partners with 300 and 500 both get 800. The sums are in a map of their own because sorting
    // moves the dancers.
    points[match.dancers[i].id] = match.dancers[i].score + (hasPartner ? match.dancers[i ^ 1].score : 0);
  }
  // Stable, so that partners, who have equal sums, stay beside each other even when another pair
  // has as many.
  std::ranges::stable_sort(match.dancers, std::greater(), [&](auto& each) { return points[each.id]; });
}

// What somebody has never reported he hasn't danced.
void DanceMatches::countMissed(const Match& match, Dancer& dancer) {
  const auto all = int(std::ranges::count_if(match.keys.measures, &DanceKeys::Measure::hasKeys));
  // With 40 measures to press and 35 reports, 5 misses are added. Misses may also be reported for
  // measures without keys, so the difference can fall below 0 and is cut there.
  dancer.count[Dance::MISS] += std::max(0, all - std::accumulate(dancer.count, std::end(dancer.count), 0));
}

static constexpr int kForPercent = 500;  // of a level

void DanceMatches::sendResults(Match& match) {
  constexpr int kForCoin = 20, kForCup = 1000;
  constexpr int kWorst = 7;
  // First, as the message lists the dancers in the order of their rank.
  rank(match);
  Reply reply(Cmd::FINISH_INFO);
  reply.b(int(match.dancers.size()));
  for (Dancer& each : match.dancers) {
    countMissed(match, each);
    Player* const player = world_.find(each.id);
    // Whoever is gone or gave up has just -1 in the message, with no further fields, and earns
    // nothing.
    if (!player || (each.hasLeft && !each.isThrough)) {
      reply.i(-1);
      continue;
    }
    // At least 1, for a song in which nothing was counted.
    const int all = std::max(each.count[0] + each.count[1] + each.count[2] + each.count[3], 1);
    // 1 is the best and 7 the worst: 20 perfect of 40 give 7 - 140 / 40 = 4. All perfect would
    // give 0 and is raised to 1.
    const int grade = std::clamp(kWorst - each.count[Dance::PERFECT] * kWorst / all, 1, kWorst);
    const Price won{Money::Coins, each.score / kForCoin};
    const bool isRead = isOnStage(match, each.id);  // others see it over their heads
    // A score of 4500 makes 225 coins, 9 percent of a level and 4 cups. If win() says no, the
    // results show 0 coins.
    const int coins = win(world_, *player, won, {.isSeenAlready = isRead}) ? won.amount : 0;
    each.levels = grow(world_, *player, Skill::Dancing, each.score / kForPercent);
    deeds(*player).dances += each.hasDanced;
    deeds(*player).bestRun = std::max(deeds(*player).bestRun, each.bestRun);
    const int cups = each.score / kForCup;
    about(*player).trophies += cups;
    reply.i(each.id).i(each.score).i(each.score / kForPercent).i(coins).i(cups).b(grade);
    for (const int count : each.count) reply.s(count);
    reply.s(each.bestRun);
  }
  if (match.plan.mode == Dance::MODE_COUPLE) {
    reply.b(1);
    for (const Dancer& each : match.dancers) reply.i(heartsOf(each));
  }
  tell(match, reply);
  // Only those who take part in the dance; somebody in a ceremony stays in it.
  for (Player* const each : world_.at(match.plan.place))
    if (each->takesPart == Event::Dance) each->takesPart = Event::None;
  // Those who have already gone back see their new level now. The others see it when they come
  // back from the results, by way of comeBack().
  for (Dancer& each : match.dancers)
    if (!isOnStage(match, each.id)) celebrateSoon(each);
}

bool DanceMatches::isOnStage(const Match& match, int32_t id) {
  const auto called = match.called.find(id);
  return called != match.called.end() && called->second;
}

// What was learnt is seen when the view of the room has come to rest.
void DanceMatches::celebrateSoon(Dancer& dancer) {
  constexpr int kRest = 2'000;  // milliseconds
  if (!dancer.levels) return;
  // Taken out, so that it is celebrated once although several ways lead here.
  const int levels = *std::exchange(dancer.levels, {});
  // Holds the id and a copy of the levels: two seconds later the match with its dancers may be
  // gone, and the player too.
  world_.network.after(kRest, [this, id = dancer.id, levels] {
    if (Player* const dancer = world_.find(id)) celebrate(world_, *dancer, Skill::Dancing, levels);
  });
}

// Whoever goes while the song still plays has given up.
void DanceMatches::comeBack(Match& match, Player& player) {
  // Set to false and not erased, so that show() still knows him and doesn't call him back to the
  // same dance.
  match.called[player.id] = false;
  player.takesPart = Event::None;
  Dancer* const dancer = dancerOf(match, player.id);
  if (!dancer) return;
  // Time has reached the last keys, so he counts as through even if his last report is missing.
  // Otherwise the next line makes him one who gave up, and he gets no results.
  if (!dancer->hasLeft && hasPlayed(match, match.keys.lastWithKeys)) finish(match, *dancer);
  if (!dancer->isThrough) dancer->hasLeft = true;
  celebrateSoon(*dancer);
}

void DanceMatches::hearBack(Player& player) {
  // He was looking at the results of a match that has been removed. Now that he is back, he is
  // shown the dance that may have begun meanwhile.
  if (stillRead_.erase(player.id) > 0) return show(player);  // from an earlier one than they dance now
  Match* const match = of(player);
  if (!match || !isOnStage(*match, player.id)) return;
  comeBack(*match, player);
  goOn(*match);
}

void DanceMatches::leave(Player& player) {
  stillRead_.erase(player.id);
  Match* const match = of(player);
  if (!match) return;
  comeBack(*match, player);
  match->called.erase(player.id);  // who comes again may watch
  // comeBack() leaves this false for somebody who was through. Gone from the place he no longer
  // counts as one who waits for others.
  if (Dancer* const dancer = dancerOf(*match, player.id)) dancer->hasLeft = true;
  goOn(*match);
}

bool DanceMatches::areResultsRead(const Match& match) const {
  constexpr int kPatience = 60'000;
  // Over after a minute, or as soon as nobody on the stage has been heard in the last seven
  // seconds.
  return passed(match) >= kPatience || std::ranges::none_of(match.called, [&](const auto& each) {
           return each.second && world_.isHeard(each.first, kAtTheEnd);
         });
}

// The next dance begins without those who look at the results for ever.
void DanceMatches::close(Match& match) {
  for (const auto& [id, isThere] : match.called) {
    if (!isThere) continue;
    stillRead_.insert(id);
    // The player is there for certain, since leave() erases the entry of whoever goes. comeBack()
    // writes only to an entry that exists, so the loop over the map stays valid.
    comeBack(match, *world_.find(id));
  }
  // Copied, because the match is destroyed in the next line.
  const Place place = match.plan.place;
  all_.remove_if([&](const Match& each) { return &each == &match; });
  // At the very end: the old match must be gone and stillRead_ filled before another dance can
  // start at this place.
  whenOver(place);
}

}  // namespace server
