/*
 * Takes two players through a decision that needs a yes from both. ask() shows each a popup and
 * keeps the decision in open_ under a new number; accept() notes each yes and carries the decision
 * out on the second. All other ways out, be it "X", silence, walking off or leaving, lead to
 * endWithout(), which closes it and tells the other player. Those that count as a refusal pass
 * through end() first, which has Asking bar the question for a minute.
 */
#include "server/Decisions.h"

#include <algorithm>
#include <utility>

#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/popups.h"
#include "server/texts/social.h"

namespace server {

// Whoever isn't the first counts as the second, so the id must be one of the two. The partner is
// then at 1 minus this place.
static size_t placeIn(const std::array<int32_t, 2>& who, int32_t id) { return who[0] == id ? 0 : 1; }

// The pointer goes into open_, so it is good only until a decision is added or closed.
auto Decisions::of(const Player& player) -> Open* {
  const auto found =
      std::ranges::find_if(open_, [&](const Open& each) { return std::ranges::count(each.who, player.id); });
  return found == open_.end() ? nullptr : &*found;
}

bool Decisions::isOpen(const Player& one, const Player& other) const {
  return std::ranges::any_of(open_, [&](const Open& each) {
    return std::ranges::count(each.who, one.id) && std::ranges::count(each.who, other.id);
  });
}

// Nobody is asked by two at once: the second question would take the place of the first one.
Text Decisions::refusal(const Player& asker, const Player& asked, Asking::What what) const {
  for (const Player* each : {&asker, &asked})
    for (const Open& open : open_)
      if (std::ranges::count(open.who, each->id)) return words::hasJustBeenAsked(each->name);
  // Neither is busy with a decision, so what remains is the pause after an earlier question or
  // refusal.
  return world_.asking->refusal(asker, asked, what);
}

void Decisions::ask(Decision decision) {
  constexpr int kLongest = 32'000;
  // The number tells this decision from later ones of the same players, as popups and timers may
  // report after it is closed.
  Open open{std::move(decision), ++last_};
  for (size_t i = 0; i < open.who.size(); ++i) {
    // Both must be online here, as nothing tests for it.
    const Player& player = *world_.find(open.who[i]);
    open.from[i] = player.position;
    open.popups[i] =
        server::ask(world_, player, open.questions[i], words::yesIWill,
                    [this, number = last_, id = player.id] { accept(*world_.find(id), number); });
  }
  open_.push_back(std::move(open));
  world_.network.after(kLongest, [this, number = last_] { endUnanswered(number); });
}

// Nobody is asked any more.
auto Decisions::close(int32_t number) -> Open {
  const auto found = std::ranges::find(open_, number, &Open::number);
  // Taken out of the list before the popups are ended. The caller gets the whole entry, since it
  // still needs the players or what was agreed.
  Open open = std::move(*found);
  open_.erase(found);
  for (const int32_t popup : open.popups) endQuestion(world_, popup);
  return open;
}

void Decisions::endUnanswered(int32_t number) {
  constexpr int kBetweenPings = 7'000;  // clients send one every 3 s
  const auto open = std::ranges::find(open_, number, &Open::number);
  // Decided in the meantime, so the timer has nothing left to do.
  if (open == open_.end()) return;
  // If the second has agreed, it was the first who kept silent. In all other cases the second is
  // named, also when neither has answered.
  const Player& silent = *world_.find(open->who[open->agrees[1] ? 0 : 1]);
  // 7 s leave room for two pings. Whoever has sent nothing for longer counts as disconnected, not
  // as silent.
  if (!world_.isHeard(silent.id, kBetweenPings)) return forget(silent);  // he may not have seen it
  end(silent, words::hasNotAnswered(silent.name));
  tellAbove(silent, words::notToday);  // in place of the question
}

void Decisions::accept(Player& player, int32_t number) {
  Open* const open = of(player);
  // A yes from an older popup must not count for the decision that is open now.
  if (!open || open->number != number) return;
  const size_t place = placeIn(open->who, player.id);
  open->agrees[place] = true;
  Player &first = *world_.find(open->who[0]), &second = *world_.find(open->who[1]);
  if (!open->agrees[1 - place])
    return tellAbove(player, words::nowItIsUpTo((place == 0 ? second : first).name));
  for (const Player* const each : {&first, &second}) tellAbove(*each, words::youBothAgree);
  // Closed first, so that neither player is still bound by this decision while `agreed` runs,
  // which may then begin another.
  close(number).agreed(first, second);
}

void Decisions::end(const Player& refuses, const Text& told) {
  const Open* const open = of(refuses);
  if (!open) return;
  // Entered in the order of asking, whoever of the two refuses, because Asking tells A to B from B
  // to A. It has to come before the closing, while the entry can still be read.
  world_.asking->refuse(*world_.find(open->who[0]), *world_.find(open->who[1]), open->what);
  endWithout(refuses, told);
}

void Decisions::endWithout(const Player& player, const Text& told) {
  const Open* const found = of(player);
  if (!found) return;
  const Open open = close(found->number);
  tellAbove(*world_.find(open.who[1 - placeIn(open.who, player.id)]), told);
}

void Decisions::forget(const Player& player) {
  const Open* const open = of(player);
  if (!open) return;
  // Whoever has begun it would else hang up, come back and ask again, and again.
  const Text told = words::isNotOnline(player.name);
  // If the one who began it goes, that is a refusal and starts the minute. If the other one goes,
  // the decision just ends.
  open->who[0] == player.id ? end(player, told) : endWithout(player, told);
  tellAbove(player, words::notToday);  // in place of the question, for a phone that wakes up
}

void Decisions::refuse(const Player& player) { end(player, words::ratherNotNow(player.name)); }

void Decisions::refuse(const Player& player, int32_t popup) {
  const Open* const open = of(player);
  // An "X" may arrive late, for a question already replaced; it ends nothing then.
  if (open && std::ranges::count(open->popups, popup)) refuse(player);
}

void Decisions::hasWalked(const Player& player) {
  constexpr float kAway = 80;
  const Open* const open = of(player);
  // Measured from where this player stood when asked, not from the partner: at 79 he may still
  // answer, at 80 it is a no.
  if (!open || glm::distance(player.position, open->from[placeIn(open->who, player.id)]) < kAway) return;
  refuse(player);
  tellAbove(player, words::notToday);  // in place of the question
}

// Walking is checked after a move has been handled, so the position is the new one. Leaving counts
// as a refusal from either player, while a lost connection goes to forget(), which spares the one
// who was asked.
static const Feature feature([](World& world) {
  world.whenAnswered.push_back([&](const Player& player, int8_t command) {
    if (command == Cmd::MOVE_PARK) world.asking->decisions->hasWalked(player);
  });
  world.whenLeaving.push_back([&](const Player& player) { world.asking->decisions->refuse(player); });
  world.whenAway.push_back([&](const Player& player) { world.asking->decisions->forget(player); });
});

}  // namespace server
