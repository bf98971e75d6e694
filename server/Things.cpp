/*
 * Keeps the state of the things on the boards and answers what players do with them: catch, pick,
 * fetch and ride. add() fills the rows of a room; a board copies them at its first use, and from
 * then on only its own State entries change. Delayed work goes through later() or a Timer, which
 * hold ids and not pointers, since player and thing may be gone by then. Boarding and rides also
 * remember `until`, so that a timer left from an earlier round does nothing. A caught thing stays
 * in its board, marked as gone, until put() replaces it.
 */
#include "server/Things.h"

#include <algorithm>
#include <stdexcept>

#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/characters/actionIds.h"
#include "server/characters/actions.h"
#include "server/money.h"
#include "server/texts/things.h"

namespace server {

static constexpr int64_t kSecond = 1000;
// Sent as a byte, so the order is part of the protocol: Removed is 0, Outcome is 4.
enum Step { Removed, Plays, Stops, Caught, Outcome };

// Only the beginning: what follows depends on the step, and the caller appends it, such as four
// more fields after Outcome.
static Reply about(int32_t id, int step) {
  return std::move(Reply(Cmd::CATCH_CLEAR_DYNAMIC_OBJ).i(id).b(step));
}

// --- What there is

void Things::add(int room, Thing thing) {
  const int32_t id = thing.record.ID;
  // The id is the key on a board, so a second thing with the same one would silently replace the
  // first there.
  if (std::ranges::count(rows_[room], id, [](const Thing& each) { return each.record.ID; }) > 0)
    throw std::logic_error("two things " + std::to_string(id) + " in room " + std::to_string(room));
  rows_[room].push_back(std::move(thing));
}

Things::Board& Things::board(const Place& place) {
  const auto [found, isNew] = boards_.try_emplace({place.room, place.board});
  // Only a new board takes the rows of its room. What add() brings later doesn't reach boards that
  // exist already, and a room without rows gets an empty one.
  if (isNew)
    for (const Thing& each : rows_[place.room]) found->second[each.record.ID] = {each};
  return found->second;
}

// Gone things count as missing here, though their entries stay. The pointer lasts while others are
// added, as a map doesn't move its entries.
Things::State* Things::state(const Place& place, int32_t id) {
  Board& all = board(place);
  const auto found = all.find(id);
  return found == all.end() || found->second.isGone ? nullptr : &found->second;
}

const Thing* Things::find(const Place& place, int32_t id) {
  const State* const found = state(place, id);
  return found ? &found->thing : nullptr;
}

size_t Things::count(const Place& place, const std::function<bool(const DynamicRecord&)>& isMeant) {
  return size_t(std::ranges::count_if(board(place), [&](const auto& each) {
    return !each.second.isGone && isMeant(each.second.thing.record);
  }));
}

static void write(Reply& reply, const Thing& about) {
  const DynamicRecord& thing = about.record;
  reply.i(thing.ID).b(thing.type).s(thing.IDmodel).b(thing.sizeModel).s3(thing.position);
  if (thing.type == DynamicRecord::Type_CatchMove) {
    reply.z(thing.isRandomMoveObj).s(thing.v).b(int(thing.listMove.size()));
    for (const engine::Vec3& each : thing.listMove) reply.s3(each);
  } else if (thing.type == DynamicRecord::Type_ActionInteract ||
             thing.type == DynamicRecord::Type_ActionInteractOffline) {
    reply.s(thing.actionInteract).t(about.asks).t(about.invites);
  } else if (thing.type == DynamicRecord::Type_CollectJob) {
    reply.s(thing.time).s(thing.actionInteract).s(thing.angle).t(about.asks);
  }
}

void Things::write(Reply& reply, const Place& place) {
  std::vector<const Thing*> all;
  for (const auto& [id, each] : board(place))
    if (!each.isGone) all.push_back(&each.thing);
  constexpr size_t kMost = 255;  // that a byte can count
  // The map is in the order of ids, so of 300 things the 45 with the highest ids are left out.
  all.resize(std::min(all.size(), kMost));
  reply.b(int(all.size()));
  for (const Thing* each : all) server::write(reply, *each);
}

void Things::put(const Place& place, Thing thing) {
  Reply news(Cmd::ADD_DYNAMIC_OBJ);
  server::write(news, thing);
  const int32_t id = thing.record.ID;
  // The message and the id were taken from the thing before this moves it away. A fresh State also
  // clears isGone, isBoarding, isRunning and `until`, so timers of the former one find nothing to
  // do.
  board(place)[id] = {std::move(thing)};
  tell(place, news.z(false));
}

void Things::remove(const Place& place, int32_t id) {
  State* const found = state(place, id);
  if (!found) return;
  found->isGone = true;
  standUp(place, id);
  tell(place, about(id, Removed));
}

void Things::tell(const Place& place, const Reply& reply) {
  for (const Player* each : world_.at(place)) each->send(reply);
}

// Looks the thing up anew when the time has come. The work gets it even if it is gone, which the
// return in give() relies on, so it has to check isGone itself where that matters.
void Things::later(const Place& place, int32_t id, int milliseconds, std::function<void(State&)> work) {
  world_.network.after(milliseconds, [this, place, id, work = std::move(work)] {
    Board& all = board(place);
    if (const auto found = all.find(id); found != all.end()) work(found->second);
  });
}

// --- Caught, fetched, picked

void Things::give(Player& player, State& state, bool staysThere) {
  const Thing& thing = state.thing;
  const int32_t id = thing.record.ID;
  // Where earn() returns false, only this player hears of it, and the thing stays for the next
  // one.
  if (!earn(world_, player, thing.worth)) return player.send(about(id, Caught).z(false));
  constexpr int kCoins = 1, kGems = 2;
  const auto outcome = [&](int32_t amount) {
    return std::move(about(staysThere ? 0 : id, Outcome)
                         .i(player.id)
                         .b(0)
                         .b(thing.worth.money == Money::Gems ? kGems : kCoins)
                         .i(amount));
  };
  world_.tellOthers(player, outcome(thing.worth.amount));
  player.send(outcome(0));  // his own gain is seen with the new balances
  if (staysThere) return;
  state.isGone = true;
  if (thing.comesBack > 0)
    later(player.place, id, thing.comesBack * int(kSecond), [this, place = player.place](State& gone) {
      // If something with this id was put there meanwhile, isGone is false and that one is left
      // alone.
      if (gone.isGone) put(place, Thing(gone.thing));
    });
}

// A client says when it is through. On a line that was slow at first, that comes too soon after the
// beginning: then the time it takes is still to pass. The next one doesn't begin before.
void Things::endPicking(Player& player, State& state) {
  constexpr int kMostAhead = 2;  // of them: more are no line's fault
  Picking& own = picking_[player.id];
  const int32_t id = state.thing.record.ID;
  // An end counts only for the thing begun last, and in the same place. Clearing it below makes a
  // repeated end do nothing.
  if (own.place != player.place || own.thing != id) return;
  own.thing = 0;
  const int64_t now = world_.network.clock.milliseconds(),
                length = state.thing.record.time * kSecond / world_.network.haste;
  // With a length of 10,000 ms, a beginning at 50,000 and an end reported at 58,000, this is
  // 60,000, so the reward waits 2,000 ms. If the next one begins at 58,000, it counts from 60,000
  // and ends at 70,000.
  const int64_t end = std::max(own.since, own.paidUntil) + length;
  // Leaves before paidUntil is raised, so a refused one costs no time. With 10,000 ms each and
  // 15,000 already ahead, 25,000 is over the limit of 20,000.
  if (end - now > kMostAhead * length) return;
  own.paidUntil = end;
  if (end <= now) return give(player, state, true);
  later(player.place, id, int(end - now), [this, picker = player.id](State& tree) {
    if (Player* const who = world_.find(picker)) give(*who, tree, true);
  });
}

// Where it flies, or stands; generously, since he runs and it flies on meanwhile.
static bool isNear(const Player& player, const DynamicRecord& thing) {
  const auto is = [&](engine::Vec3 place) { return player.isNear(place); };
  return is(thing.position) || std::ranges::any_of(thing.listMove, is);
}

void Things::touch(Player& player, int32_t id, int step) {
  State* const found = state(player.place, id);
  // Missing, gone and too far away all become -1, which ends in the last branch like the types not
  // handled here: the player is told Caught.
  const int kind = found && isNear(player, found->thing.record) ? found->thing.record.type : -1;
  if (kind == DynamicRecord::Type_CatchStand || kind == DynamicRecord::Type_CatchMove) {
    if (step == 0) give(player, *found, false);
  } else if (kind == DynamicRecord::Type_CollectJob && step == 0) {
    // A new beginning overwrites the one before, but leaves paidUntil, so beginning anew doesn't
    // shorten the wait.
    Picking& own = picking_[player.id];
    own.place = player.place, own.thing = id;
    own.since = world_.network.clock.milliseconds();
    showToOthers(world_, player, found->thing.record.actionInteract);
  } else if (kind == DynamicRecord::Type_CollectJob) {
    endPicking(player, *found);
    showToOthers(world_, player, kStand);
  } else {
    player.send(about(id, Caught).z(false));
  }
}

// The walker needs a while; from how far away, only his client knows.
void Things::fetch(const Player& player, const DynamicRecord& thing) {
  constexpr float kUnitsASecond = 30, kLongest = 60;
  const float way = glm::distance(engine::Vec2(player.position.x, player.position.z),
                                  engine::Vec2(thing.position.x, thing.position.z));
  // Measured on the ground, without height. 90 units take 3,500 ms; from 1,800 units on it stays
  // at 60,500.
  const int takes = int(std::min(way / kUnitsASecond, kLongest) * float(kSecond)) + 500;
  // Assigning calls off the fetch before, so only the latest one can arrive.
  picking_[player.id].fetched =
      world_.network.timer(takes, [this, id = player.id, place = player.place, thing = thing.ID] {
        Player* const who = world_.find(id);
        // He may have left, changed the place or turned to something else on the way; then he gets
        // nothing.
        if (!who || who->place != place || who->sitting.object != thing) return;
        who->sitting = {};
        if (State* const found = state(place, thing)) give(*who, *found, false);
      });
}

// --- Ridden

Text Things::refusal(const Player& player, int32_t id) {
  const State* const found = state(player.place, id);
  if (!found) return words::itIsGone;
  const auto rides = [id](const Player* each) { return each->sitting.object == id; };
  // This question can change the state: a running ride on which nobody sits any more is ended
  // first, so the answer below already lets the player on. If it wasn't running, ride() does
  // nothing.
  if (std::ranges::none_of(world_.at(player.place), rides))
    ride(player.place, id, false);  // all have left it
  return found->isRunning ? words::waitUntilItStops : Text();
}

void Things::sits(Player& player) {
  const int32_t id = player.sitting.object;
  State* const found = state(player.place, id);
  if (!found) return;
  if (found->thing.record.type == DynamicRecord::Type_CollectItem) return fetch(player, found->thing.record);
  // Only the first to sit down starts the countdown. isBoarding stays set during the ride as well,
  // so nobody starts another before it has ended.
  if (found->thing.ride == 0 || found->isBoarding) return;
  found->isBoarding = true;
  found->until = world_.network.clock.milliseconds() + found->thing.boarding * kSecond;
  if (found->thing.sign != 0) tell(player.place, notice(found->thing, words::getOn, found->until));
  later(player.place, id, found->thing.boarding * int(kSecond),
        [this, place = player.place, until = found->until](State& state) {
          const bool isTime = state.isBoarding && state.until == until;
          if (isTime && !state.isRunning && !state.isGone) ride(place, state.thing.record.ID, true);
        });
}

void Things::ride(const Place& place, int32_t id, bool begins) {
  State* const found = state(place, id);
  // Beginning what runs or ending what stands does nothing, so timers, refusal() and the console
  // may all call this.
  if (!found || found->isRunning == begins) return;
  const Thing& thing = found->thing;
  found->isRunning = found->isBoarding = begins;
  // For this type no Plays is sent at the beginning, but Stops is still sent at the end.
  const bool startsItself = thing.record.type == DynamicRecord::Type_ActionInteractOffline;
  if (!begins) {
    tell(place, about(id, Stops).b(0));
    standUp(place, id);
    if (thing.sign != 0) tell(place, notice(thing, thing.notice, -1));
    return;
  }
  found->until = world_.network.clock.milliseconds() + thing.ride * kSecond;
  if (!startsItself) tell(place, about(id, Plays).b(0));
  if (thing.sign != 0) tell(place, notice(thing, words::itTurns, found->until));
  later(place, id, thing.ride * int(kSecond), [this, place, until = found->until](State& state) {
    // A ride ended early and begun again has another `until`, so the first timer can't cut the
    // second ride short.
    if (state.isRunning && state.until == until) ride(place, state.thing.record.ID, false);
  });
}

void Things::standUp(const Place& place, int32_t id) {
  for (Player* each : world_.at(place)) {
    if (each->sitting.object != id) continue;
    each->sitting = {};
    tell(place, Reply(Cmd::SET_ACTION).i(each->id).s(-1));
  }
}

Reply Things::notice(const Thing& thing, const Text& text, int64_t until) const {
  // Rounded up, so the sign shows 1 until the time is over: 2,000 ms give 2, and 2,001 give 3. -1
  // is passed on as it is, for a text without a countdown.
  const int64_t left = until == -1 ? -1 : (until - world_.network.clock.milliseconds() + 999) / kSecond;
  return std::move(Reply(Cmd::TEXT_DYNAMIC_ITEM).i(thing.sign).s(int(left)).t(text));
}

// Signs and running rides are told when the models stand: without them both would be lost.
void Things::tellMore(Player& player) {
  constexpr int kModelsStand = 6000;
  world_.network.after(kModelsStand, [this, id = player.id, place = player.place] {
    const Player* const who = world_.find(id);
    // Whoever has left or gone elsewhere in these seconds gets nothing about the old board.
    if (!who || who->place != place) return;
    for (const auto& [number, each] : board(place)) {
      if (each.isGone || each.thing.ride == 0) continue;
      if (each.isRunning) who->send(about(number, Plays).b(0));
      const Text text = each.isRunning ? words::itTurns : each.isBoarding ? words::getOn : each.thing.notice;
      // isBoarding is true during a ride too, so both texts come with their countdown; only the
      // notice gets -1.
      if (each.thing.sign != 0) who->send(notice(each.thing, text, each.isBoarding ? each.until : -1));
    }
  });
}

// --- Requests and the console

static const Feature things([](World& world) {
  world.on(Cmd::CATCH_CLEAR_DYNAMIC_OBJ, [](World& world, Player& player, Request& in) {
    const int32_t id = in.i("thing");
    world.things->touch(player, id, in.b("step"));
  });
  world.whenJoining.push_back([&](Player& player) { world.things->tellMore(player); });
  world.console("thing", "ROOM ID gone|begins|ends (on all boards)", [&](engine::Arguments& in) {
    const int room = int(in.number());
    const int32_t id = int32_t(in.number());
    const std::string what = in.word();
    const PlaceRow* const place = world.place(room);
    if (!place) throw std::invalid_argument("there is no such room");
    for (int board = 0; board < place->boards; ++board) {
      // Every word but "gone" and "begins" ends the ride. Boards nobody has used yet are created
      // by this.
      if (what == "gone")
        world.things->remove({room, board}, id);
      else
        world.things->ride({room, board}, id, what == "begins");
    }
    return "done";
  });
});

}  // namespace server
